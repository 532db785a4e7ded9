#!/usr/bin/python3
"""Paints the pictures on the cards of the shop, content/pictures/shop: hoards of gold, and ships that are sold with one. The
ships are taken from the game. Needs build/drive, python3-pil, python3-numpy and python3-scipy.

    make_shop_pictures.py [NAME...]
"""

import os
import subprocess
import sys
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

os.environ["OPENBLAS_NUM_THREADS"] = "1"
ROOT = Path(__file__).parent.parent
sys.path.append(str(ROOT / "tools/interface_art"))

import numpy as np
from PIL import Image, ImageOps
from scipy import ndimage

from hoard import Ball, Block, Coin, chest, heap, picture, standing

FOLDER, TAKEN = ROOT / "content/pictures/shop", ROOT / "build/shop"
LARGE, SMALL = (640, 536), (436, 430)


# ---- what lies there


def scattered(random, top, reach, count, make):
    """On the near side of a heap."""
    for _ in range(count):
        x, z = random.uniform(-reach, reach), -random.uniform(0, reach * 0.7)
        yield make(np.array([x, top(x, z), z]))


def ingots(random, top, reach, count):
    up = lambda: (random.normal(0, 0.3), 1, random.normal(-0.2, 0.3))
    return scattered(random, top, reach, count, lambda place: Block(
        place + (0, 0.25, 0), (1.3, 0.36, 0.58), standing(up(), random.uniform(-1, 1))))


def gems(random, top, reach, count):
    return scattered(random, top, reach, count, lambda place: Block(
        place + (0, 0.32, 0), (0.4, 0.4, 0.4), standing(random.normal(0, 1, 3), random.random() * 7), random.integers(1, 4)))


def pearls(random, top, reach, count):
    for _ in range(count):
        x, z, bend = random.uniform(-reach, reach * 0.4), -random.uniform(0.5, reach * 0.6), random.random() * 7
        for i in range(15):
            at = x + 0.42 * i, z + 0.35 * np.sin(i * 0.6 + bend)
            yield Ball((at[0], top(*at) + 0.3, at[1]), 0.26, 4)


def full_chest(random, middle, size, turn):
    """Its coins are as large as all others."""
    solids, axes = chest(np.array(middle, float), size, turn), standing(turn=turn)
    for _ in range(int(36 * size ** 2)):
        x, z = random.uniform(-2.2, 2.2) * size, random.uniform(-1.25, 1.25) * size
        y = size * (1.25 + 0.7 * np.exp(-(x ** 2 + z ** 2) / (3 * size ** 2)))
        lie = random.normal(0, 0.3), 1, random.normal(-0.2, 0.3)
        solids.append(Coin(middle + np.array([x, y, z]) @ axes, lie, turn=random.random() * 7))
    return solids


def hoard(name):
    """Solids, how wide the picture looks, and the height of its middle."""
    random = np.random.default_rng(len(name) + ord(name[-1]))
    if name == "gold-1":
        solids, _ = heap(random, 2.6, 1.7, 260, 0.8)
        return solids, 12, 1.2
    if name == "gold-2":
        solids, top = heap(random, 4.6, 2.4, 560, 0.8)
        return solids + [*ingots(random, top, 3.6, 6), *gems(random, top, 3, 3)], 14, 2.2
    if name == "gold-3":
        solids, top = heap(random, 2.3, 3.6, 620, 0.7)
        solids += [*ingots(random, top, 5, 5), *gems(random, top, 5, 8), *pearls(random, top, 5, 2)]
        return solids + full_chest(random, (0, 1.2, 1.2), 1.75, 0.3), 20.5, 3.9
    if name == "gold-4":
        solids, top = heap(random, 8.2, 4.6, 1700, 0.8)
        solids += [*ingots(random, top, 7, 14), *gems(random, top, 7, 22), *pearls(random, top, 6, 4)]
        return solids + full_chest(random, (-5.6, 0.4, -3.4), 1.25, -0.45), 22, 4.3
    # What comes along with the ship's pay.
    solids, top = heap(random, 1.5, 3.4, 360, 0.6)
    solids += [*gems(random, top, 4, 5), *pearls(random, top, 4, 1)]
    return solids + full_chest(random, (0.4, 0.5, 1.4), 1.45, -0.3), 17, 3.0


# ---- where it lies


def cellar(size):
    """Dark boards, and the light of a lantern behind the gold."""
    width, height = size
    y, x = np.mgrid[0:height, 0:width] / height
    x -= width / height / 2
    floor, random = 0.60, np.random.default_rng(5)
    grain = ndimage.gaussian_filter(random.normal(0, 1, (height, width)), (14, 0.8)) * 6
    wall = 0.34 + 0.05 * grain - 0.22 * (np.abs((x * 6.5) % 1 - 0.5) > 0.47)
    deep = np.maximum(y - floor, 0.001)
    along = (x / (deep + 0.28) * 1.9) % 1
    boards = 0.36 + 0.05 * np.rot90(np.rot90(grain)) - 0.22 * (np.abs(along - 0.5) > 0.47)
    wood = np.where(y < floor, wall, boards)
    light = 1.75 * np.exp(-(x ** 2 / 0.16 + (y - 0.42) ** 2 / 0.10)) + 0.42 * np.exp(-(x ** 2 / 0.7 + (y - 0.5) ** 2 / 0.3))
    return wood[..., None] * (np.array([0.30, 0.17, 0.10]) + light[..., None] * np.array([1.25, 0.72, 0.26]))


