#!/usr/bin/env python3
"""Draws the shapes, icons and portraits of the screens. Run it after a change; it needs rsvg-convert, which is in
Debian's package librsvg2-bin."""
import json, pathlib, random, subprocess

BUNDLES = pathlib.Path(__file__).parent / "content/Android"
NIGHT, SLATE, GOLD, LIGHT = "#161e28", "#263342", "#c9a35b", "#f2e8d6"
STEEL, GREEN, RED, SKY, SAND, PLUM, ORANGE = (
    "#9eb5cc", "#5cb099", "#d95f62", "#6f9fe0", "#dec478", "#b67cc4", "#d68c42")

# Light comes from above: `lit` and `shaded` lie over a colour.
DEFS = """<defs>
  <linearGradient id="lit" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".45"/>
    <stop offset=".55" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-opacity=".28"/></linearGradient>
  <linearGradient id="slate" x2="0" y2="1"><stop stop-color="#34465a"/><stop offset="1" stop-color="#1b2531"/></linearGradient>
  <linearGradient id="fade"><stop stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#fff"/></linearGradient>
</defs>"""


def lit(shape, color, more=""):
    """A shape of an SVG element's start, such as `path d="..."`, in a colour with light on it."""
    return f'<{shape} fill="{color}" {more}/><{shape} fill="url(#lit)"/>'


def path(points):
    return f'path d="{points}"'


def white(shape):  # to be coloured by the layout
    return f'<g fill="#fff">{shape}</g>'


def line(points, width=4, color="#fff"):
    return (f'<path d="{points}" fill="none" stroke="{color}" stroke-width="{width}" stroke-linecap="round" '
            'stroke-linejoin="round"/>')


# ---- Shapes that are stretched. Their size, what keeps its size (left, bottom, right, top), and the drawing.
def button(color):
    return f"""<rect width="48" height="48" rx="10" fill="{color}"/><rect width="48" height="48" rx="10" fill="#000" opacity=".35"/>
      <rect x="2" y="2" width="44" height="44" rx="8" fill="{color}"/>
      <rect x="2" y="2" width="44" height="44" rx="8" fill="url(#lit)" opacity=".55"/>"""


SHAPES = {
    "panel": (64, 64, [16, 16, 16, 16], f"""<rect x="1" y="1" width="62" height="62" rx="12" fill="{GOLD}"/>
      <rect x="3" y="3" width="58" height="58" rx="10" fill="{NIGHT}"/><rect x="5" y="5" width="54" height="54" rx="8" fill="{SLATE}"/>"""),
    "field": (40, 40, [10, 10, 10, 10], f"""<rect x="1" y="1" width="38" height="38" rx="8" fill="{SLATE}"/>
      <rect x="2.5" y="2.5" width="35" height="35" rx="7" fill="{NIGHT}"/>"""),
    "button": (48, 48, [14, 14, 14, 14], button("#fff")),
    "medal": (64, 64, None, f'''<circle cx="32" cy="32" r="31" fill="{GOLD}"/><circle cx="32" cy="32" r="28.5" fill="{NIGHT}"/>
      <circle cx="32" cy="32" r="26.5" fill="url(#slate)"/>'''),
    "strip": (128, 48, [56, 0, 56, 0], f"""<linearGradient id="ends"><stop stop-opacity="0" stop-color="{NIGHT}"/>
      <stop offset=".38" stop-color="{NIGHT}"/><stop offset=".62" stop-color="{NIGHT}"/><stop offset="1" stop-opacity="0" stop-color="{NIGHT}"/></linearGradient>
      <linearGradient id="gold"><stop stop-opacity="0" stop-color="{GOLD}"/><stop offset=".38" stop-color="{GOLD}"/>
      <stop offset=".62" stop-color="{GOLD}"/><stop offset="1" stop-opacity="0" stop-color="{GOLD}"/></linearGradient>
      <rect y="2" width="128" height="44" fill="url(#ends)" opacity=".86"/><rect y="2" width="128" height="2" fill="url(#gold)"/>
      <rect y="44" width="128" height="2" fill="url(#gold)"/>"""),
}

