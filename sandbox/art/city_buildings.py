"""Every building that a player can have in his city. Those that move have the clips Building_Idle and Building_Work."""
import numpy as np

from kit.model import ROOT, Model, Pose, pulse, wave
from kit.palette import (ASPHALT, CARBON, CONCRETE, EARTH, ENERGY, FIRE, GOLD, GRASS, GREEN, IRON, LAMP, LEAVES, LIGHT, ORANGE, PLUM, RED,
                         ROCK, SAND, SKY, STEEL, TEAM, WATER, WHITE, YELLOW, mix)
from kit.shapes import ball, box, cone, cylinder, dome, join, lathe, panel, patch, profile, ring, rock, rod
from scenery.buildings import (FLOOR, airfield, building, crate, dish, energy_tower, gas_well, gate, hazard_stripe, infantry_camp, main_base,
                               mast, metal_mine, tank_factory, windows)
from scenery.props import GEM, banner, crystals, flag, gilded, star
from units import mecha, tank

IDLE, WORK = "Building_Idle", "Building_Work"


def attach(model, name, shape, x, y, z, parent=ROOT):
    """Adds a part that is built about its pivot. The place counts from the top of the slab."""
    return model.node(name, shape.at(x, y + FLOOR, z), (x, y + FLOOR, z), parent)


def at_rest(t):
    return {}


def working(model, seconds, poses):
    """It stands still unless it works."""
    return model.clip(IDLE, 1, at_rest).clip(WORK, seconds, poses)


def always(model, seconds, poses):
    return model.clip(IDLE, seconds, poses).clip(WORK, seconds, poses)


def tireless(make):
    """The same building, which works as it idles."""
    model = make()
    return always(model, *model.clips[IDLE])


def with_beacon(make, x, y, z):
    """The same building with a warning light, which comes out and turns while it works."""
    model = make()
    seconds, idle = model.clips.get(IDLE, (1, at_rest))
    attach(model, "Socket", cylinder(0.2, 0.2, CARBON, 6), x, y, z)
    attach(model, "Beacon", rod((0, 0, 0), (0, 0, 0.17), 0.03, FIRE, 4, taper=3).around(2).glowing(), x, y + 0.1, z)
    return model.clip(IDLE, seconds, idle).clip(
        WORK, seconds, lambda t: idle(t) | {"Beacon": Pose(y=360 * seconds * t, move=(0, 0.3, 0), scale=2.2)})


def cross(size, color):
    return patch(size, size / 3, color) + patch(size / 3, size, color)


def shrub():
    return cone(0.22, 0.7, LEAVES, 5)


def steps(width, count):
    return join(box(width, 0.1, 0.2 * (count - i), STEEL).at(0, 0.1 * i, 0.1 * (count - i)) for i in range(count))


def mecha_works():
    pylon = profile([(-0.6, 0), (0.6, 0), (0.25, 2.7), (-0.35, 2.7)], 0.45, WHITE) + box(0.5, 0.3, 0.9, TEAM).at(y=1.2)
    gantry = pylon.at(1.3).mirrored() + box(3.3, 0.36, 0.75, TEAM, 0.08).at(0, 2.7, -0.05) + windows(6).at(0, 2.85, 0.33)
    shop = box(2.9, 1.3, 0.9, STEEL, 0.08).at(z=-1.35) + patch(2, 2.5, ASPHALT).at(0, 0.01, 0.45) + hazard_stripe(2).at(0, 0.01, 1.6)
    model = building(4, gantry + shop + mecha().shape().scaled(1.15).at(z=0.1) + crate(ORANGE).at(1.45, 0, 1.3))
    hoist = (box(0.5, 0.16, 0.5, ORANGE).at(y=-0.16) + box(0.08, 0.5, 0.08, CARBON).at(y=-0.6)
             + cone(0.1, -0.2, LAMP, 4).glowing().at(y=-0.6))
    return working(attach(model, "Hoist", hoist, 0, 2.7, 0.1), 3, lambda t: {"Hoist": Pose(move=(0.75 * wave(t), 0, 0))})


