"""What stands on the world map, each about the middle of its tiles. No clip moves the root, which the game places."""
from kit.model import ROOT, Model, Pose, pulse, ramp, wave
from kit.palette import (CARBON, CONCRETE, EARTH, ENERGY, FIRE, FOE, GAS, GOLD, GREEN, IRON, ORANGE, PLUM, RED, ROCK, SAND, SKY, STEEL,
                         TEAM, WHITE, YELLOW, mix)
from kit.shapes import ball, box, cone, cylinder, dome, join, lathe, panel, profile, ring, rock, rod, stack
from scenery.buildings import dish, gate, windows
from scenery.props import GEM, banner, crystals, flag, gilded, star, tent, without_underside

SOIL = mix(EARTH, SAND, 0.55)


def footing(radius, color=SOIL, sides=8):
    """It reaches below 0, into the hollows of the land."""
    return lathe([(1.1 * radius, -0.16), (radius, 0.04)], color, sides)


def standing(shape):
    return Model(without_underside(shape))


def rampart(half, height, roof):
    """A square of walls, with towers at the corners and a gate."""
    tower = (cylinder(0.5 * height, 1.4 * height, WHITE, 6, taper=0.85)
             + cylinder(0.55 * height, 0.25 * height, roof, 6, taper=0.6).at(y=1.4 * height))
    side = box(2 * half, height, 0.45 * height, STEEL).at(z=half) + tower.at(half, 0, half)
    return side.around(4) + (box(1.7, 1.25, 0.8, WHITE) + box(1.8, 0.15, 0.9, roof).at(y=1.25)
                             + panel(0.9, 0.9, CARBON).at(0, 0.45, 0.41)).scaled(height).at(z=half)


def block(width, height, roof):
    lights = panel(0.7 * width, 0.06, ENERGY).glowing().row(max(1, int(height / 0.25)), y=0.2).at(0, 0.55 * height, width / 2 + 0.005)
    return box(width, height, width, WHITE) + box(1.08 * width, 0.07, 1.08 * width, roof).at(y=height) + lights.around(4)


def player_city():
    """2 by 2 tiles. WALK_1 takes off and WALK_2 lands."""
    keep = (cylinder(0.46, 0.4, WHITE, taper=0.88) + cylinder(0.44, 0.08, TEAM, taper=0.8).at(y=0.4)
            + cylinder(0.18, 0.4, STEEL, 6).at(y=0.45)
            + cylinder(0.24, 0.12, ENERGY, 6, taper=1.15).glowing().at(y=0.85) + cylinder(0.33, 0.1, TEAM, 6, taper=0.6).at(y=0.97))
    city = (box(1.8, 0.2, 1.8, CONCRETE).at(y=-0.14)
            + (rampart(0.76, 0.26, TEAM) + keep.at(-0.05, 0, -0.05) + block(0.26, 0.3, TEAM).at(0.46, 0, 0.42)).at(y=0.06))
    model = Model().node("City", city)
    model.node("Radar", dish(0.2).at(-0.05, 1.13, -0.05), (-0.05, 1.13, -0.05), "City")
    model.node("Jets", lathe([(0.012, 0), (0.02, -0.02), (0, -0.1)], FIRE, 5).glowing().at(0.06, 0, 0.06).around(4), parent="City")

    def flight(height):
        return {"City": Pose(y=50 * height, move=(0, 9 * height, 0), scale=1 - 0.99 * ramp(height, 0.6, 1)),
                "Jets": Pose(scale=1 + 9 * ramp(height, 0, 0.03))}

    model.clip("IDLE_1", 6, lambda t: {"Radar": Pose(y=360 * t)})
    return model.clip("WALK_1", 1.2, lambda t: flight(t ** 3), loops=False).clip("WALK_2", 2.5, lambda t: flight((1 - t) ** 3), loops=False)


