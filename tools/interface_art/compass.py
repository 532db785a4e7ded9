#!/usr/bin/python3
"""Paints the compass over the sea into content/pictures/compass: its band, where the player looks, the marks on it and how
they fade out, and his bow."""

from pathlib import Path

import numpy as np

from paint import BRASS, Piece, ramp, smooth

FOLDER = Path(__file__).parents[2] / "content/pictures/compass"
WIDTH, HEIGHT = 660, 38
DEGREE = 1.7  # units, as in compass.cpp


def fading(p, length):
    return smooth(0, length, p.x) * smooth(p.width, p.width - length, p.x)


def band():
    p = Piece(WIDTH, HEIGHT, seed=71)
    board = p.box(3, 0, (-9, 0, WIDTH + 9, HEIGHT))
    p.wood(board, 0.62)
    p.inner_shadow(board, 5, 0.7)
    for y in (3.8, HEIGHT - 3.8):
        p.fill(np.abs(p.y - y) - 0.75, ramp(BRASS, 0.74 + 0.12 * np.cos(p.x * 0.03)))
    # What lies astern stands at its ends.
    p.alpha *= fading(p, 14) * (0.8 + 0.2 * fading(p, 150)) * 0.97
    return p


def gaze():
    """Where the player looks."""
    p = Piece(16, 11)
    mark = p.polygon([(1.5, 1.5), (14.5, 1.5), (8, 9.5)])
    p.fill(mark - 1.2, (0.11, 0.06, 0.03))
    p.brass_plate(mark, bright=0.2, edge=0.8)
    return p


def scale():
    """Reaches half a period beyond the band, to be moved by as much to either side."""
    p = Piece(WIDTH + 80, 10)
    degrees = (p.x - p.width / 2) / DEGREE
    for step, length, width, strength in ((5, 3.2, 0.8, 0.55), (15, 5.2, 1.0, 0.8), (45, 8.5, 1.4, 1)):
        off = np.abs((degrees + step / 2) % step - step / 2) * DEGREE
        p.fill(np.maximum(off - width / 2, 10 - length - p.y), (0.96, 0.84, 0.58), strength)
    return p


def fade():
    p = Piece(WIDTH // 10, 1)
    p.cover(fading(p, 11), (1, 1, 1))
    return p


def bow():
    """A ship from above, pointing up."""
    p = Piece(16, 24)
    side = np.abs(p.x - 8)
    half = 4.6 * np.sqrt(np.clip((p.y - 2) / 9, 0, 1)) - 1.2 * smooth(13, 21, p.y)
    hull = np.maximum(side - half, np.maximum(2 - p.y, p.y - 21))
    p.fill(hull - 1.4, (0.11, 0.06, 0.03))
    p.fill(hull, (1.0, 0.77, 0.30))
    p.line(hull, 0.7, (0.45, 0.25, 0.06), 0.8, at=-1.7)
    return p


FOLDER.mkdir(exist_ok=True)
for paint in (band, gaze, scale, fade, bow):
    paint().image().save(FOLDER / f"{paint.__name__}.png", optimize=True)