def repair_station():
    ward = (box(3.3, 1.1, 1.3, WHITE, 0.1) + box(3.1, 0.12, 1.1, TEAM).at(y=1.1) + windows(8).at(0, 0.7, 0.655)
            + box(1.3, 0.6, 1.36, WHITE, 0.08).at(y=1.1) + cross(0.95, GREEN).glowing().at(y=1.71)).at(z=-1.1)
    bay = cylinder(1.1, 0.14, IRON) + ring(0.98, 0.08, 0.01, GREEN).at(y=0.14) + tank().shape().scaled(0.85).turned(y=-25).at(y=0.14)
    model = building(4, ward + bay.at(-0.3, 0, 0.7) + cylinder(0.3, 0.4, IRON, 6).at(1.35, 0, 0.6))
    arm = (rod((0, 0, 0), (0.1, 1.1, 0), 0.13, ORANGE, 4) + rod((0.2, 1.1, 0), (-1.05, 1.25, 0), 0.1, ORANGE, 4)
           + rod((-1, 1.25, 0), (-1.15, 0.8, 0), 0.07, CARBON, 4) + ball(0.09, ENERGY, 4).glowing().at(-1.16, 0.74))
    attach(model, "Arm", arm, 1.35, 0.4, 0.6)
    working(model, 2, lambda t: {"Arm": Pose(y=25 * wave(t), z=6 * wave(3 * t))})
    return model.clip("Building_Cure", *model.clips[WORK]).clip("Building_Ready", 2, lambda t: {"Arm": Pose(z=-25 + 5 * wave(t))})


def laboratory():
    hall = (cylinder(1.5, 0.8, WHITE, 10, taper=0.92) + cylinder(1.44, 0.14, TEAM, 10).at(y=0.8)
            + dome(1.2, SKY, 10).scaled(1, 0.75, 1).at(y=0.94).graded({0.9: TEAM, 1.8: ENERGY})
            + windows(2, 0.3).turned(x=-8).at(0, 0.5, 1.37).around(10) + cylinder(0.3, 0.3, WHITE, 6, taper=0.5).at(y=1.75))
    flask = cylinder(0.22, 0.9, STEEL, 6) + cylinder(0.24, 0.3, PLUM, 6).glowing().at(y=0.4)
    model = building(4, hall + box(1, 0.7, 0.6, WHITE, 0.08).at(z=1.45) + gate(0.5, 0.45).at(z=1.7) + flask.row(2, z=2.9).at(1.5))
    orbit = ring(0.8, 0.08, 0.08, WHITE, 10).at(y=-0.04).turned(x=62)
    attach(model, "Atom", orbit.around(3) + ball(0.26, ENERGY, 6).glowing(), 0, 2.8, 0)
    return model.clip(IDLE, 8, lambda t: {"Atom": Pose(y=120 * t)}).clip(
        WORK, 1.5, lambda t: {"Atom": Pose(y=360 * t, scale=1 + 0.08 * wave(t))})


def alliance_centre():
    tower = (box(0.95, 2.7, 1.3, WHITE, 0.08, taper=0.8) + box(0.8, 0.2, 1.08, TEAM, 0.06).at(y=2.7)
             + windows(2, 0.3).row(4, y=0.42).turned(x=-2.8).at(0, 1.55, 0.59))
    bridge = box(1.4, 0.5, 0.7, STEEL).at(y=1.8) + panel(1.1, 0.2, ENERGY).glowing().at(0, 2.05, 0.355)
    lobby = box(3.3, 0.6, 1.9, WHITE, 0.08) + box(1.2, 0.1, 1.7, TEAM).at(y=0.6) + gate(0.8, 0.42).at(z=0.9)
    flags = join(flag(1.3, color).at(x, 0, 1.45) for x, color in ((-1.4, GREEN), (-0.8, YELLOW), (0.8, RED), (1.4, TEAM)))
    model = building(4, (tower.at(1.05).mirrored() + bridge + lobby).at(z=-0.6) + flags + patch(0.9, 1.4, ASPHALT).at(0, 0.01, 1.1))
    return working(attach(model, "Emblem", star(0.5, GOLD), 0, 2.85, -0.6), 3, lambda t: {"Emblem": Pose(y=360 * t)})


