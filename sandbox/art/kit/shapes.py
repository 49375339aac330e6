"""Flat-shaded solids. Each stands on the ground, centred on the origin, until it is moved; `+` joins them.

    tower = cylinder(1, 3, WHITE) + dome(1, ENERGY).glowing().at(y=3) + box(0.4, 2, 0.6, TEAM).at(z=1).around(3)
"""
import dataclasses

import numpy as np

from kit.palette import TEAM, rgb
from kit.space import facing, normalized, rotation


@dataclasses.dataclass(frozen=True)
class Shape:
    """Triangles. Every operation gives a new shape."""

    points: np.ndarray  # triangle, corner, axis; clockwise when seen from outside
    colors: np.ndarray  # triangle, corner, channel
    glows: np.ndarray   # for each triangle

    def __len__(self):
        return len(self.points)

    def __add__(self, other):
        return join([self, other])

    def normals(self):
        a, b, c = self.points.transpose(1, 0, 2)
        return normalized(np.cross(b - a, c - a))

    def only(self, chosen):
        """The triangles that a mask or a list of indices picks."""
        return Shape(self.points[chosen], self.colors[chosen], self.glows[chosen])

    def transformed(self, matrix, offset=(0, 0, 0)):
        corners = slice(None, None, -1 if np.linalg.det(matrix) < 0 else 1)
        return Shape((self.points @ matrix.T + offset)[:, corners], self.colors[:, corners], self.glows)

    def at(self, x=0, y=0, z=0):
        return dataclasses.replace(self, points=self.points + (x, y, z))

    def turned(self, x=0, y=0, z=0):
        return self.transformed(rotation(x, y, z))

    def scaled(self, x, y=None, z=None):
        return self.transformed(np.diag([x, x, x] if y is None else [x, y, z]))

    def flipped(self):
        """Its mirror image, with left and right exchanged."""
        return self.scaled(-1, 1, 1)

    def mirrored(self):
        """Itself and its mirror image."""
        return self + self.flipped()

    def around(self, count):
        """Copies in a circle about the y axis."""
        return join(self.turned(y=360 * i / count) for i in range(count))

    def row(self, count, x=0, y=0, z=0):
        """Copies so far apart, with their middle where it is."""
        return join(self.at(*np.multiply((x, y, z), i - (count - 1) / 2)) for i in range(count))

    def glowing(self):
        """It shows its colour in any light."""
        return dataclasses.replace(self, glows=np.ones(len(self), bool))

    def repainted(self, old, new):
        is_old = np.isclose(self.colors, rgb(old)).all(axis=2, keepdims=True)
        return dataclasses.replace(self, colors=np.where(is_old, rgb(new), self.colors))

    def for_team(self, color):
        return self.repainted(TEAM, color)

    def graded(self, colors_by_height):
        """Painted with a gradient, such as {0: SAND, 5: ROCK}."""
        stops = np.array([rgb(color) for color in colors_by_height.values()])
        channels = [np.interp(self.points[..., 1], list(colors_by_height), channel) for channel in stops.T]
        return dataclasses.replace(self, colors=np.stack(channels, axis=2))


def join(shapes):
    shapes = [NOTHING, *shapes]
    return Shape(np.concatenate([each.points for each in shapes]), np.concatenate([each.colors for each in shapes]),
                 np.concatenate([each.glows for each in shapes]))


def triangles(points, color):
    """A shape of the triangles that have an area."""
    points = np.asarray(points, float).reshape(-1, 3, 3)
    shape = Shape(points, np.broadcast_to(rgb(color), points.shape), np.zeros(len(points), bool))
    return shape.only(np.linalg.norm(shape.normals(), axis=1) > 0.5)


NOTHING = triangles([], TEAM)


def _between(rings):
    """The triangles between neighbours in a grid of points."""
    a, b, c, d = rings[:-1, :-1], rings[:-1, 1:], rings[1:, 1:], rings[1:, :-1]
    return np.stack([a, b, c, a, c, d], axis=2).reshape(-1, 3, 3)


def _fan(ring):
    """Closes a ring whose corners are all seen from its middle."""
    if len(ring) <= 4:
        return np.array([(ring[0], ring[i], ring[i + 1]) for i in range(1, len(ring) - 1)])
    return np.stack([np.broadcast_to(ring.mean(axis=0), ring.shape), ring, np.roll(ring, -1, axis=0)], axis=1)


def loft(rings, color):
    """A closed skin over rings of equally many points."""
    rings = np.asarray(rings, float)
    points = np.concatenate([_between(np.concatenate([rings, rings[:, :1]], axis=1)),
                             _fan(rings[0])[:, ::-1], _fan(rings[-1])])
    is_inside_out = np.linalg.det(points).sum() < 0
    return triangles(points[:, ::-1] if is_inside_out else points, color)


