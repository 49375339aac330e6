"""The built-in resources of the replayed battle: its crowds in both qualities, their shadow, and their shots."""
import dataclasses

import numpy as np

from kit import gltf
from kit.model import ROOT, Model, Pose, ramp, wave
from kit.palette import CARBON, ENERGY, FIRE, FOE, IRON, LAMP, ORANGE, STEEL, TEAM, WHITE, YELLOW
from kit.shapes import box, cylinder, lathe, rod, stack
from units import aircraft, infantry, mecha, recoil, tank

FOLDER = "ECSBattleRes/"
LEVELS = range(1, 5)
# The low quality fires at the fourth frame of an attack, and holds the fifth of a death.
CLIPS = [{"name": "idle", "frames": 16}, {"name": "attack", "frames": 16}, {"name": "die", "frames": 5, "loops": False}]


def trap():
    """A gun on the wall. It has no side's colour, since the battle never swaps that of traps."""
    model = Model(cylinder(0.62, 0.16, IRON, 6) + cylinder(0.46, 0.3, STEEL, 6, taper=0.75).at(y=0.16), skinned=True)
    model.node("Turret", stack([(0.46, 0.6, 0.66), (0.62, 0.84, 0.9), (0.92, 0.56, 0.56, -0.08)], YELLOW)
               + box(0.18, 0.34, 0.56, WHITE).at(0.48, 0.52).mirrored() + box(0.3, 0.07, 0.08, ENERGY).at(0, 0.8, 0.26), (0, 0.46, 0))
    barrel = rod((0, 0.66, 0.3), (0, 0.66, 1.1), 0.07, CARBON, 4) + box(0.17, 0.17, 0.14, ORANGE).at(0, 0.575, 1.1)
    model.node("Guns", barrel.row(2, x=0.34), (0, 0.66, 0.3), "Turret")
    for still in "idle", "run":
        model.clip(still, 1, lambda t: {"Turret": Pose(y=14 * wave(t))})
    model.clip("attack", 0.7, lambda t: {"Turret": Pose(x=-5 * recoil(t)), "Guns": Pose(move=(0, 0, -0.26 * recoil(t)))})
    return model.clip("die", 1, lambda t: {ROOT: Pose(move=(0, -0.2 * t, 0)), "Turret": Pose(x=35 * ramp(t, 0, 0.8))}, loops=False)


def reshaped(model, change):
    model.nodes = {name: dataclasses.replace(node, shape=change(node.shape)) for name, node in model.nodes.items()}
    return model


def soldier():
    """All his armour has the side's colour; from afar his helmet alone wouldn't show it."""
    return reshaped(infantry(), lambda shape: shape.repainted(WHITE, TEAM))


UNITS = {"Armor": mecha, "Infantry": soldier, "Plane": aircraft, "Tank": tank}


def for_crowds(make):
    """Red, which the materials can turn blue, and with nothing that glows, so that it takes one material."""
    model = reshaped(make().for_team(FOE), lambda shape: dataclasses.replace(shape, glows=np.zeros(len(shape), bool)))
    idle = model.clips["idle"][1]
    model.clip("idle", 1, lambda t: idle(0.03 * wave(t)))  # the battle plays every clip in a second
    model.settings = {"clips": CLIPS}
    return model


def shot(outline, color):
    """An outline of (radius, z), turned about the way that it flies."""
    return Model(lathe(outline, color, 4).turned(x=90).glowing())


def flash():
    spike = lathe([(0, -0.5), (0.16, 0), (0, 0.5)], FIRE, 3)
    return Model((spike.turned(z=45).mirrored() + lathe([(0, -0.2), (0.22, 0.1), (0, 1)], LAMP, 4).turned(x=90)).glowing())


SHOTS = {"Tracer": (shot, [(0, -1), (0.5, 0.6), (0, 1)], LAMP), "Bolt": (shot, [(0, -1), (0.5, 0.6), (0, 1)], ENERGY),
         "Shell": (shot, [(0, -1), (0.5, 0.2), (0, 1)], FIRE), "Flash": (flash,)}


def asset(name):
    return {"$asset": FOLDER + name}


def renderer(material, **fields):
    return {"$class": "MeshRenderer", "Materials": [asset("Materials/" + material)], "CastsShadows": False,
            "ReceivesShadows": False, **fields}


def figure(model, material):
    return {"model": asset("Models/" + model), "components": [{"$class": "BakedClipPlayer"}, renderer(material)]}


def contents():
    """Each file's path below FOLDER, and what makes it."""
    for name, make in (UNITS | {"Trap": trap}).items():
        yield f"Models/{name}.glb", for_crowds, make
    yield "Models/Quad.glb", gltf.quad
    for name, make in SHOTS.items():
        yield f"Models/{name}.glb", *make
        yield f"Bullet_FX_Prefabs/Bullet_Low/{name}.json", dict, {
            "components": [renderer("Shot", Mesh=asset("Models/" + name))]}

    # The high quality switches the colour of "Unit" itself.
    materials = {"BlueUnit": {"shader": "Lit", "_ISBLUE_ON": 1}, "RedUnit": {"shader": "Lit"}, "Unit": {"shader": "Lit"},
                 "Trap": {"shader": "Lit"}, "Shadow": {"shader": "Blob Shadow"}, "Shot": {"shader": "Unlit"}}
    for name, material in materials.items():
        yield f"Materials/{name}.material.json", dict, material
    for name in "BlueUnit", "RedUnit", "Trap":
        yield f"{name}.json", dict, {"components": [renderer(name)]}
    yield "Shadow.json", dict, {"components": [renderer("Shadow", Mesh=asset("Models/Quad"))]}

    for kind in UNITS:
        for level in LEVELS:
            yield f"RTS_High/C_{kind}_T{level}_L_RTS.json", figure, kind, "Unit"
            for side in "Blue", "Red":
                yield f"RTS_Low/C_{kind}_T{level}_L_RTS_{side}.json", figure, kind, side + "Unit"
    for number in range(1, 5):
        yield f"RTS_High/City_Trap_L_0{number}.json", figure, "Trap", "Trap"
        yield f"RTS_Low/City_Trap_L_0{number}_Red.json", figure, "Trap", "Trap"


def files():
    for path, *how in contents():
        yield f"resources.bd/{FOLDER}{path}", *how
