#!/usr/bin/python3
"""Draws the sailors that stand on deck: content/pictures/crew.png.

Each row is one man. Columns 5 to 40 show him from 36 sides, ten degrees apart; the first five are empty, for a man who
is missing. The game rocks every man between neighbouring columns, so his pose changes a little from one to the next,
and that is all his work: he hauls, scrubs or waves as he sways.

Needs python3-pil, python3-numpy and python3-scipy.
"""

from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

import numpy as np
from PIL import Image, ImageColor
from scipy import ndimage

PICTURES = Path(__file__).parent.parent / "content/pictures"
TILE, FINE = 48, 4  # dots of a picture, and how many times as many are painted
EMPTY, SIDES = 5, 36
FIELD, MIDDLE = 1.3, 0.53  # a man is 1 high: how much a picture shows, and at which height its middle lies
PITCH = np.radians(18)  # the camera looks down
LIGHT = np.array([-0.45, 0.65, -0.61])
INK = np.array([0.10, 0.06, 0.04])

WHITE, NAVY, RED, BROWN, BLACK, GOLD = "#F6F0E0", "#27407A", "#D23428", "#5E3A20", "#22201F", "#F2BE4A"
FAIR, TAN, DARK = "#F2B98A", "#CE8E5C", "#8A5636"

dots = ((np.arange(TILE * FINE) + 0.5) / (TILE * FINE) - 0.5) * FIELD
X, Y = np.meshgrid(dots, -dots)


# ---- a man is a list of balls (middle, radius, colour). He looks along +z.


def limb(start, end, radius, *colors, end_radius=None):
    """Several colours make stripes."""
    for share in np.linspace(0, 1, 6 + int(2 * np.linalg.norm(np.subtract(end, start)) / radius)):
        middle = np.add(start, np.subtract(end, start) * share)
        yield middle, radius + ((end_radius or radius) - radius) * share, colors[int(share * 0.99 * len(colors))]


def body(skin, shirt, trousers, sash, hands, lean=0.0, sleeves=None):
    """Stocky, with a large head: he has to be read at a dozen dots."""
    for side, hand in zip((-1, 1), hands):
        hip, knee, foot = (0.075 * side, 0.42, 0), (0.11 * side, 0.2, 0.02), (0.13 * side, 0.05, 0)
        shoulder = np.array((0.15 * side, 0.67, lean))
        elbow = (shoulder + hand) / 2 + (0.06 * side, -0.03, -0.02)
        yield from limb(hip, knee, 0.08, trousers, end_radius=0.07)
        yield from limb(knee, foot, 0.052, BLACK)
        yield from limb(foot, np.add(foot, (0.01 * side, -0.005, 0.07)), 0.048, BLACK)
        yield from limb((0.035 * side, 0.47, 0), (0.06 * side, 0.64, lean), 0.105, *shirt, end_radius=0.115)
        yield (0.04 * side, 0.44, 0), 0.112, sash
        yield from limb(shoulder, elbow, 0.058, sleeves or shirt[0])
        yield from limb(elbow, hand, 0.046, sleeves or skin)
        yield hand, 0.052, skin


def head(skin, hair, lean=0.0, beard=False):
    z = lean * 1.4
    yield (0, 0.84, z), 0.118, skin
    yield (0, 0.845, z - 0.025), 0.112, hair
    yield (0, 0.825, z + 0.115), 0.026, skin
    for side in (-1, 1):
        yield (0.045 * side, 0.858, z + 0.095), 0.02, BLACK
    if beard:
        yield (0, 0.765, z + 0.055), 0.075, hair


def kerchief(color, lean=0.0):
    yield (0, 0.885, lean * 1.4 - 0.012), 0.116, color
    yield from limb((0, 0.87, lean * 1.4 - 0.13), (0.04, 0.76, lean * 1.4 - 0.17), 0.035, color)


def hat(color, brim, corners, lean=0.0):
    rim = [(0.17 * np.sin(a), 0.93, lean * 1.4 + 0.17 * np.cos(a)) for a in np.linspace(0, 2 * np.pi, corners + 1)]
    yield (0, 0.935, lean * 1.4), 0.1, color
    for start, end in zip(rim, rim[1:]):
        yield from limb(np.multiply(start, (0.75, 1, 0.75)), np.multiply(end, (0.75, 1, 0.75)), 0.04, color)
        yield from limb(start, end, 0.026, brim)


# ---- the men. `beat` swings between -1 and 1.


def hauler(beat):
    lean = -0.04 + 0.05 * beat
    hands = [(-0.03, 0.58 + 0.07 * beat, 0.2 + 0.07 * beat), (0.03, 0.68 + 0.07 * beat, 0.26 + 0.07 * beat)]
    return [*body(FAIR, (WHITE, NAVY, WHITE, NAVY, WHITE), NAVY, RED, hands, lean), *head(FAIR, BROWN, lean),
            *kerchief(RED, lean)]


