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
  UI_SYSTEM_COMMANDER = {path = "UI/UI_System_Commander.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_UNITS = {path = "UI/UI_System_Units.json", uiType = 2},
  UI_SYSTEM_UNIT_CONFIG_INFO = {path = "UI/UI_System_UnitTeam.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_LETTERS = {path = "UI/UI_System_Letters.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_LEAGUE_HELP = {path = "UI/UI_System_LeagueHelp.json", uiType = 2},
  UI_SYSTEM_RANKING = {path = "UI/UI_System_Ranking.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_RADAR = {path = "UI/UI_System_Radar.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_RTX = {path = "UI/UI_System_Fight.json", uiType = 2, gfx = 1, isFullScreen = 0, returnKeyLocked = 1},
  UI_SYSTEM_SETTING = {path = "UI/UI_System_Setting.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_DEBUG_CONSOLE = {path = "UI/UISystem_DebugConsole.json", uiType = 2, isFullScreen = 0},
  UISystem_MiniConsole = {path = "UI/UISystem_MiniConsole.json", uiType = 3, isFullScreen = 0, returnKeyLocked = 1},
  UISYSTEM_CUSTOM_HEAD = {path = "UI/UI_System_CustomHead.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_ITEM_TIPS = {path = "UI/UI_System_ItemTips.json", uiType = 3, isFullScreen = 0},
  UI_SYSTEM_QUICK_USE_ITEM = {path = "UI/UI_System_QucikUseItem.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_WORLDMAP = {path = "UI/UI_System_WorldMap.json", uiType = 2},
  UI_SYSTEM_BATTLE_PLAYBACK = {path = "UI/UI_System_BattlePlayBack.json", uiType = 2},
  UI_SYSTEM_WIDGETS = {path = "UI/UI_System_Widgets.json", uiType = 2, isFullScreen = 0},
  UI_SYSTEM_EFFECTS = {path = "UI/UI_System_Effects.json", uiType = 2, gfx = 1, isFullScreen = 0},
  UI_SYSTEM_NOTES = {path = "UI/UI_System_Notes.json", uiType = 2, isFullScreen = 0},
  -- Parts of screens.
  UI_COMPONENT_SPEEDUP = {path = "UI/UI_Component_SpeedUp.json"},
  UI_COMPONENT_UNIT_INFO = {path = "UI/UI_Component_UnitInfo.json"},
}
