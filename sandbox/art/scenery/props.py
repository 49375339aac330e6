"""Small things that stand in the city and in the world alike."""
import dataclasses

import numpy as np

from kit.palette import CARBON, ENERGY, GOLD, LAMP, LIGHT, SAND, STEEL, WHITE, mix
from kit.shapes import box, cylinder, join, lathe, loft, panel, profile

GEM = "#e0668b"


def flag(height, color):
    cloth = profile([(0, 0.68), (0.36, 0.72), (0.36, 0.94), (0, 0.98)], 0.02, color).turned(y=90)
    return (cylinder(0.028, 1, STEEL, 4) + cloth).scaled(height)


def banner(height, color):
    cloth = profile([(-0.14, 0.95), (-0.14, 0.45), (0, 0.35), (0.14, 0.45), (0.14, 0.95)], 0.02, color).turned(y=90).at(z=0.03)
    return (cylinder(0.028, 1, STEEL, 4) + box(0.36, 0.04, 0.06, GOLD).at(y=0.94) + cloth).scaled(height)


def star(radius, color):
    """Upright, about its centre."""
    outline = np.array([(np.sin(angle), np.cos(angle), 0) for angle in np.arange(10) * np.pi / 5]) * np.tile([1, 0.45], 5)[:, None]
    return loft([0 * outline - (0, 0, 0.25), outline, 0 * outline + (0, 0, 0.25)], color).scaled(radius)


def crystals(color):
    shard = lathe([(0.12, 0), (0.19, 0.7), (0, 1)], color, 5).graded({0: mix(color, CARBON, 0.2), 1: mix(color, WHITE, 0.45)})
    return shard + join(shard.scaled(size).turned(x=lean, y=heading)
                        for size, lean, heading in ((0.75, 32, 20), (0.6, 40, 140), (0.68, 36, 260)))


def tent(color):
    return (profile([(-0.5, 0), (0.5, 0), (0.36, 0.36), (0, 0.62), (-0.36, 0.36)], 1.1, color).turned(y=90)
            + panel(0.3, 0.36, CARBON).at(0, 0.18, 0.555))


def without_underside(shape):
    return shape.only(shape.normals()[:, 1] > -0.95)


def gilded(model):
    """Repaints the model as the city's skin has it: ivory and gold. The owner's colour stays."""
    for name, node in model.nodes.items():
        shape = node.shape
        for old, new in (WHITE, LIGHT), (STEEL, mix(GOLD, SAND, 0.3)), (ENERGY, LAMP):
            shape = shape.repainted(old, new)
        model.nodes[name] = dataclasses.replace(node, shape=shape)
    return model
