#!/usr/bin/python3
"""Paints what smoke, fire, water and shots are made of: content/pictures/effects.png, and what lies on the sea:
marks.png, gulls far off: gulls.png, and specks on a lens: lens.png. Each has an .xml file beside it that names its parts. The lives of flames
are in fire.png, those of splashes in splashes.png, large clouds of fire and smoke in clouds.png.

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


def before(top, below):
    """As `over`, where both let something through."""
    alpha, left = top[..., 3:], below[..., 3:] * (1 - top[..., 3:])
    return np.concatenate([(top[..., :3] * alpha + below[..., :3] * left) / np.maximum(alpha + left, 1e-4), alpha + left], axis=-1)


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
    """One can see through it, but for its edge and where it shines."""
    up = (Y + 1) / 2
    inside = 0.5 * np.sqrt(np.clip(up, 0, 1)) * np.clip(1 - up, 0, 1) ** 0.9 - 0.07 - np.abs(X)
    shine = np.exp(-((X + 0.06) / 0.07) ** 2 - ((Y + 0.1) / 0.4) ** 2)
    return tile(cover(inside, 0.12) * np.clip(0.3 + 0.3 * np.exp(-inside / 0.05) + 0.6 * shine, 0, 1), 0.94, 0.98)


def splinter(seed):
    """Broken wood: long and sharp, and pale where it broke."""
    chance = np.random.default_rng(seed)
    wide, long, lean = chance.uniform(0.05, 0.17), chance.uniform(0.65, 0.9), chance.uniform(-0.15, 0.15)
    across = X + lean * Y
    # Each thread of the wood ends somewhere else.
    thread = np.floor(across / 0.045).astype(int) % 64
    ends = long - chance.uniform(0, 0.42, (2, 64))[(Y > 0).astype(int), thread]
    inside = np.minimum(wide * (1 - 0.5 * (Y / long) ** 2) - np.abs(across), ends - np.abs(Y))
    pale = np.clip(1 - (ends - np.abs(Y)) / 0.16, 0, 1)
    shade = (0.80 + 0.2 * chance.uniform(0, 1, 64)[thread]) * (1 - 0.25 * (across > 0.3 * wide))
    return tile(cover(inside, 0.03), *(shade * (wood + fresh * pale) for wood, fresh in ((0.60, 0.32), (0.40, 0.38), (0.23, 0.34))))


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


# Clouds are painted as light goes through them. Their space has so many cells each way: down, to the right, away from the eye.
CELLS = 128
STEP = 2 / CELLS


def blotches(seed, grain):
    """As `mottle`, in space."""
    field = np.random.default_rng(seed).normal(size=(CELLS, CELLS, CELLS))
    waves, half = np.fft.fftfreq(CELLS, 1 / CELLS), np.fft.rfftfreq(CELLS, 1 / CELLS)
    away = waves[:, None, None] ** 2 + waves[:, None] ** 2 + half**2
    field = np.fft.irfftn(np.fft.rfftn(field) * np.exp(-away / grain**2), s=field.shape)
    return (field - field.mean()) / field.std()


def swollen(seed, lumps, smallest, coarse, fine):
    """How deep each cell lies in a heap of lumps that bulge everywhere; and the two kinds of bulges, which are 0 in the folds between them."""
    chance = np.random.default_rng(seed)
    down, right, back = (np.linspace(-1, 1, CELLS).reshape(shape) for shape in ((-1, 1, 1), (1, -1, 1), (1, 1, -1)))
    depth = np.full((CELLS, CELLS, CELLS), -1.0)
    for i in range(lumps):
        size, way = chance.uniform(smallest, 0.35), chance.normal(size=3)
        way *= (0.76 - size) * chance.uniform(0.8, 1.05) / np.linalg.norm(way)
        if i == 0:
            size, way = 0.48, np.zeros(3)
        depth = np.maximum(depth, size - np.sqrt((down - way[0]) ** 2 + (right - way[1]) ** 2 + (back - way[2]) ** 2))
    broad, small = np.abs(blotches(seed + 1, 5)), np.abs(blotches(seed + 2, 11))
    return depth + coarse * (broad - 0.8) + fine * (small - 0.8), broad, small


def seen_through(thick, field):
    """What an eye sees of a field where so much is in the way: its mean, and how much covers what is behind."""
    left = np.exp(-np.cumsum(thick, axis=2) * STEP)
    share = np.concatenate([np.ones((CELLS, CELLS, 1)), left[:, :, :-1]], axis=2) - left
    covers = share.sum(axis=2)
    return (share * field).sum(axis=2) / np.maximum(covers, 1e-4), covers


def lit_from_above(thick, covering):
    """How bright such a cloud is to the eye, from 0 to 1; how much it covers; and how much of it is in the way."""
    above, beside, before = (np.cumsum(thick, axis=axis) * STEP for axis in range(3))
    light, covers = seen_through(covering * thick, 0.62 * np.exp(-3.2 * above) + 0.12 * np.exp(-3 * beside) + 0.34 * np.exp(-5 * before))
    return np.clip((light - 0.12) / 0.72, 0, 1), covers, before[:, :, -1]


def rounded_off(alpha):
    """Nothing reaches the edge of its tile."""
    x = np.abs(np.linspace(-1.04, 1.04, CELLS))
    return alpha * np.clip((1 - np.maximum(x, x[:, None])) / 0.08, 0, 1)


def fireball(seed):
    """Burning powder: white-hot in its folds and within, below a crust that has gone dark."""
    depth, broad, small = swollen(seed, 11, 0.16, 0.12, 0.07)
    folds = 0.62 * np.clip(1 - broad / 0.8, 0, 1) + 0.42 * np.clip(1 - small / 0.8, 0, 1)
    crust = np.clip(0.5 + 0.35 * blotches(seed + 3, 3), 0, 1.2)
    heat = 0.62 + 0.8 * folds + 0.5 * np.clip(depth / 0.3, 0, 1) - 0.42 * crust + 0.1 * np.linspace(-1, 1, CELLS).reshape(-1, 1, 1)
    heat, covers = seen_through(14 * np.clip(depth / 0.3, 0, 1), heat)
    steps = (0, 0.2, 0.4, 0.62, 0.85, 1.1)
    shades = ((0.13, 0.34, 0.78, 1, 1, 1), (0.10, 0.14, 0.24, 0.50, 0.80, 0.97), (0.10, 0.10, 0.06, 0.08, 0.30, 0.74))
    return np.stack([*(np.interp(heat, steps, shade) for shade in shades), rounded_off(covers)], axis=-1)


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


# Flames are air that rises from a fire. It flows in a shaft of so many cells, its foot first.
WIDE, HIGH = 192, 208


class Shaft:
    def __init__(self):
        self.right, self.up, self.heat = (np.zeros((HIGH, WIDE)) for _ in range(3))
        self.x, self.y = np.meshgrid(np.arange(WIDE) * 1.0, np.arange(HIGH) * 1.0)
        self.waves = np.meshgrid(np.fft.fftfreq(WIDE), np.fft.fftfreq(HIGH))

    def curl(self, strength):
        """Whirls are kept from fading."""
        turn = np.gradient(self.up, axis=1) - np.gradient(self.right, axis=0)
        up, right = np.gradient(np.abs(turn))
        size = np.hypot(right, up) + 1e-4
        self.right += strength * up / size * turn
        self.up -= strength * right / size * turn

    def settle(self):
        """As much air comes into each cell as leaves it; walls and ceiling slow it down."""
        right, up = np.fft.fft2(self.right), np.fft.fft2(self.up)
        across, along = self.waves
        square = across**2 + along**2
        square[0, 0] = 1
        pressed = (across * right + along * up) / square
        walls = np.clip(np.minimum(self.x, WIDE - self.x) / 12, 0, 1) * np.clip(self.y / 4, 0, 1) * np.clip((HIGH - self.y) / 50, 0, 1)
        self.right = np.fft.ifft2(right - across * pressed).real * 0.985 * walls
        self.up = np.fft.ifft2(up - along * pressed).real * 0.985 * walls

    def flow(self, draught):
        x = np.clip(self.x - self.right, 0, WIDE - 1.001)
        y = np.clip(self.y - self.up - draught * np.exp(-(((self.x - WIDE / 2) / 60) ** 2)), 0, HIGH - 1.001)
        column, row = x.astype(int), y.astype(int)
        x, y = x - column, y - row

        def come(field):
            below = field[row, column] * (1 - x) + field[row, column + 1] * x
            return below * (1 - y) + (field[row + 1, column] * (1 - x) + field[row + 1, column + 1] * x) * y

        self.right, self.up, self.heat = come(self.right), come(self.up), come(self.heat)


def flames(seed, count=8, rise=0.05, draught=1.9, curl=0.1, cooling=0.0155):
    """The life of a fire's tongue: it has leapt up, is torn, and its last shreds go out in the air."""
    start, pace, dies = 150, 7, 25  # steps: until the first picture, between two, and until nothing burns below
    chance, air, life = np.random.default_rng(seed).uniform(0, 2 * np.pi, 3), Shaft(), []
    for step in range(start + pace * (count - 1) + 1):
        burns = np.clip((start + dies - step) / 14, 0, 1)
        embers = 0.75 + 0.5 * np.sin(air.x * 0.10 + step * 0.16 + chance[0]) * np.sin(air.x * 0.045 - step * 0.11 + chance[1])
        embers += 0.2 * np.sin(air.x * 0.24 - step * 0.3 + chance[2])
        bed = np.exp(-(np.abs((air.x - WIDE / 2) / (12 + 34 * burns)) ** 3) - ((air.y - 10) / 7) ** 2)
        air.heat = np.maximum(air.heat, 1.15 * burns * bed * np.clip(embers, 0, 1.2))
        air.up += rise * air.heat
        air.curl(curl)
        air.settle()
        air.flow(draught)
        air.heat = np.clip(air.heat - cooling, 0, None)
        if step >= start and (step - start) % pace == 0:
            life.append(fire_of(air.heat[::-1][HIGH - WIDE :]))
    return life


