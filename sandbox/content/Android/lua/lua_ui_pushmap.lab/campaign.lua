-- Over the map of chapters: the stage of the one that is chosen. Each opens when the one before it is won.
local ask = require("ui/ask")
local city = require("ui/building/city")
local part = require("ui/part")
local player = require("player")
local replay = require("ui/battle/replay")
local text = require("ui/text")

local Campaign = {close = {}, chapter = {}, title = {}, story = {}, stage = {}}

local ID, MAIN_SCREEN = "UI_SYSTEM_PUSHMAP_MAIN", "UI_SYSTEM_MAINCITYUI"
local LOOK_DISTANCE, ABOVE_PANEL = 48, Vector3(0, 0, -1)
local chosen -- the chapter's number

local function Say(path, words) part(Campaign.stage.value, path):Get("Text").Content = words end
local function ButtonAt(path) return part(Campaign.stage.value, path):Get("Button") end
local function Chapter() return player.campaign.mapLists[1].chapters[chosen] end
local function StageID() return Chapter().mapInfos[1].id end

local function Show()
  Campaign.chapter.value:SetActive(chosen ~= nil)
  if not chosen then return end
  local chapter, stage = city.Row("SceneList", Chapter().chapterId), city.Row("MapList", StageID())
  local isOpen = StageID() <= player.campaign.mapLists[1].currentMapID
  Campaign.title.value.Content = text.Of(chapter.SceneName)
  Campaign.story.value.Content = text.Of(isOpen and chapter.Story or 20021017)
  Campaign.stage.value.Name = "Stage" .. StageID()
  Say("Number/Label", stage.MapNumble)
  Say("Name", text.Of(stage.Name))
  Say("Power", text.Of(20005011, text.Number(stage.RecommandPower)))
  for i = 1, 3 do part(Campaign.stage.value, "Star" .. i .. "/Won"):SetActive(i <= Chapter().mapInfos[1].star) end
  ButtonAt("Fight").Interactable = isOpen
  local box = Chapter().starBox
  ButtonAt("Box").Owner:SetActive(box.startNum > 0 and #box.rewardedBoxIdxs == 0)
end

-- The scene tells of a tap or a selection.
function Campaign.OnChapter(object, number)
  chosen = number
  LC_Helper.GotoChapterPosAndSetDistance(object:GetTransform().Position + ABOVE_PANEL, LOOK_DISTANCE, 0.6, false)
  Show()
end

-- The end of a battle shows all screens again. When the campaign was closed meanwhile, the city comes next.
local function OnSceneChanged(scene)
  if scene ~= LC_SceneManager.SceneType.ST_3D_CHAPTER then return end
  if UI_Manager.Instance:GetUISystem(ID) then
    UI_Manager.Instance:HideSystemUI(MAIN_SCREEN)
    UI_Manager.Instance:ShowSystemUI(ID)
  else
    LC_SceneManager.Instance:RemoveSceneChangeNotify(OnSceneChanged)
    LC_SceneManager.Instance:UnloadChapterScene(false)
  end
end

local function TakeBox()
  local id = Chapter().chapterId
  ask.From(ButtonAt("Box").Owner, "chapterbox", {chapterid = id}, function()
    local reward = city.Goods(city.Row("SceneList", id).SceneReward:match(" (.*)")) -- after the stars that it needs
    UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ANIMATOR_ITEM", BuildGetItemTable(reward, false))
  end)
end

function Campaign.OnCreate()
  chosen = nil
  Campaign.close.value:Get("Button").Clicked:Add(function() UI_Manager.Instance:UnLoadUISystem(ID) end)
  ButtonAt("Fight").Clicked:Add(function() replay.Stage(ButtonAt("Fight").Owner, StageID()) end)
  ButtonAt("Drill").Clicked:Add(function() LC_RTSBattleManager.StartBattle({}, player.units, StageID()) end)
  ButtonAt("Box").Clicked:Add(TakeBox)
  player.Changed:Add(Show)
  Show()
  LC_SceneManager.Instance:AddSceneChangeNotify(OnSceneChanged)
  LC_SceneManager.Instance:LoadChapterScene(0, 0, player.campaign.mapLists[1].currentMapID)
end

function Campaign.OnClose()
  player.Changed:Remove(Show)
  local scenes = LC_SceneManager.Instance
  if scenes:GetCurrentShowSceneType() == LC_SceneManager.SceneType.ST_3D_CHAPTER then
    scenes:RemoveSceneChangeNotify(OnSceneChanged)
    scenes:UnloadChapterScene(false)
  end
  UI_Manager.Instance:ShowSystemUI(MAIN_SCREEN)
end

return Campaign
