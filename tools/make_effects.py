#!/usr/bin/python3
"""Paints what smoke, fire, water and shots are made of: content/pictures/effects.png, and what lies on the sea:
marks.png, gulls far off: gulls.png, and specks on a lens: lens.png. Each has an .xml file beside it that names its parts. The lives of flames
are in fire.png, large clouds of fire and smoke in clouds.png.

Needs python3-pil and python3-numpy.
"""

from pathlib import Path

import numpy as np
from PIL import Image

PICTURES = Path(__file__).parent.parent / "content/pictures"
TILE = 128
FINE = 4  # times as many dots are painted and then blended, so that edges are smooth

# A little more than -1 to 1: neighbours leave a gap between them.
dots = ((np.arange(TILE * FINE) + 0.5) / (TILE * FINE) * 2 - 1) * 1.08
X, Y = np.meshgrid(dots, -dots)  # y upwards
AWAY = np.hypot(X, Y)


def cover(inside, softness=0.02):
    """1 within a shape and 0 outside, by the distance to its edge."""
    return np.clip(inside / softness + 0.5, 0, 1)


def tile(alpha, red=1.0, green=1.0, blue=1.0):
    return np.stack([np.broadcast_to(part, X.shape) for part in (red, green, blue, alpha)], axis=-1)


def over(top, below):
    alpha = top[..., 3:]
    color = top[..., :3] * alpha + below[..., :3] * (1 - alpha)
    return np.concatenate([color, np.maximum(alpha, below[..., 3:])], axis=-1)


def puff(seed):
    """A cloud of balls, each darker toward its edge."""
    chance = np.random.default_rng(seed)
    height = np.full_like(X, -1.0)
    for i in range(9):
        angle, reach = i / 8 * 2 * np.pi + chance.uniform(-0.3, 0.3), 0.0 if i == 8 else chance.uniform(0.42, 0.54)
        size = 0.56 if i == 8 else chance.uniform(0.28, 0.40)
        off = np.hypot(X - reach * np.cos(angle), Y - reach * np.sin(angle))
        height = np.maximum(height, size * size - off * off)
    shade = 0.80 + 0.20 * np.clip(np.sqrt(np.clip(height, 0, 1)) / 0.50, 0, 1)
    return tile(cover(height, 0.07), shade, shade, shade)


def glow():
    return tile(np.clip(1 - AWAY, 0, 1) ** 2.2)


def spark():
    return tile(np.clip(1.15 * np.exp(-((AWAY / 0.32) ** 2)) - 0.05, 0, 1) * cover(0.9 - AWAY, 0.3))


def star():
    """A glint with four rays."""
    rays = np.clip(1 - np.sqrt(np.abs(X)) - np.sqrt(np.abs(Y)), 0, 1)
    return tile(np.clip(rays * 5, 0, 1) * 0.75 + 0.4 * np.clip(1 - AWAY, 0, 1) ** 2)


def ring():
    """A line of light, which glows more to its inside."""
    off = AWAY - 0.86
    glow = np.exp(-((off / np.where(off < 0, 0.16, 0.05)) ** 2))
    return tile(np.maximum(cover(0.038 - np.abs(off), 0.035), 0.42 * glow) * cover(0.99 - AWAY, 0.04))


def drop():
    up = (Y + 1) / 2
    width = 0.75 * np.sqrt(np.clip(up, 0, 1)) * np.clip(1 - up, 0, 1) ** 0.9
    shine = 0.86 + 0.14 * cover(0.12 - np.hypot(X + 0.12, Y + 0.05), 0.05)
    return tile(cover(width - 0.03 - np.abs(X), 0.05), shine * 0.92, shine * 0.97, shine)


def splinter():
    """Broken wood."""
    edge = 0.20 - 0.12 * np.abs(Y) + 0.05 * np.sign(np.sin(Y * 9 + X * 3))
    grain = 0.84 + 0.16 * np.sign(np.sin(X * 26 + Y * 2))
    inside = np.minimum(edge - np.abs(X + 0.12 * Y), 0.9 - np.abs(Y) - 0.5 * np.abs(X))
    return tile(cover(inside, 0.03), 0.62 * grain, 0.42 * grain, 0.24 * grain)


