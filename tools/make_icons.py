#!/usr/bin/python3
"""Makes the icons: white on clear, so that the game can give them any colour.

Reads content/pictures/icons.txt and the npm package @iconify-json/game-icons, which it fetches unless a folder that
holds node_modules is given. Needs python3-pil, librsvg2-bin and, to fetch, npm.
"""

import io
import json
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

from PIL import Image

PICTURES = Path(__file__).parent.parent / "content/pictures"
PACKAGE = "@iconify-json/game-icons"
SIZE = 256
MARGIN = 8  # so that no edge is cut when an icon is drawn small


def read_package(folder):
    if not (Path(folder) / "node_modules" / PACKAGE).exists():
        subprocess.run(["npm", "install", "--silent", "--prefix", folder, PACKAGE], check=True)
    return json.loads((Path(folder) / "node_modules" / PACKAGE / "icons.json").read_text())["icons"]


def read_list():
    for line in (PICTURES / "icons.txt").read_text().splitlines():
        if line and not line.startswith("#"):
            name, source = line.split(" = ")
            yield name, source


def shape(icons, source):
    if source.startswith("M"):
        return f'<path fill="white" d="{source}"/>'
    name, _, degrees = source.partition(" ")
    body = icons[name]["body"].replace("currentColor", "white")
    return f'<g transform="rotate({degrees or 0} 256 256)">{body}</g>'


def draw(svg_shape):
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512" width="1024" height="1024">{svg_shape}</svg>'
    png = subprocess.run(["rsvg-convert"], input=svg.encode(), capture_output=True, check=True).stdout
    alpha = Image.open(io.BytesIO(png)).getchannel("A")
    alpha = alpha.crop(alpha.getbbox())
    alpha.thumbnail((SIZE - 2 * MARGIN, SIZE - 2 * MARGIN), Image.Resampling.LANCZOS)
    icon = Image.new("LA", (SIZE, SIZE), (255, 0))
    white = Image.merge("LA", (Image.new("L", alpha.size, 255), alpha))
    icon.paste(white, ((SIZE - alpha.width) // 2, (SIZE - alpha.height) // 2))
    return icon


def main():
    with tempfile.TemporaryDirectory() as temporary:
        icons = read_package(sys.argv[1] if len(sys.argv) > 1 else temporary)
    folder = PICTURES / "icons"
    folder.mkdir(parents=True, exist_ok=True)

    def make(entry):
        name, source = entry
        draw(shape(icons, source)).save(folder / f"{name}.png", optimize=True)

    with ThreadPoolExecutor() as pool:
        made = list(pool.map(make, read_list()))
    print(f"{len(made)} icons")


if __name__ == "__main__":
    main()
