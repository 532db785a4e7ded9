#!/usr/bin/python3
"""Takes the pictures of the sailors that stand on deck: content/pictures/crew.png.

Each row is one of those in the scene gallery/Hands, who is there himself when the player comes near. Columns 5 to 40 show him
from 36 sides, ten degrees apart; the first five are empty, for a man who is missing. The game rocks every man between
neighbouring columns, so his work goes on a little from one to the next.

    make_crew.py DRIVE

Needs python3-pil, python3-numpy and python3-scipy.
"""

import subprocess
import sys
import tempfile
from pathlib import Path

import numpy as np
from PIL import Image
from scipy import ndimage

PICTURES = Path(__file__).parent.parent / "content/pictures"
TILE, FINE = 48, 4  # dots of a picture, and how many times as many are taken
EMPTY, SIDES, MEN = 5, 36, 6
TURN = 126.05  # degrees by which each looks another way than the one before, as in game/ships/pfx_officers.cpp
INK = np.array([0.10, 0.06, 0.04])


def take(drive, folder):
    """All men in a row, before black and before white: what differs is where nobody is."""
    script = ["scene gallery/Hands", f"size {MEN * TILE * FINE} {TILE * FINE}", "seconds 1"]
    for side in range(SIDES):
        script += [f"set Hand_{man} Object.rotation 0 {(side * 10 + man * TURN) % 360:.1f} 0" for man in range(MEN)]
        script += ["frames 10"]
        for color in ("black", "white"):
            script += [f"set Eye Camera.background {color}", f"shot {folder}/{side}-{color}.png"]
    (Path(folder) / "script.txt").write_text("\n".join(script) + "\n")
    subprocess.run([drive, f"{folder}/script.txt"], check=True, capture_output=True)


def drawn(folder, side):
    """The whole row of men, with a line of ink around each. What one swings may reach over to the next."""
    black, white = (np.asarray(Image.open(f"{folder}/{side}-{color}.png").convert("RGB")) / 255 for color in ("black", "white"))
    solid = np.clip(1 - (white - black).mean(2), 0, 1) > 0.5
    outlined = np.empty_like(solid)
    for man in range(MEN):
        own = solid[:, man * TILE * FINE : (man + 1) * TILE * FINE]
        parts, count = ndimage.label(own)
        own &= parts == 1 + np.argmax(ndimage.sum(own, parts, range(1, count + 1)))
        outlined[:, man * TILE * FINE : (man + 1) * TILE * FINE] = ndimage.distance_transform_edt(~own) <= FINE * 0.6
    grey = black.mean(2, keepdims=True)
    color = np.where(solid[..., None], np.clip(grey + (black - grey) * 1.2, 0, 1) ** 0.88, INK)
    picture = Image.fromarray(np.uint8(np.dstack([color, outlined]) * 255), "RGBA")
    return picture.resize((MEN * TILE, TILE), Image.Resampling.BOX)


def main():
    sheet = Image.new("RGBA", ((EMPTY + SIDES) * TILE, MEN * TILE))
    with tempfile.TemporaryDirectory() as folder:
        take(sys.argv[1], folder)
        for side in range(SIDES):
            row = drawn(folder, side)
            for man in range(MEN):
                one = row.crop((man * TILE, 0, (man + 1) * TILE, TILE))
                sheet.paste(one, ((EMPTY + side) * TILE, man * TILE))
    sheet.quantize(255, Image.Quantize.LIBIMAGEQUANT, dither=Image.Dither.NONE).save(PICTURES / "crew.png", optimize=True)


if __name__ == "__main__":
    main()
