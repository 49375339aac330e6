"""The four kinds of units. Each has the clips idle, run, attack and die, and a node Muzzle where its shots start."""
from kit.model import ROOT, Model, Pose, pulse, ramp, wave
from kit.palette import CARBON, ENERGY, FIRE, IRON, LAMP, ORANGE, STEEL, TEAM, WHITE
from kit.shapes import box, cylinder, dome, loft, panel, patch, prism, profile, rod, stack


def recoil(t):
    return pulse(t, 0.1, 0.8)


def stride(t, swing, bend, bounce):
    """The legs of whatever walks on two."""
    poses = {ROOT: Pose(x=swing / 5, move=(0, bounce * wave(2 * t, 0.25), 0))}
    for side, phase in ("R", 0), ("L", 0.5):
        poses["Thigh" + side] = Pose(x=swing * wave(t, phase) - bend / 3)
        poses["Shin" + side] = Pose(x=bend * (1 + wave(t, phase - 0.2)) / 2)
    return poses


def infantry():
    model = Model(box(0.26, 0.1, 0.17, CARBON).at(y=0.44), skinned=True)
    model.pair("Thigh", box(0.12, 0.23, 0.14, IRON).at(0.09, 0.24), (0.09, 0.46, 0))
    model.pair("Shin", profile([(-0.08, 0), (0.15, 0), (0.08, 0.09), (0.1, 0.28), (-0.06, 0.26)], 0.14, WHITE).at(0.1),
               (0.09, 0.26, 0), "Thigh")
    chest = stack([(0.52, 0.24, 0.18), (0.72, 0.36, 0.27), (0.8, 0.28, 0.2)], WHITE) + box(0.24, 0.28, 0.13, TEAM).at(0, 0.55, -0.18)
    arms = (box(0.17, 0.14, 0.2, TEAM, taper=0.65).turned(z=-22).at(0.21, 0.69).mirrored()
            + rod((0.23, 0.7, 0), (0.15, 0.56, 0.16), 0.06, IRON, 4) + rod((-0.22, 0.7, 0), (0.06, 0.57, 0.32), 0.06, IRON, 4))
    model.node("Chest", chest + arms, (0, 0.52, 0))
    model.node("Head", dome(0.15, TEAM).at(y=0.9) + box(0.2, 0.11, 0.21, WHITE).at(y=0.79)
               + box(0.19, 0.05, 0.05, ENERGY).glowing().at(0, 0.85, 0.1), (0, 0.8, 0), "Chest")
    model.node("Gun", box(0.07, 0.11, 0.36, CARBON).at(0.1, 0.57, 0.26) + rod((0.1, 0.64, 0.4), (0.1, 0.64, 0.62), 0.028, STEEL, 4),
               (0.1, 0.6, 0.1), "Chest")
    model.node("Muzzle", pivot=(0.1, 0.64, 0.62), parent="Gun")
    model.clip("idle", 2, lambda t: {"Chest": Pose(x=4 + 2 * wave(t)), "Head": Pose(y=18 * wave(t))})
    model.clip("run", 0.6, lambda t: stride(t, 42, 60, 0.025) | {"Chest": Pose(y=8 * wave(t))})
    model.clip("attack", 0.5, lambda t: {"Chest": Pose(x=-9 * recoil(t)), "Gun": Pose(move=(0, 0, -0.07 * recoil(t))),
                                         "ThighL": Pose(x=-20), "ShinL": Pose(x=18), "ThighR": Pose(x=14)})
    model.clip("die", 0.8, lambda t: {ROOT: Pose(x=-86 * ramp(t, 0, 0.8), move=(0, 0.15 * ramp(t, 0, 0.8), 0)),
                                      "ThighR": Pose(x=-35 * ramp(t, 0, 1)), "ShinR": Pose(x=60 * ramp(t, 0, 1))}, loops=False)
    return model