def fire_of(heat):
    # It is round below as well, and keeps clear of the picture's edge.
    rows, columns = heat.shape
    across, up = np.abs(np.arange(columns) / columns - 0.5), 1 - np.arange(rows)[:, None] / rows
    heat = heat * np.clip((up - 0.02 - 0.6 * across**2) / 0.07, 0, 1) * np.clip((1 - up) / 0.1, 0, 1)
    steps = (0.0, 0.22, 0.42, 0.70, 1.05)
    shades = ((0.85, 0.96, 1, 1, 1), (0.16, 0.34, 0.55, 0.80, 0.97), (0.03, 0.05, 0.09, 0.28, 0.72))
    return np.stack([*(np.interp(heat, steps, shade) for shade in shades), np.clip((heat - 0.05) / 0.3, 0, 1)], axis=-1)


def jet():
    """The fire that leaves a muzzle, upwards, in gusts of all lengths."""
    chance, away = np.random.default_rng(60), np.hypot(X, Y + 0.98)
    turn = np.arctan2(X, Y + 0.98) + 0.07 * mottle(60, 5)
    gusts = sum(np.cos(count * turn + chance.uniform(0, 2 * np.pi)) / 3 for count in (8, 15, 27))
    heat = 1 - away / (1.8 * np.exp(-((turn / 0.5) ** 2)) * (0.78 + 0.22 * gusts) + 0.01) + 0.16 * mottle(61, 10) * away
    return tile(np.clip(heat * 4, 0, 1) * cover(0.97 - np.maximum(np.abs(X), np.abs(Y)), 0.1), *heat_colours(0.3 + 1.1 * heat))


