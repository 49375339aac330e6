"""The map of the campaign: the old road from the toll gate over the bridge to the harbour, and the chapters' signs.
Its camera looks towards +z; content/Android/3dui.bd names the same three places."""
import numpy as np

from kit.drawing import line, lit, path, placed, png
from kit.model import Model, ramp
from kit.palette import (ASPHALT, BUTTON_GO, BUTTON_STOP, CARBON, CONCRETE, ENERGY, FOE, GOLD, GRASS, IRON, LIGHT, MIST, MOSS, NIGHT,
                         ORANGE, ROCK, SAND, STEEL, WATER, WHITE, YELLOW, mix)
from kit.shapes import box, cylinder, join, patch, prism, rod, terrain
from interface import MARKS
from scenery.nature import ripples, scatter
from scenery.props import flag, tent
from units import UNITS

GATE, BRIDGE, HARBOUR = (-4, 0), (4, 13), (-3, 26)


def road_x(z):
    return -4 + 8 * ramp(z, 2, 10) - 7 * ramp(z, 16, 24) + 5 * ramp(-z, 3, 16)


def height(x, z):
    hills = ramp(abs(x - road_x(z)), 4, 17) * (3.2 + 3 * ripples(1.6 * x, 1.6 * z))
    river = 1 - ramp(abs(z - BRIDGE[1] - 1.6 * np.sin(0.25 * (x - BRIDGE[0]))), 0.7, 2.4 + 0.9 * hills)
    sea = ramp(z - 0.004 * x * x + 0.8 * np.sin(0.4 * (x + 3)), 27.5, 31 + hills)
    low = np.maximum(river, sea)
    return hills * (1 - low) - 1.5 * low


def color(x, y, z, normal):
    if y < -0.12:
        return SAND
    return ROCK if normal[1] < 0.78 or y > 4.6 else mix(GRASS, MOSS, 0.45 + 0.45 * ripples(2 * x, 2 * z))


def water():
    def depth(x, y, z, normal):
        return mix(mix(WATER, ENERGY, 0.35), mix(WATER, CARBON, 0.15), ramp(z, 28, 44) + 0.12 * ripples(4 * x, 4 * z))
    return terrain(np.arange(-60, 61, 2.5), np.arange(5, 90, 2.5), lambda x, z: 0 * x - 0.55, depth)


def road():
    def piece(z):
        heading = np.degrees(np.arctan2(road_x(z + 0.1) - road_x(z - 0.1), 0.2))
        return (patch(1.3, 1.1, ASPHALT).at(y=0.05) + patch(0.08, 0.22, YELLOW).at(y=0.08)).turned(y=heading).at(road_x(z), 0, z)
    return join(piece(z) for z in np.arange(-30, HARBOUR[1] + 1, 0.5))


def guard(kind, x, z):
    return UNITS[kind]().for_team(FOE).shape().scaled(0.8).turned(y=170).at(x, 0, z)


def toll_gate():
    booth = box(1, 1.1, 1.1, WHITE, 0.08) + box(1.04, 0.25, 1.14, ENERGY).glowing().at(y=0.6) + box(0.25, 1.9, 0.25, IRON)
    fence = box(2.2, 0.55, 0.3, CONCRETE, 0.06).at(3)
    return ((booth.at(1.35) + fence).mirrored() + box(4.2, 0.25, 1.5, FOE, 0.08).at(y=1.8) + rod((-0.8, 0.5, -0.6), (0.8, 0.5, -0.6), 0.06, YELLOW)
            + tent(FOE).scaled(1.3).at(3, 0, 1.6) + guard("Tank", -2.4, -1.7) + guard("Infantry", 1.5, -1.4) + guard("Infantry", 2.2, -1.6))


def bridge():
    pylon = box(0.3, 3.8, 0.3, FOE).at(0.9, -1.2, 1.3) + join(rod((0.9, 2.5, 1.3), (0.9, 0.1, z), 0.035, LIGHT, 4) for z in (0, 2.2, 3.1))
    half = pylon.mirrored() + box(1.9, 0.25, 0.25, FOE).at(0, 2.2, 1.3)
    return box(1.8, 0.3, 6.4, CONCRETE).at(y=-0.28) + half + half.turned(y=180) + guard("Mecha", 2, -3.4)


