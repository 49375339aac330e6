-- What the program asks of the scripts about items, and for the data of screens.
lua_ui_helper = {}

-- A note beside an object of a screen. For what the player owns, the label goes with the time when that ends.
function lua_ui_helper.ShowItemTipsWithTime(object, name, about, label, endTime)
  UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ITEM_TIPS",
    {object = object, name = name, about = about, label = label, endTime = endTime})
end

function GetLuaTable(values) return values end

-- A screen that is open keeps what it shows, and fetches these afterwards.
function BuildGetItemTable(rewards, isOnMainScreen)
  local data = {rewards = rewards, isOnMainScreen = isOnMainScreen}
  if UI_Manager.Instance:GetUISystem("UI_SYSTEM_ANIMATOR_ITEM") then UI_TipManager.Instance:AddAnimatorData(data) end
  return data
end

-- The data of the world map's menu.
function g_MapActionCreateList(entry, tile, actions) return {entry = entry, tile = tile, actions = actions} end
function g_MapActionCreateMoveList(_, march, actions) return {march = march, actions = actions} end

lua_UT_Helper = {}

function lua_UT_Helper.CreateWalfareUIParam(page) return {page = page} end
lua_UT_Helper.CreateWalfareEntryTable = lua_UT_Helper.CreateWalfareUIParam

function lua_UT_Helper.CreateTipsData(texts, ids) return texts, ids end
