-- The values of uiType in ui_define.lua.
ui_type = {Background = 0, Screen = 1, Window = 2, Front = 3}