def market():
    def stall(color):
        roof = join(profile([(-0.5, 0.85), (0.55, 0.62), (0.55, 0.72), (-0.5, 1.05)], 0.24, (color, LIGHT)[i % 2]).at(0.24 * (i - 2))
                    for i in range(5))
        return (roof + box(1.05, 0.32, 0.7, EARTH) + box(1.05, 0.9, 0.1, WHITE).at(z=-0.42)
                + box(0.22, 0.14, 0.3, color).row(3, x=0.32).at(0, 0.32, 0.2))

    def container(color):
        return box(1.4, 0.55, 0.62, color) + panel(0.06, 0.45, mix(color, CARBON, 0.4)).row(5, x=0.25).at(0, 0.27, 0.315)

    goods = container(TEAM).at(0.85, 0, -1.35) + container(YELLOW).at(0.85, 0, -0.65) + container(RED).at(0.8, 0.55, -1.3)
    model = building(4, stall(RED).at(-1, 0, 1.05) + stall(GREEN).at(0.85, 0, 1.05) + goods
                     + box(0.9, 0.7, 0.9, WHITE, 0.08).at(-1.1, 0, -1.1)
                     + box(0.26, 1.7, 0.26, ORANGE).at(-1.1, 0.7, -1.1))
    jib = (box(2.6, 0.16, 0.2, ORANGE).at(0.7, 0.2) + box(0.5, 0.42, 0.45, WHITE, 0.06) + box(0.3, 0.35, 0.35, IRON).at(-0.55, -0.05)
           + box(0.04, 0.55, 0.04, CARBON).at(1.8, -0.35) + crate(GOLD).at(1.8, -0.68))
    return working(attach(model, "Crane", jib, -1.1, 2.35, -1.1), 6, lambda t: {"Crane": Pose(y=80 * pulse(t, 0.4, 0.4))})


def storehouse():
    silo = (cylinder(0.58, 1.7, WHITE, 10) + cylinder(0.6, 0.12, IRON, 10).row(2, y=0.7).at(y=0.75)
            + lathe([(0.63, 1.7), (0.16, 2.1), (0.16, 2.2)], TEAM, 10))
    shed = profile([(-0.55, 0), (0.5, 0), (0.5, 0.7), (-0.55, 0.95)], 1.5, STEEL) + gate(0.8, 0.5).at(z=0.45)
    return building(3, silo.row(2, x=1.3).at(z=-0.65) + box(1.3, 0.08, 0.22, ORANGE).at(0, 2.15, -0.65) + shed.at(-0.45, 0, 0.6)
                    + crate(ORANGE).row(2, z=0.46).at(0.9, 0, 0.75) + crate(YELLOW).turned(y=20).at(0.9, 0.34, 0.72))


def fountain():
    basin = ring(0.85, 0.14, 0.25, WHITE) + cylinder(0.75, 0.17, WATER)
    bowl = lathe([(0.25, 0.1), (0.1, 0.3), (0.1, 0.55), (0.45, 0.72)], WHITE) + cylinder(0.38, 0.01, WATER).at(y=0.72)
    jets = (rod((0, 0.5, 0), (0, 0.42, 0.25), 0.03, ENERGY, 3) + rod((0, 0.42, 0.25), (0, 0, 0.36), 0.035, ENERGY, 3)).around(5)
    model = attach(building(2, basin + bowl), "Water", (jets + cylinder(0.05, 0.58, ENERGY, 4)).glowing(), 0, 0.72, 0)
    return always(model, 2, lambda t: {"Water": Pose(y=72 * t, scale=1 + 0.1 * wave(2 * t))})


def hero_hall():
    floor = box(3.2, 0.3, 2.8, STEEL).at(z=-0.3) + steps(1.6, 3).at(z=1.1) + patch(0.6, 0.6, RED).at(0, 0.31, 0.8)
    columns = (cylinder(0.15, 1.3, WHITE, 6).row(4, x=0.8).at(0, 0.3, 0.8)
               + cylinder(0.15, 1.3, WHITE, 6).row(2, z=0.9).at(1.25, 0.3, -0.6).mirrored())
    gable = [(-1.6, 0), (1.6, 0), (0, 0.75)]
    roof = (box(3.05, 0.2, 2.7, WHITE) + profile(gable, 2.6, TEAM).turned(y=90).at(y=0.2)
            + profile(gable, 2.66, GOLD).turned(y=90).scaled(0.6, 0.6, 1).at(y=0.27)).at(0, 1.6, -0.3)
    hall = box(2, 1.3, 1.7, WHITE).at(0, 0.3, -0.6) + panel(0.7, 1, LAMP).glowing().at(0, 0.8, 0.26)
    brazier = (cylinder(0.12, 0.45, IRON, 6, taper=1.8) + cone(0.15, 0.4, FIRE, 5).glowing().at(y=0.45)).at(1.3, 0, 1.5).mirrored()
    model = attach(building(4, floor + columns + roof + hall + brazier), "Star", star(0.55, YELLOW).glowing(), 0, 3.15, -0.3)
    return always(model, 5, lambda t: {"Star": Pose(y=360 * t, move=(0, 0.06 * wave(2 * t), 0))})


