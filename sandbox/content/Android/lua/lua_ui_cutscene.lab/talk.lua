-- A talk, line by line; a tap shows the whole line, or else the next one. The lines are LC_StoryTalkSections. Whoever
-- opened the screen closes it when he is told that the talk is over.
local text = require("ui/text")

local Talk = {shade = {}, speaker = {}, box = {}, name = {}, words = {}, next = {}, skip = {}}

local HERO, BY_NAME = 2, 3 -- kinds of speakers
local TYPING_SPEED = 6 -- a line's duration is made for a script with far fewer characters to a word
local typing

local function PictureOf(line)
  if line.m_iPrefabType == BY_NAME then return "portrait_" .. line.m_kModelResName end
  local hero = line.m_iPrefabType == HERO and LC_DBManager.Instance:GetEntryPtr("CF_HeroList", tonumber(line.m_kModelResName))
  return hero and hero.HeroPortrait
end

-- Of a tap, so that a double click doesn't close the line that it has completed.
local function SetMeaning(meaning)
  for _, each in ipairs({Talk.box.value, Talk.shade.value.Owner}) do TapMeaning.Set(each, meaning) end
end

local function Show(line)
  local picture, speaker, side = PictureOf(line), Talk.speaker.value, line.m_bPositionLeft and -1 or 1
  speaker.Owner:SetActive(picture and true)
  if picture then speaker.Texture = UI_Helper.AllocTexture(picture) end
  local place = speaker:GetTransform()
  place.AnchoredPosition, place.LocalScale = Vector2(side * 220, place.AnchoredPosition.y), Vector3(side, 1, 1)

  Talk.name.value.Content = string.format("<color=%s>%s</color>", line.m_kNameColor, text.Of(line.m_iNameLanguageID))
  Talk.shade.value.Color = Color(0.04, 0.06, 0.09, line.m_fMaskAlpha)
  Talk.words.value.Content = ""
  Talk.next.value:SetActive(false)
  SetMeaning("the whole line")
  typing = Tweens.Type(Talk.words.value, text.Of(line.m_kTalkContentID), line.m_fDuration / TYPING_SPEED)
    :SetEase("Linear"):OnCompleted(function()
      Talk.next.value:SetActive(true)
      SetMeaning("go on")
    end)
end

function Talk.OnCreate(_, data)
  local shown = 1
  local function GoOn()
    if not IsNil(typing) then return typing:Kill(true) end
    if shown == #data.lines then return data.onSkip() end
    data.onContinue(shown) -- counted from 0
    shown = shown + 1
    Show(data.lines[shown])
  end
  for _, each in ipairs({Talk.box, Talk.shade}) do each.value:Get("Button").Clicked:Add(GoOn) end
  TapMeaning.Set(Talk.skip.value, "skip") -- and not the box's
  Talk.skip.value:Get("Button").Clicked:Add(function() data.onSkip() end)
  Show(data.lines[shown])
end

return Talk