def beam_of_wood(length, width, lean, stumps=()):
    """A broken spar: round, with torn ends, and stumps of what was lashed to it."""
    painted = tile(0.0, 0.3, 0.2, 0.1)
    for x, y, turn, long, wide in (*stumps, (0, 0, lean, length, width)):
        along = (X - x) * np.sin(turn) + (Y - y) * np.cos(turn)
        across = (X - x) * np.cos(turn) - (Y - y) * np.sin(turn)
        torn = 0.12 * np.abs(np.sin(across * 34 / wide * 0.1 + x)) + 0.04 * np.sin(across * 90)
        inside = np.minimum(wide - np.abs(across), long - np.abs(along) - torn)
        shade = np.clip(1 - 0.55 * (across / wide + 0.25) ** 2, 0.3, 1) * (0.94 + 0.06 * np.sin(across * 160 + along * 5))
        pale = np.clip(1 - (long - np.abs(along)) / 0.18, 0, 1)  # fresh wood where it broke
        painted = over(tile(cover(inside, 0.02), shade * (0.50 + 0.4 * pale), shade * (0.33 + 0.33 * pale), shade * (0.2 + 0.2 * pale)), painted)
    return painted


def wreck():
    """What flies out of a ship that blows up: masts, yards, planks."""
    return [beam_of_wood(0.9, 0.1, 0.1), beam_of_wood(0.86, 0.075, -0.12, [(0.1, 0.25, 1.4, 0.4, 0.05)]),
            beam_of_wood(0.66, 0.17, 0.05), beam_of_wood(0.8, 0.08, 0.3, [(0.05, -0.3, -1.0, 0.45, 0.06), (-0.1, 0.3, 1.9, 0.3, 0.05)])]


def ghost(inside, grain=0.0):
    """Made of moonlight: solid in its middle, with a breath of mist around it."""
    shade = np.clip(0.9 + 0.1 * np.sign(np.sin(grain)) + 0.08 * mottle(91, 6), 0, 1)
    mist = np.clip(1 + inside / 0.16, 0, 1) ** 2 * 0.35
    # A dark rim, so that they are seen before white sails too.
    rim = cover(inside - 0.035, 0.03)
    shades = [shade * (dark + (pale - dark) * rim) for dark, pale in ((0.16, 0.86), (0.42, 1.0), (0.42, 0.94))]
    return tile(np.maximum(cover(inside, 0.03) * 0.92, mist) * cover(0.97 - AWAY, 0.1), *shades)


def box(x, y, half, high):
    return np.minimum(half - np.abs(X - x), high - np.abs(Y - y))


def carpentry():
    """What works on a ship when nobody is there: a plank, a hammer, a saw, an axe."""
    plank = np.minimum(box(0, 0, 0.2, 0.74), 0.9 - np.abs(Y) - 0.3 * np.abs(X + 0.1))
    hammer = np.maximum(box(0, -0.16, 0.07, 0.6), box(0.03, 0.5, 0.34, 0.16))
    teeth = 0.05 * np.abs(((Y * 7) % 2) - 1)
    saw = np.maximum(np.minimum(box(0, 0.16, 0.26, 0.62), 0.2 - teeth - 0.12 * Y - X), box(-0.04, -0.56, 0.18, 0.16) * 1.0)
    blade = np.minimum(0.33 - np.hypot(X - 0.12, (Y - 0.42) * 1.1), X + 0.02)
    axe = np.maximum(box(-0.02, -0.1, 0.065, 0.72), blade)
    return [ghost(plank, X * 30), ghost(hammer), ghost(saw), ghost(axe)]


def cog():
    """Of brass, from some clockwork that nobody has wound up."""
    angle = np.arctan2(Y, X)
    rim = 0.70 + 0.11 * np.clip(np.sin(angle * 9) * 3, -1, 1)
    inside = np.minimum(rim - AWAY, np.maximum(AWAY - 0.5, 0.07 - np.abs(np.sin(angle * 2)) * AWAY))
    inside = np.maximum(inside, np.minimum(0.22 - AWAY, AWAY - 0.08))
    shade = np.clip(0.72 + 0.25 * (Y - X) * 0.7 + 0.1 * cover(rim - AWAY - 0.08, 0.03), 0.3, 1)
    return tile(cover(inside, 0.03), 0.95 * shade, 0.72 * shade, 0.34 * shade)


