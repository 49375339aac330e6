"""What grows and lies about on the land."""
import numpy as np

from kit.palette import EARTH, GRASS, LEAVES, MOSS, ROCK, mix
from kit.shapes import ball, cone, cylinder, join, rock


def fir(color=LEAVES):
    return (cylinder(0.12, 0.4, EARTH, 4) + cone(0.75, 1.2, color, 6).at(y=0.35) + cone(0.58, 1.05, mix(color, GRASS, 0.15), 6).at(y=0.95)
            + cone(0.38, 0.85, mix(color, GRASS, 0.3), 6).at(y=1.55))


def bush():
    return ball(0.45, mix(LEAVES, MOSS, 0.5), 5).at(y=0.25) + ball(0.3, MOSS, 5).at(0.45, 0.15, 0.1)


def ripples(x, z):
    """Between -1 and 1, changing over some ten units without a visible pattern."""
    return (np.sin(0.31 * x + 1.7 * np.sin(0.17 * z)) + np.sin(0.27 * z + 1.3 * np.sin(0.23 * x) + 2) + 0.6 * np.sin(0.7 * x - 0.6 * z)) / 2.6


def scatter(places, height, seed):
    """Mostly firs, with some bushes and rocks, at the places (x, z) on land of the height `height(x, z)`."""
    chance = np.random.default_rng(seed)
    kinds = [fir(), fir(), fir(mix(LEAVES, MOSS, 0.4)), fir(mix(LEAVES, MOSS, 0.7)), bush(), rock(0.6, ROCK, seed)]
    return join(kinds[chance.integers(len(kinds))].scaled(chance.uniform(0.8, 1.35)).turned(y=chance.uniform(0, 360))
                .at(x, height(x, z) - 0.1, z) for x, z in places)
