"""Adds an empty bundle for each one that the client opens at its start and the sandbox has no content for.

usage: empty_bundles.py PACKAGE
"""
import json
import sys
import zipfile
from pathlib import Path

BUNDLES = """
    loading pt_art_character_dep pt_font pt_gfx_rts pt_guide_rts pt_res_battle pt_setting_battle
"""
SCRIPT_BUNDLES = """
    as cjson logic logic_condition lpeg luaconfigs misc pbc protobuf system system_injection system_reflection
    utility values ui_black_market ui_buff ui_concentration
    ui_equip ui_gift_package ui_kingwar ui_leaguecenter ui_leaguecity ui_main_city_skin
    ui_prison ui_pushmap ui_resources ui_seven_day_challenge ui_skill ui_statue ui_task ui_uicomponent ui_vip
    ui_walfare
"""

names = [f"{name}.bd" for name in BUNDLES.split()] + [f"lua/lua_{name}.lab" for name in SCRIPT_BUNDLES.split()]
for name in names:
    path = Path(sys.argv[1], "Android", name)
    if not path.exists():
        with zipfile.ZipFile(path, "w") as bundle:
            bundle.writestr("manifest.json", json.dumps({"name": name, "assets": []}))