def blurred(field, grain):
    """Nothing is left that is finer than so many blotches across."""
    waves = np.fft.fftfreq(len(X), 1 / len(X))
    keep = np.exp(-((np.hypot(*np.meshgrid(waves, waves)) / grain) ** 2))
    return np.fft.ifft2(np.fft.fft2(field) * keep).real


def mottle(seed, grain):
    """Soft chance, about -1 to 1, with so many blotches across."""
    field = blurred(np.random.default_rng(seed).normal(size=X.shape), grain)
    return (field - field.mean()) / field.std() / 2


def fireball(seed):
    """A lobe of burning powder: one large ball and what boils out of it, white-hot below a crust that has gone dark."""
    chance = np.random.default_rng(seed)
    x, y = X + 0.08 * mottle(seed, 4) + 0.03 * mottle(seed + 1, 13), Y + 0.08 * mottle(seed + 2, 4) + 0.03 * mottle(seed + 3, 13)
    height, fold, inside = np.full_like(X, -9.0), np.zeros_like(X), np.full_like(X, -1.0)
    for i in range(15):
        size = (0.56, 0.42, 0.34)[i] if i < 3 else chance.uniform(0.10, 0.25)
        angle, away = chance.uniform(0, 2 * np.pi), (0.05, 0.36, 0.42)[i] if i < 3 else chance.uniform(0.4, 0.66)
        off = np.hypot(x - away * np.cos(angle), y - away * np.sin(angle))
        top = np.where(off < size, np.sqrt(np.clip(size**2 - off**2, 0, 1)) - 0.25 * away, -9)
        fold = np.where(top > height, off / size, fold)
        height, inside = np.maximum(height, top), np.maximum(inside, size - off)
    # It glows in the folds and from within; what has met the air is soot.
    crust = np.clip(0.5 + 0.75 * mottle(seed + 5, 5) + 0.34 * mottle(seed + 6, 15) + 0.3 * mottle(seed + 8, 38), 0, 1)
    heat = 0.62 + 0.4 * (1 - AWAY) + 0.5 * blurred(fold, 40) ** 4 - 0.95 * crust * np.clip(AWAY * 1.4, 0.35, 1) - 0.16 * Y
    edge = cover(blurred(inside, 40) - 0.03 + 0.05 * mottle(seed + 7, 26), 0.06)
    return tile(edge * cover(0.98 - AWAY, 0.1), *heat_colours(heat))


def burst():
    """Fire that is torn apart, in gusts of all lengths from a white-hot middle."""
    chance = np.random.default_rng(27)
    turn = np.arctan2(X, Y) + 0.25 * mottle(28, 4)
    gusts = sum(np.cos(count * turn + chance.uniform(0, 2 * np.pi)) / 4 for count in (2, 3, 5, 9))
    heat = 1 - AWAY / (0.62 + 0.3 * gusts) + 0.3 * mottle(29, 9) * AWAY + 0.14 * mottle(30, 26)
    return tile(np.clip(heat * 2.4, 0, 1) * cover(0.97 - AWAY, 0.2), *heat_colours(0.35 + heat))


def heat_colours(heat):
    """From the red of a flame's edge to the white of its heart."""
    steps = (-0.1, 0.15, 0.42, 0.68, 0.98)
    shades = ((0.2, 0.72, 1, 1, 1), (0.1, 0.14, 0.42, 0.72, 0.97), (0.08, 0.03, 0.05, 0.16, 0.72))
    return [np.interp(heat, steps, shade) for shade in shades]


def drawn_out(seed, across, up):
    """Soft chance as `mottle`, with so many blotches across and so many above each other."""
    field = np.random.default_rng(seed).normal(size=X.shape)
    waves = np.fft.fftfreq(len(X), 1 / len(X))
    keep = np.exp(-(np.hypot(*np.meshgrid(waves / across, waves / up)) ** 2))
    field = np.fft.ifft2(np.fft.fft2(field) * keep).real
    return (field - field.mean()) / field.std() / 2


