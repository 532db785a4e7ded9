"""Heaps of coins, ingots and gems, as they lie before somebody who has come to look at them.

Every piece is a solid of its own. Each dot of the picture looks along a ray, and meets the nearest one.
"""

import numpy as np
from PIL import Image
from scipy import ndimage

GOLD = [(0.00, (0.13, 0.04, 0.01)), (0.22, (0.42, 0.17, 0.02)), (0.45, (0.80, 0.44, 0.05)),
        (0.66, (1.00, 0.74, 0.18)), (0.84, (1.00, 0.92, 0.52)), (1.00, (1.00, 1.00, 0.93))]
OVERSAMPLING = 2


def unit(vector):
    vector = np.asarray(vector, float)
    return vector / np.linalg.norm(vector, axis=-1, keepdims=True)


def frame_of(forward):
    """Right, up and forward of whoever looks along `forward`."""
    right = unit(np.cross((0, 1, 0), forward))
    return np.stack([right, np.cross(forward, right), forward])


def relief():
    """What is struck on a coin: a rim, and a skull above crossed bones. Its slope, across and up."""
    size = 128
    y, x = np.mgrid[1:-1:size * 1j, -1:1:size * 1j]
    r = np.hypot(x, y)
    height = ((r > 0.80) & (r < 0.95)) * 1.0
    skull = (np.hypot(x, y - 0.16) < 0.30) | ((abs(x) < 0.16) & (abs(y + 0.12) < 0.14))
    skull &= (np.hypot(abs(x) - 0.12, y - 0.13) > 0.075)
    for side in (1, -1):
        along, across = x * 0.9 * side + (y + 0.38) * 0.43, (y + 0.38) * 0.9 - x * 0.43 * side
        skull |= (abs(along) < 0.46) & (abs(across) < 0.065) | (np.hypot(abs(along) - 0.46, across) < 0.1)
    height = ndimage.gaussian_filter(np.maximum(height, skull * 0.9), 1.3)
    up, across = np.gradient(height)
    return np.stack([across, -up], -1) * 4.5


class View:
    """Looks along `forward` at a piece of the world, `width` units wide, around `middle`."""

    def __init__(self, size, width, forward, middle):
        self.columns, self.rows = size
        self.axes, self.middle = frame_of(unit(forward)), np.asarray(middle, float)
        self.density = self.columns / width
        self.depth = np.full((self.rows, self.columns), np.inf)
        self.normal = np.zeros((self.rows, self.columns, 3))
        self.kind = np.full((self.rows, self.columns), -1)

    def place(self, points):
        """Columns, rows and depths."""
        seen = (np.asarray(points) - self.middle) @ self.axes.T
        return (self.columns / 2 + seen[..., 0] * self.density, self.rows / 2 - seen[..., 1] * self.density, seen[..., 2])

    def points(self):
        """Where the ray of each dot has ended."""
        y, x = np.mgrid[0:self.rows, 0:self.columns] + 0.5
        seen = np.stack([(x - self.columns / 2) / self.density, (self.rows / 2 - y) / self.density, self.depth], -1)
        return seen @ self.axes + self.middle

    def draw(self, solid):
        column, row, _ = self.place(solid.middle)
        reach = solid.reach * self.density + 1
        left, right = max(0, int(column - reach)), min(self.columns, int(column + reach) + 1)
        top, bottom = max(0, int(row - reach)), min(self.rows, int(row + reach) + 1)
        if left >= right or top >= bottom:
            return
        y, x = np.mgrid[top:bottom, left:right] + 0.5
        start = (np.stack([(x - self.columns / 2) / self.density, (self.rows / 2 - y) / self.density, 0 * x], -1)
                 @ self.axes + self.middle - solid.middle) @ solid.axes.T
        depth, normal = solid.meet(start, solid.axes @ self.axes[2])
        area = np.s_[top:bottom, left:right]
        nearer = depth < self.depth[area]
        self.depth[area][nearer] = depth[nearer]
        self.normal[area][nearer] = (normal @ solid.axes)[nearer]
        self.kind[area][nearer] = solid.kind


def standing(up=(0, 1, 0), turn=0.0):
    """Side, up and front of a thing."""
    up = unit(up)
    front = unit(np.cross((np.cos(turn), 0.001, -np.sin(turn)), up))
    return np.stack([np.cross(up, front), up, front])