# ---- Marks, to be coloured.
MARKS = {
    "check": line("M11 24 L20 34 L38 13", 6),
    "cross": line("M13 13 L35 35 M35 13 L13 35", 6),
    "plus": line("M24 10 V38 M10 24 H38", 6),
    "minus": line("M10 24 H38", 6),
    "next": line("M18 10 L32 24 L18 38", 6),
    "disc": white('<circle cx="24" cy="24" r="23"/>'),
    "bag": white('<path d="M10 17 H38 L41 42 H7 Z"/>') + line("M17 20 V13 A7 7 0 0 1 31 13 V20", 4),
    "gear": white("".join(f'<path d="M19 2 h10 l2 10 h-14z" transform="rotate({turn} 24 24)"/>' for turn in range(0, 360, 45)))
    + '<circle cx="24" cy="24" r="12" fill="none" stroke="#fff" stroke-width="8"/>',
    "letter": white('<path d="M4 12 L24 28 L44 12 V38 H4 Z"/><path d="M6 9 H42 L24 23.5 Z"/>'),
    "crown": white('<path d="M5 13 L15 23 L24 8 L33 23 L43 13 L39 39 H9 Z"/>'),
    "globe": line("M24 5 A19 19 0 1 0 24.1 5 M5 24 H43 M24 5 C12 14 12 34 24 43 C36 34 36 14 24 5", 4),
    "note": white('<path d="M17 8 L40 4 V33 A6 6 0 1 1 36 27.5 V14 L21 17 V38 A6 6 0 1 1 17 32.5Z"/>'),
    "speaker": white('<path d="M5 17 H14 L26 7 V41 L14 31 H5Z"/>') + line("M32 17 A9 9 0 0 1 32 31 M36 10 A17 17 0 0 1 36 38", 3.5),
    "pen": white('<path d="M31 6 L42 17 L18 41 L6 42 L7 30 Z"/>'),
    "chat": white('<path d="M8 7 H40 A4 4 0 0 1 44 11 V31 A4 4 0 0 1 40 35 H24 L13 44 V35 H8 A4 4 0 0 1 4 31 V11 A4 4 0 0 1 8 7Z"/>'),
    "swords": line("M9 8 L36 35 M39 8 L12 35 M8 31 L17 40 M40 31 L31 40 M10 38 L6 42 M38 38 L42 42", 4.5),
    "tank": white('<path d="M15 14h14l3 4h13v4H33l2 5h5l5 6-6 8H9l-6-8 5-6h5z"/>'),
    "flag": line("M11 5 V44", 4) + white('<path d="M13 6 C22 2 28 12 41 7 V26 C28 31 22 21 13 25 Z"/>'),
    "hands": white('<path d="M24 42 L6 25 C-1 16 8 3 19 9 L24 14 L29 9 C40 3 49 16 42 25 Z"/>'),
    "eye": white('<path fill-rule="evenodd" d="M2 24 C12 7 36 7 46 24 C36 41 12 41 2 24z M24 14a10 10 0 1 0 .1 0z"/><circle cx="24" cy="24" r="5"/>'),
    "terminal": white('<path fill-rule="evenodd" d="M3 7h42v34H3zM7 11v26h34V11z"/>') + line("M13 18 L20 24 L13 30 M23 31 H33", 4),
}

# ---- What the player gets.
def ingot(x, y, color=STEEL):
    return (lit(path(f"M{x} {y + 12} L{x + 5} {y + 4} H{x + 19} L{x + 24} {y + 12} Z"), "#fff", 'opacity=".9"')
            + lit(path(f"M{x} {y + 12} H{x + 24} L{x + 21} {y + 21} H{x + 3} Z"), color))


def flame(color, glow):
    return (lit(path("M25 3 C27 12 40 17 40 31 A16 15 0 0 1 8 31 C8 23 14 20 15 12 C19 15 21 18 21 21 C25 16 26 10 25 3Z"), color)
            + f'<path d="M24 23 C25 28 32 30 32 36 A8 7.5 0 0 1 16 36 C16 31 22 29 24 23Z" fill="{glow}"/>')


def star(x, y, size, color=LIGHT):
    corners = [(0, -1), (.24, -.33), (.95, -.31), (.38, .12), (.59, .81), (0, .4), (-.59, .81), (-.38, .12), (-.95, -.31), (-.24, -.33)]
    return f'<polygon points="{" ".join(f"{x + a * size:.1f},{y + b * size:.1f}" for a, b in corners)}" fill="{color}"/>'


def coin(color, mark):
    return (lit('circle cx="24" cy="24" r="20"', color) + f'<circle cx="24" cy="24" r="15.5" fill="none" stroke="{NIGHT}" stroke-opacity=".35" stroke-width="1.5"/>' + mark)


