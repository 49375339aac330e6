"""The officers that a player can be, and what others are made of."""
from kit.model import Model, Pose, pulse, wave
from kit.palette import (AUBURN, CARBON, ENERGY, GOLD, GREEN, HAIR, IRON, LIGHT, NAVY, NIGHT, ORANGE, PLUM, RED, SKIN, TAN, TEAM,
                         UMBER, WHITE, YELLOW, mix)
from kit.shapes import ball, box, cylinder, dome, lathe, panel, prism, profile, rod, stack


def head(skin, hair):
    skull = stack([(1.53, 0.13, 0.13, 0.04), (1.58, 0.22, 0.22, 0.015), (1.68, 0.25, 0.25), (1.8, 0.24, 0.25)], skin, 0.2)
    eye = (panel(0.046, 0.024, WHITE) + panel(0.022, 0.024, NIGHT).at(-0.004, 0, 0.001)
           + box(0.06, 0.014, 0.012, hair).turned(z=9).at(0, 0.018)).at(0.048, 1.697, 0.127)
    nose = profile([(0.12, 1.7), (0.152, 1.64), (0.12, 1.63)], 0.034, mix(skin, RED, 0.1))
    mouth = panel(0.062, 0.009, mix(skin, HAIR, 0.6)).at(0, 1.597, 0.127)
    back = stack([(1.6, 0.19, 0.12, -0.065), (1.7, 0.268, 0.19, -0.045), (1.8, 0.268, 0.22, -0.03)], hair, 0.2)
    return skull + nose + mouth + back + (eye + box(0.024, 0.06, 0.04, skin).at(0.132, 1.645, 0.02)).mirrored()


def peaked_cap():
    peak = prism([(-0.12, 0.06), (-0.09, 0.2), (0, 0.23), (0.09, 0.2), (0.12, 0.06)], 0.014, NIGHT).turned(x=10).at(y=0.025)
    crown = lathe([(0.15, 0.05), (0.2, 0.115), (0.19, 0.135), (0.08, 0.155)], WHITE, 10).turned(x=-7)
    badge = panel(0.045, 0.045, GOLD).turned(z=45).turned(x=25).at(0, 0.1, 0.172)
    return (cylinder(0.156, 0.07, NAVY, 10) + cylinder(0.16, 0.014, GOLD, 10).at(y=0.012) + peak + crown + badge).at(y=1.755)


def long_hair(color):
    """It falls to the shoulders, below any headgear."""
    return (box(0.05, 0.3, 0.15, color, 0.02).at(0.127, 1.5, -0.02).mirrored()
            + stack([(1.48, 0.24, 0.1, -0.15), (1.6, 0.3, 0.12, -0.13), (1.78, 0.27, 0.14, -0.1)], color, 0.2))


def beret():
    fringe = dome(0.168, AUBURN, 10).scaled(1, 0.75, 1.04).at(0, 1.765, -0.005)
    felt = lathe([(0.165, 0), (0.205, 0.045), (0.17, 0.085), (0.05, 0.1)], PLUM, 10).turned(x=-8, z=-10).at(0.015, 1.815, -0.01)
    return long_hair(AUBURN) + fringe + felt + box(0.045, 0.05, 0.02, GOLD).turned(x=-12).at(-0.05, 1.835, 0.178)


def flight_helmet():
    cheeks = box(0.05, 0.17, 0.17, WHITE, 0.015).at(0.14, 1.6, -0.01) + rod((0.16, 1.68, 0), (0.185, 1.68, 0), 0.05, ORANGE)
    visor = box(0.23, 0.075, 0.09, ENERGY, 0.02).glowing().turned(x=-18).at(0, 1.755, 0.135)
    return dome(0.18, WHITE, 10).at(y=1.745) + cheeks.mirrored() + visor + rod((0.15, 1.62, 0.05), (0.05, 1.58, 0.16), 0.009, CARBON)


def hard_hat():
    return (dome(0.16, YELLOW, 10).at(y=1.77) + cylinder(0.19, 0.02, YELLOW, 10).at(0, 1.755, 0.02) + long_hair(NIGHT)
            + rod((0, 1.83, 0.1), (0, 1.83, 0.17), 0.04, IRON) + rod((0, 1.83, 0.17), (0, 1.83, 0.175), 0.03, LIGHT).glowing())


