"""What stands in the city besides its buildings."""
import numpy as np

from kit.model import Model, Pose, pulse, wave
from kit.palette import CARBON, EARTH, FIRE, GOLD, IRON, LAMP, LIGHT, MOSS, ORANGE, ROCK, SAND, STEEL, TEAM, WHITE, YELLOW, mix
from kit.shapes import ball, box, cylinder, dome, join, panel, patch, profile, rock, rod
from scenery.buildings import crate, hazard_stripe
from scenery.nature import bush, fir
from scenery.props import star, without_underside
from units import infantry


def statue():
    soldier = infantry().shape("attack", 0).scaled(2)
    return Model(soldier.graded({0: mix(GOLD, EARTH, 0.5), 2: YELLOW}))


def pedestal():
    return Model(box(1.85, 0.2, 1.85, STEEL, 0.06) + box(1.3, 0.55, 1.3, WHITE, 0.06, taper=0.9).at(y=0.2)
                 + box(1.35, 0.1, 1.35, TEAM).at(y=0.75) + panel(0.6, 0.24, GOLD).turned(x=-7).at(0, 0.48, 0.63))


def plot():
    """10 by 10 tiles of thicket around a ruin."""
    chance = np.random.default_rng(5)
    places = [(x, z) for x in np.linspace(-3.9, 3.9, 5) for z in np.linspace(-3.9, 3.9, 5) if np.hypot(x - 1.5, z - 1.5) > 2.3]
    trees = join((fir(), fir(MOSS), fir(), bush())[i % 4].scaled(chance.uniform(1, 1.5))
                 .turned(y=chance.uniform(0, 360)).at(x + chance.uniform(-0.4, 0.4), 0, z + chance.uniform(-0.4, 0.4))
                 for i, (x, z) in enumerate(places))
    ruin = (profile([(-1, 0), (1, 0), (1, 0.5), (0.2, 0.8), (-0.4, 1.5), (-1, 1.6)], 0.3, STEEL).at(-0.9)
            + profile([(-1, 0), (1.2, 0), (0.8, 0.6), (-1, 1.3)], 0.3, STEEL).turned(y=90).at(z=-1) + rock(0.6, ROCK, 1).at(0.5, 0, 0.6)
            + rock(0.4, ROCK, 2).at(-0.2, 0, 1.3))
    fence = (box(0.14, 0.55, 0.14, WHITE).row(3, x=3.2).at(-1.6, 0, 0) + box(9.6, 0.1, 0.05, ORANGE).at(y=0.36)).at(z=4.8).around(4)
    return Model(without_underside(ruin.at(1.5, 0, 1.5) + fence)).node("Trees", without_underside(trees))


def supply_drop():
    """2 by 2 tiles."""
    pod = (cylinder(0.5, 0.9, WHITE, taper=0.8) + cylinder(0.52, 0.2, ORANGE).at(y=0.25) + dome(0.4, ORANGE).at(y=0.9)
           + profile([(0.3, 0), (0.8, 0), (0.35, 0.7)], 0.08, IRON).around(4)).turned(x=8, z=10)
    model = Model(cylinder(0.95, 0.06, EARTH, taper=0.9) + pod + crate(YELLOW).turned(y=30).at(0.55, 0.05, 0.6))
    model.node("Lamp", ball(0.13, FIRE, 5).glowing().at(-0.24, 1.38, 0.19), (-0.24, 1.38, 0.19))
    return model.clip("IDLE_1", 1, lambda t: {"Lamp": Pose(scale=1 + 0.4 * wave(t))})


def construction_site():
    """Around 4 by 4 tiles, and open in the middle for what is being built."""
    side = (box(0.08, 1.6, 0.08, ORANGE).row(2, x=1.8).at(-0.9) + box(3.6, 0.06, 0.24, SAND).row(2, y=0.7).at(y=1.1)
            + rod((-1.8, 0, 0), (0, 1.45, 0), 0.035, ORANGE, 4) + hazard_stripe(3.3).at(y=0.12)).at(z=1.8)
    model = Model(side.around(4) + box(0.24, 3.4, 0.24, YELLOW).at(-1.8, 0, -1.8))
    jib = (box(0.18, 0.16, 3.4, YELLOW).at(0, 0.3, 0.9) + box(0.42, 0.36, 0.5, WHITE) + box(0.36, 0.36, 0.4, IRON).at(0, 0.05, -0.7)
           + box(0.04, 0.8, 0.04, CARBON).at(0, -0.5, 2.3) + box(1, 0.14, 0.18, STEEL).at(0, -0.64, 2.3))
    model.node("Crane", jib.turned(y=45).at(-1.8, 3.4, -1.8), (-1.8, 3.4, -1.8))
    return model.clip("Building_Work", 5, lambda t: {"Crane": Pose(y=35 * wave(t))})


def alliance_box():
    """2 by 2 tiles."""
    model = Model(box(1.3, 0.6, 0.9, TEAM, 0.05) + box(0.16, 0.61, 0.94, GOLD).row(2, x=0.9) + patch(1.1, 0.7, LAMP).glowing().at(y=0.615)
                  + star(0.2, LIGHT).at(0, 0.32, 0.46))
    arch = [(-0.47, 0), (0.47, 0), (0.3, 0.28), (-0.3, 0.28)]
    model.node("Lid", (profile(arch, 1.34, TEAM) + profile(arch, 0.17, GOLD).scaled(1, 1.08, 1.05).row(2, x=0.9)).at(y=0.62),
               (0, 0.62, -0.47))
    return model.clip("IDLE_1", 2.5, lambda t: {"Lid": Pose(x=-22 * pulse(min(2 * t, 1), 0.4, 0.3))})


def files():
    yield "Android/pt_art_city.bd/SoldierStatue.glb", statue
    yield "Android/pt_art_city.bd/Plot.glb", plot
    yield "Android/pt_art_city.bd/SupplyDrop.glb", supply_drop
    yield "Android/pt_model.bd/Pedestal.glb", pedestal
    yield "Android/pt_model.bd/AllianceBox.glb", alliance_box
    yield "Android/pt_gfx.bd/ConstructionSite.glb", construction_site
