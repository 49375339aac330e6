"""The units of marches, drawn as the world's camera sees them. At the angle 0 they head up the screen, at 90 to the right."""
import numpy as np
from PIL import Image

from kit.model import ROOT, Model, Pose, wave
from kit.palette import CARBON, ENERGY, FIRE, FOE, FRIEND, GOLD, IRON, NIGHT, STEEL, TEAM, WHITE
from kit.render import Camera, render
from kit.shapes import box, cylinder, dome, panel, prism, profile, rock, rod
from units import UNITS

CELL, COLUMNS = 64, 20
ANGLES = 0, 45, 90, 135, 180
SIDES = {"Blue": FRIEND, "Red": FOE}
SHADOW_OPACITY = 0.3


def cart():
    cab = (profile([(0.3, 0.2), (0.85, 0.2), (0.85, 0.5), (0.7, 0.78), (0.3, 0.78)], 0.66, WHITE)
           + panel(0.52, 0.2, ENERGY).glowing().turned(x=-28).at(0, 0.645, 0.785))
    load = (box(0.72, 0.36, 0.95, TEAM, taper=1.15).at(0, 0.32, -0.32) + rock(0.3, GOLD, 1).at(0, 0.68, -0.12)
            + rock(0.28, STEEL, 2).at(0, 0.68, -0.55))
    model = Model(cab + box(0.68, 0.05, 0.4, TEAM).at(0, 0.78, 0.5) + box(0.5, 0.14, 1.5, IRON).at(y=0.18)
                  + rod((-0.42, 0.2, 0), (0.42, 0.2, 0), 0.2, CARBON, 8).row(3, z=0.52))
    model.node("Load", load, (0, 0.32, -0.3))
    return model.clip("run", 1, lambda t: {ROOT: Pose(x=1.5 * wave(t), move=(0, 0.02 * wave(2 * t), 0)), "Load": Pose(z=4 * wave(t, 0.3))})


def spy_plane():
    wing = (prism([(0, 0.7), (1, -0.25), (0.95, -0.45), (0, -0.2)], 0.06, TEAM)
            + profile([(-0.45, 0), (-0.2, 0), (-0.45, 0.25)], 0.04, WHITE).at(0.96))
    body = dome(0.22, WHITE).scaled(1, 0.9, 2.8).at(0, 0.04, 0.1) + cylinder(0.3, 0.06, STEEL).at(0, 0.3, -0.15)
    lights = dome(0.1, ENERGY, 6).at(0, 0.16, 0.42) + rod((0, 0.08, -0.45), (0, 0.08, -0.85), 0.09, FIRE, taper=0)
    return Model(wing.mirrored() + body + lights.glowing()).clip("run", 1, lambda t: {ROOT: Pose(move=(0, 0.8, 0))})


def framing(shapes):
    """A camera that has all of the shapes and their shadows in its picture, and where the origin is in it."""
    points = np.concatenate([shape.points.reshape(-1, 3) for shape in shapes])
    axes = Camera.orbiting(np.zeros(3), 1, yaw=180, pitch=45).axes()
    x, y, _ = (np.concatenate([points, points * (1, 0, 1)]) @ axes).T
    span, middle = 1.08 * max(2 * abs(x).max(), np.ptp(y)), (y.min() + y.max()) / 2
    return Camera.orbiting(axes[:, 1] * middle, span, yaw=180, pitch=45), [0.5, round(0.5 - middle / span, 3)]


def frame(shape, camera):
    """The shadow lies straight below, so that the picture can be mirrored."""
    outline = render(shape.scaled(1, 0.001, 1), CELL, camera=camera, samples=2).getchannel("A")
    picture = Image.new("RGBA", (CELL, CELL), NIGHT)
    picture.putalpha(outline.point(lambda alpha: round(alpha * SHADOW_OPACITY)))
    picture.alpha_composite(render(shape, CELL, camera=camera))
    return picture


def sprites(side, name, make, actions, count):
    """Every frame of one unit, with its settings. The sprites are as large as the model is."""
    model = make().for_team(SIDES[side])
    poses = {(action, i): model.shape(action, i / count) for action in actions for i in range(count)}
    shapes = {f"{side}_{name}_{action}_Angle{angle:03}_{i}": shape.turned(y=angle) for angle in ANGLES
              for (action, i), shape in poses.items()}
    camera, pivot = framing(shapes.values())
    return [(frame(shape, camera), {"name": title, "pivot": pivot, "pixelsPerUnit": round(CELL / camera.span, 2)})
            for title, shape in shapes.items()]


def atlas(units):
    frames = [each for unit in units for each in sprites(*unit)]
    picture = Image.new("RGBA", (COLUMNS * CELL, -(-len(frames) // COLUMNS) * CELL))
    picture.settings = {"sprites": []}
    for i, (image, settings) in enumerate(frames):
        x, y = i % COLUMNS * CELL, i // COLUMNS * CELL
        picture.paste(image, (x, y))
        picture.settings["sprites"].append(settings | {"area": [x, picture.height - y - CELL, CELL, CELL]})
    return picture


def files():
    for name, side in ("ALLSprite", "Blue"), ("Red_ALLSprite", "Red"):
        yield f"Android/{name.lower()}.bd/{name}.png", atlas, [(side, unit, make, ("run", "attack"), 10) for unit, make in UNITS.items()]
    yield "Android/allsprite0.bd/ALLSprite0.png", atlas, [(side, name, make, ("run",), count) for side in SIDES
                                                          for name, make, count in (("Cart", cart, 10), ("SpyPlane", spy_plane, 1))]
