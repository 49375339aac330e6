"""The classic battle's field, its trap and its icons of units, and the vehicles of the test ground."""
import numpy as np
from PIL import Image

from battle_units import trap
from kit.model import ROOT, Model, ramp
from kit.palette import CARBON, EARTH, ENERGY, FOE, GRASS, IRON, LAMP, LEAVES, MOSS, ORANGE, ROCK, SAND, STEEL, TEAM, WHITE, YELLOW, mix
from kit.shapes import box, cylinder, join, lathe, panel, profile, rock, rod, terrain
from portraits import SPECIALISTS, unit_icon
from scenery.nature import bush, fir, ripples
from scenery.props import without_underside
from units import UNITS, aircraft, tank

UNIT_ICONS = ({f"icon_unit_{kind.lower()}_{level}": (kind, level, None) for kind in UNITS for level in (1, 2, 3)}
              | {f"icon_unit_{name}": (kind, 1, mark) for name, (kind, mark) in SPECIALISTS.items()})
ICON_SIZE, ICON_STEP = 96, 100
ICONS = {name + side: (*looks, ICON_SIZE, team)
         for side, team in {"": TEAM, "_foe": FOE}.items() for name, looks in UNIT_ICONS.items()}


def icons():
    """In one row. As a folder of pictures, their names would be ambiguous for layouts: CommonAtlas has them, too."""
    sheet = Image.new("RGBA", (ICON_STEP * len(ICONS), ICON_SIZE))
    for i, looks in enumerate(ICONS.values()):
        sheet.paste(unit_icon(*looks), (ICON_STEP * i, 0))
    return sheet


# ---------------------------------------------------------------- the field

def from_clearing(x, z):
    """How far a place is outside the level ground."""
    return np.hypot(np.maximum(abs(x) - 23, 0), np.maximum(abs(z) - 56, 0))


def height(x, z):
    away = from_clearing(x, z)
    return ramp(away, 2, 24) * (3 + 2.5 * ripples(0.5 * x, 0.5 * z)) + ramp(away, 25, 100) * (14 + 9 * ripples(0.2 * z, 0.2 * x))


def clearing():
    """A trodden strip between wooded slopes. Its node Land needs to cast no shadow."""
    def color(x, y, z, normal):
        grass = mix(mix(GRASS, SAND, 0.15), MOSS, 0.35 + 0.3 * ripples(0.7 * x, 0.7 * z) + 0.3 * ramp(y, 1, 8))
        trodden = 1 - ramp(np.hypot(x + 3 * ripples(0.4 * z, 0 * x), z / 2.6), 5, 22)
        return mix(grass, mix(SAND, EARTH, 0.25), trodden * (0.7 + 0.12 * ripples(1.5 * z, 1.5 * x)))

    steps = np.linspace(-1, 1, 61)
    grid = 80 * steps + 140 * steps ** 5
    chance, things = np.random.default_rng(4), []
    for x, z in chance.uniform((-70, -80), (70, 120), (1300, 2)):
        if from_clearing(x, z) > 1 and ripples(0.6 * x, 0.6 * z) > chance.uniform(-0.6, 0.3):
            thing = fir(mix(LEAVES, MOSS, chance.uniform(0, 0.6))).scaled(chance.uniform(2, 3.2))
        elif abs(x) > 17 and chance.random() < 0.25:
            thing = bush().scaled(chance.uniform(1.2, 2)) if chance.random() < 0.6 else rock(0.9, ROCK, len(things))
        else:
            continue
        things.append(thing.turned(y=chance.uniform(0, 360)).at(x, height(x, z) - 0.2, z))
    return Model(without_underside(join(things))).node("Land", terrain(grid, grid, height, color))


def crag():
    """It fills 8 by 4."""
    return Model(join(rock(size, mix(ROCK, EARTH, 0.1 * i), i).scaled(1, 1.5, 1).at(x, 0, z)
                      for i, (size, x, z) in enumerate([(2.3, -0.6, 0), (1.8, 2.2, 0.2), (1.4, -2.8, -0.4), (1, 1, -1.3)])))


