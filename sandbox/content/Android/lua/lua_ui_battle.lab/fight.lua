-- Who fights at a place of the map. The sign over that place opens it and tells the names.
local gate = require("ui/battle/gate")
local player = require("player")
local portrait = require("ui/portrait")

local Fight = {close = {}, faces = {}, names = {}}

function Fight.SetUIZireraIcon() end
function Fight.SetMyIcon() portrait(player.basic, Fight.faces.value[1]) end
function Fight.SetMyName(name) Fight.names.value[1].Content = name end
function Fight.SetEnemyIcon() end
function Fight.SetEnemyName() end -- the sign names who holds the tile, and that is the player

local function LastAttacker()
  for _, letter in ipairs(player.letters.mailList) do
    local attacker = letter.battleReport and letter.battleReport.atkInfo[1].commanderReport
    if attacker and tonumber(attacker.uid) ~= tonumber(player.basic.uid) then return attacker.name end
  end
  return ""
end

function Fight.OnCreate()
  Fight.close.value:Get("Button").Clicked:Add(gate.End)
  Fight.names.value[2].Content = LastAttacker()
  Fight.faces.value[2].Texture = UI_Helper.AllocTexture("icon_hero_Basics")
end

return Fight
