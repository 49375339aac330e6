"""The small base of the opening film: its land, and where its buildings and units stand. Its gate looks to +z."""
import numpy as np

from kit.model import ramp
from kit.palette import ASPHALT, CONCRETE, ENERGY, GRASS, IRON, MOSS, ROCK, SAND, TEAM, WATER, WHITE, YELLOW, mix
from kit.shapes import box, cylinder, join, patch, terrain
from scenery.buildings import BUILDINGS
from scenery.nature import ripples, scatter
from units import UNITS

HALF_WIDTH, HALF_LENGTH = 7.5, 11
PLACES = [("MainBase", 0, -7), ("EnergyTower", -5.2, -8.6), ("EnergyTower", 5.2, -8.6), ("TankFactory", 4, -0.4),
          ("InfantryCamp", -4, -0.4), ("Airfield", -4, 5.6), ("MetalMine", 4.8, 4.9), ("GasWell", 4.8, 8.4)]
TROOPS = [("Tank", 0, 3, 0), ("Tank", 0, 13, 0), ("Mecha", -2.6, 12.8, 0), ("Mecha", 2.6, 12.8, 0), ("Aircraft", -3.65, 5.95, 30),
          *(("Infantry", x, 9.2, 0) for x in (-2.6, -3.5, -4.4, -5.3))]


def outside(x, z):
    """How far a place is from the walls and from the road that leaves them."""
    from_walls = np.hypot(np.maximum(abs(x) - HALF_WIDTH, 0), np.maximum(abs(z) - HALF_LENGTH, 0))
    return np.minimum(from_walls, np.where(z > 0, np.maximum(abs(x) - 2.5, 0), np.inf))


def height(x, z):
    hills = ramp(outside(x, z), 2.5, 14) * (2 + 2.2 * ripples(x, z)) + ramp(-z, 20, 44) * (7 + 5 * ripples(2 * x, 2 * z))
    return hills - 4.5 * (1 - ramp(np.hypot(x - 7, (z + 19) * 1.5), 1.5, 8))


def land_color(x, y, z, normal):
    if normal[1] < 0.8 and y > 2:
        return ROCK
    return mix(GRASS, MOSS, 0.45 + 0.45 * ripples(1.7 * x, 1.7 * z))


def land():
    lake = terrain(np.arange(-2, 17, 1.5), np.arange(-26, -12, 1.5), lambda x, z: 0 * x - 0.6,
                   lambda x, y, z, normal: mix(mix(WATER, ENERGY, 0.45), WATER, ramp(-height(x, z), 0.4, 3)))
    return terrain(np.arange(-50, 49, 2.0), np.arange(-52, 33, 2.0), height, land_color) + lake


def road(length):
    return (patch(1.9, 1, ASPHALT).at(y=0.04) + patch(0.1, 0.5, YELLOW).at(y=0.06)).row(length, z=1)


def paving():
    yard = patch(2 * HALF_WIDTH, 2 * HALF_LENGTH, mix(SAND, CONCRETE, 0.45)).at(y=0.02)
    return yard + road(36).at(z=14) + patch(13, 1.3, ASPHALT).at(0, 0.035, 2.5)


def walls():
    def wall(length):
        return box(0.45, 0.7, length, WHITE, 0.08) + box(0.66, 0.82, 0.34, IRON, taper=0.8).row(round(length / 2.2), z=2)

    post = (cylinder(0.62, 1.2, WHITE, taper=0.8) + cylinder(0.46, 0.16, ENERGY).glowing().at(y=1.2)
            + cylinder(0.62, 0.2, TEAM, bevel=0.14).at(y=1.36))
    posts = join(post.at(x, 0, z) for x, z in ((HALF_WIDTH, HALF_LENGTH), (HALF_WIDTH, -HALF_LENGTH), (1.7, HALF_LENGTH)))
    side = wall(2 * HALF_LENGTH).at(HALF_WIDTH) + wall(HALF_WIDTH - 1.7).turned(y=90).at((HALF_WIDTH + 1.7) / 2, 0, HALF_LENGTH)
    return (side + posts).mirrored() + wall(2 * HALF_WIDTH).turned(y=90).at(z=-HALF_LENGTH)


def woods():
    places = np.random.default_rng(3).uniform(-34, 30, (1100, 2))
    return scatter([(x, z) for x, z in places
                    if outside(x, z) > 1.4 and -0.2 < height(x, z) < 6 and ripples(1.4 * x + 9, 1.4 * z) > 0], height, 1)


def things():
    """Every building and unit, each as its model, its clip for standing about, and x, z and its heading."""
    return ([(BUILDINGS[name](), "Building_Idle", x, z, 0) for name, x, z in PLACES]
            + [(UNITS[name](), "idle", x, z, heading) for name, x, z, heading in TROOPS])
