"""The land of the world map, and what grows on it. Each model reaches from its origin towards +x and +z."""
import numpy as np

from kit.model import Model, ramp
from kit.palette import CARBON, EARTH, ENERGY, GRASS, LEAVES, MOSS, PLUM, ROCK, SAND, STEEL, TEAM, WATER, WHITE, YELLOW, mix
from kit.shapes import Shape, cone, join, prism, rock, rod, terrain, triangles
from scenery.nature import ripples
from scenery.props import without_underside

SIZE = 15
LINES = np.arange(SIZE + 1.0)


def inland(x, z):
    """0 at a piece's edges, where all pieces are alike, and 1 well within."""
    return ramp(np.minimum(x, SIZE - x), 0, 4) * ramp(np.minimum(z, SIZE - z), 0, 4)


def grass(x, z):
    """Its shades repeat from piece to piece."""
    u, v = np.multiply((x, z), 2 * np.pi / SIZE)
    return mix(GRASS, MOSS, 0.3 + 0.14 * np.sin(u + 2 * np.sin(v)) + 0.1 * np.sin(2 * v + u) + 0.07 * np.sin(37 * u * v))


def uneven(land):
    """The inner corners of the grid are pushed aside, so that it doesn't show."""
    x, _, z = land.points.transpose(2, 0, 1)
    push = 0.28 * (x % SIZE > 0) * (z % SIZE > 0)
    return Shape(land.points + np.stack([push * np.sin(12.9 * x + 78.2 * z), 0 * x, push * np.sin(39.3 * x + 11.1 * z)], axis=2),
                 land.colors, land.glows)


def blades(*places):
    """Grass that lies flat, away from the camera: it seems to stand, and never pierces what is built on it."""
    def blade(x, angle, length):
        return triangles([(-0.045, 0, 0), (0, 0, length), (0.045, 0, 0)], TEAM).turned(y=angle).at(x)

    return join(blade(*place) for place in places).turned(y=45)


TUFTS = (blades((-0.1, -30, 0.24), (0, 0, 0.38), (0.1, 28, 0.28)), blades((-0.05, -14, 0.34), (0.06, 18, 0.26)),
         blades((-0.17, -38, 0.2), (-0.06, -12, 0.36), (0.05, 10, 0.3), (0.15, 34, 0.24)))
FLOWER = triangles([(0.06, 0, 0), (-0.06, 0, 0), (0, 0, 0.1), (-0.06, 0, 0.065), (0.06, 0, 0.065), (0, 0, -0.035)], TEAM)


def growth(color, height, seed):
    """Tufts of grass, and here and there a few flowers."""
    chance = np.random.default_rng(seed)
    for x, z in chance.uniform(0.4, SIZE - 0.4, (90, 2)):
        shade = mix(color(x, z), LEAVES if chance.random() < 0.65 else YELLOW, chance.uniform(0.2, 0.4))
        yield (TUFTS[chance.integers(len(TUFTS))].scaled(chance.uniform(0.7, 1.15)).repainted(TEAM, shade)
               .at(x, height(x, z) + 0.02, z))
    for x, z in chance.uniform(1, SIZE - 1, (6, 2)):
        petals = (WHITE, YELLOW, PLUM)[chance.integers(3)]
        for dx, dz in chance.normal(0, 0.3, (4, 2)):
            yield FLOWER.repainted(TEAM, petals).at(x + dx, height(x + dx, z + dz) + 0.03, z + dz)


def piece(color, amount, roughness, seed):
    """Grass with patches of a colour. It never rises above 0, so that nothing on it is buried."""
    def patches(x, z):
        return inland(x, z) * ramp(ripples(2.2 * x + seed, 2.2 * z - seed) + amount, 0, 0.9)

    def height(x, z):
        return -roughness * inland(x, z) * (1 + np.sin(2.1 * x + seed) * np.sin(1.7 * z + x)) / 2

    def painted(x, z):
        return mix(grass(x, z), color, patches(x, z))

    land = uneven(terrain(LINES, LINES, height, lambda x, y, z, normal: painted(x, z)))
    return Model(land + join(growth(painted, height, seed)))


def ridge(across, along):
    """The mountains around the world."""
    angle = 2 * np.pi * along / SIZE
    crest = 4.2 + 1.1 * np.sin(2 * angle) + 0.7 * np.sin(3 * angle + 1)
    return (1 - abs(2 * across / SIZE - 1)) ** 1.3 * (crest + 0.7 * np.sin(5 * angle + 2.3 * across))