def defence_centre():
    bunker = (cylinder(1.75, 0.75, STEEL, 6, taper=0.75) + cylinder(1.25, 0.14, WHITE, 6).at(y=0.75)
              + windows(3, 0.3).turned(x=-27).at(0, 0.45, 1.3).around(6))
    trap = rod((0, 0, -0.22), (0, 0.42, 0.22), 0.05, ORANGE, 4).around(3).at(1.5, 0, 1.5).around(4)
    model = building(4, bunker + trap)
    attach(model, "Turret", cylinder(0.9, 0.7, TEAM, bevel=0.2, taper=0.85) + mast(0.6).at(0.35, 0.7, -0.3), 0, 0.89, 0)
    barrel = (rod((0, 0, 0.3), (0, 0, 0.9), 0.19, WHITE) + rod((0, 0, 0.9), (0, 0, 1.8), 0.1, IRON)
              + rod((0, 0, 1.7), (0, 0, 1.95), 0.15, CARBON))
    attach(model, "Guns", barrel.row(2, x=0.5).turned(x=-25), 0, 1.15, 0, "Turret")
    return working(model, 5, lambda t: {"Turret": Pose(y=55 * wave(t)), "Guns": Pose(x=-10 * wave(2 * t))})


def embassy():
    wings = box(3.3, 0.85, 1.2, WHITE, 0.06) + box(3.2, 0.25, 1.1, TEAM, taper=0.85).at(y=0.85) + windows(2).at(1.2, 0.5, 0.605).mirrored()
    rotunda = (cylinder(0.85, 1.5, WHITE) + panel(0.22, 0.3, ENERGY).glowing().at(0, 1.2, 0.79).around(8)
               + cylinder(0.95, 0.1, GOLD).at(y=1.5)
               + lathe([(0.7, 1.6), (0.85, 1.95), (0.6, 2.35), (0.12, 2.7), (0, 3.2)], GREEN) + gate(0.4, 0.55).at(z=0.78))
    garden = (box(1.15, 0.06, 1.3, GRASS) + shrub().row(2, z=0.6).at(0.25) + flag(1.4, TEAM).at(-0.45, 0, 0.4)).at(1.1, 0, 1.05)
    return building(4, wings.at(z=-0.9) + rotunda.at(z=-0.6) + garden.mirrored() + patch(0.6, 1.6, RED).at(0, 0.01, 1.05))


def emergency_centre():
    garage = (box(1.7, 0.95, 1.5, WHITE, 0.08) + box(1.6, 0.1, 1.4, ORANGE).at(y=0.95) + cross(0.9, WHITE).at(y=1.06)
              + gate(1, 0.6).at(z=0.72)).at(0.4, 0, -0.55)
    tower = (box(0.7, 2, 0.8, WHITE, 0.06) + box(0.76, 0.14, 0.86, TEAM).at(y=2)
             + cross(0.5, GREEN).turned(x=90).at(0, 1.55, 0.405)).at(-0.9, 0, -0.8)
    van = (profile([(-0.45, 0.08), (0.5, 0.08), (0.5, 0.28), (0.3, 0.5), (-0.45, 0.5)], 0.44, WHITE)
           + box(0.46, 0.08, 0.96, ORANGE).at(0, 0.18, 0.02)
           + cross(0.3, GREEN).at(0, 0.51, -0.1) + rod((-0.25, 0.1, 0), (0.25, 0.1, 0), 0.1, CARBON).row(2, z=0.56))
    model = building(3, garage + tower + patch(2.5, 0.95, ASPHALT).at(0, 0.01, 0.85) + van.turned(y=70).at(0.1, 0, 0.9))
    attach(model, "Siren", rod((0, 0, 0), (0, 0, 0.35), 0.06, RED, 5, taper=2.6).around(2).glowing(), -0.9, 2.3, -0.8)
    return working(model, 2, lambda t: {"Siren": Pose(y=360 * t)})


