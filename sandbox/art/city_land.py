"""The valley of the city, in the city's own coordinates, and the pieces of its roads.

The nodes Meadow, Shade, Yard and Foliage are pale. They get their colour from the texture of the season."""
import numpy as np
from PIL import Image

from kit.model import Model, ramp
from kit.palette import ASPHALT, CONCRETE, EARTH, ENERGY, GRASS, IRON, LAMP, LEAVES, ROCK, SAND, STEEL, WATER, WHITE, YELLOW, mix, rgb
from kit.shapes import box, cone, join, patch, rock, terrain, triangles
from kit.space import rotation
from scenery.nature import ripples
from scenery.props import without_underside

WEST, EAST, SOUTH, NORTH = 50, 110, 20, 66  # the wall, and the land behind it that can be built on
GATE = 43
WATER_LEVEL = -0.7
SUN_ANGLES = 52, -28, 0
TO_SUN = rotation(*SUN_ANGLES) @ (0, 0, -1)
SEASONS = {"Summer": {"Meadow": mix(GRASS, YELLOW, 0.06), "Yard": mix(GRASS, SAND, 0.42), "Foliage": mix(LEAVES, GRASS, 0.35)},
           "Winter": {"Meadow": "#f2f7fc", "Yard": "#d5dfe8", "Foliage": "#a9c9c4"},
           "Desert": {"Meadow": "#e6c58a", "Yard": "#d9b98c", "Foliage": "#9a9c58"}}


def outside(x, z):
    """How far a place is from the city."""
    return np.hypot(np.maximum(np.maximum(WEST - x, x - EAST), 0), np.maximum(np.maximum(SOUTH - z, z - NORTH), 0))


def from_river(x, z):
    """It passes before the wall, and bends to run along the south."""
    return abs(np.hypot(np.maximum(58 - x, 0), np.maximum(28 - z, 0)) - 18 - 2 * ripples(0.6 * x, 0.6 * z))


def height(x, z):
    behind = np.maximum(x - EAST, z - NORTH) * ramp(x, 42, 54)  # mountains rise only where they hide nothing
    hills = (ramp(outside(x, z), 3, 14) * (1.2 + 1.2 * ripples(x, z))
             + ramp(behind, 4, 24) * (9 + 6 * ripples(0.8 * x, 0.8 * z) + ripples(3 * z, 3 * x)))
    beside_road = np.where(x < WEST, ramp(abs(z - GATE), 3, 10), 1)
    return hills * beside_road * ramp(from_river(x, z), 3, 9) - 2 * (1 - ramp(from_river(x, z), 1, 4.5))


def pale(brightness):
    return np.array([brightness, 0.25 + 0.75 * brightness, brightness])


