-- How a replayed battle has ended: a stage's stars and rewards, or what both sides of a letter's fight have lost.
local part = require("ui/part")
local replay = require("ui/battle/replay")
local text = require("ui/text")

local Result = {title = {}, again = {}, leave = {}, stars = {}, reward = {}, advice = {}, sides = {}}

local function ShowStage(data)
  for i, star in ipairs(Result.stars.value) do star:SetActive(i <= data.stars) end
  Result.advice.value:SetActive(not data.isWin)
  for _, reward in ipairs(replay.isRepeated and {} or data.rewards) do
    local card = SceneObject.Copy(Result.reward.value, Result.reward.value:GetTransform().Parent)
    part(card, "Icon"):Get("Image").Sprite =
      UI_SpriteManager.Instance:LoadAtlasSprite("CommonAtlas", UI_Helper.GetCashIconName(reward.Y))
    part(card, "Count"):Get("Text").Content = "+" .. text.Number(reward.W)
    card:SetActive(true)
  end
  return data.isWin
end

local function ShowLosses(data)
  for side, row in ipairs(Result.sides.value) do
    part(row, "Name"):Get("Text").Content = replay.NameOf(side)
    part(row, "Loss"):Get("Text").Content = text.Of(20005008, math.floor(data.losses[side] * 100 + 0.5))
    part(row, "Bar"):Get("Slider").Value = 1 - data.losses[side]
    part(row, "Bar/Track/Fill"):Get("Image").Color = replay.ColorOf(side)
  end
  return data.isAtkWin == (replay.OwnSide() == 1)
end

function Result.OnCreate(_, data)
  local isWin = (data.stage and ShowStage or ShowLosses)(data)
  Result.title.value.Content = text.Of(isWin and 20005006 or 20005007)
  Result.again.value:Get("Button").Clicked:Add(replay.Again)
  Result.leave.value:Get("Button").Clicked:Add(replay.Leave)
  replay.ShowButtons(false)
end

return Result
