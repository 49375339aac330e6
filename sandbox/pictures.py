#!/usr/bin/env python3
"""Draws the icons that the tables name, the buttons that code chooses, and the portraits. Run it after a change."""
import json, math
from sprites import GOLD, NIGHT, SLATE, WHITE, box, button, disc, drop, gem, grey, ingot, inside, mix, pathlib, png

BUNDLES = pathlib.Path(__file__).parent / "content/Android"
STEEL, GREEN, RED, SKY, SAND, PLUM = (
    (158, 181, 204), (92, 176, 153), (219, 107, 133), (124, 160, 222), (222, 196, 120), (190, 120, 190))


def tinted(shape, tint):
    def draw(x, y):
        color, opacity = shape(x, y)
        return tuple(part * share / 255 for part, share in zip(color, tint)), opacity
    return draw


def boxed(shape, tint):
    def draw(x, y):
        edge = box(x, y, 46, 46, 8)
        color = mix(GOLD, SLATE, inside(edge + 2))
        inner, opacity = tinted(shape, tint)(x * 1.5, y * 1.5)
        return mix(color, inner, opacity), inside(edge)
    return draw


def unit(tint, level):  # a badge with a stripe for each level
    def draw(x, y):
        edge = max(abs(x) - 18, y - 20, abs(x) * 0.7 - y - 21)
        stripes = max((inside(max(abs(y - 10 + 9 * each) - 2.5, abs(x) - 10)) for each in range(level)))
        return mix(mix(NIGHT, tint, inside(edge + 2)), WHITE, stripes), inside(edge)
    return draw


def portrait(coat, hair):
    def draw(x, y):
        color = mix(SLATE, NIGHT, (64 - y) / 128)
        color = mix(color, coat, inside(math.hypot(x, (y + 70) * 0.8) - 46))
        color = mix(color, hair, inside(math.hypot(x, y - 12) - 29))
        color = mix(color, (226, 188, 158), inside(max(math.hypot(x, y - 6) - 24, y - 16)))
        return color, 1
    return draw


def frame(x, y):
    edge = box(x, y, 126, 126, 14)
    return mix(GOLD, grey(250), inside(abs(edge + 5) - 1)), inside(edge) * inside(-edge - 10)


KINDS = {"tank": SAND, "infantry": GREEN, "mecha": PLUM, "aircraft": SKY}
CASH = [(ingot, STEEL), (gem, SKY), (drop, GREEN), (drop, SKY), (drop, RED), (gem, RED), (disc, SAND), (disc, GREEN),
        (disc, PLUM)]
PICTURES = {  # by their folders: the size, and how each is drawn
    "commonatlas.bd/CommonAtlas.atlas": (48, {
        **{f"icon_cash_{i + 1}": tinted(*cash) for i, cash in enumerate(CASH)},
        "icon_box_metal": boxed(ingot, STEEL),
        "icon_box_gas": boxed(drop, GREEN),
        **{f"icon_unit_{kind}_{level}": unit(tint, level) for kind, tint in KINDS.items() for level in (1, 2, 3)},
    }),
    "ui3atlas.bd/UI3Atlas.atlas": (48, {
        "button_orange": tinted(button, (214, 140, 66)),
        "button_gray": tinted(button, (110, 118, 126)),
    }),
    "pt_texture.bd": (128, {
        "icon_hero_Basics": portrait((110, 118, 126), (70, 74, 80)),
        "icon_hero_captain": portrait((70, 98, 140), (88, 60, 40)),
        "icon_hero_pilot": portrait((140, 84, 60), (196, 160, 90)),
        "icon_hero_engineer": portrait((76, 122, 92), (40, 36, 40)),
        "default_headbox": frame,
    }),
}

for folder, (size, pictures) in PICTURES.items():
    (BUNDLES / folder).mkdir(parents=True, exist_ok=True)
    for name, draw in pictures.items():
        pixels = bytearray()
        for row in range(size):
            for column in range(size):
                color, opacity = draw(column + 0.5 - size / 2, size / 2 - row - 0.5)
                pixels += bytes(round(part) for part in (*color, opacity * 255))
        (BUNDLES / folder / (name + ".png")).write_bytes(png(size, size, bytes(pixels)))
        if name.startswith("button"):
            (BUNDLES / folder / (name + ".png.json")).write_text(json.dumps({"borders": [14, 14, 14, 14]}) + "\n")
