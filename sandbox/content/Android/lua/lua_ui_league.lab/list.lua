-- The alliances, for a player who is in none. Those that take new members at once have a button.
local ask = require("ui/ask")
local city = require("ui/building/city")
local part = require("ui/part")
local pb = require("messages")
local text = require("ui/text")
local window = require("ui/window")

local SCREEN = "UI_SYSTEM_LEAGUE_LIST"
local List = {mask = {}, close = {}, rows = {}}

local function Join(button, alliance)
  ask.From(button, "joinleague", {leagueid = alliance.leagueID}, function()
    city.Tell(text.Of(20018033, alliance.name))
    UI_Manager.Instance:UnLoadUISystem(SCREEN)
  end)
end

local function Show(bytes)
  local alliances = pb.decode("Protocol.ST_League_Simple_Info_List", bytes)
  for i, alliance in ipairs(alliances.simpleInfoList) do
    local row = List.rows.value[i]
    row:SetActive(true)
    part(row, "Name"):Get("Text").Content = "[" .. alliance.shortName .. "] " .. alliance.name
    part(row, "About"):Get("Text").Content = text.Of(20018031, alliance.ownerName, alliance.memberCount)
    local join = part(row, "Join")
    join:SetActive(not alliance.needReview)
    join:Get("Button").Clicked:Add(function() Join(join, alliance) end)
  end
end

function List.OnCreate()
  window(List, SCREEN)
  ask.Value(List.rows.value[1], "getLeagueSimpleInfoList", {}, "league_simple_info_list", Show)
end

return List
