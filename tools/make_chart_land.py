#!/usr/bin/python3
"""Draws what stands on the land of the sea charts: content/pictures/chart/land.png, a row for each sea, from the top.
Its first three pictures are mountains, the next four woods, and the last one is rare. Red is ink, and green what hides
the signs behind it, as shaders/sea_chart.glsl reads them.

Needs python3-pil and librsvg2-bin.
"""

import math
import random

from PIL import Image

from make_chart_signs import FOLDER, blot, render

TILE = 128
GROUND = 112  # where everything stands


class Quill:
    """Collects strokes of ink, yellow, and the green shapes that they enclose."""

    def __init__(self, seed):
        self.chance = random.Random(seed)
        self.drawn = ""

    def near(self, x, y, by=1.6):
        return x + self.chance.uniform(-by, by), y + self.chance.uniform(-by, by)

    def line(self, points, width=3.2, body=False):
        """Bends softly through the points; as a body it hides what is behind it."""
        points = [self.near(*point) for point in points]
        path = f"M{points[0][0]:.1f} {points[0][1]:.1f}"
        for i in range(1, len(points) - 1):
            x, y = points[i]
            path += f" Q{x:.1f} {y:.1f} {(x + points[i + 1][0]) / 2:.1f} {(y + points[i + 1][1]) / 2:.1f}"
        path += f" L{points[-1][0]:.1f} {points[-1][1]:.1f}"
        if body:
            self.drawn += f'<path d="{path} Z" fill="#00FF00"/>'
        self.drawn += f'<path d="{path}" fill="none" stroke="#FFFF00" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"/>'

    def crown(self, x, y, width, height, shade=True):
        """Of a tree: a cloud of leaves, darker at the right."""
        self.drawn += f'<path d="{blot(self.chance, x, y, width, height, 0.16)}" fill="#00FF00" stroke="#FFFF00" stroke-width="3"/>'
        for i in range(4 if shade else 0):
            down = y - height * 0.35 + i * height * 0.36
            self.line([(x + width * 0.25, down), (x + width * 0.78, down + 1)], 2.2)


def mountain(quill, x, height, width, sharp=False, hatches=5):
    left, right, top = x - width / 2, x + width / 2, GROUND - height
    slope = [(left, GROUND), (x - width * 0.27, GROUND - height * 0.42), (x - width * 0.1, GROUND - height * 0.8), (x, top)]
    quill.line(slope + [(x + width * 0.12, GROUND - height * 0.72), (x + width * 0.3, GROUND - height * 0.4), (right, GROUND)],
               3.6, body=True)
    for i in range(hatches):
        down = (i + 1.2) / (hatches + 1.2)
        y, ridge = top + height * down * 0.92, x + width * (0.03 + 0.05 * math.sin(down * 9))
        quill.line([(ridge, y - height * (0.12 * down if sharp else 0.05)), (x + width * 0.46 * down, y + height * 0.03)], 2.3)


def tree(quill, x, ground, size):
    quill.line([(x, ground), (x, ground - size * 0.5)], 3.4)
    quill.crown(x, ground - size * 0.72, size * 0.36, size * 0.34)


def fir(quill, x, ground, size):
    quill.line([(x, ground), (x, ground - size * 0.3)], 3)
    for i in range(3):
        half, base = size * (0.3 - 0.07 * i), ground - size * (0.2 + 0.24 * i)
        quill.line([(x - half, base), (x, base - size * 0.36), (x, base - size * 0.36), (x + half, base), (x - half, base)], 2.8, body=True)


def palm(quill, x, ground, size):
    top = (x + size * 0.16, ground - size * 0.8)
    quill.line([(x, ground), (x + size * 0.02, ground - size * 0.45), top], 3.6)
    for dx, dy in ((-0.42, 0.16), (-0.34, -0.12), (0.02, -0.26), (0.36, -0.1), (0.4, 0.2)):
        quill.line([top, (top[0] + dx * size * 0.6, top[1] + (dy - 0.16) * size * 0.8), (top[0] + dx * size, top[1] + dy * size)], 3.4)


def pine(quill, x, ground, size):
    """Of the east: shelves of needles on a crooked trunk."""
    quill.line([(x, ground), (x + size * 0.1, ground - size * 0.35), (x - size * 0.04, ground - size * 0.8)], 3.6)
    for dx, up, width in ((0.16, 0.42, 0.26), (-0.14, 0.62, 0.26), (0.04, 0.86, 0.22)):
        quill.crown(x + dx * size, ground - up * size, width * size, 0.09 * size, shade=False)