def flames(seed, count=8):
    """The life of a tongue of fire: it leaps up, is torn, and its last shreds go out in the air."""
    bend, curl, tongues, tips = (drawn_out(seed + i, *grain) for i, grain in enumerate([(2, 1.6), (4, 3), (5, 2.2), (11, 6)]))
    up = np.clip((Y + 0.97) / 1.9, 0, 1)
    edge = cover(0.93 - np.maximum(abs(X), abs(Y)), 0.12)
    # Its foot is lost in the fire from which it comes.
    edge *= np.clip(up / 0.12, 0, 1)
    life = []
    for age in np.arange(count) / count:
        bend_now, curl_now, tongues_now, tips_now = (
            np.roll(field, -int(age * pace * len(X)), axis=0) for field, pace in ((bend, 0.4), (curl, 0.7), (tongues, 0.75), (tips, 0.95)))
        swung = 0.8 * X + (0.3 * bend_now + 0.13 * curl_now) * (0.1 + up)
        share = np.clip(up / (0.72 + 0.28 * min(age * 3, 1)), 0, 1)
        heat = (1.5 * np.sqrt(share) * (1 - share) ** 1.3 - np.abs(swung)) * 1.6
        heat += (0.52 * tongues_now + 0.17 * tips_now) * (0.1 + 1.25 * up) - 1.4 * np.clip(share - 0.82, 0, 1)
        heat -= max(age - 0.3, 0) * (1.35 - 0.5 * up)
        glow = 0.95 * heat + 0.4 - 0.28 * age - 0.28 * up
        steps = (0.0, 0.16, 0.36, 0.66, 1.05)
        shades = ((0.9, 0.98, 1, 1, 1), (0.24, 0.4, 0.62, 0.86, 0.97), (0.04, 0.05, 0.1, 0.34, 0.74))
        life.append(tile(cover(heat - 0.12, 0.08) * edge, *(np.interp(glow, steps, shade) for shade in shades)))
    return life


def jet():
    """The fire that leaves a muzzle, upwards."""
    up = np.clip((Y + 0.97) / 1.94, 0, 1)
    width = 1.9 * up**0.9 * (1 - up) ** 0.6 * (1 + 0.22 * np.sin(up * 19) + 0.25 * mottle(60, 9))
    heat = (width - np.abs(X)) * 1.7 + 0.2 * mottle(61, 10) * up
    return tile(cover(heat - 0.12, 0.2) * cover(0.96 - np.abs(X), 0.1), *heat_colours(heat + 0.3))


def billow(seed):
    """Thick smoke: balls upon balls, lit from above, that fray at the edge."""
    chance = np.random.default_rng(seed)
    x, y = X + 0.045 * mottle(seed, 7), Y + 0.045 * mottle(seed + 30, 7)
    height, light, inside = np.full_like(X, -9.0), np.zeros_like(X), np.full_like(X, -1.0)
    for i in range(46):
        size = chance.uniform(0.36, 0.46) if i < 6 else chance.uniform(0.13, 0.27)
        way = chance.normal(size=3)
        way *= (0.28 if i < 6 else 0.84 - size) / np.linalg.norm(way)
        off = np.hypot(x - way[0], y - way[1])
        top = np.where(off < size, abs(way[2]) + np.sqrt(np.clip(size**2 - off**2, 0, 1)), -9)
        light = np.where(top > height, ((y - way[1]) - 0.35 * (x - way[0])) / size, light)
        height, inside = np.maximum(height, top), np.maximum(inside, size - off)
    shade = np.clip(0.84 + 0.17 * blurred(light, 44) + 0.13 * Y + 0.05 * mottle(seed + 5, 30), 0, 1)
    thick = cover(blurred(inside, 30) - 0.04 + 0.06 * mottle(seed + 7, 22), 0.13)
    return tile(thick * cover(0.98 - AWAY, 0.1), shade**1.12, shade**1.06, shade)


def iron(x, y, size):
    """A ball with the sky on its brow."""
    off = np.hypot(X - x, Y - y) / size
    gleam = 0.1 + 0.5 * np.exp(-((np.hypot(X - x + size * 0.3, Y - y - size * 0.4) / (size * 0.4)) ** 2))
    return tile(cover(1 - off, 0.08), gleam, gleam, gleam * 1.1)


def chain():
    links = tile(cover(0.06 + 0.025 * np.cos(X * 24) - np.abs(Y), 0.03) * (np.abs(X) < 0.6), 0.12, 0.12, 0.13)
    return over(iron(-0.66, 0, 0.27), over(iron(0.66, 0, 0.27), links))


