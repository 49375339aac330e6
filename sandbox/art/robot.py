"""The hovering robot that speaks in guides. It is as large as the camera for plain speakers wants it."""
from kit.model import Model, Pose, pulse, wave
from kit.palette import CARBON, ENERGY, IRON, NIGHT, ORANGE, STEEL, TEAM, WHITE
from kit.shapes import ball, box, cylinder, lathe, panel, rod

IDLE_SECONDS, WELCOME_SECONDS = 3, 2


def robot():
    model = Model()
    hull = (lathe([(0.3, 0.1), (0.62, 0.5), (0.8, 1.15), (0.72, 1.6), (0.35, 1.75)], WHITE, 12)
            + lathe([(0.68, 0.6), (0.75, 0.85)], TEAM, 12) + cylinder(0.28, 0.3, CARBON, 10).at(y=1.7))
    core = rod((0, 1.25, 0.7), (0, 1.25, 0.83), 0.24, IRON, 10) + rod((0, 1.25, 0.8), (0, 1.25, 0.85), 0.16, ENERGY, 10).glowing()
    model.node("Hull", hull + core + lathe([(0.02, -0.5), (0.24, 0.1)], ENERGY).glowing(), (0, 1, 0))

    skull = box(1.7, 1.15, 1.25, WHITE, 0.24).at(y=1.92) + box(1.36, 0.72, 0.14, NIGHT, 0.06).at(0, 2.08, 0.6)
    ear = rod((0.8, 2.45, 0), (0.98, 2.45, 0), 0.32, TEAM, 10) + rod((0.95, 2.45, 0), (1.04, 2.45, 0), 0.17, STEEL, 10)
    aerial = rod((0.35, 3, 0), (0.48, 3.4, 0), 0.04, IRON) + ball(0.12, ORANGE).at(0.49, 3.45)
    smile = panel(0.24, 0.05, ENERGY).at(0, 2.2) + panel(0.11, 0.05, ENERGY).turned(z=35).at(0.155, 2.228).mirrored()
    eyes = rod((0.33, 2.51, -0.01), (0.33, 2.51, 0.01), 0.15, ENERGY, 10).mirrored()
    model.node("Head", skull + ear.mirrored() + aerial + (eyes + smile).glowing().at(z=0.675), (0, 1.9, 0), "Hull")

    model.pair("Arm", ball(0.24, TEAM).at(0.84, 1.42) + rod((0.84, 1.42, 0), (1, 0.9, 0), 0.1, CARBON), (0.84, 1.42, 0), "Hull")
    model.pair("Hand", rod((1, 0.95, 0), (1.05, 0.45, 0), 0.15, WHITE, 8, taper=1.3) + ball(0.19, IRON).at(1.06, 0.3), (1, 0.92, 0), "Arm")

    model.clip("Idle", IDLE_SECONDS, hovering)
    return model.clip("Welcome", WELCOME_SECONDS, waving, loops=False)


def hovering(t):
    return {"Hull": Pose(y=14, move=(0, 0.08 * wave(t), 0)), "Head": Pose(y=5 * wave(t)),
            "ArmR": Pose(z=4 * wave(t)), "ArmL": Pose(z=-4 * wave(t)), "HandR": Pose(x=-25), "HandL": Pose(x=-25)}


def waving(t):
    raised = pulse(t)
    return hovering(0) | {"Head": Pose(z=8 * raised), "ArmL": Pose(z=-80 * raised),
                          "HandL": Pose(x=-25 * (1 - raised), z=(-55 + 22 * wave(3 * t)) * raised)}


def template():
    states = ("IDLE_1", "Idle", IDLE_SECONDS), ("Hero_Welcome", "Welcome", WELCOME_SECONDS)
    return {"model": {"$asset": "Robot"}, "components": [{"$class": "RD_Visible_Animator", "m_kAnimationList_ActorState": [
        {"m_eAnimationName": name, "m_kStateName": state, "m_fAnimationLength": seconds} for name, state, seconds in states]}]}


def files():
    yield "Android/pt_model.bd/Robot.glb", robot
    yield "Android/pt_model.bd/DC_Robot_01.json", template
