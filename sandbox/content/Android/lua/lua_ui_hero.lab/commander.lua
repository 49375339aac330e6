-- A player's page: a model to turn and to tap, the portrait, the name and some figures.
-- Another's has fewer of them, and a way to write to him.
local ask = require("ui/ask")
local player = require("player")
local portrait = require("ui/portrait")
local text = require("ui/text")
local window = require("ui/window")

local MODEL_LAYER = 11

local Commander = {
  holder = {}, mask = {}, close = {}, model = {}, picture = {}, frame = {}, name = {}, rename = {}, change = {},
  power = {}, level = {}, vip = {}, victories = {}, since = {}, message = {},
}

local function VipLevel(id)
  local row = LC_DBManager.Instance:GetEntryPtr("CF_VIP", id)
  return text.Number(row and row.VIPLevel or 0)
end

-- Unless he is typing another one.
local function ShowName()
  if Commander.name.value.Content ~= Commander.shownName then return end
  Commander.shownName = player.basic.charname
  Commander.name.value.Content = player.basic.charname
end

local function HideModel()
  if not Commander.shown then return end
  RD_Helper.UnLoadCharacterDetail(Commander.shown)
  SceneObject.Destroy(Commander.shown)
  Commander.shown, Commander.uniform = nil, nil
end

-- In the uniform that the portrait has. The camera for models draws on a picture of its own, which the page shows.
local function ShowModel(uniform)
  if Commander.uniform == uniform then return end
  HideModel()
  local game = GameMain.Instance
  local model = SceneObject.Copy(Commander.holder.value, game.m_kUI3DRenderNode)
  model:SetActive(true)
  RD_Helper.SetMoelDefaultAnimationLua(model, AnimationName.Hero_Idle)
  RD_Helper.LoadCharacterDetail(model, uniform, RD_ModelBase.ResourcesQuality.RQ_HIGHT_QUALITY, MODEL_LAYER, 0, 0,
    0, nil, nil, true) -- no hero's quality, no callbacks, a commander
  game.m_kUI3DRenderNode.LocalAngles = Vector3(0, 180, 0)
  local camera = game.m_kUI3DRenderCamera
  camera:GetTransform().LocalPosition = Vector3(0, -0.05, -17.5)
  camera:GetTransform().LocalAngles = Vector3(0, 0, 0)
  Commander.model.value.Texture = UI_Manager.Instance.m_kTargetTexture
  Commander.shown, Commander.uniform = model, uniform
end

local function Show()
  ShowModel(tonumber(player.basic.lordIcon) or 1)
  portrait(player.basic, Commander.picture.value, Commander.frame.value)
  ShowName()
  Commander.power.value.Content = text.Number(player.figures.power)
  Commander.level.value.Content = text.Number(player.experience.level)
  Commander.vip.value.Content = VipLevel(player.vip.vipID)
  Commander.victories.value.Content = text.Number(player.figures.attackWin)
  Commander.since.value.Content = os.date("%Y-%m-%d", tonumber(player.basic.createTime))
end

-- With the name as it was the pencil leads to it.
local function Rename()
  if Commander.name.value.Content == player.basic.charname then
    Commander.name.value:Select(0, #player.basic.charname)
    return Commander.name.value:Focus()
  end
  ask.From(Commander.rename.value, "changename", {name = Commander.name.value.Content}, function()
    Commander.shownName = player.basic.charname
    UI_TipManager.Instance:RegisterTipTask(text.Of(20002010))
  end, 20002011)
end

-- Without a picture they are white.
local function SetPicturesActive(areActive)
  for _, each in ipairs({Commander.model, Commander.picture}) do each.value.Owner:SetActive(areActive) end
end

local function ShowOther(other)
  SetPicturesActive(true)
  ShowModel(other.commanderID)
  portrait({lordIcon = other.commanderID, avatar = other.avatar, avatarBoxID = other.avatarBoxID},
    Commander.picture.value, Commander.frame.value)
  Commander.name.value.Content = other.charName
  Commander.power.value.Content = text.Number(other.power)
  Commander.level.value.Content = text.Number(other.commanderLevel)
  Commander.vip.value.Content = VipLevel(other.vipID)
  Commander.message.value:SetActive(true)
  Commander.message.value:Get("Button").Clicked:Add(function()
    local screens = UI_Manager.Instance
    screens:UnLoadUISystem("UI_SYSTEM_PLAYERINFO")
    screens:UnLoadUISystem("UI_SYSTEM_SINGLE_CHAT") -- an open one would keep its partner
    screens:LoadUISystem("UI_SYSTEM_SINGLE_CHAT", nil, other.userId, other.charName, other.leagueName)
  end)
end

function Commander.OnCreate(_, data)
  window(Commander, "UI_SYSTEM_PLAYERINFO")
  if data and data.id and data.id ~= GameMain.Instance.m_kAS_UserInfo.UserID then
    for _, own in ipairs({Commander.rename, Commander.change}) do own.value:SetActive(false) end
    for _, own in ipairs({Commander.victories, Commander.since}) do own.value:GetTransform().Parent.Owner:SetActive(false) end
    Commander.name.value.Interactable = false
    SetPicturesActive(false)
    return ask.Player(Commander.name.value, data.id, ShowOther)
  end
  Commander.rename.value:Get("Button").Clicked:Add(Rename)
  Commander.name.value.Submitted:Add(function(name)
    if name ~= player.basic.charname then Rename() end
  end)
  Commander.change.value:Get("Button").Clicked:Add(function() UI_Manager.Instance:LoadUISystem("UISYSTEM_CUSTOM_HEAD") end)
  player.Changed:Add(Show)
  Commander.shownName = Commander.name.value.Content
  Show()
  Commander.name.value:Select(0, #player.basic.charname) -- the first letter that he types takes its place
end

function Commander.OnClose()
  player.Changed:Remove(Show)
  HideModel()
end

return Commander
