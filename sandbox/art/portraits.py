"""Pictures of models: the icons of units, and the portraits of officers."""
from battle_units import trap
from interface import MARKS
from kit.drawing import layered, line, placed
from kit.palette import GOLD, GREEN, IRON, ORANGE, PLUM, SKY, STEEL, TEAM
from kit.render import Camera, render
from kit.shapes import dome
from officers import OFFICERS, officer
from units import UNITS

# The light behind them.
BACKLIGHTS = {"marshal": SKY, "captain": PLUM, "pilot": ORANGE, "engineer": GREEN}
NOBODY = IRON, STEEL, IRON, dome(0.15, IRON).scaled(1, 0.6, 1).at(y=1.78), STEEL
MODELS = UNITS | {"Turret": trap}
SPECIALISTS = {"flak": ("Tank", "swords"), "rocket": ("Tank", "flag"), "engineer": ("Infantry", "gear"),
               "sniper": ("Infantry", "eye"), "medic": ("Infantry", "plus"), "mortar": ("Infantry", "shell"),
               "turret": ("Turret", None)}
LEVEL_COLORS = STEEL, PLUM, GOLD


def backlight(color, corner=0):
    return f"""<radialGradient id="glow" r=".65"><stop stop-color="{color}" stop-opacity=".85"/>
      <stop offset="1" stop-color="{color}" stop-opacity=".1"/></radialGradient>
      <rect width="48" height="48" rx="{corner}" fill="url(#slate)"/><rect width="48" height="48" rx="{corner}" fill="url(#glow)"/>"""


def portrait(coat, skin, hair, headgear, light, size=288):
    camera = Camera.orbiting((0, 1.64, 0), 0.68, yaw=20, pitch=2)
    return layered(size, backlight(light), render(officer(coat, skin, hair, headgear).shape(), size, camera=camera))


def unit_icon(kind, level, mark=None, size=192, team=TEAM):
    shape, color = MODELS[kind]().shape().for_team(team), LEVEL_COLORS[level - 1]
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
    for name, light in BACKLIGHTS.items():
        yield f"Android/pt_texture.bd/icon_hero_{name}.png", portrait, *OFFICERS[name], light
    yield "Android/pt_texture.bd/icon_hero_Basics.png", portrait, *NOBODY