def grape():
    painted = tile(0.0, 0.1, 0.1, 0.1)
    for i in range(9):
        away = 0.26 * np.sqrt(i + 0.3)
        painted = over(iron(away * np.cos(i * 2.4), away * np.sin(i * 2.4), 0.14), painted)
    return painted


def orb():
    """A shot that shines: a heart in a halo."""
    return tile(np.maximum(cover(0.36 - AWAY, 0.12), np.clip(1 - AWAY, 0, 1) ** 1.3))


def trail():
    """What a shot leaves in the air. Its head is at the top."""
    down = (1 - Y) / 2
    across = (X + 0.22 * down * np.sin(Y * 8)) / (0.34 + 0.22 * down)
    return tile(np.exp(-(across**2)) * cover(0.98 - np.maximum(abs(X), abs(Y)), 0.1) * np.clip(1 + 0.5 * down * mottle(62, 6), 0, 1))


def rag():
    """Of a sail."""
    inside = 0.55 - np.maximum(np.abs(X * 1.25 + 0.3 * Y), np.abs(Y * 0.8)) + 0.2 * mottle(63, 4) + 0.06 * mottle(64, 14)
    fold = 0.88 + 0.12 * np.sin(X * 6 + Y * 4)
    return tile(cover(inside, 0.04) * (AWAY < 0.95), fold, fold * 0.94, fold * 0.8)


def white_water(inside, seed):
    """It frays into drops at its edge."""
    shade = np.clip(0.93 + 0.12 * mottle(seed + 50, 5), 0, 1)
    frayed = inside + 0.13 * mottle(seed, 16) + 0.10 * mottle(seed + 9, 6)
    return tile(cover(frayed, 0.10) * cover(0.98 - np.maximum(abs(X), abs(Y)), 0.06), shade**1.8, shade**0.8, shade**0.4)


def spray(seed):
    return white_water((0.62 - AWAY) * 0.55, seed)


def plume(seed):
    """Jets of water that rise from one foot."""
    chance = np.random.default_rng(seed)
    inside = np.full_like(X, -1.0)
    for lean in (-0.5, -0.24, 0, 0.24, 0.5):
        up = np.maximum(Y + 1, 0) / (1.9 - 1.5 * abs(lean) * chance.uniform(0.7, 1.3))
        width = 0.24 * (1 - up) * np.clip(up * 7, 0, 1) + 0.01
        inside = np.maximum(inside, width - np.abs(X - (lean + chance.uniform(-0.05, 0.05)) * up**1.5))
    return white_water(inside * 2.2, seed)


def earth(seed):
    """A jet of soil that a shell has thrown up: thick at its foot, and torn to crumbs above."""
    chance = np.random.default_rng(seed)
    inside = np.full_like(X, -1.0)
    for lean in (-0.55, -0.2, 0.15, 0.5):
        up = np.maximum(Y + 1, 0) / (1.9 - 1.1 * abs(lean) * chance.uniform(0.7, 1.3))
        width = 0.32 * (1 - up) * np.clip(up * 6, 0, 1) + 0.02
        inside = np.maximum(inside, width - np.abs(X - (lean + chance.uniform(-0.06, 0.06)) * up**1.3))
    crumbs = inside * 1.7 + (0.16 + 0.1 * Y) * mottle(seed, 22) + 0.1 * mottle(seed + 9, 8)
    shade = np.clip(0.72 + 0.2 * mottle(seed + 50, 12) + 0.12 * Y - 0.12 * X, 0.3, 1)
    edge = cover(0.98 - np.maximum(abs(X), abs(Y)), 0.06)
    return tile(cover(crumbs, 0.09) * edge, 0.74 * shade, 0.58 * shade, 0.42 * shade)


def clod():
    """A lump of soil."""
    angle = np.arctan2(Y, X)
    rim = 0.62 + 0.1 * np.sin(3 * angle + 1) + 0.06 * np.sin(7 * angle)
    shade = np.clip(0.62 + 0.22 * Y - 0.18 * X + 0.1 * mottle(71, 12), 0.25, 1)
    return tile(cover(rim - AWAY, 0.04), 0.66 * shade, 0.5 * shade, 0.35 * shade)


