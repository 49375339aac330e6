"""The two battlefields, and the wall of the second. A soldier is 10 high; the attacker marches towards +z.

The sun's shadows don't reach so far, so those of the scenery are painted on the ground."""
import dataclasses

import numpy as np

import city_buildings
from kit.model import Model, Pose, ramp
from kit.palette import (ASPHALT, CARBON, CONCRETE, EARTH, ENERGY, GRASS, IRON, LEAVES, MOSS, NAVY, ORANGE, ROCK, SAND, STEEL,
                         TEAM, WHITE, YELLOW, mix, rgb)
from kit.shapes import box, cylinder, join, lathe, panel, patch, profile, rock, rod, terrain, triangles
from kit.space import rotation
from scenery.nature import bush, fir, ripples
from scenery.props import banner, star, without_underside

SUNLIGHT = rotation(48, 50) @ (0, 0, 1)  # its direction, as in content/battle.parts
DUNE, CLAY = mix(SAND, ORANGE, 0.14), mix(EARTH, ORANGE, 0.45)
MEADOW = mix(GRASS, SAND, 0.22)
MIDDLE = -20  # the x of the wall's gate
ROAD, ROAD_WIDTH = mix(ASPHALT, CONCRETE, 0.4), 58


def painted(shape, color):
    return dataclasses.replace(shape, colors=np.broadcast_to(rgb(color), shape.colors.shape), glows=np.zeros(len(shape), bool))


def shaded(ground):
    return mix(ground, NAVY, 0.1) * 0.76


def shadow(shape, ground):
    """On level ground of that colour."""
    lit = shape.only((shape.normals() @ SUNLIGHT < 0) & (shape.points[..., 1].max(axis=1) > 1))
    points = lit.points - np.maximum(lit.points[..., 1:2], 0) / SUNLIGHT[1] * SUNLIGHT
    points[..., 1] = 0.7
    flat = dataclasses.replace(lit, points=points)
    return painted(flat.only(flat.normals()[:, 1] > 0.5), shaded(ground))


def grid():
    """Fine on the field, and coarse towards the horizon."""
    steps = np.linspace(-1, 1, 75)
    return 1500 * steps + 3000 * steps ** 5


def from_field(x, z):
    """How far a place is outside the level ground."""
    return np.hypot(np.maximum(abs(x) - 640, 0), np.maximum(abs(z) - 760, 0))


def waves(x, z, length):
    return ripples(20 * x / length, 20 * z / length)


def scattered(kinds, count, reach, is_free, height, ground, seed):
    """Those on level ground get shadows."""
    chance, things = np.random.default_rng(seed), []
    for x, z in chance.uniform(-reach, reach, (count, 2)):
        if is_free(x, z):
            thing = kinds[chance.integers(len(kinds))].scaled(chance.uniform(0.7, 1.3)).turned(y=chance.uniform(0, 360))
            thing = without_underside(thing.at(x, height(x, z) - 0.5, z))
            things += [thing, shadow(thing, ground)] if from_field(x, z) == 0 else [thing]
    return join(things)


def crater(ground):
    """It stays below the units' shadows. The rim slopes gently, as upright sides would be dark lines from afar."""
    return cylinder(18, 0.9, mix(ground, EARTH, 0.18), 9, taper=0.75) + cylinder(12, 1, mix(ground, EARTH, 0.45), 9, taper=0.9)


# ---------------------------------------------------------------- the desert

def dunes(x, z):
    away = from_field(x, z)
    return ramp(away, 0, 350) * (38 + 38 * waves(x + 0.5 * z, 0.5 * z, 420)) + ramp(away, 900, 3200) * (300 + 220 * waves(x, z, 1500))


def mesa(radius, height, seed):
    chance = np.random.default_rng(seed)
    levels = [(1.35, -0.1), (1, 0.3), (0.9, 0.62), (0.93, 0.66), (0.84, 0.96), (0.7, 1)]
    shape = lathe([(radius * r, height * y) for r, y in levels], CLAY, 7)
    x, y, z = shape.points.transpose(2, 0, 1)
    bulge = 1 + 0.18 * np.sin(3 * np.arctan2(x, z) + seed) + 0.06 * np.sin(9 * y / height + 5 * np.arctan2(x, z))
    shape = dataclasses.replace(shape, points=np.stack([x * bulge, y, z * bulge * chance.uniform(0.7, 1)], axis=2))
    return shape.graded({0: DUNE, 0.3 * height: CLAY, 0.63 * height: mix(CLAY, EARTH, 0.6), 0.7 * height: CLAY,
                         height: mix(CLAY, SAND, 0.55)}).turned(y=chance.uniform(0, 360))


def cactus():
    green = mix(LEAVES, MOSS, 0.6)
    arm = rod((0, 10, 0), (6, 11, 0), 1.7, green, 4) + rod((6, 10, 0), (6, 19, 0), 1.7, green, 4)
    return cylinder(2.5, 25, green, 5, bevel=1.2) + arm + arm.turned(y=170).scaled(0.8).at(y=-1)


