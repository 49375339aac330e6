"""The classic battle's icons of units."""
from PIL import Image

from portraits import SPECIALISTS, unit_icon
from units import UNITS

ICONS = ({f"icon_unit_{kind.lower()}_{level}": (kind, level, None) for kind in UNITS for level in (1, 2, 3)}
         | {f"icon_unit_{name}": (kind, 1, mark) for name, (kind, mark) in SPECIALISTS.items()})
ICON_SIZE, ICON_STEP = 96, 100


def icons():
    """In one row. As a folder of pictures, their names would be ambiguous for layouts: CommonAtlas has them, too."""
    sheet = Image.new("RGBA", (ICON_STEP * len(ICONS), ICON_SIZE))
    for i, looks in enumerate(ICONS.values()):
        sheet.paste(unit_icon(*looks, ICON_SIZE), (ICON_STEP * i, 0))
    return sheet


def files():
    yield "Android/ui_battle.bd/UI_Battle.png", icons
    yield "Android/ui_battle.bd/UI_Battle.png.json", dict, {
        "sprites": [{"name": name, "area": [ICON_STEP * i, 0, ICON_SIZE, ICON_SIZE]} for i, name in enumerate(ICONS)]}