def scrubber(beat):
    top, mop = np.array((0.06, 0.72, 0.16)), np.array((-0.12 + 0.16 * beat, 0.05, 0.34))
    return [*body(FAIR, (WHITE,), BROWN, NAVY, [(top + mop) / 2 + (0, 0.08, -0.02), top], 0.05), *head(FAIR, BROWN, 0.05),
            *kerchief(GOLD, 0.05), *limb(top, mop, 0.02, BROWN), (mop, 0.07, WHITE)]


def mate(beat):
    eye, lens = (0.04, 0.86, 0.12), (0.05, 0.9 + 0.04 * beat, 0.42)
    hands = [(-0.2, 0.46, 0.02), (0.08, 0.82, 0.24)]
    return [*body(DARK, (NAVY,), WHITE, GOLD, hands, sleeves=NAVY), *head(DARK, WHITE), *hat(BLACK, GOLD, 3),
            *limb(eye, lens, 0.024, GOLD, end_radius=0.038)]


def hailer(beat):
    hands = [(-0.23, 0.42, 0.03), (0.27 + 0.08 * beat, 0.98 - 0.03 * beat, 0.05)]
    return [*body(TAN, (RED,), WHITE, BLACK, hands), *head(TAN, BLACK, beard=True), *kerchief(WHITE)]


def gunner(beat):
    foot, top = (0.25, 0.03, 0.12), (0.25 + 0.04 * beat, 1.0, 0.12)
    return [*body(TAN, (WHITE,), NAVY, RED, [(-0.2, 0.45, 0.04), (0.25 + 0.02 * beat, 0.6, 0.12)]),
            *head(TAN, "#B4561E", beard=True), *kerchief(NAVY), *limb(foot, top, 0.02, BROWN), (top, 0.055, BLACK)]


def bearer(beat):
    hands = [(-0.15, 0.5 + 0.02 * beat, 0.22), (0.15, 0.5 + 0.02 * beat, 0.22)]
    keg = limb((0, 0.46 + 0.02 * beat, 0.22), (0, 0.6 + 0.02 * beat, 0.22), 0.11, "#A8682E", BLACK, "#A8682E")
    return [*body(FAIR, ("#2E9E8A",), BROWN, WHITE, hands, -0.02), *head(FAIR, BROWN, -0.02),
            *hat("#E8C878", "#E8C878", 9, -0.02), *keg]


MEN = [hauler, scrubber, mate, hailer, gunner, bearer]


# ---- the picture


def seen(point, yaw):
    """To the right, upwards and away from the camera."""
    x, y, z = point[0], point[1] - MIDDLE, point[2]
    x, z = x * np.cos(yaw) + z * np.sin(yaw), z * np.cos(yaw) - x * np.sin(yaw)
    return x, y * np.cos(PITCH) + z * np.sin(PITCH), z * np.cos(PITCH) - y * np.sin(PITCH)


def draw(balls, yaw):
    depth, color = np.full(X.shape, np.inf), np.zeros(X.shape + (3,))
    for middle, radius, paint in balls:
        x, y, z = seen(middle, yaw)
        bulge = np.sqrt(np.clip(radius**2 - (X - x) ** 2 - (Y - y) ** 2, 0, None))
        hit = (bulge > 0) & (z - bulge < depth)
        depth[hit] = z - bulge[hit]
        facing = np.stack([X[hit] - x, Y[hit] - y, -bulge[hit]], axis=-1) / radius
        color[hit] = np.outer(np.clip(0.74 + 0.36 * (facing @ LIGHT), 0.5, 1.05), ImageColor.getrgb(paint)) / 255
    solid = np.isfinite(depth)
    color[~solid] = INK
    outlined = ndimage.distance_transform_edt(~solid) <= FINE * 0.7
    picture = Image.fromarray(np.uint8(np.clip(np.dstack([color, outlined]), 0, 1) * 255), "RGBA")
    return picture.resize((TILE, TILE), Image.Resampling.BOX)


def row(number):
    """Each man looks another way. The number of a picture falls as the camera turns to the right."""
    turns = np.arange(SIDES) / SIDES * 2 * np.pi
    return [draw(MEN[number](np.sin(turn * 4)), turn + number * 2.2) for turn in turns]


def main():
    sheet = Image.new("RGBA", ((EMPTY + SIDES) * TILE, len(MEN) * TILE))
    with ProcessPoolExecutor() as pool:
        for number, pictures in enumerate(pool.map(row, range(len(MEN)))):
            for side, picture in enumerate(pictures):
                sheet.paste(picture, ((EMPTY + side) * TILE, number * TILE))
    sheet.quantize(255, Image.Quantize.LIBIMAGEQUANT, dither=Image.Dither.NONE).save(PICTURES / "crew.png", optimize=True)


if __name__ == "__main__":
    main()
