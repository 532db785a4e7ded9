#!/usr/bin/python3
"""Paints the lanes of the player's broadsides, content/pictures/lanes: the marks in red and the depth of the wash in
green, as shaders/zone_lane.glsl reads them. The ship is at the bottom.

Needs python3-pil and python3-numpy.
"""

from pathlib import Path

import numpy as np
from PIL import Image

PICTURES = Path(__file__).parent.parent / "content/pictures/lanes"
WIDTH, HEIGHT = 256, 768

# Across from -1 to 1; along in bands of range, from 0 to 3.
X, Y = np.meshgrid((np.arange(WIDTH) + 0.5) / WIDTH * 2 - 1, 3 - (np.arange(HEIGHT) + 0.5) / HEIGHT * 3)
BAND = Y.astype(int)


def chevron(tip):
    thickness = 0.016 * np.clip(1 - (X / 0.26) ** 2, 0, 1)
    return np.clip((thickness - np.abs(Y - tip + 0.3 * np.abs(X))) * HEIGHT / 3, 0, 1)


def save(name, marks, wash):
    colours = np.stack([marks, wash, np.zeros_like(X)], axis=-1)
    PICTURES.mkdir(exist_ok=True)
    Image.fromarray((colours * 255 + 0.5).astype(np.uint8), "RGB").save(PICTURES / f"{name}.png", optimize=True)


# The better the guns hit in a band, the more chevrons it has and the deeper it is.
tips = [band + 0.55 + 0.11 * (i - (2 - band) / 2) for band in range(3) for i in range(3 - band)]
save("loaded", sum(chevron(tip) for tip in tips), np.array([0.2, 0.11, 0.04])[BAND])
save("loading", np.zeros_like(X), np.array([0.04, 0.02, 0.01])[BAND])