def old_road():
    """It crosses the field aslant, and the sand has taken pieces of it."""
    chance = np.random.default_rng(3)
    slabs = [(patch(46, 62, mix(DUNE, ASPHALT, chance.uniform(0.2, 0.3))).at(y=0.3) + patch(2.5, 22, mix(DUNE, WHITE, 0.6)).at(y=0.5))
             .turned(y=chance.uniform(-2, 2)).at(chance.uniform(-2, 2), 0, 65 * i) for i in range(-12, 13) if chance.random() < 0.88]
    return join(slabs).turned(y=24)


def desert():
    def color(x, y, z, normal):
        return mix(mix(DUNE, SAND, 0.5 + 0.5 * waves(x, z, 330)), CLAY, 0.1 + 0.1 * waves(z, x, 150) + 0.5 * ramp(y, 120, 450))

    # The near ones are low, so that none stands between the camera and the armies.
    near = [(-520, 330, 85, 90), (-440, 560, 60, 80), (500, 470, 95, 100), (560, -120, 55, 75), (-560, -300, 70, 85)]
    far = [(-760, 1150, 210, 330), (-150, 1420, 260, 300), (520, 1250, 170, 380), (-1350, 620, 240, 360), (1250, 500, 260, 340),
           (1300, -600, 220, 300), (-1250, -700, 260, 380), (200, -1400, 280, 340), (-1300, 1800, 330, 480)]
    rocks = [without_underside(mesa(radius, height, i).at(x, dunes(x, z) * 0.5, z)) for i, (x, z, radius, height) in enumerate(near + far)]
    beside = scattered([cactus(), cactus(), rock(12, CLAY, 1), rock(20, mix(CLAY, SAND, 0.4), 2), painted(bush(), MOSS).scaled(14)],
                       520, 1200, lambda x, z: abs(x) > 350 or abs(z) > 430, dunes, DUNE, 1)
    between = scattered([crater(DUNE), rock(4, CLAY, 3), rock(3, ROCK, 4), painted(bush(), mix(MOSS, SAND, 0.5)).scaled(7)],
                        70, 420, lambda x, z: True, dunes, DUNE, 2)
    return Model(terrain(grid(), grid(), dunes, color) + old_road() + join(rocks) + shadow(join(rocks[:len(near)]), DUNE) + beside + between)


# ---------------------------------------------------------------- the plain

def hills(x, z):
    away = from_field(x, z)
    return ramp(away, 0, 420) * (60 + 55 * waves(x, z, 600)) + ramp(away, 500, 2600) * (520 + 380 * waves(x, z, 1100))


def town():
    places = [("hero_hall", -20, 640), ("laboratory", -250, 560), ("market", 200, 540), ("defence_centre", 420, 470),
              ("embassy", -470, 480), ("storehouse", -430, 690), ("alliance_centre", 400, 690), ("observation_tower", -170, 720),
              ("forge", 170, 720)]
    return without_underside(join(getattr(city_buildings, name)().shape().turned(y=180).scaled(36).at(x, 0, z) for name, x, z in places))


def rubble():
    """What is left when the wall has sunk; until then it lies within it."""
    chance = np.random.default_rng(5)
    stones = [rock(chance.uniform(6, 13), mix(CONCRETE, IRON, chance.uniform(0, 0.6)), i).at(x + MIDDLE, 0, chance.uniform(-12, 5))
              for i, x in enumerate(np.linspace(-620, 620, 64))]
    return without_underside(join(stones)) + patch(1280, 56, mix(CONCRETE, EARTH, 0.45)).at(MIDDLE, 0.4, 0)


def plain():
    def color(x, y, z, normal):
        grass = mix(MEADOW, MOSS, 0.3 + 0.3 * waves(x, z, 300) + 0.4 * ramp(y, 10, 150))
        trodden = mix(grass, mix(SAND, EARTH, 0.35), (1 - ramp(np.hypot(x / 2.6, z + 120), 60, 260)) * (0.55 + 0.2 * waves(z, x, 130)))
        return mix(mix(trodden, ROCK, ramp(y, 260, 420)), WHITE, ramp(y, 620, 760))

    road = (patch(ROAD_WIDTH, 80, ROAD).at(y=0.3) + patch(2.5, 30, mix(YELLOW, WHITE, 0.4)).at(y=0.5)).row(17, z=80).at(MIDDLE, 0, -80)
    trees = [fir().scaled(26), fir(mix(LEAVES, MOSS, 0.5)).scaled(22), fir().scaled(32)]
    woods = scattered(trees, 1500, 1500, lambda x, z: (abs(x - MIDDLE) > 400 and -760 < z < -130 or from_field(x, z) > 0)
                      and waves(x, z, 500) > 0.05, hills, MEADOW, 1)
    between = scattered([crater(MEADOW), rock(4, ROCK, 3), bush().scaled(9), bush().scaled(12)], 170, 620,
                        lambda x, z: abs(x - MIDDLE) > 50 and (z < -90 or 60 < z < 380), hills, MEADOW, 2)
    houses = town()
    return Model(terrain(grid(), grid(), hills, color) + road + woods + between + houses + shadow(houses, MEADOW) + rubble())


