-- The buttons beside a tile, an entry or a march. The program tells which actions there are.
local ask = require("ui/ask")
local city = require("ui/building/city")
local keepInView = require("ui/keep_in_view")
local part = require("ui/part")
local pb = require("messages")
local text = require("ui/text")
local world = require("ui/world")

local Menu = {background = {}, caption = {}, share = {}, buttons = {}, button = {}}

local ActionType, BUTTON_WIDTH, ABOVE = Protocol.ActionType, 180, 340
local subject -- {entry, tile} or {march}

local function Marches(action, button, hint) return function(data) world.March(action, data.tile, button, hint) end end
local function Commands(action) return function(data) world.Command(action, data.march or world.MarchAt(data.entry) or 0) end end

local function ShowInfo(data)
  if data.march then return UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_MARCH_INFO", {data.march}) end
  LC_WorldManager.Instance:RequestWorldDataSnap(data.entry, nil, function(bytes)
    if not world.IsShown() or not UI_Manager.Instance:IsMainUIInTop() then return end -- the player has gone on
    UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ENTRY_INFO", pb.decode("Protocol.ST_WorldDataEntry_PB", bytes))
  end)
end

-- The name of each action's button, its mark, its text, and what it does. Others have no button.
local actions = {
  [world.STATION] = {"Station", "flag", 20017001, Marches(world.STATION, 20017001)},
  [world.ATTACK] = {"Attack", "swords", 20017002, Marches(world.ATTACK, 20017002, 20017038)},
  [world.GATHER] = {"Gather", "bag", 20017003, Marches(world.GATHER, 20017003)},
  [world.GARRISON] = {"Garrison", "tank", 20003015, Marches(world.GARRISON, 20003015)},
  [ActionType.AT_WORLDMAP_ENTERCITY] = {"Enter", "next", 20017004, world.ShowCity},
  [world.TRANSPORT] = {"Transport", "bag", 20003016, Marches(world.TRANSPORT)},
  [world.EXPLORE] = {"Explore", "globe", 20017006, Marches(world.EXPLORE, 20017006)},
  [ActionType.AT_WORLDMAP_MOVEMAINCITY] = {"Move", "move", 20003026, function() world.Scene():OpenMoveCityPanel() end},
  [world.SPY] = {"Spy", "eye", 20017007, Marches(world.SPY)},
  [ActionType.AT_MAINCITY_SKIN] =
    {"Skin", "pen", 20017011, function() UI_Manager.Instance:LoadUISystem("UI_SYSTEM_CITY_SKIN") end},
  [world.SPEED_UP] = {"SpeedUp", "fast", 20003019, Commands(world.SPEED_UP)},
  [world.RECALL] = {"Recall", "turn", 20017012, Commands(world.RECALL)},
}
actions[ActionType.AT_WORLDMAP_LEAGUE_CITY_REINFORCE] = actions[world.GARRISON]
actions[ActionType.AT_MISC_CANCEL_MASS] = actions[world.RECALL]
for _, action in ipairs({
  ActionType.AT_WORLDMAP_PLAYERINFO, ActionType.AT_WORLDMAP_CHECK_MY_FORT, ActionType.AT_WORLDMAP_KINGWAR_INFO,
  ActionType.AT_WORLDMAP_KINGWAR_FORCEINFO, ActionType.AT_MISC_MINE_INFO, ActionType.AT_MISC_MULTI_MINE_INFO,
  ActionType.AT_MISC_SHOWPALACE,
}) do actions[action] = {"Info", "info", 20003002, ShowInfo} end

-- A place goes into a message that the player can still change. A march is told to the alliance at once.
local function Share()
  world.Scene():CloseMapAction()
  local chat, isAlly = LC_ChatController.Instance, GameMain.Instance.m_kAS_League:InLeague()
  if not subject.march then
    local kinds = LC_ChatController.ShareType
    return chat:ShareLocation(isAlly and kinds.LST_LEAGUE or kinds.LST_WORLD_WX)
  end
  if isAlly then chat:ShareMarch(subject.march, ask.OnShared) else city.Tell(text.Of(11000056)) end
end

local function AddButton(name, mark, words, act)
  local button, data = SceneObject.Copy(Menu.button.value, Menu.buttons.value), subject
  button.Name = name
  button:SetActive(true)
  part(button, "Icon"):Get("Image").Sprite = UI_SpriteManager.Instance:LoadAtlasSprite("UICommonAtlas", mark)
  part(button, "Label"):Get("Text").Content = text.Of(words)
  button:Get("Button").Clicked:Add(function()
    if name ~= "SpeedUp" then world.Scene():CloseMapAction() end -- troops are often hurried more than once
    act(data)
  end)
end

-- The manor opens it without data, and lets it follow nothing.
function Menu.OnCreate(root, data)
  local scene = world.Scene()
  subject = data or {
    entry = scene.SelectWorldEntryID, tile = scene.SelectWorldTileID, actions = {ActionType.AT_WORLDMAP_PLAYERINFO},
  }
  local march = subject.march and LC_GlobalActionManager.Instance:FindAction(subject.march)
  Menu.caption.value.Content = world.TileText(march and march.m_iWorldTileID_End or subject.tile)
  Menu.share.value:Get("Button").Clicked:Add(Share)
  local count = 0
  for _, action in ipairs(subject.actions) do
    if actions[action] then
      AddButton(unpack(actions[action]))
      count = count + 1
    end
  end
  Menu.background.value.SizeDelta = Vector2(math.max(count * BUTTON_WIDTH + 24, 340), count > 0 and 252 or 56)
  local follow = keepInView(root:GetTransform(), Menu.background.value, ABOVE) -- where the bars leave no room below
  local hasChanged = subject.entry and world.Watch(subject.entry, subject.tile)
  function Menu.step()
    local hasEnded = march and (IsNil(march) or world.HasSettled(march)) -- at home, or where it stays
    local isOutdated = hasEnded or hasChanged and hasChanged()
    if isOutdated then return scene:CloseMapAction() end
    local recall = Menu.buttons.value:Child("Recall")
    if march and recall and march:GetActionStage() == Protocol.MapStageType.MST_BACK then
      recall.Owner:Get("Button").Interactable = false
    end
    -- Troops that leave the view and come back to it have another tip.
    local tip = march and march:GetWorldLineVisibleData()
    if tip then root:Get("UI_Utility_FollowTransform").TargetTransform = tip:GetTransform() end
    follow()
  end
  Frame.LateStep:Add(Menu.step)
end

function Menu.OnClose()
  Frame.LateStep:Remove(Menu.step)
  world.Scene():HideWorldTileGrid()
  if subject.entry then UI_Helper.OnMapActionClose(subject.entry) end
end

return Menu