def brand():
    """A scrap that burns as it flies upwards, with its fire behind it."""
    behind = np.clip((0.6 - Y) / 1.5, 0, 1)
    side = np.abs(X + 0.10 * np.sin(Y * 6) * behind)
    inside = np.where(Y > 0.6, 0.3 - np.hypot(X, Y - 0.6), 0.3 * (1 - behind) ** 0.8 - side) + 0.12 * mottle(66, 8) * behind
    heat = inside * 2.6 - 0.25 * behind
    return tile(np.clip(heat * 4, 0, 1) * np.clip((1 - behind) * 4, 0, 1), *heat_colours(heat + 0.3))


def billow(seed):
    """Thick smoke, lit from above. Its alpha says how much of it is in the way, so thin parts can go first."""
    depth, _, _ = swollen(seed, 10, 0.22, 0.10, 0.05)
    light, _, _ = lit_from_above(np.clip(depth / 0.1, 0, 1), 14)
    way = np.clip(depth / 0.22, 0, 1).sum(axis=2) * STEP
    shade, covers = 0.55 + 0.45 * light, 1 - np.exp(-3.4 * way**1.25)
    return np.stack([shade**1.12, shade**1.06, shade, rounded_off(covers)], axis=-1)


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
    """A corner torn from a sail: a sound hem on one side, threads on the other, and a seam between two cloths."""
    chance = np.random.default_rng(63)
    off = X + 0.16 * np.sin(Y * 2.6)
    thread = np.floor(off / 0.09).astype(int) % 32
    torn = 0.42 + chance.uniform(0, 0.4, 32)[thread] * (0.6 + 0.4 * np.abs(np.sin(off * 35)))
    inside = np.minimum.reduce([0.5 - 0.25 * Y - np.abs(off) + 0.05 * mottle(64, 14), 0.6 - Y - 0.3 * off, Y + torn])
    fold = (0.84 + 0.14 * np.cos(4.5 * off + 2 * Y)) * (1 - 0.22 * (np.abs(off - 0.12) < 0.022))
    return tile(cover(inside, 0.03) * (AWAY < 0.95), fold, fold * 0.94, fold * 0.8)