def ground():
    """It receives shadows, and needs to cast none."""
    xs = np.arange(WEST - 50, EAST + 51, 2.5)
    zs = np.concatenate([np.arange(SOUTH - 45, SOUTH, 2.5), np.arange(SOUTH, NORTH, 2), np.arange(NORTH, NORTH + 51, 2.5)])
    land = terrain(xs, zs, height, lambda x, y, z, normal: pale(0.9 + 0.09 * ripples(1.5 * x, 1.5 * z)))
    x, y, z = land.points.mean(axis=1).T
    is_rock, is_bank = (y > 3) & (land.normals()[:, 1] < 0.8) | (y > 8), land.points[..., 1].max(axis=1) < -0.3
    is_meadow = ~is_rock & ~is_bank & (outside(x, z) > 0)
    yard = terrain(np.arange(WEST, EAST + 1, 2), np.arange(SOUTH, NORTH + 1, 2), lambda x, z: 0 * x,
                   lambda x, y, z, normal: pale(0.95 + 0.012 * (-1) ** (x // 2 + z // 2) + 0.03 * ripples(x, z)))
    river = terrain(xs, zs, lambda x, z: 0 * x + WATER_LEVEL,
                    lambda x, y, z, normal: mix(WATER, ENERGY, 0.3 * ramp(from_river(x, z), 0, 3)))
    bare = land.only(is_rock).graded({3: ROCK, 11: mix(ROCK, STEEL, 0.6), 14: WHITE}) + land.only(is_bank).graded({-2: EARTH, -1: SAND})
    road = (patch(2, 3, ASPHALT).at(y=0.03) + patch(0.9, 0.12, YELLOW).at(y=0.05)).row(28, x=2).at(28, 0, GATE)
    model = Model(bare + river.only(from_river(*river.points.mean(axis=1).T[::2]) < 5.5) + road)
    return model.node("Meadow", land.only(is_meadow)).node("Yard", yard)


def bridge():
    rail = box(11, 0.14, 0.2, WHITE).at(y=0.55) + box(0.3, 2.7, 0.34, STEEL).row(5, x=2.6).at(y=-2)
    return (box(11, 0.4, 3.6, CONCRETE).at(y=-0.39) + rail.row(2, z=3.5)).at(40, 0, GATE)


def fence():
    """Around the three sides that have no wall."""
    def side(length):
        post = box(0.5, 0.9, 0.5, WHITE, taper=0.8) + box(0.3, 0.14, 0.3, LAMP).glowing().at(y=0.9)
        return box(length, 0.45, 0.3, STEEL) + box(length, 0.08, 0.4, IRON).at(y=0.45) + post.row(10, x=length / 9)

    return side(55).row(2, z=NORTH - SOUTH + 0.6).at(82.8, 0, GATE) + side(NORTH - SOUTH + 0.6).turned(y=90).at(EAST + 0.3, 0, GATE)


def shade(x, z, size):
    """What a fir casts on the land."""
    along = -TO_SUN[::2] / TO_SUN[1]
    across = np.array([along[1], -along[0]]) / np.linalg.norm(along)
    outline = [(-0.3, 0), (0.5, -0.7), (2.4, 0), (0.5, 0.7)]
    xs, zs = np.array([(x, z) + size * (forward * along + side * across) for forward, side in outline]).T
    corners = np.column_stack([xs, height(xs, zs) + 0.12, zs])
    return triangles(corners[[[0, 1, 2], [0, 2, 3]]], np.array([0.5, 0.58, 0.72]))


def scenery():
    chance = np.random.default_rng(7)
    x, z = chance.uniform((WEST - 35, SOUTH - 32), (EAST + 25, NORTH + 25), (3400, 2)).T
    y = height(x, z)
    is_free = (outside(x, z) > 2.5) & (from_river(x, z) > 4.2) & (y < 6.5) & ((x > WEST) | (abs(z - GATE) > 4))
    is_wood = ripples(0.9 * x + 9, 0.9 * z) + chance.uniform(-0.25, 0.25, len(x)) > 0.12
    crowns, shades, rest = [], [], []
    for *place, wooded in np.column_stack([x, y - 0.15, z, is_wood])[is_free]:
        size, tone = chance.uniform(1.1, 1.9), chance.uniform(0.6, 0.92)
        if wooded:
            crown = cone(0.75, 1.35, pale(tone), 6).at(y=0.35) + cone(0.52, 1.25, pale(tone + 0.08), 6).at(y=1.1)
            crowns.append(crown.scaled(size).turned(y=chance.uniform(0, 60)).at(*place))
            if place[1] < 3:
                shades.append(shade(place[0], place[2], size))
            rest.append(cone(0.16, 1, EARTH, 3).scaled(size).at(*place))
        elif chance.random() < 0.08:
            rest.append(rock(0.6 * size, ROCK, len(rest)).at(*place))
    model = Model(without_underside(join(rest) + bridge() + fence()))
    return model.node("Foliage", without_underside(join(crowns))).node("Shade", join(shades))


def season_texture(color):
    return Image.new("RGB", (4, 4), tuple(round(255 * channel) for channel in rgb(color)))


def road_piece(mask, size):
    """The square around a corner of four tiles. Its bits tell which are road: upper right, upper left, lower right, lower left."""
    tiles = np.array([[mask & 2, mask & 1], [mask & 8, mask & 4]]) > 0
    across = ramp((np.arange(size) + 0.5) / size, 0.22, 0.78)
    weights = np.column_stack([1 - across, across])
    inside = (weights @ tiles @ weights.T)[..., None]
    colors = mix(mix(CONCRETE, WHITE, 0.4), ASPHALT, ramp(inside, 0.78, 0.84))
    if mask == 15:
        offsets = abs(np.arange(size) - (size - 1) / 2) / size
        colors = mix(colors, YELLOW, 1 - ramp(np.hypot(*np.meshgrid(offsets, offsets))[..., None], 0.07, 0.1))
    return np.concatenate([colors, ramp(inside, 0.44, 0.52)], axis=2)


def road_pieces():
    pixels = np.vstack([np.hstack([road_piece(4 * column + row, 64) for column in range(4)]) for row in range(4)])
    return Image.fromarray(np.uint8(pixels * 255 + 0.5))


def files():
    bundle = "Android/maincity_02.bd/"
    yield bundle + "CityGround.glb", ground
    yield bundle + "CityScenery.glb", scenery
    yield bundle + "RoadPieces.png", road_pieces
    yield bundle + "RoadPieces.png.json", dict, {"wrap": "Clamp", "smooth": False}
    yield bundle + "Road.material.json", dict, {"shader": "Lit Cutout", "_MainTex": {"$asset": "RoadPieces"}}
    yield "city_sun.parts", "citySun = {},{},{}\n".format, *SUN_ANGLES
    for node in SEASONS["Summer"]:
        texture = {"$asset": f"{node}_Summer", "bundle": "pt_common_normal.bd"}
        yield f"{bundle}{node}.material.json", dict, {"shader": "Lit", "_MainTex": texture}
    for season, colors in SEASONS.items():
        for node, color in colors.items():
            yield f"Android/pt_common_normal.bd/{node}_{season}.png", season_texture, color
