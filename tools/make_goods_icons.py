#!/usr/bin/python3
"""Paints the icons of goods, the coats of arms, the medals of deeds and the portraits from the recipes in
content/pictures/goods.txt.

A recipe lays shapes over each other. Each closed part of a shape is blown up like a cushion, lit from the upper left
in the colours of its material, and drawn around with ink. Ships and faces are the game's own models, taken by `drive`.

    make_goods_icons.py DRIVE FOLDER [NAME...]

FOLDER holds node_modules, or will; with names, only the pictures whose paths contain one of them are painted.

Needs what make_icons.py needs, python3-numpy and python3-scipy.
"""

import io
import subprocess
import sys
import tempfile
from concurrent.futures import ProcessPoolExecutor
from functools import partial
from pathlib import Path

import numpy as np
from PIL import Image, ImageColor
from scipy import ndimage

from make_icons import PICTURES, read_package

SIZES = {"Items": 160, "Flags": 160, "Herbs": 256, "Banners": 400, "achievements": 160, "powers": 160, "people": 192}
FIELD = 512  # dots across while painting
UNIT = FIELD / 10  # recipes measure in tenths
INK = (0.13, 0.07, 0.04)
LIGHT = np.array([-0.45, -0.62, 0.64])
Y, X = np.mgrid[0:FIELD, 0:FIELD]

# shadow, body, light, and how much it glints
MATERIALS = {
    "gold": ("#5E2E06", "#DDA01E", "#FFF0A0", 0.8), "brass": ("#45260C", "#B8853A", "#F5DC9A", 0.6),
    "copper": ("#451808", "#C2622E", "#FFC49A", 0.6), "silver": ("#39424F", "#AEB9C6", "#FFFFFF", 0.8),
    "iron": ("#14171D", "#4D5663", "#A9B4C2", 0.6), "black": ("#0C0C10", "#2A2A32", "#5C5C6A", 0.15),
    "wood": ("#3A1D0B", "#96592A", "#D9A262", 0.05), "oak": ("#24110A", "#633619", "#A66A38", 0.1),
    "straw": ("#6B4820", "#CDA55E", "#F6E2A8", 0), "canvas": ("#87704E", "#E6D6B0", "#FFFBEA", 0),
    "white": ("#7F8796", "#E9E9E6", "#FFFFFF", 0.3), "skin": ("#7A3F22", "#DC9E6E", "#FFD9B0", 0),
    "red": ("#4A0A0C", "#BE2C26", "#FF8468", 0.3), "pink": ("#7A3550", "#E79AA8", "#FFEBE6", 0.6),
    "fire": ("#A81E06", "#FF8A14", "#FFF27A", 0.2), "yellow": ("#8A6A08", "#EBD430", "#FFFBB0", 0.2),
    "green": ("#143A14", "#4E9A2E", "#C2EC76", 0.3), "jade": ("#0A3E30", "#2FB286", "#BDFBDC", 0.8),
    "teal": ("#06282E", "#176E76", "#62C4BC", 0.2), "ice": ("#1F5E9E", "#7ED2F4", "#F4FFFF", 0.8),
    "blue": ("#0E1E4E", "#2C5CB4", "#8EBBFA", 0.3), "night": ("#080A22", "#1C2456", "#44509A", 0.1),
    "purple": ("#2A0E48", "#8240B8", "#DEA6FA", 0.5), "wine": ("#22060E", "#66182C", "#B04A58", 0.3),
}


def read_recipes():
    """Gives (path, layers); a layer is a list of words."""
    short = {}
    for line in (PICTURES / "goods.txt").read_text().replace("\n  ", " ").splitlines():
        if not line or line.startswith("#"):
            continue
        name, recipe = line.split(" = ")
        recipe = " ".join(short.get(word, word) for word in recipe.split())
        if name.startswith("$"):
            short[name.strip()] = recipe
        else:
            yield name.strip(), [layer.split() for layer in recipe.split("+") if layer.strip()]


def numbers(text):
    return [float(number) for number in text.split(",")]


def rgb(name):
    return np.array(ImageColor.getrgb(name)) / 255


# ---- pictures are red, green, blue and alpha, the colours multiplied by the alpha


def tinted(color, alpha):
    return np.dstack([np.broadcast_to(color, (FIELD, FIELD, 3)) * alpha[..., None], alpha])


def over(top, ground):
    return top + ground * (1 - top[..., 3:])


def placed(picture, options):
    """Turned, scaled and moved as a layer says."""
    angle, scale = np.radians(float(options.get("turn", 0))), float(options.get("size", 9.2)) / 10
    x, y = np.array(numbers(options.get("at", "5,5"))) * UNIT
    across = ((X - x) * np.cos(angle) + (Y - y) * np.sin(angle)) / scale * (-1 if "flip" in options else 1)
    down = ((Y - y) * np.cos(angle) - (X - x) * np.sin(angle)) / scale
    places = [down + FIELD / 2, across + FIELD / 2]
    return np.dstack([ndimage.map_coordinates(picture[..., i], places, order=1) for i in range(4)])


