-- A talk, line by line. The lines are LC_StoryTalkSections; whoever opened the screen closes it when he is told
-- that the talk is over.
local text = require("ui/text")

local Talk = {shade = {}, box = {}, face = {}, name = {}, words = {}}

local HERO = 2

local function Show(line)
  local hero = line.m_iPrefabType == HERO and LC_DBManager.Instance:GetEntryPtr("CF_HeroList", tonumber(line.m_kModelResName))
  Talk.face.value.Texture = UI_Helper.AllocTexture(hero and hero.HeroIcon or "icon_hero_Basics")
  Talk.name.value.Content = string.format("<color=%s>%s</color>", line.m_kNameColor, text.Of(line.m_iNameLanguageID))
  Talk.words.value.Content = text.Of(line.m_kTalkContentID)
  Talk.shade.value.Color = Color(0, 0, 0, line.m_fMaskAlpha)
end

function Talk.OnCreate(_, data)
  local shown = 1
  Show(data.lines[shown])
  Talk.box.value:Get("Button").Clicked:Add(function()
    if shown == #data.lines then return data.onSkip() end
    data.onContinue(shown) -- counted from 0
    shown = shown + 1
    Show(data.lines[shown])
  end)
end

return Talk
