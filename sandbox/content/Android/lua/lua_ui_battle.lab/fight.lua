-- A fight as it happens. The sign on the map opens it and tells who fights; the newest letter tells how it ended.
local gate = require("ui/battle/gate")
local player = require("player")
local portrait = require("ui/portrait")

local Fight = {close = {}, faces = {}, names = {}, strengths = {}, result = {}}
local length = 5 -- seconds
local time

function Fight.SetUIZireraIcon() end
function Fight.SetMyIcon() portrait(player.basic, Fight.faces.value[1]) end
function Fight.SetMyName(name) Fight.names.value[1].Content = name end
function Fight.SetEnemyIcon() end
function Fight.SetEnemyName(name) Fight.names.value[2].Content = name end

local function Left(side)
  local join, survival = 0, 0
  for _, unit in ipairs(side[1].unitListReport) do
    join, survival = join + tonumber(unit.join), survival + tonumber(unit.survival)
  end
  return survival / join
end

local function Step(seconds)
  time = math.min(time + seconds, length)
  local report = player.letters.mailList[1].battleReport
  for i, side in ipairs({report.defInfo, report.atkInfo}) do
    Fight.strengths.value[i].Value = 1 - (1 - Left(side)) * time / length
  end
  Fight.result.value:SetActive(time == length)
end

function Fight.OnCreate()
  time = 0
  local enemy = player.letters.mailList[1].battleReport.atkInfo[1].commanderReport.name
  Fight.SetEnemyName(enemy)
  Fight.faces.value[2].Texture = UI_Helper.AllocTexture("icon_hero_Basics")
  Fight.close.value:Get("Button").Clicked:Add(gate.End)
  Frame.Step:Add(Step)
end

function Fight.OnClose()
  Frame.Step:Remove(Step)
end

return Fight
