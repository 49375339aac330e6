"""The stage of the loading screen: a deck high above the base at dusk. The camera looks along -z through a long lens."""
import numpy as np

from kit.model import ROOT, Model, Pose, wave
from kit.palette import CARBON, DUSK, ENERGY, IRON, LAMP, LEAVES, NAVY, WHITE, YELLOW, mix
from kit.render import shaded
from kit.shapes import cylinder, join, panel, patch, ring, terrain, triangles
from scenery.buildings import energy_tower, gas_well, main_base, tank_factory
from scenery.nature import ripples, scatter
from units import aircraft, mecha, tank

FAR = -150  # where the sky is
VALLEY = -4


def sky():
    heights = dict(zip((0, 5, 11, 18, 27), DUSK))
    bands = panel(200, 1, WHITE).row(60, y=1).at(0, 20.5, FAR).graded(heights)
    chance = np.random.default_rng(2)
    stars = join(panel(size, size, WHITE).turned(z=45).at(x, y, FAR + 1) for x, y, size in chance.uniform((-50, 15, 0.05), (50, 34, 0.13), (160, 3)))
    sun = cylinder(3.2, 0.1, WHITE, 32).turned(x=90).at(8, 5.5, FAR + 1).graded({2: DUSK[0], 8: mix(LAMP, WHITE, 0.6)})
    return (bands + stars + sun).glowing()


def ridge(z, height, color, seed):
    """Mountains as an outline, whose feet are lost in haze."""
    xs = np.linspace(-60, 60, 49)
    tops = np.column_stack([xs, height * (0.55 + 0.3 * ripples(2 * xs, seed * 9) + np.random.default_rng(seed).uniform(-0.2, 0.2, len(xs))), np.full(len(xs), z)])
    feet = tops * (1, 0, 1) + (0, VALLEY, 0)
    outline = triangles(np.stack([feet[:-1], feet[1:], tops[1:], feet[:-1], tops[1:], tops[:-1]], axis=1), color)
    return outline.graded({VALLEY: mix(color, DUSK[1], 0.6), height: color}).glowing()


def valley():
    def color(x, y, z, normal):
        return mix(LEAVES, NAVY, 0.35 + 0.15 * ripples(3 * x, z))

    land = terrain(np.arange(-40, 41, 4.0), np.arange(-112, -7, 4.0), lambda x, z: 0 * x, color)
    trees = scatter(np.random.default_rng(5).uniform((-32, -105), (32, -72), (150, 2)), lambda x, z: 0, 2)
    town = [(main_base, 4.9, -66, 1.2), (energy_tower, -5.4, -58, 1.6), (tank_factory, -4, -70, 1.2), (gas_well, 12, -60, 1.3), (energy_tower, -13, -64, 2)]
    troops = [(mecha, -3.2, -38), (mecha, 3.5, -42), (tank, 2, -37), (tank, -5.5, -40), (tank, 6, -40)]
    return join([land, trees, *(make().shape().scaled(size).turned(y=-20).at(x, 0, z) for make, x, z, size in town),
                 *(make().shape().turned(y=-10 * x).at(x, 0, z) for make, x, z in troops)]).at(y=VALLEY)


def deck():
    """Its top is at the height 0."""
    marks = patch(0.16, 0.07, YELLOW).at(0, 0.004, 0.98).around(24)
    return (cylinder(1.15, 0.12, IRON, 12, bevel=0.04).at(y=-0.12) + cylinder(0.8, 0.003, CARBON, 24) + marks
            + ring(0.84, 0.04, 0.006, ENERGY, 24).glowing() + cylinder(1.08, 0.04, ENERGY, 12).glowing().at(y=-0.16)
            + cylinder(1.5, 4, CARBON, 12, bevel=0.1, taper=0.85).at(y=-4.16))


def in_the_haze(shape):
    return shaded(shape, (0.8, 0.45, 0.4), eye=(0, 0, 0), fog=(mix(DUSK[2], DUSK[3], 0.25), 10, 135))


def backdrop():
    mountains = ridge(-140, 7, mix(DUSK[2], DUSK[1], 0.45), 1) + ridge(-125, 4, DUSK[2], 2) + ridge(-112, 1.2, mix(DUSK[2], DUSK[3], 0.4), 3)
    model = Model(sky() + mountains + in_the_haze(valley()))
    jets = join(aircraft().shape().turned(x=-10, y=50, z=35).at(x, y, z) for x, y, z in ((-3, 4.4, -50), (-5.2, 3.9, -62), (-4.8, 6.6, -66)))
    return model.node("Aircraft", in_the_haze(jets)).clip("idle", 6, lambda t: {"Aircraft": Pose(move=(0.25 * wave(t), 0.12 * wave(t, 0.3), 0))})


def stage():
    """The client puts the commander into its child Hero."""
    place = {"LocalPosition": [0, -1.05, -5], "LocalAngles": [0, -14, 0]}
    return {"layer": 11, "children": [
        {"name": "Backdrop", "layer": 11, "model": {"$asset": "Backdrop"}, "children": [
            {"name": name, "components": [{"$class": "MeshRenderer", "CastsShadows": False}]} for name in (ROOT, "Aircraft")]},
        {"name": "Deck", "layer": 11, "model": {"$asset": "Deck"}, "transform": place},
        {"name": "Hero", "layer": 11, "transform": place}]}


def files():
    bundle = "Android/loading_marshal.bd/"
    yield bundle + "Loading_Marshal.json", stage
    yield bundle + "Backdrop.glb", backdrop
    yield bundle + "Deck.glb", lambda: Model(deck())
