"""What screens are made of: frames, buttons, white marks that layouts colour, the radar."""
from kit.drawing import filled, line, png
from kit.palette import GOLD, GREEN, NIGHT, ORANGE, RED, SLATE, YELLOW


# ---- Shapes that are stretched. Each has its size, its borders (left, bottom, right, top) and its drawing.
def button(color):
    return f"""<rect width="48" height="48" rx="10" fill="{color}"/><rect width="48" height="48" rx="10" fill="#000" opacity=".35"/>
      <rect x="2" y="2" width="44" height="44" rx="8" fill="{color}"/>
      <rect x="2" y="2" width="44" height="44" rx="8" fill="url(#lit)" opacity=".55"/>"""


FADING = """<linearGradient id="fading" gradientUnits="userSpaceOnUse" x2="0" y2="60"><stop stop-color="#fff" stop-opacity=".95"/>
  <stop offset=".55" stop-color="#fff" stop-opacity=".65"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>"""
POINTER = "M23 7 H47 V36 H63 L35 72 L7 36 H23Z"

SHAPES = {
    "panel": (64, 64, [16, 16, 16, 16], f"""<rect x="1" y="1" width="62" height="62" rx="12" fill="{GOLD}"/>
      <rect x="3" y="3" width="58" height="58" rx="10" fill="{NIGHT}"/><rect x="5" y="5" width="54" height="54" rx="8" fill="{SLATE}"/>"""),
    "field": (40, 40, [10, 10, 10, 10], f"""<rect x="1" y="1" width="38" height="38" rx="8" fill="{SLATE}"/>
      <rect x="2.5" y="2.5" width="35" height="35" rx="7" fill="{NIGHT}"/>"""),
    "button": (48, 48, [14, 14, 14, 14], button("#fff")),
    "card": (32, 32, [10, 10, 10, 10], """<rect width="32" height="32" rx="8" fill="#b8b8b8"/>
      <rect width="32" height="30" rx="8" fill="#fff"/>"""),
    "outline": (32, 32, [10, 10, 10, 10], '<rect x="1.5" y="1.5" width="29" height="29" rx="7" fill="none" stroke="#fff" stroke-width="3"/>'),
    # What guides point at, and with.
    "focus": (56, 56, [24, 24, 24, 24], f"""<g fill="none" stroke-linejoin="round">
      <rect x="9" y="9" width="38" height="38" rx="12" stroke="{YELLOW}" stroke-width="12" opacity=".16"/>
      <rect x="9" y="9" width="38" height="38" rx="12" stroke="{NIGHT}" stroke-width="6.5" opacity=".6"/>
      <rect x="9" y="9" width="38" height="38" rx="12" stroke="{YELLOW}" stroke-width="4"/></g>"""),
    "pointer": (70, 80, None, f"""<g stroke-linejoin="round"><path d="{POINTER}" fill="{NIGHT}" stroke="{NIGHT}" stroke-width="11"/>
      <path d="{POINTER}" fill="{YELLOW}" stroke="#fff" stroke-width="5"/><path d="M35 9 H46 V37 H61 L35 70Z" fill="{ORANGE}" opacity=".6"/></g>"""),
    "pill": (12, 12, [5, 5, 5, 5], '<rect width="12" height="12" rx="5" fill="#fff"/>'),
    "header": (32, 60, [10, 0, 10, 10], f'{FADING}<rect width="32" height="80" rx="8" fill="url(#fading)"/>'),
    "fade": (4, 60, None, f'{FADING}<rect width="4" height="60" fill="url(#fading)"/>'),
    "glow": (64, 64, None, """<radialGradient id="glow"><stop stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/>
      </radialGradient><rect width="64" height="64" fill="url(#glow)"/>"""),
    "medal": (64, 64, None, f'''<circle cx="32" cy="32" r="31" fill="{GOLD}"/><circle cx="32" cy="32" r="28.5" fill="{NIGHT}"/>
      <circle cx="32" cy="32" r="26.5" fill="url(#slate)"/>'''),
    "pin": (56, 64, None, f'''<path d="M28 63 L19 52.5 A26.5 26.5 0 1 1 37 52.5Z" fill="{NIGHT}" opacity=".55"/>
      <path d="M28 60.5 L20 51 A24.8 24.8 0 1 1 36 51Z" fill="#fff"/><circle cx="28" cy="27.5" r="21.5" fill="url(#slate)"/>'''),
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
    "disc": '<circle cx="24" cy="24" r="23" fill="#fff"/>',
    "bag": filled("M10 17 H38 L41 42 H7 Z") + line("M17 20 V13 A7 7 0 0 1 31 13 V20", 4),
    "gear": "".join(f'<path d="M19 2 h10 l2 10 h-14z" fill="#fff" transform="rotate({turn} 24 24)"/>' for turn in range(0, 360, 45))
    + '<circle cx="24" cy="24" r="12" fill="none" stroke="#fff" stroke-width="8"/>',
    "letter": filled("M4 12 L24 28 L44 12 V38 H4Z M6 9 H42 L24 23.5Z"),
    "crown": filled("M13 5 H35 V19 C35 26 31 30 27 31 V37 H34 V43 H14 V37 H21 V31 C17 30 13 26 13 19Z")
    + line("M13 10 H6 C6 19 9 22 14 23 M35 10 H42 C42 19 39 22 34 23", 3),
    "globe": line("M24 5 A19 19 0 1 0 24.1 5 M5 24 H43 M24 5 C12 14 12 34 24 43 C36 34 36 14 24 5", 4),
    "note": filled("M17 8 L40 4 V33 A6 6 0 1 1 36 27.5 V14 L21 17 V38 A6 6 0 1 1 17 32.5Z"),
    "speaker": filled("M5 17 H14 L26 7 V41 L14 31 H5Z") + line("M32 17 A9 9 0 0 1 32 31 M36 10 A17 17 0 0 1 36 38", 3.5),
    "pen": filled("M31 6 L42 17 L18 41 L6 42 L7 30 Z"),
    "chat": filled("M8 7 H40 A4 4 0 0 1 44 11 V31 A4 4 0 0 1 40 35 H24 L13 44 V35 H8 A4 4 0 0 1 4 31 V11 A4 4 0 0 1 8 7Z"),
    "swords": line("M24 9 A15 15 0 1 0 24.1 9 M24 3 V15 M24 33 V45 M3 24 H15 M33 24 H45", 4) + line("M24 24 h.1", 6),
    "tank": filled("M15 14h14l3 4h13v4H33l2 5h5l5 6-6 8H9l-6-8 5-6h5z"),
    "shell": filled("M24 2 C32 9 34 17 34 28 H14 C14 17 16 9 24 2Z M16 32 H32 L38 45 H29 L24 40 L19 45 H10Z"),
    "flag": line("M11 5 V44", 4) + filled("M13 6 C22 2 28 12 41 7 V26 C28 31 22 21 13 25 Z"),
    "hands": filled("M24 42 L6 25 C-1 16 8 3 19 9 L24 14 L29 9 C40 3 49 16 42 25 Z"),
    "eye": filled("M2 24 C12 7 36 7 46 24 C36 41 12 41 2 24z M24 14a10 10 0 1 0 .1 0z M24 19a5 5 0 1 0 .1 0z"),
    "info": line("M24 4 A20 20 0 1 0 24.1 4", 4) + line("M24 22 V35 M24 14 h.1", 5),
    "up": filled("M24 4 L43 25 H31 V43 H17 V25 H5Z"),
    "power": filled("M29 3 L9 27 H22 L18 45 L39 19 H26Z"),
    "fast": filled("M4 9 L24 24 L4 39Z M25 9 L45 24 L25 39Z"),
    "flask": filled("M16 4 H32 V8 H29 V19 L42 40 Q43 44 39 44 H9 Q5 44 6 40 L19 19 V8 H16Z"),
    "hammer": line("M9 40 L28 20", 6) + filled("M15 11 L22 4 L31 6 L45 20 L36 29Z"),
    "move": line("M24 10 V38 M10 24 H38", 4) + filled("M24 1 l8 10 h-16z M24 47 l8 -10 h-16z M1 24 l10 8 v-16z M47 24 l-10 8 v-16z"),
    "road": line("M15 6 L7 42 M33 6 L41 42 M24 7 v5 M24 20 v6 M24 34 v7", 4),
    "turn": line("M39 28 A15.5 15.5 0 1 1 32 12", 5) + filled("M41 4 L43 21 L26 19Z"),
    "bin": filled("M11 16 H37 L34 44 H14Z M7 8 H19 V4 H29 V8 H41 V13 H7Z"),
    "lock": filled("M9 21 H39 V43 H9Z M22 28 H26 V37 H22Z") + line("M16 21 V14 A8 8 0 0 1 32 14 V21", 5),
    "home": filled("M24 4 L46 24 H39 V43 H29 V30 H19 V43 H9 V24 H2Z"),
    "city": filled("M4 20 H15 V43 H4Z M18 5 H31 V43 H18Z M34 14 H44 V43 H34Z M7 24v4h5v-4z M21 10v4h7v-4z M21 18v4h7v-4z M21 26v4h7v-4z M37 19v4h4v-4z M37 27v4h4v-4z"),
    "terminal": filled("M3 7h42v34H3zM7 11v26h34V11z") + line("M13 18 L20 24 L13 30 M23 31 H33", 4),
}

