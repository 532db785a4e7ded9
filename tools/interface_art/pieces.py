"""The pieces of the interface, by name."""

import functools
from typing import Callable, NamedTuple

import numpy as np
from PIL import Image

from paint import BRASS, INK, Piece, mix, ramp, smooth


class Entry(NamedTuple):
    paint: Callable
    border: tuple  # left, bottom, right, top: what keeps its size when the piece is stretched
    inset: int     # how much of the edge is painted only so that stretching finds no gap there


PIECES = {}


def piece(name, *arguments, border=0, inset=0):
    """Registers what the function paints. Sizes are interface units; one number stands for all four borders."""
    def register(paint):
        edges = (border,) * 4 if isinstance(border, (int, float)) else border
        PIECES[name] = Entry(functools.partial(paint, *arguments), edges, inset)
        return paint
    return register


# ---- what things stand on

@piece("window", border=30)
def window():
    p = Piece(144, 108, seed=11)
    outer = p.box(3, 7)
    p.shadow(outer, 3, 0.5, drop=1)
    p.wood(outer, 0.95)
    inner = p.box(14, 3)
    p.parchment(inner)
    p.inner_shadow(inner, 3.2, 0.75)
    p.brass(outer, 2.6)
    p.brass(p.box(12.4, 4), 2.0)
    for x in (0, 1):
        for y in (0, 1):
            corner_mount(p, x, y)
    return p


def corner_mount(p, right, bottom):
    """A plate over the joint of two boards, hollowed towards the middle."""
    def at(x, y):
        return p.width - x if right else x, p.height - y if bottom else y

    (ax, ay), (bx, by) = at(3, 3), at(26, 26)
    plate = p.box(0, 4, (min(ax, bx), min(ay, by), max(ax, bx), max(ay, by)))
    shape = np.maximum(np.maximum(plate, -p.circle(15, *at(29.5, 29.5))), p.box(3, 7))
    p.shadow(shape, 1.6, 0.6, drop=0.6)
    p.brass_plate(shape)
    for place in ((8.6, 8.6), (21, 7.2), (7.2, 21)):
        p.rivet(*at(*place), 1.7)


@piece("panel", border=16)
def panel():
    p = Piece(80, 80, seed=12)
    sheet = p.box(2, 3) + 0.5 * p.noise(3) + 0.2 * p.noise(1)
    p.shadow(sheet, 2, 0.55, drop=0.6)
    p.parchment(sheet)
    p.line(p.scooped_box(6.0, 5.0), 0.55, INK, 0.55)
    p.line(p.scooped_box(7.6, 5.0), 0.3, INK, 0.4)
    return p


@piece("letter", border=(16, 40, 22, 40))
def letter():
    """A sheet that was folded twice, and lies a little hollow on the table."""
    p = Piece(80, 112, seed=19)
    sheet = p.box(3.5, 1.5) + 0.35 * p.noise(4) + 0.15 * p.noise(1.2)
    corner = 13 - (p.width - 3.5 - p.x) - (p.y - 3.5)
    sheet = np.maximum(sheet, corner)
    p.shadow(sheet, 3.2, 0.6, drop=1.2)
    p.parchment(sheet, 1.05, worn=0.45)
    inside = np.clip(0.5 - sheet * p.density, 0, 1)
    for y in (36, p.height - 36):
        p.cover(inside * np.exp(-np.maximum(p.y - y, 0) / 5) * (p.y > y) * 0.20, (0.30, 0.16, 0.07))
        p.cover(inside * np.exp(-np.maximum(y - p.y, 0) / 4) * (p.y < y) * 0.30, (1, 0.98, 0.90))
    # Its corner is turned down.
    ear = np.maximum(np.maximum(p.width - 16.5 - p.x, p.y - 16.5), corner)
    p.shadow(ear, 1.6, 0.5, drop=0.6)
    p.fill(ear, (0.80, 0.68, 0.48))
    p.line(ear, 0.4, INK, 0.35)
    return p


@piece("board", border=12)
def board():
    p = Piece(72, 72, seed=13)
    shape = p.box(1.5, 6)
    p.shadow(shape, 1.5, 0.5, drop=0.5)
    p.wood(shape, 0.85)
    p.inner_shadow(p.box(3.4, 4.5), 4, 0.6)
    p.brass(shape, 1.9)
    return p


