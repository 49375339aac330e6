-- What the radar sees: who comes, and when he is there.
local player = require("player")
local replay = require("ui/battle/replay")
local text = require("ui/text")
local window = require("ui/window")
local world = require("ui/world")

local Radar = {mask = {}, close = {}, screen = {}, who = {}, when = {}, go = {}, goLabel = {}}

local function Show()
  local march = player.radar.radarList[1]
  Radar.who.value.Content = march and text.Of(20002103, march.conmmanderInfo.commanderName) or ""
  Radar.go.value:SetActive(march ~= nil)
  Radar.goLabel.value.Content = text.Of(world.IsCityOrWorldShown() and not world.IsShown() and 20021003 or 20002106)
  if not march then
    Radar.when.value.Content = text.Of(20002107)
    return
  end
  local left = tonumber(march.startInfo.arriveTime) - tonumber(UT_TimeManager.Instance:GetServerTime())
  Radar.when.value.Content = left > 0 and text.Of(20002105, UI_Helper.GetTimeString(left)) or text.Of(20002104)
end

-- Out of a battle and off the campaign's map, too.
local function GoToCity()
  if world.IsCityOrWorldShown() then return world.Show() end
  replay.Leave()
  if LC_BattleManager.Instance then LC_BattleManager.Instance:Exit() end
  UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_PUSHMAP_MAIN")
  if world.IsShown() then world.ShowCity() end
end

function Radar.OnCreate()
  window(Radar, "UI_SYSTEM_RADAR")
  Radar.screen.value:SetData(0.4, 0.1, "UI3_1Atlas", "radar_", 2)
  Radar.go.value:Get("Button").Clicked:Add(function()
    for _, id in ipairs({"UI_SYSTEM_RADAR", "UI_SYSTEM_WORLDMAP"}) do UI_Manager.Instance:UnLoadUISystem(id) end
    GoToCity()
  end)
  Show()
  Frame.Step:Add(Show)
end

function Radar.OnClose()
  Frame.Step:Remove(Show)
end

return Radar
