"""The buildings of a city. One unit is one tile; each stands on a slab of its size in the table, with its door to +z."""
from kit.model import Model, Pose, wave
from kit.palette import (ASPHALT, CARBON, CONCRETE, ENERGY, GAS, GREEN, IRON, LAMP, ORANGE, ROCK, STEEL, TEAM, WHITE, YELLOW)
from kit.shapes import ball, box, cone, cylinder, dome, lathe, panel, patch, profile, ring, rock, rod

FLOOR = 0.12


def building(tiles, shape):
    """Puts what is built from the height 0 on its slab."""
    return Model(box(tiles - 0.15, FLOOR, tiles - 0.15, CONCRETE, 0.06) + shape.at(y=FLOOR))


def spinning(model, name, shape, pivot, seconds):
    """Adds a part, built about the origin, that turns while the building is idle."""
    x, y, z = pivot
    model.node(name, shape.at(x, y + FLOOR, z), (x, y + FLOOR, z))
    return model.clip("Building_Idle", seconds, lambda t: {name: Pose(y=360 * t)})


def windows(count, spacing=0.36):
    return panel(spacing * 0.68, 0.16, ENERGY).glowing().row(count, x=spacing)


def gate(width, height):
    return (box(width + 0.24, height + 0.12, 0.2, IRON, 0.05) + panel(width, height, CARBON).at(0, height / 2, 0.105)
            + panel(width * 0.8, 0.06, LAMP).glowing().at(0, height - 0.08, 0.11))


def hazard_stripe(width):
    return patch(width, 0.16, CARBON).at(y=0.01) + patch(0.14, 0.16, YELLOW).row(round(width / 0.28), x=0.28).at(y=0.02)


def crate(color):
    return box(0.4, 0.34, 0.4, color, 0.04)


def mast(height):
    return cylinder(0.04, height, IRON, 4, taper=0.5) + ball(0.06, ORANGE, 4).glowing().at(y=height)


def dish(radius):
    bowl = lathe([(0.1 * radius, 0), (0.7 * radius, 0.15 * radius), (radius, 0.42 * radius), (0.6 * radius, 0.25 * radius), (0, 0.16 * radius)], WHITE, 10)
    return cylinder(0.2 * radius, 0.7 * radius, IRON, 6) + (bowl + cone(0.08 * radius, radius, ORANGE, 4)).turned(x=55).at(y=0.7 * radius)


def main_base():
    hall = (cylinder(2.35, 1.1, WHITE, taper=0.88) + cylinder(2.42, 0.25, IRON) + cylinder(2.14, 0.22, TEAM, bevel=0.14).at(y=1.1)
            + cylinder(1.4, 0.85, WHITE, taper=0.9).at(y=1.3) + windows(2).turned(x=-9).at(0, 1.8, 1.23).around(8)
            + cylinder(1.36, 0.16, IRON, bevel=0.08).at(y=2.15))
    tower = (cylinder(0.62, 0.9, STEEL, taper=0.8).at(y=2.3) + lathe([(0.5, 3.05), (0.9, 3.3), (0.9, 3.36)], WHITE)
             + cylinder(0.8, 0.28, ENERGY, taper=1.1).glowing().at(y=3.36) + cylinder(1, 0.22, TEAM, bevel=0.18).at(y=3.64))
    bastion = (profile([(1.3, 0), (3.3, 0), (3.2, 0.7), (2.5, 1.5), (1.3, 1.7)], 0.8, STEEL)
               + profile([(2.5, 1.5), (3.2, 0.7), (3.24, 0.76), (2.53, 1.57)], 0.44, TEAM) + mast(0.8).at(0, 1.55, 2.1))
    front = box(1.7, 1, 0.8, WHITE, 0.12).at(z=2.1) + gate(1.05, 0.72).at(z=2.45) + hazard_stripe(1.4).at(z=2.72)
    sides = windows(4).turned(x=-13).at(0, 0.72, 2.015).around(4)
    return spinning(building(6, hall + tower + bastion.turned(y=45).around(4) + front + sides), "Radar", dish(0.62), (0, 3.86, 0), 8)


def infantry_camp():
    arch = [(-0.68, 0), (0.68, 0), (0.68, 0.5), (0.36, 0.95), (-0.36, 0.95), (-0.68, 0.5)]
    hut = ((profile(arch, 2.1, WHITE) + profile(arch, 0.26, TEAM).scaled(1, 1.06, 1.07).row(3, x=0.8)).turned(y=90)
           + gate(0.44, 0.55).at(z=1.05))
    flag = cylinder(0.035, 2, STEEL, 4) + profile([(0, 1.5), (0.7, 1.55), (0.7, 1.9), (0, 1.95)], 0.03, TEAM).turned(y=90)
    yard = patch(3.2, 0.9, ASPHALT).at(0, 0.01, 1.25) + patch(0.16, 0.16, WHITE).row(5, x=0.4).row(2, z=0.36).at(0.2, 0.02, 1.25)
    return building(4, hut.row(2, x=1.7).at(z=-0.6) + flag.at(-1.4, 0, 1.3) + yard)