def harbour():
    quay = box(8, 1.2, 4, CONCRETE).at(0, -1.16, 1.6) + box(0.9, 1.2, 4, CONCRETE).at(-2.6, -1.16, 5.4)
    crane = box(0.35, 3, 0.35, YELLOW) + box(0.3, 0.3, 3.2, YELLOW).at(0, 2.8, 1) + box(0.6, 0.5, 0.7, IRON).at(0, 2.4, -0.3)
    boxes = join(box(1.2, 0.55, 0.6, paint).at(x, y, z) for paint, x, y, z in
                 ((FOE, 2.4, 0, 0.6), (ORANGE, 2.6, 0, 1.4), (STEEL, 2.5, 0.55, 1), (STEEL, 2.8, 0, 2.6)))
    ship = (prism([(-2.2, -0.7), (1.4, -0.7), (2.6, 0), (1.4, 0.7), (-2.2, 0.7)], 0.9, CARBON) + box(1, 1, 1, WHITE, 0.1).at(-1.4, 0.9)
            + cylinder(0.22, 0.6, FOE).at(-1.5, 1.9) + box(1.8, 0.5, 0.9, FOE).at(0.5, 0.9)).at(1.2, -0.7, 5)
    store = box(2, 1.1, 1.6, WHITE, 0.1) + box(2.2, 0.4, 1.8, FOE, taper=0.7).at(y=1.1)
    return quay + crane.turned(y=20).at(0.9, 0, 2.9) + boxes + ship + store.at(-2.4, 0, 1.2) + flag(2.4, FOE).at(-1, 0, 2.8)


def land():
    places = [(x, z) for x, z in np.random.default_rng(7).uniform((-30, -24), (30, 32), (1500, 2))
              if abs(x - road_x(z)) > 2.2 and -0.01 <= height(x, z) < 4.2 and ripples(2 * x + 5, 2 * z) > 0.1
              and all(np.hypot(x - a, z - b) > 5 for a, b in (GATE, HARBOUR))]
    sites = join(make().at(x, 0, z) for make, (x, z) in ((toll_gate, GATE), (bridge, BRIDGE), (harbour, HARBOUR)))
    trees = scatter([(x / 0.7, z / 0.7) for x, z in places], lambda x, z: height(0.7 * x, 0.7 * z) / 0.7, 1).scaled(0.7)
    return Model(terrain(np.arange(-42, 42, 1.0), np.arange(-34, 46, 1.0), height, color) + water() + road() + trees + sites)


def sign(paint, mark=""):
    shield = "M24 46 L17.5 38.5 A18 18 0 1 1 30.5 38.5Z"
    return (f'<path d="{shield}" fill="{GOLD}" stroke="{NIGHT}" stroke-width="1.2"/><circle cx="24" cy="21.7" r="15.8" fill="{NIGHT}"/>'
            + lit('circle cx="24" cy="21.7" r="14.6"', paint) + mark)


SIGNS = {"BG_G": sign(BUTTON_GO), "BG_R": sign(BUTTON_STOP), "BG_LOCK": sign(IRON, placed(MARKS["lock"].replace("#fff", MIST), 14, 11, 0.42)),
         "I": line("M24 7 V41 M18 7 H30 M18 41 H30", 5), "V": line("M13 7 L24 41 L35 7", 5), "X": line("M13 7 L35 41 M35 7 L13 41", 5)}
REMINDER = lit(path("M24 3 A21 21 0 1 0 24.1 3Z"), ORANGE, f'stroke="{NIGHT}" stroke-width="2"') + placed(MARKS["bag"], 10, 9, 0.58)


def files():
    yield "Android/3dui.bd/OldRoad.glb", land
    for name, drawing in SIGNS.items():
        yield f"Android/ui3_2atlas.bd/UI3_2Atlas.atlas/{name}.png", png, drawing, 256 if name.startswith("BG") else 96
    yield "Android/ui3_1atlas.bd/UI3_1Atlas.atlas/UI_icon_base_remind.png", png, REMINDER, 96
