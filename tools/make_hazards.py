#!/usr/bin/python3
"""Paints what ghostly fire, ice and poison are made of: content/pictures/hazards.png and floes.png; and noise.png,
which shaders repeat.

Needs python3-pil and python3-numpy.
"""

import numpy as np
from PIL import Image

from make_effects import AWAY, PICTURES, TILE, X, Y, billow, cover, heat_colours, mottle, over, save, tile


def flame(seed):
    """Tongues that lick upwards from one foot."""
    up = np.clip((Y + 0.95) / 1.9, 0, 1)
    swung = X + (0.34 * mottle(seed, 2.5) + 0.16 * mottle(seed + 40, 6)) * (0.15 + up)
    width = 1.55 * np.sqrt(up) * (1 - up) ** 0.9
    tongues = 0.3 * up * np.cos(swung * 11 + seed * 2.1)
    heat = (width - np.abs(swung)) * 1.5 + tongues * 1.2 - 0.25 * up + 0.1 + 0.08 * mottle(seed + 9, 7)
    edge = cover(0.94 - np.maximum(abs(X), abs(Y)), 0.1)
    return tile(cover(heat - 0.2, 0.22) * edge, *heat_colours(heat + 0.12))


def wisp(seed):
    """A flame without warmth: white in its heart, sea-green at its edge."""
    warm = flame(seed)
    heat = warm[..., 1]
    shades = ((0.02, 0.08, 0.3, 0.88), (0.42, 0.78, 0.97, 1), (0.72, 0.8, 0.78, 0.96))
    return tile(warm[..., 3] * np.clip(0.45 + heat, 0, 1), *[np.interp(heat, (0.14, 0.42, 0.72, 0.97), shade) for shade in shades])


def icicle():
    """It flies upwards here, point first."""
    width = np.minimum(0.3 * (0.97 - Y) / 1.4, 0.6 * (Y + 0.95))
    light = np.where(X < 0, 1, 0.35) * np.where(Y < -0.45, 0.75, 1) * cover(width - np.abs(X) - 0.035, 0.03)
    return tile(cover(width - np.abs(X), 0.03), 0.3 + 0.68 * light, 0.62 + 0.38 * light, 0.95 + 0.05 * light)


def snowflake():
    angle = np.abs((np.arctan2(X, Y) + np.pi / 6) % (np.pi / 3) - np.pi / 6)
    along, across = AWAY * np.cos(angle), AWAY * np.sin(angle)
    inside = np.minimum(0.055 - across, 0.92 - along)
    for start, reach in ((0.3, 0.2), (0.56, 0.2)):
        inside = np.maximum(inside, np.minimum(0.05 - np.abs(along - start - across * 0.8), reach - across))
    return over(tile(cover(inside, 0.03)), tile(cover(inside + 0.04, 0.06) * 0.7, 0.35, 0.65, 1))


def skull():
    x = np.abs(X)
    brow = 0.66 - np.hypot(X, (Y - 0.22) * 1.08)
    jaw = np.minimum(0.36 - x, 0.3 - np.abs(Y + 0.48))
    eyes = 0.19 - np.hypot(x - 0.27, (Y - 0.06 - 0.35 * (x - 0.27)) * 1.1)
    nose = np.minimum((-0.1 - Y) * 0.45 - x, Y + 0.33)
    teeth = np.minimum(0.025 - np.abs(x - 0.115), -0.52 - Y)
    outline = np.maximum(brow, jaw)
    bone = cover(np.minimum(outline, -np.maximum(np.maximum(eyes, nose), teeth)), 0.03)
    return over(tile(bone, 0.78 + 0.1 * Y, 1, 0.36 + 0.2 * Y), tile(cover(outline + 0.08, 0.04), 0.07, 0.2, 0.04))


def fumes(seed):
    """Of poison."""
    return billow(seed) * (0.55, 0.92, 0.14, 0.85)


def floes():
    """A sheet of ice that is cracked all over, and breaks up at its edge."""
    chance = np.random.default_rng(31)
    middles = chance.uniform(-1.1, 1.1, (190, 2))
    away = np.stack([np.hypot(X - x, Y - y) for x, y in middles])
    own, (nearest, second) = away.argmin(axis=0), np.sort(away, axis=0)[:2]
    out = np.hypot(*middles.T)[own]
    inside = second - nearest - 0.008 - 0.07 * out**4
    shade = np.clip(chance.uniform(0.3, 0.9, len(middles))[own] + 0.15 * mottle(32, 14) + cover(0.02 - inside), 0, 1)
    ice = tile(cover(inside, 0.008) * (out < 0.86) * cover(0.99 - AWAY), 0.55 + 0.43 * shade, 0.8 + 0.2 * shade, 1)
    return over(ice, tile(0.55 * cover(0.84 - AWAY, 0.25), 0.35, 0.72, 0.95))


def noise():
    """Red is coarse, blue is fine."""
    layers = [np.clip(0.5 + 0.36 * mottle(70 + grain, grain) + 0.14 * mottle(80 + grain, grain * 3), 0, 1) for grain in (4, 8, 16)]
    return tile(1.0, *layers)


def save_alone(file, painted, size):
    picture = Image.fromarray((np.clip(painted, 0, 1) * 255 + 0.5).astype(np.uint8), "RGBA")
    picture.resize((size, size), Image.Resampling.BOX).save(PICTURES / f"{file}.png", optimize=True)


ROWS = [
    ("wisp", [wisp(seed) for seed in (5, 6, 7, 8)]),
    (None, [("icicle", icicle()), ("snowflake", snowflake())]),
    ("poison", [fumes(21), fumes(22), fumes(23), skull()]),
]
save("hazards", ROWS, TILE, "make_hazards")
save_alone("floes", floes(), 4 * TILE)
save_alone("noise", noise(), 2 * TILE)
