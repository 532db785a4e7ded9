#!/usr/bin/python3
"""Paints what adorns the cards of the shop: a gilded frame, and the star on which a sale is told, into
content/pictures/shop/gilt.png."""

from pathlib import Path

import numpy as np
from PIL import Image

from paint import PIXELS_PER_UNIT, Piece, ramp, smooth

PICTURES = Path(__file__).parents[2] / "content/pictures/shop"
GILT = [(0.00, (0.22, 0.09, 0.02)), (0.30, (0.56, 0.30, 0.06)), (0.55, (0.88, 0.61, 0.18)),
        (0.78, (1.00, 0.86, 0.46)), (1.00, (1.00, 0.98, 0.85))]


def gilded(p, shape, width):
    """A rounded bar along the inner side of the shape's edge."""
    along = np.clip(-shape / width, 0, 1)
    light = 0.52 + 0.40 * np.cos(np.pi * along) * p.facing(shape) + 0.12 * np.sin(np.pi * along)
    p.fill(np.maximum(shape, -shape - width), ramp(GILT, light))
    for edge in (0, -width):
        p.line(shape, 0.35, (0.16, 0.06, 0.01), 0.8, at=edge)


def ball(p, x, y, radius, stops=GILT):
    shape = p.circle(radius, x, y)
    p.shadow(shape, radius * 0.5, 0.6, drop=radius * 0.25)
    light = 0.56 - 0.44 * ((p.x - x) * 0.5 + (p.y - y) * 0.8) / radius
    glint = np.exp(-((p.x - x + radius * 0.35) ** 2 + (p.y - y + radius * 0.4) ** 2) / (radius * 0.25) ** 2)
    p.fill(shape, ramp(stops, light + 0.5 * glint))
    p.line(shape, 0.3, (0.16, 0.06, 0.01), 0.8)


RUBY = [(0.0, (0.24, 0.0, 0.02)), (0.5, (0.78, 0.07, 0.08)), (0.85, (1.0, 0.45, 0.38)), (1.0, (1.0, 0.95, 0.9))]


def frame():
    """For a picture: its middle is clear. Each corner has a ruby."""
    p = Piece(64, 64, seed=61)
    outer, inner = p.box(3, 3), p.box(11, 1)
    p.shadow(outer, 2, 0.6, drop=0.8)
    p.fill(np.maximum(outer, -inner), (0.25, 0.07, 0.05))
    gilded(p, outer, 3.6)
    gilded(p, p.box(8.4, 1.5), 2.6)
    hole = np.clip(0.5 - inner * p.density, 0, 1)
    p.alpha = p.alpha * (1 - hole)
    p.cover(hole * np.exp(np.minimum(inner, 0) / 2.5) * 0.75, (0.03, 0.01, 0.0))
    for x in (8, 56):
        for y in (8, 56):
            ball(p, x, y, 6.4)
            ball(p, x, y, 3.4, RUBY)
    return p


def star():
    """Sixteen rays, and red enamel in the middle."""
    p = Piece(72, 72, seed=62)
    x, y = p.x - 36, p.y - 36
    ray = np.abs((np.arctan2(y, x) / (2 * np.pi) * 16) % 1 - 0.5) * 2
    outer = np.hypot(x, y) - (26.5 + 6 * ray)
    p.shadow(outer, 2, 0.6, drop=0.8)
    p.fill(outer, ramp(GILT, 0.60 + 0.30 * p.facing(outer) * np.exp(np.minimum(outer, 0) / 4)))
    p.line(outer, 0.4, (0.16, 0.06, 0.01), 0.8)
    field = p.circle(24)
    p.fill(field, ramp(RUBY, 0.46 - 0.10 * smooth(-24, 24, y) + 0.10 * np.exp(-((x + 7) ** 2 + (y + 10) ** 2) / 160)))
    gilded(p, field, 2.2)
    return p


def main():
    pictures = {"frame": (frame().image(), 18), "star": (star().image(), 0)}
    sheet = Image.new("RGBA", (560, 288))
    lines, x = ["<!-- Made by tools/interface_art/shop.py. -->", f'<sprite pixelsPerUnit="{100 * PIXELS_PER_UNIT}">'], 0
    for name, (picture, border) in pictures.items():
        sheet.paste(picture, (x, 0))
        edges = f' border="{" ".join([str(border * PIXELS_PER_UNIT)] * 4)}"' if border else ""
        lines.append(f'  <part name="{name}" area="{x} 0 {picture.width} {picture.height}"{edges}/>')
        x += picture.width + 8
    sheet.quantize(256, Image.Quantize.FASTOCTREE).save(PICTURES / "gilt.png", optimize=True)
    (PICTURES / "gilt.xml").write_text("\n".join(lines + ["</sprite>", ""]))


main()
