-- The strip of the main screen that leads to the chat, and to the conversations with what is unread in them.
local part = require("ui/part")
local player = require("player")

local Strip = {conversations = {}}

local function ShowUnread()
  local unread = 0
  for _, conversation in ipairs(player.chat.PrivateChatList) do unread = unread + tonumber(conversation.NewCount) end
  part(Strip.conversations.value, "Badge"):SetActive(unread > 0)
  part(Strip.conversations.value, "Badge/Number"):Get("Text").Content = tostring(unread)
end

function Strip.OnStart(strip)
  for button, id in pairs({[strip] = "UI_SYSTEM_CHAT", [Strip.conversations.value] = "UI_SYSTEM_SINGLE_CHAT_PLAYER_INFO"}) do
    button:Get("Button").Clicked:Add(function() UI_Manager.Instance:LoadUISystem(id) end)
  end
end

function Strip:OnEnable()
  player.Changed:Add(ShowUnread)
  ShowUnread()
end

function Strip:OnDisable()
  player.Changed:Remove(ShowUnread)
end

return Strip