def around(x, y, size):
    """The dots that lie so near to a place, and a little farther."""
    column, row, reach = (int(part) for part in ((x + 1.08) / 2.16 * len(X), (1.08 - y) / 2.16 * len(X), size * len(X) + 2))
    return slice(max(row - reach, 0), row + reach), slice(max(column - reach, 0), column + reach)


def run_together(places, sizes):
    """Drops that melt into each other where they touch: within them it is more than 0.3."""
    field = np.zeros_like(X)
    for (x, y), size in zip(places, sizes):
        part = around(x, y, size)
        field[part] += np.clip(1 - ((X[part] - x) ** 2 + (Y[part] - y) ** 2) / (2 * size) ** 2, 0, 1) ** 2
    return field


def jet_of_water(places, sizes, dark):
    """White, with the blue of the sea on its lower side."""
    field = run_together(places, sizes)
    down, right = np.gradient(blurred(np.minimum(field, 1.6), 30))
    shade = dark + (1 - dark) * np.clip(0.6 + 14 * (0.85 * down + 0.5 * right), 0, 1)
    return tile(np.clip((field - 0.3) / 0.22, 0, 1), shade**1.7, shade**0.85, shade**0.4)


def spray(seed):
    """Water that is torn to mist: a veil with streaks in it, and fine drops that fly ahead."""
    chance, turn = np.random.default_rng(seed), np.arctan2(X, Y + 1.3)
    streaks = sum(np.cos(count * 5 * turn + 1.5 * mottle(seed, 4) + chance.uniform(0, 2 * np.pi)) for count in (3, 5, 8, 13)) / 4
    veil = np.clip(0.62 - AWAY + 0.22 * mottle(seed, 5) + 0.16 * mottle(seed + 1, 13) + 0.24 * streaks, 0, 1)
    turn, away, size = chance.uniform([[0], [0.05], [0.006]], [[2 * np.pi], [0.9], [0.017]], (3, 230))
    drops = run_together(np.stack([away * np.sin(turn), away * np.cos(turn)], axis=-1), size * (1.3 - away))
    return over(tile(np.clip((drops - 0.3) / 0.2, 0, 1) * 0.9, 0.96, 0.99), tile(0.9 * (1 - np.exp(-3.6 * veil)), 0.84 + 0.13 * np.clip(2 * veil, 0, 1), 0.96))


