#!/usr/bin/python3
"""Paints content/pictures/ground.png, which shaders repeat on land: red is a meadow of tussocks, green is rock in planes and
layers, and blue is leaves. Half of full is neither light nor dark.

Needs python3-pil and python3-numpy.
"""

from pathlib import Path

import numpy as np
from PIL import Image

PICTURES = Path(__file__).parent.parent / "content/pictures"
SIZE = 512
chance = np.random.default_rng(61)


def tufts(count, smallest, largest, petals, depth):
    """Round cushions that lie over each other, light on top and dark where they end."""
    sheet = np.full((SIZE, SIZE), 0.3)
    for _ in range(count):
        radius, x, y = chance.uniform(smallest, largest), *chance.uniform(0, SIZE, 2)
        reach = int(radius * 1.4) + 1
        columns, rows = np.arange(int(x) - reach, int(x) + reach + 1), np.arange(int(y) - reach, int(y) + reach + 1)
        right, up = np.meshgrid(columns - x, rows - y)
        angle = np.arctan2(up, right)
        edge = radius * (1 + 0.07 * np.sin(petals * angle + chance.uniform(0, 6)) + 0.13 * np.sin(2 * angle + chance.uniform(0, 6)))
        away = np.hypot(right, up) / edge
        tone = 0.54 + chance.normal(0, 0.08) + depth * (0.5 - away**2) + 0.03 * np.sin(petals * angle) * away
        cover = np.clip((1 - away) * edge, 0, 1)
        place = np.ix_(rows % SIZE, columns % SIZE)
        sheet[place] = sheet[place] * (1 - cover) + tone * cover
    return sheet


def waves(count, longest):
    """Soft and without a seam."""
    y, x = np.mgrid[0:SIZE, 0:SIZE] * (2 * np.pi / SIZE)
    sheet = np.zeros((SIZE, SIZE))
    for _ in range(count):
        across, up = chance.integers(-longest, longest + 1, 2)
        sheet += np.sin(across * x + up * y + chance.uniform(0, 6.3)) / (1 + np.hypot(across, up))
    return sheet / sheet.std()


def stones(count, flat):
    """How far each pixel lies from the edge of its stone, and which stone that is. They are so much wider than high."""
    middles = chance.uniform(0, SIZE, (count, 2))
    y, x = np.mgrid[0:SIZE, 0:SIZE].astype(float)
    x, y = x + 4 * waves(9, 5), y + 4 * waves(9, 5)
    nearest, second, own = np.full((SIZE, SIZE), 1e9), np.full((SIZE, SIZE), 1e9), np.zeros((SIZE, SIZE), int)
    right, up = np.zeros((SIZE, SIZE)), np.zeros((SIZE, SIZE))
    for number, (column, row) in enumerate(middles):
        across, high = (x - column + SIZE / 2) % SIZE - SIZE / 2, ((y - row + SIZE / 2) % SIZE - SIZE / 2) * flat
        away = np.hypot(across, high)
        is_nearer = away < nearest
        second = np.where(is_nearer, nearest, np.minimum(second, away))
        nearest, own = np.where(is_nearer, away, nearest), np.where(is_nearer, number, own)
        right, up = np.where(is_nearer, across, right), np.where(is_nearer, high, up)
    return second - nearest, own, right, up


def rock():
    """Each stone is a plane of its own: its upper edge catches the light, its foot lies in the shade."""
    sheet = np.zeros((SIZE, SIZE))
    for count, flat, weight in ((52, 2.4, 1), (260, 1.5, 0.5)):
        edge, own, right, up = stones(count, flat)
        tone, lean = chance.normal(0, 0.12, count)[own], chance.uniform(-1, 1, count)[own]
        reach = SIZE / np.sqrt(count)
        plane = tone + 0.12 * lean * right / reach - 0.16 * up / reach
        crack = np.exp(-((edge / (2.2 + 1.5 * weight)) ** 2))
        sheet += weight * plane - 0.3 * weight**3 * crack
    return 0.56 + sheet + 0.015 * waves(40, 40)


def save(name, channels):
    channels = [np.clip(0.5 + (channel - channel.mean()) * 0.17 / channel.std(), 0, 1) for channel in channels]
    # Few shades: nobody sees more, and the file is small.
    painted = (np.round(np.stack(channels, axis=-1) * 31) * 255 / 31 + 0.5).astype(np.uint8)
    Image.fromarray(painted, "RGB").save(PICTURES / f"{name}.png", optimize=True)


if __name__ == "__main__":
    save("ground", [tufts(2600, 6, 17, 7, 0.34), rock(), tufts(4200, 5, 11, 5, 0.42)])