@piece("header", border=(34, 8, 34, 8))
def header():
    """A plank for a title, with a brass shoe at both ends."""
    p = Piece(110, 44, seed=14)
    shape = np.maximum(p.box(2, 3), -np.minimum(p.circle(6, 0, 22), p.circle(6, 110, 22)))
    p.shadow(shape, 2, 0.6, drop=0.8)
    p.wood(shape, 1.15, warm=0.6)
    p.inner_shadow(shape, 5, 0.5)
    p.brass(shape, 1.7)
    for x, turn in ((0, 1), (110, -1)):
        shoe = np.maximum(shape, np.maximum((p.x - x) * turn - 26, -p.circle(13, x + 33 * turn, 22)))
        p.shadow(shoe, 1.4, 0.5)
        p.brass_plate(shoe)
        for y in (9, 35):
            p.rivet(x + 11 * turn, y, 1.6)
    return p


@piece("ribbon", border=(30, 4, 30, 4))
def ribbon():
    """Red cloth with two tails, for what is won or new."""
    p = Piece(100, 40, seed=15)
    for x, turn in ((0, 1), (100, -1)):
        tail = np.maximum(p.box(0, 0, (min(x + 2 * turn, x + 27 * turn), 10, max(x + 2 * turn, x + 27 * turn), 37)),
                          (7 - np.abs(p.y - 23.5)) - (p.x - x) * turn)
        p.shadow(tail, 1.5, 0.5, drop=0.5)
        cloth(p, tail, 0.62)
    front = p.box(0, 1, (16, 3, 84, 31))
    p.shadow(front, 2, 0.7, drop=1)
    cloth(p, front, 1.0)
    for y in (5.2, 28.8):
        p.fill(np.maximum(np.abs(p.y - y) - 0.45, front), (0.95, 0.76, 0.42))
    return p


def cloth(p, shape, tone):
    folds = 0.5 + 0.10 * np.sin(p.x * 0.22 + 1) + 0.10 * p.noise(20, 60)
    weave = 0.02 * np.sin(p.x * 9) * np.sin(p.y * 9)
    p.fill(shape, mix((0.38, 0.06, 0.05), (0.80, 0.20, 0.14), np.clip(folds + weave, 0, 1)) * tone)


# ---- buttons: as they are, under the pointer, held down, switched off

STATES = {"": (1.0, False), "-over": (1.16, False), "-down": (0.80, True), "-off": (0.72, False)}
ENAMELS = {"blue": ((0.05, 0.17, 0.27), (0.16, 0.42, 0.58)), "red": ((0.30, 0.05, 0.04), (0.70, 0.20, 0.13)),
           "green": ((0.10, 0.20, 0.07), (0.34, 0.50, 0.18))}


def grey(p, share):
    p.color = mix(p.color, np.repeat(p.color.mean(-1)[..., None], 3, -1), np.full(p.alpha.shape, share))


def button(state, enamel=None):
    tone, held = STATES[state]
    p = Piece(56, 44, seed=21)
    plate(p, p.box(2, 7), tone, held, enamel)
    if state == "-off":
        grey(p, 0.75)
    return p


def plate(p, shape, tone, held, enamel):
    """A domed field in a brass rim. Held down, it lies deeper."""
    if not held:
        p.shadow(shape, 1.8, 0.65, drop=0.9)
    height = (p.y - p.y.min()) / p.height
    if enamel:
        dark, light = ENAMELS[enamel]
        shine = smooth(1.0, 0.0, height) if not held else 0.35 * smooth(0.0, 1.0, height)
        p.fill(shape, mix(dark, light, 0.12 + 0.75 * shine) * tone)
    else:
        p.wood(shape, 1.35 * tone, warm=0.8)
        p.cover(np.clip(0.5 - shape * p.density, 0, 1) * 0.35 * (height if not held else 1 - height), (0.05, 0.02, 0.01))
    if not held:
        p.cover(np.clip(0.5 - shape * p.density, 0, 1) * smooth(0.55, 0.05, height) * 0.16, (1, 0.94, 0.80))
    p.inner_shadow(shape + 2.2, 1.6 if not held else 4.5, 0.55 if not held else 0.85)
    p.brass(shape, 2.4, bright=(tone - 1) * 0.35)


