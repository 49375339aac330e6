-- The missions of the present chapter. Go starts the guide to one: its own, or else that for its goal. The rewards are
-- collected once all are done, and shown once the server has paid them.
local ask = require("ui/ask")
local chapter = require("ui/beginnermission/chapter")
local city = require("ui/building/city")
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")
local world = require("ui/world")

local Missions = {mask = {}, close = {}, title = {}, about = {}, mission = {}, collect = {}}

local ID = "UI_SYSTEM_BEGINNER_MISSION"
local MONSTERS = 2 -- the kind of goal
local DONE, PAID = 1, 2 -- states of a mission, and of a chapter's reward
local cards
local onPaid -- listens while the server has yet to pay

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
  local hasReward = false
  for i, mission in ipairs(chapter.Missions()) do
    hasReward = hasReward or LC_BeginnerMissionManager.Instance:GetMissionState(mission.id) == DONE
    cards[i] = cards[i] or NewCard(mission)
    part(cards[i], "Bar"):Get("Slider").Value = mission.progress / mission.goal
    part(cards[i], "Bar/Count"):Get("Text").Content = mission.progress .. " / " .. mission.goal
    part(cards[i], "Go"):SetActive(not mission.isDone)
    part(cards[i], "Done"):SetActive(mission.isDone)
  end
  Missions.collect.value:Get("Button").Interactable =
    hasReward and LC_BeginnerMissionManager.Instance:CheckCanGetChapterReward()
end

local function Collect()
  local manager, rewards = LC_BeginnerMissionManager.Instance, chapter.Row().ChapterReward
  for _, mission in ipairs(chapter.Missions()) do rewards = rewards .. "|" .. mission.row.ItemReward end
  local store, number = GameMain.Instance.m_kAS_BeginnerMission, manager.CurrentChapter
  if not manager:GetChapterMissionReward() then return end
  Missions.RefreshMissionDetailUI()
  if onPaid then store:RemoveNotify(onPaid) end
  function onPaid()
    if player.chapters.chapters[number].reward ~= PAID then return end
    store:RemoveNotify(onPaid)
    manager:FinishCurrentChapter()
    UI_Manager.Instance:UnLoadUISystem(ID)
    UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_END",
      {chapter = number, rewards = city.Goods(rewards)})
  end
  store:AddNotify(onPaid)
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