def equipment_factory():
    hall = (box(3.2, 1, 1.6, WHITE, 0.08) + box(3.05, 0.14, 1.45, TEAM).at(y=1) + windows(3).at(-0.85, 0.65, 0.805)
            + gate(0.7, 0.6).at(0.7, 0, 0.78)
            + cylinder(0.2, 0.9, STEEL, 6).row(2, z=0.55).at(1.15, 1.1)).at(z=-0.85)
    belt = (box(0.6, 0.25, 1.7, IRON) + patch(0.44, 1.7, CARBON).at(y=0.26)
            + (box(0.12, 0.9, 0.3, ORANGE).at(0.38).mirrored() + box(0.9, 0.2, 0.34, ORANGE).at(y=0.85)))
    model = building(4, hall + belt.at(0.7, 0, 0.85) + crate(TEAM).row(2, x=0.5).at(-1, 0, 1.1) + crate(GOLD).at(-1, 0.34, 1.1))
    cog = (ring(0.78, 0.24, 0.26, YELLOW, 10) + box(0.26, 0.26, 0.24, YELLOW).at(z=0.84).around(10)
           + box(0.14, 0.16, 1.2, IRON).at(y=0.05).around(3))
    attach(model, "Cog", cog.turned(x=90), -0.45, 1.75, -0.9)
    attach(model, "Pieces", box(0.26, 0.2, 0.26, GOLD).row(2, z=0.8), 0.7, 0.26, 0.2)
    return working(model, 2, lambda t: {"Cog": Pose(z=180 * t), "Pieces": Pose(move=(0, 0, 0.8 * t))})


def event_hub():
    kiosk = (cylinder(0.85, 0.7, WHITE) + panel(0.45, 0.26, LAMP).glowing().at(0, 0.42, 0.79).around(8)
             + cylinder(1.1, 0.3, TEAM, taper=0.35).at(y=0.7)).at(-0.25, 0, -0.25)
    gift = crate(RED) + box(0.1, 0.36, 0.42, YELLOW) + box(0.42, 0.36, 0.1, YELLOW)
    model = building(3, kiosk + gift.at(0.95, 0, 0.9) + gift.repainted(RED, GREEN).turned(y=25).at(0.35, 0, 1.05)
                     + gift.repainted(RED, PLUM).at(1.05, 0, 0.3))
    skin = lathe([(0.18, 0.75), (0.62, 1.25), (0.75, 1.65), (0.55, 2.08), (0, 2.28)], ORANGE, 12)
    middles = skin.points.mean(axis=1)
    is_light = (np.arctan2(middles[:, 0], middles[:, 2]) / (np.pi / 6) + 0.5) // 1 % 2 == 0
    balloon = (skin.only(~is_light) + skin.only(is_light).repainted(ORANGE, LIGHT) + box(0.3, 0.2, 0.3, EARTH).at(y=0.25)
               + rod((0.12, 0.45, 0), (0.16, 0.78, 0), 0.02, CARBON, 3).around(3) + cylinder(0.02, 0.5, CARBON, 3).at(y=-0.2))
    attach(model, "Balloon", balloon, -0.25, 1, -0.25)
    return always(model, 6, lambda t: {"Balloon": Pose(x=4 * wave(t), z=4 * wave(t, 0.3), move=(0, 0.08 * wave(2 * t), 0))})


def forge():
    furnace = (lathe([(1, 0), (1, 0.7), (0.5, 1.7), (0.4, 2.7)], IRON) + cylinder(1.04, 0.2, TEAM).at(y=0.6)
               + ring(0.5, 0.14, 0.2, WHITE).at(y=2.6)
               + cylinder(0.36, 0.04, FIRE).glowing().at(y=2.7) + panel(0.5, 0.4, FIRE).glowing().at(0, 0.3, 0.93)).at(-0.75, 0, -0.75)
    mould = (box(0.4, 0.14, 1, CARBON).at(z=-0.3) + box(1, 0.2, 0.8, CARBON).at(z=0.55) + patch(0.2, 1, FIRE).glowing().at(0, 0.15, -0.3)
             + patch(0.76, 0.56, YELLOW).glowing().at(0, 0.21, 0.55)).at(-0.75, 0, 0.7)
    press = (box(0.6, 1.5, 0.7, WHITE, 0.08).at(z=-0.8) + box(0.66, 0.14, 0.76, TEAM).at(0, 1.5, -0.8)
             + box(0.8, 0.35, 0.8, IRON, taper=0.8).at(z=0.8) + box(0.4, 0.14, 0.4, GOLD).at(0, 0.35, 0.8))
    model = building(4, furnace + mould + press.at(1.05))
    attach(model, "Hammer", box(0.18, 0.18, 1.5, ORANGE).at(0, -0.09, 0.75) + box(0.5, 0.7, 0.5, STEEL, 0.06).at(0, -0.4, 1.5),
           1.05, 0.9, -0.7)
    return working(model, 1.2, lambda t: {"Hammer": Pose(x=-35 * pulse(t, 0.7, 0.12))})


