#!/usr/bin/python3
"""Paints the game's emblem and its name: content/pictures/title.

Needs python3-pil, python3-numpy and python3-scipy.
"""

import re
from pathlib import Path

import numpy as np
from PIL import Image, ImageDraw, ImageFont
from scipy import ndimage

from paint import BRASS, Piece, mix, ramp, smooth

CONTENT = Path(__file__).parents[2] / "content"
DARK = (0.11, 0.05, 0.03)
GOLD = [(0.00, (0.30, 0.12, 0.03)), (0.28, (0.62, 0.32, 0.07)), (0.52, (0.92, 0.63, 0.20)),
        (0.76, (1.00, 0.86, 0.48)), (1.00, (1.00, 0.99, 0.90))]


def traced(p, draw):
    """The shape of what `draw` puts on an empty sheet."""
    sheet = Image.new("L", p.x.shape[::-1])
    draw(ImageDraw.Draw(sheet))
    inside = np.asarray(sheet) > 127
    distance = ndimage.distance_transform_edt(~inside) - ndimage.distance_transform_edt(inside)
    return ndimage.gaussian_filter(distance, 1.5) / p.density


def outline(p, path):
    """Points with blanks between them; "~" before one makes it the point that a curve bends towards."""
    points, bend = [], None
    for curved, x, y in re.findall(r"(~?)([\d.]+),([\d.]+)", path):
        point = np.array([float(x), float(y)]) * p.density
        if curved:
            bend = point
        elif bend is None:
            points.append(point)
        else:
            start = points[-1]
            points += [(1 - t) ** 2 * start + 2 * t * (1 - t) * bend + t * t * point for t in np.linspace(0, 1, 60)]
            bend = None
    return traced(p, lambda sheet: sheet.polygon([tuple(point) for point in points], fill=255))


def inked(p, shape, color, within=-1e9):
    p.fill(np.maximum(shape - 0.9, within), DARK)
    p.fill(np.maximum(shape, within), color)


# ---- the emblem: a ship before the sun, in the middle of a compass rose

def point_of_rose(p, degrees, length, width):
    """Half lit, half dark, like a folded sheet."""
    angle = np.radians(degrees)
    ahead = (p.x - 120) * np.sin(angle) - (p.y - 120) * np.cos(angle)
    side = (p.x - 120) * np.cos(angle) + (p.y - 120) * np.sin(angle)
    shape = np.maximum((np.abs(side) * length + (ahead - length) * width) / np.hypot(length, width), -ahead)
    p.shadow(shape - 1, 3, 0.5)
    inked(p, shape, ramp(GOLD, np.where(side < 0, 0.84, 0.36) - 0.25 * (1 - ahead / length)))


def evening(p, within):
    sky = [(0, (0.05, 0.16, 0.33)), (0.42, (0.12, 0.36, 0.52)), (0.74, (0.93, 0.56, 0.27)), (1, (1, 0.76, 0.35))]
    p.fill(within, ramp(sky, (p.y - 48) / 112))
    rays = np.sin(np.arctan2(p.x - 120, 128 - p.y) * 18) * np.hypot(p.x - 120, p.y - 128) / 18
    p.fill(np.maximum(rays, within), (1, 0.85, 0.5), 0.13)
    p.fill(p.circle(50, 120, 128), mix((1, 0.80, 0.34), (0.96, 0.42, 0.14), smooth(80, 160, p.y)))


