-- The most powerful commanders. The list is long, so places are asked for by the hundred when they come into view.
local ask = require("ui/ask")
local pb = require("messages")
local part = require("ui/part")
local text = require("ui/text")
local window = require("ui/window")

local Ranking = {mask = {}, close = {}, list = {}, own = {}, mine = {}}
local portion = 100
local places, asked, ownPlace

local function Ask(from)
  if asked[from] then return end
  asked[from] = true
  ask.Value(Ranking.list.value, "powerranking", {from = from, count = portion}, "powerranking", function(bytes)
    local ranking = pb.decode("Protocol.ST_PowerRankingList", bytes)
    for i, place in ipairs(ranking.rankingList) do places[from + i] = place end
    ownPlace = ranking.myRank
    Ranking.mine.value.Content = text.Number(ranking.myRank)
    Ranking.list.value.Count = ranking.maxRankingListSize
    Ranking.list.value:Refresh()
  end)
end

local function ShowRow(row, index)
  local place = places[index + 1]
  if not place then Ask(index - index % portion) end
  part(row, "Crown"):SetActive(index == 0)
  part(row, "Place"):Get("Text").Content = index == 0 and "" or text.Number(index + 1)
  part(row, "Name"):Get("Text").Content = place and place.userName or "…"
  part(row, "Power"):Get("Text").Content = place and text.Number(place.powerValue) or ""
end

function Ranking.OnCreate()
  window(Ranking, "UI_SYSTEM_RANKING")
  places, asked, ownPlace = {}, {}, 1
  Ranking.own.value:Get("Button").Clicked:Add(function() Ranking.list.value:RefreshFrom(math.max(ownPlace - 3, 0)) end)
  Ranking.list.value.Bound:Add(ShowRow)
  Ask(0)
end

function Ranking.OnClose()
  Ranking.list.value:Clear()
end

return Ranking
