#!/usr/bin/env python3
"""Draws the sprites that all screens share into the atlas UICommonAtlas, and the icons of what the player gets as
textures. Run it after a change."""
import json, math, pathlib, struct, zlib

BUNDLES = pathlib.Path(__file__).parent / "content/Android"
SHARED, ICONS = BUNDLES / "uicommonatlas.bd/UICommonAtlas.atlas", BUNDLES / "pt_texture.bd"
NIGHT, SLATE, GOLD, WHITE = (22, 30, 40), (38, 51, 66), (201, 163, 91), (255, 255, 255)


def box(x, y, width, height, corner):
    """How far a point lies outside a box with round corners around the middle."""
    across, down = abs(x) - width / 2 + corner, abs(y) - height / 2 + corner
    return math.hypot(max(across, 0), max(down, 0)) + min(max(across, down), 0) - corner


def line(x, y, x1, y1, x2, y2, thickness):
    along = ((x - x1) * (x2 - x1) + (y - y1) * (y2 - y1)) / ((x2 - x1) ** 2 + (y2 - y1) ** 2)
    along = min(max(along, 0), 1)
    return math.hypot(x - x1 - along * (x2 - x1), y - y1 - along * (y2 - y1)) - thickness / 2


def inside(distance):
    return min(max(0.5 - distance, 0), 1)


def mix(below, above, share):
    return tuple(a + (b - a) * share for a, b in zip(below, above))


def grey(level):
    return (level, level, level)


# Each gives the colour and the opacity (0 to 1) of a point, counted from the middle, y upwards.
def panel(x, y):
    edge = box(x, y, 62, 62, 12)
    color = mix(GOLD, NIGHT, inside(edge + 2))
    color = mix(color, SLATE, inside(edge + 4))
    return color, inside(edge)


def field(x, y):
    edge = box(x, y, 38, 38, 8)
    return mix(SLATE, NIGHT, inside(edge + 1.5)), inside(edge)


def button(x, y):  # to be coloured
    edge = box(x, y, 46, 46, 10)
    face = grey(238 + y * 0.7)
    return mix(grey(150), face, inside(edge + 2)), inside(edge)


def strip(x, y):
    fade = min(max((62 - abs(x)) / 46, 0), 1)
    on_line = inside(abs(abs(y) - 21) - 1)
    return mix(NIGHT, GOLD, on_line), fade * (inside(abs(y) - 22) * 0.86 + on_line * 0.14)


def check(x, y):
    return WHITE, inside(min(line(x, y, -13, 0, -4, -10, 6), line(x, y, -4, -10, 14, 11, 6)))


def cross(x, y):
    return WHITE, inside(min(line(x, y, -11, -11, 11, 11, 6), line(x, y, -11, 11, 11, -11, 6)))


def disc(x, y):
    return WHITE, inside(math.hypot(x, y) - 23)


# What the player owns, to be coloured.
def ingot(x, y):
    across = abs(x) - 19 + (y + 10) * 0.4  # narrower above
    edge = max(across * 0.93, abs(y) - 10)
    return grey(255 if y > 3 else 205), inside(edge)


def drop(x, y):
    body = math.hypot(x, y + 5) - 14
    tip = max(abs(x) * 0.85 + (y - 21) * 0.53, -5 - y)
    return grey(255 if math.hypot(x + 4, y + 3) < 5 else 215), inside(min(body, tip))


def gem(x, y):
    edge = max(abs(x) * 0.75 - y * 0.66 - 14, y - 12)
    shine = 255 if abs(x) < 8 and y < 4 else 220 if y < 4 else 235
    return grey(shine), inside(edge)


def crate(x, y):
    edge = box(x, y, 40, 36, 5)
    band = inside(abs(abs(x) - 10) - 2)
    return mix(grey(235 if y > 8 else 205), grey(120), band), inside(edge)


SPRITES = {  # the borders keep their size when the sprite is stretched: left, bottom, right, top
    "panel": (panel, 64, 64, [16, 16, 16, 16]),
    "field": (field, 40, 40, [10, 10, 10, 10]),
    "button": (button, 48, 48, [14, 14, 14, 14]),
    "strip": (strip, 128, 48, [56, 0, 56, 0]),
    "check": (check, 48, 48, None),
    "cross": (cross, 48, 48, None),
    "disc": (disc, 48, 48, None),
    "ingot": (ingot, 48, 48, None),
    "drop": (drop, 48, 48, None),
    "gem": (gem, 48, 48, None),
}


def png(width, height, pixels):
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    rows = b"".join(b"\0" + pixels[i * width * 4:(i + 1) * width * 4] for i in range(height))
    return (b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0))
            + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))


TEXTURES = {  # by the names in the tables
    "icon_cash_1": (ingot, (158, 181, 204)),
    "icon_cash_2": (gem, (150, 196, 232)),
    "icon_cash_3": (drop, (92, 176, 153)),
    "icon_cash_4": (drop, (124, 160, 222)),
    "icon_cash_5": (drop, (168, 92, 70)),
    "icon_cash_6": (gem, (219, 107, 133)),
    "icon_cash_7": (disc, (222, 196, 120)),
    "icon_cash_8": (disc, (116, 190, 150)),
    "icon_cash_9": (disc, (190, 120, 190)),
    "icon_box_metal": (crate, (158, 181, 204)),
    "icon_box_gas": (crate, (92, 176, 153)),
}


def paint(file, draw, width, height, tint=WHITE):
    pixels = bytearray()
    for row in range(height):
        for column in range(width):
            color, opacity = draw(column + 0.5 - width / 2, height / 2 - row - 0.5)
            pixels += bytes(round(part * share / 255) for part, share in zip((*color, opacity * 255), (*tint, 255)))
    file.write_bytes(png(width, height, bytes(pixels)))


SHARED.mkdir(parents=True, exist_ok=True)
for name, (draw, width, height, borders) in SPRITES.items():
    paint(SHARED / (name + ".png"), draw, width, height)
    if borders:
        (SHARED / (name + ".png.json")).write_text(json.dumps({"borders": borders}) + "\n")
ICONS.mkdir(exist_ok=True)
for name, (draw, tint) in TEXTURES.items():
    paint(ICONS / (name + ".png"), draw, 48, 48, tint)
