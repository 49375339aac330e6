"""What is drawn on the city's ground while the player holds something. The pictures are white, for effects to colour."""
from effects import material
from kit import gltf
from kit.drawing import filled, line, png
from kit.palette import ALLY, FOE, rgb

ARROW = "M47 24 L41 18.5 V22 H39.5 V26 H41 V29.5Z"
PICTURES = {
    # The square is 4 of 7 tiles wide.
    "Footprint": '<rect x="10.3" y="10.3" width="27.4" height="27.4" fill="#fff" fill-opacity=".6" stroke="#fff" stroke-width="1"/>'
    + "".join(f'<g transform="rotate({turn} 24 24)">{filled(ARROW)}</g>' for turn in (0, 90, 180, 270)),
    "Arrow": filled("M44 24 L22 4 V16 H6 V32 H22 V44Z"),
    "Corner": line("M5 24 H24 V43", 7),
}
TILE = '<rect x="2" y="2" width="44" height="44" rx="4" fill="#fff"/>'


def plate(color):
    return {"shader": "Unlit Transparent", "_Color": [*rgb(color), 0.75], "_MainTex": {"$asset": "Material/PlateTile"}}


def files():
    for name, drawing in PICTURES.items():
        yield f"Android/pt_gfx.bd/{name}Picture.png", png, drawing, 256
        yield f"Android/pt_gfx.bd/{name}Material.material.json", material, "Particle Blend", f"{name}Picture"
    yield "Android/pt_model.bd/Plate.glb", gltf.quad
    yield "Android/pt_model.bd/UnseenPlate.material.json", dict, {"shader": "Unlit Transparent", "_Color": [1, 1, 1, 0]}
    yield "resources.bd/Material/PlateTile.png", png, TILE, 64
    yield "resources.bd/Material/PlateTile.png.json", dict, {"wrap": "Repeat"}
    yield "resources.bd/Material/BuildingGrandGreen.material.json", plate, ALLY
    yield "resources.bd/Material/BuildingGrandRed.material.json", plate, FOE
