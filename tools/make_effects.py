#!/usr/bin/python3
"""Paints what smoke, fire, water and shots are made of: content/pictures/effects.png, with effects.xml beside it.

Needs python3-pil and python3-numpy.
"""

from pathlib import Path

import numpy as np
from PIL import Image

PICTURES = Path(__file__).parent.parent / "content/pictures"
TILE = 128
FINE = 4  # times as many dots are painted and then blended, so that edges are smooth

# A little more than -1 to 1: neighbours leave a gap between them.
dots = ((np.arange(TILE * FINE) + 0.5) / (TILE * FINE) * 2 - 1) * 1.08
X, Y = np.meshgrid(dots, -dots)  # y upwards
AWAY = np.hypot(X, Y)


def cover(inside, softness=0.02):
    """1 within a shape and 0 outside, by the distance to its edge."""
    return np.clip(inside / softness + 0.5, 0, 1)


def tile(alpha, red=1.0, green=1.0, blue=1.0):
    return np.stack([np.broadcast_to(part, X.shape) for part in (red, green, blue, alpha)], axis=-1)


def over(top, below):
    alpha = top[..., 3:]
    color = top[..., :3] * alpha + below[..., :3] * (1 - alpha)
    return np.concatenate([color, np.maximum(alpha, below[..., 3:])], axis=-1)


def puff(seed):
    """A cloud of balls, each darker toward its edge."""
    chance = np.random.default_rng(seed)
    height = np.full_like(X, -1.0)
    for i in range(9):
        angle, reach = i / 8 * 2 * np.pi + chance.uniform(-0.3, 0.3), 0.0 if i == 8 else chance.uniform(0.42, 0.54)
        size = 0.56 if i == 8 else chance.uniform(0.28, 0.40)
        off = np.hypot(X - reach * np.cos(angle), Y - reach * np.sin(angle))
        height = np.maximum(height, size * size - off * off)
    shade = 0.80 + 0.20 * np.clip(np.sqrt(np.clip(height, 0, 1)) / 0.50, 0, 1)
    return tile(cover(height, 0.07), shade, shade, shade)


def tongue(seed, size, color):
    """Of a flame: a drop whose tip swings."""
    chance = np.random.default_rng(seed)
    up = (Y / size + 1) / 2 * 1.05
    swing = 0.22 * np.sin(up * 4.2 + chance.uniform(0, 6.3)) * up
    width = 0.62 * np.sqrt(np.clip(up, 0, 1)) * np.clip(1 - up, 0, 1) ** 0.75 * 1.55
    return tile(cover(width * size - 0.03 - np.abs(X - swing * size), 0.04), *color)


def flame(seed):
    layers = [(0.95, (0.88, 0.24, 0.05)), (0.74, (1.0, 0.55, 0.10)), (0.50, (1.0, 0.86, 0.38))]
    painted = tile(0.0)
    for size, color in layers:
        layer = tongue(seed, size, color)
        # All stand on the same ground.
        shift = int((0.95 - size) / 2 * TILE * FINE)
        painted = over(np.roll(layer, shift, axis=0), painted)
    return painted


def flash():
    """Fire that leaves a muzzle."""
    angle = np.arctan2(X, Y)
    rays = 0.56 + 0.20 * np.cos(angle * 5 + 0.4) + 0.14 * np.cos(angle * 9 - 1.1)
    painted = tile(cover(rays - AWAY, 0.05), 1.0, 0.50, 0.10)
    return over(tile(cover(rays * 0.66 - AWAY, 0.05), 1.0, 0.90, 0.55), painted)


def glow():
    return tile(np.clip(1 - AWAY, 0, 1) ** 2.2)


def spark():
    return tile(np.clip(1.15 * np.exp(-((AWAY / 0.32) ** 2)) - 0.05, 0, 1) * cover(0.9 - AWAY, 0.3))


def star():
    """A glint with four rays."""
    rays = np.clip(1 - np.sqrt(np.abs(X)) - np.sqrt(np.abs(Y)), 0, 1)
    return tile(np.clip(rays * 5, 0, 1) * 0.75 + 0.4 * np.clip(1 - AWAY, 0, 1) ** 2)


def ring():
    """Foam that runs outwards."""
    angle = np.arctan2(X, Y)
    middle = 0.78 + 0.05 * np.sin(angle * 7) + 0.03 * np.sin(angle * 13 + 2)
    width = 0.09 + 0.04 * np.sin(angle * 5 + 1)
    return tile(cover(width - np.abs(AWAY - middle), 0.06))


def drop():
    up = (Y + 1) / 2
    width = 0.75 * np.sqrt(np.clip(up, 0, 1)) * np.clip(1 - up, 0, 1) ** 0.9
    shine = 0.86 + 0.14 * cover(0.12 - np.hypot(X + 0.12, Y + 0.05), 0.05)
    return tile(cover(width - 0.03 - np.abs(X), 0.05), shine * 0.92, shine * 0.97, shine)


def splinter():
    """Broken wood."""
    edge = 0.20 - 0.12 * np.abs(Y) + 0.05 * np.sign(np.sin(Y * 9 + X * 3))
    grain = 0.84 + 0.16 * np.sign(np.sin(X * 26 + Y * 2))
    inside = np.minimum(edge - np.abs(X + 0.12 * Y), 0.9 - np.abs(Y) - 0.5 * np.abs(X))
    return tile(cover(inside, 0.03), 0.62 * grain, 0.42 * grain, 0.24 * grain)


ROWS = [
    ("puff", [puff(seed) for seed in (1, 2, 3, 4)]),
    ("flame", [flame(seed) for seed in (5, 6, 7, 8)]),
    (None, [("flash", flash()), ("glow", glow()), ("spark", spark()), ("ring", ring())]),
    (None, [("drop", drop()), ("splinter", splinter()), ("star", star())]),
]


def main():
    sheet = Image.new("RGBA", (4 * TILE, len(ROWS) * TILE), (255, 255, 255, 0))
    parts = []
    for row, (name, tiles) in enumerate(ROWS):
        if name:
            parts.append((name, 0, row, 4 * TILE))
        for column, one in enumerate(tiles):
            if not name:
                parts.append((one[0], column, row, TILE))
                one = one[1]
            picture = Image.fromarray((np.clip(one, 0, 1) * 255 + 0.5).astype(np.uint8), "RGBA")
            sheet.paste(picture.resize((TILE, TILE), Image.Resampling.BOX), (column * TILE, row * TILE))
    sheet.save(PICTURES / "effects.png", optimize=True)
    lines = [f'  <part name="{n}" area="{x * TILE} {y * TILE} {width} {TILE}"/>' for n, x, y, width in parts]
    text = "<!-- Made by tools/make_effects.py. -->\n<sprite>\n" + "\n".join(lines) + "\n</sprite>\n"
    (PICTURES / "effects.xml").write_text(text)


main()
