"""Writes a model as binary glTF 2.0. Colours are in the vertices; what glows has a second, unlit material."""
import json
import struct

import numpy as np

from kit.shapes import join
from kit.space import quaternion

MIRROR = np.array([-1, 1, 1])  # glTF is right-handed
MIRROR_ROTATION = np.array([1, -1, -1, 1])
COMPONENTS = {"uint8": 5121, "uint16": 5123, "uint32": 5125, "float32": 5126}
TYPES = {1: "SCALAR", 2: "VEC2", 3: "VEC3", 4: "VEC4", 16: "MAT4"}
MATERIALS = [{"name": "Paint", "pbrMetallicRoughness": {"metallicFactor": 0}},
             {"name": "Glow", "extensions": {"KHR_materials_unlit": {}}}]


def linear(colors):
    return np.where(colors <= 0.04045, colors / 12.92, ((colors + 0.055) / 1.055) ** 2.4)


class Document:
    def __init__(self):
        self.json = {"asset": {"version": "2.0"}, "extensionsUsed": ["KHR_materials_unlit"], "materials": MATERIALS}
        self.buffer = bytearray()

    def add(self, kind, entry):
        self.json.setdefault(kind, []).append(entry)
        return len(self.json[kind]) - 1

    def accessor(self, values, dtype="float32"):
        rows = np.asarray(values).astype(dtype).reshape(len(values), -1)
        view = self.add("bufferViews", {"buffer": 0, "byteOffset": len(self.buffer), "byteLength": rows.nbytes})
        self.buffer += rows.tobytes() + bytes(-rows.nbytes % 4)
        return self.add("accessors", {
            "bufferView": view, "componentType": COMPONENTS[dtype], "type": TYPES[rows.shape[1]], "count": len(rows),
            "min": rows.min(axis=0).tolist(), "max": rows.max(axis=0).tolist()})

    def primitive(self, shape, material, joints):
        """`joints` has the bone of each triangle, or is None."""
        columns = [(shape.points[:, ::-1] * MIRROR).reshape(-1, 3), np.repeat(shape.normals() * MIRROR, 3, axis=0),
                   linear(shape.colors[:, ::-1]).reshape(-1, 3)]
        if joints is not None:
            columns.append(np.repeat(joints, 3))
        vertices, indices = np.unique(np.column_stack(columns).round(5) + 0.0, axis=0, return_inverse=True)
        attributes = {name: self.accessor(vertices[:, 3 * i:3 * i + 3])
                      for i, name in enumerate(("POSITION", "NORMAL", "COLOR_0"))}
        if joints is not None:
            attributes["JOINTS_0"] = self.accessor(vertices[:, 9:] * (1, 0, 0, 0), "uint8")
            attributes["WEIGHTS_0"] = self.accessor(np.tile((1, 0, 0, 0), (len(vertices), 1)))
        return {"attributes": attributes, "material": material,
                "indices": self.accessor(indices, "uint16" if len(vertices) < 0xFFFF else "uint32")}

    def mesh(self, name, shape, joints=None):
        return self.add("meshes", {"name": name, "primitives": [
            self.primitive(shape.only(chosen), material, None if joints is None else joints[chosen])
            for material, chosen in enumerate((~shape.glows, shape.glows)) if chosen.any()]})

    def encode(self):
        text = json.dumps(self.json | {"buffers": [{"byteLength": len(self.buffer)}]}, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        chunks = struct.pack("<I4s", len(text), b"JSON") + text + struct.pack("<I4s", len(self.buffer), b"BIN") + self.buffer
        return struct.pack("<4sII", b"glTF", 2, 12 + len(chunks)) + chunks


def rest_position(model, name):
    node = model.nodes[name]
    return node.pivot - model.nodes[node.parent].pivot if node.parent else node.pivot


def add_nodes(document, model):
    names = list(model.nodes)
    for name, node in model.nodes.items():
        entry = {"name": name, "translation": (rest_position(model, name) * MIRROR).tolist()}
        if children := [names.index(child) for child in names if model.nodes[child].parent == name]:
            entry["children"] = children
        if len(node.shape) and not model.skinned:
            entry["mesh"] = document.mesh(name, node.shape.at(*-node.pivot))
        document.add("nodes", entry)


def add_skin(document, model):
    """Gives the index of the node that shows it."""
    nodes = list(model.nodes.values())
    inverse_binds = np.tile(np.eye(4), (len(nodes), 1, 1))
    inverse_binds[:, 3, :3] = [-node.pivot * MIRROR for node in nodes]  # stored column by column
    skin = document.add("skins", {"joints": list(range(len(nodes))), "inverseBindMatrices": document.accessor(inverse_binds)})
    joints = np.repeat(np.arange(len(nodes)), [len(node.shape) for node in nodes])
    return document.add("nodes", {"name": "Skin", "skin": skin,
                                  "mesh": document.mesh("Skin", join(node.shape for node in nodes), joints)})


def tracks(model, keys):
    """The values of every property of every node, each with its value at rest."""
    for index, (name, poses) in enumerate(keys.items()):
        rest = rest_position(model, name)
        yield (index, "translation"), [(rest + pose.move) * MIRROR for pose in poses], rest * MIRROR
        yield (index, "rotation"), [quaternion(pose.x, pose.y, pose.z) * MIRROR_ROTATION for pose in poses], (0, 0, 0, 1)
        yield (index, "scale"), [[pose.scale] * 3 for pose in poses], (1, 1, 1)


def add_clips(document, model):
    """Each clip sets all that any of them moves, so that none leaves something behind for the next."""
    clips = {}
    for name in model.clips:
        times, keys = model.keys(name)
        clips[name] = times, list(tracks(model, keys))
    moved = {target for _, found in clips.values() for target, values, rest in found if not np.allclose(values, rest)}
    for name, (times, found) in clips.items():
        used, clock = [(target, values) for target, values, _ in found if target in moved], document.accessor(times)
        document.add("animations", {
            "name": name, "samplers": [{"input": clock, "output": document.accessor(values)} for _, values in used],
            "channels": [{"sampler": i, "target": {"node": node, "path": path}} for i, ((node, path), _) in enumerate(used)]})


def quad(lies=False):
    """A square of size 1 about the origin, seen from -z or from above. Unlike shapes it has texture coordinates."""
    document, corners = Document(), np.array([(0, 0), (1, 0), (1, 1), (0, 1)])
    positions = np.column_stack([corners - 0.5, np.zeros(4)])
    attributes = {"POSITION": document.accessor(positions[:, [0, 2, 1]] if lies else positions),
                  "TEXCOORD_0": document.accessor(1 - corners)}
    primitive = {"attributes": attributes, "material": 1, "indices": document.accessor([0, 2, 1, 0, 3, 2], "uint16")}
    node = document.add("nodes", {"name": "Quad", "mesh": document.add("meshes", {"name": "Quad", "primitives": [primitive]})})
    document.json["scene"] = document.add("scenes", {"nodes": [node]})
    return document.encode()


def encode(model):
    document = Document()
    add_nodes(document, model)
    roots = [0, add_skin(document, model)] if model.skinned else [0]
    document.json["scene"] = document.add("scenes", {"nodes": roots})
    add_clips(document, model)
    return document.encode()
