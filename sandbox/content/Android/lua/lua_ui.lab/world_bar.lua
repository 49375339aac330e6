-- The part of the main screen that leads to the world and around in it, and lists the player's marches.
local part = require("ui/part")
local text = require("ui/text")
local world = require("ui/world")

local Bar = {}

local GOES, BACK = Protocol.MapStageType.MST_MARCH, Protocol.MapStageType.MST_BACK
local doings = {
  [world.STATION] = 20017020, [world.ATTACK] = 20017021, [world.GATHER] = 20017022, [world.GARRISON] = 20003015,
  [world.TRANSPORT] = 20003016, [world.EXPLORE] = 20017024, [world.SPY] = 20017023,
}
local screen, marches, wasShown

-- Where the troops are by now.
local function PlaceOf(march)
  local stage, way = march:GetActionStage(), march:GetProgress()
  if stage ~= GOES and stage ~= BACK then return march.m_iWorldTileID_End end
  local target = LC_Helper.ComputeWorldTile2DPos(march.m_iWorldTileID_End, march.m_iEndScope)
  local home = LC_Helper.ComputeWorldTile2DPos(march.m_iWorldTileID_Start, march.m_iStartScope)
  local place = Vector3.Lerp(target, home, stage == BACK and way or 1 - way)
  return LC_Helper.ComputeWorld3DTileID(place.x, place.z, place.y)
end

local function Follow(march)
  if world.HasSettled(march) then return UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_MARCH_INFO", {march:GetActionID()}) end
  if not world.IsShown() then return world.Show(PlaceOf(march)) end
  if not LC_WorldManager.Instance:IsInMyServer() then world.Show() end -- home first
  world.Scene():SetFollowID(march:GetActionID())
  UI_Helper.OpenMapAction(march:GetActionID())
end

local function ShowRow(row, march)
  row:SetActive(march ~= nil)
  if not march then return end
  TapMeaning.Set(row, (LC_WorldManager.Instance:IsInMyServer() and "march " or "home to march ") .. march:GetActionID())
  part(row, "What"):Get("Text").Content =
    text.Of(march:GetActionStage() == BACK and 20017026 or doings[march:GetActionType()] or 20017025)
  local hasSettled = world.HasSettled(march)
  local left = march:GetActionLeftTime()
  part(row, "Time"):Get("Text").Content = hasSettled and "" or left > 0 and UI_Helper.GetTimeString(left) or "00:00:00"
  part(row, "Bar"):SetActive(not hasSettled)
  part(row, "Bar"):Get("Slider").Value = march:GetProgress()
end

-- There may be more than rows, so those that stay somewhere come last.
local function SortMarches()
  local settled = {}
  marches = {}
  for _, march in ipairs(LC_GlobalActionManager.Instance:GetAllMyActionList()) do
    table.insert(world.HasSettled(march) and settled or marches, march)
  end
  for _, march in ipairs(settled) do table.insert(marches, march) end
end

-- The headline makes way for the buttons beside a building.
local function HasRoomForNews()
  for _, id in ipairs({"UI_SYSTEM_BUILDING_ACTION_LIST", "UI_SYSTEM_BUILDING_CONFIRM", "UI_SYSTEM_ROAD_CONFIRM"}) do
    if UI_Manager.Instance:GetUISystem(id) then return false end
  end
  return not world.IsShown()
end

-- With every frame.
function Bar.Step()
  SortMarches()
  for i, row in ipairs(screen.marches.value) do ShowRow(row, marches[i]) end
  screen.news.value.Alpha = HasRoomForNews() and 1 or 0
  local isShown = world.IsShown()
  if isShown == wasShown then return end
  wasShown = isShown
  if isShown then world.goal = nil end
  TapMeaning.Set(screen.world.value, isShown and "to the city" or "to the world")
  part(screen.world.value, "Label"):Get("Text").Content = text.Of(isShown and 67000001 or 20002017)
  part(screen.world.value, "Icon"):Get("Image").Sprite =
    UI_SpriteManager.Instance:LoadAtlasSprite("UICommonAtlas", isShown and "city" or "globe")
  screen.home.value:SetActive(isShown)
  screen.build.value:SetActive(not isShown)
  Bar.ShowServer(isShown and not LC_WorldManager.Instance:IsInMyServer())
end

function Bar.ShowServer(isAbroad)
  screen.abroad.value:SetActive(isAbroad)
  part(screen.abroad.value, "Label"):Get("Text").Content = text.Of(20017015, LC_WorldManager.Instance:GetSelectSeverName())
end

-- The overview is a part of the shown scene, and the world isn't there before its models are. On closing it shows the
-- main screen again.
local function OpenOverview()
  local scenes = LC_SceneManager.Instance
  if not world.IsCityOrWorldShown() or not scenes:GetScene(scenes:GetCurrentShowSceneType()) then return end
  UI_Manager.Instance:HideSystemUI("UI_SYSTEM_MAINCITYUI")
  UI_Manager.Instance:LoadUISystem("UI_SYSTEM_WORLDMAP")
end

function Bar.Bind(mainScreen)
  screen, wasShown = mainScreen, nil
  LC_WorldManager.Instance:RequestServerList() -- the overview offers the globe only if it is known by then
  screen.world.value:Get("Button").Clicked:Add(function() (world.IsShown() and world.ShowCity or world.Show)() end)
  screen.map.value:Get("Button").Clicked:Add(OpenOverview)
  for _, button in ipairs({screen.home, screen.abroad}) do button.value:Get("Button").Clicked:Add(function() world.Show() end) end
  for i, row in ipairs(screen.marches.value) do row:Get("Button").Clicked:Add(function() Follow(marches[i]) end) end
end

return Bar