def crater():
    """A scorched hole, and what was thrown out of it."""
    angle = np.arctan2(Y, X)
    ragged = 0.05 * mottle(81, 14) + 0.05 * mottle(82, 6)
    rays = 0.2 * np.clip(np.sin(9 * angle + 0.7 * mottle(83, 5)), 0, 1) ** 2
    hole = np.clip(1 - AWAY / 0.42, 0, 1)
    dark = 0.3 - 0.22 * np.sqrt(hole) + 0.06 * mottle(84, 20)
    alpha = np.clip((0.62 + rays + ragged - AWAY) * 2.4, 0, 1) * (0.55 + 0.4 * np.sqrt(hole))
    return tile(np.clip(alpha, 0, 1) * cover(0.98 - AWAY, 0.1), dark * 1.15, dark * 0.95, dark * 0.75)


def beam():
    """Light that is brightest in its middle: half of it stands over the water."""
    return tile(np.exp(-((X / 0.38) ** 2)) * np.clip(1 - np.abs(Y), 0, 1) ** 1.3 * cover(0.95 - np.abs(X), 0.1))


def lace(amount, seed):
    """Foam: threads where there is little of it, a sheet with holes where there is much."""
    threads = np.minimum(np.abs(mottle(seed, 11)), np.abs(mottle(seed + 1, 20)) + 0.12)
    amount = amount * cover(0.96 - AWAY, 0.1)
    return tile(np.clip(cover(amount * 0.62 - threads - 0.08, 0.14) + 0.22 * amount, 0, 1) * np.clip(amount * 6, 0, 1))


def foam():
    return lace(np.clip((0.92 - AWAY + 0.16 * mottle(20, 4)) * 1.5, 0, 0.9), 21)


def surf():
    """A wave that runs outwards, and the foam that it leaves behind."""
    beyond = AWAY - 0.84 + 0.04 * mottle(22, 6)
    return lace(np.where(beyond > 0, np.exp(-((beyond / 0.04) ** 2)), np.exp(np.minimum(beyond, 0) / 0.13)) * 1.15, 23)


def whirl():
    """Arms of foam around a dark throat."""
    arms = 0.5 + 0.5 * np.sin(4 * np.arctan2(X, Y) + 9 * np.log(AWAY + 0.08) + 1.2 * mottle(24, 4))
    throat = tile(np.clip(1 - AWAY / 0.85, 0, 1) ** 0.8 * 0.9, 0.0, 0.07, 0.14)
    return over(lace(arms**2 * np.clip((1 - AWAY) * 2.4, 0, 1.1) * np.clip(AWAY * 5 - 0.3, 0, 1), 25), throat)


def wreckage():
    """Planks and spars that drift apart."""
    chance = np.random.default_rng(26)
    painted = tile(0.0, 0.3, 0.2, 0.1)
    for _ in range(26):
        bearing, turn, away = *chance.uniform(0, 2 * np.pi, 2), 0.8 * np.sqrt(chance.uniform(0.03, 1))
        x, y = X - away * np.cos(bearing), Y - away * np.sin(bearing)
        along, across = x * np.cos(turn) + y * np.sin(turn), y * np.cos(turn) - x * np.sin(turn)
        length, width = chance.uniform(0.04, 0.14), chance.uniform(0.012, 0.026)
        inside = np.minimum(width - np.abs(across), length - np.abs(along) + 0.012 * np.sin(across * 240))
        shade = chance.uniform(0.65, 1.1) * (0.6 + 0.4 * cover(inside - 0.006, 0.005))
        painted = over(tile(cover(inside, 0.006), 0.66 * shade, 0.46 * shade, 0.26 * shade), painted)
    return painted


def note():
    """Of music."""
    head = 0.27 - np.hypot((X + 0.2) * 0.8 + (Y + 0.55) * 0.25, (Y + 0.55) * 1.15 - (X + 0.2) * 0.2)
    stem = np.minimum(0.055 - np.abs(X - 0.09), 0.72 - np.abs(Y - 0.15))
    flag = np.minimum(0.13 - np.abs(Y - 0.62 + 0.9 * (X - 0.05) + 0.5 * np.sin((X - 0.05) * 5)), np.minimum(X - 0.05, 0.6 - X))
    return tile(cover(np.maximum(np.maximum(head, stem), flag), 0.03))


