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