CASH = [
    ingot(2, 20) + ingot(22, 20) + ingot(12, 4),
    flame(GREEN, "#d8f5d0"),
    lit('rect x="13" y="8" width="22" height="36" rx="5"', RED) + lit('rect x="15" y="4" width="18" height="5" rx="2"', STEEL)
    + f'<path d="M13 20 C22 14 26 28 35 20 V31 C26 39 22 25 13 31Z" fill="{LIGHT}"/>',
    lit(path("M24 3 L32 13 L29 42 H19 L16 13Z"), SKY) + lit(path("M9 17 L15 22 L18 42 H11 L5 26Z"), "#8fb9ee") + lit(path("M39 19 L43 28 L37 42 H30 L33 24Z"), "#5583c4"),
    lit(path("M24 3 C30 14 39 20 39 30 A15 15 0 0 1 9 30 C9 20 18 14 24 3Z"), "#8f86e0")
    + line("M18 27 A5 5 0 1 1 25 33 L18 39 H28", 3, LIGHT),
    lit(path("M12 8 H36 L45 20 L24 43 L3 20Z"), "#e0668b") + f'<path d="M12 8 L17 20 L24 8 L31 20 L36 8 M3 20 H45 M17 20 L24 43 L31 20" fill="none" stroke="{LIGHT}" stroke-opacity=".6" stroke-width="1.5"/>',
    coin(SAND, star(24, 24.5, 11, "#8a6a2e")),
    coin(GREEN, '<path d="M27 11 L16 26 H23 L20 37 L32 21 H25Z" fill="#f4ffe8"/>'),
    coin(PLUM, '<path d="M24 35 L14 25 C10 19 17 12 24 18 C31 12 38 19 34 25Z" fill="#fbe9ff"/>'),
]


def crate(content):
    return (lit('rect x="5" y="12" width="38" height="31" rx="3"', "#8c6b48") + lit('rect x="3" y="8" width="42" height="9" rx="3"', "#a5825a")
            + f'<path d="M11 17V43M37 17V43" stroke="{NIGHT}" stroke-opacity=".4" stroke-width="3"/><g transform="translate(13 19) scale(.46)">{content}</g>')


def watch(color, chevrons):
    arrows = "".join(line(f"M{20 + 7 * i - 3.5 * chevrons} 18 l6 7 l-6 7", 3.5, LIGHT) for i in range(chevrons))
    return (lit('rect x="20" y="1" width="8" height="7" rx="2"', STEEL) + lit('circle cx="24" cy="26" r="19"', color)
            + f'<circle cx="24" cy="26" r="14.5" fill="{NIGHT}" opacity=".75"/>{arrows}')


def badge(color):  # of a hero
    return lit(path("M24 3 L42 9 V25 C42 35 33 42 24 46 C15 42 6 35 6 25 V9Z"), GOLD) + lit(path("M24 7 L38.5 12 V25 C38.5 33 31 39 24 42 C17 39 9.5 33 9.5 25 V12Z"), color) + star(24, 24, 10)


UNITS = {
    "tank": (SAND, '<path d="M15 14h14l3 4h13v3H33l2 5h5l4 5-5 6H9l-5-6 4-5h5z"/>'),
    "infantry": (GREEN, '<path d="M24 5c7 0 10 5 10 10h3v3H11v-3h3C14 10 17 5 24 5zM16 20h16c0 6-3 9-8 9s-8-3-8-9zM9 39c0-6 5-9 9-9l6 4 6-4c4 0 9 3 9 9z"/>'),
    "mecha": (PLUM, '<path d="M18 5h12v8H18zM11 15h26v5h6v13h-6v-8h-3l2 14h-8l-2-9h-4l-2 9h-8l2-14h-3v8H5V20h6z"/>'),
    "aircraft": (SKY, '<path d="M24 4c3 3 3 8 3 12l16 11v4l-16-4-1 7 5 4v2l-7-2-7 2v-2l5-4-1-7-16 4v-4l16-11c0-4 0-9 3-12z"/>'),
}


def unit(kind, level, mark=None):
    color, shape = UNITS[kind]
    stripes = "".join(f'<path d="M{24 - 6 * level + 12 * i} 44 l6 -4 l6 4" fill="none" stroke="{GOLD}" stroke-width="2.5"/>' for i in range(level))
    if mark:
        stripes += f'<g transform="translate(32 3) scale(.27)">{MARKS[mark].replace("#fff", GOLD)}</g>'
    return (f'<rect x="1" y="1" width="46" height="46" rx="6" fill="url(#slate)" stroke="{GOLD if level == 3 else STEEL}" stroke-opacity=".8" stroke-width="1.5"/>'
            f'<g transform="translate(4 1) scale(.83)" fill="{color}">{shape}</g>{stripes}')