# ---------------------------------------------------------------- the wall
# It looks towards -z. WallController.cpp tells where the traps stand on it: on the towers, on the
# gatehouse, and at its foot.

def light(width, y, z):
    return panel(width, 4, ENERGY).glowing().turned(y=180).at(0, y, z)


def rampart(length, height=83):
    body = profile([(-34, 0), (28, 0), (22, height), (-22, height)], length, WHITE).graded({0: CONCRETE, 60: WHITE})
    merlons = box(15, 9, 7, TEAM, taper=0.85).row(round(length / 26), x=26).at(0, height, -19)
    buttresses = profile([(-46, 0), (-25, 0), (-22, 66), (-28, 66)], 9, STEEL).row(round(length / 52), x=52)
    return body + patch(length, 32, IRON).at(0, height + 0.2, 4) + merlons + buttresses + light(length, 72, -24.2)


def tower(height, radius=36):
    body = cylinder(radius + 8, height - 14, WHITE, taper=0.76).graded({0: CONCRETE, 60: WHITE}) + cylinder(radius + 10, 10, IRON)
    crown = lathe([(radius - 3, height - 22), (radius + 1, height - 12), (radius + 1, height)], TEAM)
    return body + crown + cylinder(radius - 4, 0.4, IRON).at(y=height) + light(14, height - 34, 0.5 - radius).around(8)


def gatehouse():
    pylon = (box(52, 83, 78, WHITE, 3, taper=0.92).graded({0: CONCRETE, 60: WHITE}) + box(55, 10, 81, IRON)
             + patch(40, 62, IRON).at(y=83.2) + box(10, 54, 3, TEAM).at(0, 18, -39.5)).at(55, 0, -20)
    lintel = box(64, 30, 56, STEEL).at(0, 62, -12) + box(66, 5, 58, TEAM).at(0, 92, -12) + star(11, WHITE).at(0, 77, -41)
    # As deep as the rubble that waits inside.
    doors = box(62, 62, 46, CARBON).at(z=-4) + box(62, 5, 48, YELLOW).row(3, y=18).at(0, 26, -4)
    return pylon.mirrored() + lintel + doors + banner(56, TEAM).turned(y=180).at(18, 97, 0).mirrored()


def sections():
    """By the x of their middle, from the gate."""
    yield 0, gatehouse()
    for side in 1, -1:
        emplacement = cylinder(19, 6, STEEL, 6).at(z=-54)
        for x, shape in ((95, tower(113, 30)), (146, rampart(104) + emplacement), (196, tower(90, 28)), (248, rampart(104)),
                         (292, tower(83, 26)), (340, rampart(104)), (385, tower(90, 28)), (436, rampart(104) + emplacement),
                         (488, tower(112)), (560, rampart(104)), (630, tower(100, 40))):
            yield side * x, shape


def cut(shape, x):
    """Divides the triangles that cross that x, each from the corner that is alone on its side."""
    pieces = []
    for triangle in shape.points:
        is_beyond = triangle[:, 0] > x
        if is_beyond.all() or not is_beyond.any():
            pieces.append(triangle)
            continue
        lone = np.argmax(is_beyond == (is_beyond.sum() == 1))
        a, b, c = np.roll(triangle, -lone, axis=0)
        ab, ac = (a + (end - a) * (x - a[0]) / (end[0] - a[0]) for end in (b, c))
        pieces += [(a, ab, ac), (ab, b, c), (ab, c, ac)]
    return triangles(pieces, shape.colors[0, 0])


def shadow_across_road(shape):
    darkness = cut(cut(shadow(shape, MEADOW), MIDDLE - ROAD_WIDTH / 2), MIDDLE + ROAD_WIDTH / 2)
    is_on_road = abs(darkness.points[..., 0].mean(axis=1) - MIDDLE) < ROAD_WIDTH / 2
    return darkness.only(~is_on_road) + painted(darkness.only(is_on_road), shaded(ROAD))


def wall():
    """Its sections lean over and sink, from the gate outwards."""
    parts, chance = list(sections()), np.random.default_rng(2)
    model = Model(skinned=True)
    for i, (x, shape) in enumerate(parts):
        model.node(f"Section{i}", without_underside(shape).at(MIDDLE + x), (MIDDLE + x, 0, 0))
    model.node("Shadow", shadow_across_road(model.shape()))
    leans = chance.uniform(-22, 22, (len(parts), 2))

    def collapse(t):
        fallen = [ramp(t, abs(x) / 2200, abs(x) / 2200 + 0.55) for x, _ in parts]
        return {"Shadow": Pose(move=(0, -3 * ramp(t, 0.2, 0.3), 0))} | {
            f"Section{i}": Pose(x=lean[0] * down, z=lean[1] * down, move=(0, -175 * down ** 2, 0))
            for i, (lean, down) in enumerate(zip(leans, fallen))}

    return model.clip("Idle", 1, lambda t: {}).clip("Die", 3, collapse, loops=False)


def files():
    yield "Android/desert_battle.bd/DesertGround.glb", desert
    yield "Android/plain_battle.bd/PlainGround.glb", plain
    yield "Android/plain_battle.bd/BattleWall.glb", wall
