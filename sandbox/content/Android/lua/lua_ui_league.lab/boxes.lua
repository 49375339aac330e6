-- The player's boxes, and those that he has helped with: each with the one thing that can be done next.
local city = require("ui/building/city")
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")

local Boxes = {mask = {}, close = {}, rows = {}}

local presses = {} -- by row

-- What the row says, its button's text, and what that does.
local function StateOf(box, isOwn)
  local manager = LC_LeagueBoxManager.Instance
  local left = tonumber(box.endTime) - tonumber(UT_TimeManager.Instance:GetServerTime())
  local function Claim(go) lua_league_box.GetReward(box.uid, box.id, box.typeId, go) end
  if not isOwn then return text.Of(20018017), 20018013, Claim end
  if box.endTime == 0 then
    local function Price() return tonumber(manager:GetOpenBoxCost(box.id)) end
    local function Open() manager:ActiveLeagueBox(box.id) end
    local price = Price()
    if price == 0 then return text.Of(20018014), 20018011, Open end
    -- It has said "Free" until the player opened another one, so he is asked.
    return text.Of(20018015, price), 20018011, function()
      city.Order {{title = text.Of(20018010), icon = "icon_box_metal", words = text.Of(20018022), price = "1 100 0 " .. price,
        go = 20018011, start = Open, isOutdated = function() return Price() ~= price end}}
    end
  end
  local time = UI_Helper.GetTimeString(math.max(left, 0))
  if not box.isSendMsg then return text.Of(20018021), 20018012, function() manager:SeekHelp(box.id) end end
  if left > 0 then return time end
  return text.Of(20018016), 20018013, Claim
end

local function Show()
  local own, helped = player.boxes.ownerBoxes, player.boxes.helpedBoxes
  for i, row in ipairs(Boxes.rows.value) do
    local box = own[i] or helped[i - #own]
    row:SetActive(box ~= nil)
    if box then
      local state, button, press = StateOf(box, i <= #own)
      part(row, "State"):Get("Text").Content = state
      part(row, "Go"):SetActive(button ~= nil)
      if button then
        part(row, "Go/Label"):Get("Text").Content = text.Of(button)
        TapMeaning.Set(part(row, "Go"), state .. " " .. box.id .. " of " .. box.uid) -- with the price
      end
      presses[i] = press
    end
  end
end

function Boxes.OnCreate()
  window(Boxes, "UI_SYSTEM_LEAGUE_TREASURE_BOX")
  for i, row in ipairs(Boxes.rows.value) do
    local go = part(row, "Go")
    go:Get("Button").Clicked:Add(function() presses[i](go) end)
  end
  Show()
  Frame.Step:Add(Show)
end

function Boxes.OnClose()
  Frame.Step:Remove(Show)
end

return Boxes
