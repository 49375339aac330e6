"""The heroes as a replayed battle shows them, and the markers of their sides."""
from kit.model import ROOT, Model, Pose, pulse, ramp, wave
from kit.palette import FOE, FRIEND
from kit.shapes import lathe, ring
from officers import OFFICERS, officer, standing

HEROES = "captain", "pilot", "engineer"


def running(t):
    stride = wave(t)
    return {ROOT: Pose(x=8, move=(0, 0.05 * abs(stride), 0)), "LegR": Pose(x=38 * stride), "LegL": Pose(x=-38 * stride),
            "ArmR": Pose(x=-40 * stride), "ArmL": Pose(x=40 * stride), "ForearmR": Pose(x=-70), "ForearmL": Pose(x=-70)}


def commanding(t):
    """He raises his arm, and brings it down towards the enemy."""
    up = pulse(t, 0.2, 0.15)
    return standing(0) | {"ArmR": Pose(x=up * (-170 + 80 * ramp(t, 0.3, 0.42))), "ForearmR": Pose(x=-10), "LegR": Pose(x=-22 * up),
                          "Chest": Pose(x=12 * up * ramp(t, 0.3, 0.42), y=-14 * up)}


def falling(t):
    down = ramp(t, 0.1, 0.8)
    return {ROOT: Pose(x=-88 * down, move=(0, 0.15 * down, 0)), "ArmR": Pose(z=60 * down), "ArmL": Pose(z=-60 * down)}


def hero(name):
    model = officer(*OFFICERS[name])
    model.clip("Idle", 2.5, lambda t: standing(wave(t))).clip("Run", 0.7, running)
    return model.clip("Attack", 1.6, commanding, loops=False).clip("Dead", 1, falling, loops=False)


def template(model):
    """The battle plays the animator's states itself, so no animation has a name."""
    return {"model": {"$asset": model}, "components": [{"$class": "RD_Visible_Animator"}]}


def marker(color):
    model = Model(ring(0.85, 0.12, 0.02, color, 16).glowing())
    model.node("Arrow", lathe([(0, 2.1), (0.26, 2.55), (0, 2.7)], color, 4), (0, 2.4, 0))
    return model.clip("Idle", 2, lambda t: {"Arrow": Pose(y=90 * t, move=(0, 0.08 * wave(t), 0))})


def files():
    for name in HEROES:
        bundle, title = f"Android/hr_{name}.bd/", name.title()
        yield f"{bundle}{title}.glb", hero, name
        yield f"{bundle}HR_{title}_L.json", template, title
    for side, color in ("Friend", FRIEND), ("Foe", FOE):
        yield f"Android/pt_gfx_rts.bd/HeroMarker{side}.glb", marker, color
