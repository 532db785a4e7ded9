#!/usr/bin/python3
"""Draws what lies on the sea charts, in content/pictures/chart: the signs that a captain makes, white on clear, and the
seals that mark places, each around one of our icons.

Needs python3-pil and librsvg2-bin.
"""

import io
import math
import random
import subprocess
import sys
from pathlib import Path

from PIL import Image, ImageDraw, ImageFilter

FOLDER = Path(__file__).parent.parent / "content/pictures/chart"
TILE = 128


def blot(chance, x, y, width, height, rough=0.12):
    """A drop of ink: no two sides of it are alike."""
    points = []
    for i in range(14):
        angle, reach = i / 7 * math.pi, 1 + chance.uniform(-rough, rough)
        points.append((x + math.cos(angle) * width * reach, y + math.sin(angle) * height * reach))
    middles = [((a[0] + b[0]) / 2, (a[1] + b[1]) / 2) for a, b in zip(points, points[1:] + points[:1])]
    path = f"M{middles[-1][0]:.1f} {middles[-1][1]:.1f}"
    for point, middle in zip(points, middles):
        path += f" Q{point[0]:.1f} {point[1]:.1f} {middle[0]:.1f} {middle[1]:.1f}"
    return path + " Z"


def stroke(chance, start, end, width):
    """Of a quill: it swells in the middle and bends a little."""
    (x, y), (dx, dy) = start, (end[0] - start[0], end[1] - start[1])
    length = math.hypot(dx, dy)
    aside = (-dy / length, dx / length)
    bend = chance.uniform(-0.05, 0.05) * length
    sides = [[], []]
    for i in range(9):
        along = i / 8
        half = width * (0.35 + 0.65 * math.sin(math.pi * min(along + 0.12, 1)) ** 0.7) * chance.uniform(0.88, 1.12) / 2
        middle = bend * math.sin(math.pi * along)
        for side, sign in zip(sides, (1, -1)):
            side.append((x + dx * along + aside[0] * (middle + sign * half), y + dy * along + aside[1] * (middle + sign * half)))
    return "M" + " L".join(f"{px:.1f} {py:.1f}" for px, py in sides[0] + sides[1][::-1]) + " Z"


def ring(chance):
    """Drawn by hand, so that its end misses its beginning."""
    points = []
    for i in range(60):
        angle = i / 57 * 2 * math.pi - 0.6
        reach = 52 + 2.5 * math.sin(angle * 2 + 1) - i * 0.06
        points.append(f"{64 + math.cos(angle) * reach:.1f} {64 + math.sin(angle) * reach:.1f}")
    return f'<path d="M{" L".join(points)}" fill="none" stroke="white" stroke-width="6" stroke-linecap="round"/>'


def render(shape, size=TILE):
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {size} {size}" width="{size}" height="{size}">{shape}</svg>'
    png = subprocess.run(["rsvg-convert"], input=svg.encode(), capture_output=True, check=True).stdout
    return Image.open(io.BytesIO(png)).convert("RGBA")


def white(shape, size=TILE):
    tile = Image.new("LA", (size, size), (255, 0))
    tile.putalpha(render(shape, size).getchannel("A"))
    return tile


def signs():
    chance = random.Random(4)
    fill = lambda *shapes, strength=1: f'<path fill="white" fill-opacity="{strength}" d="{" ".join(shapes)}"/>'
    yield "ahead", fill(blot(chance, 64, 64, 44, 15, 0.14))
    yield "passed", fill(blot(chance, 64, 64, 34, 9, 0.25), strength=0.5)
    yield "target", fill(stroke(chance, (18, 22), (112, 108), 20), stroke(chance, (108, 16), (20, 114), 20))
    yield "ring", ring(chance)


def waters(chance, size=1024):
    """Waters that a captain has marked: dashes of a quill around them, and a wash that is darker at its edge."""
    middle, reach, dashes = size / 2, size * 0.485, 44
    wash = ('<radialGradient id="wash"><stop offset="0.62" stop-color="white" stop-opacity="0"/>'
            '<stop offset="1" stop-color="white" stop-opacity="0.4"/></radialGradient>'
            f'<circle cx="{middle}" cy="{middle}" r="{reach}" fill="url(#wash)"/>')
    around = ""
    for i in range(dashes):
        start, end = (2 * math.pi * (i + at + chance.uniform(-0.05, 0.05)) / dashes for at in (0.12, 0.82))
        ends = [(middle + math.cos(a) * reach, middle + math.sin(a) * reach) for a in (start, end)]
        around += stroke(chance, *ends, size * 0.013) + " "
    return wash + f'<path fill="white" d="{around}"/>'