def gem_mine(is_active=True):
    pit = rock(0.95, ROCK, 4).at(-0.3, 0.1, -0.3)
    if not is_active:
        boards = box(1.5, 0.14, 0.06, EARTH).turned(z=18).mirrored().at(0, 0.3, 1) + box(0.1, 0.7, 0.1, EARTH).row(2, x=1.3).at(z=0.95)
        return building(3, pit + crystals(mix(GEM, ROCK, 0.7)).at(-0.3, 0.5, -0.3) + boards + rock(0.35, ROCK, 2).at(0.95, 0.05, 0.1))
    cart = box(0.5, 0.3, 0.4, TEAM, taper=1.2).at(y=0.1) + crystals(GEM).scaled(0.35).at(y=0.3)
    model = building(3, pit + crystals(GEM).glowing().scaled(1.8).at(-0.3, 0.4, -0.3) + box(2.4, 0.05, 0.05, IRON).row(2, z=0.3).at(z=1.05)
                     + box(0.55, 1, 0.7, WHITE, 0.06).at(1, 0, -0.3) + box(0.6, 0.1, 0.75, TEAM).at(1, 1, -0.3)
                     + rod((1, 0.8, -0.3), (0.3, 1.1, -0.3), 0.13, ORANGE, taper=0.2))
    return always(attach(model, "Cart", cart, 0, 0, 1.05), 5, lambda t: {"Cart": Pose(move=(0.85 * wave(t), 0, 0))})


def alliance_command():
    tiers = (box(3.3, 0.7, 3.3, WHITE, taper=0.85) + box(2.7, 0.12, 2.7, TEAM).at(y=0.7) + box(2.2, 0.65, 2.2, WHITE, taper=0.8).at(y=0.82)
             + windows(4).turned(x=-19).at(0, 1.15, 1).around(4) + box(1.85, 0.14, 1.85, IRON).at(y=1.47)
             + cylinder(0.6, 0.12, ENERGY).glowing().at(y=1.61))
    model = building(4, tiers + gate(0.8, 0.48).at(z=1.6) + banner(1.5, RED).at(1.2, 0.8, 1.2).mirrored()
                     + mast(1.6).at(1.2, 0.8, -1.2).mirrored())
    sword = (profile([(-0.11, -0.35), (0.11, -0.35), (0.11, 0.7), (0, 0.95), (-0.11, 0.7)], 0.06, ENERGY).glowing()
             + box(0.1, 0.1, 0.55, GOLD).at(y=-0.45) + box(0.09, 0.32, 0.1, GOLD).at(y=-0.77))
    attach(model, "Swords", sword.turned(x=35).around(2).turned(y=120), 0, 2.5, 0)
    return working(model, 3, lambda t: {"Swords": Pose(y=360 * t, move=(0, 0.2, 0))})


def prison():
    fence = ((box(3, 0.7, 0.18, STEEL) + box(3, 0.05, 0.05, RED).glowing().at(y=0.85)).at(z=1.55).around(4)
             + box(0.45, 1.05, 0.45, IRON, taper=0.8).at(1.55, 0, 1.55).around(4))
    cage = (cylinder(0.85, 0.2, IRON) + box(0.07, 1.2, 0.07, CARBON).at(0, 0.2, 0.7).around(12)
            + cylinder(0.45, 0.02, FIRE).glowing().at(y=0.2)
            + cylinder(0.88, 0.35, TEAM, taper=0.4).at(y=1.4)).at(0.35, 0, 0.3)
    tower = (box(0.6, 2.1, 0.6, WHITE, taper=0.8) + box(0.9, 0.3, 0.9, IRON).at(y=2.1)).at(-1, 0, -1)
    model = building(4, patch(3, 3, ASPHALT).at(y=0.01) + fence + cage + tower + gate(0.7, 0.6).at(z=1.6))
    light = rod((0, 0, -0.25), (0, 0, 0.3), 0.16, WHITE, taper=1.6) + rod((0, 0, 0.3), (0, 0, 0.34), 0.22, LAMP).glowing()
    attach(model, "Searchlight", light.turned(x=20, y=45), -1, 2.65, -1)
    return working(model, 4, lambda t: {"Searchlight": Pose(y=60 * wave(t))}).clip("IDLE_1", 1, at_rest)