class Coin:
    kind, thickness, struck = 0, 0.11, relief()

    def __init__(self, middle, up, radius=1.0, turn=0.0):
        self.middle, self.radius, self.reach = np.asarray(middle, float), radius, radius * 1.05
        self.axes = standing(up, turn)

    def meet(self, start, way):
        half = self.thickness * self.radius
        towards = -np.sign(way[1])
        flat = (towards * half - start[..., 1]) / way[1]
        x, z = (start[..., i] + flat * way[i] for i in (0, 2))
        on_face = np.hypot(x, z) < self.radius
        place = np.clip(((np.stack([x, z], -1) / self.radius + 1) * 64).astype(int), 0, 127)
        slope = self.struck[127 - place[..., 1], place[..., 0]]
        normal = unit(np.stack([-slope[..., 0], np.full_like(x, towards), -slope[..., 1]], -1))
        # The edge.
        a = way[0] ** 2 + way[2] ** 2
        b = start[..., 0] * way[0] + start[..., 2] * way[2]
        c = start[..., 0] ** 2 + start[..., 2] ** 2 - self.radius ** 2
        under = b * b - a * c
        edge = (-b - np.sqrt(np.maximum(under, 0))) / a
        on_edge = (under > 0) & (abs(start[..., 1] + edge * way[1]) < half) & ~on_face
        round_edge = np.stack([start[..., 0] + edge * way[0], 0 * x, start[..., 2] + edge * way[2]], -1) / self.radius
        normal[on_edge] = round_edge[on_edge]
        return np.where(on_face, flat, np.where(on_edge, edge, np.inf)), normal


class Block:
    """An ingot, a board, or a gem that stands on its corner."""

    def __init__(self, middle, half, axes, kind=0):
        self.middle, self.half, self.kind = np.asarray(middle, float), np.asarray(half, float), kind
        self.reach, self.axes = np.linalg.norm(half), axes

    def meet(self, start, way):
        way = np.where(abs(way) < 1e-9, 1e-9, way)
        near, far = (-np.sign(way) * self.half - start) / way, (np.sign(way) * self.half - start) / way
        axis = near.argmax(-1)
        depth = near.max(-1)
        inside = depth < far.min(-1)
        # A worn edge leans over to the face beside it.
        at = (start + depth[..., None] * way) / self.half
        worn = np.sign(at) * np.clip((abs(at) - 1 + 0.1 / self.half) / (0.1 / self.half), 0, 1) ** 2 * 0.6
        normal = np.zeros(start.shape)
        np.put_along_axis(normal, axis[..., None], -np.sign(way)[axis][..., None], -1)
        return np.where(inside, depth, np.inf), unit(normal + worn * (normal == 0))


class Ball:
    def __init__(self, middle, radius, kind):
        self.middle, self.reach, self.kind, self.axes = np.asarray(middle, float), radius, kind, np.eye(3)

    def meet(self, start, way):
        b = start @ way
        under = b * b - (start ** 2).sum(-1) + self.reach ** 2
        depth = -b - np.sqrt(np.maximum(under, 0))
        return np.where(under > 0, depth, np.inf), (start + depth[..., None] * way) / self.reach


# ---- how it lies


def heap(random, height, spread, coins, lean=1.0):
    """Coins on a mound: each sinks a little into the others, and lies as the slope lets it."""
    def top(x, z):
        return height * np.exp(-(x ** 2 + (z / lean) ** 2) / (2 * spread ** 2))

    solids = []
    for _ in range(coins):
        # More of them at the foot, where the mound is wider.
        reach = spread * 2.6 * np.sqrt(random.random())
        angle = random.random() * 2 * np.pi
        x, z = np.cos(angle) * reach, np.sin(angle) * reach * lean
        y = top(x, z)
        slope = np.array([(top(x - 0.1, z) - top(x + 0.1, z)) / 0.2, 1, (top(x, z - 0.1) - top(x, z + 0.1)) / 0.2])
        tilt = random.normal(0, 0.30, 3) * min(1, 0.25 + y)
        solids.append(Coin((x, max(y + random.normal(0, 0.10), 0.1), z), slope + tilt, turn=random.random() * 7))
    return solids, top


def chest(middle, size, turn):
    """Open, and bound with gold. Its front looks to the viewer."""
    axes = standing(turn=turn)
    wide, high, deep = np.array([2.6, 1.5, 1.7]) * size
    solids = []

    def board(place, half, tilt=0.0, kind=5):
        lean = np.array([[1, 0, 0], [0, np.cos(tilt), np.sin(tilt)], [0, -np.sin(tilt), np.cos(tilt)]])
        solids.append(Block(middle + np.array(place, float) @ axes, half, lean @ axes, kind))

    thin = 0.14 * size
    board((0, high / 2, -deep), (wide, high / 2, thin))
    board((0, high / 2, deep), (wide, high / 2, thin))
    for side in (-1, 1):
        board((side * wide, high / 2, 0), (thin, high / 2, deep))
    # The lid is a vault of boards, and has swung back around its hinge.
    opened = np.radians(108)

    def lid(x, up, back, half, tilt, kind=5):
        up, back = up, back - deep
        board((x, high + up * np.cos(opened) - back * np.sin(opened), deep + up * np.sin(opened) + back * np.cos(opened)),
              half, tilt + opened, kind)

    vault, boards = 0.75 * deep, 7
    for angle in (np.arange(boards) + 0.5) / boards * np.pi:
        up, back = vault * np.sin(angle), deep * np.cos(angle)
        tilt = np.arctan2(back / deep * vault, up / vault * deep)
        lid(0, up, back, (wide, thin * 0.7, 0.30 * deep), tilt)
        for x in (-0.62, 0.62):
            lid(x * wide, up * 1.06, back * 1.06, (0.2 * size, thin * 0.8, 0.30 * deep), tilt, kind=0)
    for side in (-1, 1):
        lid(side * wide, 0.32 * vault, 0, (thin, 0.32 * vault, 0.92 * deep), 0)
        lid(side * wide, 0.74 * vault, 0, (thin, 0.16 * vault, 0.62 * deep), 0)
    # Bands and a lock.
    for x in (-0.62, 0.62):
        board((x * wide, high / 2, -deep - thin), (0.2 * size, high / 2 + 0.05, 0.08 * size), kind=0)
    for y in (0.06, 0.97):
        board((0, high * y, -deep - thin), (wide + thin, 0.12 * size, 0.07 * size), kind=0)
    board((0, high * 0.78, -deep - 1.6 * thin), (0.34 * size, 0.36 * size, 0.1 * size), kind=0)
    return solids


