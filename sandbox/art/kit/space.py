"""Vectors and rotations as the engine has them: x to the right, y up, z forward, angles in degrees."""
import numpy as np


def normalized(vectors):
    vectors = np.asarray(vectors, float)
    return vectors / np.maximum(np.linalg.norm(vectors, axis=-1, keepdims=True), 1e-12)


def quaternion(x=0, y=0, z=0):
    """A rotation about z, then x, then y. Positive angles tip the nose down, turn it right and lift the right side."""
    half = np.radians([x, y, z]) / 2
    (sx, sy, sz), (cx, cy, cz) = np.sin(half), np.cos(half)
    return np.array([cy * sx * cz + sy * cx * sz, sy * cx * cz - cy * sx * sz,
                     cy * cx * sz - sy * sx * cz, cy * cx * cz + sy * sx * sz])


def rotation(x=0, y=0, z=0):
    """The same rotation as a matrix."""
    i, j, k, w = quaternion(x, y, z)
    cross = np.array([[0, -k, j], [k, 0, -i], [-j, i, 0]])
    return np.eye(3) + 2 * w * cross + 2 * cross @ cross


def facing(direction):
    """The matrix that turns z into the direction, and keeps x level."""
    forward = normalized(direction)
    right = normalized(np.cross((0, 1, 0), forward)) if abs(forward[1]) < 0.9999 else np.array([1.0, 0, 0])
    return np.column_stack([right, np.cross(forward, right), forward])
