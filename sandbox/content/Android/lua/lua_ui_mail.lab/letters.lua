-- The player's letters. Links in them lead on to other screens or show a fight; gifts can be taken out.
local ask = require("ui/ask")
local part = require("ui/part")
local pb = require("messages")
local player = require("player")
local replay = require("ui/battle/replay")
local text = require("ui/text")
local window = require("ui/window")

local Letters = {
  mask = {}, close = {}, list = {}, subject = {}, from = {}, body = {},
  gift = {}, giftIcon = {}, giftCount = {}, take = {}, share = {},
}
local GROUP_MAIL, FIGHT_MAIL = 13, 4
local PATIENCE = 12 -- seconds, after which no answer comes any more
local selected -- the id of the letter that is open
local shared -- a letter that the chat has led to, perhaps another player's; it stands alone
local listed = {} -- the letters as the list has them
local PER_PLAYER = 2 ^ 32 -- a shared letter's id has its owner's in front

-- Letters tell the ids of their texts, so that everybody reads them in the own language. Such texts fill the first
-- gaps, too, and names of players and numbers the others.
local function Words(tips)
  local arguments = {}
  for i, id in ipairs(tips.paraUint32) do arguments[i] = text.Of(id) end
  for _, name in ipairs(tips.paraString) do arguments[#arguments + 1] = text.Plain(name) end
  return text.Of(tonumber(tips.languageID), unpack(arguments))
end

local function All() return shared and {shared} or player.letters.mailList end

local function Current()
  for _, letter in ipairs(All()) do
    if letter.basic.mailId == selected then return letter end
  end
end

-- What is still in it, or nil.
local function GiftIn(letter)
  if not letter.basic.receiveStatus and letter.simple.rewards then return letter.simple.rewards.reward[1] end
end

local function ShowRow(row, index)
  local letter = All()[index + 1]
  TapMeaning.Set(row, "letter " .. letter.basic.mailId)
  part(row, "Mark"):SetActive(letter.basic.mailId == selected)
  part(row, "New"):SetActive(not letter.basic.readStatus or GiftIn(letter) ~= nil)
  part(row, "Subject"):Get("Text").Content = Words(letter.simple.titleTips)
  part(row, "Date"):Get("Text").Content = os.date("%Y-%m-%d %H:%M", tonumber(letter.simple.sendTime))
  local button = row:Get("Button")
  button.Clicked:Clear()
  button.Clicked:Add(function() Letters.Choose(letter) end)
end

local function ShowGift(letter)
  local gift = GiftIn(letter)
  Letters.gift.value:SetActive(gift ~= nil)
  if not gift then return end
  Letters.giftIcon.value.Sprite = UI_SpriteManager.Instance:LoadAtlasSprite("CommonAtlas", UI_Helper.GetCashIconName(gift.Y))
  Letters.giftCount.value.Content = "× " .. text.Number(gift.W)
end

function Letters.Open(letter)
  selected = letter.basic.mailId
  Letters.subject.value.Content = Words(letter.simple.titleTips)
  Letters.from.value.Content = text.Of(20002077, letter.simple.senderName)
  Letters.body.value:Get("InlineText").Content = Words(letter.simple.contentTips)
  ShowGift(letter)
  Letters.share.value:SetActive(letter.battleReport ~= nil and not shared)
  Letters.share.value:Get("Button").Interactable = true
  Letters.list.value:Refresh()
  if not letter.basic.readStatus and not shared then ask.Server("readmail", {mailid = selected}) end
end

-- A mail to a group opens as a message of the chat.
function Letters.Choose(letter)
  Letters.Open(letter)
  if letter.basic.mailtype ~= GROUP_MAIL then return end
  UI_Manager.Instance:LoadUISystem("UI_SYSTEM_SINGLE_CHAT", nil, {pageType = "readMultiMail", mailID = letter.basic.mailId,
    senderId = letter.simple.senderId, time = letter.simple.sendTime, content = letter.simple.content})
end

-- More clicks mustn't share it again: the button rests for a while, or until the server refuses or a letter is opened.
local function Share()
  local letter, button = Current(), Letters.share.value:Get("Button")
  local id = tonumber(letter.basic.mailId) + tonumber(player.basic.uid) * PER_PLAYER
  local attacker, defender = letter.battleReport.atkInfo[1], letter.battleReport.defInfo[1]
  local enemy = replay.IsFriend(attacker.commanderReport) and defender or attacker
  local function Release()
    if not IsNil(button) then button.Interactable = true end
  end
  button.Interactable = false
  Tweens.Call(PATIENCE, Release)
  local place = letter.simple.contentTips.paraUint32[1] -- the id of its name, for each reader's own language
  LC_ChatController.Instance:ShareBattleReport(FIGHT_MAIL, id, LC_ChatController.ShareType.LST_LEAGUE,
    tostring(place or enemy.commanderReport.name), place ~= nil,
    function(task) return ask.OnShared(task) or Release() or false end)
end

-- By how many places the uppermost letter in view has moved, since new ones come on top.
local function MovedBy(list)
  local first = listed[list.FirstIndex + 1]
  for i, letter in ipairs(All()) do
    if first and letter.basic.mailId == first.basic.mailId then return i - 1 - list.FirstIndex end
  end
  return 0
end

-- What the player has scrolled to stays in view. At the top the position is 0 but for rounding.
local function Show()
  local list = Letters.list.value
  local by = list.ListPosition > 0.001 and MovedBy(list) or 0
  listed = All()
  list.Count = #listed
  if by == 0 then list:Refresh() else list:RefreshMoved(by) end
  local letter = Current()
  if letter then return ShowGift(letter) end
  for _, button in ipairs({Letters.gift, Letters.share}) do button.value:SetActive(false) end
  if listed[1] then Letters.Open(listed[1]) end -- nothing is open yet, or it has gone
end

local function TakeGift()
  local letter = Current()
  local gift, from = GiftIn(letter), Letters.giftIcon.value:GetTransform().Position
  ask.From(Letters.take.value, "receivemail", {mailid = letter.basic.mailId}, function()
    UT_AnimaManager.Instance:PlayGetAsset(gift.Y, 8, from, function() end)
  end)
end

-- "screen=UI_SYSTEM_BACKPACK" opens that screen; "fight=1" shows the fight that the letter tells of,
-- "armies=1" its two sides.
local function Follow(_, _, data)
  local kind, target = data.hrefStr:match("^(%w+)=(.+)$")
  if kind == "screen" then
    UI_Manager.Instance:LoadUISystem(target)
  elseif kind == "fight" then
    replay.Letter(Letters.list.value, Current())
  elseif kind == "armies" then
    local screen, present = Letters.id, {letter = selected}
    function replay.BackToLetter() UI_Manager.Instance:LoadUISystemLua(screen, present) end
    UI_Manager.Instance:UnLoadUISystem(screen)
    LC_SceneManager.Instance:StartFight(selected, 0, false)
  end
end

function Letters.SetUIType(id) Letters.id = id end

local function OpenShared(id)
  ask.Value(Letters.list.value, "getmaildetail", {mailid = id}, "maildetail", function(bytes)
    shared = pb.decode("Protocol.ST_MailData_PB", bytes)
    Show()
  end)
end

-- The data may name the letter that is to be open. One that isn't among the player's is a shared one.
function Letters.OnCreate(root, data)
  window(Letters, Letters.id)
  Letters.share.value:Get("Button").Clicked:Add(Share)
  root:Get("LC_LuaComponent"):AddEventListener(Letters.body.value, Follow)
  Letters.list.value.Bound:Add(ShowRow)
  Letters.take.value:Get("Button").Clicked:Add(TakeGift)
  selected, shared, listed = nil, nil, {}
  local wanted, place = data and data.letter, 0
  for i, letter in ipairs(All()) do
    if letter.basic.mailId == wanted then
      Letters.Open(letter)
      place = i - 1
    end
  end
  if wanted and not selected then return OpenShared(wanted) end
  player.Changed:Add(Show)
  Show()
  Letters.list.value:RefreshFrom(place)
end

function Letters.OnClose()
  player.Changed:Remove(Show)
  Letters.list.value:Clear()
end

return Letters
