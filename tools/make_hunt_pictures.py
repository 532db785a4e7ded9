#!/usr/bin/python3
"""Takes the pictures of what goes on at sea for some days, content/pictures/hunt: the game plays each scene, and what matters is
cut out of it. Needs build/drive and python3-pil.

    make_hunt_pictures.py [NAME...]
"""

import subprocess
import sys
from pathlib import Path

from PIL import Image

ROOT = Path(__file__).parent.parent
FOLDER, TAKEN = ROOT / "content/pictures/hunt", ROOT / "build/hunt"
SIZE = 704

SCENE = """
size 2400 1800
seed 4
set Events.sendsSquadrons false
until Blackscreen Object.active = false 300
set Ship.isLockedMyShipHP true
set NewControlling.isDisabledAutoFocus true
set Saves SavesManager.settings.cinematicCameraDuration 0
call WeatherController.SetHour 17.4
call HudPanels.ToggleUiDisplay
set Markers Object.active false
set V_Camera_Main V_camera.Zoom 2.4
set V_Camera_Main V_camera.Zoom_targ 2.4
set V_Camera_Main V_camera.Rot_X 4
set V_Camera_Main V_camera.Rot_Z 0
"""

# What happens there, the middle of the picture, and half its width.
PICTURES = {
    "kraken": ("spawn Kraken SYS_kraken 0 0.3 4.2 0\nseconds 12", 1270, 1110, 590),
    "dragon": ("spawn Dragon SYS_dragon 0 0 6 0\nuntil Dragon Dragon_AI.cmd = 2 1200\nseconds 1", 930, 1090, 600),
    "serpent": ("spawn Serpent SYS_unicorn_low 0 -3 9 0\nseconds 3.35", 1230, 960, 540),
    "robbers": ("spawn First Brig 100 -1.5 2.6 255\nspawn Second Xebec 100 1.9 4.6 100\nseconds 5", 1200, 1050, 620),
}


def main():
    TAKEN.mkdir(parents=True, exist_ok=True)
    FOLDER.mkdir(exist_ok=True)
    for name in sys.argv[1:] or PICTURES:
        scene, x, y, reach = PICTURES[name]
        script = TAKEN / f"{name}.txt"
        script.write_text(f"{SCENE}{scene}\nshot {TAKEN}/{name}.png\n")
        subprocess.run([ROOT / "build/drive", script], cwd=ROOT, check=True)
        picture = Image.open(TAKEN / f"{name}.png").convert("RGB").crop((x - reach, y - reach, x + reach, y + reach))
        picture.resize((SIZE, SIZE), Image.LANCZOS).save(FOLDER / f"{name}.jpg", quality=88, optimize=True)


if __name__ == "__main__":
    main()
