#!/usr/bin/python3
"""Sews the flags that ships fly: content/pictures/flags.png and flags-large.png.

A flag that can be had in the game gets its tile from content/source/goods/looks.txt, and its cloth and emblem from the
recipe of its icon, so the two always match. The other tiles get a plain pattern.

    make_flags.py [FOLDER WITH node_modules]

Needs what make_goods_icons.py needs.
"""

import re
import sys
import tempfile
from itertools import count

import numpy as np
from PIL import Image, ImageDraw

from make_goods_icons import MATERIALS, around, cover_of, read_recipes, rgb
from make_icons import PICTURES, read_package

WIDTH, HEIGHT = 960, 640  # of a flag while it is painted
ATLASES = [("flags", 8, 4, 192), ("flags-large", 4, 2, 288)]  # columns, rows, and the width of a tile

# Shapes on a flag: x and y of each corner, as shares.
PATTERNS = [
    (0.42, 0.1, 0.7, 0.5, 0.42, 0.9, 0.14, 0.5),
    (0.1, 0, 0.3, 0, 0.6, 0.5, 0.3, 1, 0.1, 1, 0.4, 0.5),
    (0, 0, 0.5, 0.17, 0.1, 0.33, 0.5, 0.5, 0.1, 0.67, 0.5, 0.83, 0, 1),
    (0.12, 0, 0.72, 0, 0.12, 1, 0.72, 1),
    (0, 0.5, 0.2, 0.2, 0.4, 0.5, 0.6, 0.2, 0.8, 0.5, 0.8, 0.8, 0.6, 0.5, 0.4, 0.8, 0.2, 0.5, 0, 0.8),
]
PAIRS = [("red", "white"), ("blue", "yellow"), ("black", "red"), ("green", "white"), ("white", "blue"), ("yellow", "black")]


def dye(material, light=0.0):
    _, body, bright, _ = MATERIALS[material]
    return tuple(int(part * 255) for part in rgb(body) + (rgb(bright) - rgb(body)) * light)


def is_dark(material):
    return sum(dye(material)) < 300


def named_tiles():
    """Tile -> (cloth, shape, the shape's material)."""
    recipes = dict(read_recipes())
    goods = (PICTURES.parent / "source/goods/looks.txt").read_text()
    for name, tile in re.findall(r"^((?:Faction|Flag)_\w+) .*number=(\d+)", goods, re.MULTILINE):
        banner, emblem = recipes[f"Items/{name}"][:2]
        yield int(tile), (banner[1], emblem[0], emblem[1])


def with_emblem(cloth, shape, material, icons):
    """Flat, large and thick: a flag is seldom more than thirty dots wide."""
    flag = Image.new("RGB", (WIDTH, HEIGHT), dye(cloth))
    thread = dye(material, 0 if is_dark(material) else 0.35)
    for top in (0, 0.91):
        flag.paste(thread, (0, int(top * HEIGHT), WIDTH, int((top + 0.09) * HEIGHT) + 1))
    mask = Image.fromarray(np.uint8(around(cover_of(shape, icons) > 0.5, 3) * 255))
    mask = mask.crop(mask.getbbox())
    mask.thumbnail((int(HEIGHT * 0.8), int(HEIGHT * 0.72)), Image.Resampling.LANCZOS)
    flag.paste(thread, (int(WIDTH * 0.4) - mask.width // 2, (HEIGHT - mask.height) // 2), mask)
    return flag


def with_pattern(tile):
    cloth, shape = PAIRS[tile % len(PAIRS)]
    flag = Image.new("RGB", (WIDTH, HEIGHT), dye(cloth))
    corners = np.reshape(PATTERNS[tile % len(PATTERNS)], (-1, 2)) * (WIDTH, HEIGHT)
    ImageDraw.Draw(flag).polygon(corners.ravel().tolist(), dye(shape))
    return flag


def main():
    with tempfile.TemporaryDirectory() as temporary:
        icons = read_package(sys.argv[1] if len(sys.argv) > 1 else temporary)
    named, tiles = dict(named_tiles()), count()
    for name, columns, rows, width in ATLASES:
        height = width * HEIGHT // WIDTH
        atlas = Image.new("RGB", (columns * width, rows * height))
        for place, tile in zip(range(columns * rows), tiles):
            flag = with_emblem(*named[tile], icons) if tile in named else with_pattern(tile)
            corner = (place % columns * width, place // columns * height)
            atlas.paste(flag.resize((width, height), Image.Resampling.BOX), corner)
        atlas.save(PICTURES / f"{name}.png", optimize=True)


if __name__ == "__main__":
    main()
