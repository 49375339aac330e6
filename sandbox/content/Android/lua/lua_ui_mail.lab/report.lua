-- Shows a message that the player wants to report, and sends it.
local ask = require("ui/ask")
local text = require("ui/text")
local window = require("ui/window")

local SCREEN = "UI_SYSTEM_REPORT"
local Report = {mask = {}, close = {}, who = {}, words = {}, send = {}}

local function Send(data)
  ask.From(Report.send.value, "reportmessage", {targetuid = data.sender, content = data.content}, function(_, isOpen)
    UI_TipManager.Instance:RegisterTipTask(text.Of(20008025))
    if isOpen then UI_Manager.Instance:UnLoadUISystem(SCREEN) end
  end)
end

function Report.OnCreate(_, data)
  window(Report, SCREEN)
  Report.send.value:Get("Button").Clicked:Add(function() Send(data) end)
  Report.words.value.Content = data.content
  local who = Report.who.value
  ask.Player(who, data.sender, function(sender) who.Content = sender.charName end)
end

return Report
