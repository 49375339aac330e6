-- Shows a message that the player wants to report, and sends it.
local text = require("ui/text")
local window = require("ui/window")

local SCREEN = "UI_SYSTEM_REPORT"
local Report = {mask = {}, close = {}, who = {}, words = {}, send = {}}

local function Send(data)
  NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("reportmessage", function(answer)
    if answer:GetUint32("status") ~= 1 then return end
    UI_TipManager.Instance:RegisterTipTask(text.Of(20008025))
    UI_Manager.Instance:UnLoadUISystem(SCREEN)
  end, {NW_Param_ULong.New("targetuid", data.sender), NW_Param_String.New("content", data.content)})
end

function Report.OnCreate(_, data)
  window(Report, SCREEN)
  Report.send.value:Get("Button").Clicked:Add(function() Send(data) end)
  Report.words.value.Content = data.content
  local who = Report.who.value
  LC_UserInfoManager.Instance:RequestUserInfo(data.sender, false, nil, function(sender)
    if not IsNil(who) then who.Content = sender.charName end
  end)
end

return Report
