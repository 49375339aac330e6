"""Checks that what the cells of the game tables name is there, assets of the package and texts, and that the texts
of layouts and scripts are there, too.

usage: check_tables.py PACKAGE TABLES CONTENT
"""
import csv
import json
import re
import sys
import zipfile
from pathlib import Path

# Columns that name templates, textures, sprites, sounds or scenes, perhaps as a part of the whole name. A cell may
# name several.
ASSETS = """
    BeginnerTutorialSection.GfxName
    BuildingConfig.ResName BuildingConfig.IconName
    BuildingLevelUp.ModelResource BuildingLevelUp.SpecModelRes CommanderHead.ResourceName
    CommanderModel.ModelResource CommanderModel.LowModelResource Equipment.Icon EventConfig.MODLE
    HeadBox.TextureName HeroList.HeroResName={}_L HeroList.HeroIcon HeroList.HeroPortrait
    HeroSkillEffects.Resources Initialization.MODLE Initialization.EventIcon ItemList.ItemIcon
    LeagueBox.BoxIcon LeagueBox.BoxModel
    MainCitySkin.MainCityModel MainCitySkin.CityWallModel MainCitySkin.CityPillarModel MainCitySkin.MapCityModel
    MainCitySkin.MyWorldTitleIcon={}_1 MainCitySkin.OtherWorldTitleIcon={}_1 MapList.Scene MapList.BgmConfig
    MiracleTitle.TitleiconType MiracleTitle.TitleIcon SoundConfig.SoundName
    Statue.FloorResName Statue.BaseResName Statue.HeroResName Statue.StatueTypeIcon
    UnitConfig.ResName UnitConfig.IconType UnitConfig.IconName UnitConfig.BattleResName=Red_{}
    UnitConfig.HighBattleResName={}_Red UnitConfig.MatrixResName UnitConfig.Bullet={}_1
    UnitConfig.Blast
    WorldEntryConfig.LevelBGArt WorldEntryConfig.LevelBG WorldEntryConfig.NameBGArt WorldEntryConfig.NameBG
    WorldEntryConfig.ResourceNode WorldEntryConfig.IconName WorldEntryConfig.ChooseFX WorldEntryConfig.ResName
""".split()

# Columns that hold ids of the table Language.
TEXTS = """
    BUFF.LanguageID BUFF.Name BeginnerMissionTutorialChapter.ChapterName
    BeginnerMissionTutorialChapter.ChapterDetail BeginnerMissionTutorialSection.TalkContent
    BeginnerMissionTutorialTask.TaskDescription BeginnerMissionTutorialTask.Tname
    BeginnerTutorialSection.Description BeginnerTutorialSection.TalkContent BuildingConfig.Name
    BuildingConfig.Descript CommanderHead.NameID CommanderHead.ObtainDescID CommanderModel.NameID
    CommanderModel.ObtainDescID Equipment.Name HeadBox.BoxName HeroList.HeroName HeroNewSkills.SkillName
    HeroRank.Name Initialization.LANGUAGE Initialization.Desc Initialization.EventName ItemList.ItemName
    ItemList.ItemDes LeagueBox.Name LeagueRight.Name LoadingTips.LanguageID MainCitySkin.SkinName MapList.Name
    MapList.Descript MapList.MonsterName MiracleTitle.TitleName SceneList.SceneName SceneList.Story
    Task.TaskDescription Task.Tname TechnologyLevelUp.Name UnitConfig.Name VIP.VIPName WorldEntryConfig.Name
    WorldEntryConfig.Descript
""".split()


def rows(folder, table):
    lines = Path(folder, f"{table}.csv").read_text().splitlines()
    return csv.DictReader(line for line in lines if not line.startswith("#"))


def asset_names(package):
    """The names of all assets and their sprites, without the folders that templates lie in."""
    names = set()
    for path in Path(package).rglob("*"):
        if path.is_dir() or not zipfile.is_zipfile(path):
            continue
        for asset in json.loads(zipfile.ZipFile(path).read("manifest.json"))["assets"]:
            names.add(Path(asset["name"]).stem)
            names.update(sprite["name"] for sprite in asset.get("sprites", []))
    return names


def missing(folder, columns, known):
    for column in columns:
        column, _, form = column.partition("=")
        table, name = column.split(".")
        for row in rows(folder, table):
            for word in re.split(r"[|;]", row.get(name) or ""):
                if word not in ("", "0") and not known.intersection((word, form.format(word))):
                    yield f"{table}.csv, row {row['ID']}: {name} names {word}, which isn't there"


def missing_texts(folder, known):
    """In layouts and scripts a number of eight digits is the id of a text."""
    for path in Path(folder).rglob("*"):
        if path.suffix in (".layout", ".parts", ".lua"):
            for text in re.findall(r"(?<![#.\w])[1-9]\d{7}\b", path.read_text()):
                if text not in known:
                    yield f"{path}: there is no text {text} in Language.csv"


package, tables, content = sys.argv[1:]
texts = {row["ID"] for row in rows(tables, "Language")}
errors = [*missing(tables, ASSETS, asset_names(package)), *missing(tables, TEXTS, texts),
          *missing_texts(content, texts)]
print(*errors, sep="\n", end="\n" if errors else "", file=sys.stderr)
sys.exit(bool(errors))
