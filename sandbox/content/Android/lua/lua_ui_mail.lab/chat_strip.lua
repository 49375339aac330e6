-- The strip of the main screen that leads to the chat, and to the conversations with what is unread in them. It shows
-- the newest message of the alliance, and opens that tab.
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")

local Strip = {conversations = {}}

local Tag, ALLIANCE = LC_SemaphoreManager.SemaphoreTag, Protocol.ChatChannelType.CT_ALLIANCE
local chat = LC_ChatController.Instance
local messages = LC_Semaphore.New(Tag.ST_CHAT_CHANNEL_TITLE, 0, 0)
local PAUSE, PATIENCE = 0.5, 12 -- seconds between two looks for news, and until a request counts as lost
local words
local nextLook = 0

local function ShowUnread()
  local unread = 0
  for _, conversation in ipairs(player.chat.PrivateChatList) do unread = unread + tonumber(conversation.NewCount) end
  part(Strip.conversations.value, "Badge"):SetActive(unread > 0)
  part(Strip.conversations.value, "Badge/Number"):Get("Text").Content = tostring(unread)
end

local function ShowNewest()
  local message = chat:GetNewestChatTitleList(ALLIANCE)[1]
  if not message then return end
  local isOwn = message.m_ulSenderID == tonumber(player.basic.uid)
  local line = message.m_ulSenderID == 0 and chat:ParseSystemMessage(message.m_kChatContent)
    or text.Plain(isOwn and player.basic.charname or message.m_kPlayerName) .. ": " .. chat:ParseChatContent(message.m_kChatContent, 0)
  line = line:gsub('<("*[sSqQ])', "< %1") -- with a blank, no tag sizes letters or reserves room
  if words.Content ~= line then words.Content = line end
end

-- Not behind another screen: the request would take the chat's messages away from its window.
local function Watch()
  if messages:Check(true) then
    ShowNewest()
    nextLook = 0
  end
  if Clock.Now < nextLook then return end
  nextLook = Clock.Now + PAUSE
  if not UI_Manager.Instance:IsMainUIInTop() or not GameMain.Instance.m_kAS_League:InLeague() then return end
  local isEmpty = chat:GetNewVersion(ALLIANCE, 0) > 0 and #chat:GetNewestChatTitleList(ALLIANCE) == 0
  if not isEmpty and not chat:CheckChannelVersion(ALLIANCE, 0) then return ShowNewest() end -- the chat has fetched it
  nextLook = Clock.Now + PATIENCE
  chat:ResetChatChannelVersion_InMainUI(ALLIANCE, 0)
end

local function OnNews(news)
  if news.chat then ShowUnread() end
  if news.basic then ShowNewest() end
end

local function OpenChat()
  if GameMain.Instance.m_kAS_League:InLeague() then chat:SetLastChannelType(ALLIANCE) end
  UI_Manager.Instance:LoadUISystem("UI_SYSTEM_CHAT")
end

function Strip.OnStart(strip)
  strip:Get("Button").Clicked:Add(OpenChat)
  Strip.conversations.value:Get("Button").Clicked:Add(function()
    UI_Manager.Instance:LoadUISystem("UI_SYSTEM_SINGLE_CHAT_PLAYER_INFO")
  end)
  words.Content, nextLook = text.Of(20002019), 0
end

function Strip:OnEnable(strip)
  words = part(strip, "Words"):Get("InlineText")
  player.Changed:Add(OnNews)
  ShowUnread()
  Frame.Step:Add(Watch)
end

function Strip:OnDisable()
  player.Changed:Remove(OnNews)
  Frame.Step:Remove(Watch)
end

return Strip
