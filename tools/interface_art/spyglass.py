#!/usr/bin/python3
"""Paints what the captain sees of his spyglass when he looks through it: content/pictures/spyglass.png."""

from pathlib import Path

import numpy as np

from paint import BRASS, Piece, mix, ramp, smooth

SIZE, GLASS = 320, 140
DARK = np.array([12, 8, 6]) / 255  # Hud/spyglass.xml goes on with it to the edges of the screen

p = Piece(SIZE, SIZE, seed=31)
radius = p.circle(0)
angle = np.degrees(np.arctan2(p.y - SIZE / 2, p.x - SIZE / 2))
glass = radius - GLASS


def from_mark(degrees):
    """How far it is to the nearest of the lines that go out from the middle every so many degrees."""
    return np.radians(np.abs((angle + degrees / 2) % degrees - degrees / 2)) * radius


# The glass grows dim and green towards its edge, and mirrors a little of the sky.
p.cover(smooth(-46, 2, glass) ** 2.2 * 0.62, (0.04, 0.09, 0.09))
p.cover(np.exp(-((glass + 9) / 3.2) ** 2) * np.exp(-((angle + 128) / 20) ** 2) * 0.26, (1, 0.98, 0.9))
p.cover(np.exp(-((glass + 6) / 1.6) ** 2) * np.exp(-((angle - 50) / 15) ** 2) * 0.16, (0.7, 0.9, 1))
p.inner_shadow(glass, 2.5, 0.9)

# The leather of the tube, a ring with the degrees on it, a knurled one, and the bead that holds the lens.
leather = mix((0.10, 0.055, 0.035), (0.20, 0.11, 0.06), np.clip(0.5 + 0.3 * p.noise(1.1), 0, 1))
p.fill(-glass, mix(leather, DARK, smooth(GLASS + 12, SIZE / 2 - 1, radius)))
sheen = 0.50 + 0.20 * np.cos(np.radians(2 * (angle + 125))) + 0.025 * p.noise(2.5)
p.fill(np.abs(glass - 6) - 5, ramp(BRASS, sheen))
for degrees, length, width in ((2.5, 1.8, 0.11), (15, 3.8, 0.2)):
    p.fill(np.maximum(from_mark(degrees) - width, np.abs(glass - 3 - length / 2) - length / 2), (0.16, 0.08, 0.03), 0.85)
p.fill(np.abs(glass - 10.5) - 1.8, ramp(BRASS, sheen - 0.08 + 0.2 * np.cos(np.radians(angle) * 240)))
p.brass(glass - 9, 1.0)
p.brass(glass - 13.4, 1.3, -0.06)
p.brass(glass - 2.4, 2.4, 0.06)

p.image().save(Path(__file__).parents[2] / "content/pictures/spyglass.png", optimize=True)