def gull(lift):
    """As it is seen from the side of its flight: a pale belly, and wings that are dark at their tips. They are raised from -1 to 1."""
    out = np.abs(X)
    bend = np.where(out < 0.42, out / 0.42 * 0.5, 0.5 + (out - 0.42) * (0.15 + 0.5 * lift))
    line = lift * 0.5 * bend + 0.1 * np.sin(np.pi * np.clip(out / 0.9, 0, 1))
    wing = np.minimum(0.075 * np.clip(1.12 - out, 0, 1) ** 0.8 - np.abs(Y - line), 0.95 - out)
    body = 0.12 - np.hypot(X, (Y + 0.02) * 1.1)
    shade = np.where(out > 0.74, 0.2, 0.97 - 0.5 * np.clip((line - Y) * 16 + 0.1, 0, 1))
    return tile(cover(np.maximum(wing, body), 0.025), shade, shade, np.minimum(shade * 1.03, 1))


def gull_above(spread):
    """As it is seen from the mast, or by whoever looks at a chart: on its way to the left, its wings spread so far."""
    out = np.abs(Y) / spread
    line = -0.12 + 0.62 * np.clip(out - 0.3, 0, 1)
    wing = np.minimum(0.17 * np.clip(1.06 - out, 0, 1) ** 0.6 - np.abs(X - line), 0.97 - out)
    body = 0.15 - np.hypot((X + 0.04) * 0.3, Y * 1.15)
    inside = np.maximum(wing, body)
    shade = np.where((out > 0.8) | (inside < 0.035), 0.25, np.where(body > 0, 1.0, 0.9))  # with a line of ink around it
    return tile(cover(inside, 0.03), shade, shade, np.minimum(shade * 1.03, 1))


def paper_lantern():
    """Wider above, lit from the flame below, with a soft shine around it."""
    sides = 0.34 + 0.1 * np.clip((Y + 0.55) / 1.1, 0, 1)
    body = np.minimum(sides - np.abs(X), 0.55 - np.abs(Y + 0.04 * np.cos(X * 4)))
    flame = np.exp(-((X / 0.3) ** 2) - ((Y + 0.4) / 0.45) ** 2)
    ribs = 1 - 0.12 * (np.abs(X / sides) % 0.5 < 0.04)
    shine = 0.4 * np.clip(1 - AWAY, 0, 1) ** 1.6
    light = np.clip(0.62 + 0.55 * flame, 0, 1) * ribs
    inside = cover(body, 0.04)
    return tile(np.maximum(0.95 * inside, shine), *(inside * light * tint + (1 - inside) * tint for tint in (1.0, 0.86, 0.62)))


def lens_dirt():
    """Blurred specks, as light shows them on a lens."""
    chance = np.random.default_rng(71)
    light = np.zeros_like(X)
    for _ in range(90):
        x, y, size = chance.uniform(-1, 1), chance.uniform(-1, 1), chance.uniform(0.03, 0.15)
        off = np.hypot(X - x, (Y - y) * 9 / 16) / size
        light += chance.uniform(0.1, 0.5) * cover(1 - off, 0.25) * (0.6 + 0.4 * off**3)
    return tile(np.clip(light, 0, 1))


def streak():
    """Of wind: it blows upwards here, toward its swept-back head."""
    along = np.clip((Y + 1) / 1.9, 0, 1)
    tail = cover(0.075 * along - np.abs(X - 0.22 * np.sin(along * 7) * (1 - along)), 0.04) * along**0.7 * (Y < 0.8)
    back = 0.95 - Y - 0.5 * np.abs(X)
    head = cover(np.minimum(back, 0.16 * (1 - np.abs(X) / 0.62) - back), 0.02)
    return tile(np.maximum(tail, head))


def band_around(away, width):
    return cover(width - np.abs(AWAY - away), 0.03)


def halo():
    """Lies below a fighter: a bright edge, and a glow toward his feet."""
    return tile(np.maximum(band_around(0.93, 0.035), 0.55 * np.clip(AWAY / 0.93, 0, 1) ** 3 * cover(0.93 - AWAY, 0.03)))