def tank():
    track = profile([(-0.62, 0), (0.58, 0), (0.82, 0.22), (0.72, 0.34), (-0.72, 0.34), (-0.8, 0.2)], 0.3, CARBON)
    wheels = rod((0.14, 0.14, 0), (0.17, 0.14, 0), 0.12, STEEL).row(3, z=0.42)
    guard = profile([(-0.8, 0.3), (0.86, 0.28), (0.62, 0.44), (-0.72, 0.44)], 0.34, WHITE) + patch(0.34, 0.22, TEAM).at(0, 0.445, 0.44)
    hull = profile([(-0.7, 0.14), (0.6, 0.14), (0.78, 0.3), (0.36, 0.5), (-0.7, 0.5)], 0.64, STEEL)
    model = Model((track + wheels + guard).at(0.46).mirrored() + hull + patch(0.44, 0.06, CARBON).row(2, z=0.1).at(0, 0.505, -0.58)
                  + box(0.1, 0.06, 0.1, LAMP).glowing().at(0.2, 0.33, 0.68).mirrored(), skinned=True)
    model.node("Turret", stack([(0.5, 0.6, 0.7), (0.6, 0.76, 0.88), (0.79, 0.54, 0.6, -0.06)], TEAM).at(z=-0.06)
               + cylinder(0.13, 0.05, WHITE, 6).at(0.1, 0.79, -0.16) + rod((-0.2, 0.75, -0.34), (-0.22, 1.12, -0.42), 0.014, CARBON, 3),
               (0, 0.5, -0.06))
    model.node("Gun", box(0.22, 0.17, 0.24, WHITE).at(0, 0.57, 0.36) + rod((0, 0.66, 0.4), (0, 0.66, 1.1), 0.06, IRON)
               + box(0.17, 0.13, 0.18, CARBON).at(0, 0.595, 1.14), (0, 0.66, 0.3), "Turret")
    model.node("Muzzle", pivot=(0, 0.66, 1.24), parent="Gun")
    model.clip("idle", 4, lambda t: {"Turret": Pose(y=14 * wave(t))})
    model.clip("run", 0.5, lambda t: {ROOT: Pose(x=1.5 * wave(t), z=wave(t, 0.3), move=(0, 0.02 + 0.012 * wave(2 * t), 0))})
    model.clip("attack", 0.8, lambda t: {ROOT: Pose(x=-4 * recoil(t), move=(0, 0.04 * recoil(t), -0.06 * recoil(t))),
                                         "Gun": Pose(move=(0, 0, -0.2 * recoil(t)))})
    model.clip("die", 0.9, lambda t: {ROOT: Pose(z=9 * ramp(t, 0, 0.5), move=(0, -0.08 * t, 0)), "Gun": Pose(x=18 * t),
                                      "Turret": Pose(12 * t, 70 * t, -28 * t, (0.5 * t, 2.8 * t * (1 - t), 0))}, loops=False)
    return model


def mecha():
    model = Model(box(0.44, 0.22, 0.34, CARBON).at(0, 0.8, -0.08), skinned=True)
    model.pair("Thigh", profile([(-0.26, 0.86), (-0.1, 1.02), (0.06, 0.96), (0.24, 0.56), (0.08, 0.48)], 0.2, WHITE).at(0.33),
               (0.33, 0.9, -0.08))
    model.pair("Shin", rod((0.33, 0.56, 0.15), (0.33, 0.1, -0.1), 0.1, IRON, 4)
               + profile([(-0.3, 0), (0.34, 0), (0.22, 0.11), (-0.16, 0.18)], 0.28, TEAM).at(0.33), (0.33, 0.55, 0.15), "Thigh")
    cab = stack([(1, 0.44, 0.5), (1.2, 0.72, 0.9, 0.06), (1.36, 0.72, 0.84, 0.03), (1.56, 0.5, 0.5, -0.08)], TEAM)
    rockets = box(0.28, 0.24, 0.42, WHITE) + panel(0.07, 0.07, ORANGE).row(2, x=0.12).row(2, y=0.1).at(0, 0.12, 0.215)
    model.node("Cab", cab + box(0.38, 0.09, 0.1, ENERGY).glowing().at(0, 1.25, 0.46)
               + rockets.turned(x=-15).at(0.36, 1.48, -0.16).mirrored(), (0, 1, 0))
    model.pair("Gun", box(0.22, 0.26, 0.54, STEEL, taper=0.8).at(0.5, 1.08, 0.04)
               + rod((0.5, 1.2, 0.3), (0.5, 1.2, 0.86), 0.06, CARBON), (0.4, 1.2, 0), "Cab")
    model.node("Muzzle", pivot=(0.5, 1.2, 0.86), parent="GunR")
    model.clip("idle", 3, lambda t: {"Cab": Pose(y=12 * wave(t), move=(0, 0.015 * wave(2 * t), 0))})
    model.clip("run", 0.9, lambda t: stride(t, 26, 30, 0.03) | {"Cab": Pose(z=4 * wave(t))})
    model.clip("attack", 0.7, lambda t: {"Cab": Pose(y=5 * wave(t)), "GunR": Pose(move=(0, 0, -0.18 * recoil(t))),
                                         "GunL": Pose(move=(0, 0, -0.18 * recoil((t + 0.5) % 1)))})

    def collapse(fall):
        legs = {"Thigh" + side: Pose(x=-55 * fall) for side in "RL"} | {"Shin" + side: Pose(x=85 * fall) for side in "RL"}
        return legs | {ROOT: Pose(move=(0, -0.45 * fall, 0)), "Cab": Pose(35 * fall, 0, 18 * fall)}

    return model.clip("die", 1, lambda t: collapse(ramp(t, 0, 0.8)), loops=False)


