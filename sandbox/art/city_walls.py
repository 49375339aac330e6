"""The pieces of the city wall. It runs along x, and its outside is +z.

Each model has a node for every degree of damage, of which the game shows one."""
import numpy as np

from kit.model import Model
from kit.palette import CARBON, CONCRETE, ENERGY, IRON, STEEL, TEAM, WHITE, rgb
from kit.shapes import Shape, box, cylinder, join, lathe, panel, profile, rock, rod
from scenery.buildings import dish, hazard_stripe, windows
from scenery.props import banner, gilded, star

DAMAGE = {"Whole": 0, "SlightlyBroken": 0.3, "DeeplyBroken": 0.6, "BadlyBroken": 1}


def wall():
    """6 tiles long."""
    body = profile([(-0.9, 0), (1.3, 0), (0.8, 1.7), (-0.8, 1.7)], 1.5, WHITE) + box(1.5, 0.08, 1.1, IRON).at(0, 1.7, -0.2)
    merlon = box(1, 0.45, 0.4, TEAM, taper=0.85).at(0, 1.7, 0.6) + panel(0.7, 0.12, ENERGY).glowing().turned(x=-16).at(0, 1.2, 0.96)
    return (body + merlon).row(4, x=1.5) + profile([(0.7, 0), (1.8, 0), (1.6, 0.5), (0.7, 1.65)], 0.36, STEEL).row(3, x=1.5)


def tower():
    """4 by 4 tiles, as the bastion."""
    body = cylinder(2.2, 2.5, WHITE, taper=0.75) + cylinder(2.28, 0.35, IRON) + lathe([(1.6, 2.3), (1.9, 2.6), (1.9, 2.8)], STEEL)
    guns = cylinder(1.1, 0.75, TEAM, bevel=0.25) + rod((0, 0.4, 0.7), (0, 0.75, 2.2), 0.13, CARBON).row(2, x=0.55)
    return body + windows(2).turned(x=-11).at(0, 1.8, 1.68).around(8) + guns.at(y=2.8)


def bastion():
    body = box(4, 3.2, 4, WHITE, 0.3, taper=0.7) + box(4.1, 0.35, 4.1, IRON) + box(2.5, 0.5, 2.5, ENERGY, taper=1.1).glowing().at(y=3.2)
    return (body + box(3.2, 0.4, 3.2, TEAM, 0.25).at(y=3.7) + dish(0.8).at(y=4.1)
            + profile([(1.3, 0), (2.4, 0), (2.2, 0.9), (1.3, 2.7)], 0.9, STEEL).around(4))


def gatehouse():
    """6 tiles long, with a way of 3 through it."""
    pylon = (box(1.5, 3.8, 3.4, WHITE, 0.15, taper=0.85) + box(1.6, 0.35, 3.5, IRON) + box(1.4, 0.3, 3, TEAM, 0.12).at(y=3.8)
             + panel(0.2, 2, ENERGY).glowing().turned(x=-4).at(0, 2, 1.58) + banner(1.7, TEAM).at(0, 4.1, 0.9)).at(2.25)
    lintel = box(3.5, 0.9, 2.2, STEEL).at(y=2.5) + box(3.4, 0.16, 2.3, TEAM).at(y=3.4) + star(0.42, WHITE).at(0, 2.92, 1.12)
    return pylon.mirrored() + lintel + hazard_stripe(2.8).at(0, 0.05, 1.5)


def damaged(shape, damage):
    """Sooty and crumbled from the top, unevenly, with rubble at its foot."""
    if not damage:
        return shape
    x, y, z = shape.points.transpose(2, 0, 1)
    wear = damage * (0.55 + 0.45 * np.sin(1.3 * x + 0.9 * z + 7 * damage))
    points = np.stack([x + 0.1 * wear * y * np.sin(3 * z + y), y * (1 - 0.6 * wear), z], axis=2)
    colors = shape.colors + (rgb(CARBON) - shape.colors) * (0.85 * wear * np.clip(y / 2, 0.2, 1))[..., None]
    chance = np.random.default_rng(1)
    places = chance.uniform((1.5, 0, 1.7), (2.7, 0, 2.5), (round(6 * damage), 3))
    rubble = join(rock(chance.uniform(0.25, 0.5), CONCRETE, i).at(*place * ((-1) ** i, 1, 1)) for i, place in enumerate(places))
    return Shape(points, colors, shape.glows & (damage < 0.5)) + rubble


def piece(make, is_gilded):
    whole = (gilded(Model(make())) if is_gilded else Model(make())).shape()
    model = Model()
    for name, damage in DAMAGE.items():
        model.node(name, damaged(whole, damage))
    return model


PIECES = {"Wall": wall, "WallTower": tower, "WallBastion": bastion, "WallGate": gatehouse}


def files():
    for name, make in PIECES.items():
        yield f"Android/pt_model.bd/{name}.glb", piece, make, False
        yield f"Android/pt_model.bd/{name}_Gilded.glb", piece, make, True
