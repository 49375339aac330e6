"""Icons of what a player can have: resources, items and units, and the portraits of commanders."""
from interface import MARKS
from kit.drawing import filled, line, lit, path, placed, png, star
from kit.palette import ENERGY, GOLD, GREEN, IRON, LIGHT, NIGHT, ORANGE, PLUM, RED, SAND, SKY, STEEL


def ingot(x, y, color=STEEL):
    return (lit(path(f"M{x} {y + 12} L{x + 5} {y + 4} H{x + 19} L{x + 24} {y + 12} Z"), "#fff", 'opacity=".9"')
            + lit(path(f"M{x} {y + 12} H{x + 24} L{x + 21} {y + 21} H{x + 3} Z"), color))


def flame(color, glow):
    return (lit(path("M25 3 C27 12 40 17 40 31 A16 15 0 0 1 8 31 C8 23 14 20 15 12 C19 15 21 18 21 21 C25 16 26 10 25 3Z"), color)
            + f'<path d="M24 23 C25 28 32 30 32 36 A8 7.5 0 0 1 16 36 C16 31 22 29 24 23Z" fill="{glow}"/>')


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
    return (lit('rect x="5" y="12" width="38" height="31" rx="3"', IRON) + lit('rect x="3" y="7" width="42" height="9" rx="3"', STEEL)
            + filled("M9 7h4v36h-4z M35 7h4v36h-4z", ORANGE) + placed(content, 13.5, 19, 0.44))


def watch(color, chevrons):
    arrows = "".join(line(f"M{20 + 7 * i - 3.5 * chevrons} 18 l6 7 l-6 7", 3.5, LIGHT) for i in range(chevrons))
    return (lit('rect x="20" y="1" width="8" height="7" rx="2"', STEEL) + lit('circle cx="24" cy="26" r="19"', color)
            + f'<circle cx="24" cy="26" r="14.5" fill="{NIGHT}" opacity=".75"/>{arrows}')


def badge(color):  # of a hero
    wings = "M1 14 H47 L44 20 H4Z M6 22 H42 L39 28 H9Z"
    return (lit(path(wings), GOLD) + lit(path("M24 7 L38 15 V32 L24 41 L10 32 V15Z"), GOLD)
            + lit(path("M24 10.5 L35 17 V30.5 L24 37.5 L13 30.5 V17Z"), color) + star(24, 24.5, 8.5))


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
    "icon_move_city": lit(path("M6 32 V23 H10 A10 10 0 0 1 29 20 V7 H35 V23 H39 V32Z"), STEEL) + line("M11 27 H34", 2, ENERGY)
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


def files():
    for name, drawing in ICONS.items():
        yield f"Android/commonatlas.bd/CommonAtlas.atlas/{name}.png", png, drawing, 192
        if not name.startswith("icon_unit"):
            yield f"Android/pt_texture.bd/{name}.png", png, drawing, 192
    for name, drawing in PORTRAITS.items():
        yield f"Android/pt_texture.bd/{name}.png", png, drawing, 288
    # For texts; pt_ui.bd/ThingSheet.data.json names them.
    things = CASH[0], CASH[1], CASH[5], MARKS["tank"].replace("#fff", SAND)
    yield "Android/pt_ui.bd/Things.png", png, "".join(placed(each, 48 * i, 0) for i, each in enumerate(things)), 384, 96, (192, 48)
