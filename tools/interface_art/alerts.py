#!/usr/bin/python3
"""Paints the badges that call for the player into content/pictures/alerts."""

from pathlib import Path

import numpy as np

from paint import Piece
from pieces import plate

FOLDER = Path(__file__).parents[2] / "content/pictures/alerts"


def disc(enamel):
    p = Piece(32, 32, seed=91)
    plate(p, p.circle(14), 1.25, False, enamel)
    return p


def mark():
    p = Piece(32, 32)
    stroke = np.maximum(np.abs(p.x - 16) - 2.9 + (p.y - 7) * 0.11, np.maximum(7 - p.y, p.y - 18.5)) - 0.5
    shape = np.minimum(stroke, p.circle(2.5, 16, 23.3))
    p.fill(shape - 1, (0.10, 0.04, 0.02), 0.7)
    p.fill(shape, (1.0, 0.97, 0.88))
    return p


FOLDER.mkdir(exist_ok=True)
for name, piece in {"green": disc("green"), "red": disc("red"), "mark": mark()}.items():
    piece.image().save(FOLDER / f"{name}.png", optimize=True)
