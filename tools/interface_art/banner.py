#!/usr/bin/python3
"""Paints the banner that stands where one can land on an island: two boots in red on linen.

Needs what tools/make_icons.py needs, and takes the same folder.
"""

import sys
import tempfile
from pathlib import Path

from PIL import Image, ImageDraw, ImageFilter

sys.path.insert(0, str(Path(__file__).parent.parent))
from make_icons import PICTURES, draw, read_package, shape  # noqa: E402

SIZE = (192, 256)
LINEN, HEM, PAINT = (241, 226, 194), (191, 138, 58), (140, 38, 24)


def cloth():
    """With a golden hem, and a swallowtail."""
    width, height = SIZE
    outline = [(3, 3), (width - 4, 3), (width - 4, height - 4), (width // 2, height - 44), (3, height - 4)]
    picture = Image.new("RGBA", SIZE, (*HEM, 0))
    pen = ImageDraw.Draw(picture)
    pen.polygon(outline, fill=(*LINEN, 255))
    pen.line([*outline, outline[0]], fill=(*HEM, 255), width=9, joint="curve")
    return picture


def main():
    with tempfile.TemporaryDirectory() as temporary:
        icons = read_package(sys.argv[1] if len(sys.argv) > 1 else temporary)
    prints = draw(shape(icons, "boot-prints")).getchannel("A").resize((156, 156), Image.Resampling.LANCZOS)
    picture = cloth()
    paint = Image.new("RGBA", prints.size, (*PAINT, 255))
    picture.paste(paint, ((SIZE[0] - 156) // 2, 30), prints)
    # What is clear has the colour of the hem, so that no dark seam shows from afar.
    alpha = picture.getchannel("A").filter(ImageFilter.GaussianBlur(0.6))
    picture.putalpha(alpha)
    picture.quantize(64).save(PICTURES / "landing.png", optimize=True)


if __name__ == "__main__":
    main()