def mountains(height):
    def color(x, y, z, normal):
        return grass(x, z) if y < 0.6 else WHITE if y > 3.5 else mix(ROCK, STEEL, y / 6)

    return Model(uneven(terrain(LINES, LINES, height, color)))


def grove():
    """2 by 2 tiles, as the crag."""
    def tree(x, z, size, shade):
        color = mix(LEAVES, MOSS, shade)
        return (cone(0.07, 0.5, EARTH, 3) + cone(0.36, 0.62, color, 5).at(y=0.15)
                + cone(0.25, 0.55, mix(color, GRASS, 0.25), 5).at(y=0.5)).scaled(size).turned(y=90 * x).at(x, -0.1, z)

    trees = ((0.4, 0.5, 0.9, 0.5), (1.1, 0.35, 0.75, 0.8), (1.65, 0.75, 1.05, 0.1), (0.95, 1.05, 1.3, 0), (0.35, 1.35, 1, 0.3),
             (1.55, 1.55, 1.15, 0.4), (0.85, 1.7, 0.85, 0.7))
    return join(tree(*each) for each in trees)


def crag():
    stones = (rock(0.7, ROCK, 3).scaled(1, 2, 1).at(1.15, 0, 1.15) + rock(0.45, ROCK, 5).scaled(1, 1.5, 1).at(0.55, 0, 1)
              + rock(0.35, ROCK, 8).at(1.3, -0.03, 0.42) + rock(0.2, ROCK, 9).at(0.45, -0.03, 0.4))
    return stones.graded({0: ROCK, 1.3: mix(STEEL, WHITE, 0.4)})


def pond():
    """3 by 3 tiles."""
    shore = np.array([np.multiply((np.sin(angle), np.cos(angle)), 1.25 + 0.2 * np.sin(2 * angle + 1) + 0.1 * np.sin(3 * angle))
                      for angle in np.arange(11) * 2 * np.pi / 11])
    layers = join(prism(shore * size, 0.02, color).at(y=0.02 * i)
                  for i, (size, color) in enumerate(((1, SAND), (0.85, mix(WATER, ENERGY, 0.4)), (0.6, WATER))))
    reeds = cone(0.06, 0.4, LEAVES, 3).turned(x=14).at(z=0.06).around(4)
    return (layers.only(layers.normals()[:, 1] > 0.5) + reeds.at(0.9, 0, 0.7) + reeds.at(-1, 0, 0.1)
            + rock(0.22, ROCK, 1).at(0.3, 0, 1.15)).at(1.5, 0, 1.5)


def brambles(seed):
    """One tile."""
    chance, color = np.random.default_rng(seed), mix(EARTH, CARBON, 0.45)

    def vine(heading):
        knee, tip = (0, chance.uniform(0.25, 0.5), 0.22), (chance.uniform(-0.25, 0.25), chance.uniform(0.05, 0.4), 0.6)
        return (rod((0, -0.1, 0), knee, 0.08, color, 3, taper=0.8) + rod(knee, tip, 0.07, color, 3, taper=0)
                + cone(0.05, 0.2, mix(PLUM, color, 0.3), 3).turned(x=-20).at(*knee)).turned(y=heading)

    return join(vine(60 * i + chance.uniform(0, 50)).at(chance.uniform(0.38, 0.62), 0, chance.uniform(0.38, 0.62)) for i in range(6))


def decoration(make, *arguments):
    return Model(without_underside(make(*arguments)))


def files():
    bundle = "Android/pt_terrain.bd/"
    yield bundle + "Plain.glb", piece, mix(GRASS, YELLOW, 0.16), 0.3, 0.04, 1
    yield bundle + "Hills.glb", piece, mix(MOSS, ROCK, 0.45), 0.45, 0.16, 12
    yield bundle + "Forest.glb", piece, mix(MOSS, LEAVES, 0.45), 0.7, 0.06, 23
    yield bundle + "Dunes.glb", piece, mix(SAND, GRASS, 0.2), 0.6, 0.1, 37
    yield bundle + "BorderAlongX.glb", mountains, lambda x, z: ridge(z, x)
    yield bundle + "BorderAlongZ.glb", mountains, ridge
    yield bundle + "Corner.glb", mountains, lambda x, z: np.maximum(ridge(x, z), ridge(z, x))
    for name, make in ("Grove", grove), ("Crag", crag), ("Pond", pond):
        yield f"Android/pt_deco.bd/{name}.glb", decoration, make
    for number in range(1, 5):
        yield f"Android/pt_deco.bd/Brambles_{number:02}.glb", decoration, brambles, number
