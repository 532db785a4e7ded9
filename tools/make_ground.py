#!/usr/bin/python3
"""Paints content/pictures/ground.png, which shaders repeat on land: red is the grass of a meadow, green is rock in beds and
blocks, and blue is leaves. Half of full is neither light nor dark. ice.png is what cracks have left in ice.

Needs python3-pil and python3-numpy.
"""

from pathlib import Path

import numpy as np
from PIL import Image

PICTURES = Path(__file__).parent.parent / "content/pictures"
SIZE = 512
chance = np.random.default_rng(22)


def leaves(count, shortest, longest, slim, fan, depth):
    """Bunches of so many leaves that lie over each other: each begins in the dark, and is light at its tip."""
    sheet = np.full((SIZE, SIZE), 0.33)
    for _ in range(count // fan):
        middle, heading, tone = chance.uniform(0, SIZE, 2), chance.uniform(0, 2 * np.pi), chance.normal(0, 0.07)
        for turn in chance.permutation(np.linspace(-1, 1, fan)):
            length = chance.uniform(shortest, longest)
            angle, bend = heading + 1.1 * turn + chance.normal(0, 0.12), 0.5 * turn
            ahead = np.array([np.cos(angle), np.sin(angle)])
            x, y = middle + ahead * length / 2
            reach = int(length * 0.7) + 3
            columns, rows = np.arange(int(x) - reach, int(x) + reach + 1), np.arange(int(y) - reach, int(y) + reach + 1)
            right, up = np.meshgrid(columns - middle[0], rows - middle[1])
            along, aside = (right * ahead[0] + up * ahead[1]) / length, up * ahead[0] - right * ahead[1]
            aside = aside - bend * length * 0.4 * along**2
            wide = slim * length * np.sqrt(np.clip(along, 0, 1)) * (1 - np.clip(along, 0, 1) ** 2)
            cover = np.clip(wide - np.abs(aside) + 0.5, 0, 1) * (along > 0) * (along < 1)
            # One half of it looks away from the light.
            shade = 0.5 + tone + depth * (along - 0.45) + 0.07 * np.clip(aside, -1, 1)
            place = np.ix_(rows % SIZE, columns % SIZE)
            sheet[place] = sheet[place] * (1 - cover) + shade * cover
    return sheet


def waves(count, longest):
    """Soft and without a seam."""
    y, x = np.mgrid[0:SIZE, 0:SIZE] * (2 * np.pi / SIZE)
    sheet = np.zeros((SIZE, SIZE))
    for _ in range(count):
        across, up = chance.integers(-longest, longest + 1, 2)
        sheet += np.sin(across * x + up * y + chance.uniform(0, 6.3)) / (1 + np.hypot(across, up))
    return sheet / sheet.std()


def cuts(least, most):
    """Where a row that comes back to its beginning is cut into pieces of such lengths."""
    lengths = [chance.uniform(least, most)]
    while sum(lengths) + least < SIZE:
        lengths.append(chance.uniform(least, most))
    return np.cumsum(lengths) * SIZE / sum(lengths)


def pieces(places, ends):
    """Which piece each place lies in, how far from where that begins, and how far from its end."""
    places = places % SIZE
    own = np.searchsorted(ends, places, side="right") % len(ends)
    begin = np.concatenate([[0], ends[:-1]])[own]
    return own, places - begin, ends[own] - places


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
    """Beds of stone lie on each other. The upper edge of each is a ledge in the light, its foot lies in the shade of the next one.
    It has broken off in planes, and here and there a crack goes down through it."""
    y, x = np.mgrid[0:SIZE, 0:SIZE].astype(float)
    edge, own, right, up = stones(110, 1.1)
    reach = SIZE / np.sqrt(110)
    lean, out = chance.uniform(-1, 1, 110)[own], chance.normal(0, 1, 110)[own]
    sheet = 0.07 * out + 0.13 * lean * right / reach - 0.1 * up / reach - 0.05 * np.exp(-((edge / 1.5) ** 2))
    # What stands further out ends higher up.
    bent = 13 * waves(9, 3) + 3.5 * out
    beds, below_edge, above_foot = pieces(y + bent + 1.5 * waves(60, 24), cuts(14, 80))
    for bed in range(beds.max() + 1):
        is_bed = beds == bed
        high = (below_edge + above_foot)[is_bed].max()
        ends = cuts(40, 190)
        block, right, left = pieces(x + chance.uniform(-0.6, 0.6) * below_edge + 3 * waves(40, 16) + chance.uniform(0, SIZE), ends)
        crack = chance.uniform(0, 1, len(ends))[block] * np.exp(-((right / 1.7) ** 2))
        ledge, foot = np.exp(-((below_edge / 5) ** 2)), np.exp(-((above_foot / (0.12 * high + 1.5)) ** 2))
        tone = chance.normal(0, 0.08) - 0.1 * below_edge / high
        sheet += is_bed * (tone - 0.25 * crack + chance.uniform(0.08, 0.26) * ledge - chance.uniform(0.12, 0.36) * foot)
    return sheet + 0.025 * waves(80, 60)


def ice():
    """Cracks run through it, some of them white, and between them it is now clear and now cloudy."""
    sheet = 0.1 * waves(40, 5)
    for count, light in ((9, 0.5), (26, 0.25)):
        edge, own, right, up = stones(count, 0.7)
        sheet += 0.06 * chance.normal(0, 1, count)[own] * (1 - np.exp(-edge / 20)) + light * np.exp(-edge / 2.5)
    return sheet


def save(name, channels):
    channels = [np.clip(0.5 + (channel - channel.mean()) * 0.17 / channel.std(), 0, 1) for channel in channels]
    # Few shades: nobody sees more, and the file is small.
    painted = (np.round(np.stack(channels, axis=-1) * 31) * 255 / 31 + 0.5).astype(np.uint8)
    Image.fromarray(painted, "RGB").save(PICTURES / f"{name}.png", optimize=True)


if __name__ == "__main__":
    stone = rock()
    save("ground", [leaves(20000, 16, 34, 0.075, 8, 0.45), stone, leaves(9000, 17, 32, 0.2, 5, 0.4)])
    save("ice", [ice()] * 3)
