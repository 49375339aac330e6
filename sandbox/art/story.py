"""What tutorials and cut scenes show: the speakers, the pointing finger, and the stages of the shows."""
import numpy as np

from interface import shape as sprite
from kit.drawing import lit, path, png
from kit.model import Model, wave
from kit.palette import ASPHALT, ENERGY, FOE, GOLD, GRASS, IRON, LIGHT, MOSS, NAVY, NIGHT, SAND, SLATE, STEEL, mix
from kit.render import Camera, render
from kit.shapes import box, cylinder, join, panel, patch, ring, terrain
from officers import OFFICERS, SALUTE, gesture, officer, standing
from robot import robot
from scenery import outpost
from scenery.nature import ripples, scatter
from scenery.props import star
from units import UNITS
from world_entries import ENTRIES

HEROES = {4500001: "captain", 4500002: "pilot", 4500016: "engineer"}


# ---------------------------------------------------------------- speakers

def hero(name):
    model = officer(*OFFICERS[name])
    return model.clip("Idle", 2.5, lambda t: standing(wave(t))).clip("Salute", 1.8, gesture(SALUTE), loops=False)


def speaker(shape):
    """From the hips upwards."""
    return render(shape, 600, 660, Camera.orbiting((0, 1.42, 0), 1.3, yaw=22, pitch=4))


def officer_speaker(name):
    return speaker(officer(*OFFICERS[name]).clip("Idle", 1, standing).shape("Idle"))


# ---------------------------------------------------------------- the overlay

HAND = "M18 5 a3.2 3.2 0 0 1 6.4 0 V19 l13 3 a4.5 4.5 0 0 1 3.4 5 L38 41 a5 5 0 0 1 -5 4 H22 a6 6 0 0 1 -5 -3 L8.5 29 a3 3 0 0 1 4.6 -3.7 L18 30Z"
FINGER = f'<path d="{HAND}" fill="{NIGHT}" stroke="{NIGHT}" stroke-width="3" stroke-linejoin="round"/>' + lit(path(HAND), LIGHT)
HOLE = '<path fill-rule="evenodd" fill="#fff" d="M0 0H32V32H0Z M8 0H24A8 8 0 0 1 32 8V24A8 8 0 0 1 24 32H8A8 8 0 0 1 0 24V8A8 8 0 0 1 8 0Z"/>'


# ---------------------------------------------------------------- stages. Their cameras look towards -z.

def base():
    """The opening film's, without its troops."""
    buildings = join(model.shape().at(x, 0, z) for model, clip, x, z, _ in outpost.things() if clip == "Building_Idle")
    return Model(outpost.land() + outpost.paving() + outpost.walls() + outpost.woods() + buildings)


def clearing():
    """With a track along x."""
    def height(x, z):
        return np.maximum(-z - 4, 0) * (0.22 + 0.1 * ripples(3 * x, 3 * z))

    def color(x, y, z, normal):
        return mix(GRASS, MOSS, 0.5 + 0.5 * ripples(4 * x, 4 * z))

    places = np.random.default_rng(4).uniform((-16, -16), (16, -3), (130, 2))
    return Model(terrain(np.arange(-20, 21, 1.5), np.arange(-22, 12, 1.5), height, color) + scatter(places, height, 2)
                 + patch(40, 1.3, mix(SAND, ASPHALT, 0.15)).at(0, 0.02, 0.6))


def card_hall():
    floor = cylinder(14, 0.02, mix(SLATE, NAVY, 0.3), 24) + join(ring(r, 0.03, 0.03, mix(ENERGY, NAVY, 0.5), 32).glowing() for r in (2.2, 3.4))
    dais = cylinder(1.25, 0.16, IRON, 12, bevel=0.05) + cylinder(0.95, 0.3, STEEL, 12, bevel=0.05) + ring(1.08, 0.06, 0.18, ENERGY, 24).glowing()
    pillar = box(0.7, 12, 0.7, mix(SLATE, STEEL, 0.25), 0.12) + box(0.08, 12, 0.05, ENERGY).glowing().at(z=0.36)
    wall = box(1.7, 12, 0.2, mix(SLATE, NAVY, 0.5)).at(z=-6.6)
    return Model(floor + dais + join(pillar.at(z=-6).turned(y=a) + wall.turned(y=a + 7.5) for a in np.arange(-52.5, 53, 15)))


def card():
    """About its centre."""
    front = panel(0.6, 0.9, NAVY).at(z=0.021) + star(0.2, GOLD).at(z=0.03)
    return Model((box(0.7, 1, 0.04, GOLD).at(y=-0.5) + front + front.turned(y=180)).glowing())


def files():
    common = "Android/uicommonatlas.bd/UICommonAtlas.atlas/"
    yield f"{common}finger.png", png, FINGER, 192
    yield common, sprite, "hole", 32, 32, [10, 10, 10, 10], HOLE
    for hero_id, name in HEROES.items():
        yield f"Android/pt_texture.bd/portrait_{hero_id}.png", officer_speaker, name
    yield "Android/pt_texture.bd/portrait_DC_Robot_01.png", lambda: speaker(robot().shape("Idle").scaled(0.38).at(y=0.66))

    for hero_id in 4500002, 4500016:  # the captain is there from the start
        yield f"Android/pt_model.bd/CardHero_{hero_id}.glb", hero, HEROES[hero_id]
    for name, make in {"CardHall": card_hall, "CardModel": card}.items():
        yield f"Android/pt_model.bd/{name}.glb", make

    # This bundle is open while none of the world's or the units' need be.
    shows = {"ShowBase": base, "ShowClearing": clearing} | {f"Show{name}": make for name, make in UNITS.items()}
    shows |= {f"Show{name}": ENTRIES[name] for name in ("Mine_1", "Monster", "WarCity")}
    for name, make in (shows | {"ShowPlayerCity": lambda: ENTRIES["PlayerCity"]().for_team(FOE)}).items():
        yield f"Android/cut_scene.bd/{name}.glb", make
