"""The captain's journal: an open book, its bookmarks, and the seals of the factions. Their names begin with that of their
sheet."""

import numpy as np

from paint import INK, Piece, mix, smooth
from pieces import corner_mount, piece


@piece("book/cover", border=34)
def cover():
    """Leather with a gilded line, seen around the pages."""
    p = Piece(110, 110, seed=91)
    shape = p.box(3, 7)
    p.shadow(shape, 3, 0.6, drop=1)
    grain = np.clip(0.5 + 0.30 * p.noise(1.6) + 0.18 * p.noise(5), 0, 1)
    p.fill(shape, mix((0.17, 0.055, 0.035), (0.36, 0.125, 0.070), grain))
    p.inner_shadow(shape, 2.0, 0.6)
    p.line(shape, 0.8, (0.86, 0.66, 0.34), 0.9, at=-3.6)
    for right in (0, 1):
        for bottom in (0, 1):
            corner_mount(p, right, bottom)
    return p


def leaf(is_left):
    """The upper one of many sheets, which bend down into the fold."""
    p = Piece(170, 72, seed=92 if is_left else 93)
    outer = p.x if is_left else p.width - p.x
    fold = p.width - outer
    # The sheets below stand out a little, each by a hair.
    for sheet in range(4):
        out = 2.5 + 1.5 * sheet
        below = np.maximum(np.maximum(out - outer, p.y - p.height + 4.4 - sheet), 1.2 + 0.3 * (4 - sheet) - p.y)
        if sheet == 0:
            p.shadow(below, 2.4, 0.7, drop=0.6)
        p.fill(below, mix((0.72, 0.59, 0.41), (0.86, 0.76, 0.58), np.full(p.x.shape, sheet / 3)))
        p.line(below, 0.45, (0.33, 0.20, 0.10), 0.55)
    edge = np.maximum(np.maximum(8.6 - outer, p.y - p.height + 1.4), 2.6 - p.y) + 0.25 * p.noise(2.4)
    # Without an edge along the fold.
    p.parchment(np.maximum(edge, -60), worn=0.55)
    inside = np.clip(0.5 - edge * p.density, 0, 1)
    p.cover(inside * (0.62 * np.exp(-fold / 7) + 0.26 * smooth(74, 4, fold) ** 1.6), (0.20, 0.10, 0.04))
    p.cover(inside * np.exp(-((fold - 92) / 22) ** 2) * 0.20, (1, 0.97, 0.88))
    return p


piece("book/left", True, border=(24, 16, 124, 16))(leaf)
piece("book/right", False, border=(124, 16, 24, 16))(leaf)


def bookmark(on):
    """A tongue that stands out above the pages: of leather, or of the page that is open."""
    p = Piece(56, 54, seed=94)
    shape = p.box(0, 9, (2.5, 2.5, 53.5, 70))
    p.shadow(shape, 2, 0.6)
    if on:
        p.parchment(shape, worn=0.45)
        p.line(shape, 0.7, INK, 0.5, at=-3.4)
        p.cover(np.clip(0.5 - shape * p.density, 0, 1) * smooth(44, 54, p.y) * 0.25, (0.25, 0.13, 0.06))
    else:
        grain = np.clip(0.5 + 0.30 * p.noise(1.6) + 0.18 * p.noise(6), 0, 1)
        p.fill(shape, mix((0.20, 0.075, 0.045), (0.40, 0.165, 0.095), grain))
        p.inner_shadow(shape, 1.6, 0.5)
        p.line(shape, 0.7, (0.90, 0.70, 0.38), 0.75, at=-3.4)
        p.cover(np.clip(0.5 - shape * p.density, 0, 1) * smooth(30, 54, p.y) * 0.6, (0.05, 0.02, 0.01))
    return p


piece("book/mark", False, border=(14, 2, 14, 14))(bookmark)
piece("book/mark-on", True, border=(14, 2, 14, 14))(bookmark)


def wash(strength):
    """A stroke of thin colour behind a line of ink."""
    p = Piece(100, 40, seed=95)
    ragged = 1.5 * p.noise(9, 3) + 0.7 * p.noise(3, 1.2)
    shape = p.box(5, 9) + ragged
    inside = np.clip(0.5 - shape * 1.6, 0, 1)
    pool = np.exp(np.minimum(shape, 0) / 2.2)
    p.cover(inside * np.clip(0.55 + 0.35 * pool + 0.10 * p.noise(14, 5), 0, 1) * strength, (0.80, 0.50, 0.16))
    return p


piece("book/line", 0.0, border=(24, 12, 24, 12))(wash)
piece("book/line-over", 0.28, border=(24, 12, 24, 12))(wash)
piece("book/line-on", 0.62, border=(24, 12, 24, 12))(wash)