# Name, icon, wax.
PLACES = (("ship", "ship", "#3C5468"), ("monster", "kraken", "#5B2A5E"), ("skull", "skull", "#2E2A2C"),
          ("chest", "chest", "#9A6A16"), ("fort", "fort", "#A3301F"), ("map", "map", "#9A6A16"), ("land", "island", "#4C6B33"),
          ("village", "harbour", "#2F6273"), ("town", "town", "#2F6273"), ("city", "crown", "#2F6273"),
          ("academy", "academy", "#1F4E8C"), ("ghost", "ghost", "#4A6F78"), ("passage", "world", "#B0701C"),
          ("capital", "crown", "#7C2240"), ("kraken", "kraken", "#8E1B2E"), ("serpent", "serpent", "#8E1B2E"),
          ("dragon", "dragon", "#8E1B2E"))


def seal(chance, icon, wax):
    """Wax that has run a little before the stamp came down."""
    dark, light = (f'<path fill="{colour}" fill-opacity="{strength}" d="{blot(chance, 64, y, size, size, rough)}"/>'
                   for colour, strength, y, size, rough in (("#000000", 0.35, 67, 57, 0.03), (wax, 1, 63, 57, 0.035)))
    rings = "".join(f'<circle cx="64" cy="{y}" r="{radius}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-opacity="{strength}"/>'
                    for y, radius, colour, width, strength in ((64, 46, "#000000", 5, 0.3), (65.5, 46, "#FFFFFF", 2, 0.35)))
    shape = Image.open(FOLDER.parent / "icons" / f"{icon}.png").getchannel("A").resize((74, 74), Image.Resampling.LANCZOS)
    picture = render(dark + light + rings)
    for offset, colour in ((2, (0, 0, 0, 110)), (0, (255, 243, 214, 255))):
        stamp = Image.new("RGBA", picture.size, colour[:3] + (0,))
        stamp.paste(colour, (27, 26 + offset), shape)
        picture = Image.alpha_composite(picture, stamp)
    return picture


# ---- what waits at a place, around its seal

PAPER, INK = "#FBEBC8", "#4A2E1A"


def slip(chance, icon, colour):
    """It is seen as small as a fingernail: one plain shape on paper, with a broad edge."""
    scrap = "".join(f'<path fill="{fill}" d="{blot(chance, 64, 64, reach, reach, 0.03)}"/>' for fill, reach in ((colour, 62), (PAPER, 52)))
    shape = Image.open(FOLDER.parent / "icons" / f"{icon}.png").getchannel("A").resize((84, 84), Image.Resampling.LANCZOS)
    picture, ink = render(scrap), Image.new("RGBA", (TILE, TILE))
    ink.paste(colour, (22, 22), shape)
    return Image.alpha_composite(picture, ink)


def skull():
    """Paper shines around it, so that it can be read on land and water alike."""
    shape = Image.new("L", (TILE, TILE))
    shape.paste(Image.open(FOLDER.parent / "icons/skull.png").getchannel("A").resize((100, 100), Image.Resampling.LANCZOS), (14, 14))
    picture = Image.new("RGBA", shape.size, PAPER)
    picture.putalpha(shape.filter(ImageFilter.MaxFilter(15)).filter(ImageFilter.GaussianBlur(2)))
    picture.paste("#B81E10", (0, 0), shape.filter(ImageFilter.MaxFilter(3)))
    return picture