def court():
    hall = (box(2.4, 0.3, 2, STEEL) + box(2, 0.8, 1.5, WHITE, 0.06).at(y=0.3) + box(2.2, 0.16, 1.7, TEAM).at(y=1.1)
            + box(0.16, 0.8, 0.16, WHITE).row(4, x=0.6).at(0, 0.3, 0.8) + panel(0.36, 0.6, LAMP).glowing().at(0, 0.6, 0.755)
            + box(0.4, 1.5, 0.4, WHITE, taper=0.4).at(y=1.26) + cone(0.16, 0.4, GOLD, 4).at(y=2.76)).at(z=-0.3)
    pan = lathe([(0.1, -0.8), (0.36, -0.66)], GOLD) + rod((0, 0, 0), (0.3, -0.66, 0), 0.02, CARBON, 3).around(3)
    model = attach(building(3, hall + steps(1.2, 3).at(z=0.7)), "Beam", box(1.9, 0.1, 0.12, GOLD), 0, 2.6, -0.3)
    model.pair("Pan", pan.at(0.9, 2.6 + FLOOR, -0.3), (0.9, 2.6 + FLOOR, -0.3), "Beam")
    return always(model, 5, lambda t: {"Beam": Pose(z=9 * wave(t)), "PanR": Pose(z=-9 * wave(t)), "PanL": Pose(z=-9 * wave(t))})


def training_field():
    rings = join(cylinder(0.42 - 0.13 * i, 0.04 + 0.01 * i, (RED, WHITE)[i % 2]) for i in range(3))
    target = rings.turned(x=90).at(y=0.85) + box(0.08, 0.6, 0.06, EARTH)
    lanes = patch(3.5, 3.5, SAND).at(y=0.01) + patch(0.05, 2.4, WHITE).row(3, x=0.9).at(0.35, 0.02, 0.3)
    berm = profile([(-0.35, 0), (0.35, 0), (0.1, 0.55), (-0.2, 0.55)], 2.6, mix(EARTH, SAND, 0.4)).at(0.45, 0, -1.4)
    lookout = (rod((0.32, 0, 0.32), (0.25, 1.9, 0.25), 0.05, IRON, 4).around(4) + box(0.75, 0.3, 0.75, WHITE).at(y=1.2)
               + cone(0.68, 0.35, TEAM, 4).at(y=1.9))
    hurdle = box(0.6, 0.08, 0.06, ORANGE).at(y=0.3) + box(0.06, 0.3, 0.06, WHITE).row(2, x=0.54)
    model = building(4, lanes + berm + lookout.at(-1.3, 0, -1.3) + hurdle.row(3, z=0.7).at(-1.2, 0, 0.6)
                     + box(0.6, 0.22, 0.25, EARTH, 0.06).row(2, x=0.9).at(0.35, 0, 1.45))
    for name, x in ("TargetL", -0.1), ("TargetR", 0.9):
        attach(model, name, target, x, 0, -0.85)
    return always(model, 4, lambda t: {"TargetL": Pose(x=80 * pulse(min(3 * t, 1))), "TargetR": Pose(x=80 * pulse(max(3 * t - 2, 0)))})


def observation_tower():
    shaft = (box(1.7, 0.55, 1.7, WHITE, 0.1) + gate(0.5, 0.36).at(z=0.8) + cylinder(0.45, 2.2, WHITE, 6, taper=0.65).at(y=0.5)
             + profile([(0.3, 0), (1.4, 0), (0.3, 1.7)], 0.16, TEAM).turned(y=45).around(4) + lathe([(0.3, 2.4), (0.75, 2.7)], IRON, 6)
             + cylinder(0.66, 0.22, ENERGY, 6).glowing().at(y=2.7) + cylinder(0.8, 0.14, TEAM, 6, bevel=0.1).at(y=2.92))
    model = attach(building(3, shaft), "Radar", dish(1).turned(y=30), 0, 3.06, 0)
    return working(model, 2, lambda t: {"Radar": Pose(y=360 * t)})


