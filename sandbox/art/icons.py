"""Icons of resources and items."""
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
}


def files():
    for name, drawing in ICONS.items():
        yield f"Android/commonatlas.bd/CommonAtlas.atlas/{name}.png", png, drawing, 192
        yield f"Android/pt_texture.bd/{name}.png", png, drawing, 192
    # For the bubbles over buildings, which the code looks for in these atlases.
    for kind in 1, 2, 6:
        yield f"Android/ui3_2atlas.bd/UI3_2Atlas.atlas/icon_cash_{kind}.png", png, CASH[kind - 1], 128
    yield "Android/ui3_2atlas.bd/UI3_2Atlas.atlas/UI_supply_basis_icon.png", png, crate(CASH[1]), 128
    yield "Android/ui3_1atlas.bd/UI3_1Atlas.atlas/icon_base_actionlist_Task.png", png, crate(CASH[5]), 128
    # For texts; pt_ui.bd/ThingSheet.data.json names them.
    things = CASH[0], CASH[1], CASH[5], MARKS["tank"].replace("#fff", SAND)
    yield "Android/pt_ui.bd/Things.png", png, "".join(placed(each, 48 * i, 0) for i, each in enumerate(things)), 384, 96, (192, 48)
