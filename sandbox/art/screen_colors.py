"""The palette's colours as named values for the layouts of screens."""
from kit import palette

COLORS = {
    "night": palette.NIGHT, "slate": palette.SLATE, "slateLight": palette.SLATE_LIGHT,
    "gold": palette.GOLD, "light": palette.LIGHT, "mist": palette.MIST, "sky": palette.SKY,
    "steel": palette.BUTTON, "green": palette.BUTTON_GO, "red": palette.BUTTON_STOP,
    "friend": palette.FRIEND, "foe": palette.FOE, "ally": palette.ALLY,
}


def files():
    yield "colors.parts", "".join, [f"{name} = {color}\n" for name, color in COLORS.items()]