def officer(coat, skin, hair, headgear):
    model = Model(skinned=True)
    boot = (stack([(0.08, 0.15, 0.17), (0.42, 0.19, 0.2), (0.5, 0.2, 0.22)], CARBON)
            + profile([(-0.1, 0), (0.21, 0), (0.2, 0.06), (0.07, 0.14), (-0.09, 0.14)], 0.16, CARBON)
            + box(0.14, 0.17, 0.07, WHITE, 0.025).at(0, 0.4, 0.1))
    leg = (boot + stack([(0.5, 0.17, 0.18), (0.72, 0.22, 0.24), (0.95, 0.19, 0.22)], IRON)).turned(y=10, z=5).at(0.185)
    model.pair("Leg", leg, (0.12, 0.95, 0))

    tail = stack([(0.8, 0.5, 0.32), (1.02, 0.41, 0.28)], coat) + stack([(0.785, 0.51, 0.33), (0.805, 0.51, 0.33)], GOLD)
    holster = box(0.06, 0.22, 0.12, CARBON, 0.02).turned(z=8).at(0.265, 0.74)
    belt = stack([(0.99, 0.43, 0.3), (1.06, 0.42, 0.3)], CARBON) + box(0.09, 0.08, 0.03, GOLD, 0.01).at(0, 0.985, 0.15)
    model.node("Hips", tail + belt + holster, (0, 1, 0))

    torso = stack([(1.05, 0.39, 0.27), (1.32, 0.52, 0.33), (1.45, 0.5, 0.27), (1.49, 0.26, 0.2)], coat)
    plate = (stack([(1.16, 0.24, 0.1, 0.11), (1.27, 0.42, 0.14, 0.125), (1.39, 0.42, 0.14, 0.115), (1.45, 0.32, 0.1, 0.09)], WHITE)
             + rod((0, 1.31, 0.18), (0, 1.31, 0.203), 0.052, IRON) + rod((0, 1.31, 0.2), (0, 1.31, 0.208), 0.036, ENERGY).glowing()
             + (panel(0.026, 0.03, RED).at(-0.028) + panel(0.026, 0.03, GOLD) + panel(0.026, 0.03, TEAM).at(0.028)).at(-0.115, 1.35, 0.193))
    collar = stack([(1.46, 0.22, 0.2), (1.53, 0.24, 0.21, -0.015)], coat) + box(0.05, 0.025, 0.01, GOLD).at(0.04, 1.49, 0.095).mirrored()
    model.node("Chest", torso + plate + collar + cylinder(0.07, 0.12, skin).at(y=1.47), (0, 1.05, 0), "Hips")
    model.node("Head", head(skin, hair) + headgear, (0, 1.53, 0), "Chest")

    pauldron = box(0.22, 0.12, 0.26, WHITE, 0.045) + box(0.23, 0.025, 0.27, GOLD, 0.01).at(y=-0.015) + box(0.04, 0.012, 0.15, TEAM).row(2, x=0.06).at(y=0.118)
    model.pair("Arm", rod((0.29, 1.42, 0), (0.35, 1.14, -0.02), 0.082, coat, 8) + ball(0.078, coat).at(0.35, 1.14, -0.02)
               + pauldron.turned(z=-22).at(0.3, 1.38), (0.29, 1.41, 0), "Chest")
    model.pair("Forearm", rod((0.35, 1.12, -0.02), (0.37, 0.91, 0), 0.086, WHITE, 8, taper=0.8)
               + box(0.02, 0.09, 0.04, ENERGY).glowing().at(0.432, 0.97, -0.01)
               + stack([(0.78, 0.07, 0.09), (0.83, 0.1, 0.125), (0.92, 0.08, 0.1)], CARBON).at(0.37), (0.35, 1.14, -0.02), "Arm")
    return model