# ---------------------------------------------------------------- vehicles, whose nodes code turns

def rigid(model):
    model.clips, model.settings, model.skinned = {}, {}, False
    return model


def launcher():
    model = rigid(tank())
    tubes = box(0.8, 0.42, 1, TEAM) + panel(0.16, 0.14, ORANGE).row(3, x=0.24).row(2, y=0.2).at(0, 0.21, 0.505)
    tubes += box(0.84, 0.45, 0.1, WHITE).row(2, z=0.56) + box(0.05, 0.435, 1, CARBON).row(2, x=0.26)
    return Model(model.nodes[ROOT].shape).node("Turret", tubes.turned(x=-20).at(0, 0.72, -0.1) + cylinder(0.22, 0.3, IRON).at(y=0.5),
                                                 (0, 0.5, 0))


def buggy():
    body = profile([(-0.8, 0.22), (0.85, 0.22), (0.8, 0.42), (0.2, 0.62), (-0.75, 0.62)], 0.72, WHITE)
    model = Model(body + box(0.5, 0.04, 0.42, TEAM).turned(x=18).at(0, 0.51, 0.52)
                  + box(0.1, 0.07, 0.06, LAMP).glowing().at(0.22, 0.3, 0.83).mirrored())
    wheel = rod((-0.1, 0, 0), (0.1, 0, 0), 0.26, CARBON) + box(0.24, 0.08, 0.3, STEEL).at(y=-0.04)
    model.pair("Steer", pivot=(0.48, 0.26, 0.52), shape=box(0.1, 0.1, 0.1, IRON).at(0.38, 0.21, 0.52))
    model.pair("Front", wheel.at(0.48, 0.26, 0.52), (0.48, 0.26, 0.52), "Steer")
    return model.pair("Back", wheel.at(0.48, 0.26, -0.52), (0.48, 0.26, -0.52))


def machine_gun():
    return Model(box(0.36, 0.26, 0.5, TEAM, taper=0.8) + rod((0, 0.14, 0.2), (0, 0.14, 0.8), 0.035, CARBON, 4).row(2, x=0.14))


def missile():
    body = lathe([(0.12, -0.4), (0.12, 0.2), (0, 0.5)], WHITE, 6) + box(0.5, 0.2, 0.03, ORANGE).at(y=-0.4).around(4)
    return Model(body.turned(x=90))


def silo():
    return Model(cylinder(0.6, 0.3, IRON, 6) + cylinder(0.42, 0.9, STEEL, 6) + cylinder(0.3, 0.02, CARBON, 6).at(y=0.9)
                 + cylinder(0.44, 0.12, YELLOW, 6).at(y=0.65))


def beacon():
    return Model(cylinder(0.5, 0.2, IRON, 6) + cylinder(0.14, 1.4, FOE, 6) + box(0.4, 0.4, 0.4, ENERGY).glowing().at(y=1.4))


VEHICLES = {"LaserTank": lambda: rigid(tank()), "EnemyTank": lambda: rigid(tank().for_team(FOE)), "MissileTank": launcher,
            "Drone": lambda: rigid(aircraft()), "Buggy": buggy, "MachineGun": machine_gun, "Missile": missile, "Silo": silo,
            "Beacon": beacon}


def files():
    yield "Android/ui_battle.bd/UI_Battle.png", icons
    yield "Android/ui_battle.bd/UI_Battle.png.json", dict, {
        "sprites": [{"name": name, "area": [ICON_STEP * i, 0, ICON_SIZE, ICON_SIZE]} for i, name in enumerate(ICONS)]}
    yield "Android/pt_art_character_arms.bd/TrapModel.glb", trap
    for scene in "battle_scene_02", "fighttest", "battlescenes":
        yield f"Android/{scene}.bd/Clearing.glb", clearing
    yield "Android/battle_scene_02.bd/Crag.glb", crag
    for name, make in VEHICLES.items():
        yield f"Android/battlescenes.bd/{name}Model.glb", make
