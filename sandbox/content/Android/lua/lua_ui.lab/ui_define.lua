-- What each screen is, by its id. The template is named after the file of its path.
--   uiType           0: behind all others; 1, 2: on a layer of its own; 3: in front
--   gfx              1: it shows effects, and so needs a layer
--   isFullScreen     0: what lies behind it stays visible
--   returnKeyLocked  1: the back key closes neither it nor what lies behind it
enum_UIType = {
  UI_SYSTEM_LOGIN = {path = "UI/UI_System_Login.json", uiType = 1, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_USER_AGREENMENT = {path = "UI/UISystem_UserAgreenment.json", uiType = 2, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_VIDEO_PLAYER = {path = "UI/UI_System_VideoPlayer.json", uiType = 1, returnKeyLocked = 1},
  UI_SYSTEM_TIPS_ANIMATION = {path = "UI/UI_System_Tips_Animation.json", uiType = 3, isFullScreen = 0},
  UI_SYSTEM_COMMON_TIPS_CSHARPE = {path = "UI/UI_System_CommonTips.json", uiType = 3, isFullScreen = 0},
  UI_SYSTEM_MAINCITYUI = {path = "UI/UISystem_MainUI.json", uiType = 0, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_BACKPACK = {path = "UI/UI_System_BackPack.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_UNITS = {path = "UI/UI_System_Units.json", uiType = 2},
  UI_SYSTEM_UNIT_CONFIG_INFO = {path = "UI/UI_System_UnitTeam.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_LETTERS = {path = "UI/UI_System_Letters.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_LEAGUE_HELP = {path = "UI/UI_System_LeagueHelp.json", uiType = 2},
  UI_SYSTEM_PLAYERINFO = {path = "UI/UI_System_Commander.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_NEW_BATTLE_REPORT = {path = "UI/UI_System_Letters.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_MAIL_BATTLE_REPORT = {path = "UI/UI_System_Letters.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_CHAT = {path = "UI/UI_System_Chat.json", uiType = 2},
  UI_SYSTEM_CHAT_TOOLS = {path = "UI/UI_System_ChatTools.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_SINGLE_CHAT = {path = "UI/UI_System_SingleChat.json", uiType = 2},
  UI_SYSTEM_SINGLE_CHAT_PLAYER_INFO = {path = "UI/UI_System_SingleChatPlayerInfo.json", uiType = 2},
  UI_SYSTEM_REPORT = {path = "UI/UI_System_Report.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_RANKING = {path = "UI/UI_System_Ranking.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_RADAR = {path = "UI/UI_System_Radar.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_RTX = {path = "UI/UI_System_Fight.json", uiType = 2, gfx = 1, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_SETTING = {path = "UI/UI_System_Setting.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_DEBUG_CONSOLE = {path = "UI/UISystem_DebugConsole.json", uiType = 2, isFullScreen = 0},
  UISystem_MiniConsole = {path = "UI/UISystem_MiniConsole.json", uiType = 3, isFullScreen = 0, returnKeyLocked = 1},
  UISYSTEM_CUSTOM_HEAD = {path = "UI/UI_System_CustomHead.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_ITEM_TIPS = {path = "UI/UI_System_ItemTips.json", uiType = 3, isFullScreen = 0},
  UI_SYSTEM_QUICK_USE_ITEM = {path = "UI/UI_System_QucikUseItem.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_PUSHMAP_MAIN = {path = "UI/UI_System_PushMapMain.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_BattleECS = {path = "UI/UI_System_BattleECS.json", uiType = 1, isFullScreen = 0},
  UI_SYSTEM_BattleRts = {path = "UI/UI_System_BattleRts.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_PUSHMAP_RESULT = {path = "UI/UI_System_PushMapResult.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_WORLDMAP = {path = "UI/UI_System_WorldMap.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_WIDGETS = {path = "UI/UI_System_Widgets.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_EFFECTS = {path = "UI/UI_System_Effects.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_NOTES = {path = "UI/UI_System_Notes.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_RECOMMEND_TUTORIAL = {path = "UI/UISystem_RecommendTutorial.json", uiType = 3, isFullScreen = 0},
  -- The city.
  UI_SYSTEM_BUILDING_ACTION_LIST = {path = "UI/UISystem_Building_ActionList.json", uiType = 0, isFullScreen = 0},
  UI_SYSTEM_BUILDING_CONFIRM = {path = "UI/UISystem_BuildingConfirm.json", uiType = 0, isFullScreen = 0},
  UI_SYSTEM_ROAD_CONFIRM = {path = "UI/UISystem_RoadConfirm.json", uiType = 0, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_FREE_STYLE_BUILD = {path = "UI/UISystem_FreedomBuild.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_ORDER = {path = "UI/UI_System_Order.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_BUILDING_SPEEDUP = {path = "UI/UI_System_SpeedUp.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_ANIMATOR_ITEM = {path = "UI/UI_System_AnimatorItem.json", uiType = 3, isFullScreen = 0},
  UI_SYSTEM_DEBUG_CAM = {path = "UI/UI_System_DebugCam.json", uiType = 3, isFullScreen = 0},
  -- The world and the alliance.
  UI_SYSTEM_MAP_ACTION = {path = "UI/UI_System_MapAction.json", uiType = 0, isFullScreen = 0},
  UI_SYSTEM_MOVE_CITY_CONFIRM = {path = "UI/UI_System_MoveCityConfirm.json", uiType = 0, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_SERVERLIST = {path = "UI/UI_System_ServerList.json", uiType = 2, gfx = 1},
  UI_SYSTEM_LEAGUE_LIST = {path = "UI/UI_System_LeagueList.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_LEAGUE_TREASURE_BOX = {path = "UI/UI_System_TreasureBox.json", uiType = 2, isFullScreen = 0},
  -- Tutorials and story.
  UI_SYSTEM_BEGINNER_TUTORIAL = {path = "UI/UI_System_BeginnerTutorial.json", uiType = 3, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_STORY_TALK = {path = "UI/UI_System_StoryTalk.json", uiType = 2, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_STORY_TALK_CUTSCENE = {path = "UI/UI_System_StoryTalk.json", uiType = 2, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_CHANGENAME = {path = "UI/UI_System_ChangeName.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_BEGINNER_MISSION = {path = "UI/UI_System_BeginnerMission.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_START = {path = "UI/UI_System_ChapterTip.json", uiType = 2, gfx = 1, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_END = {path = "UI/UI_System_ChapterTip.json", uiType = 2, gfx = 1, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_NEWDRAWCARD = {path = "UI/UI_System_DrawCard.json", uiType = 2},
  UI_SYSTEM_NEWDRAWCARD_ITEMSHOW = {path = "UI/UI_System_DrawCardResult.json", uiType = 2, gfx = 1, isFullScreen = 0},
  -- Parts of screens.
  UI_COMPONENT_CHAT_WORLD = {path = "UI/UIComponent_Chat_World.json"},
  UI_COMPONENT_CHAT_LEAGUE = {path = "UI/UI_Component_Chat_League.json"},
  UI_COMPONENT_CHAT_LEAGUE_OWN = {path = "UI/UI_Component_Chat_League_Own.json"},
  UI_COMPONENT_CHAT_LEAGUE_SYSTEM = {path = "UI/UI_Component_Chat_League_System.json"},
  UI_COMPONENT_CHAT_TIMELINE_GAP = {path = "UI/UI_Component_Chat_TimeLine_Gap.json"},
  UI_COMPONENT_SINGLE_CHAT_CONTENT = {path = "UI/UI_Component_SingleChat_Content.json"},
  UI_COMPONENT_SINGLE_CHAT_CONTENT_OWN = {path = "UI/UI_Component_SingleChat_Content_Own.json"},
  UI_COMPONENT_SINGLE_CHAT_PLAYER_INFO_ITEM = {path = "UI/UI_Component_SingleChatPlayerInfoItem.json"},
  UI_CITY_BUILDING_TITLE = {path = "UI/UI_BuildingTitle.json"},
  UI_CITY_BUILDING_TITLE_NAME_3D = {path = "UI/UI_BuildingTitleName_3D.json"},
  UI_STATUE_NAME_PANEL = {path = "UI/UI_StatueTitle.json"},
  UI_COMPONENT_SPEEDUP = {path = "UI/UI_Component_SpeedUp.json"},
  UI_COMPONENT_UNIT_INFO = {path = "UI/UI_Component_UnitInfo.json"},
}

for _, subject in ipairs({"", "_MINE", "_MONSTER", "_CITY", "_PLAYER"}) do
  enum_UIType["UI_SYSTEM_CUTSCENE_WINDOW" .. subject] = {path = "UI/UI_System_CutSceneWindow.json", uiType = 2, gfx = 1, isFullScreen = 0}
end

-- ui/building/note.lua and ui/world_notes.lua tell what each of these shows.
for _, id in ipairs({
  "UI_SYSTEM_VIP_POPUP",
  "UI_SYSTEM_ACTIVE_TIP", "UI_SYSTEM_BUILDING_INFO", "UI_SYSTEM_CITY_EVENT_PANEL", "UI_SYSTEM_CITY_SKIN",
  "UI_SYSTEM_EQUIP_BACKPACK", "UI_SYSTEM_EQUIP_FACTORY", "UI_SYSTEM_GIFT_PACKAGE", "UI_SYSTEM_LEAGUE_CAPITALCITY_FIX",
  "UI_SYSTEM_STATUE", "UI_SYSTEM_WALFARE", "UISYSTEM_SUPPLY_MAIN",
  "UI_SYSTEM_BIGMAP_CITY_WAR", "UI_SYSTEM_BIGMAP_MONSTER_MULTI", "UI_SYSTEM_BIGMAP_MONSTER_TIP",
  "UI_SYSTEM_ENTRY_INFO", "UI_SYSTEM_KINGWAR_MAIN", "UI_SYSTEM_MARCH_INFO",
}) do
  enum_UIType[id] = {path = "UI/UI_System_CityNote.json", uiType = 2, gfx = 1, isFullScreen = 0}
end

-- The classic battle hides or closes screens by these ids, and wants each to be known.
for id, like in pairs {
  UI_SYSTEM_MAIL_NEW = "LETTERS", UI_SYSTEM_MAIL_DETAIL = "LETTERS", UISystem_UnitConfig_New = "UNITS",
  UI_SYSTEM_PUSHMAP_DETAIL_INFO = "PUSHMAP_MAIN", UI_SYSTEM_MAP_SELECT = "PUSHMAP_MAIN",
} do
  enum_UIType[id] = enum_UIType[id] or enum_UIType["UI_SYSTEM_" .. like]
end