def aircraft():
    """It rests on the ground, and flies in its clips."""
    def section(z, width, low, high):
        middle = (low + high) / 2
        return [(-width, middle, z), (-width / 2, high, z), (width / 2, high, z), (width, middle, z), (width / 2, low, z), (-width / 2, low, z)]

    body = loft([section(-0.7, 0.12, 0.12, 0.26), section(-0.1, 0.22, 0.04, 0.33), section(0.5, 0.16, 0.06, 0.28),
                 section(1.02, 0.015, 0.12, 0.14)], WHITE)
    canopy = loft([section(0, 0.06, 0.26, 0.34), section(0.3, 0.11, 0.2, 0.41), section(0.64, 0.04, 0.2, 0.26)], ENERGY).glowing()
    wing = (prism([(0.15, 0.4), (0.82, -0.26), (0.82, -0.56), (0.15, -0.44)], 0.05, TEAM).at(y=0.16)
            + rod((0.84, 0.18, -0.6), (0.84, 0.18, 0.06), 0.055, WHITE, 4, taper=0.4))
    engine = (rod((0.27, 0.2, -0.72), (0.27, 0.2, -0.02), 0.12, IRON)
              + rod((0.27, 0.2, -0.72), (0.27, 0.2, -0.98), 0.09, FIRE, taper=0).glowing())
    fin = profile([(-0.7, 0), (-0.26, 0), (-0.66, 0.38), (-0.84, 0.38)], 0.035, TEAM).turned(z=-20).at(0.27, 0.28)
    model = Model(body + canopy + (wing + engine + fin).mirrored(), skinned=True).node("Muzzle", pivot=(0, 0.12, 1.02))
    altitude = 0.8
    model.clip("idle", 2.5, lambda t: {ROOT: Pose(z=3 * wave(t, 0.2), move=(0, altitude + 0.05 * wave(t), 0))})
    model.clip("run", 1.5, lambda t: {ROOT: Pose(x=4, z=9 * wave(t), move=(0, altitude, 0))})
    model.clip("attack", 0.7, lambda t: {ROOT: Pose(x=14, move=(0, altitude, -0.12 * recoil(t)))})
    model.clip("die", 1, lambda t: {ROOT: Pose(18 * t, 200 * t, 25 * t, (0, altitude * (1 - t * t), 0))}, loops=False)
    return model


UNITS = {"Infantry": infantry, "Tank": tank, "Mecha": mecha, "Aircraft": aircraft}


def files():
    for name, make in UNITS.items():
        bundle = f"Android/{name.lower()}_detail.bd/"
        yield f"{bundle}{name}.glb", make
        yield f"{bundle}{name}_Detail.json", dict, {"model": {"$asset": name}}
