-- The screen of the classic replay: it lines up the two armies of a letter's fight.
local panels = require("ui/battle/panels")
local pb = require("messages")
local text = require("ui/text")

local Armies = panels {names = {}, leave = {}}
local isLinedUp

function GetBattleReplayLuaTable(bytes)
  return pb.decode("Protocol.ST_MailData_PB", bytes)
end

function Armies:Start()
  isLinedUp = false
  Armies.leave.value:Get("Button").Clicked:Add(function() LC_BattleManager.Instance:Exit() end)
end

-- The letter may still be on its way from the server.
function Armies:Update()
  local isShown = LC_SceneManager.Instance:GetCurrentShowSceneType() == LC_SceneManager.SceneType.ST_FIGHT_REPLAY
  if isShown and not isLinedUp then LC_BattleManager.Instance:OnCreateUI() end
end

function Armies.OnShow(letter)
  local report = letter.battleReport
  if not report then return end
  isLinedUp = true
  local attacker, defender = report.atkInfo[1], report.defInfo[1]
  for _, side in ipairs {attacker, defender} do
    local units = {}
    for i, unit in ipairs(side.unitListReport) do units[i] = {unitid = unit.unitID, unitnum = unit.join} end
    LC_BattleManager.Instance:CreateReinForceGroup(side == defender, {units = units})
  end
  Armies.names.value.Content = text.Of(20019009, attacker.commanderReport.name, defender.commanderReport.name)
end

return Armies