ICONS = {
    **{f"icon_cash_{i + 1}": picture for i, picture in enumerate(CASH)},
    "icon_box_metal": crate(CASH[0]),
    "icon_box_gas": crate(CASH[1]),
    "icon_speedup_1": watch(GREEN, 1),
    "icon_speedup_2": watch(SKY, 2),
    "icon_move_city": lit(path("M8 20 V13 H13 V17 H18 V10 H24 V17 H29 V13 H34 V20 V32 H8Z"), SAND)
    + line("M8 40 H40 M33 34 L40 40 L33 46", 4, GREEN),
    "icon_fragment_4500001": badge("#46628c"),
    "icon_fragment_4500002": badge("#8c543c"),
    "icon_fragment_4500016": badge("#4c7a5c"),
    "icon_heroequip_1": lit(path("M24 6 C38 6 42 18 42 30 H6 C6 18 10 6 24 6Z"), STEEL) + lit('rect x="3" y="29" width="42" height="7" rx="3"', "#6f8296"),
    "icon_heroequip_2": lit(path("M12 5 H27 V25 L42 32 V41 H10Z"), "#8c6b48") + lit('rect x="8" y="39" width="36" height="5" rx="2"', "#55402c"),
    "icon_heroequip_3": lit('rect x="10" y="14" width="28" height="31" rx="4"', "#5c7a64") + line("M16 14 V3", 3, STEEL)
    + f'<rect x="15" y="19" width="18" height="8" rx="2" fill="{NIGHT}"/><circle cx="24" cy="36" r="5" fill="{SAND}"/>',
    **{f"icon_unit_{kind}_{level}": unit(kind, level) for kind in UNITS for level in (1, 2, 3)},
    "icon_unit_flak": unit("tank", 1, "swords"),
    "icon_unit_rocket": unit("tank", 1, "flag"),
    "icon_unit_engineer": unit("infantry", 1, "gear"),
    "icon_unit_sniper": unit("infantry", 1, "eye"),
    "icon_unit_medic": unit("infantry", 1, "plus"),
    "icon_unit_mortar": unit("infantry", 1, "disc"),
}


# ---- The radar's two frames. The first one warns of enemies, the second one of what comes to help.
def radar(color, turn, glow):
    return f"""<circle cx="24" cy="24" r="22" fill="{NIGHT}" stroke="{color}" stroke-width="2.5"/>
      <circle cx="24" cy="24" r="19" fill="{color}" opacity="{glow}"/>
      <g fill="none" stroke="{color}" stroke-opacity=".7"><circle cx="24" cy="24" r="13"/><circle cx="24" cy="24" r="6"/></g>
      <g transform="rotate({turn} 24 24)"><path d="M24 24 V5 A19 19 0 0 1 40.5 14.5Z" fill="{color}" opacity=".75"/>
      <path d="M24 24 L40.5 14.5" stroke="#fff" stroke-width="1.5"/></g><circle cx="32" cy="31" r="2.5" fill="#fff"/>"""


# ---- Portraits: a coat, hair, and what is worn on the head.
def portrait(coat, skin, hair, hat=""):
    return f"""<rect width="48" height="48" fill="url(#slate)"/><circle cx="24" cy="20" r="21" fill="{coat}" opacity=".25"/>
      {lit(path("M3 48 C4 37 14 34 18 33 H30 C34 34 44 37 45 48Z"), coat)}
      <path d="M19 27 H29 V35 L24 40 L19 35Z" fill="{skin}"/><path d="M19 29 C22 33 26 33 29 29 V32 C26 35 22 35 19 32Z" opacity=".2"/>
      <path d="M17 34 L24 42 L31 34 L34 36 L26 48 H22 L14 36Z" fill="{LIGHT}" opacity=".85"/>
      {hair}<path d="M15 17 C15 9 33 9 33 17 C33 26 29 31 24 31 C19 31 15 26 15 17Z" fill="{skin}"/>
      <path d="M18.5 18.3 h3.5 M26 18.3 h3.5" stroke="{NIGHT}" stroke-width="1.4" stroke-linecap="round"/>
      <path d="M21.5 26 C23 27 25 27 26.5 26" stroke="#7c3f35" stroke-width="1.2" fill="none" stroke-linecap="round"/>{hat}"""


def hair(color, shape):
    return f'<path d="{shape}" fill="{color}"/>'