BUTTONS = {"button_orange": ORANGE, "button_gray": "#6e7680", "UI_button_new_b": "#4c7fb8", "UI_button_new_g": "#6e7680",
           "UI_button_new_r": "#b34a3d", "UI_button_new_v": "#87599c", "UI_button_new_y": "#c79a3f",
           "UI_button_new_receive": "#38946b"}


# ---- The radar: red for enemies, green for what comes to help.
def radar(color, turn, glow):
    return f"""<circle cx="24" cy="24" r="22" fill="{NIGHT}" stroke="{color}" stroke-width="2.5"/>
      <circle cx="24" cy="24" r="19" fill="{color}" opacity="{glow}"/>
      <g fill="none" stroke="{color}" stroke-opacity=".7"><circle cx="24" cy="24" r="13"/><circle cx="24" cy="24" r="6"/></g>
      <g transform="rotate({turn} 24 24)"><path d="M24 24 V5 A19 19 0 0 1 40.5 14.5Z" fill="{color}" opacity=".75"/>
      <path d="M24 24 L40.5 14.5" stroke="#fff" stroke-width="1.5"/></g><circle cx="32" cy="31" r="2.5" fill="#fff"/>"""


ALARM = f"""<radialGradient id="edge" r=".71"><stop offset=".62" stop-color="{RED}" stop-opacity="0"/>
  <stop offset="1" stop-color="{RED}" stop-opacity=".7"/></radialGradient><rect width="48" height="48" fill="url(#edge)"/>"""
