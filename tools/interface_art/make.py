#!/usr/bin/python3
"""Paints the interface's pictures into one sheet: content/pictures/interface.png, with interface.xml beside it.

`make.py NAME ...` shows single pieces instead, in look.png. Needs python3-pil and python3-numpy.
"""

import sys
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

from PIL import Image

from paint import PIXELS_PER_UNIT
from pieces import PIECES

PICTURES = Path(__file__).parents[2] / "content/pictures"
WIDTH = 2048
GAP = 8  # so that no piece shows in another where the sheet is drawn small


def paint(name):
    return name, PIECES[name].paint().image()


def pack(pictures):
    """Places them in rows, the highest first; a low one fills up a row that has room."""
    rows = []  # x, y, height
    places = {}
    for name, picture in sorted(pictures.items(), key=lambda one: (-one[1].height, one[0])):
        row = next((row for row in rows if row[0] + picture.width <= WIDTH), None)
        if not row:
            row = [0, rows[-1][1] + rows[-1][2] + GAP if rows else 0, picture.height]
            rows.append(row)
        places[name] = (row[0], row[1])
        row[0] += picture.width + GAP
    return places, rows[-1][1] + rows[-1][2]


def main():
    names = sys.argv[1:] or list(PIECES)
    with ProcessPoolExecutor() as pool:
        pictures = dict(pool.map(paint, names))
    places, height = pack(pictures)
    sheet = Image.new("RGBA", (WIDTH, (height + 3) // 4 * 4))
    for name, place in places.items():
        sheet.paste(pictures[name], place)
    if sys.argv[1:]:
        sheet.save("look.png")
        return

    sheet.save(PICTURES / "interface.png", optimize=True)
    lines = ["<!-- Made by tools/interface_art/make.py. -->", f'<sprite pixelsPerUnit="{100 * PIXELS_PER_UNIT}">']
    for name, (_, border, inset) in PIECES.items():
        inset *= PIXELS_PER_UNIT
        (x, y), (width, height) = places[name], pictures[name].size
        text = f'  <part name="{name}" area="{x + inset} {y + inset} {width - 2 * inset} {height - 2 * inset}"'
        if any(border):
            text += ' border="' + " ".join(str(edge * PIXELS_PER_UNIT) for edge in border) + '"'
        lines.append(text + "/>")
    (PICTURES / "interface.xml").write_text("\n".join(lines + ["</sprite>", ""]))
    print(f"{len(PIECES)} pieces on {WIDTH} x {sheet.height}")


main()
