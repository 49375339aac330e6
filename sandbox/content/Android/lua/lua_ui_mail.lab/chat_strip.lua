-- The strip of the main screen that leads to the chat, and to the conversations with what is unread in them. It shows
-- the newest message of the alliance.
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")

local Strip = {conversations = {}}

local Tag, ALLIANCE = LC_SemaphoreManager.SemaphoreTag, Protocol.ChatChannelType.CT_ALLIANCE
local chat = LC_ChatController.Instance
local versions, messages = LC_Semaphore.New(Tag.ST_CHAT_CHANNEL_VERSION, 0, 0), LC_Semaphore.New(Tag.ST_CHAT_CHANNEL_TITLE, 0, 0)
local words, version

local function ShowUnread()
  local unread = 0
  for _, conversation in ipairs(player.chat.PrivateChatList) do unread = unread + tonumber(conversation.NewCount) end
  part(Strip.conversations.value, "Badge"):SetActive(unread > 0)
  part(Strip.conversations.value, "Badge/Number"):Get("Text").Content = tostring(unread)
end

local function ShowNewest()
  local message = chat:GetNewestChatTitleList(ALLIANCE)[1]
  if not message then return end
  local line = message.m_ulSenderID == 0 and chat:ParseSystemMessage(message.m_kChatContent)
    or text.Plain(message.m_kPlayerName) .. ": " .. chat:ParseChatContent(message.m_kChatContent, 0)
  words.Content = line:gsub('<("*[sSqQ])', "< %1") -- with a blank, no tag sizes letters or reserves room
end

-- Not behind another screen: the request would take the chat's messages away from its window.
local function Watch()
  if messages:Check(true) then ShowNewest() end
  if not versions:Check(false) or not UI_Manager.Instance:IsMainUIInTop() then return end
  versions:Check(true)
  if not GameMain.Instance.m_kAS_League:InLeague() or chat:GetNewVersion(ALLIANCE, 0) == version then return end
  version = chat:GetNewVersion(ALLIANCE, 0)
  chat:ResetChatChannelVersion_InMainUI(ALLIANCE, 0)
end

function Strip.OnStart(strip)
  for button, id in pairs({[strip] = "UI_SYSTEM_CHAT", [Strip.conversations.value] = "UI_SYSTEM_SINGLE_CHAT_PLAYER_INFO"}) do
    button:Get("Button").Clicked:Add(function() UI_Manager.Instance:LoadUISystem(id) end)
  end
  words.Content, version = text.Of(20002019), nil
end

function Strip:OnEnable(strip)
  words = part(strip, "Words"):Get("InlineText")
  player.Changed:Add(ShowUnread)
  ShowUnread()
  Frame.Step:Add(Watch)
end

function Strip:OnDisable()
  player.Changed:Remove(ShowUnread)
  Frame.Step:Remove(Watch)
end

return Strip
