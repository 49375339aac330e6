-- Shows a message that the player wants to report. The sandbox has nobody to send it to.
local window = require("ui/window")

local Report = {mask = {}, close = {}, who = {}, words = {}}

function Report.OnCreate(_, data)
  window(Report, "UI_SYSTEM_REPORT")
  Report.words.value.Content = data.content
  local who = Report.who.value
  LC_UserInfoManager.Instance:RequestUserInfo(data.sender, false, nil, function(sender)
    if not IsNil(who) then who.Content = sender.charName end
  end)
end

return Report
