"""Shapes, light and materials for the interface's pictures: parchment, dark wood, brass, enamel.

A shape is a field of distances: below 0 inside, above 0 outside, in interface units. Light falls from above.
"""

import numpy as np
from PIL import Image

PIXELS_PER_UNIT = 4  # a 4K screen shows 3.3
OVERSAMPLING = 2

LIGHT = np.array([-0.35, -0.94])  # where it comes from; y grows downwards

INK = (0.19, 0.10, 0.05)
BRASS = [(0.00, (0.16, 0.08, 0.03)), (0.30, (0.40, 0.24, 0.09)), (0.55, (0.70, 0.48, 0.20)),
         (0.78, (0.93, 0.76, 0.42)), (1.00, (1.00, 0.95, 0.78))]


def smooth(low, high, value):
    t = np.clip((value - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def mix(a, b, share):
    share = np.asarray(share)[..., None]
    return np.asarray(a) * (1 - share) + np.asarray(b) * share


def ramp(stops, value):
    places = [place for place, _ in stops]
    return np.stack([np.interp(value, places, [color[i] for _, color in stops]) for i in range(3)], -1)


class Piece:
    """A picture that is being painted. Coordinates are interface units from the top left corner."""

    def __init__(self, width, height, seed=1):
        self.width, self.height = width, height
        self.density = PIXELS_PER_UNIT * OVERSAMPLING
        rows, columns = round(height * self.density), round(width * self.density)
        self.y, self.x = (np.mgrid[0:rows, 0:columns] + 0.5) / self.density
        self.color = np.zeros((rows, columns, 3))
        self.alpha = np.zeros((rows, columns))
        self.random = np.random.default_rng(seed)

    # ---- shapes

    def box(self, inset=0, radius=0, rect=None):
        left, top, right, bottom = rect or (0, 0, self.width, self.height)
        half_x, half_y = (right - left) / 2 - inset, (bottom - top) / 2 - inset
        radius = max(0, min(radius, half_x, half_y))
        dx = np.abs(self.x - (left + right) / 2) - half_x + radius
        dy = np.abs(self.y - (top + bottom) / 2) - half_y + radius
        return np.hypot(np.maximum(dx, 0), np.maximum(dy, 0)) + np.minimum(np.maximum(dx, dy), 0) - radius

    def scooped_box(self, inset, scoop):
        """A box whose corners are cut out in quarter circles, as on old charts."""
        dx = self.width / 2 - inset - np.abs(self.x - self.width / 2)
        dy = self.height / 2 - inset - np.abs(self.y - self.height / 2)
        return np.maximum(-np.minimum(dx, dy), scoop - np.hypot(dx, dy))

    def circle(self, radius, x=None, y=None):
        x = self.width / 2 if x is None else x
        y = self.height / 2 if y is None else y
        return np.hypot(self.x - x, self.y - y) - radius

    def polygon(self, points):
        """Its inside lies to the right of each edge, seen along the way."""
        distance = np.full(self.x.shape, -1e9)
        for (ax, ay), (bx, by) in zip(points, points[1:] + points[:1]):
            length = np.hypot(bx - ax, by - ay)
            distance = np.maximum(distance, ((self.x - ax) * (by - ay) - (self.y - ay) * (bx - ax)) / length)
        return distance

    # ---- paint

    def fill(self, shape, color, opacity=1.0):
        self.cover(np.clip(0.5 - shape * self.density, 0, 1) * opacity, color)

    def cover(self, opacity, color):
        """Lays a colour, or one for each dot, over what is there."""
        color = np.broadcast_to(np.asarray(color, float), self.color.shape)
        alpha = opacity + self.alpha * (1 - opacity)
        share = np.divide(opacity, alpha, out=np.zeros_like(alpha), where=alpha > 0)
        self.color = mix(self.color, color, share)
        self.alpha = alpha

    def line(self, shape, width, color, opacity=1.0, at=0.0):
        self.fill(np.abs(shape - at) - width / 2, color, opacity)

    def shadow(self, shape, blur, opacity, drop=0.0):
        """Outside of the shape only; a drop of 1 moves it down by that much."""
        rows = round(drop * self.density)
        moved = np.roll(shape, rows, 0)
        moved[:rows] = shape[:1] + drop
        self.cover((1 - smooth(-blur * 0.3, blur, moved)) * opacity * (shape > -0.5), (0.05, 0.02, 0.01))

    def inner_shadow(self, shape, blur, opacity, color=(0.08, 0.03, 0.01)):
        inside = np.clip(0.5 - shape * self.density, 0, 1)
        above = 1 + 0.5 * self.facing(shape)
        self.cover(inside * np.exp(np.minimum(shape, 0) / blur) * opacity * np.clip(above, 0, 1.5) / 1.5, color)

    # ---- light

    def facing(self, shape):
        """How much the edge of a shape looks towards the light: 1 at the top, -1 below."""
        dy, dx = np.gradient(shape)
        length = np.maximum(np.hypot(dx, dy), 1e-9)
        return (dx * LIGHT[0] + dy * LIGHT[1]) / length

    def noise(self, cell_x, cell_y=None):
        """Soft spots of this size, around 0, mostly within -1..1."""
        cell_y = cell_y or cell_x
        rows, columns = self.x.shape
        coarse = self.random.standard_normal((int(self.height / cell_y) + 4, int(self.width / cell_x) + 4))
        image = Image.fromarray(coarse.astype(np.float32))
        fine = image.resize((int(image.width * cell_x * self.density), int(image.height * cell_y * self.density)),
                            Image.Resampling.BICUBIC)
        margin_x, margin_y = int(cell_x * self.density), int(cell_y * self.density)
        return np.asarray(fine)[margin_y:margin_y + rows, margin_x:margin_x + columns] * 0.7

    # ---- materials

    def brass(self, shape, width, bright=0.0):
        """A rounded rim that follows the inner side of the shape's edge."""
        along = np.clip(-shape / width, 0, 1)
        tilt = np.cos(np.pi * along) * self.facing(shape)
        light = 0.50 + bright + 0.36 * tilt + 0.12 * np.sin(np.pi * along) + 0.03 * self.noise(3, 0.8)
        band = np.maximum(shape, -shape - width)
        self.fill(band, ramp(BRASS, light))
        self.line(shape, 0.35, (0.12, 0.05, 0.02), 0.7, at=-width)

    def brass_plate(self, shape, bright=0.0, edge=1.2):
        """Flat metal with a bevelled edge."""
        slope = np.exp(np.minimum(shape, 0) / edge)
        sheen = 0.10 * np.cos((self.x * 0.35 + self.y) * 0.16)
        light = 0.56 + bright + sheen + 0.40 * slope * self.facing(shape) + 0.03 * self.noise(6, 0.5)
        self.fill(shape, ramp(BRASS, light))
        self.line(shape, 0.4, (0.12, 0.05, 0.02), 0.8)

    def rivet(self, x, y, radius):
        shape = self.circle(radius, x, y)
        self.shadow(shape, radius * 0.7, 0.55, drop=radius * 0.35)
        light = 0.60 - 0.42 * ((self.x - x) * -LIGHT[0] + (self.y - y) * -LIGHT[1]) / radius
        self.fill(shape, ramp(BRASS, light))

    def wood(self, shape, tone=1.0, warm=0.0, opacity=1.0):
        """Dark boards, their grain from left to right."""
        waves = self.y * 0.55 + self.noise(46, 7) * 1.6
        grain = 0.5 * np.sin(waves * 4.2) + 0.55 * self.noise(38, 0.5) + 0.35 * self.noise(14, 0.3)
        dark, light = np.array([0.125, 0.070, 0.042]), np.array([0.33, 0.195, 0.115])
        light = light + warm * np.array([0.10, 0.03, 0.0])
        self.fill(shape, mix(dark, light, np.clip(0.5 + 0.26 * grain, 0, 1)) * tone, opacity)

    def parchment(self, shape, tone=1.0, worn=1.0, opacity=1.0):
        """Lighter in the middle, browned and spotted towards the edges."""
        spots = self.noise(26) * 0.55 + self.noise(9) * 0.28 + self.noise(2.2) * 0.10 + self.noise(0.6) * 0.06
        edge = np.exp(np.minimum(shape, 0) / 7) * (1 + 0.22 * self.noise(16)) * worn
        light, brown, burnt = (0.955, 0.885, 0.735), (0.845, 0.715, 0.510), (0.56, 0.385, 0.215)
        color = mix(light, brown, np.clip(0.28 + 0.22 * spots + 0.45 * edge, 0, 1))
        color = mix(color, burnt, np.clip(edge - 0.42, 0, 1) * 0.9)
        self.fill(shape, color * tone, opacity)

    # ---- result

    def image(self):
        """At the sheet's density. Clear dots get the colour of their neighbours, or edges would show black."""
        def reduce(field):
            rows, columns = field.shape[0] // OVERSAMPLING, field.shape[1] // OVERSAMPLING
            return field.reshape(rows, OVERSAMPLING, columns, OVERSAMPLING, -1).mean((1, 3))

        alpha = reduce(self.alpha)
        color = reduce(self.color * self.alpha[..., None]) / np.maximum(alpha, 1e-6)
        known = alpha[..., 0] > 0.004
        for _ in range(12):
            weight, total = np.zeros(known.shape), np.zeros(color.shape)
            for axis, step in ((0, 1), (0, -1), (1, 1), (1, -1)):
                neighbour = np.roll(known, step, axis)
                weight += neighbour
                total += np.roll(color, step, axis) * neighbour[..., None]
            grown = ~known & (weight > 0)
            color[grown] = total[grown] / weight[grown][:, None]
            known |= grown
        dots = np.concatenate([np.clip(color, 0, 1), np.clip(alpha, 0, 1)], -1)
        return Image.fromarray(np.round(dots * 255).astype(np.uint8), "RGBA")