PORTRAITS = {
    "icon_hero_Basics": portrait("#6e7680", "#b9bfc6", hair("#565d66", "M13 20 C11 4 37 4 35 20Z")),
    "icon_hero_captain": portrait("#46628c", "#e2bc9e", hair("#583c28", "M13 22 C11 8 37 8 35 22Z"),
                                  lit(path("M11 12 C13 2 35 2 37 12 L34 15 H14Z"), "#2f4668") + f'<path d="M13 14 C20 11 28 11 35 14 L33 17 C27 15 21 15 15 17Z" fill="{NIGHT}"/>' + star(24, 9, 3, GOLD)),
    "icon_hero_pilot": portrait("#8c543c", "#d9a57f", hair("#c4a05a", "M12 31 C8 4 40 4 36 31 L32 27 V14 H16 V27Z"),
                                f'<path d="M14 14 C17 6 31 6 34 14 C29 11 19 11 14 14Z" fill="#c4a05a"/><path d="M14 10 h9 v5 h-9z M25 10 h9 v5 h-9z" fill="{SKY}" stroke="#4a3526" stroke-width="1.5"/>'),
    "icon_hero_engineer": portrait("#4c7a5c", "#8f5f43", hair("#2a2629", "M12 25 C9 5 39 5 36 25 L33 18 H15Z"),
                                   lit(path("M13 13 C14 3 34 3 35 13Z"), SAND) + lit('rect x="11" y="12" width="26" height="3" rx="1.5"', "#b79b4d")),
}


# ---- Faces within texts: one sheet, whose parts pt_ui.bd/FaceSheet.data.json names.
def face(column, row, eyes, mouth):
    return f"""<g transform="translate({48 * column} {48 * row})">{lit('circle cx="24" cy="24" r="21"', SAND)}
      {line(eyes, 5, NIGHT)}{mouth}</g>"""


def heart(column, size):
    shape = lit(path("M24 41 L8 25 C1 15 13 5 24 15 C35 5 47 15 40 25 Z"), RED)
    return f'<g transform="translate({48 * column + 24} 72) scale({size}) translate(-24 -24)">{shape}</g>'


EYES, SMILE = "M17 19 v1 M31 19 v1", line("M14 28 C18 36 30 36 34 28", 3, NIGHT)
FACES = (
    face(0, 0, EYES, SMILE)
    + face(1, 0, EYES, f'<path d="M13 26 H35 C34 40 14 40 13 26Z" fill="{NIGHT}"/>')
    + face(2, 0, "M17 18 v1 M31 18 v1", f'<path d="M13 25 H35 C34 44 14 44 13 25Z" fill="{NIGHT}"/>')
    + face(3, 0, EYES, line("M15 34 C18 27 30 27 33 34", 3, NIGHT))
    + heart(0, 0.9) + heart(1, 1.05) + face(2, 1, EYES, SMILE) + face(3, 1, "M17 19 v1 M28 20 h6", SMILE))


def frame(color):
    return f"""<rect x="1" y="1" width="46" height="46" rx="3" fill="none" stroke="{color}" stroke-width="2"/>
      <rect x="2.5" y="2.5" width="43" height="43" rx="2" fill="none" stroke="{NIGHT}" stroke-width="1"/>"""


# ---- The whole world from above: woods, hills, rivers, and the lines of a map.
def world(width, height):
    chance = random.Random(4)
    woods, hills = [], []
    for _ in range(22):
        x, y, size = chance.randrange(width), chance.randrange(height), chance.randrange(80, 200)
        woods.append(f'<ellipse cx="{x}" cy="{y}" rx="{size}" ry="{size // 2}"/>')
        for _ in range(6):
            left, foot, top = x + chance.randrange(-size, size), y + chance.randrange(-size, size) // 3, chance.randrange(14, 34)
            hills.append((foot, f'<path d="M{left} {foot}l{top}-{top}v{top}z" fill="#8a978a"/>'
                          f'<path d="M{left + top} {foot - top}l{top} {top}h-{top}z" fill="#5a685f"/>'))
    rivers = ("M0 190C300 60 460 360 800 290S1180 520 1500 400S2050 90 2544 230", "M620 640C640 520 820 480 800 290", "M1760 0C1800 120 1640 240 1700 322")
    lines = "".join(f"M{x} 0V{height}" for x in range(0, width, 128)) + "".join(f"M0 {y}H{width}" for y in range(0, height, 128))
    return (f'<rect width="{width}" height="{height}" fill="#43584c"/><g fill="#2c4a39" opacity=".5">{"".join(woods)}</g>'
            f'<path d="{"".join(rivers)}" fill="none" stroke="#5a8ea8" stroke-width="12"/>{"".join(hill for _, hill in sorted(hills))}'
            f'<path d="{lines}" stroke="{LIGHT}" stroke-opacity=".12" stroke-width="2"/>')


