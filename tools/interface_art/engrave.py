#!/usr/bin/python3
"""Cuts a picture of the sea into wood, as an old book would have it: content/pictures/legends/NAME.jpg.

    engrave.py PICTURE NAME [LEFT TOP RIGHT BOTTOM]

The last numbers cut out a part of the picture, in dots. tests/album/legends.txt takes the pictures of ours.
"""

import sys
from pathlib import Path

import numpy as np
from PIL import Image, ImageFilter, ImageOps

from paint import INK, smooth

FOLDER = Path(__file__).parents[2] / "content/pictures/legends"
WIDTH, HEIGHT = 1200, 760
FINE = 3  # it is cut in so many parts of a dot, or its lines would run in steps
LINES = 8.6  # dots from one to the next
PAPER = (0.935, 0.865, 0.715)


def blurred(picture, dots):
    return np.asarray(picture.filter(ImageFilter.GaussianBlur(dots * FINE)), float) / 255


def lines(y, dark):
    """White where nothing is cut: the darker it is, the broader are the lines. The brightest paper has none."""
    wave = 0.5 + 0.5 * np.cos(2 * np.pi * y / LINES)
    return smooth(-0.16, 0.16, wave - 1 + dark) * smooth(0, 0.05, dark)


def plate(colors):
    """The print of a picture."""
    width, height = (size / FINE for size in colors.size)
    picture = ImageOps.autocontrast(colors.convert("L"), cutoff=(1, 1))
    light, broad = blurred(picture, 1.2), blurred(picture, 7)
    dark = np.clip(0.92 - light + 0.9 * (broad - light), 0, 1) ** 1.25 * 0.86
    rows, columns = np.mgrid[0:colors.height, 0:colors.width] / FINE
    # The lines follow what they show a little, as a hand would lead them.
    bent = rows + 9 * broad + 1.2 * np.sin(columns / 67)
    ink = np.maximum(lines(bent, dark * 0.94), lines((columns + rows) * 0.72 + 6 * broad, np.clip(dark * 1.7 - 0.95, 0, 0.8)))
    down, across = np.gradient(blurred(picture, 1.6), 1 / FINE)
    ink = np.maximum(ink, smooth(0.035, 0.09, np.hypot(down, across)))

    # Around the plate, a narrow line and a broad one.
    edge = np.minimum(np.minimum(columns, width - 1 - columns), np.minimum(rows, height - 1 - rows))
    inside = smooth(15, 17, edge)
    frame = smooth(5, 3.5, np.abs(edge - 4)) + smooth(1.6, 0.6, np.abs(edge - 12))

    # Thin colours, laid on by hand.
    wash = np.asarray(colors.filter(ImageFilter.GaussianBlur(5 * FINE)), float) / 255
    wash = wash / np.maximum(wash.max(-1, keepdims=True), 0.3)
    color = np.array(PAPER) * (1 - 0.5 * inside[..., None]) + 0.5 * inside[..., None] * wash
    ink = (np.maximum(ink * inside, frame) * 0.92)[..., None]
    return Image.fromarray(np.round((color * (1 - ink) + np.array(INK) * ink) * 255).astype(np.uint8))


def main():
    picture, area = Image.open(sys.argv[1]).convert("RGB"), [int(number) for number in sys.argv[3:7]]
    picture = ImageOps.fit(picture.crop(area) if area else picture, (WIDTH * FINE, HEIGHT * FINE), Image.LANCZOS)
    FOLDER.mkdir(exist_ok=True)
    result = plate(picture).resize((WIDTH * 4 // 5, HEIGHT * 4 // 5), Image.LANCZOS)
    result.save(FOLDER / f"{sys.argv[2]}.jpg", quality=88)


if __name__ == "__main__":
    main()
