"""The whole world in small, for its overview: a square for each chunk, in the colour of its terrain piece."""
import numpy as np

from chunks import SIDE, piece
from kit.model import Model
from kit.palette import EARTH, GOLD, GRASS, LEAVES, LIGHT, ROCK, SAND, STEEL, WHITE, mix
from kit.shapes import box, cone, join, terrain

HALF = 3.5  # of its side, as in the template Index_Map_01
CELL = 2 * HALF / SIDE
# Pale, since the overview writes the cities' names in grey.
COLORS = {name: mix(LIGHT, color, 0.45) for name, color in
          {"Plain": GRASS, "Hills": mix(GRASS, STEEL, 0.3), "Forest": mix(GRASS, LEAVES, 0.3), "Dunes": mix(SAND, GRASS, 0.3)}.items()}


def piece_at(x, z):
    return piece(int((z + HALF) / CELL) + 1, int((x + HALF) / CELL) + 1)


def model():
    lines = np.linspace(-HALF, HALF, SIDE + 1)
    land = terrain(lines, lines, lambda x, z: 0 * x, lambda x, y, z, normal: COLORS[piece_at(x, z)])
    chance = np.random.default_rng(5)
    marks = {"Forest": cone(0.035, 0.08, mix(LEAVES, LIGHT, 0.35), 4), "Hills": cone(0.06, 0.04, COLORS["Hills"], 5)}
    scenery = join(marks[piece_at(x, z)].at(x, 0, z) for x, z in chance.uniform(0.1 - HALF, HALF - 0.1, (900, 2)) if piece_at(x, z) in marks)
    peaks = join(cone(0.17, chance.uniform(0.14, 0.3), ROCK, 5).turned(y=chance.uniform(0, 72)).at(x, 0, HALF + 0.12)
                 for x in np.linspace(-HALF - 0.12, HALF, 42)).graded({0.1: ROCK, 0.28: WHITE})
    base = box(2 * HALF + 0.6, 0.25, 2 * HALF + 0.6, EARTH).at(y=-0.26) + box(2 * HALF + 0.75, 0.08, 2 * HALF + 0.75, GOLD).at(y=-0.34)
    return Model(land + scenery + peaks.around(4) + base)