def around(mask, width):
    return np.clip(width + 0.5 - ndimage.distance_transform_edt(~mask), 0, 1)


# ---- shapes


def cover_of(shape, icons):
    body = f'<path d="{shape}"/>' if shape.startswith("M") else icons[shape]["body"]
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512" width="{FIELD}" height="{FIELD}">{body}</svg>'
    png = subprocess.run(["rsvg-convert"], input=svg.encode(), capture_output=True, check=True).stdout
    return np.asarray(Image.open(io.BytesIO(png)).getchannel("A")) / 255


def cushion(mask, parts, count, widest):
    """The height of each part: a round one becomes a ball, unless it is wider than `widest`."""
    depth = ndimage.distance_transform_edt(np.pad(mask, 1))[1:-1, 1:-1]
    radius = np.minimum(np.append(0, ndimage.maximum(depth, parts, range(1, count + 1)))[parts], widest)
    depth = np.minimum(depth, radius)
    return ndimage.gaussian_filter(np.sqrt(depth * (2 * radius - depth)), 4)


def lit(material, height):
    shadow, body, light, glint = MATERIALS[material]
    down, across = np.gradient(height)
    normal = np.dstack([-across, -down, np.ones_like(height)])
    normal /= np.linalg.norm(normal, axis=2, keepdims=True)
    bright = 0.08 + 0.74 * np.clip(normal @ LIGHT, -0.1, 1) + 0.16 * (1 - (X + 1.6 * Y) / (1.3 * FIELD))
    stops = np.array([rgb(shadow), rgb(body), rgb(light)])
    color = np.dstack([np.interp(bright, [0, 0.52, 1], stops[:, i]) for i in range(3)])
    half = (LIGHT + [0, 0, 1]) / np.linalg.norm(LIGHT + [0, 0, 1])
    return color + (1 - color) * (glint * np.clip(normal @ half, 0, 1) ** 60)[..., None]


def painted(cover, material, patches, options):
    mask = cover > 0.5
    parts, count = ndimage.label(mask)
    height = cushion(mask, parts, count, 14 if "flat" in options else FIELD)
    color = lit(material, height)
    middles = np.array([(-1, -1)] + ndimage.center_of_mass(mask, parts, range(1, count + 1)))
    for patch in patches:
        by_parts = "@" in patch
        other, box = patch.split("@" if by_parts else ":")
        left, top, right, bottom = np.array(numbers(box)) * UNIT
        y, x = (middles[parts, 0], middles[parts, 1]) if by_parts else (Y, X)
        inside = (x >= left) & (x <= right) & (y >= top) & (y <= bottom)
        color[inside] = lit(other, height)[inside]
    ground = np.zeros((FIELD, FIELD, 4))
    if "holes" in options:
        whole = ndimage.binary_fill_holes(around(mask, 8) > 0.5) & (around(mask, 5) < 0.5)
        ground = tinted(lit(options["holes"], cushion(whole, *ndimage.label(whole), FIELD)), whole * 1.0)
    outline = min(22, 9.5 / (float(options.get("size", 9.2)) / 10) ** 0.6) * float(options.get("ink", 1))
    return over(tinted(color, cover), over(tinted(INK, around(mask, outline)), ground))