def splash(seed, count=16):
    """Its life: the sea is thrown up in jets, which fall apart into drops and back. Mist stays in the air for a while."""
    chance, jets, drops, weight = np.random.default_rng(seed), 34, 110, 21
    streaks = sum(np.cos(count * 6 * np.arctan2(X, Y + 1.4) + chance.uniform(0, 2 * np.pi)) for count in (5, 8, 13)) / 3
    lets_through = np.clip(0.66 + 0.42 * streaks + 0.3 * mottle(seed + 2, 18), 0.2, 1)
    lean = np.linspace(-1, 1, jets) + chance.uniform(-0.04, 0.04, jets)
    push = (3.6 + 5.8 * np.exp(-((lean / 0.3) ** 2))) * chance.uniform(0.5, 1, jets)
    starts = 0.36 * chance.beta(1, 1.5, (jets, drops))
    speed = push[:, None] * (1 - 1.1 * starts) * (1 - 0.5 * chance.uniform(0, 1, (jets, drops)) ** 2.5)
    aside = speed * (0.62 * lean[:, None] * (1 - 0.8 * starts) + chance.normal(0, 0.022, (jets, drops)))
    sizes, layer, life, mist = chance.uniform(0.5, 1.3, (jets, drops)), chance.permutation(jets) % 3, [], np.zeros_like(X)
    for now in 0.92 * (np.arange(count) + 0.7) / count:
        flown, painted = now - starts, tile(0.0)
        up, right = speed * flown - weight / 2 * flown**2, 0.09 * lean[:, None] + aside * flown
        flies = (flown > 0) & (up > -0.06)
        places = np.stack([right, up - 0.93], axis=-1)
        # Each drop is a thread along its way.
        way = np.stack([aside, speed - weight * flown], axis=-1)
        way /= np.linalg.norm(way, axis=-1, keepdims=True)
        for number in range(3):
            seen = flies & (layer == number)[:, None]
            size = (0.015 - 0.008 * np.clip(flown / 0.4, 0, 1))[seen] * sizes[seen]
            thread = np.concatenate([places[seen] - way[seen] * (part * size)[:, None] for part in range(6)])
            painted = over(jet_of_water(thread, np.concatenate([size * (1 - 0.12 * part) for part in range(6)]), 0.5 + 0.14 * number), painted)
        painted[..., 3] *= lets_through
        thick, _, _ = np.histogram2d(-places[flies][:, 1], places[flies][:, 0], bins=len(X), range=[[-1.08, 1.08]] * 2)
        mist = 0.8 * np.roll(mist, 5, axis=0) + 14 * np.clip(blurred(thick, 10), 0, None)
        veil = (1 - np.exp(-0.8 * mist)) * np.clip(0.5 + 0.5 * mottle(seed, 7) + 0.3 * mottle(seed + 1, 16), 0, 1)
        painted = before(painted, tile(veil, 0.86, 0.94))
        # It stands on a round spot of the water, of which the nearer half is seen.
        foot = -0.98 + 0.22 * (1 - np.sqrt(np.clip(1 - (X / 0.62) ** 2, 0, 1)))
        painted[..., 3] *= np.clip((Y - foot) / 0.22, 0, 1) * np.clip((1 - np.abs(Y)) / 0.1, 0, 1) * np.clip((0.97 - now) / 0.4, 0, 1)
        life.append(painted)
    return life


def lumps(below, places, sizes, chance):
    """Soil and stones that have broken along flat faces, lit from above on the left. Each lies on those before."""
    painted = below.copy()
    for (x, y), size in zip(places, sizes):
        part = around(x, y, size)
        turn = np.arange(11) * 2.4 + chance.uniform(-0.5, 0.5, 11)
        tilt = np.where(np.arange(11) < 7, chance.uniform(1.15, 1.4, 11), chance.uniform(0.2, 0.7, 11))
        facing = np.stack([np.sin(turn) * np.sin(tilt), np.cos(turn) * np.sin(tilt), np.cos(tilt)])
        left = chance.uniform(0.72, 1, 11) - np.stack([(X[part] - x) / size, (Y[part] - y) / size], axis=-1) @ facing[:2]
        light = np.clip(np.array([-0.45, 0.68, 0.58]) @ facing, 0, 1)[np.argmin(left / facing[2], axis=-1)]
        own = np.array([0.64, 0.50, 0.36]) if chance.uniform() < 0.7 else np.array([0.66, 0.62, 0.56])
        inside, behind = cover(left.min(axis=-1), 0.015 / size)[..., None], painted[part][..., 3:]
        share = inside / np.maximum(inside + behind * (1 - inside), 1e-4)
        color = painted[part][..., :3] * (1 - share) + own * (0.34 + 0.78 * light[..., None]) * share
        painted[part] = np.concatenate([color, np.maximum(behind, inside)], axis=-1)
    return painted


