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

function Fight.OnCreate()
  local enemy = player.letters.mailList[1].battleReport.atkInfo[1].commanderReport.name
  Fight.names.value[2].Content = enemy
  Fight.faces.value[2].Texture = UI_Helper.AllocTexture("icon_hero_Basics")
  Fight.close.value:Get("Button").Clicked:Add(gate.End)
end

return Fight
