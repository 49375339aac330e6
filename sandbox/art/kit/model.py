"""Models: shapes on named nodes, and clips that move the nodes.

    model = Model(cylinder(1, 2, WHITE))
    model.node("Dish", dome(1, STEEL).at(y=2), pivot=(0, 2, 0))
    model.clip("idle", 4, lambda t: {"Dish": Pose(y=360 * t)})
"""
import copy
import dataclasses

import numpy as np

from kit import gltf
from kit.shapes import NOTHING, Shape, join
from kit.space import rotation

ROOT = "Body"


@dataclasses.dataclass(frozen=True)
class Pose:
    """How a node differs from its rest: angles about its pivot, a move, a scale."""

    x: float = 0
    y: float = 0
    z: float = 0
    move: tuple = (0, 0, 0)
    scale: float = 1


@dataclasses.dataclass(frozen=True)
class Node:
    shape: Shape
    pivot: np.ndarray
    parent: str


class Model:
    """Its first node is ROOT. A skinned one is one mesh whose nodes are bones; in another each node has a mesh."""

    def __init__(self, shape=NOTHING, skinned=False):
        self.nodes = {ROOT: Node(shape, np.zeros(3), None)}
        self.clips = {}
        self.skinned = skinned
        self.settings = {}  # what glTF can't tell; written to a file beside it

    def node(self, name, shape=NOTHING, pivot=(0, 0, 0), parent=ROOT):
        """Shape and pivot are given where they are in the whole model. Without a shape it marks a place."""
        self.nodes[name] = Node(shape, np.array(pivot, float), parent)
        return self

    def pair(self, name, shape, pivot, parent=ROOT):
        """The node `name`R, and its mirror image `name`L. Their parent may be such a pair, too."""
        for side, half, x in ("R", shape, pivot[0]), ("L", shape.flipped(), -pivot[0]):
            self.node(name + side, half, (x, *pivot[1:]), parent if parent in self.nodes else parent + side)
        return self

    def clip(self, name, seconds, poses, loops=True):
        """`poses(t)` gives the nodes' poses by their names, for t from 0 to 1."""
        self.clips[name] = seconds, poses
        if not loops:
            self.settings.setdefault("clips", []).append({"name": name, "loops": False})
        return self

    def for_team(self, color):
        model = copy.copy(self)
        model.nodes = {name: dataclasses.replace(node, shape=node.shape.for_team(color))
                       for name, node in self.nodes.items()}
        return model

    def shape(self, clip=None, t=0):
        """All of it as one shape: at rest, or at a moment of a clip."""
        poses = self.clips[clip][1](t) if clip else {}
        placements = {None: (np.eye(3), np.zeros(3))}
        for name, node in self.nodes.items():
            pose, (outer, offset) = poses.get(name, Pose()), placements[node.parent]
            own = rotation(pose.x, pose.y, pose.z) * pose.scale
            placements[name] = outer @ own, outer @ (node.pivot + pose.move - own @ node.pivot) + offset
        return join(node.shape.transformed(*placements[name]) for name, node in self.nodes.items())

    def keys(self, clip, rate=20):
        """The times of a clip's keys, and every node's poses at them."""
        seconds, poses = self.clips[clip]
        moments = np.linspace(0, 1, max(2, round(seconds * rate) + 1))
        keys = [poses(t) for t in moments]
        if unknown := set().union(*keys) - set(self.nodes):
            raise KeyError(f"the clip {clip} moves nodes that the model lacks: {unknown}")
        return moments * seconds, {name: [key.get(name, Pose()) for key in keys] for name in self.nodes}

    def encode(self):
        return gltf.encode(self)


def wave(t, phase=0):
    """Swings between -1 and 1, once for each whole t."""
    return np.sin(2 * np.pi * (t + phase))


def ramp(t, start, end):
    """Rises smoothly from 0 at `start` to 1 at `end`."""
    fraction = np.clip((t - start) / (end - start), 0, 1)
    return fraction * fraction * (3 - 2 * fraction)


def pulse(t, rise=0.2, fall=0.2):
    """Rises from 0 to 1 within `rise`, stays, and is back at 0 when t is 1."""
    return ramp(t, 0, rise) - ramp(t, 1 - fall, 1)
