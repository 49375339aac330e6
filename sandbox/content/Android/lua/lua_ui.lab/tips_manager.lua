-- What the program asks of the scripts about tips.
local text = require("ui/text")

lua_ui_tipsmanager = {}

-- The server's words to everybody: free ones, or a text of the tables with what fills it.
function lua_ui_tipsmanager.ShowTipsBroadcast(bytes)
  local list = require("messages").decode("Protocol.ST_GlobalMessageList_PB", bytes)
  for _, message in ipairs(list.messages) do
    local tips = message.tipsContent
    local words = tips and text.Of(tonumber(tips.languageID), unpack(tips.paraString)) or message.textContent
    UI_TipManager.Instance:RegisterTipTask(words)
  end
end

lua_LC_DBHelper = {}

-- Its gaps are filled with the texts, then with those of the ids.
function lua_LC_DBHelper.GetTipsString(id, texts, ids)
  local arguments = {unpack(texts)}
  for _, each in ipairs(ids) do arguments[#arguments + 1] = text.Of(each) end
  return text.Of(id, unpack(arguments))
end