def draw(folder, name, picture, width, height=None, box="0 0 48 48", borders=None):
    file = BUNDLES / folder / (name + ".png")
    file.parent.mkdir(parents=True, exist_ok=True)
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height or width}" viewBox="{box}">'
           f"{DEFS}{picture}</svg>")
    subprocess.run(["rsvg-convert", "-o", file], input=svg.encode(), check=True)
    if borders:
        file.with_name(name + ".png.json").write_text(json.dumps({"borders": borders}) + "\n")


COMMON, UI3 = "uicommonatlas.bd/UICommonAtlas.atlas", "ui3atlas.bd/UI3Atlas.atlas"
for name, (width, height, borders, picture) in SHAPES.items():
    draw(COMMON, name, picture, width, height, f"0 0 {width} {height}", borders)
for name, picture in MARKS.items():
    draw(COMMON, name, picture, 64)

BUTTONS = {"button_orange": ORANGE, "button_gray": "#6e7680", "UI_button_new_b": "#4c7fb8", "UI_button_new_receive": "#38946b",
           "UI_button_new_r": "#b34a3d", "UI_button_new_v": "#87599c", "UI_button_new_y": "#c79a3f", "UI_button_new_g": "#6e7680"}
for name, color in BUTTONS.items():
    draw(UI3, name, button(color), 48, borders=[14, 14, 14, 14])

for atlas, prefix, color in ("UI3_1Atlas", "radar_", RED), ("UI3_2Atlas", "reinForceRadar_", GREEN):
    for i in 1, 2:
        draw(f"{atlas.lower()}.bd/{atlas}.atlas", f"{prefix}{i:04}", radar(color, 180 * i, 0.15 * i), 96)
# What the first scene shows, before any bundle is open.
draw("../resources.bd/Interface", "Radar.sprite", radar(RED, 0, 0), 96)
draw("../resources.bd/Interface", "Busy.sprite",
     line("M24 5 A19 19 0 1 1 5 24", 5) + f'<g opacity=".3">{line("M5 24 A19 19 0 0 1 24 5", 5)}</g>', 64)
draw("ui3_1atlas.bd/UI3_1Atlas.atlas", "bg_radar_warning", f"""<radialGradient id="edge" r=".71">
  <stop offset=".62" stop-color="{RED}" stop-opacity="0"/><stop offset="1" stop-color="{RED}" stop-opacity=".7"/></radialGradient>
  <rect width="48" height="48" fill="url(#edge)"/>""", 128)

for name, picture in ICONS.items():
    draw("commonatlas.bd/CommonAtlas.atlas", name, picture, 96)
    if not name.startswith("icon_unit"):
        draw("pt_texture.bd", name, picture, 96)
draw("pt_gfx.bd", "Cloud", """<filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="2.2"/></filter>
  <g filter="url(#soft)"><g fill="#c9d3de"><circle cx="22" cy="30" r="11"/><circle cx="40" cy="33" r="13"/><circle cx="62" cy="31" r="12"/><circle cx="76" cy="32" r="8"/></g>
  <g fill="#f4f7fa"><circle cx="20" cy="26" r="10"/><circle cx="36" cy="20" r="13"/><circle cx="55" cy="22" r="12"/><circle cx="72" cy="27" r="10"/></g></g>""",
     512, 256, "0 0 96 48")

THINGS = (CASH[0], CASH[1], CASH[5], f'<g fill="{SAND}">{UNITS["tank"][1]}</g>')
draw("pt_ui.bd", "Things", "".join(f'<g transform="translate({i * 48} 0)">{thing}</g>' for i, thing in enumerate(THINGS)),
     256, 64, "0 0 192 48")
for name, picture in PORTRAITS.items():
    draw("pt_texture.bd", name, picture, 192)
draw("pt_texture.bd", "world_map", world(2544, 640), 2544, 640, "0 0 2544 640")
draw("pt_ui.bd", "Faces", FACES, 256, 128, "0 0 192 96")
draw("pt_texture.bd", "default_headbox", frame("#b4bdc6"), 192)
draw("pt_texture.bd", "headbox_gold", frame(GOLD), 192)