def earth(seed):
    """What a shell has thrown up: dust, and clods that fly out of it."""
    depth, _, _ = swollen(seed, 13, 0.10, 0.15, 0.13)
    light, covers, _ = lit_from_above(np.clip((depth - 0.02) / 0.14, 0, 1), 9)
    shade, finer = 0.55 + 0.4 * light, len(X) // CELLS
    dust = np.stack([0.80 * shade, 0.66 * shade, 0.50 * shade, 0.85 * rounded_off(covers)], axis=-1)
    chance = np.random.default_rng(seed)
    turn, away = chance.uniform(-1.1, 1.1, 70), chance.beta(1.6, 1.6, 70)
    sizes = (0.085 - 0.06 * away) * chance.uniform(0.5, 1.1, 70)
    places = np.stack([0.9 * away * np.sin(turn), 1.5 * away * np.cos(turn) - 0.62], axis=-1)
    return lumps(dust.repeat(finer, axis=0).repeat(finer, axis=1), places, sizes, chance)


def clod(seed):
    return lumps(tile(0.0), [(0, 0)], [0.74], np.random.default_rng(seed))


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
    """Light that fades at its foot, too: half of it stands over the ground."""
    foot = np.clip(np.abs(Y) / 0.22, 0, 1)
    along = foot * foot * (3 - 2 * foot) * np.clip(1 - np.abs(Y), 0, 1) ** 1.3 * 1.25
    return tile(np.exp(-((X / 0.38) ** 2)) * along * cover(0.95 - np.abs(X), 0.1))


def lace(amount, seed):
    """Foam: fine threads, brightest in their middles, so that it thins out as it fades; they close up where there is much of it."""
    threads = np.minimum(np.abs(mottle(seed, 14)), np.abs(mottle(seed + 1, 30)) + 0.06)
    amount = amount * np.clip(0.66 + 0.55 * mottle(seed + 2, 7), 0.15, 1) * cover(0.96 - AWAY, 0.1)
    return tile(np.clip(1.15 * np.clip(1 - threads / (0.08 + 0.6 * amount), 0, 1) + 0.1, 0, 1) * np.clip(amount * 2.2, 0, 1))


def foam():
    return lace(np.clip((0.92 - AWAY + 0.16 * mottle(20, 4)) * 1.5, 0, 0.9), 21)


def ink():
    """A cloud in the water, which reaches out with soft tongues."""
    return tile(cover(0.68 - AWAY + 0.2 * mottle(27, 5) + 0.07 * mottle(28, 14), 0.35) * cover(0.96 - AWAY, 0.1))


def surf():
    """A wave that runs outwards, and the foam that it leaves behind."""
    beyond = AWAY - 0.84 + 0.04 * mottle(22, 6)
    return lace(np.where(beyond > 0, np.exp(-((beyond / 0.04) ** 2)), np.exp(np.minimum(beyond, 0) / 0.13)) * 1.15, 23)


def whirl():
    """Threads of foam that wind into a dark throat."""
    turn, depth = np.arctan2(X, Y) + 2.3 * np.log(AWAY + 0.06), np.log(AWAY + 0.06)
    bands = sum(np.sin(k * turn + 2.1 * k * k + 1.3 * np.sin(3 * depth + k)) / k**0.5 for k in (2, 3, 5, 8, 13)) + 0.5 * mottle(24, 9)
    threads = np.exp(-((bands / 0.45) ** 2)) * (0.72 + 0.28 * np.sin(2 * turn + 1))
    reach = np.clip((0.97 - AWAY) * 2.2, 0, 1) ** 1.5 * np.clip(AWAY * 4 - 0.4, 0, 1)
    throat = tile(np.clip(1 - AWAY / 0.8, 0, 1) ** 0.9 * 0.85, 0.0, 0.07, 0.14)
    return over(tile((0.85 * threads + 0.2) * reach), throat)


