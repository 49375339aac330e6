-- The stages of the campaign. Each opens when the one before it is won.
local part = require("ui/part")
local player = require("player")
local replay = require("ui/battle/replay")
local text = require("ui/text")
local window = require("ui/window")

local Campaign = {mask = {}, close = {}, stage = {}}

local function Drill(id)
  UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_CAMPAIGN")
  LC_RTSBattleManager.StartBattle({}, player.units, id)
end

local function ShowTestGround()
  UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_CAMPAIGN")
  UI_Manager.Instance:HideAllSystemUI()
  LC_SceneManager.Instance:ShowScene(LC_SceneManager.SceneType.ST_FIGHT_SAND)
end

local function AddStage(progress, isOpen)
  local row = LC_DBManager.Instance:GetEntryPtr("CF_MapList", progress.id)
  local card = SceneObject.Copy(Campaign.stage.value, Campaign.stage.value:GetTransform().Parent)
  card.Name = "Stage" .. progress.id
  part(card, "Number/Label"):Get("Text").Content = row.MapNumble
  part(card, "Name"):Get("Text").Content = text.Of(row.Name)
  part(card, "Power"):Get("Text").Content = text.Of(20005011, text.Number(row.RecommandPower))
  for i = 1, 3 do part(card, "Star" .. i .. "/Won"):SetActive(i <= progress.star) end
  part(card, "Fight/Label"):Get("Text").Content = text.Of(20005013)
  local fight = part(card, "Fight"):Get("Button")
  fight.Interactable = isOpen
  fight.Clicked:Add(function() replay.Stage(progress.id) end)
  for name, id in pairs {Drill = 20019001, TestGround = 20019002} do
    part(card, name .. "/Label"):Get("Text").Content = text.Of(id)
  end
  part(card, "Drill"):Get("Button").Clicked:Add(function() Drill(progress.id) end)
  part(card, "TestGround"):Get("Button").Clicked:Add(ShowTestGround)
  card:SetActive(true)
end

function Campaign.OnCreate()
  window(Campaign, "UI_SYSTEM_CAMPAIGN")
  local normal = player.campaign.mapLists[1]
  for _, progress in ipairs(normal and normal.chapters[1].mapInfos or {}) do
    AddStage(progress, progress.id <= normal.currentMapID)
  end
end

return Campaign
