-- The missions of the present chapter. Go starts the guide to one: its own, or else that for its goal. The rewards are
-- collected once all are done.
local ask = require("ui/ask")
local chapter = require("ui/beginnermission/chapter")
local city = require("ui/building/city")
local part = require("ui/part")
local text = require("ui/text")
local window = require("ui/window")
local world = require("ui/world")

local Missions = {mask = {}, close = {}, title = {}, about = {}, mission = {}, collect = {}}

local ID = "UI_SYSTEM_BEGINNER_MISSION"
local MONSTERS = 2 -- the kind of goal
local cards

local function NewCard(mission)
  local card = SceneObject.Copy(Missions.mission.value, Missions.mission.value:GetTransform().Parent)
  card.Name = "Mission" .. mission.id
  part(card, "Name"):Get("Text").Content = text.Of(mission.row.Tname)
  part(card, "Reward/Icon"):Get("Image").Sprite = city.Icon(UI_Helper.GetIconByVector4(city.Goods(mission.row.ItemReward)[1]))
  part(card, "Go/Label"):Get("Text").Content = text.Of(20021004)
  part(card, "Go"):Get("Button").Clicked:Add(function()
    UI_Manager.Instance:UnLoadUISystem(ID)
    if mission.row.TaskObject:match("^" .. MONSTERS .. " ") then
      ask.Server("findmonster", {}, function(answer) world.goal = answer:GetUint32("tileid") end)
    end
    local manager = LC_BeginnerMissionManager.Instance
    if city.Row("BeginnerMissionTutorial", mission.id) then return manager:ShowMissionTutorial(mission.id) end
    manager:StartMissionConditionTutorial(mission.id)
  end)
  card:SetActive(true)
  return card
end

function Missions.RefreshMissionDetailUI()
  for i, mission in ipairs(chapter.Missions()) do
    cards[i] = cards[i] or NewCard(mission)
    part(cards[i], "Bar"):Get("Slider").Value = mission.progress / mission.goal
    part(cards[i], "Bar/Count"):Get("Text").Content = mission.progress .. " / " .. mission.goal
    part(cards[i], "Go"):SetActive(not mission.isDone)
    part(cards[i], "Done"):SetActive(mission.isDone)
  end
  Missions.collect.value:Get("Button").Interactable = LC_BeginnerMissionManager.Instance:CheckCanGetChapterReward()
end

local function Collect()
  local manager, rewards = LC_BeginnerMissionManager.Instance, chapter.Row().ChapterReward
  for _, mission in ipairs(chapter.Missions()) do rewards = rewards .. "|" .. mission.row.ItemReward end
  if not manager:GetChapterMissionReward() then return end
  manager:FinishCurrentChapter()
  UI_Manager.Instance:UnLoadUISystem(ID)
  UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_END",
    {chapter = manager.CurrentChapter, rewards = city.Goods(rewards)})
end

function Missions.OnCreate()
  window(Missions, ID)
  cards = {}
  Missions.title.value.Content = text.Of(chapter.Row().ChapterName)
  Missions.about.value.Content = text.Of(chapter.Row().ChapterDetail)
  Missions.collect.value:Get("Button").Clicked:Add(Collect)
  GameMain.Instance.m_kAS_BeginnerMission:AddNotify(Missions.RefreshMissionDetailUI)
  Missions.RefreshMissionDetailUI()
end

function Missions.OnClose() GameMain.Instance.m_kAS_BeginnerMission:RemoveNotify(Missions.RefreshMissionDetailUI) end

return Missions
