-- Announces a chapter of missions, or its end. Chapter 0 is the first steps.
local city = require("ui/building/city")
local text = require("ui/text")

local Tip = {mask = {}, icon = {}, number = {}, name = {}, about = {}}

local REWARDS_SECONDS = 2.2
local id

function Tip.SetUIType(screen) id = screen end

function Tip.OnCreate(_, data)
  local own, isEnd = id, id == "UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_END"
  local row = city.Row("BeginnerMissionTutorialChapter", data.chapter)
  Tip.icon.value.Sprite = UI_SpriteManager.Instance:LoadAtlasSprite("UICommonAtlas", isEnd and "crown" or "flag")
  Tip.number.value.Content = isEnd and text.Of(20021008) or text.Of(20021009, data.chapter)
  Tip.name.value.Content = text.Of(row and row.ChapterName or 20021013)
  local praise = row and row.NextChapter > 0 and 20021024 or 20021015
  Tip.about.value.Content = text.Of(not row and 20021014 or isEnd and praise or row.ChapterDetail)

  Tip.mask.value:Get("Button").Clicked:Add(function()
    UI_Manager.Instance:UnLoadUISystem(own)
    if not isEnd then
      -- Its guide leads to the missions, which he may have opened while his rewards were shown.
      if UI_Manager.Instance:GetUISystem("UI_SYSTEM_BEGINNER_MISSION") then return end
      return LC_BeginnerMissionManager.Instance:ShowMissionTutorial(data.chapter)
    end
    if data.rewards then UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ANIMATOR_ITEM", BuildGetItemTable(data.rewards, true)) end
    Tweens.Call(data.rewards and REWARDS_SECONDS or 0, function()
      local present = LC_BeginnerMissionManager.Instance
      if present and present.CurrentChapter > data.chapter then present:ShowChapterTip() end -- the next one has begun
    end)
  end)
end

return Tip
