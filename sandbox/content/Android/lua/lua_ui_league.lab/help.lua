-- The alliance. Its first page has what the player needs hands for, and below that what the others do; the other two
-- are the board and the log.
local ask = require("ui/ask")
local part = require("ui/part")
local pb = require("messages")
local player = require("player")
local portrait = require("ui/portrait")
local text = require("ui/text")
local window = require("ui/window")

local Help = {
  close = {}, picture = {}, frame = {}, name = {}, prestige = {}, own = {}, requests = {}, request = {}, nobody = {},
  write = {}, board = {}, log = {}, line = {},
}
local Tag = LC_SemaphoreManager.SemaphoreTag
local lists = LC_LeagueIndependDataManager.Instance
local LOG_TEXTS = {20018004, 20018005} -- by the entry's type
local signals, hasCome -- by the function that shows the list

-- The manager's list of that name, as tables.
local function Entries(name, message)
  local entries = {}
  for i = 1, lists["League" .. name .. "Count"] do
    entries[i] = pb.decode("Protocol." .. message, lists["GetLeague" .. name .. "Buffer"](lists, i - 1))
  end
  return entries
end

local function Empty(list)
  for i = list.ChildCount - 1, 0, -1 do SceneObject.Destroy(list:ChildAt(i).Owner) end
end

local function Fill(row, request, who)
  local building = LC_DBManager.Instance:GetEntryPtr("CF_BuildingConfig", tonumber(request.buildingType))
  part(row, "Who"):Get("Text").Content = who
  part(row, "What"):Get("Text").Content = text.Of(20002098, text.Of(building.Name), tonumber(request.buildingLevel))
  part(row, "Hands"):Get("Text").Content = text.Of(20002093, tonumber(request.helpCount), tonumber(request.maxCount))
end

-- The list is told a moment later.
local function Give(row, request)
  ask.From(part(row, "Help"), "leaguehelp", {actionid = request.basic.actionID}, function()
    if not IsNil(row) then row:SetActive(false) end
  end)
end

local function ShowRequests()
  portrait(player.basic, Help.picture.value, Help.frame.value)
  Help.name.value.Content = player.basic.charname
  Help.prestige.value.Content = text.Of(20002091, text.Number(player.cash.cash6))
  Empty(Help.requests.value)
  local own, requests = 0, Entries("Help", "ST_League_Help_Simple_PB")
  for _, request in ipairs(requests) do
    if request.basic.uid == player.basic.uid then
      own = own + 1
      local row = Help.own.value[math.min(own, #Help.own.value)]
      Fill(row, request, text.Of(20002094))
      part(row, "Bar"):Get("Slider").Value = tonumber(request.helpCount) / tonumber(request.maxCount)
    else
      local row = SceneObject.Copy(Help.request.value, Help.requests.value)
      TapMeaning.Set(row, "request " .. request.basic.actionID)
      Fill(row, request, request.username)
      local help = part(row, "Help")
      part(help, "Label"):Get("Text").Content = text.Of(20002092)
      help:Get("Button").Clicked:Add(function() Give(row, request) end)
      row:SetActive(true)
    end
  end
  for i, row in ipairs(Help.own.value) do row:SetActive(i <= own) end
  Help.nobody.value:SetActive(hasCome[ShowRequests] and #requests == own)
end

-- The name comes when the server has told it.
local function AddLine(list, uid, time, words)
  local line = SceneObject.Copy(Help.line.value, list)
  line:SetActive(true)
  part(line, "Hands"):Get("Text").Content = UT_TimeManager.Instance:ParseTimeOffsetWithState(time)
  part(line, "What"):Get("Text").Content = words
  ask.Player(line, uid, function(info) part(line, "Who"):Get("Text").Content = info.charName end)
end

local function ShowBoard()
  Empty(Help.board.value)
  for _, entry in ipairs(Entries("Message", "ST_LeagueMessageEntry_PB")) do
    AddLine(Help.board.value, entry.senderUID, entry.sendTime, entry.message)
  end
end

local function ShowLog()
  Empty(Help.log.value)
  for _, entry in ipairs(Entries("State", "ST_LeagueStatusEntry_PB")) do
    AddLine(Help.log.value, entry.playerID, entry.time, text.Of(LOG_TEXTS[entry.type], entry.managerName))
  end
end

local function Watch()
  for show, signal in pairs(signals) do
    if signal:Check(true) then
      hasCome[show] = true
      show()
    end
  end
end

local function Fetch(show, tag, request)
  signals[show] = LC_Semaphore.New(tag, 0, 0)
  signals[show]:Init()
  local page = Help.close.value
  ask.Until(function() return IsNil(page) or hasCome[show] end, request)
end

local function FetchRequests() lists:RequestLeagueHelp() end

local function WriteToAll()
  local allies = {}
  for _, member in ipairs(pb.decode("Protocol.ST_League_Detail_Info", GameMain.Instance.m_kAS_League:GetLeagueInfoLua()).memberList) do
    if member.id ~= player.basic.uid then allies[#allies + 1] = member.id end
  end
  UI_Manager.Instance:LoadUISystem("UI_SYSTEM_SINGLE_CHAT", nil, {pageType = "sendMultiMail", idList = allies})
end

function Help.OnCreate()
  Help.write.value:Get("Button").Clicked:Add(WriteToAll)
  window(Help, "UI_SYSTEM_LEAGUE_HELP")
  signals, hasCome = {}, {}
  Fetch(ShowRequests, Tag.ST_LEAGUE_HELP, FetchRequests)
  Fetch(ShowBoard, Tag.ST_LEAGUE_MESSAGE, function() lists:RequestLeagueMessage(GameMain.Instance.m_kAS_League:GetLeagueID()) end)
  Fetch(ShowLog, Tag.ST_LEAGUE_STATE, function() lists:RequestLeagueState() end)
  ShowRequests()
  GameMain.Instance.m_kAS_LeagueExtra:AddNotify(FetchRequests) -- it knows which are open
  GameMain.Instance.m_kAS_LocalAction:AddNotify(FetchRequests) -- and it the hands that the own ones have got
  Frame.Step:Add(Watch)
end

function Help.OnClose()
  GameMain.Instance.m_kAS_LeagueExtra:RemoveNotify(FetchRequests)
  GameMain.Instance.m_kAS_LocalAction:RemoveNotify(FetchRequests)
  Frame.Step:Remove(Watch)
end

return Help
