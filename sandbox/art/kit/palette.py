"""The colours of everything that is generated. sandbox/README.md tells what each is for."""
import numpy as np

# Screens
NIGHT, SLATE, GOLD, LIGHT = "#161e28", "#263342", "#c9a35b", "#f2e8d6"
SLATE_LIGHT, MIST = "#34465b", "#a8b5c2"
BUTTON, BUTTON_GO, BUTTON_STOP = "#52719a", "#2f9c6c", "#cc4a3d"

# What is built, from light to dark
WHITE, CONCRETE, STEEL, IRON, CARBON = "#e9edf0", "#b4b8b6", "#9eb0c2", "#5d6b7c", "#323a47"

# Paint and signs
RED, ORANGE, YELLOW, GREEN, SKY, PLUM = "#dd5450", "#ec8a35", "#f2c14b", "#4fb896", "#6aa5e8", "#a97bd0"
NAVY = "#2f4f8a"

# Sides. What is painted TEAM takes the colour of its owner, and is a friend unless told otherwise.
FRIEND, FOE, ALLY = "#3585e6", "#e0453a", "#45b85c"
TEAM = "#3585e7"

# What glows
ENERGY, GAS, FIRE, LAMP = "#6fecff", "#8dff9e", "#ff9b3d", "#ffe9a8"

# Land
GRASS, MOSS, LEAVES, SAND, EARTH, ROCK = "#86a85c", "#6f9653", "#3f7d5a", "#d8c08a", "#94714f", "#8b8d92"
ASPHALT, WATER = "#59606b", "#4f9dc4"

# The sky at dusk, from the horizon up
DUSK = "#ffd29a", "#f09a78", "#8a6f9e", "#34477c", "#182444"

# People
SKIN, TAN, UMBER = "#ecbf9c", "#d29c72", "#8f5f43"
HAIR, AUBURN = "#4a3426", "#8c4a2f"


def rgb(color):
    """Red, green and blue from 0 to 1, of a colour that is given so or as a text."""
    return np.array(list(bytes.fromhex(color[1:]))) / 255 if isinstance(color, str) else np.asarray(color, float)


def mix(first, second, fraction):
    return rgb(first) + (rgb(second) - rgb(first)) * fraction
