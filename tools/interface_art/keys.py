#!/usr/bin/python3
"""Paints the key cap and the signs for a pad's buttons into content/pictures/keys. Each sign points up; the game turns it."""

from pathlib import Path

import numpy as np

from paint import INK, Piece, mix

FOLDER = Path(__file__).parents[2] / "content/pictures/keys"
SIDES = ((0, -1), (1, 0), (0, 1), (-1, 0))


def cap():
    p = Piece(24, 24)
    body = p.box(1.5, 5)
    p.shadow(body, 1.4, 0.7, drop=0.4)
    p.fill(body, (0.60, 0.48, 0.31))
    p.fill(p.box(0, 4, (2.4, 2.2, 21.6, 19.6)), mix((0.99, 0.95, 0.84), (0.89, 0.80, 0.62), p.y / 24))
    p.line(body, 0.7, INK, 0.9)
    return p


def buttons():
    p = Piece(16, 16)
    for x, y in SIDES[1:]:
        p.line(p.circle(2.2, 8 + 5 * x, 8 + 5 * y), 0.8, INK, 0.6)
    p.fill(p.circle(3, 8, 3), (0.62, 0.12, 0.07))
    return p


def cross():
    p = Piece(16, 16)
    upright = p.box(0, 1, (5.4, 0.5, 10.6, 15.5))
    p.line(np.minimum(upright, p.box(0, 1, (0.5, 5.4, 15.5, 10.6))), 0.9, INK, 0.75)
    p.fill(np.maximum(upright - 0.45, p.y - 6.4), (0.62, 0.12, 0.07))
    return p


def stick():
    p = Piece(16, 16)
    p.line(p.circle(7), 1.1, INK, 0.75)
    p.fill(p.polygon([(8, 2.6), (12.4, 9.8), (3.6, 9.8)]), (0.62, 0.12, 0.07))
    return p


FOLDER.mkdir(exist_ok=True)
for paint in (cap, buttons, cross, stick):
    paint().image().save(FOLDER / f"{paint.__name__}.png", optimize=True)
