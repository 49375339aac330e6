"""What is drawn on and over the world map: the plates and marks of titles, the overview's marks, lines, shields."""
import io

from PIL import Image

from effects import material, soft
from interface import MARKS, button
from kit.drawing import line, lit, path, placed, png, star
from kit.model import Model
from kit.palette import ALLY, BUTTON, ENERGY, FOE, FRIEND, GOLD, IRON, LIGHT, NIGHT, PLUM, SLATE_LIGHT, WHITE, YELLOW, rgb
from kit.render import Camera, render
from kit.shapes import dome, ring
from world_entries import fortress, war_city, wonder


def sprite(drawing, width, height=None, border=0):
    """Its drawing is 48 high; width, height and border are units of the world."""
    height, density = height or width, 256
    picture = Image.open(io.BytesIO(png(drawing, round(width * density), round(height * density), (48 * width / height, 48))))
    picture.settings = {"pixelsPerUnit": density, "borders": [round(border * density)] * 4}
    return picture


def plate(edge):
    return sprite(f'<rect x="1.5" y="1.5" width="45" height="45" rx="16" fill="{NIGHT}" fill-opacity=".85" stroke="{edge}" stroke-width="3"/>',
                  0.36, border=0.14)


def shield(color, edge, size):
    outline = "M24 2 L43 9 V27 C43 37 32 43 24 46 C16 43 5 37 5 27 V9Z"
    return sprite(lit(path(outline), color) + line(outline, 3, edge), size)


def roundel(color, mark, size=0.5):
    return sprite(lit('circle cx="24" cy="24" r="22"', color, f'stroke="{LIGHT}" stroke-width="3"') + placed(MARKS[mark], 9.6, 9.6, 0.6), size)


def pin(color, mark):
    """As the overview stretches it."""
    body = lit(path("M33.4 47 L22 31 A17 17 0 1 1 44.8 31Z"), color, f'stroke="{LIGHT}" stroke-width="2"')
    return sprite(body + placed(MARKS[mark], 22.4, 7.5, 0.46), 0.567, 0.407)


def landmark(make, size):
    shape = make().shape()
    picture = render(shape, 192, camera=Camera.framing(shape, yaw=40, pitch=35, margin=0.03))
    picture.settings = {"pixelsPerUnit": 192 / size}
    return picture


BUBBLE = (f'<circle cx="24" cy="24" r="22" fill="{ENERGY}" fill-opacity=".22" stroke="{ENERGY}" stroke-width="1.5"/>'
          + line("M10 19 A15 15 0 0 1 20 9.5", 2))
SWITCH_OFF = f'<rect x="2" y="2" width="44" height="44" rx="9" fill="{NIGHT}" stroke="{BUTTON}" stroke-width="3"/>'
SPRITES = {
    "UI3Atlas": {
        "plate_name": (plate, IRON), "plate_own": (plate, ENERGY), "plate_level": (shield, SLATE_LIGHT, LIGHT, 0.46),
        "bigmap_mycity_1": (roundel, FRIEND, "home", 0.26), "bigmap_mycity_2": (shield, FRIEND, LIGHT, 0.66),
        "bigmap_gilded_1": (roundel, GOLD, "crown", 0.24), "bigmap_gilded_2": (shield, "#8a6a2e", YELLOW, 0.5),
        "icon_title_1": (roundel, GOLD, "crown"), "icon_title_2": (roundel, FRIEND, "flag"), "icon_title_3": (roundel, PLUM, "minus"),
        "icon_prison": (roundel, FOE, "lock"),
        "UI_collection_we_icon": (roundel, ALLY, "hammer"), "UI_collection_local_icon": (roundel, FOE, "hammer"),
        "mine_star": (sprite, star(24, 26, 27, NIGHT) + star(24, 26, 20, YELLOW), 0.26),
    },
    "UI3_1Atlas": {
        "worldmap_mark_current": (pin, IRON, "eye"), "worldmap_mark_me": (pin, ALLY, "home"),
        "worldmap_mark_leader": (pin, GOLD, "crown"), "worldmap_mark_ally": (pin, FRIEND, "flag"),
        "secondlevel_city": (landmark, fortress, 0.9), "common_city": (landmark, war_city, 1.3),
        "statue": (landmark, war_city, 1.1), "great_miracle_01": (landmark, wonder, 1.3),
        "icon_base_actionlist_StatusMake": (roundel, BUTTON, "hands"),
    },
    "UI3_2Atlas": {
        "icon_Protecti": (sprite, BUBBLE, 1.8),
        "minimap_bottom_btn_bg_1": (sprite, button(BUTTON), 0.4, 0.4, 0.12), "minimap_bottom_btn_bg_2": (sprite, SWITCH_OFF, 0.4, 0.4, 0.12),
    },
}

# The corners of a square, and the two rings of tiles around a city of 4 by 4.
BRACKETS = "".join(f'<g transform="rotate({turn} 24 24)">{line("M3 15 V3 H15", 3)}</g>' for turn in (0, 90, 180, 270))
WAR_AREA = (f'<rect x=".3" y=".3" width="47.4" height="47.4" fill="{FOE}" fill-opacity=".14" stroke="{FOE}" stroke-width=".5"/>'
            f'<rect x="6" y="6" width="36" height="36" fill="{FOE}" fill-opacity=".18" stroke="{FOE}" stroke-width=".3"/>')
# By a march's speed: how much of its line's width is drawn.
LINE_WIDTHS = {1: 0.25, 2: 0.33, 4: 0.42, 8: 0.5}


def march_line(width):
    return soft(lambda x, y: 1 + 12 * (width - abs(y)))


def veil(color):
    return {"shader": "Lit Transparent", "_Color": [*rgb(color), 0.35], "_SelfIlluminateColor": list(rgb(color)), "_SelfIlluminateIntensity": 0.4}


def files():
    for atlas, sprites in SPRITES.items():
        for name, maker in sprites.items():
            yield f"Android/{atlas.lower()}.bd/{atlas}.atlas/{name}.png", *maker
    effects = "Android/pt_gfx.bd/"
    yield effects + "BracketsPicture.png", png, f'<rect x="3" y="3" width="42" height="42" fill="#fff" opacity=".2"/>{BRACKETS}', 256
    yield effects + "BracketsMaterial.material.json", material, "Particle Blend", "BracketsPicture"
    yield effects + "Dome.glb", lambda: Model(dome(1, WHITE, 16))
    yield effects + "Barrier.glb", lambda: Model(ring(1, 0.02, 0.2, WHITE, 32))
    yield effects + "ShieldMaterial.material.json", veil, ENERGY
    yield effects + "BlackoutMaterial.material.json", veil, NIGHT
    yield "Android/pt_art_world.bd/WarArea.sprite.png", sprite, WAR_AREA, 2
    for speed, width in LINE_WIDTHS.items():
        yield f"Android/pt_terrain.bd/LinePicture{speed}.png", march_line, width
        yield f"Android/pt_terrain.bd/Line{speed}.material.json", material, "Particle Blend", f"LinePicture{speed}"
    yield "Android/pt_model.bd/ResourceMap.material.json", material, "Unlit Transparent"