def wreckage():
    """Planks and spars that drift apart. The sea breaks around them, and their upper edge is wet and shines."""
    chance = np.random.default_rng(26)
    painted = tile(0.0, 0.9, 0.95, 1.0)
    for _ in range(48):
        bearing, turn, away = *chance.uniform(0, 2 * np.pi, 2), 0.85 * np.sqrt(chance.uniform(0.03, 1))
        x, y = X - away * np.cos(bearing), Y - away * np.sin(bearing)
        along, across = x * np.cos(turn) + y * np.sin(turn), y * np.cos(turn) - x * np.sin(turn)
        length, width = chance.uniform(0.02, 0.075), chance.uniform(0.008, 0.014)
        inside = np.minimum(width - np.abs(across), length - np.abs(along) + 0.006 * np.sin(across * 400))
        laps = 0.4 * np.clip(1 + inside / 0.02, 0, 1) ** 2
        painted = over(tile(laps, 0.9, 0.95, 1.0), painted)
        shade = chance.uniform(0.8, 1.1) * (0.7 + 0.38 * cover(across - 0.25 * width, 0.01))
        painted = over(tile(cover(inside, 0.006), 0.66 * shade, 0.48 * shade, 0.32 * shade), painted)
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


def way():
    """Leads on from the ring around him, and is of the same light: an arrow that comes out of nothing."""
    head = np.minimum(Y - 0.1, (0.72 * (0.97 - Y) - np.abs(X)) / np.hypot(1, 0.72))
    inside = np.maximum(head, np.minimum(0.25 - np.abs(X), np.minimum(0.3 - Y, Y + 0.95)))
    light = np.maximum(cover(0.035 - np.abs(inside - 0.035), 0.03), 0.55 * cover(inside, 0.03) * np.clip(1 - inside / 0.3, 0.25, 1))
    return tile(light * np.clip((Y + 0.95) / 0.9, 0, 1))


ROWS = [
    (None, [("jet", jet()), ("glow", glow()), ("spark", spark()), ("ring", ring())]),
    (None, [("drop", drop()), ("star", star()), ("beam", beam()), ("cog", cog())]),
    ("spray", [spray(seed) for seed in (13, 14, 15, 16)]),
    (None, [("burst", burst()), ("trail", trail()), ("rag", rag()), ("orb", orb())]),
    (None, [("brand", brand())]),
    (None, [("ball", iron(0, 0, 0.9)), ("chain", chain()), ("grape", grape()), ("note", note())]),
    ("clod", [clod(seed) for seed in (61, 62, 63, 64)]),
    ("wreck", wreck()),
    ("splinter", [splinter(seed) for seed in (3, 5, 8, 11)]),
    ("ghostly", carpentry()),
]
# What often fills a good part of the picture.
LARGE = [
    ("fireball", [fireball(seed) for seed in (11, 16, 21, 26)]),
    ("billow", [billow(seed) for seed in (40, 48, 54, 61)]),
    ("earth", [earth(seed) for seed in (61, 62, 63, 64)]),
]
MARKS = [
    (None, [("foam", foam()), ("surf", surf()), ("whirl", whirl()), ("wreckage", wreckage())]),
    (None, [("streak", streak()), ("halo", halo()), ("track", track()), ("arc", arc())]),
    (None, [("crater", crater()), ("way", way()), ("ink", ink())]),
]

# Two beats, and then it glides.
GULLS = [
    ("beat", [gull(lift) for lift in (0.9, 0.1, -0.8, 0.0)]),
    ("glide", [gull(lift) for lift in (0.35, 0.3, 0.25, 0.3)]),
]
ABOVE = [("beat", [gull_above(spread) for spread in (0.95, 0.8, 0.55, 0.8)])]
LANTERNS = [(None, [("paper", paper_lantern())])]
FIRE = [flames(12), flames(3, draught=2.2, curl=0.22, cooling=0.0175), flames(9, rise=0.07, draught=1.6)]
SPLASHES = [splash(seed) for seed in (5, 6, 7)]
LENS = [(None, [("dirt", lens_dirt())])]


def paste(sheet, one, column, row, size):
    picture = Image.fromarray((np.clip(one, 0, 1) * 255 + 0.5).astype(np.uint8), "RGBA")
    blended = Image.Resampling.BOX if picture.width > size else Image.Resampling.BICUBIC
    sheet.paste(picture.resize((size, size), blended), (column * size, row * size))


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
    save_lives("splashes", SPLASHES, 256)
    save("marks", MARKS, 2 * TILE)
    save("gulls", GULLS, TILE // 2)
    save("gulls-above", ABOVE, TILE // 2)
    save("lens", LENS, 2 * TILE)
    save("lanterns", LANTERNS, TILE)