def standing(breath):
    """At ease, with the left fist on the hip."""
    return {"Chest": Pose(x=-2 + breath, move=(0, 0.004 * breath, 0)), "Head": Pose(),
            "ArmR": Pose(z=3 + breath), "ForearmR": Pose(x=-16), "ArmL": Pose(x=8, z=-30), "ForearmL": Pose(x=-22, z=88)}


def gesture(poses):
    """A clip that leaves the standing pose for these poses, and returns."""
    def at(t):
        rest, amount = standing(0), pulse(t, 0.25, 0.3)
        for name, pose in poses.items():
            start = rest.get(name, Pose())
            rest[name] = Pose(*(a + (b - a) * amount for a, b in zip((start.x, start.y, start.z), (pose.x, pose.y, pose.z))))
        return rest
    return at


# A greeting, and his answers to a tap on each part of him.
SALUTE = dict(ArmR=Pose(0, -30, 100), ForearmR=Pose(z=122), Head=Pose(x=-5))
GESTURES = {
    "Hero_Welcome": SALUTE,
    "Hero_Head": SALUTE,
    "Hero_Chest": dict(ArmR=Pose(-30, -55, 10), ForearmR=Pose(x=-105), Head=Pose(x=10)),
    "Hero_Stomach": dict(Chest=Pose(x=20), Head=Pose(x=-12), ArmR=Pose(-20, -60, 5), ForearmR=Pose(x=-70)),
    "Hero_LeftHand": dict(ArmL=Pose(-55, 45, -15), ForearmL=Pose(x=-80), Head=Pose(18, -14)),
    "Hero_RightHand": dict(ArmR=Pose(-95, 12), ForearmR=Pose(x=-5), Chest=Pose(y=-10), Head=Pose(y=14)),
}
GESTURE_SECONDS = 1.6
IDLE_SECONDS = 5


# The coat, skin, hair and headgear.
OFFICERS = {"marshal": (NAVY, SKIN, HAIR, peaked_cap()), "captain": (mix(PLUM, NAVY, 0.55), SKIN, AUBURN, beret()),
            "pilot": (ORANGE, TAN, YELLOW, flight_helmet()), "engineer": (GREEN, UMBER, NIGHT, hard_hat())}


def commander(name):
    model = officer(*OFFICERS[name])
    model.clip("Hero_Idle", IDLE_SECONDS, lambda t: standing(wave(2 * t)) | {"Head": Pose(y=10 * wave(t))})
    for name, poses in GESTURES.items():
        model.clip(name, GESTURE_SECONDS, gesture(poses), loops=False)
    return model


def commander_template(model):
    """With the animations that the client asks for by name, and a box to tap on each part of him."""
    states = [(name, "Hero_Idle", IDLE_SECONDS) for name in ("Hero_Idle", "IDLE_1")]
    states += [(name, name, GESTURE_SECONDS) for name in GESTURES]
    parts = [("Head", "Head", [0, 0.18, 0], [0.34, 0.4, 0.36]), ("Chest", "Chest", [0, 0.27, 0], [0.56, 0.36, 0.4]),
             ("Hips", "Tummy", [0, -0.03, 0], [0.46, 0.34, 0.34]),
             ("ForearmL", "Left_Forearm", [0, -0.16, 0], [0.22, 0.44, 0.4]), ("ForearmR", "Right_Forearm", [0, -0.16, 0], [0.22, 0.44, 0.4])]
    return {"layer": 11, "model": {"$asset": model, "bundle": "pt_common_character.bd"},
            "components": [{"$class": "RD_Visible_Animator", "m_kAnimationList_ActorState": [
                {"m_eAnimationName": name, "m_kStateName": state, "m_fAnimationLength": seconds} for name, state, seconds in states]}],
            "children": [{"name": node, "components": [{"$class": "BoxCollider", "Surface": surface, "Center": center, "Size": size}]}
                         for node, surface, center, size in parts]}


def files():
    for name in OFFICERS:
        title = name.title()
        yield f"Android/pt_common_character.bd/Commander{title}.glb", commander, name
        for quality in "", "_Low":
            yield f"Android/hr_{name}.bd/HR_{title}{quality}.json", commander_template, f"Commander{title}"