def portrait(mesh, drive):
    """Before black and before white: what differs is where no ship is."""
    with tempfile.TemporaryDirectory() as folder:
        script = Path(folder) / "script.txt"
        script.write_text(f"scene gallery/Portrait\nsize 1024 1024\nset Ship MeshRenderer.mesh {mesh}\nframes 2\n"
                          f"shot {folder}/0.png\nset Eye Camera.background white\nshot {folder}/1.png\n")
        subprocess.run([drive, script], check=True, capture_output=True)
        black, white = (np.asarray(Image.open(f"{folder}/{i}.png").convert("RGB")) / 255 for i in (0, 1))
    alpha = np.clip(1 - (white - black).mean(2), 0, 1)
    ship = Image.fromarray(np.uint8(np.dstack([black ** 0.78, alpha]) * 255), "RGBa")
    ship = ship.crop(ship.getchannel("a").point(lambda value: value > 99).getbbox())
    scale = (FIELD - 12) / max(ship.size)
    ship = ship.resize((round(ship.width * scale), round(ship.height * scale)), Image.Resampling.BICUBIC)
    field = Image.new("RGBa", (FIELD, FIELD))
    field.paste(ship, ((FIELD - ship.width) // 2, (FIELD - ship.height) // 2))
    picture = np.asarray(field) / 255
    return over(picture, tinted(INK, around(ndimage.binary_opening(picture[..., 3] > 0.5, iterations=1), 4)))


def is_somebody(shape):
    return shape == "captain" or shape.startswith("people/")


def take_faces(recipes, drive, folder):
    """Before black and before white, too; all in one go."""
    script = ["scene gallery/Face", f"size {2 * FIELD} {2 * FIELD}"]
    for mesh in sorted({words[0] for _, layers in recipes for words in layers if is_somebody(words[0])}):
        file = f"{folder}/{mesh.replace('/', '-')}"
        script += [f"set Person MeshRenderer.mesh {mesh}", "set Eye Camera.background black", "frames 2", f"shot {file}-0.png",
                   "set Eye Camera.background white", "frames 1", f"shot {file}-1.png"]
    (Path(folder) / "script.txt").write_text("\n".join(script) + "\n")
    subprocess.run([drive, f"{folder}/script.txt"], check=True, capture_output=True)


def face(mesh, folder):
    shots = (Image.open(f"{folder}/{mesh.replace('/', '-')}-{i}.png").convert("RGB") for i in (0, 1))
    black, white = (np.asarray(shot.resize((FIELD, FIELD), Image.Resampling.BOX)) / 255 for shot in shots)
    alpha = np.clip(1 - (white - black).mean(2), 0, 1)
    grey = black.mean(2, keepdims=True)
    picture = np.dstack([np.clip(grey + (black - grey) * 1.15, 0, 1) ** 0.76, alpha])
    return over(picture, tinted(INK, around(ndimage.binary_opening(alpha > 0.5, iterations=1), 6)))


def connected(picture):
    """Without the corners of what a hand holds up aside."""
    parts, count = ndimage.label(picture[..., 3] > 0.05)
    return picture * (parts == 1 + np.argmax(ndimage.sum(picture[..., 3], parts, range(1, count + 1))))[..., None]


def layer(words, icons, drive, faces, ground):
    shape, *rest = words
    patches = [word for word in rest if "@" in word or ":" in word]
    options = dict(word.partition("=")[::2] for word in rest if word not in patches)
    if shape.startswith("rank"):
        picture = portrait(shape, drive)
    elif is_somebody(shape):
        picture = face(shape, faces)
    else:
        picture = painted(cover_of(shape, icons), rest[0], patches, options)
    picture = placed(picture, options)
    if "inside" in options:
        # A hat may look over the edge; shoulders may not, and what a hand holds up beside them is not wanted.
        bust = ground * (np.abs(X - FIELD / 2) < FIELD * 0.31)
        picture = connected(picture * np.where(Y < FIELD * 0.5, 1, bust)[..., None])
    if "glow" in options:
        haze = np.clip(2.2 * ndimage.gaussian_filter(picture[..., 3], 22), 0, 1)
        rim = np.clip(np.minimum.reduce([X, Y, FIELD - 1 - X, FIELD - 1 - Y]) / 30, 0, 1)
        picture = over(picture, tinted(rgb(MATERIALS[options["glow"]][1]), haze * rim))
    return picture


def flying(layers):
    """A flag whose emblem stands upright while it blows to the side."""
    cloth, emblem, *rest = layers
    return [cloth, emblem + ["turn=90"], *rest]


def make(icons, drive, faces, recipe):
    path, layers = recipe
    picture = np.zeros((FIELD, FIELD, 4))
    ground = cover_of("M256,16A240,240,0,1,1,255,16z", icons)
    for words in layers:
        if words == ["sideways"]:
            picture = np.rot90(picture)
            continue
        top = layer(words, icons, drive, faces, ground)
        ground = top[..., 3]
        shade = ndimage.shift(ndimage.gaussian_filter(top[..., 3], 6), (8, 4), order=0)
        picture = over(top, over(tinted(INK, 0.45 * shade), picture))
    image = Image.fromarray(np.uint8(np.clip(picture, 0, 1) * 255), "RGBa")
    save(image, path)
    # Over the towns of the factions their flags hang large.
    if "Faction_" in path:
        save(image, path.replace("Items/Faction_", "Banners/"))
    # On the chart, and beside whoever sails under them, they fly.
    if path.startswith("Items/") and ["sideways"] in layers:
        make(icons, drive, faces, (path.replace("Items", "Flags"), flying(layers)))


def in_few_colours(image):
    """Now and then some dots get a wholly wrong colour. One colour less, and they don't."""
    wanted = np.asarray(image).astype(int)
    for colours in range(128, 64, -1):
        few = image.quantize(colours, Image.Quantize.LIBIMAGEQUANT)
        apart = np.abs(np.asarray(few.convert("RGBA")) - wanted)[..., :3].max(2) * wanted[..., 3]
        if apart.max() < 90 * 255:
            break
    return few


def save(image, path):
    size = SIZES[path.split("/")[0]]
    image = image.resize((size, size), Image.Resampling.BOX).convert("RGBA")
    file = PICTURES / f"{path}.png"
    file.parent.mkdir(exist_ok=True)
    in_few_colours(image).save(file, optimize=True)


def main():
    drive, folder, *names = sys.argv[1:]
    icons = read_package(folder)
    recipes = [recipe for recipe in read_recipes() if not names or any(name in recipe[0] for name in names)]
    with tempfile.TemporaryDirectory() as faces, ProcessPoolExecutor() as pool:
        take_faces(recipes, drive, faces)
        made = list(pool.map(partial(make, icons, drive, faces), recipes, chunksize=4))
    print(f"{len(made)} pictures")


if __name__ == "__main__":
    main()
