#!/usr/bin/python3
"""Makes the pictures of empty equipment slots: icons, faintly pressed into the wood. Needs python3-pil."""

from pathlib import Path

from PIL import Image, ImageChops

PICTURES = Path(__file__).parent.parent / "content/pictures"
SIZE = 128
# The icon, and how much of the picture it fills.
SLOTS = {
    "empty": ("plus", 0.45),
    "sails": ("sails-full", 0.8),
    "plating": ("hull", 0.85),
    "cannons": ("cannon", 0.85),
    "pistol": ("pistol", 0.85),
    "spyglass": ("spyglass", 0.85),
    "artefact": ("emerald", 0.7),
}


def layer(shape, colour, strength):
    picture = Image.new("RGBA", shape.size, colour)
    picture.putalpha(shape.point(lambda value: round(value * strength)))
    return picture


def pressed(icon, share):
    side = round(SIZE * share)
    shape = Image.new("L", (SIZE, SIZE))
    alpha = Image.open(PICTURES / f"icons/{icon}.png").getchannel("A")
    shape.paste(alpha.resize((side, side), Image.Resampling.LANCZOS), ((SIZE - side) // 2,) * 2)
    upper_edge = ImageChops.subtract(ImageChops.offset(shape, 0, -2), shape)
    return Image.alpha_composite(layer(shape, "#D9B884", 0.26), layer(upper_edge, "#0C0603", 0.6))


if __name__ == "__main__":
    (PICTURES / "slots").mkdir(exist_ok=True)
    for name, (icon, share) in SLOTS.items():
        pressed(icon, share).save(PICTURES / f"slots/{name}.png", optimize=True)