# ---- how it is seen


def shadows(points, solids, light, middle, width):
    """How much of the light reaches each point."""
    sun = View((900, 900), width, light, middle)
    for solid in solids:
        sun.draw(solid)
    column, row, depth = sun.place(points)
    lit = np.zeros(depth.shape)
    offsets = [(0, 0), (2.2, 0.8), (-1.2, 2.1), (-2, -1.2), (1.2, -2.2)]
    for x, y in offsets:
        seen = sun.depth[np.clip(row + y, 0, 899).astype(int), np.clip(column + x, 0, 899).astype(int)]
        lit += depth < seen + 0.12
    return lit / len(offsets)


def surroundings(way):
    """What polished metal mirrors: a bright window at the upper left, a warm room, and a dark floor."""
    x, y, z = way[..., 0], way[..., 1], way[..., 2]
    room = np.interp(y, [-1, -0.15, 0.05, 0.45, 1], [0.10, 0.26, 0.58, 0.46, 0.62])
    window = np.exp(-((x + 0.50) ** 2 + (y - 0.62) ** 2) / 0.10) * (z < 0.6)
    lamp = np.exp(-((x - 0.75) ** 2 + (y - 0.35) ** 2) / 0.03)
    return room + 0.75 * window + 0.40 * lamp


GEMS = {1: ((0.42, 0.0, 0.04), (0.95, 0.10, 0.14), (1.0, 0.75, 0.70)),
        2: ((0.0, 0.22, 0.12), (0.06, 0.72, 0.36), (0.80, 1.0, 0.85)),
        3: ((0.02, 0.08, 0.38), (0.15, 0.42, 0.95), (0.80, 0.92, 1.0)),
        4: ((0.55, 0.48, 0.44), (0.93, 0.89, 0.85), (1.0, 1.0, 1.0)),
        5: ((0.10, 0.04, 0.02), (0.46, 0.23, 0.10), (0.80, 0.52, 0.28))}


def ramp(stops, value):
    places = np.linspace(0, 1, len(stops)) if len(stops[0]) == 3 else [place for place, _ in stops]
    colors = stops if len(stops[0]) == 3 else [color for _, color in stops]
    return np.stack([np.interp(value, places, [color[i] for color in colors]) for i in range(3)], -1)


def picture(solids, size, width, middle, elevation=24, light=(0.55, -0.95, 0.62)):
    """Red, green, blue and alpha of what lies there, on nothing."""
    angle = np.radians(elevation)
    view = View((size[0] * OVERSAMPLING, size[1] * OVERSAMPLING), width, (0, -np.sin(angle), np.cos(angle)), middle)
    for solid in solids:
        view.draw(solid)
    there = view.kind >= 0
    depth = np.where(there, view.depth, view.depth[there].max())
    points = np.where(there[..., None], view.points(), 0)
    normal, look = unit(np.where(there[..., None], view.normal, (0, 1, 0))), view.axes[2]
    lit = shadows(points, solids, unit(light), middle, width * 1.35)
    # What lies deeper than its surroundings gets less light from them.
    open_sky = np.ones(depth.shape)
    for reach, share in ((0.12, 0.30), (0.35, 0.34), (1.0, 0.30)):
        hollow = depth - ndimage.gaussian_filter(depth, reach * view.density)
        open_sky -= share * np.clip(hollow / (reach * 0.9), 0, 1)
    mirrored = look - 2 * (normal @ look)[..., None] * normal
    sun = np.clip(-(normal @ unit(light)), 0, 1) * lit
    glint = np.clip(-(mirrored @ unit(light)), 0, 1) ** 40 * lit
    bright = (0.50 * surroundings(mirrored) + 0.44 * sun + 0.04) * (0.30 + 0.70 * open_sky) + 0.55 * glint
    color = ramp(GOLD, np.clip(bright, 0, 1))
    for kind, stops in GEMS.items():
        color = np.where((view.kind == kind)[..., None], ramp(stops, np.clip(bright * 1.05, 0, 1)), color)
    dots = np.dstack([color * there[..., None], there])
    dots = dots.reshape(size[1], OVERSAMPLING, size[0], OVERSAMPLING, 4).mean((1, 3))
    return dots