def ship(p):
    wood = (0.25, 0.12, 0.06)
    for spar in ("100,72 102,72 103,152 99,152", "128,58 130,58 131,152 127,152", "156,145 184,128 185,130 158,150"):
        inked(p, outline(p, spar), wood)
    for pennant in ("130,58 ~122,54 114,58 ~108,61 101,58 ~107,66 116,63 ~123,61 130,65",
                    "101,72 ~95,69 90,73 ~86,75 82,74 ~87,80 93,77 ~97,76 101,78"):
        inked(p, outline(p, pennant), (0.80, 0.16, 0.11))
    for left, canvas in ((146, "139,78 ~170,98 180,129 ~167,129 155,137 ~158,104 139,78"),
                         (88, "89,85 111,82 ~119,94 115,107 ~102,103 88,110 ~95,97 89,85"),
                         (84, "86,113 115,109 ~123,124 117,139 ~101,134 83,141 ~93,127 86,113"),
                         (116, "116,72 140,68 ~152,83 146,99 ~131,94 115,102 ~124,87 116,72"),
                         (112, "113,105 147,101 ~161,121 151,141 ~133,134 112,143 ~125,124 113,105")):
        shape = outline(p, canvas)
        p.shadow(shape, 2.5, 0.35)
        inked(p, shape, mix((0.80, 0.66, 0.48), (1, 0.98, 0.90), smooth(left, left + 26, p.x)))
    hull = outline(p, "68,136 86,138 88,146 ~122,154 150,146 151,142 168,139 ~163,160 148,172 84,172 ~72,158 68,136")
    inked(p, hull, mix((0.42, 0.21, 0.09), (0.20, 0.09, 0.05), smooth(140, 166, p.y)))
    wale = p.y - (156 - ((p.x - 119) / 16) ** 2)
    p.fill(np.maximum(np.abs(wale) - 1.1, hull), ramp(GOLD, 0.66))
    for x in range(92, 150, 11):
        p.fill(p.circle(1.7, x, 161 - ((x - 119) / 16) ** 2), ramp(GOLD, 0.6))


def waves(p, within):
    for row, color in enumerate(((0.10, 0.45, 0.58), (0.06, 0.31, 0.48), (0.04, 0.19, 0.36))):
        crest = 162 + row * 9 + 6 * np.abs(np.sin((p.x + row * 13) * np.pi / 26))
        shape = (crest - p.y) * 0.85
        inked(p, shape, (0.90, 0.96, 0.94), within)
        p.fill(np.maximum(shape + 1.5, within), color)


def emblem():
    p = Piece(240, 240, seed=7)
    for turn, length, width in ((45, 103, 56), (0, 114, 54)):
        for quarter in range(4):
            point_of_rose(p, quarter * 90 + turn, length, width)
    rim, picture = p.circle(86), p.circle(73)
    p.shadow(rim, 4, 0.7, drop=1)
    p.wood(rim, 1.1, warm=0.6)
    evening(p, picture)
    ship(p)
    waves(p, picture)
    p.inner_shadow(picture, 3, 0.7)
    p.brass(rim, 3.6, bright=0.12)
    p.brass(p.circle(75.5), 3, bright=0.12)
    for angle in np.radians(np.arange(0, 360, 22.5)):
        p.rivet(120 + 79 * np.sin(angle), 120 - 79 * np.cos(angle), 1.8)
    return p


# ---- the name: cast in gold, over a gust of wind

def cast(p, shape, top, bottom):
    """With a ridge along each stroke, and a horizon mirrored in it."""
    height = ndimage.gaussian_filter(np.minimum(-shape, 3.2), 2.5)
    dy, dx = np.gradient(height * p.density)
    level = (p.y - top) / (bottom - top)
    light = np.interp(level, (0, 0.52, 0.60, 1), (0.92, 0.66, 0.50, 0.70)) + 0.16 * dx + 0.38 * dy
    p.fill(shape, ramp(GOLD, light + 0.022 * p.noise(9, 0.6) + 0.015 * p.noise(2)))


def lettering():
    p = Piece(600, 168, seed=9)

    def write(sheet):
        for text, size, x, line in (("B", 158, 14, 126), ("risvel", 130, 123, 108)):
            font = ImageFont.truetype(str(CONTENT / "fonts/Vollkorn-Black-SmallCaps.ttf"), size * p.density)
            sheet.text((x * p.density, line * p.density), text, 255, font, "ls")

    letters = traced(p, write)
    gust = np.minimum(outline(p, "136,128 ~230,113 340,126 ~480,142 584,118 ~485,155 338,135 ~230,122 136,128"),
                      outline(p, "200,138 ~270,134 336,143 ~392,150 446,150 ~390,157 334,148 ~270,139 200,138"))
    whole = np.minimum(letters, gust)
    p.shadow(whole - 4, 5, 0.6, drop=2.5)
    p.fill(whole - 4.4, ramp(BRASS, 0.42 + 0.25 * p.facing(whole)))
    p.fill(whole - 3.4, DARK)
    cast(p, letters, 22, 116)
    cast(p, gust, 112, 170)
    return p


for paint in (emblem, lettering):
    paint().image().save(CONTENT / f"pictures/title/{paint.__name__}.png", optimize=True)
