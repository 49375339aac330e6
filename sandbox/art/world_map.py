"""The whole world from above: woods, hills, rivers, and the lines of a map."""
import random

from kit.drawing import png
from kit.palette import LIGHT


def world(width, height):
    chance = random.Random(4)
    woods, hills = [], []
    for _ in range(60):
        x, y, size = chance.randrange(width), chance.randrange(height), chance.randrange(80, 200)
        woods.append(f'<ellipse cx="{x}" cy="{y}" rx="{size}" ry="{size // 2}"/>')
        for _ in range(6):
            left, foot, top = x + chance.randrange(-size, size), y + chance.randrange(-size, size) // 3, chance.randrange(14, 34)
            hills.append((foot, f'<path d="M{left} {foot}l{top}-{top}v{top}z" fill="#8a978a"/>'
                          f'<path d="M{left + top} {foot - top}l{top} {top}h-{top}z" fill="#5a685f"/>'))
    rivers = ("M0 570C300 300 460 1000 800 870S1180 1400 1500 1200S2050 400 2420 690", "M620 1920C500 1500 900 1300 800 870", "M1760 0C1900 360 1560 700 1735 975")
    lines = "".join(f"M{x} 0V{height}" for x in range(0, width, 128)) + "".join(f"M0 {y}H{width}" for y in range(0, height, 128))
    return (f'<rect width="{width}" height="{height}" fill="#43584c"/><g fill="#2c4a39" opacity=".5">{"".join(woods)}</g>'
            f'<path d="{"".join(rivers)}" fill="none" stroke="#5a8ea8" stroke-width="12"/>{"".join(hill for _, hill in sorted(hills))}'
            f'<path d="{lines}" stroke="{LIGHT}" stroke-opacity=".12" stroke-width="2"/>')


def files():
    size = 2420, 1920
    yield "Android/pt_texture.bd/world_map.png", png, world(*size), *size, size
