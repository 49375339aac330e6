-- The alliances, for a player who is in none. Those that take new members at once have a button.
local city = require("ui/building/city")
local part = require("ui/part")
local pb = require("messages")
local text = require("ui/text")
local window = require("ui/window")

local SCREEN = "UI_SYSTEM_LEAGUE_LIST"
local List = {mask = {}, close = {}, rows = {}}

local function Join(alliance)
  city.Ask("joinleague", {leagueid = tonumber(alliance.leagueID)}, function()
    city.Tell(text.Of(20018033, alliance.name))
    UI_Manager.Instance:UnLoadUISystem(SCREEN)
  end)
end

local function Show(answer)
  if IsNil(List.rows.value[1]) or not answer:HaveKey("league_simple_info_list") then return end
  local alliances = pb.decode("Protocol.ST_League_Simple_Info_List", answer:GetBytes("league_simple_info_list"))
  for i, alliance in ipairs(alliances.simpleInfoList) do
    local row = List.rows.value[i]
    row:SetActive(true)
    part(row, "Name"):Get("Text").Content = "[" .. alliance.shortName .. "] " .. alliance.name
    part(row, "About"):Get("Text").Content = text.Of(20018031, alliance.ownerName, alliance.memberCount)
    part(row, "Join"):SetActive(not alliance.needReview)
    part(row, "Join"):Get("Button").Clicked:Add(function() Join(alliance) end)
  end
end

function List.OnCreate()
  window(List, SCREEN)
  NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("getLeagueSimpleInfoList", Show, {})
end

return List