def war_city():
    """4 by 4 tiles."""
    blocks = join(block(width, height, ORANGE).at(x, 0, z) for x, z, width, height in (
        (-0.9, -0.9, 0.6, 1.4), (0.85, -0.85, 0.6, 0.9), (-0.9, 0.75, 0.55, 0.75), (0.9, 0.8, 0.5, 0.5), (0, -1, 0.45, 1.1)))
    spire = (cylinder(0.5, 1.8, WHITE, 6, taper=0.55) + cylinder(0.36, 0.2, ENERGY, 6).glowing().at(y=1.8)
             + lathe([(0.48, 2), (0.12, 2.25), (0, 2.9)], ORANGE, 6))
    return standing(box(3.8, 0.22, 3.8, CONCRETE).at(y=-0.16) + (rampart(1.62, 0.45, ORANGE) + blocks + spire).at(y=0.06))


def wonder():
    """6 by 6 tiles."""
    terraces = join(cylinder(2.9 - 0.65 * i, 0.4, (STEEL, WHITE, GOLD)[i], taper=0.92).at(y=0.4 * i - 0.15) for i in range(3))
    claw = profile([(1.5, 0.2), (2.7, 0.2), (2.2, 2.3), (1.75, 2.2)], 0.4, WHITE) + profile([(1.75, 2.2), (2.2, 2.3), (0.9, 4.3)], 0.4, GOLD)
    stairs = profile([(1.2, 0), (3, 0), (1.45, 1.07), (1.2, 1.07)], 0.7, RED)
    model = standing(terraces + claw.around(4) + stairs.turned(y=45).around(4) + cylinder(0.7, 0.6, WHITE, taper=0.5).at(y=1.05))
    core = lathe([(0, 1.8), (0.65, 2.9), (0, 4.6)], ENERGY, 6).graded({1.8: TEAM, 2.9: ENERGY, 4.6: WHITE})
    model.node("Core", core.glowing(), (0, 3, 0))
    return model.clip("IDLE_1", 8, lambda t: {"Core": Pose(y=360 * t, move=(0, 0.12 * wave(2 * t), 0))})


def wonder_shield():
    """The game hides it while there is a fight for the wonder."""
    return Model((ring(2.75, 0.08, 0.06, ENERGY, 16).at(y=1.3) + ring(2.45, 0.08, 0.06, ENERGY, 16).at(y=2.3)).glowing())


def fortress():
    """3 by 3 tiles."""
    point = profile([(0.5, 0), (1.5, 0), (1.25, 0.5), (0.5, 0.65)], 0.5, STEEL) + cylinder(0.16, 0.14, RED, 5).at(0, 0.52, 1.05)
    guns = cylinder(0.5, 0.38, RED, bevel=0.14) + rod((0, 0.18, 0.3), (0, 0.5, 1.15), 0.07, CARBON).row(2, x=0.26)
    return standing(footing(1.35) + cylinder(1, 0.85, IRON, 10, taper=0.72) + point.turned(y=36).around(5)
                    + panel(0.35, 0.08, FIRE).glowing().turned(x=-18).at(0, 0.55, 0.79).around(5) + guns.at(y=0.85))


def palace():
    """The way into the underground, 3 by 3 tiles."""
    tiers = join(box(2.2 - 0.55 * i, 0.38, 1.9 - 0.5 * i, mix(SAND, EARTH, 0.3 - 0.15 * i), taper=0.9).at(0, 0.38 * i, -0.3)
                 for i in range(3))
    portal = box(0.95, 0.85, 0.7, SAND, taper=0.85).at(z=0.55) + panel(0.45, 0.6, PLUM).glowing().turned(x=-4).at(0, 0.34, 0.89)
    obelisk = box(0.22, 0.9, 0.22, SAND, taper=0.6) + lathe([(0, 0.95), (0.1, 1.08), (0, 1.28)], PLUM, 4).glowing()
    return standing(footing(1.4) + tiers + portal + obelisk.at(0.85, 0, 0.95).mirrored() + cone(0.5, 0.5, GOLD, 4).at(0, 1.14, -0.3))


def manor():
    """2 by 2 tiles."""
    hall = box(1.2, 0.5, 0.7, WHITE) + profile([(-0.42, 0.5), (0.42, 0.5), (0, 0.85)], 1.3, GREEN) + windows(3, 0.3).at(0, 0.3, 0.355)
    tower = box(0.45, 1.1, 0.45, WHITE) + cone(0.42, 0.45, GREEN, 4).at(y=1.1) + star(0.14, GOLD).at(0, 0.85, 0.23)
    return standing(footing(0.95, CONCRETE) + hall.at(0.15, 0, -0.2) + tower.at(-0.5, 0, -0.15)
                    + gate(0.4, 0.5).scaled(0.6).at(-0.5, 0, 0.08) + banner(0.8, GREEN).at(0.5, 0, 0.55))