def lay(ground, things):
    """With the shadow that they throw on the ground."""
    alpha = things[..., 3]
    shade = ndimage.shift(ndimage.gaussian_filter(alpha, (10, 26)), (12, 0), order=0) * 0.75
    glow = ndimage.gaussian_filter(things[..., :3], (26, 26, 0)) * 0.35
    ground = ground * (1 - shade[..., None]) + glow * (1 - alpha[..., None])
    return things[..., :3] + ground * (1 - alpha[..., None])


def quay(sea):
    """Boards before the ship, in the same light."""
    height, width = sea.shape[:2]
    y, x = np.mgrid[0:height, 0:width] / height
    edge = 0.76
    deep = np.maximum(y - edge, 0.001)
    board = ((x - width / height / 2) / (deep + 0.5) * 4) % 1
    grain = ndimage.gaussian_filter(np.random.default_rng(3).normal(0, 1, (height, width)), (14, 0.8)) * 6
    wood = (0.62 + 0.07 * grain - 0.30 * (np.abs(board - 0.5) > 0.46) + 0.25 * (deep < 0.012)) * (1 - 1.2 * deep)
    return np.where((y > edge)[..., None], wood[..., None] * np.array([0.80, 0.52, 0.32]), sea)


def sparkles(image, things, count, seed):
    """On the brightest spots."""
    random, (height, width) = np.random.default_rng(seed), image.shape[:2]
    bright = ndimage.gaussian_filter(things[..., :3].sum(2), 1.5)
    y, x = np.mgrid[0:height, 0:width]
    for _ in range(count):
        row, column = np.unravel_index(np.argmax(bright * random.uniform(0.86, 1, bright.shape)), bright.shape)
        bright[max(0, row - 60):row + 60, max(0, column - 60):column + 60] = 0
        reach, across, down = random.uniform(13, 24), abs(x - column), abs(y - row)
        star = np.exp(-across / reach * 3 - down * 0.9) + np.exp(-down / reach * 3 - across * 0.9)
        halo = 0.4 * np.exp(-(across ** 2 + down ** 2) / (reach * 0.7) ** 2)
        image = image + np.clip(star + halo, 0, 1)[..., None] * np.array([1.0, 0.95, 0.75])
    return image


# ---- the pictures

# The hull of each ship, how far away it is seen, the picture's size, and how large the chest before it is.
SHIPS = {"ship-1": (3, 2.75, SMALL, 0.85), "ship-2": (5, 2.9, SMALL, 1.0), "ship-3": (9, 3.6, SMALL, 1.15),
         "ship-4": (12, 4.2, SMALL, 1.3), "brig": (4, 2.9, LARGE, 1.0), "old-salt": (11, 4.2, LARGE, 1.2)}


def take_ships():
    lines = ["scene gallery/Fleet", "size 960 860", "set Sky Sky.hour 16.9", "frames 60"]
    for name, (hull, away, _, _) in SHIPS.items():
        lines += [f"set Eye Object.position {50 * hull + 0.76 * away:.2f} {0.17 * away:.2f} {0.60 * away:.2f}",
                  "set Eye Object.rotation 0.5 -130 0", "frames 3", f"shot {TAKEN}/{name}.png"]
    (TAKEN / "ships.txt").write_text("\n".join(lines) + "\n")
    subprocess.run([ROOT / "build/drive", TAKEN / "ships.txt"], cwd=ROOT, check=True)


def paint_ship(name):
    hull, _, size, large = SHIPS[name]
    sea = Image.open(TAKEN / f"{name}.png").convert("RGB")
    sea = np.asarray(ImageOps.fit(sea, size, Image.LANCZOS)) / 255
    random = np.random.default_rng(hull)
    solids = full_chest(random, (0, 0, 0), large, 0.45)
    for _ in range(int(26 * large)):
        place = random.normal(0, 2.6) * large, 0.1, random.uniform(-4.2, -1.9) * large
        solids.append(Coin(place, (random.normal(0, 0.1), 1, random.normal(0, 0.1)), turn=random.random() * 7))
    width = 17.9 * size[0] / size[1]
    things = picture(solids, size, width, (0.28 * width, 5.2, 0))
    save(name, sparkles(lay(quay(sea), things), things, 3, hull))


def paint_gold(name):
    solids, width, middle = hoard(name)
    things = picture(solids, LARGE, width, (0, middle, 0))
    save(name, sparkles(lay(cellar(LARGE), things), things, 3 + 2 * int(name[-1] if name[-1].isdigit() else 2), 7))


def paint(name):
    paint_ship(name) if name in SHIPS else paint_gold(name)


def save(name, image):
    image = Image.fromarray(np.uint8(np.clip(image, 0, 1) * 255), "RGB")
    image.save(FOLDER / f"{name}.jpg", quality=88, optimize=True)


def main():
    FOLDER.mkdir(exist_ok=True)
    TAKEN.mkdir(parents=True, exist_ok=True)
    names = sys.argv[1:] or ["gold-1", "gold-2", "gold-3", "gold-4", "newcomer", *SHIPS]
    if not all((TAKEN / f"{name}.png").exists() for name in SHIPS):
        take_ships()
    with ProcessPoolExecutor(4) as pool:
        list(pool.map(paint, names))


if __name__ == "__main__":
    main()