def round_button(state, enamel=None):
    tone, held = STATES[state]
    p = Piece(72, 72, seed=22)
    shape = p.circle(34)
    plate(p, shape, tone, held, enamel)
    p.line(shape, 0.5, (0.95, 0.78, 0.45), 0.35 if held else 0.5, at=-5.2)
    if state == "-off":
        grey(p, 0.75)
    return p


for state in STATES:
    piece("button" + state, state, border=12)(button)
    piece("round" + state, state)(round_button)
    for enamel in ENAMELS:
        piece(f"button-{enamel}{state}", state, enamel, border=12)(button)
    for enamel in ("red", "blue"):
        piece(f"round-{enamel}{state}", state, enamel)(round_button)


# ---- controls

def well(p, shape, depth=1.0):
    """Something dark that things lie or move in."""
    p.fill(shape, (0.085, 0.050, 0.034), 0.94)
    p.inner_shadow(shape, 2.2, 0.9 * depth, (0.01, 0.0, 0.0))
    p.line(shape, 0.5, (1.0, 0.86, 0.58), 0.28, at=0.2)


def check_shape(p, x, y, size):
    points = [(-0.42, 0.02), (-0.12, 0.34), (0.44, -0.36)]
    strokes = []
    for (ax, ay), (bx, by) in zip(points, points[1:]):
        ax, ay, bx, by = x + ax * size, y + ay * size, x + bx * size, y + by * size
        share = np.clip(((p.x - ax) * (bx - ax) + (p.y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2), 0, 1)
        strokes.append(np.hypot(p.x - ax - share * (bx - ax), p.y - ay - share * (by - ay)) - size * 0.095)
    return functools.reduce(np.minimum, strokes)


def toggle(on):
    p = Piece(36, 36, seed=31)
    shape = p.box(2.5, 5)
    well(p, p.box(4, 4))
    p.brass(shape, 2.2)
    if on:
        mark = check_shape(p, 18, 17.5, 24)
        p.shadow(mark, 1.5, 0.8, drop=0.8)
        p.brass_plate(mark, bright=0.22, edge=0.8)
    return p


piece("toggle", False)(toggle)
piece("toggle-on", True)(toggle)


def choice(on):
    p = Piece(36, 36, seed=32)
    well(p, p.circle(14))
    p.brass(p.circle(15.5), 2.2)
    if on:
        p.rivet(18, 18, 7.2)
    return p


piece("choice", False)(choice)
piece("choice-on", True)(choice)


@piece("slider", border=(9, 4, 9, 4))
def slider():
    p = Piece(40, 18, seed=33)
    shape = p.box(2, 7)
    well(p, shape)
    p.brass(shape, 1.5)
    return p


@piece("slider-fill", border=(7, 3, 7, 3))
def slider_fill():
    p = Piece(30, 18, seed=34)
    p.brass_plate(p.box(4.2, 5), bright=0.08, edge=1.6)
    return p


@piece("knob")
def knob():
    p = Piece(36, 36, seed=35)
    shape = p.circle(15)
    p.shadow(shape, 2.2, 0.7, drop=1)
    p.brass_plate(shape, edge=2.0)
    p.line(shape, 0.6, (0.25, 0.13, 0.05), 0.6, at=-5)
    p.rivet(18, 18, 4.6)
    return p


@piece("input", border=9)
def input_field():
    p = Piece(44, 40, seed=36)
    shape = p.box(2, 4)
    p.parchment(shape, 0.97, worn=0.3)
    p.inner_shadow(shape, 2.2, 0.75)
    p.line(shape, 0.8, (0.30, 0.17, 0.08), 0.9, at=-0.4)
    return p


def tab(on):
    p = Piece(56, 40, seed=37)
    shape = p.box(0, 7, (2, 2, 54, 56))
    if on:
        p.shadow(shape, 1.6, 0.5)
        p.parchment(shape, worn=0.55)
        p.brass(shape, 1.6, bright=0.08)
    else:
        p.wood(shape, 1.1, warm=0.5)
        p.cover(np.clip(0.5 - shape * p.density, 0, 1) * smooth(16, 40, p.y) * 0.65, (0.05, 0.02, 0.01))
        p.brass(shape, 1.3, bright=-0.12)
    return p


piece("tab", False, border=(12, 2, 12, 12))(tab)
piece("tab-on", True, border=(12, 2, 12, 12))(tab)


def row(kind):
    """A line of a list on parchment."""
    p = Piece(40, 40, seed=38)
    shape = p.box(1, 3)
    if kind == "on":
        p.fill(shape, (0.80, 0.53, 0.20), 0.42)
        p.inner_shadow(shape, 3, 0.25, (0.45, 0.22, 0.05))
        p.line(shape, 0.9, (0.50, 0.28, 0.09), 0.9, at=-0.45)
    else:
        p.fill(shape, (0.42, 0.25, 0.11), 0.20 if kind == "over" else 0.10)
        p.line(shape, 0.4, INK, 0.22, at=-0.2)
    return p


piece("row", "", border=6)(row)
piece("row-over", "over", border=6)(row)
piece("row-on", "on", border=6)(row)


def slot(on):
    """A compartment for one thing."""
    p = Piece(64, 64, seed=39)
    shape = p.box(2, 5)
    p.wood(shape, 0.62)
    p.inner_shadow(shape, 6, 0.95, (0.02, 0.01, 0.0))
    p.brass(shape, 2.6 if on else 1.5, bright=0.12 if on else -0.14)
    if on:
        far = np.maximum(np.abs(p.x - 32), np.abs(p.y - 32)) ** 4 / 32 ** 4
        p.cover((shape < -2.6) * far * 0.5, (1.0, 0.78, 0.36))
    return p


piece("slot", False, border=12)(slot)
piece("slot-on", True, border=12)(slot)


@piece("scroll", border=5)
def scroll():
    p = Piece(14, 24)
    well(p, p.box(2, 5))
    return p


@piece("scroll-handle", border=(5, 8, 5, 8))
def scroll_handle():
    p = Piece(14, 28, seed=40)
    shape = p.box(1.5, 5)
    p.shadow(shape, 1, 0.6)
    p.brass_plate(shape, edge=1.8)
    return p


# ---- what floats above

@piece("tooltip", border=10)
def tooltip():
    p = Piece(48, 48, seed=51)
    shape = p.box(3, 4)
    p.shadow(shape, 3, 0.6, drop=1)
    p.fill(shape, (0.105, 0.062, 0.040), 1)
    p.line(shape, 0.7, (0.86, 0.66, 0.34), 0.95, at=-0.4)
    p.line(p.scooped_box(5.2, 2.6), 0.3, (0.86, 0.66, 0.34), 0.55)
    return p


@piece("tooltip-tail")
def tooltip_tail():
    """Points down from a tooltip's lower edge, whose line it opens; it reaches 10 units into it."""
    p = Piece(30, 22)
    edge = 6.2
    # Its sides go on above the edge, where nothing of them is seen.
    shape = p.polygon([(-16, -17), (46, -17), (15, 19)])
    below = edge - p.y
    p.shadow(np.maximum(shape, below), 2.5, 0.5, drop=0.6)
    p.alpha[below > -0.6] = 0
    p.fill(np.maximum(shape, below), (0.105, 0.062, 0.040), 1)
    p.fill(np.maximum(np.abs(shape + 0.4) - 0.35, below), (0.86, 0.66, 0.34), 0.95)
    return p


@piece("toast", border=(56, 6, 56, 6))
def toast():
    """A dark band that fades out to both sides."""
    p = Piece(140, 44)
    fade = smooth(0, 52, p.x) * smooth(140, 88, p.x)
    band = np.clip(0.5 - p.box(4, 0, (-20, 0, 160, 44)) * p.density, 0, 1)
    p.cover(band * fade * 0.82, (0.07, 0.04, 0.03))
    for y in (4.4, 39.6):
        p.cover((np.abs(p.y - y) < 0.4) * fade * 0.9, (0.93, 0.74, 0.40))
    return p


@piece("frame", border=12)
def frame():
    """For a picture: its middle is clear."""
    p = Piece(48, 48, seed=52)
    outer, inner = p.box(1.5, 4), p.box(9, 1.5)
    moulding = np.maximum(outer, -inner)
    p.shadow(outer, 1.5, 0.5, drop=0.5)
    p.wood(moulding, 1.25, warm=0.6)
    p.brass(outer, 2.2)
    p.brass(p.box(7, 2.5), 2.0)
    hole = np.clip(0.5 - inner * p.density, 0, 1)
    p.alpha = p.alpha * (1 - hole)
    p.cover(hole * np.exp(np.minimum(inner, 0) / 2.2) * 0.7, (0.03, 0.01, 0.0))
    return p


@piece("ring")
def ring():
    """For a round picture."""
    p = Piece(96, 96, seed=53)
    outer, inner = p.circle(46), p.circle(37)
    p.shadow(outer, 1.8, 0.5, drop=0.5)
    p.wood(outer, 1.25, warm=0.6)
    p.brass(outer, 3.2)
    p.brass(p.circle(39.6), 2.6)
    hole = np.clip(0.5 - inner * p.density, 0, 1)
    p.alpha = p.alpha * (1 - hole)
    p.cover(hole * np.exp(np.minimum(inner, 0) / 2.5) * 0.7, (0.03, 0.01, 0.0))
    return p


@piece("cursor", border=22)
def cursor():
    """Around what keys or pad would press; it has to be seen on wood, parchment and water."""
    p = Piece(56, 56)
    shape = p.box(7, 13)
    inside = np.clip(0.5 - shape * p.density, 0, 1)
    p.cover(smooth(7, 0, shape) ** 1.6 * 0.8 * (1 - inside), (1.0, 0.62, 0.12))
    p.cover(inside * smooth(-12, 0, shape) ** 2 * 0.5, (1.0, 0.86, 0.45))
    p.line(shape, 4.6, (0.30, 0.13, 0.03), at=-1.2)
    p.line(shape, 3.2, (1.0, 0.76, 0.22), at=-1.2)
    p.line(shape, 1.1, (1.0, 0.97, 0.82), at=-1.2)
    return p


@piece("wanted", border=63.75)
def wanted():
    """Around what a lesson wants pressed: like the cursor it has to be seen everywhere, and is not mistaken for it."""
    p = Piece(128, 128)
    shape = p.circle(52)
    p.cover(smooth(11, 0, np.abs(shape)) ** 1.6 * 0.9, (1.0, 0.50, 0.06))
    p.line(shape, 7.4, (0.24, 0.09, 0.02))
    p.line(shape, 5.4, (1.0, 0.80, 0.20))
    p.line(shape, 1.6, (1.0, 0.98, 0.85), at=0.6)
    return p


@piece("wanted-arrows")
def wanted_arrows():
    """Point at it from all sides, and turn around the ring."""
    p = Piece(176, 176)
    for degrees in range(0, 360, 90):
        angle = np.radians(degrees)
        away = (p.x - 88) * np.sin(angle) - (p.y - 88) * np.cos(angle)
        side = np.abs((p.x - 88) * np.cos(angle) + (p.y - 88) * np.sin(angle))
        arrow = np.maximum(away - 84, (side * 1.5 - (away - 62)) / 1.8)
        p.fill(arrow - 1.2, (0.24, 0.09, 0.02))
        p.fill(arrow, ramp([(0, (1.0, 0.62, 0.10)), (1, (1.0, 0.90, 0.45))], (away - 62) / 22))
    return p


@piece("shadow", border=23)
def shadow():
    p = Piece(48, 48)
    shape = p.box(22, 0)
    p.cover(smooth(22, 0, shape) ** 1.5 * 0.7, (0.04, 0.02, 0.01))
    return p


@piece("glow")
def glow():
    """Soft and white, to be coloured."""
    p = Piece(64, 64)
    p.cover(smooth(32, 0, np.hypot(p.x - 32, p.y - 32)) ** 1.7, (1, 1, 1))
    return p


@piece("badge", border=12)
def badge():
    """Red, for a number that asks to be seen."""
    p = Piece(28, 28, seed=54)
    plate(p, p.circle(12.2), 1.15, False, "red")
    return p


@piece("divider")
def divider():
    p = Piece(180, 12)
    fade = smooth(0, 60, p.x) * smooth(180, 120, p.x)
    gap = smooth(9, 10, np.abs(p.x - 90))
    p.cover((np.abs(p.y - 6) < 0.4) * fade * gap * 0.8, INK)
    p.fill(np.abs(p.x - 90) + np.abs(p.y - 6) - 4.2, INK, 0.85)
    for x in (82.5, 97.5):
        p.fill(p.circle(1, x, 6), INK, 0.85)
    return p


# ---- gauges: the fill is white, to be coloured

@piece("gauge", border=(8, 6, 8, 6))
def gauge():
    p = Piece(36, 18, seed=61)
    shape = p.box(1.5, 5)
    p.shadow(shape, 1, 0.5, drop=0.3)
    well(p, shape)
    p.brass(shape, 1.6)
    return p


@piece("gauge-fill", border=(3, 0, 3, 0))
def gauge_fill():
    p = Piece(20, 12)
    shape = p.box(0.5, 2.5)
    light = 0.72 + 0.28 * smooth(7, 1.5, p.y) - 0.16 * smooth(8, 12, p.y)
    p.fill(shape, np.repeat(light[..., None], 3, -1))
    return p


@piece("thin-gauge", border=4)
def thin_gauge():
    """Over a ship: the sky shows through what is empty."""
    p = Piece(16, 10)
    shape = p.box(0.2, 3)
    p.fill(shape, (0.09, 0.05, 0.03), 0.6)
    p.line(shape, 1.1, (0.11, 0.06, 0.03), at=-0.55)
    return p


@piece("pin")
def pin():
    """Points down at something; white, to be coloured."""
    p = Piece(24, 30)
    shape = np.minimum(p.circle(9, 12, 11), p.polygon([(4.6, 16), (19.4, 16), (12, 27.5)]))
    p.fill(shape - 1.5, (0.11, 0.06, 0.03))
    light = 0.74 + 0.26 * smooth(22, 6, p.y)
    p.fill(shape, np.repeat(light[..., None], 3, -1))
    return p


@piece("dial")
def dial():
    """Brass around a dark face, for a round gauge, the wind or a small map."""
    p = Piece(120, 120, seed=62)
    outer = p.circle(57)
    p.shadow(outer, 2.5, 0.6, drop=0.8)
    p.fill(outer, (0.07, 0.10, 0.12), 0.92)
    p.inner_shadow(p.circle(49), 6, 0.9, (0.0, 0.0, 0.0))
    rim = np.maximum(outer, -p.circle(49))
    p.wood(rim, 1.2, warm=0.6)
    p.brass(outer, 2.8)
    p.brass(p.circle(50.5), 2.0)
    angle = np.degrees(np.arctan2(p.x - 60, 60 - p.y)) % 360
    away = np.hypot(p.x - 60, p.y - 60)
    for step, length, width in ((22.5, 1.6, 0.5), (90, 2.6, 1.1)):
        off = np.abs((angle + step / 2) % step - step / 2) * np.pi / 180 * away
        p.fill(np.maximum(off - width / 2, np.abs(away - 52.3) - length / 2), (0.98, 0.84, 0.52))
    return p


@piece("dial-fill")
def dial_fill():
    """A white ring that fills around the dial's face."""
    p = Piece(120, 120)
    away = np.hypot(p.x - 60, p.y - 60)
    light = 0.82 + 0.18 * np.cos((away - 45.5) / 3.5 * np.pi / 2)
    p.fill(np.abs(away - 45.5) - 3, np.repeat(light[..., None], 3, -1))
    return p


@piece("sight")
def sight():
    """A bold white ring with dark edges, to be seen against any sky."""
    p = Piece(56, 56)
    band = np.abs(p.circle(21.5))
    p.fill(band - 5, (0.11, 0.06, 0.03))
    p.fill(band - 3.4, (1, 1, 1))
    return p


@piece("wheel")
def wheel():
    """The ship's own, to be turned by a thumb."""
    p = Piece(120, 120, seed=65)
    away = np.hypot(p.x - 60, p.y - 60)
    rim = np.abs(away - 38) - 5.5
    handles = [turned_wood(p, eighth * 45, 41, 58.5, 2.9, 1.2) for eighth in range(8)]
    spokes = [turned_wood(p, eighth * 45, 8, 36, 2.3, 0.7) for eighth in range(8)]
    everything = functools.reduce(np.minimum, [shape for shape, _ in handles + spokes], rim)
    p.shadow(everything, 2.4, 0.6, drop=1)
    for shape, round in handles + spokes:
        p.wood(shape, 1.75, warm=1.0)
        p.fill(shape, (0.05, 0.02, 0.01), 0.75 * round ** 2)
        p.line(shape, 0.5, (0.08, 0.04, 0.02), 0.8)
    p.shadow(rim, 1.6, 0.5, drop=0.4)
    p.wood(rim, 1.6, warm=1.0)
    p.inner_shadow(rim, 2.0, 0.7)
    for radius in (33.6, 42.4):
        p.brass_plate(np.abs(away - radius) - 1.1, edge=0.6)
    for eighth in range(8):
        angle = np.radians(eighth * 45 + 22.5)
        p.rivet(60 + 38 * np.sin(angle), 60 - 38 * np.cos(angle), 1.1)
    hub = p.circle(11)
    p.shadow(hub, 2.2, 0.7, drop=0.6)
    p.brass_plate(hub, edge=1.8)
    p.line(hub, 0.6, (0.25, 0.13, 0.05), 0.6, at=-3.6)
    p.rivet(60, 60, 4.4)
    return p


@piece("wheel-spinning")
def wheel_spinning():
    """The same, smeared along its way."""
    p = wheel()
    def smear(field):
        picture = Image.fromarray(field.astype(np.float32))
        return np.mean([np.asarray(picture.rotate(degrees, Image.BILINEAR)) for degrees in np.linspace(-3.5, 3.5, 15)], 0)

    alpha = smear(p.alpha)
    p.color = np.stack([smear(p.color[..., i] * p.alpha) for i in range(3)], -1) / np.maximum(alpha, 1e-6)[..., None]
    p.alpha = alpha
    return p


def turned_wood(p, degrees, near, far, width, swell):
    """A rod from one distance to another, thicker on its way; and how far each dot is from its middle line."""
    angle = np.radians(degrees)
    along = (p.x - 60) * np.sin(angle) - (p.y - 60) * np.cos(angle)
    side = np.abs((p.x - 60) * np.cos(angle) + (p.y - 60) * np.sin(angle))
    share = np.clip((along - near) / (far - near), 0, 1)
    half = width + swell * np.sin(share * np.pi * 1.15) - 0.25 * swell * np.cos(share * np.pi * 4)
    end = np.hypot(np.maximum(along - far + half, 0), side) - half
    return np.maximum(np.maximum(end, side - half), near - along), np.clip(side / half, 0, 1)


@piece("rose")
def rose():
    """A compass rose in ink and brass."""
    p = Piece(120, 120, seed=63)
    for radius, width in ((41, 0.5), (44, 1.0)):
        p.line(p.circle(radius), width, (0.95, 0.80, 0.50), 0.9)
    for turn, length, width in ((45, 39, 8.5), (0, 58, 11)):
        for quarter in range(4):
            star_point(p, quarter * 90 + turn, length, width)
    p.rivet(60, 60, 4.2)
    return p


def star_point(p, degrees, length, width):
    """Half lit, half dark, like a folded sheet."""
    angle = np.radians(degrees)
    ahead = (p.x - 60) * np.sin(angle) - (p.y - 60) * np.cos(angle)
    side = (p.x - 60) * np.cos(angle) + (p.y - 60) * np.sin(angle)
    edge = (np.abs(side) * length + ahead * width - length * width) / np.hypot(length, width)
    shape = np.maximum(edge, np.abs(side) - ahead)
    p.fill(shape - 0.5, (0.16, 0.08, 0.04))
    p.fill(np.maximum(shape, -side), ramp(BRASS, 0.90 - 0.10 * ahead / length))
    p.fill(np.maximum(shape, side), ramp(BRASS, 0.38 - 0.08 * ahead / length))


@piece("needle")
def needle():
    """Points up; turns around its middle."""
    p = Piece(24, 96, seed=64)
    tip = p.polygon([(12, 4), (19, 48), (5, 48)])
    tail = p.polygon([(12, 92), (5, 48), (19, 48)])
    for shape, color in ((tail, (0.86, 0.84, 0.78)), (tip, (0.82, 0.20, 0.13))):
        p.shadow(shape, 1.2, 0.5, drop=0.5)
        p.fill(shape - 0.4, (0.10, 0.05, 0.03))
        p.fill(shape, mix(color, np.array(color) * 0.62, (p.x > 12).astype(float)))
    p.rivet(12, 48, 4)
    return p


@piece("vignette", inset=4)
def vignette():
    """Darkens the edges of the whole screen."""
    p = Piece(72, 44)
    away = np.hypot((p.x - 36) / 32, (p.y - 22) / 18)
    p.cover(smooth(0.65, 1.5, away) * 0.85, (0.03, 0.03, 0.05))
    return p


@piece("white", inset=4)
def white():
    """For plain areas of any colour, from the same sheet as all else."""
    p = Piece(12, 12)
    p.cover(np.ones(p.alpha.shape), (1, 1, 1))
    return p
