#!/usr/bin/python3
"""Draws the ornaments of the sea charts, in content/pictures/chart: a compass rose for each sea, what lives out there,
engraved after our icons, white on clear, and clouds over waters that nobody knows.

Needs python3-pil, python3-numpy and librsvg2-bin.
"""

import math

import numpy as np
from PIL import Image, ImageFilter

from make_chart_signs import FOLDER, render, save

SIZE = 512
# By sea: ink, what lies under it, and the points of the winds.
ROSES = (("#3A2212", "#F3E3BC", "#9C2F1B", "#2F6F78"), ("#1E3556", "#F1EBDA", "#B8321F", "#2C4F7C"),
         ("#D5E4E8", "#16232E", "#6FB4C2", "#8FA6B0"), ("#4A1C12", "#F2D58C", "#A8741A", "#2E5A34"))
BEASTS = ("serpent", "kraken", "whale", "ship-small", "squid", "wind", "shipwreck", "anchor")


def on_rose(angle, reach):
    turn = math.radians(angle)
    return f"{SIZE / 2 + math.sin(turn) * reach:.1f} {SIZE / 2 - math.cos(turn) * reach:.1f}"


def points(ink, paper, colour, count, reach, waist, start=0):
    """A star, each of whose points has a light and a dark side."""
    shape, step = "", 360 / count
    for i in range(count):
        angle = start + i * step
        for side, fill in ((-1, paper), (1, colour)):
            shape += (f'<path d="M{on_rose(angle, reach)} L{on_rose(angle + side * step / 2, waist)} L{on_rose(0, 0)} Z" '
                      f'fill="{fill}" stroke="{ink}" stroke-width="2" stroke-linejoin="round"/>')
    return shape


def ring(colour, reach, width, fill="none"):
    return f'<circle cx="{SIZE / 2}" cy="{SIZE / 2}" r="{reach}" fill="{fill}" stroke="{colour}" stroke-width="{width}"/>'


def lily(ink, colour):
    """Shows the north."""
    return (f'<path d="M256 2 C270 20 272 34 262 48 C276 34 292 40 286 56 C280 50 270 54 264 62 L248 62 C242 54 232 50 226 56 '
            f'C220 40 236 34 250 48 C240 34 242 20 256 2 Z" fill="{colour}" stroke="{ink}" stroke-width="2"/>')


def rose(ink, paper, colour, other):
    scale = "".join(f'<path d="M{on_rose(i * 11.25, 152)} L{on_rose(i * 11.25, 164 if i % 2 else 170)}" stroke="{ink}" stroke-width="2"/>'
                    for i in range(32))
    return (ring(ink, 172, 3, paper) + ring(ink, 150, 2) + scale + points(ink, paper, other, 8, 146, 42, 22.5) +
            points(ink, paper, other, 4, 176, 46, 45) + points(ink, paper, colour, 4, 196, 34) + ring(ink, 16, 3, colour) +
            ring(ink, 7, 2, paper) + lily(ink, colour))


def engraved(name):
    """An outline, and lines that swell where no light falls."""
    shape = Image.open(FOLDER.parent / "icons" / f"{name}.png").getchannel("A").resize((SIZE, SIZE), Image.Resampling.LANCZOS)
    smooth = shape.filter(ImageFilter.GaussianBlur(1.5))
    inside, core = (np.asarray(picture, float) / 255 for picture in (smooth, smooth.filter(ImageFilter.GaussianBlur(5))))
    light = np.asarray(smooth.filter(ImageFilter.GaussianBlur(11)), float) / 255
    shade = np.clip(1.15 - np.roll(light, (-9, -9), (0, 1)), 0.12, 0.8)
    row = np.arange(SIZE)[:, None] + 5 * np.sin(np.arange(SIZE) / 40)[None, :]
    lines = np.clip((shade * 4.5 - np.abs(row % 9 - 4.5)) + 0.5, 0, 1)
    outline = np.clip((0.86 - core) * 6, 0, 1)
    ink = inside * np.maximum(lines, outline)
    # A gust begins in nothing: cut off, it looked like half a picture.
    if name == "wind":
        left, right = shape.getbbox()[0::2]
        ink *= np.clip((np.arange(SIZE) - left) / (right - left) / 0.6, 0, 1)
    picture = Image.new("LA", (SIZE, SIZE), (255, 0))
    picture.putalpha(Image.fromarray((ink * 255).astype(np.uint8)))
    return picture


# Of each cloud the puffs, from the farthest to the nearest: where they are and how large.
CLOUDS = (((150, 250, 44), (214, 214, 58), (292, 204, 64), (362, 236, 48), (118, 282, 34), (182, 276, 46), (256, 266, 54), (330, 274, 44),
           (396, 284, 30)),
          ((206, 226, 50), (268, 196, 54), (330, 230, 42), (164, 270, 36), (228, 264, 44), (296, 262, 48), (356, 276, 30)),
          ((122, 270, 36), (176, 240, 46), (250, 232, 42), (318, 214, 56), (386, 250, 42), (150, 290, 26), (214, 278, 38), (282, 270, 44),
           (350, 276, 40), (418, 288, 24)))


def cloud(puffs, floor=300):
    """Each puff hides those behind it, has a curl within, and strokes where no light falls."""
    ink, paper = "#5B4630", "#FBF4E2"
    shape = f'<clipPath id="sky"><rect width="{SIZE}" height="{floor}"/></clipPath><g clip-path="url(#sky)" fill="none" stroke-linecap="round">'
    for x, y, reach in puffs:
        shape += f'<circle cx="{x}" cy="{y}" r="{reach}" fill="{paper}" stroke="{ink}" stroke-width="3.5"/>'
        inner = reach * 0.62
        shape += (f'<path d="M{x - inner:.1f} {y:.1f} A{inner:.1f} {inner:.1f} 0 0 1 {x + inner * 0.5:.1f} {y - inner * 0.86:.1f}" '
                  f'stroke="{ink}" stroke-width="1.6" opacity="0.55"/>')
        for i in range(4):
            low, half = y + reach * (0.42 + 0.14 * i), reach * (0.62 - 0.13 * i)
            shape += (f'<path d="M{x + reach * 0.1:.1f} {low:.1f} h{half:.1f}" stroke="{ink}" stroke-width="1.6" opacity="0.5"/>')
    left, right = min(x - reach for x, _, reach in puffs), max(x + reach for x, _, reach in puffs)
    shape += "</g>"
    for i, (begin, end) in enumerate(((0.02, 0.98), (0.16, 0.8), (0.4, 1.04))):
        shape += (f'<path d="M{left + (right - left) * begin:.1f} {floor + 9 * i} H{left + (right - left) * end:.1f}" stroke="{ink}" '
                  f'stroke-width="{3 - 0.7 * i:.1f}" stroke-linecap="round"/>')
    return f'<g opacity="0.78">{shape}</g>'


save("clouds", [(str(i), render(cloud(puffs), SIZE)) for i, puffs in enumerate(CLOUDS)], SIZE, 3)
save("roses", [(str(sea), render(rose(*colours), SIZE)) for sea, colours in enumerate(ROSES)], SIZE, 4)
save("beasts", [(name, engraved(name).resize((384, 384), Image.Resampling.LANCZOS)) for name in BEASTS], 384, 4)
