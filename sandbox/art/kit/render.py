"""Draws shapes into pictures, for icons, portraits, sprites and films. Each triangle has one colour."""
import dataclasses

import numpy as np
from PIL import Image

from kit.palette import rgb
from kit.shapes import Shape
from kit.space import facing, normalized, rotation

AMBIENT_ABOVE, AMBIENT_BELOW = np.array([0.62, 0.66, 0.76]), np.array([0.42, 0.4, 0.42])
SUNLIGHT = np.array([0.52, 0.47, 0.36])
NEAR = 0.05


@dataclasses.dataclass(frozen=True)
class Camera:
    """The picture's height shows `span` units where the target is."""

    eye: tuple
    target: tuple
    span: float

    @staticmethod
    def orbiting(target, span, yaw=35, pitch=25):
        """From so far away that there is hardly any perspective. At a yaw of 0 it sees a model's front."""
        return Camera(target + rotation(-pitch, yaw) @ (0, 0, 20 * span), target, span)

    @staticmethod
    def framing(shape, yaw=35, pitch=25, margin=0.06):
        """All of the shape fills a square picture."""
        axes = Camera.orbiting(np.zeros(3), 1, yaw, pitch).axes()
        seen = shape.points.reshape(-1, 3) @ axes
        low, high = seen.min(axis=0), seen.max(axis=0)
        return Camera.orbiting(axes @ (low + high) / 2, max((high - low)[:2]) * (1 + 2 * margin), yaw, pitch)

    def axes(self):
        return facing(np.subtract(self.target, self.eye))


def shadow(shape, sun, color, height=0.02):
    """What the shape casts on level ground; `sun` is the direction to it."""
    lit = shape.only(shape.normals() @ sun > 0)
    points = lit.points - (lit.points[..., 1:2] - height) / sun[1] * np.asarray(sun)
    return Shape(points, np.broadcast_to(color, points.shape), np.ones(len(lit), bool))


def shaded(shape, sun, eye=None, fog=None):
    """With the light painted on. `fog` is (colour, start, end), by the distance from the eye."""
    normals = shape.normals()
    light = (AMBIENT_BELOW + (AMBIENT_ABOVE - AMBIENT_BELOW) * (normals[:, 1:2] + 1) / 2
             + SUNLIGHT * np.maximum(normals @ normalized(sun), 0)[:, None])
    colors = shape.colors * np.where(shape.glows[:, None], 1, light)[:, None]
    if fog:
        color, start, end = fog
        distances = np.linalg.norm(shape.points - eye, axis=2, keepdims=True)
        colors += (rgb(color) - colors) * np.clip((distances - start) / (end - start), 0, 1)
    return Shape(shape.points, np.clip(colors, 0, 1), shape.glows).glowing()


def _ranges(starts, counts):
    """The whole numbers of several ranges, one range after the other."""
    return np.arange(counts.sum()) + np.repeat(starts - (np.cumsum(counts) - counts), counts)


def _nearest_triangles(corners, width, height):
    """For each pixel the index of the triangle that it shows, or -1. Corners are x and y in pixels, and 1 / depth."""
    def pixel(values, limit):
        return np.clip(np.ceil(values - 0.5), 0, limit).astype(int)

    top, middle, bottom = np.take_along_axis(corners, np.argsort(corners[..., 1:2], axis=1), axis=1).transpose(1, 0, 2)
    first = pixel(top[:, 1], height)
    heights = pixel(bottom[:, 1], height) - first
    rows, owners = _ranges(first, heights), np.repeat(np.arange(len(corners)), heights)
    y = rows + 0.5

    def crossings(a, b):
        slope = (b[:, 0] - a[:, 0]) / np.maximum(b[:, 1] - a[:, 1], 1e-9)
        return (a[:, 0] - slope * a[:, 1])[owners] + slope[owners] * y

    long = crossings(top, bottom)
    short = np.where(y < middle[:, 1][owners], crossings(top, middle), crossings(middle, bottom))
    start = pixel(np.minimum(long, short), width)
    counts = pixel(np.maximum(long, short), width) - start
    places = _ranges(rows * width + start, counts)

    # 1 / depth changes evenly over a triangle's pixels.
    normals = np.cross(middle - top, bottom - top)
    by_x, by_y = -normals[:, :2].T / np.where(normals[:, 2] == 0, 1, normals[:, 2])
    at_origin = top[:, 2] - by_x * top[:, 0] - by_y * top[:, 1]
    at_place_0 = at_origin[owners] + by_y[owners] * y + by_x[owners] * (0.5 - rows * width)
    nearness = np.repeat(by_x[owners], counts) * places + np.repeat(at_place_0, counts)
    owners = np.repeat(owners.astype(np.int32), counts)

    # Of several writes to a pixel the last one stays; those that were nearer are written again.
    shown, nearest = np.full(width * height, -1, np.int32), np.zeros(width * height)
    while len(places):
        nearest[places], shown[places] = nearness, owners
        again = np.flatnonzero(nearness > nearest[places])
        places, nearness, owners = places[again], nearness[again], owners[again]
    return shown.reshape(height, width)


def render(shape, width, height=None, camera=None, sun=None, samples=3, fog=None):
    """A picture with a transparent background, drawn `samples` times as wide and high and then reduced.

    The sun is over the camera's left shoulder unless its direction is given. Triangles that reach behind the camera
    are left out, so floors near it must be made of small ones."""
    camera = camera or Camera.framing(shape)
    columns, rows, axes = width * samples, (height or width) * samples, camera.axes()
    x, y, depth = ((shape.points - camera.eye).reshape(-1, 3) @ axes).reshape(-1, 3, 3).transpose(2, 0, 1)
    zoom = rows / camera.span * np.linalg.norm(np.subtract(camera.target, camera.eye)) / np.maximum(depth, NEAR)
    x, y = columns / 2 + x * zoom, rows / 2 - y * zoom
    is_clockwise = (x[:, 1] - x[:, 0]) * (y[:, 2] - y[:, 0]) > (x[:, 2] - x[:, 0]) * (y[:, 1] - y[:, 0])
    seen = np.flatnonzero(is_clockwise & (depth.min(axis=1) > NEAR) & (x.max(axis=1) > 0) & (x.min(axis=1) < columns))
    seen = seen[np.argsort(-depth[seen].max(axis=1))]
    shown = _nearest_triangles(np.stack([x[seen], y[seen], 1 / depth[seen]], axis=2), columns, rows)

    lit = shaded(shape.only(seen), axes @ (-0.45, 0.65, -0.65) if sun is None else sun, camera.eye, fog)
    colors = np.zeros((len(seen) + 1, 4), np.uint8)  # the last one is the background
    colors[:-1, :3], colors[:-1, 3] = lit.colors.mean(axis=1) * 255, 255
    return Image.frombytes("RGBA", (columns, rows), colors.view(np.uint32)[:, 0][shown].tobytes()).reduce(samples)
