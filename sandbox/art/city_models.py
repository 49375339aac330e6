"""The templates of the city's models, and the shadows that they cast.

Shadows are drawn beforehand, on one sheet. The city shows all of them as one mesh."""
import functools

import numpy as np
from PIL import Image, ImageDraw, ImageFilter

from city_buildings import CITY_BUILDINGS, WORK
from city_land import TO_SUN
from city_objects import alliance_box, pedestal, plot, statue, supply_drop
from city_walls import PIECES
from kit.model import ROOT
from kit.palette import NAVY, NIGHT, mix
from scenery.buildings import FLOOR

BUNDLE = "pt_art_city.bd"
CELL, COLUMNS = 128, 7

# What casts a shadow, turned as it stands in the city.
CASTERS = {
    **{name: lambda make=make: make().shape().turned(y=180) for name, make in CITY_BUILDINGS.items()},
    **{name: lambda make=make: make().turned(y=270) for name, make in PIECES.items()},
    "Statue": lambda: (pedestal().shape() + statue().shape().at(y=0.85)).turned(y=180),
    "Plot": lambda: plot().shape(),
    "SupplyDrop": lambda: supply_drop().shape().turned(y=180),
    "AllianceBox": lambda: alliance_box().shape().turned(y=180),
}

# The effects of a building at work, and where each stands in its model. A tower's last four are its links.
WORK_EFFECTS = {
    "TankFactory": [("FX_City_Smoke", (1.38, 2.7, -0.5), 0)],
    "Forge": [("FX_City_Smoke", (-0.75, 2.9, -0.75), 0)],
    "EnergyTower": [("FX_City_Charge", (0, 2.7, 0), 0), *(("FX_City_Link", (0, 0, 0), turn) for turn in (0, 90, 180, 270))],
}
# The same for buildings without clips.
STILL_EFFECTS = {"Storehouse": ("FX_City_Beacon", (0, 2.5, -0.6), 0), "Embassy": ("FX_City_Beacon", (0, 3.3, -0.6), 0)}


def shadow_area(shape):
    """The triangles of its shadow in x and z, and the corners of a rectangle around them."""
    above = shape.only(shape.points[..., 1].max(axis=1) > FLOOR + 0.05).points
    flat = (above - np.maximum(above[..., 1:2] - FLOOR, 0) / TO_SUN[1] * TO_SUN)[..., ::2]
    return flat, flat.min(axis=(0, 1)) - 0.6, flat.max(axis=(0, 1)) + 0.6


@functools.cache
def shadow_picture(name):
    flat, low, high = shadow_area(CASTERS[name]())
    size = 3 * CELL
    mask = Image.new("L", (size, size))
    for triangle in (flat - low) / (high - low) * (size, -size) + (0, size):
        ImageDraw.Draw(mask).polygon([tuple(corner) for corner in triangle], 110)
    picture = Image.new("RGBA", (CELL, CELL), tuple(round(255 * channel) for channel in mix(NIGHT, NAVY, 0.4)))
    picture.putalpha(mask.reduce(3).filter(ImageFilter.GaussianBlur(0.7)))
    return picture


def shadow_sheet():
    sheet = Image.new("RGBA", (CELL * COLUMNS,) * 2)
    for i, name in enumerate(CASTERS):
        sheet.paste(shadow_picture(name), (CELL * (i % COLUMNS), CELL * (COLUMNS - 1 - i // COLUMNS)))
    return sheet


def shadow_data():
    return {"$class": "CityShadowData", "unitList": [
        {"name": f"{name}_ShadowPicture", "infos": [part / COLUMNS for part in (i % COLUMNS, i // COLUMNS, 1, 1)]}
        for i, name in enumerate(CASTERS)]}


def shadow_material(texture):
    return {"shader": "Particle Blend", "queue": 2600, "_MainTex": {"$asset": texture}}


def shadow_corners(name):
    _, (left, near), (right, far) = shadow_area(CASTERS[name]())
    return [[round(x, 2), FLOOR, round(z, 2)] for x, z in ((left, near), (right, far), (right, near), (left, far))]


def shadow_part(name):
    corners = " ".join("[{} {} {}]".format(*corner) for corner in shadow_corners(name))
    return (f"part shadowOf{name} position=0,0,0 +MeshRenderer Materials=[&{BUNDLE}/{name}_Shadow] +RD_RenderVisDetect\n"
            f"  +RD_BakeShadowPlane m_shadowPlane_Renderer=@ m_ShadowVisDetect=@ m_ShadowPlaneVertex=[{corners}]\n")


def effect_node(name, place, turn):
    x, y, z = place
    return f"  {name} position={-x},{y},{-z} angles=0,{turn},0\n"


def effect_event(effect, node):
    """A link begins anew with each round of the clip, so that it goes with its mine."""
    loops = "false" if effect == "FX_City_Link" else "true"
    return f"{{m_fTriggerLength=60 m_kAttachedConfig={{m_kGfxResName=*{effect} m_kDummyNodeName={node} m_uiAttachMode=1 m_bLoop={loops}}}}}"


def animations(name, model):
    events = " ".join(effect_event(effect, f"Effect{i}") for i, (effect, _, _) in enumerate(WORK_EFFECTS.get(name, [])))
    return "".join(f"  +RD_Visible_Animator m_kAnimationList_ActorState+={{m_eAnimationName={clip} m_kStateName={clip} "
                   f"m_fAnimationLength={seconds} m_kGfxEventList=[{events if clip == WORK else ''}]}}\n"
                   for clip, (seconds, _) in model.clips.items())


def building_template(name):
    """Only the body, which never moves, is merged with other buildings. A tap hits all parts."""
    model = CITY_BUILDINGS[name]()
    glow = f" &{name}:Glow" if model.nodes[ROOT].shape.glows.any() else ""
    text = f"{name}_Model position=0,0,0 model=&{BUNDLE}/{name} +RD_Building_Base\n"
    if model.clips:
        text += animations(name, model) + "  +RD_Building_Base m_kVisibleAnimator=@\n"
    for i, (_, place, turn) in enumerate(WORK_EFFECTS.get(name, [])):
        text += effect_node(f"Effect{i}", place, turn)
    if name in STILL_EFFECTS:
        effect, place, turn = STILL_EFFECTS[name]
        text += (f"  +RD_Building_Base m_kGfxNode=@/Effect m_kAttackGfxList=[{{m_iState=1 m_kAttachGfxList=[{{m_kGfxResName=*{effect}}}]}}]\n"
                 + effect_node("Effect", place, turn))
    text += "".join(f"  {node} +MeshCollider Mesh=&{BUNDLE}/{name}:{node}\n" for node in model.nodes)
    return text + f"  {ROOT} angles=0,180,0 +MeshRenderer Materials=[&city_combine_mat{glow}]\n  Shadow shadowOf{name}\n"


def files():
    folder = f"Android/{BUNDLE}/"
    yield folder + "Buildings.layout", lambda: "\n".join(map(building_template, CITY_BUILDINGS))
    yield folder + "city_combine_mat.material.json", dict, {"shader": "Lit"}
    yield "city_shadows.parts", lambda: "".join(map(shadow_part, CASTERS))
    for name in CASTERS:
        yield f"{folder}{name}_ShadowPicture.png", shadow_picture, name
        yield f"{folder}{name}_Shadow.material.json", shadow_material, f"{name}_ShadowPicture"
    yield "Android/maincity_02.bd/ShadowSheet.png", shadow_sheet
    yield "Android/maincity_02.bd/Shadows.material.json", shadow_material, "ShadowSheet"
    yield "Android/maincity_02.bd/ShadowData.data.json", shadow_data
