"""The pictures and materials of effects, and the figures that troops are shown as."""
import numpy
from PIL import Image, ImageDraw, ImageFont

from kit import gltf
from kit.palette import FOE
from units import UNITS

MONEY = range(1, 7)


def soft(opacity):
    """A white picture whose opacity is a function of x and y, both from -1 to 1."""
    x, y = numpy.meshgrid(numpy.linspace(-1, 1, 128), numpy.linspace(1, -1, 128))
    pixels = numpy.full((128, 128, 4), 255, numpy.uint8)
    pixels[..., 3] = 255 * numpy.clip(opacity(x, y), 0, 1)
    return Image.fromarray(pixels)


def ring():
    return soft(lambda x, y: 1 - abs(numpy.hypot(x, y) - 0.8) / 0.16)


def streak():
    return soft(lambda x, y: (1 - abs(y)) ** 1.5 * (0.75 + 0.25 * numpy.cos(x * numpy.pi * 2)))


def veil():
    return soft(lambda x, y: (1 - y) / 2 * (0.6 + 0.4 * numpy.cos(x * numpy.pi * 6)))


def digits():
    """One row of tiles, upside down, as the numbers of effects want them."""
    picture = Image.new("RGBA", (12 * 64, 96), (0, 0, 0, 0))
    font = ImageFont.truetype("/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf", 84)
    for tile, sign in enumerate("0123456789+-"):
        ImageDraw.Draw(picture).text((64 * tile + 32, 46), sign, "white", font, "mm", stroke_width=5, stroke_fill="#1a2028")
    return picture.transpose(Image.Transpose.FLIP_TOP_BOTTOM)


def material(shader, texture=None, bundle=None):
    if not texture:
        return {"shader": shader}
    return {"shader": shader, "_MainTex": {"$asset": texture, **({"bundle": bundle} if bundle else {})}}


def figure(make, side):
    return make().for_team(FOE) if side == "Red" else make()


def files():
    effects = "Android/pt_gfx.bd/"
    for name, make in {"Ring": ring, "Streak": streak, "Veil": veil}.items():
        yield f"{effects}{name}Picture.png", make
        yield f"{effects}{name}Picture.png.json", dict, {"wrap": "Clamp" if make is ring else "Repeat"}
        yield f"{effects}{name}Material.material.json", material, "Particle Add", f"{name}Picture"
    yield f"{effects}Plate.glb", gltf.quad, True
    yield f"{effects}PlainMaterial.material.json", material, "Particle Blend"
    yield f"{effects}CloudMaterial.material.json", material, "Particle Blend", "Cloud"
    for kind in MONEY:
        yield f"{effects}Money{kind}.material.json", material, "Particle Blend", f"icon_cash_{kind}", "pt_texture.bd"
    yield "resources.bd/UE/Digits.png", digits
    yield "Android/pt_art_character_arms.bd/Blob.glb", gltf.quad
    yield "Android/pt_art_character_arms.bd/BlobShadow.material.json", material, "Blob Shadow"
    for name, make in UNITS.items():
        for side in "Blue", "Red":
            yield f"Android/pt_art_character_arms.bd/{name}{side}Model.glb", figure, make, side
