"""The globe of the list of servers. Its radius is 1, and three cities stand on its front."""
import numpy as np

from kit.model import Model
from kit.palette import ENERGY, GRASS, LEAVES, NAVY, SAND, WATER, WHITE, mix, rgb
from kit.shapes import Shape, triangles
from kit.space import facing, normalized
from scenery.nature import ripples
from world_entries import fortress, war_city, wonder

CITIES = {"City_1": (fortress, (-0.55, 0.1, 0.8)), "City_2": (war_city, (0.5, -0.15, 0.85)), "City_3": (wonder, (0.05, 0.62, 0.78))}


def sphere(divisions):
    """The corners of nearly equal triangles."""
    corners = triangles([(0, 1, 0), (0, 0, 1), (1, 0, 0)], WHITE).around(4)
    points = (corners + corners.turned(x=180)).points
    for _ in range(divisions):
        a, b, c = points.transpose(1, 0, 2)
        ab, bc, ca = normalized(a + b), normalized(b + c), normalized(c + a)
        points = np.concatenate([np.stack(each, axis=1) for each in ((a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca))])
    return points


def elevation(directions):
    """Above 0 on land, which every city has around it."""
    x, y, z = np.moveaxis(directions, -1, 0)
    nearness = np.max([directions @ normalized(place) for _, place in CITIES.values()], axis=0)
    return np.maximum(0.6 * (ripples(13 * x + 5 * y, 13 * z) + ripples(13 * y + 20, 9 * z - 8 * x)) - 0.12, 9 * (nearness - 0.94))


def color(direction, level):
    if abs(direction[1]) + 0.1 * level > 0.92:
        return rgb(WHITE)
    if level < 0:
        return mix(mix(WATER, ENERGY, 0.25), mix(WATER, NAVY, 0.6), min(1, -3 * level))
    return rgb(SAND) if level < 0.08 else mix(GRASS, LEAVES, min(1, level))


def globe():
    points = sphere(4)
    middles = normalized(points.mean(axis=1))
    colors = np.array([color(*each) for each in zip(middles, elevation(middles))])
    model = Model(Shape(points * (1 + 0.1 * np.clip(elevation(points), 0, 0.3))[..., None], np.repeat(colors[:, None], 3, axis=1),
                        np.zeros(len(points), bool)))
    for name, (make, place) in CITIES.items():
        shape, foot = make().shape(), 1.035 * normalized(place)
        small = shape.scaled(0.17 / shape.points[..., 0].max()).scaled(1, 1.5, 1)
        model.node(name, small.turned(x=90).transformed(facing(place), foot), foot)
    return model


def files():
    yield "Android/pt_model.bd/Globe.glb", globe
