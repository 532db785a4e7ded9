#!/usr/bin/python3
"""Prints the pictures of the handbills, content/pictures/handbills: whoever has had one printed is taken from the game's gallery
and cut into wood, with a round plate below for what it is about. Needs build/drive and python3-pil.

    make_handbill_pictures.py [NAME...]
"""

import subprocess
import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageChops, ImageDraw, ImageFilter

sys.path.append(str(Path(__file__).parent / "interface_art"))
from engrave import plate  # noqa: E402

ROOT = Path(__file__).parent.parent
PICTURES = ROOT / "content/pictures"
FOLDER, TAKEN = PICTURES / "handbills", ROOT / "build/handbill-plates"
WIDTH, HEIGHT = 1140, 1380
FINER = 2  # times as many lines as on the plates of legends: a face needs them
PAPER, RAYS, INK = (255, 250, 236), (226, 190, 132), (30, 20, 14)

# Where he or she stands in the scene gallery/People, and the goods on the round plate.
HANDBILLS = {
    "sailmaker": (-0.192, -0.09, "AmmoK02"),
    "widow": (0, 0.09, "Zoom02"),
    "tavern": (0.096, 0, "Rum"),
    "black_mark": (0.240, 0, "Booster_BlackMark"),
    "compass": (0.192, 0, "Booster_Compass"),
    "repairs": (0, -0.09, "Booster_RepairKit"),
    "prices": (-0.144, 0.09, "Gold"),
    "kraken": (-0.144, -0.09, "Krakens_eye"),
}


def take(names):
    """Each of them before black and before white: what differs is where nobody is."""
    TAKEN.mkdir(parents=True, exist_ok=True)
    lines = ["scene gallery/People", f"size {WIDTH} {HEIGHT}", "set Sky Sky.hour 9", "set Sky Sky.clouds 0",
             "set Eye Camera.clear colour"]
    for name in names:
        x, y, _ = HANDBILLS[name]
        lines += [f"set Eye Object.position {x} {1.046 + y:.3f} 0.205"]
        for ground in ("black", "white"):
            lines += [f"set Eye Camera.background {ground}", "frames 2", f"shot {TAKEN}/{name}-{ground}.png"]
    script = TAKEN / "script.txt"
    script.write_text("\n".join(lines) + "\n")
    subprocess.run([ROOT / "build/drive", script], cwd=ROOT, check=True)


def before_rays(name):
    """As on a poster: the light comes from behind the head."""
    person, white = (Image.open(TAKEN / f"{name}-{ground}.png").convert("RGB") for ground in ("black", "white"))
    shape = ImageChops.invert(ImageChops.difference(person, white).convert("L"))
    # The light is made for open air; ink wants it brighter.
    person = person.point(lambda shade: round((shade / 255) ** 0.7 * 255))
    rows, columns = np.mgrid[0:HEIGHT, 0:WIDTH].astype(float)
    across, down = columns - WIDTH / 2, rows - HEIGHT * 0.36
    far = np.clip(np.hypot(across, down) / WIDTH - 0.2, 0, 1)
    ray = np.clip(np.sin(np.arctan2(down, across) * 18) * 9, 0, 1) * np.clip(far * 6, 0, 1)
    shade = np.array(PAPER) * (1 - ray[..., None]) + np.array(RAYS) * ray[..., None]
    ground = Image.fromarray(shade.astype(np.uint8))
    ground.paste(INK, mask=shape.filter(ImageFilter.MaxFilter(9)))
    return Image.composite(person, ground, shape)


def add_goods(picture, goods):
    """On a round plate at the lower right."""
    size, x, y = 370, WIDTH - 425, HEIGHT - 425
    ImageDraw.Draw(picture).ellipse((x, y, x + size, y + size), fill=PAPER, outline=INK, width=10)
    thing = Image.open(PICTURES / f"Items/{goods}.png").convert("RGBA")
    scale = size * 0.74 / max(thing.size)
    thing = thing.resize([round(side * scale) for side in thing.size], Image.LANCZOS)
    picture.paste(thing, (x + (size - thing.width) // 2, y + (size - thing.height) // 2), thing)


def main():
    names = sys.argv[1:] or list(HANDBILLS)
    take(names)
    FOLDER.mkdir(exist_ok=True)
    for name in names:
        picture = before_rays(name)
        add_goods(picture, HANDBILLS[name][2])
        bill = plate(picture.resize((WIDTH * FINER, HEIGHT * FINER), Image.LANCZOS))
        bill.resize((WIDTH * 2 // 5, HEIGHT * 2 // 5), Image.LANCZOS).save(FOLDER / f"{name}.jpg", quality=80, optimize=True)


if __name__ == "__main__":
    main()
