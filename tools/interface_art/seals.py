#!/usr/bin/python3
"""Presses the seals of the factions into wax: content/pictures/seals.png, where each has the faction's number. The last
one is for tasks that no faction gives.

    seals.py [FOLDER WITH node_modules]

Needs what tools/make_icons.py needs, and python3-numpy.
"""

import re
import sys
import tempfile
from pathlib import Path

import numpy as np
from PIL import Image, ImageFilter

sys.path.append(str(Path(__file__).parents[1]))
from make_icons import PICTURES, draw, read_package, shape  # noqa: E402
from paint import PIXELS_PER_UNIT, Piece, mix, ramp, smooth  # noqa: E402

SIZE = 48
# Each in the colour of its flag, as deep as sealing wax has it.
WAX = {"pirates": (0.17, 0.15, 0.16), "returned": (0.10, 0.40, 0.42), "seekers": (0.72, 0.50, 0.18),
       "blackflame": (0.80, 0.33, 0.05), "traders": (0.20, 0.45, 0.14), "kingdom": (0.13, 0.28, 0.58),
       "dominion": (0.66, 0.10, 0.08), "order": (0.74, 0.70, 0.62), "protectorate": (0.42, 0.17, 0.56),
       "sea": (0.36, 0.22, 0.13)}


def emblems(icons):
    """As they are on the flags."""
    recipes = (PICTURES / "goods.txt").read_text()
    flags = re.findall(r"^Items/Faction_(\w+) = \$banner \w+ flat \+ (\S+)", recipes, re.MULTILINE)
    return {name: draw(shape(icons, emblem)).getchannel("A") for name, emblem in [*flags, ("sea", "anchor")]}


def blurred(field, dots):
    picture = Image.fromarray(np.uint8(np.clip(field, 0, 1) * 255))
    return np.asarray(picture.filter(ImageFilter.GaussianBlur(dots))) / 255


def seal(emblem, wax, seed):
    p = Piece(SIZE, SIZE, seed)
    angle = np.arctan2(p.y - SIZE / 2, p.x - SIZE / 2)
    waves = sum(p.random.uniform(0.2, 0.8) * np.sin(count * angle + p.random.uniform(0, 6)) for count in (2, 3, 5, 7))
    drop = p.circle(20.2) + waves
    stamp = p.circle(15.6)

    side = round(24.5 * p.density)
    figure = np.zeros(drop.shape)
    corner = (drop.shape[0] - side) // 2
    figure[corner:corner + side, corner:corner + side] = np.asarray(emblem.resize((side, side), Image.LANCZOS)) / 255

    # How high the wax stands: round at its edge, pressed flat by the stamp, with the emblem rising in the middle.
    bead = np.sqrt(np.clip(1 - (1 + np.clip(drop / 4.6, -1, 0)) ** 2, 0, 1))
    height = 3.2 * bead - 1.5 * smooth(1.0, -0.6, stamp) + 1.25 * blurred(figure, 2.2)
    height += 0.10 * p.noise(5)
    down, across = np.gradient(height * p.density)
    light = (0.42 * across + 0.80 * down) / np.sqrt(across ** 2 + down ** 2 + 1)
    wax = np.array(wax)
    stops = [(0, wax * 0.30), (0.46, wax), (0.80, mix(wax, (1, 0.93, 0.85), 0.35)), (1, mix(wax, (1, 0.97, 0.92), 0.8))]
    p.shadow(drop, 2.2, 0.65, drop=0.9)
    p.fill(drop, ramp(stops, 0.46 + 0.52 * light))
    p.cover(np.clip(0.5 - drop * p.density, 0, 1) * 0.45 * blurred(figure, 1), mix(wax, (1, 0.95, 0.88), 0.7))
    return p.image()


def main():
    with tempfile.TemporaryDirectory() as temporary:
        icons = read_package(sys.argv[1] if len(sys.argv) > 1 else temporary)
    side = SIZE * PIXELS_PER_UNIT
    seals = emblems(icons)
    sheet = Image.new("RGBA", (3 * side, -(-len(seals) // 3) * side))
    lines = ["<!-- Made by tools/interface_art/seals.py. -->", f'<sprite pixelsPerUnit="{100 * PIXELS_PER_UNIT}">']
    for number, (name, emblem) in enumerate(seals.items()):
        x, y = number % 3 * side, number // 3 * side
        sheet.paste(seal(emblem, WAX[name], 70 + number), (x, y))
        part = name if name == "sea" else number
        lines.append(f'  <part name="{part}" area="{x} {y} {side} {side}"/>')
    sheet.save(PICTURES / "seals.png", optimize=True)
    (PICTURES / "seals.xml").write_text("\n".join(lines + ["</sprite>", ""]))


main()
