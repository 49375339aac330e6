"""The opening film: aircraft sweep in over the gate, and the camera rises with them until it sees the whole base."""
from multiprocessing.pool import ThreadPool

import numpy as np
from PIL import Image, ImageEnhance

from kit.model import ramp
from kit.palette import DUSK, MOSS, NAVY, mix, rgb
from kit.render import Camera, render, shadow
from kit.shapes import join
from kit.sound import fade, lowpass, mp4, noise, samples
from kit.space import normalized
from music import march
from scenery import outpost
from units import aircraft

SECONDS, RATE, SIZE = 3.5, 20, (450, 800)
SUN = normalized((0.55, 0.7, 0.45))


def sky():
    colors = np.array([[rgb(color) * 255] for color in (DUSK[2], DUSK[1], *[DUSK[0]] * 4)], np.uint8)
    return Image.fromarray(colors).resize(SIZE, Image.BILINEAR)


def frame(t, backdrop, ground, things, jet):
    rise = ramp(t, -0.15, 1.05)
    eye, target = np.array([1.5 + 7 * rise, 2 + 22 * rise ** 1.5, 24 + 7 * rise]), np.array([0, 2.2 - 2 * rise, -2])
    standing = join(model.shape(clip if clip in model.clips else None, t).turned(y=heading).at(x, 0, z)
                    for model, clip, x, z, heading in things)
    flight = join(jet.shape("run", t + x).turned(y=190).at(x + 3 - 7 * t, 3.2 + 4 * t, 25 + abs(x) - 46 * t) for x in (-2, 0, 2))
    scene = join([ground, shadow(standing, SUN, mix(MOSS, NAVY, 0.5) * 0.8, 0.08), standing, flight])
    camera = Camera(eye, target, 0.85 * np.linalg.norm(eye - target))
    picture, seen = backdrop.copy(), render(scene, *SIZE, camera, SUN, samples=2, fog=(DUSK[0], 32, 120))
    picture.paste(seen, mask=seen)
    return ImageEnhance.Brightness(picture).enhance(ramp(t, 0, 0.1) - ramp(t, 0.88, 1))


def film():
    parts = sky(), outpost.land() + outpost.paving() + outpost.walls() + outpost.woods(), outpost.things(), aircraft()
    engines = fade(lowpass(noise(SECONDS), 900), 0.7, SECONDS - 0.7)
    with ThreadPool(4) as pool:
        frames = pool.map(lambda t: frame(t, *parts), np.linspace(0, 1, round(SECONDS * RATE)))
    return mp4(frames, RATE, fade(march()[:samples(SECONDS)] + 1.5 * engines, 0.1, 0.8), peak=0.5)


def files():
    yield "Opening_CG.mp4", film