def alliance_flag():
    return standing(footing(0.4, CONCRETE) + cylinder(0.2, 0.22, WHITE, 6, taper=0.6) + flag(1.3, GREEN))


def station():
    return standing(footing(0.47) + tent(TEAM).scaled(0.45).at(-0.16, 0.04, -0.05) + tent(WHITE).scaled(0.3).at(0.24, 0.04, 0.12)
                    + flag(0.75, TEAM).at(0.12, 0, -0.28)
                    + cone(0.05, 0.14, FIRE, 4).glowing().at(0, 0.04, 0.34))


def metal_field():
    ingot = box(0.12, 0.08, 0.26, WHITE, taper=0.8)
    return (rock(0.3, STEEL, 1).scaled(1, 1.7, 1).at(-0.08, 0.05, -0.1) + rock(0.17, IRON, 2).at(0.24, 0.04, -0.05)
            + (ingot.row(2, x=0.14) + ingot.at(y=0.08)).at(0.05, 0.04, 0.26))


def gas_field():
    vent = (lathe([(0.3, 0), (0.13, 0.26)], ROCK, 6)
            + lathe([(0.08, 0.26), (0.15, 0.4), (0, 0.75)], GAS, 5).graded({0.26: GREEN, 0.6: GAS}).glowing())
    return vent.at(-0.08, 0, -0.08) + vent.scaled(0.5).at(0.24, 0.02, 0.18)


def oil_field():
    beam = box(0.06, 0.06, 0.6, RED) + profile([(0.26, -0.14), (0.38, 0), (0.3, 0.12)], 0.09, RED)
    return (cylinder(0.3, 0.05, CARBON, 7).at(z=0.08) + box(0.18, 0.4, 0.18, STEEL, taper=0.3).at(z=-0.1)
            + beam.turned(x=-10).at(0, 0.4, -0.08)
            + cylinder(0.015, 0.42, STEEL, 3).at(z=0.25) + cylinder(0.08, 0.22, RED, 6).row(2, z=0.18).at(0.3))


def crystal_field(color, lean):
    return rock(0.26, ROCK, 3).at(y=0.03) + crystals(color).glowing().scaled(0.65).turned(y=lean, x=lean / 8).at(y=0.08)


def mine(make, *arguments):
    return standing(footing(0.48) + make(*arguments).scaled(1.15, 1.35, 1.15))


def shared_mine():
    """2 by 2 tiles."""
    pit = (ring(0.92, 0.2, 0.16, SOIL, 10) + ring(0.73, 0.2, 0.09, EARTH, 10) + footing(0.88, mix(EARTH, CARBON, 0.4), 10)
           + crystals(YELLOW).glowing().scaled(0.6).at(0.2, 0, 0.25))
    digger = (box(0.5, 0.4, 0.5, WHITE, 0.05).at(-0.55, 0.1, -0.5) + box(0.54, 0.07, 0.54, GREEN).at(-0.55, 0.5, -0.5)
              + rod((-0.55, 0.45, -0.42), (0.2, 0.65, -0.42), 0.07, ORANGE, 4))
    wheel = cylinder(0.33, 0.1, ORANGE) + box(0.13, 0.14, 0.14, CARBON).at(0, -0.02, 0.36).around(8)
    model = standing(pit + digger).node("Wheel", wheel.turned(x=90).at(0.2, 0.62, -0.36), (0.2, 0.62, -0.36))
    return model.clip("IDLE_1", 4, lambda t: {"Wheel": Pose(z=360 * t)})