def _rectangle(width, depth, y, corner):
    x, z = width / 2, depth / 2
    if not corner:
        return [(x, y, z), (x, y, -z), (-x, y, -z), (-x, y, z)]
    half = [(x - corner, z), (x, z - corner), (x, corner - z), (x - corner, -z)]
    return [(side * a, y, side * b) for side in (1, -1) for a, b in half]


def box(width, height, depth, color, bevel=0, taper=1):
    """`bevel` cuts the upright and the upper edges; `taper` is the size of the top, as a fraction."""
    rings = [_rectangle(width, depth, 0, bevel), _rectangle(width * taper, depth * taper, height - bevel, bevel)]
    if bevel:
        rings.append(_rectangle(width * taper - 2 * bevel, depth * taper - 2 * bevel, height, bevel * 0.4))
    return loft(rings, color)


def stack(levels, color, corner=0.25):
    """A body through rectangles (y, width, depth) or (y, width, depth, z), whose corners are cut by a fraction."""
    return loft([np.add(_rectangle(width, depth, y, corner * min(width, depth)), (0, 0, sum(z)))
                 for y, width, depth, *z in levels], color)


def _circles(profile, sides):
    angles = (np.arange(sides) + 0.5) * 2 * np.pi / sides  # a flat side looks forward
    return np.array([np.column_stack([radius * np.sin(angles), np.full(sides, y), radius * np.cos(angles)])
                     for radius, y in profile])


def lathe(profile, color, sides=8):
    """A profile of (radius, y), turned about the y axis."""
    return loft(_circles(profile, sides), color)


def cylinder(radius, height, color, sides=8, bevel=0, taper=1):
    top = [(radius * taper, height - bevel), (radius * taper - bevel, height)]
    return lathe([(radius, 0), *top[:2 if bevel else 1]], color, sides)


def cone(radius, height, color, sides=8):
    return lathe([(radius, 0), (0, height)], color, sides)


def _arc(radius, start, steps):
    return [(radius * np.cos(angle), radius * np.sin(angle)) for angle in np.radians(np.linspace(start, 90, steps + 1))]


def dome(radius, color, sides=8):
    return lathe(_arc(radius, 0, max(2, sides // 3)), color, sides)


def ball(radius, color, sides=8):
    """About its centre."""
    return lathe(_arc(radius, -90, max(3, sides * 2 // 3)), color, sides)


def ring(radius, width, height, color, sides=8):
    inner = radius - width
    circles = _circles([(radius, 0), (radius, height), (inner, height), (inner, 0), (radius, 0)], sides)
    return triangles(_between(np.concatenate([circles, circles[:, :1]], axis=1)), color)


def prism(outline, height, color):
    """A ground plan of (x, z), raised. All its corners must be seen from its middle."""
    return loft([[(x, y, z) for x, z in outline] for y in (0, height)], color)


def profile(outline, width, color):
    """A side view of (z, y), widened to both sides. All its corners must be seen from its middle."""
    return loft([[(x, y, z) for z, y in outline] for x in (-width / 2, width / 2)], color)


def rod(start, end, radius, color, sides=6, taper=1):
    """A cylinder from one point to another."""
    way = np.subtract(end, start)
    return cylinder(radius, np.linalg.norm(way), color, sides, taper=taper).turned(x=90).transformed(facing(way), start)


def patch(width, depth, color):
    """A rectangle that is seen from above only: a marking on a floor."""
    return triangles(_fan(np.array(_rectangle(width, depth, 0, 0))), color)


def panel(width, height, color):
    """A rectangle about its centre that is seen from the front only: a window, a stripe."""
    return patch(width, height, color).turned(x=90)


def rock(radius, color, seed):
    circles = _circles([(radius, -0.2 * radius), (0.85 * radius, 0.45 * radius), (0.4 * radius, 0.85 * radius)], 5)
    chance = np.random.default_rng(seed)
    return loft(circles + chance.uniform(-0.18, 0.18, circles.shape) * radius, color).turned(y=chance.uniform(0, 360))


def terrain(xs, zs, height, color):
    """Land over a grid. `height(x, z)` takes arrays; `color(x, y, z, normal)` paints the triangle with that middle."""
    x, z = np.meshgrid(xs, zs, indexing="ij")
    land = triangles(_between(np.stack([x, height(x, z), z], axis=2)), TEAM)
    colors = np.array([rgb(color(*middle, normal)) for middle, normal in zip(land.points.mean(axis=1), land.normals())])
    return dataclasses.replace(land, colors=np.repeat(colors[:, None], 3, axis=1))
