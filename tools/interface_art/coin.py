#!/usr/bin/python3
"""Paints the coin of the captain's purse into content/pictures/coin.png."""

from pathlib import Path

import numpy as np

from paint import Piece, ramp, smooth

GOLD = [(0.00, (0.36, 0.17, 0.02)), (0.30, (0.74, 0.42, 0.06)), (0.55, (0.97, 0.70, 0.16)),
        (0.78, (1.00, 0.88, 0.42)), (1.00, (1.00, 0.98, 0.84))]


def bone(x, y):
    """Falls from left to right, with a knob at each end."""
    along, across = x * 0.92 + y * 0.39, y * 0.92 - x * 0.39
    knobs = np.hypot(np.abs(along) - 9.2, np.abs(across) - 1.2) - 1.7
    return np.minimum(np.maximum(np.abs(along) - 9, np.abs(across) - 1.3), knobs)


def coin():
    p = Piece(44, 44, seed=17)
    edge, field = p.circle(19.5), p.circle(14.6)
    p.shadow(edge, 3, 0.6, drop=1.2)
    p.fill(edge - 0.9, (0.20, 0.09, 0.02))
    # A rim that is round, a field that lies lower, and a skull above crossed bones on it.
    rim = np.sin(np.pi * np.clip(-edge / 4.9, 0, 1))
    p.fill(edge, ramp(GOLD, 0.52 + 0.34 * p.facing(edge) * np.cos(np.pi * np.clip(-edge / 4.9, 0, 1)) + 0.14 * rim))
    p.fill(field, ramp(GOLD, 0.56 + 0.012 * (22 - p.y) + 0.010 * (22 - p.x)))
    p.line(field, 0.9, (0.50, 0.26, 0.04), 0.9)
    x, y = p.x - 22, p.y - 22
    bones = np.minimum(bone(x, y - 5.2), bone(-x, y - 5.2))
    skull = np.minimum(np.hypot(x, y + 4.2) - 5.7, np.maximum(np.abs(x) - 3.2, np.abs(y - 0.8) - 2.4))
    for shape in (bones, skull):
        p.fill(shape - 0.8, (0.50, 0.26, 0.04), 0.9)
        p.fill(shape, ramp(GOLD, 0.80 + 0.16 * p.facing(shape) * np.exp(np.minimum(shape, 0) / 1.2)))
    for side in (-2.2, 2.2):
        p.fill(np.hypot(x - side, y + 3.8) - 1.6, (0.42, 0.20, 0.03))
    # A gleam across it.
    gleam = np.abs(x * 0.8 + y * 0.6 + 6)
    p.cover((1 - smooth(1.5, 4.5, gleam)) * 0.45 * (edge < -0.5), (1, 1, 0.9))
    return p


if __name__ == "__main__":
    coin().image().save(Path(__file__).parents[2] / "content/pictures/coin.png", optimize=True)