def airship_dock(is_active=True):
    """15 by 10 tiles. Until it is activated, the ship is a bare frame on its cradle."""
    apron = (box(14.85, FLOOR, 9.85, CONCRETE, 0.06).at(y=-FLOOR) + patch(12.5, 5, ASPHALT).at(0, 0.01, 0.9)
             + patch(0.9, 0.16, YELLOW).row(8, x=1.5).row(2, z=4.4).at(0, 0.02, 0.9))
    arch = [(-1.6, 0), (1.6, 0), (1.5, 1), (0.8, 1.8), (-0.8, 1.8), (-1.5, 1)]
    hangar = ((profile(arch, 5, WHITE) + profile(arch, 0.5, TEAM).scaled(1, 1.05, 1.04).row(3, x=2)).at(-3.8, 0, -3.2)
              + gate(2, 1.2).turned(y=90).at(-1.3, 0, -3.2))
    stores = cylinder(0.7, 1.4, STEEL, bevel=0.25).row(2, x=1.7).at(3, 0, -3.6) + crate(ORANGE).scaled(1.6).at(5.6, 0, -3.2)
    mooring = cylinder(0.7, 3.6, WHITE, 6, taper=0.35).at(6.3, 0, 0.9) + cylinder(0.45, 0.5, ORANGE, 6).at(6.3, 3.5, 0.9)
    dock = apron + hangar + stores + mooring
    hull = [(0, -5.4), (0.8, -4.3), (1.5, -2.2), (1.7, 0), (1.6, 2), (1.15, 3.8), (0.55, 4.7), (0, 5)]
    if not is_active:
        ribs = join(ring(radius, 0.14, 0.16, STEEL).at(y=y) for radius, y in hull[1:6])
        spars = join(rod((0, a[1], 0.9 * a[0]), (0, b[1], 0.9 * b[0]), 0.07, ORANGE, 3) for a, b in zip(hull[1:5], hull[2:6])).around(4)
        frame = (ribs + spars + lathe(hull[5:], STEEL)).turned(z=-90).at(0, 2.1, 0.9)
        return Model((dock + frame + box(0.4, 0.7, 2.6, IRON, taper=0.7).row(3, x=2.1).at(z=0.9)).at(y=FLOOR))
    fins = profile([(0.5, -4.9), (2, -5.1), (2, -4.2), (1.2, -2.9)], 0.12, TEAM).around(4)
    envelope = (lathe(hull, WHITE, 10) + lathe([(1.73, 0), (1.68, 1.1)], TEAM, 10)
                + lathe([(1.18, 3.8), (0.58, 4.72), (0, 5.04)], TEAM, 10) + fins).turned(z=-90)
    cabin = box(3.2, 0.8, 1.3, STEEL, 0.1).at(0.6, -2.25) + windows(7).at(0.6, -1.95, 0.655) + box(0.35, 0.12, 4, IRON).at(-1.4, -1.1)
    engines = rod((-1.8, -1.05, 0), (-0.8, -1.05, 0), 0.32, ORANGE).row(2, z=4.2)
    model = attach(Model(dock.at(y=FLOOR)), "Ship", envelope + cabin + engines, 0.8, 3.7, 0.9)
    for name, z in ("PropellerL", -1.2), ("PropellerR", 3):
        attach(model, name, box(0.05, 1.4, 0.18, CARBON).at(y=-0.7), -1.06, 2.65, z, "Ship")
    return always(model, 6, lambda t: {"Ship": Pose(x=1.5 * wave(t, 0.2), move=(0, 0.12 * wave(t), 0)),
                                       "PropellerL": Pose(x=2880 * t), "PropellerR": Pose(x=-2880 * t)})


CITY_BUILDINGS = {
    "MainBase": lambda: tireless(main_base),
    "MainBase_Gilded": lambda: gilded(tireless(main_base)),
    "InfantryCamp": lambda: with_beacon(infantry_camp, 1.6, 0, 1.55),
    "TankFactory": lambda: with_beacon(tank_factory, -1.55, 0, 1.5),
    "Airfield": lambda: with_beacon(airfield, 1.6, 0, 1.6),
    "MetalMine": lambda: tireless(metal_mine),
    "GasWell": lambda: tireless(gas_well),
    "EnergyTower": lambda: working(energy_tower(), 2, lambda t: {"Crystal": Pose(y=360 * t, move=(0, 0.15 + 0.08 * wave(t), 0))}),
    "MechaWorks": mecha_works, "RepairStation": repair_station, "Laboratory": laboratory, "AllianceCentre": alliance_centre,
    "Market": market, "Storehouse": storehouse, "Fountain": fountain, "HeroHall": hero_hall, "DefenceCentre": defence_centre,
    "Embassy": embassy, "EmergencyCentre": emergency_centre, "EquipmentFactory": equipment_factory, "EventHub": event_hub,
    "Forge": forge, "AllianceCommand": alliance_command, "Prison": prison, "Court": court, "TrainingField": training_field,
    "ObservationTower": observation_tower,
    "GemMine": gem_mine, "GemMine_Inactive": lambda: gem_mine(is_active=False),
    "AirshipDock": airship_dock, "AirshipDock_Inactive": lambda: airship_dock(is_active=False),
}


def files():
    for name, make in CITY_BUILDINGS.items():
        yield f"Android/pt_art_city.bd/{name}.glb", make
