#!/usr/bin/python3
"""Paints what lies on the sea chart: content/pictures/chart/cloud.png."""

from pathlib import Path

import numpy as np

from paint import INK, Piece, mix, smooth

FOLDER = Path(__file__).parents[2] / "content/pictures/chart"


def cloud():
    """As an engraver would draw it: heaps of white with ink along their upper edges."""
    p = Piece(128, 76, seed=81)
    heaps = [(62, 30, 22), (40, 37, 17), (88, 35, 18), (106, 49, 15), (24, 50, 14), (64, 48, 19), (44, 56, 14), (86, 56, 15)]
    ragged, floor = 0.7 * p.noise(7), p.y - 56 - 6 * np.cos((p.x - 64) / 40)
    p.shadow(np.maximum(np.min([p.circle(radius, x, y) for x, y, radius in heaps], 0), floor), 5, 0.35, drop=3)
    for x, y, radius in heaps:
        heap = p.circle(radius, x, y) + ragged
        p.fill(np.maximum(heap, floor), mix((1, 1, 1), (0.74, 0.77, 0.80), smooth(y - radius, 62, p.y)))
        above = np.clip((y + radius * 0.35 - p.y) / radius, 0, 1) * (floor < 0)
        for inset, width, strength in ((0.5, 0.9, 0.75), (3.2, 0.45, 0.45), (5.4, 0.45, 0.3)):
            p.cover(np.clip(0.5 - (np.abs(heap + inset) - width / 2) * p.density, 0, 1) * above * strength, INK)
    return p


FOLDER.mkdir(exist_ok=True)
cloud().image().save(FOLDER / "cloud.png", optimize=True)
