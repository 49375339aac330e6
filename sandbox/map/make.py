#!/usr/bin/python3
"""Makes the sandbox's map files with the map editor (docs/map-editor.md). In FOLDER it leaves

start/    an editor's project as the sources beside this file describe it
work/     a copy of it on which the editor has run
content/  what the game and its server need of that, as a content folder"""
import argparse
import csv
import json
import pathlib
import shlex
import shutil
import subprocess
import sys
import zipfile

sys.dont_write_bytecode = True
HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE.parent / "art"))

import numpy as np
from PIL import Image, ImageColor

import miniature
import world_land
from kit.model import Model
from kit.palette import WHITE
from kit.shapes import panel

SIDE = 990
LEVEL_COLORS = [ImageColor.getrgb("#" + text) for text in ("C0FFE0", "76FF71", "EAFE44", "FFBE00", "FF7800", "8C3C00")]
CITY_TYPES = "401", "402", "403", "404"
# By the names of the game's templates: the model, the side of the footprint, whether it blocks.
DECORATIONS = {"Wm_grove": ("Grove", 2, False), "Wm_crag": ("Crag", 2, True), "Wm_pond": ("Pond", 3, True)}
TERRAIN = "Plain", "Hills", "Forest", "Dunes"
KINDS = {"json": "template", "material.json": "material", "glb": "model"}
WORLD_COMMANDS = ("ReadWorldMapConfigLuaTable readCityID readResMap RefreshCityResourceLevel saveWorldMap "
                  "DecoEditor.recordAllDeco CombineData").split()


def encode(content):
    return content if isinstance(content, bytes) else json.dumps(content).encode()


def write(file, content):
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(encode(content))


def write_bundle(file, assets):
    """Not with varnmark-pack, which would refuse the editor's components: the game doesn't know them."""
    entries = []
    with zipfile.ZipFile(file, "w") as bundle:
        for path, content in assets:
            name, ending = path.split(".", 1)
            entries.append({"name": name, "kind": KINDS[ending], "file": path})
            bundle.writestr(path, encode(content))
        bundle.writestr("manifest.json", encode({"name": file.name, "assets": entries}))


def run(*command):
    """Only warnings and errors are shown."""
    status = subprocess.run(command, stdout=subprocess.DEVNULL).returncode
    if status:
        sys.exit(status)


def level_picture():
    """Wavy rings, from level 1 at the world's edge to 6 in its middle."""
    y, x = np.mgrid[-1:1:SIDE * 1j, -1:1:SIDE * 1j]
    distance = (x ** 4 + y ** 4) ** 0.25 * (1 + 0.05 * np.sin(7 * np.arctan2(y, x)))
    return Image.fromarray(np.uint8(LEVEL_COLORS)[5 - np.digitize(distance, (0.08, 0.18, 0.32, 0.55, 0.78))])


def city_rows():
    """The cities' rows of WorldEntryConfig."""
    lines = (HERE.parent / "tables/WorldEntryConfig.csv").read_text(encoding="utf-8").splitlines()
    rows = csv.DictReader(line for line in lines if not line.startswith("#"))
    return [row for row in rows if row["EntryType"] in CITY_TYPES]


def city_table():
    """As the editor reads it: the id is the second field, the name the fourth."""
    return "".join("{ID},{EntryID},{Name},{Mark}\r\n".format(**row) for row in city_rows()).encode("gbk")


def check_cities(scene):
    """The server asks for the row of each city on the map."""
    known = {(row["Mark"], int(row["ID"]) - 10 * int(row["EntryID"])) for row in city_rows()}

    def check(part):
        name, level = part.get("CityName"), part.get("CityLevel", 1)
        if name is not None and (name, level) not in known:
            sys.exit(f"scene.json: WorldEntryConfig.csv has no city {name} of level {level}")

    json.loads(scene, object_hook=check)


def decoration_template(name):
    _, side, blocks = DECORATIONS[name]
    return {"components": [{"$class": "DecoEntity", "DecoName": name, "Lx": side, "Ly": side, "IsObstacle": blocks}]}