BUSY = line("M24 5 A19 19 0 1 1 5 24", 5) + f'<g opacity=".3">{line("M5 24 A19 19 0 0 1 24 5", 5)}</g>'
CLOUD = """<filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="2.2"/></filter>
  <g filter="url(#soft)"><g fill="#c9d3de"><circle cx="22" cy="30" r="11"/><circle cx="40" cy="33" r="13"/>
  <circle cx="62" cy="31" r="12"/><circle cx="76" cy="32" r="8"/></g><g fill="#f4f7fa"><circle cx="20" cy="26" r="10"/>
  <circle cx="36" cy="20" r="13"/><circle cx="55" cy="22" r="12"/><circle cx="72" cy="27" r="10"/></g></g>"""


def frame(color):
    return f"""<rect x="1" y="1" width="46" height="46" rx="3" fill="none" stroke="{color}" stroke-width="2"/>
      <rect x="2.5" y="2.5" width="43" height="43" rx="2" fill="none" stroke="{NIGHT}" stroke-width="1"/>"""


def shape(name, width, height, borders, drawing):
    """The files of a sprite with two pixels for each unit of its drawing."""
    made = {f"{name}.png": png(drawing, 2 * width, 2 * height, (width, height))}
    if borders:
        made[f"{name}.png.json"] = {"borders": [2 * border for border in borders]}
    return made


def files():
    common = "Android/uicommonatlas.bd/UICommonAtlas.atlas/"
    for name, description in SHAPES.items():
        yield common, shape, name, *description
    for name, drawing in MARKS.items():
        yield f"{common}{name}.png", png, drawing, 128
    for name, color in BUTTONS.items():
        yield "Android/ui3atlas.bd/UI3Atlas.atlas/", shape, name, 48, 48, [14, 14, 14, 14], button(color)

    for atlas, name, color in ("UI3_1Atlas", "radar", RED), ("UI3_2Atlas", "reinForceRadar", GREEN):
        for i in 1, 2:
            yield f"Android/{atlas.lower()}.bd/{atlas}.atlas/{name}_{i:04}.png", png, radar(color, 180 * i, 0.15 * i), 192
    yield "Android/ui3_1atlas.bd/UI3_1Atlas.atlas/bg_radar_warning.png", png, ALARM, 128

    # The first scene shows these before any bundle is open.
    yield "resources.bd/Interface/Radar.sprite.png", png, radar(RED, 0, 0), 192
    yield "resources.bd/Interface/Busy.sprite.png", png, BUSY, 128
    for name in "panel", "button", "fade":
        yield "resources.bd/Interface/", shape, f"{name}.sprite", *SHAPES[name]
    for name in "disc", "cross":
        yield f"resources.bd/Interface/{name}.sprite.png", png, MARKS[name], 128

    yield "Android/pt_gfx.bd/Cloud.png", png, CLOUD, 512, 256, (96, 48)
    yield "Android/pt_texture.bd/default_headbox.png", png, frame("#b4bdc6"), 288
    yield "Android/pt_texture.bd/headbox_gold.png", png, frame(GOLD), 288
