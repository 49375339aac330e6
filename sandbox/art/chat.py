"""The chat's marks, and the faces that can be put into texts."""
from interface import shape
from kit.drawing import filled, line, lit, path, placed, png, star
from kit.palette import FRIEND, GOLD, IRON, LIGHT, MIST, NIGHT, ORANGE, RED, SKY, SLATE_LIGHT, WHITE, YELLOW

THUMB = "M4 21 H12 V42 H4Z M15 21 L22 13 L24 4 C30 4 31 9 29 18 H40 C44 18 45 21 44 25 L41 38 C40 41 38 42 35 42 H15Z"
BOOKMARK = "M12 6 H36 V43 L24 33 L12 43Z"


# ---- Faces. Each is a list of frames.
def face(mouth, eyes="M17 19 v1 M31 19 v1", color=YELLOW):
    return lit('circle cx="24" cy="24" r="21"', color) + line(eyes, 5, NIGHT) + mouth


def heart(size):
    drawing = lit(path("M24 41 L8 25 C1 15 13 5 24 15 C35 5 47 15 40 25 Z"), RED)
    return placed(drawing, 24 - 24 * size, 24 - 24 * size, size)


SMILE, FROWN = line("M14 28 C18 36 30 36 34 28", 3, NIGHT), line("M15 34 C18 27 30 27 33 34", 3, NIGHT)
FACES = {
    "smile": [face(SMILE)],
    "laugh": [face(filled("M13 26 H35 C34 40 14 40 13 26Z", NIGHT)),
              face(filled("M13 25 H35 C34 44 14 44 13 25Z", NIGHT), "M17 18 v1 M31 18 v1")],
    "wink": [face(SMILE, "M17 19 v1 M28 20 h6")] + 4 * [face(SMILE)],
    "cool": [face(SMILE + filled("M6 15 H42 V18 L39 19 C39 28 27 28 26 19 H22 C21 28 9 28 9 19 L6 18Z", NIGHT))],
    "wow": [face(f'<ellipse cx="24" cy="33" rx="5" ry="6" fill="{NIGHT}"/>')],
    "hmm": [face(line("M17 33 L31 30", 3, NIGHT))],
    "sad": [face(FROWN)],
    "cry": [face(FROWN + filled("M34 23 C40 32 38 36 34 36 C30 36 28 32 34 23Z", FRIEND))],
    "angry": [face(FROWN + line("M12 12 L21 16 M36 12 L27 16", 3, NIGHT), "M17 21 v1 M31 21 v1", ORANGE)],
    "sleep": [face(line("M21 33 h6", 4, NIGHT) + line("M12 20 q4 5 8 0 M28 20 q4 5 8 0", 3, NIGHT), "")],
    "heart": [heart(0.9), heart(1.05)],
    "thumb": [lit(path(THUMB), YELLOW)],
    "star": [star(24, 26, 22, YELLOW)],
    "shield": [lit(path("M24 4 L42 10 C42 28 36 39 24 45 C12 39 6 28 6 10Z"), FRIEND) + star(24, 24, 11)],
    "bolt": [lit(path("M29 2 L9 28 H22 L18 46 L39 19 H26Z"), ORANGE)],
}


def face_sheet():
    """All frames in one picture, and the asset that tells texts where each is."""
    frames = list(dict.fromkeys(frame for each in FACES.values() for frame in each))
    side = 5

    def corners(frame):
        row, column = divmod(frames.index(frame), side)
        return {"uv": [[(column + x) / side, 1 - (row + y) / side] for x, y in ((0, 0), (1, 0), (1, 1), (0, 1))]}

    drawing = "".join(placed(frame, 48 * (i % side), 48 * (i // side)) for i, frame in enumerate(frames))
    groups = [{"tag": tag, "size": 48, "listSpriteInfor": list(map(corners, each))} for tag, each in FACES.items()]
    return {"Faces.png": png(drawing, 96 * side, units=(48 * side, 48 * side)),
            "FaceSheet.data.json": {"$class": "SpriteAsset", "texSource": {"$asset": "Faces"}, "listSpriteGroup": groups}}


# ---- Marks
def translate(color):
    return line("M5 11 H27 M16 6 V11 M22 11 C20 20 14 26 6 29 M10 16 C13 22 17 26 22 28 M25 43 L34 21 L43 43 M28 36 H40", 3.5, color)


def disc(color):
    return f'<circle cx="24" cy="24" r="23" fill="{color}"/>'


# By their atlases, each with its size in pixels.
MARKS = {
    "UI3Atlas": {
        "translate_button": (128, disc(SLATE_LIGHT) + placed(translate(MIST), 9, 9, 0.625)),
        "translate_button_3": (128, disc(SKY) + placed(translate(NIGHT), 9, 9, 0.625)),
        "translate_button_2": (96, translate(SKY)),
        "originaltext": (96, translate(MIST)),
        "Flip": (22, disc(GOLD)),
        "Flip_2": (16, disc(IRON)),
    },
    "UI3_2Atlas": {
        "UI_chat_icon_translate": (44, translate("#7d8998")),
        "UI_chat_icon_translate_2": (44, translate(FRIEND)),
        "UI_chat_icon_Fabulous": (96, line(THUMB, 3, IRON)),
        "UI_chat_icon_Fabulous_2": (96, filled(THUMB, RED)),
        "UI_chat_icon_friends": (96, filled(BOOKMARK, ORANGE) + line(BOOKMARK, 3, ORANGE)),
        "UI_chat_icon_friends_2": (96, line(BOOKMARK, 3, IRON)),
    },
    "UICommonAtlas": {
        "send": (128, filled("M7 6 L45 24 L7 42 L11 26.5 L29 24 L11 21.5Z")),
        "face": (128, line("M24 5 A19 19 0 1 0 24.1 5 M15 28 C19 35 29 35 33 28", 3.5) + line("M18 19 v1 M30 19 v1", 5)),
        "copy": (128, filled("M16 14 H42 V45 H16Z") + line("M9 35 V6 H33", 4)),
        "tail": (48, filled("M48 0 V48 L4 6 Q0 0 8 0Z")),
        **{tag: (128, frames[0]) for tag, frames in FACES.items()},
    },
}

# What is stretched, on squares of 48 units.
SHAPES = {
    "UI3Atlas": {
        "UI_global_tabbtn_1": f'<rect width="48" height="48" fill="{NIGHT}"/><rect y="44" width="48" height="4" fill="{GOLD}"/>',
        "UI_global_tabbtn_2": f'<rect width="48" height="48" fill="{NIGHT}"/>',
    },
    "UI3_2Atlas": {
        "UI_chat_bg_world": f'<rect width="48" height="48" rx="12" fill="{LIGHT}"/>',
        "UI_chat_bg_world_1": f'<rect width="48" height="48" rx="12" fill="{WHITE}"/>',
    },
    "UICommonAtlas": {"bubble": '<rect width="48" height="48" rx="12" fill="#fff"/>'},
}

SYSTEM_HEAD = '<rect width="48" height="48" fill="url(#slate)"/>' + star(24, 25, 16, GOLD)


def files():
    for atlas, marks in MARKS.items():
        folder = f"Android/{atlas.lower()}.bd/{atlas}.atlas/"
        for name, (size, drawing) in marks.items():
            yield f"{folder}{name}.png", png, drawing, size
        for name, drawing in SHAPES[atlas].items():
            yield folder, shape, name, 48, 48, [12, 12, 12, 12], drawing
    yield "Android/pt_ui.bd/", face_sheet
    yield "Android/pt_texture.bd/icon_hero_default.png", png, SYSTEM_HEAD, 288