def bare(quill, x, ground, size):
    quill.line([(x, ground), (x + 2, ground - size * 0.5), (x - 2, ground - size * 0.95)], 3.4)
    for up, dx in ((0.35, 0.3), (0.48, -0.32), (0.66, 0.24), (0.74, -0.18)):
        quill.line([(x, ground - size * up), (x + size * dx * 0.6, ground - size * (up + 0.1)), (x + size * dx, ground - size * (up + 0.26))], 2.6)


def grove(plant, count, size):
    """So many, the farthest first."""
    def draw(quill):
        for i in range(count):
            x = 64 + (i - (count - 1) / 2) * 62 / count + quill.chance.uniform(-5, 5)
            plant(quill, x, GROUND - (count - 1 - i) % 2 * 12, size * quill.chance.uniform(0.88, 1.12))
    return draw


def range_of(*peaks, **how):
    return lambda quill: [mountain(quill, *peak, **how) for peak in peaks]


def mill(quill):
    quill.line([(48, GROUND), (54, 62), (64, 52), (74, 62), (80, GROUND)], 3.4, body=True)
    for angle in range(40, 400, 90):
        x, y = math.cos(math.radians(angle)), math.sin(math.radians(angle))
        quill.line([(64, 60), (64 + x * 38, 60 + y * 38), (64 + x * 36 - y * 9, 60 + y * 36 + x * 9), (64 + x * 12 - y * 9, 60 + y * 12 + x * 9)], 2.8)


def pagoda(quill):
    for i in range(3):
        base, half = GROUND - i * 28, 30 - i * 7
        quill.line([(64 - half * 0.6, base), (64 - half * 0.6, base - 16), (64 + half * 0.6, base - 16), (64 + half * 0.6, base)], 3, body=True)
        quill.line([(64 - half * 1.3, base - 12), (64 - half * 0.6, base - 18), (64, base - 30), (64 + half * 0.6, base - 18), (64 + half * 1.3, base - 12)], 3.4, body=True)
    quill.line([(64, 28), (64, 12)], 3)


def ribs(quill):
    """What is left of a whale."""
    quill.line([(16, GROUND), (40, 84), (84, 78), (114, GROUND - 4)], 3.6)
    for x, up in ((34, 34), (48, 46), (62, 50), (76, 44), (90, 32)):
        quill.line([(x, 90), (x - 12, 88 - up * 0.7), (x + 4, 84 - up)], 3.2)


def temple(quill):
    for i in range(4):
        base, half = GROUND - i * 17, 50 - i * 11
        quill.line([(64 - half, base), (64 - half, base), (64 - half, base - 17), (64 - half, base - 17), (64 + half, base - 17),
                    (64 + half, base - 17), (64 + half, base)], 3.2, body=True)
    quill.line([(56, GROUND), (59, 46)], 2.6)
    quill.line([(72, GROUND), (69, 46)], 2.6)


SEAS = (
    (range_of((58, 74, 84)), range_of((84, 56, 62), (46, 72, 76)), range_of((64, 46, 96), hatches=3),
     grove(tree, 2, 62), grove(tree, 3, 52), grove(tree, 1, 66), grove(palm, 2, 66), mill),
    (range_of((66, 92, 54), hatches=6), range_of((88, 66, 44), (46, 92, 52), hatches=6), range_of((84, 84, 48), (52, 58, 56)),
     grove(pine, 1, 84), grove(pine, 2, 66), grove(pine, 1, 74), grove(tree, 2, 50), pagoda),
    (range_of((62, 88, 70), sharp=True), range_of((84, 64, 52), (48, 84, 60), sharp=True), range_of((64, 58, 88), sharp=True),
     grove(fir, 2, 66), grove(fir, 3, 54), grove(bare, 1, 74), grove(fir, 1, 74), ribs),
    (range_of((66, 70, 100), hatches=6), range_of((90, 50, 66), (44, 66, 76)), range_of((62, 40, 104), hatches=4),
     grove(palm, 2, 74), grove(palm, 3, 62), grove(tree, 3, 60), grove(tree, 3, 54), temple),
)


def main():
    sheet = Image.new("RGB", (TILE * 8, TILE * 4))
    for row, signs in enumerate(SEAS):
        for column, sign in enumerate(signs):
            quill = Quill(row * 8 + column)
            sign(quill)
            drawn = render(quill.drawn)
            sheet.paste(drawn, (column * TILE, row * TILE), drawn)
    sheet.save(FOLDER / "land.png", optimize=True)


main()