def track():
    """What his health leaves free."""
    return tile(0.8 * band_around(0.72, 0.105), 0.16, 0.16, 0.16)


def arc():
    """A sixth of his health, ahead of him."""
    sides = 0.5 * Y - np.sqrt(0.75) * np.abs(X)
    return tile(band_around(0.72, 0.085) * cover(sides - 0.035, 0.02))


ROWS = [
    (None, [("jet", jet()), ("glow", glow()), ("spark", spark()), ("ring", ring())]),
    (None, [("drop", drop()), ("splinter", splinter()), ("star", star()), ("beam", beam())]),
    ("spray", [spray(seed) for seed in (13, 14, 15, 16)]),
    ("plume", [plume(seed) for seed in (17, 18, 19, 20)]),
    (None, [("burst", burst()), ("trail", trail()), ("rag", rag()), ("orb", orb())]),
    (None, [("ball", iron(0, 0, 0.9)), ("chain", chain()), ("grape", grape()), ("note", note())]),
    ("earth", [earth(seed) for seed in (61, 62, 63, 64)]),
    (None, [("clod", clod()), ("cog", cog())]),
    ("wreck", wreck()),
    ("ghostly", carpentry()),
]
# What often fills a good part of the picture.
LARGE = [
    ("fireball", [fireball(seed) for seed in (9, 10, 11, 12)]),
    ("billow", [billow(seed) for seed in (21, 22, 23, 24)]),
]
MARKS = [
    (None, [("foam", foam()), ("surf", surf()), ("whirl", whirl()), ("wreckage", wreckage())]),
    (None, [("streak", streak()), ("halo", halo()), ("track", track()), ("arc", arc())]),
    (None, [("crater", crater())]),
]

# Two beats, and then it glides.
GULLS = [
    ("beat", [gull(lift) for lift in (0.9, 0.1, -0.8, 0.0)]),
    ("glide", [gull(lift) for lift in (0.35, 0.3, 0.25, 0.3)]),
]
ABOVE = [("beat", [gull_above(spread) for spread in (0.95, 0.8, 0.55, 0.8)])]
LANTERNS = [(None, [("paper", paper_lantern())])]
FIRE = [flames(seed) for seed in (600, 620, 655)]
LENS = [(None, [("dirt", lens_dirt())])]


def paste(sheet, one, column, row, size):
    picture = Image.fromarray((np.clip(one, 0, 1) * 255 + 0.5).astype(np.uint8), "RGBA")
    sheet.paste(picture.resize((size, size), Image.Resampling.BOX), (column * size, row * size))


def save_lives(file, rows, size):
    """Each row is the course of one life, for particles that show `row-over-life`."""
    sheet = Image.new("RGBA", (len(rows[0]) * size, len(rows) * size), (255, 255, 255, 0))
    for row, life in enumerate(rows):
        for column, one in enumerate(life):
            paste(sheet, one, column, row, size)
    sheet.save(PICTURES / f"{file}.png", optimize=True)


def save(file, rows, size, maker="make_effects"):
    sheet = Image.new("RGBA", (4 * size, len(rows) * size), (255, 255, 255, 0))
    parts = []
    for row, (name, tiles) in enumerate(rows):
        if name:
            parts.append((name, 0, row, 4 * size))
        for column, one in enumerate(tiles):
            if not name:
                parts.append((one[0], column, row, size))
                one = one[1]
            paste(sheet, one, column, row, size)
    sheet.save(PICTURES / f"{file}.png", optimize=True)
    lines = [f'  <part name="{n}" area="{x * size} {y * size} {width} {size}"/>' for n, x, y, width in parts]
    text = f"<!-- Made by tools/{maker}.py. -->\n<sprite>\n" + "\n".join(lines) + "\n</sprite>\n"
    (PICTURES / f"{file}.xml").write_text(text)


if __name__ == "__main__":
    save("effects", ROWS, TILE)
    save("clouds", LARGE, 2 * TILE)
    save_lives("fire", FIRE, 160)
    save("marks", MARKS, 2 * TILE)
    save("gulls", GULLS, TILE // 2)
    save("gulls-above", ABOVE, TILE // 2)
    save("lens", LENS, 2 * TILE)
    save("lanterns", LANTERNS, TILE)