def monster(color, size, has_tail):
    """A machine gone wild, on six legs."""
    model = Model(skinned=True)

    def part(name, shape, pivot, parent="Shell", add=model.node):
        add(name, shape.scaled(size), [size * each for each in pivot], parent)

    shell = (stack([(0.14, 0.22, 0.36), (0.24, 0.36, 0.54), (0.28, 0.36, 0.54)], CARBON)
             + dome(0.21, color, 6).scaled(1, 0.9, 1.4).at(0, 0.28, -0.03)
             + cone(0.045, 0.16, WHITE, 4).turned(x=-25).row(3, z=0.12).at(0, 0.42, -0.04)
             + box(0.2, 0.14, 0.16, IRON, taper=0.8).at(0, 0.18, 0.29) + box(0.15, 0.04, 0.03, FIRE).glowing().at(0, 0.25, 0.36))
    part("Shell", shell, (0, 0.2, 0), ROOT)
    part("Claw", rod((0.09, 0.2, 0.32), (0.19, 0.2, 0.45), 0.04, color, 4)
         + rod((0.19, 0.2, 0.43), (0.05, 0.17, 0.62), 0.055, WHITE, 4, taper=0), (0.09, 0.2, 0.32), add=model.pair)
    legs = {"Front": 0.15, "Middle": 0, "Rear": -0.15}
    for name, z in legs.items():
        knee = 0.33, 0.33, 1.7 * z
        part(name, rod((0.14, 0.22, z), knee, 0.03, IRON, 3) + rod(knee, (0.45, -0.03, 2.3 * z), 0.05, color, 3, taper=0), (0.14, 0.22, z),
             add=model.pair)
    if has_tail:
        tail = (rod((0, 0.28, -0.25), (0, 0.5, -0.45), 0.07, IRON, 5) + rod((0, 0.48, -0.45), (0, 0.74, -0.3), 0.06, color, 5)
                + rod((0, 0.74, -0.36), (0, 0.72, -0.02), 0.08, CARBON, 5, taper=0.6) + ball(0.06, FIRE, 4).glowing().at(0, 0.72, 0))
        part("Tail", tail, (0, 0.28, -0.25))

    def claws(angle):
        return {"ClawR": Pose(y=angle), "ClawL": Pose(y=-angle)}

    def walk(t):
        return {name + side: Pose(y=-sign * 20 * wave(t, (i + j) / 2), z=sign * 14 * max(0, wave(t, (i + j) / 2 + 0.25)))
                for i, name in enumerate(legs) for j, (side, sign) in enumerate((("R", 1), ("L", -1)))}

    def death(fall, t):
        curled = {name + side: Pose(z=-sign * 35 * fall) for name in legs for side, sign in (("R", 1), ("L", -1))}
        return curled | {"Shell": Pose(z=(95 if has_tail else 170) * fall, move=(0, size * 1.4 * t * (1 - t), 0))}

    model.clip("IDLE_1", 2, lambda t: claws(10 * wave(t)) | {"Shell": Pose(move=(0, 0.012 * size * wave(t), 0))})
    model.clip("WALK_1", 0.45, walk)
    model.clip("ATTACK_1", 0.7, lambda t: claws(40 * wave(t))
               | {"Shell": Pose(x=-22 * pulse(t, 0.4, 0.3), move=(0, 0.05 * size * pulse(t), 0.12 * size * pulse(t, 0.6, 0.3)))})
    return model.clip("DEAD_1", 0.9, lambda t: death(ramp(t, 0, 0.9), t), loops=False)


# By the names of their templates, after "Wm_".
ENTRIES = {
    "PlayerCity": player_city, "PlayerCity_Gilded": lambda: gilded(player_city()),
    "PlayerCity_Raider": lambda: gilded(player_city()).for_team(FOE), "WarCity": war_city, "Miracle": wonder,
    "Fortress": fortress, "Palace": palace, "Station": station, "SharedMine": shared_mine,
    "Mine_1": lambda: mine(metal_field), "Mine_2": lambda: mine(gas_field), "Mine_3": lambda: mine(oil_field),
    "Mine_4": lambda: mine(crystal_field, SKY, 0), "Mine_5": lambda: mine(crystal_field, PLUM, 100),
    "Mine_6": lambda: mine(crystal_field, GEM, -70),
    "Monster": lambda: monster(FOE, 1, False), "RallyMonster": lambda: monster(PLUM, 2, True),
}


def files():
    for name, make in (ENTRIES | {"MiracleShield": wonder_shield}).items():
        yield f"Android/pt_art_world.bd/{name}.glb", make
    # These two are part of their templates.
    yield "Android/pt_model.bd/Manor.glb", manor
    yield "Android/pt_model.bd/AllianceFlag.glb", alliance_flag