def call(chance, sign, colour):
    """The captain has drawn a ring around the place, with a sign on top."""
    points = " L".join(f"{128 + math.cos(a) * r:.1f} {128 + math.sin(a) * r:.1f}" for a, r in
                       ((i / 57 * 2 * math.pi - 0.6, 79 + 2 * math.sin(i / 9) - i * 0.08) for i in range(60)))
    around = "".join(f'<path d="M{points}" fill="none" stroke="{ink}" stroke-width="{width}" stroke-linecap="round"/>'
                     for ink, width in ((PAPER, 14), (colour, 9)))
    drop = "".join(f'<path fill="{fill}" d="{blot(chance, 128, 46, reach, reach, 0.03)}"/>' for fill, reach in ((PAPER, 36), (colour, 32)))
    return render(f'{around}{drop}<path fill="{PAPER}" d="{sign}"/>', 256)


def rush():
    """A ring of gold, and at its side what lies on the button that explains it."""
    picture = call(random.Random("rush"), "", "#D9930F").transpose(Image.Transpose.ROTATE_270)
    shape = Image.open(FOLDER.parent / "icons/gold.png").getchannel("A").resize((48, 48), Image.Resampling.LANCZOS)
    picture.paste(PAPER, (186, 104), shape)
    return picture


def gold(ring):
    """Its sign alone, for a task's ring may lie over the other one."""
    sign = Image.new("L", ring.size)
    ImageDraw.Draw(sign).ellipse((174, 91, 247, 164), fill=255)
    return Image.composite(ring, Image.new("RGBA", ring.size), sign)


def blades():
    """Two crossed cutlasses. The seal lies on them."""
    blade = "M118 200 L120 40 Q122 12 138 2 Q140 30 136 60 L136 200 Z M96 200 H160 V212 H96 Z M121 212 H135 V246 H121 Z"
    return render("".join(f'<path transform="rotate({turn} 128 128)" fill="{ink}" stroke="{ink}" stroke-width="{edge}" stroke-linejoin="round" d="{blade}"/>'
                          for turn in (-45, 45) for ink, edge in ((PAPER, 12), ("#8E1B12", 2))), 256)


# Name, icon or sign, ink.
SLIPS = (("goods", "crate", INK), ("crew", "sailor", INK), ("dear", "arrow-up", "#9A5A00"), ("cheap", "arrow-down", "#1F6B2E"),
         ("work", "letter", "#B86A00"), ("ruin", "fire", "#B02A10"), ("rest", "hourglass", INK))
STAR = "M" + " L".join(f"{128 + math.sin(i * math.pi / 5) * r:.1f} {47 - math.cos(i * math.pi / 5) * r:.1f}" for i in range(10) for r in ((24, 11)[i % 2],))
CALLS = (("quest", "M120 22 H136 L133 52 H123 Z M128 57 A7 7 0 1 1 127.9 57 Z", "#B86A00"), ("legend", STAR + " Z", "#6E35A0"))


def save(name, pictures, size=TILE, columns=16):
    """In rows, with a name for each."""
    mode = pictures[0][1].mode
    sheet = Image.new(mode, (size * min(columns, len(pictures)), size * -(-len(pictures) // columns)), (255, 0) if mode == "LA" else 0)
    parts = ""
    for i, (part, picture) in enumerate(pictures):
        x, y = i % columns * size, i // columns * size
        sheet.paste(picture, (x, y))
        parts += f'  <part name="{part}" area="{x} {y} {size} {size}"/>\n'
    sheet.save(FOLDER / f"{name}.png", optimize=True)
    (FOLDER / f"{name}.xml").write_text(
        f'<!-- Made by tools/{Path(sys.argv[0]).name}. -->\n<sprite pixelsPerUnit="{size}">\n{parts}</sprite>\n')


if __name__ == "__main__":
    save("signs", [(name, white(shape)) for name, shape in signs()])
    save("places", [(name, seal(random.Random(name), icon, wax)) for name, icon, wax in PLACES])
    save("slips", [(name, slip(random.Random(name), icon, ink)) for name, icon, ink in SLIPS] + [("danger", skull())])
    save("calls", [(name, call(random.Random(name), sign, ink)) for name, sign, ink in CALLS] + [("battle", blades()), ("rush", rush()), ("gold", gold(rush()))], 256)
    circle = white(waters(random.Random(7)), 1024)
    circle.save(FOLDER / "circle.png", optimize=True)
    (FOLDER / "circle.xml").write_text('<!-- Made by tools/make_chart_signs.py. -->\n<sprite pixelsPerUnit="1024"/>\n')
