#!/usr/bin/python3
"""Takes the pictures that the pages of the first battle show: the game plays the scene, and what matters is cut out of it.
Needs build/drive and python3-pil."""

import subprocess
from pathlib import Path

from PIL import Image, ImageChops, ImageDraw

ROOT = Path(__file__).parent.parent
TAKEN = ROOT / "build/lessons"
SIZE, RIM = 320, 10

SCENE = f"""
size 2560 1440
seed 5
set Events.sendsSquadrons false
until Blackscreen Object.active = false 300
equip Berth/Hull ShipL1
stow TC_5 10
call WeatherController.SetHour 10
set Ship.isDisabledEnemyFiring true
set Ship.isLockedEnemyShipCaseHP true
spawn Brig Пират_3 100 -2.6 0.2 0
frames 2
set Brig Ship.hasCaptain false
set Brig Ship.Ship_TargetSpeed 0
set Fire/Plate/Text Object.active false
set LeftSide Object.active false
set RightSide Object.active false
tap 1280 1300
seconds 5
shot {TAKEN}/loading.png
until RightSide/LoadedR Object.active = true 900
seconds 0.5
shot {TAKEN}/hasty.png
until FireCue active 900
seconds 1.5
shot {TAKEN}/full.png
"""

# The file, the picture that it is cut from, and the middle and half the width of that piece.
PIECES = {
    "guns-loading": ("loading", 2262, 1221, 192),
    "guns-ready": ("full", 2262, 1221, 192),
    "aim-hasty": ("hasty", 1318, 548, 140),
    "aim-full": ("full", 1312, 584, 140),
}


def disc(inset):
    large = Image.new("L", (SIZE * 4, SIZE * 4))
    ImageDraw.Draw(large).ellipse((inset * 4, inset * 4, (SIZE - inset) * 4, (SIZE - inset) * 4), fill=255)
    return large.resize((SIZE, SIZE), Image.LANCZOS)


def main():
    TAKEN.mkdir(parents=True, exist_ok=True)
    script = TAKEN / "scene.txt"
    script.write_text(SCENE)
    subprocess.run([ROOT / "build/drive", script], check=True, cwd=ROOT)
    for name, (source, x, y, half) in PIECES.items():
        cut = Image.open(TAKEN / f"{source}.png").convert("RGBA").crop((x - half, y - half, x + half, y + half))
        cut = cut.resize((SIZE, SIZE), Image.LANCZOS)
        cut.putalpha(disc(0))
        for inset, colour in ((0, "#3A2412"), (2, "#C9913D"), (RIM - 2, "#3A2412")):
            ring = Image.new("RGBA", cut.size, colour)
            ring.putalpha(ImageChops.subtract(disc(inset), disc(RIM)))
            cut.alpha_composite(ring)
        target = ROOT / "content/pictures/lessons" / f"{name}.png"
        target.parent.mkdir(exist_ok=True)
        cut.save(target, optimize=True)


main()
