"""Pictures of models: the icons of units, and the portraits of officers."""
from interface import MARKS
from kit.drawing import layered, line, placed
from kit.palette import AUBURN, GOLD, GREEN, HAIR, IRON, NAVY, NIGHT, ORANGE, PLUM, SKIN, SKY, STEEL, TAN, TEAM, UMBER, YELLOW, mix
from kit.render import Camera, render
from kit.shapes import dome
from officers import beret, flight_helmet, hard_hat, officer, peaked_cap
from units import UNITS

# The coat, skin, hair and headgear, and the light behind them.
OFFICERS = {"marshal": (NAVY, SKIN, HAIR, peaked_cap(), SKY), "captain": (mix(PLUM, NAVY, 0.55), SKIN, AUBURN, beret(), PLUM),
            "pilot": (ORANGE, TAN, YELLOW, flight_helmet(), ORANGE),
            "engineer": (GREEN, UMBER, NIGHT, hard_hat(), GREEN),
            "Basics": (IRON, STEEL, IRON, dome(0.15, IRON).scaled(1, 0.6, 1).at(y=1.78), STEEL)}
SPECIALISTS = {"flak": ("Tank", "swords"), "rocket": ("Tank", "flag"), "engineer": ("Infantry", "gear"),
               "sniper": ("Infantry", "eye"), "medic": ("Infantry", "plus"), "mortar": ("Infantry", "disc")}
LEVEL_COLORS = STEEL, PLUM, GOLD


def backlight(color, corner=0):
    return f"""<radialGradient id="glow" r=".65"><stop stop-color="{color}" stop-opacity=".85"/>
      <stop offset="1" stop-color="{color}" stop-opacity=".1"/></radialGradient>
      <rect width="48" height="48" rx="{corner}" fill="url(#slate)"/><rect width="48" height="48" rx="{corner}" fill="url(#glow)"/>"""


def portrait(coat, skin, hair, headgear, light, size=288):
    camera = Camera.orbiting((0, 1.64, 0), 0.68, yaw=20, pitch=2)
    return layered(size, backlight(light), render(officer(coat, skin, hair, headgear).shape(), size, camera=camera))


def unit_icon(kind, level, mark=None, size=192, team=TEAM):
    shape, color = UNITS[kind]().shape().for_team(team), LEVEL_COLORS[level - 1]
    front = f'<rect x=".75" y=".75" width="46.5" height="46.5" rx="5.5" fill="none" stroke="{color}" stroke-width="1.5"/>'
    front += "".join(line(f"M4.5 {43 - 3.5 * i} l3.5 -2.5 l3.5 2.5", 1.8, GOLD) for i in range(level))
    if mark:
        front += placed(MARKS[mark].replace("#fff", GOLD), 33, 3, 0.25)
    return layered(size, backlight(color, 6), render(shape, size, camera=Camera.framing(shape, yaw=42, margin=0.11)), front)


def files():
    atlas = "Android/commonatlas.bd/CommonAtlas.atlas/"
    for kind in UNITS:
        for level in 1, 2, 3:
            yield f"{atlas}icon_unit_{kind.lower()}_{level}.png", unit_icon, kind, level
    for name, (kind, mark) in SPECIALISTS.items():
        yield f"{atlas}icon_unit_{name}.png", unit_icon, kind, 1, mark
    for name, looks in OFFICERS.items():
        yield f"Android/pt_texture.bd/icon_hero_{name}.png", portrait, *looks
