-- Shows a fight once more, from the report of it: how the units on both sides became fewer.
local part = require("ui/part")
local text = require("ui/text")
local window = require("ui/window")

local Playback = {
  close = {}, names = {}, strengths = {}, sides = {}, result = {}, play = {}, time = {}, clock = {}, unit = {},
}
local length = 20 -- seconds
local units, plays

local function Survivors(unit, fraction)
  return math.floor(unit.join - (unit.join - unit.survival) * fraction ^ 1.4 + 0.5)
end

local function Show(fraction)
  for side, list in ipairs(units) do
    local left, all = 0, 0
    for _, unit in ipairs(list) do
      local count = Survivors(unit, fraction)
      unit.label.Content = text.Number(count)
      left, all = left + count, all + unit.join
    end
    Playback.strengths.value[side].Value = left / all
  end
  Playback.clock.value.Content = string.format("0:%02d / 0:%02d", fraction * length, length)
  Playback.result.value.Owner:SetActive(fraction == 1)
end

local function AddUnit(side, report)
  local row = SceneObject.Copy(Playback.unit.value, Playback.sides.value[side])
  local config = LC_DBManager.Instance:GetEntryPtr("CF_UnitConfig", tonumber(report.unitID))
  part(row, "Icon"):Get("Image").Sprite = UI_SpriteManager.Instance:LoadAtlasSprite("CommonAtlas", config.IconName)
  part(row, "Kind"):Get("Text").Content = text.Of(config.Name)
  row:SetActive(true)
  table.insert(units[side], {
    join = tonumber(report.join), survival = tonumber(report.survival), label = part(row, "Count"):Get("Text"),
  })
end

local function Step(seconds)
  if not plays then return end
  local time = Playback.time.value
  time.Value = math.min(time.Value + seconds / length, 1)
  plays = time.Value < 1
end

function Playback.OnCreate(_, data)
  window(Playback, "UI_SYSTEM_BATTLE_PLAYBACK")
  units, plays = {{}, {}}, true
  for side, list in ipairs({data.report.atkInfo, data.report.defInfo}) do
    Playback.names.value[side].Content = list[1].commanderReport.name
    for _, report in ipairs(list[1].unitListReport) do AddUnit(side, report) end
  end
  local winner = data.report.isWin and 1 or 2
  Playback.result.value.Content = text.Of(20002081, Playback.names.value[winner].Content)
  Playback.time.value.Changed:Add(Show)
  Playback.play.value:Get("Button").Clicked:Add(function()
    plays = not plays
    if Playback.time.value.Value == 1 then Playback.time.value.Value = 0 end
  end)
  Show(0)
  Frame.Step:Add(Step)
end

function Playback.OnClose()
  Frame.Step:Remove(Step)
end

return Playback
