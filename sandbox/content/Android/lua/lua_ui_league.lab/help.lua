-- Neighbours help each other: above what the player asks for, below what the others do.
local part = require("ui/part")
local player = require("player")
local portrait = require("ui/portrait")
local text = require("ui/text")
local window = require("ui/window")

local Help = {
  close = {}, picture = {}, frame = {}, name = {}, prestige = {}, own = {}, requests = {}, request = {}, nobody = {},
  write = {},
}
local rows

local function Fill(row, request, who)
  local building = LC_DBManager.Instance:GetEntryPtr("CF_BuildingConfig", tonumber(request.buildingType))
  part(row, "Who"):Get("Text").Content = who
  part(row, "What"):Get("Text").Content = text.Of(20002098, text.Of(building.Name), tonumber(request.buildingLevel))
  part(row, "Hands"):Get("Text").Content = text.Of(20002093, tonumber(request.helpCount), tonumber(request.maxCount))
end

local function Give(request)
  NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("leaguehelp", function() end,
    {NW_Param_UInt.New("actionid", tonumber(request.basic.actionID))})
end

local function Show()
  portrait(player.basic, Help.picture.value, Help.frame.value)
  Help.name.value.Content = player.basic.charname
  Help.prestige.value.Content = text.Of(20002091, text.Number(player.cash.cash6))
  for _, row in ipairs(rows) do SceneObject.Destroy(row) end
  rows = {}
  local own = 0
  for _, request in ipairs(player.help.helpList) do
    if request.basic.uid == player.basic.uid then
      own = own + 1
      local row = Help.own.value[own]
      Fill(row, request, text.Of(20002094))
      part(row, "Bar"):Get("Slider").Value = tonumber(request.helpCount) / tonumber(request.maxCount)
    else
      local row = SceneObject.Copy(Help.request.value, Help.requests.value)
      Fill(row, request, request.username)
      local help = part(row, "Help")
      part(help, "Label"):Get("Text").Content = text.Of(20002092)
      help:Get("Button").Clicked:Add(function() Give(request) end)
      row:SetActive(true)
      rows[#rows + 1] = row
    end
  end
  for i, row in ipairs(Help.own.value) do row:SetActive(i <= own) end
  Help.nobody.value:SetActive(#rows == 0)
end

-- To those who are seen here.
local function WriteToAll()
  local allies = {}
  for _, request in ipairs(player.help.helpList) do allies[#allies + 1] = request.basic.uid end
  UI_Manager.Instance:LoadUISystem("UI_SYSTEM_SINGLE_CHAT", nil, nil, nil, {pageType = "sendMultiMail", idList = allies})
end

function Help.OnCreate()
  Help.write.value:Get("Button").Clicked:Add(WriteToAll)
  window(Help, "UI_SYSTEM_LEAGUE_HELP")
  rows = {}
  player.Changed:Add(Show)
  Show()
end

function Help.OnClose()
  player.Changed:Remove(Show)
end

return Help
