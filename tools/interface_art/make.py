#!/usr/bin/python3
"""Paints the interface's pictures into two sheets: content/pictures/interface.png and, for the journal, book.png, each with its
.xml beside it.

`make.py NAME ...` shows single pieces instead, in look.png. Needs python3-pil and python3-numpy.
"""

import sys
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

from PIL import Image

import book  # noqa: F401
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


def join(pictures):
    places, height = pack(pictures)
    sheet = Image.new("RGBA", (WIDTH, (height + 3) // 4 * 4))
    for name, place in places.items():
        sheet.paste(pictures[name], place)
    return sheet, places


def write(file, names, pictures):
    sheet, places = join({name: pictures[name] for name in names})
    sheet.save(PICTURES / f"{file}.png", optimize=True)
    lines = ["<!-- Made by tools/interface_art/make.py. -->", f'<sprite pixelsPerUnit="{100 * PIXELS_PER_UNIT}">']
    for name in names:
        _, border, inset = PIECES[name]
        inset *= PIXELS_PER_UNIT
        (x, y), (width, height) = places[name], pictures[name].size
        part = name.split("/")[-1]
        text = f'  <part name="{part}" area="{x + inset} {y + inset} {width - 2 * inset} {height - 2 * inset}"'
        if any(border):
            text += ' border="' + " ".join(f"{edge * PIXELS_PER_UNIT:g}" for edge in border) + '"'
        lines.append(text + "/>")
    (PICTURES / f"{file}.xml").write_text("\n".join(lines + ["</sprite>", ""]))
    print(f"{len(names)} pieces on {file}.png, {WIDTH} x {sheet.height}")


def main():
    names = sys.argv[1:] or list(PIECES)
    with ProcessPoolExecutor() as pool:
        pictures = dict(pool.map(paint, names))
    if sys.argv[1:]:
        return join(pictures)[0].save("look.png")
    write("book", [name for name in names if name.startswith("book/")], pictures)
    write("interface", [name for name in names if "/" not in name], pictures)


main()