def tank_factory():
    tooth = profile([(-0.4, 0), (0.4, 0), (0.4, 0.5)], 2.5, TEAM) + windows(5, 0.45).at(0, 0.26, 0.405)
    chimney = cylinder(0.27, 2.5, STEEL, taper=0.75) + cylinder(0.25, 0.24, ORANGE).at(y=2) + ring(0.24, 0.07, 0.14, CARBON).at(y=2.45)
    hall = box(2.6, 1.2, 2.5, WHITE, 0.06) + box(2.68, 0.22, 2.58, IRON) + tooth.row(3, z=0.8).at(y=1.2) + gate(1.5, 0.85).at(z=1.28)
    return building(4, (hall + hazard_stripe(1.7).at(z=1.6)).at(-0.4, 0, -0.4) + chimney.row(2, z=0.8).at(1.38, 0, -0.9)
                    + crate(ORANGE).at(1.35, 0, 0.6) + crate(IRON).turned(y=20).at(1.3, 0, 1.2))


def airfield():
    pad = (cylinder(1.45, 0.28, IRON, bevel=0.08) + cylinder(1.3, 0.01, ASPHALT).at(y=0.28) + ring(1.05, 0.09, 0.01, YELLOW, 16).at(y=0.29)
           + (patch(0.14, 0.9, WHITE).row(2, x=0.56) + patch(0.5, 0.14, WHITE)).at(y=0.3)
           + box(0.1, 0.07, 0.1, LAMP).glowing().at(0, 0.28, 1.22).around(8))
    tower = (box(0.9, 0.6, 0.9, WHITE, 0.08) + cylinder(0.3, 1.7, WHITE, taper=0.8) + lathe([(0.24, 1.6), (0.52, 1.85)], TEAM)
             + cylinder(0.45, 0.26, ENERGY, taper=1.15).glowing().at(y=1.85) + cylinder(0.6, 0.16, TEAM, bevel=0.12).at(y=2.11))
    return spinning(building(4, pad.at(0.35, 0, 0.35) + tower.at(-1.3, 0, -1.3)), "Radar", dish(0.3), (-1.3, 2.27, -1.3), 4)


def metal_mine():
    frame = (rod((0.5, 0, 0.5), (0.2, 1.6, 0.2), 0.07, ORANGE, 4) + rod((-0.36, 0.8, 0.36), (0.36, 0.8, 0.36), 0.05, ORANGE, 4)).around(4)
    rig = frame + box(0.75, 0.42, 0.75, WHITE, 0.08).at(y=1.55) + box(0.55, 0.1, 0.55, TEAM, 0.04).at(y=1.97) + ring(0.5, 0.14, 0.14, CARBON)
    ore = rock(0.42, ROCK, 1).at(0.85, 0, -0.7) + rock(0.3, STEEL, 2).at(0.95, 0, -0.1) + rock(0.26, STEEL, 3).at(-0.9, 0, 0.9)
    ingot = box(0.26, 0.15, 0.6, STEEL, taper=0.8)
    drill = lathe([(0, 0), (0.28, 0.6), (0.1, 0.66), (0.1, 1.55)], STEEL, 5)
    ingots = (ingot.row(3, x=0.3) + ingot.row(2, x=0.3).at(y=0.15)).at(0.6, 0, 0.85)
    return spinning(building(3, rig.at(-0.35, 0, -0.35) + ore + ingots), "Drill", drill, (-0.35, 0, -0.35), 1.5)


def gas_well():
    globe = (ball(0.78, WHITE, 10) + cylinder(0.81, 0.24, GREEN, 10).at(y=-0.12) + cylinder(0.22, 0.12, TEAM).at(y=0.74)
             + rod((0.72, 0, 0), (0.8, -1.05, 0), 0.06, IRON, 4).around(5)).at(-0.4, 1.05, -0.35)
    flare = cylinder(0.13, 1.7, STEEL, 6) + cylinder(0.19, 0.16, TEAM, 6).at(y=1.55)
    bottle = cylinder(0.24, 0.14, IRON) + cylinder(0.2, 0.36, GAS).glowing().at(y=0.14) + dome(0.24, WHITE).at(y=0.5)
    model = building(3, globe + flare.at(0.95, 0, -0.7) + rod((0, 0.6, -0.5), (0.95, 0.6, -0.7), 0.08, ORANGE)
                     + bottle.row(3, x=0.6).at(0.3, 0, 0.95))
    model.node("Flame", lathe([(0.06, 0), (0.17, 0.16), (0, 0.55)], GAS, 5).glowing().at(0.95, 1.83, -0.7), (0.95, 1.83, -0.7))
    return model.clip("Building_Idle", 1, lambda t: {"Flame": Pose(z=6 * wave(2 * t), scale=1 + 0.15 * wave(3 * t))})


def energy_tower():
    fin = profile([(0.15, 0), (0.8, 0), (0.42, 0.7), (0.15, 1.3)], 0.16, WHITE) + profile([(0.25, 1.9), (0.42, 1.95), (0.56, 2.7), (0.4, 2.35)], 0.12, WHITE)
    coils = (cylinder(0.36, 0.09, TEAM) + cylinder(0.27, 0.12, ENERGY).glowing().at(y=0.09)).row(3, y=0.26).at(y=1.45)
    tower = cylinder(0.3, 2, IRON, taper=0.6) + fin.around(3) + coils + cylinder(0.42, 0.1, TEAM).at(y=1.95)
    crystal = lathe([(0, -0.36), (0.27, 0), (0, 0.55)], ENERGY, 4).graded({-0.36: TEAM, 0: ENERGY, 0.55: WHITE}).glowing()
    return spinning(building(2, tower), "Crystal", crystal, (0, 2.5, 0), 5)


BUILDINGS = {"MainBase": main_base, "InfantryCamp": infantry_camp, "TankFactory": tank_factory, "Airfield": airfield,
             "MetalMine": metal_mine, "GasWell": gas_well, "EnergyTower": energy_tower}
