-- What the program asks of the scripts about items.
lua_ui_helper = {}

-- A note beside an object of a screen. For what the player owns, the label goes with the time when that ends.
function lua_ui_helper.ShowItemTipsWithTime(object, name, about, label, endTime)
  UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ITEM_TIPS",
    {object = object, name = name, about = about, label = label, endTime = endTime})
end