def resources():
    """The editor's built-in resources, by their paths."""
    def material(color, opacity=1):
        return {"shader": "Unlit" if opacity == 1 else "Unlit Transparent", "_Color": [each / 255 for each in color] + [opacity],
                "_TwoSided": 1}

    yield "MapEditor/Square.glb", Model(panel(1, 1, WHITE)).encode()
    yield "MapEditor/Slot.json", {"components": [
        {"$class": "SlotEntity"},
        {"$class": "MeshRenderer", "Mesh": {"$asset": "MapEditor/Square"}, "CastsShadows": False,
         "Materials": [{"$asset": "MapEditor/Mat/ResourceLevel/RLV0"}]}]}
    yield "MapEditor/Mat/MatObstacle.material.json", material((200, 60, 50))
    yield "MapEditor/Mat/ResourceLevel/RLV0.material.json", material((215, 225, 215))
    yield "MapEditor/Mat/ResourceLevel/RLV10.material.json", material((60, 120, 255), 0.2)
    for level, color in enumerate(LEVEL_COLORS, 1):
        for folder in "MapEditor/Mat", "Mat":  # TestCreateMat looks in the second
            yield f"{folder}/ResourceLevel/RLV{level}.material.json", material(color)

    makers = {pathlib.Path(path).stem: maker for path, *maker in world_land.files()}
    for model in *TERRAIN, *(model for model, _, _ in DECORATIONS.values()):
        function, *arguments = makers[model]
        yield f"Models/{model}.glb", function(*arguments).encode()
    for model in TERRAIN:
        yield f"MapEditor/Terrain/Terrain_{model}.json", {"model": {"$asset": f"Models/{model}"}}
    for name, (model, side, _) in DECORATIONS.items():
        yield f"MapEditor/DecoPrefab/{name}.json", decoration_template(name)
        # A model reaches from its corner, but the editor holds a decoration by its middle tile.
        yield f"Art/Scene/World/Prefab{name}.json", {"children": [
            {"name": model, "transform": {"LocalPosition": [-(side // 2), 0, -(side // 2)]}, "model": {"$asset": f"Models/{model}"}}]}


def lay_project(project, options):
    (project / "package/GameData").mkdir(parents=True)
    write_bundle(project / "package/resources.bd", resources())
    run(options.tables, HERE.parents[1] / "schema/tables.sql", options.chunks, project / "package/GameData/GameLogicData.db3")

    for name in DECORATIONS:
        write(project / f"Game/Assets/GameProject/Bundle/MapEditor/DecoPrefab/{name}.json", decoration_template(name))
    write(project / "Tools/CSV/CSV/WorldEntryConfig.csv", city_table())
    (project / "Tools/MapEditor").mkdir()
    level_picture().save(project / "Tools/MapEditor/res.jpg", quality=100, subsampling=0)
    shutil.copy(HERE / "scene.json", project)


def make(options):
    check_cities((HERE / "scene.json").read_text())
    start, work, content = (options.folder / name for name in ("start", "work", "content"))
    for folder in start, work:
        shutil.rmtree(folder, ignore_errors=True)
    lay_project(start, options)
    shutil.copytree(start, work)
    marks = shlex.split((HERE / "city.txt").read_text(), comments=True)
    run(options.editor, "--data", work / "Game/Assets", "--package", work / "package", "--scene", work / "scene.json",
        *WORLD_COMMANDS, "createMainCitySlot", *marks, "saveMainCitySlot")

    client_copy = "Game/Assets/GameProject/Bundle/WorldMapData/WorldMapDataPB.bytes"
    for made, wanted in ((client_copy, "Android/worlddata.bd/worlddata.bd.bytes"),
                         ("package/MainCityMapData/MainCityMapDataPB.bin", "Android/citymaze.bd/citymaze.bd.bytes"),
                         ("package/MainCityMapData/MainCityMapDataPB.bin", "GameData/MainCityMapDataPB.bytes"),
                         (client_copy, "GameData/WorldMapWithoutTiles.bytes")):
        write(content / wanted, (work / made).read_bytes())
    write(content / "Android/pt_model.bd/Miniature.glb", miniature.model().encode())
    (content / "Android/pt_texture.bd").mkdir(exist_ok=True)
    level_picture().resize((256, 256)).save(content / "Android/pt_texture.bd/worldMapResource.png")


if __name__ == "__main__":
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("folder", type=pathlib.Path, metavar="FOLDER")
    parser.add_argument("--editor", required=True, help="the program mapeditor")
    parser.add_argument("--tables", required=True, help="the program varnmark-tables")
    parser.add_argument("--chunks", required=True, help="the folder with the table that chunks.py has written")
    make(parser.parse_args())
