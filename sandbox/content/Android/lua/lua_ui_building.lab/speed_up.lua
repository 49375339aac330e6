-- Ways to end a building's job early: gems, items, or calling it off. The data is the building's id.
local ask = require("ui/ask")
local city = require("ui/building/city")
local part = require("ui/part")
local text = require("ui/text")
local window = require("ui/window")

local SpeedUp = {mask = {}, close = {}, gems = {}, items = {}, cancel = {}}

local ID, GEM = "UI_SYSTEM_BUILDING_SPEEDUP", "1 100 0 1"
local ITEMS = {5210001, 5210002}
local ActionType = Protocol.ActionType

-- Allies may shorten it.
local function Left(job)
  return tonumber(job.starttime) + tonumber(job.remaintime) - tonumber(UT_TimeManager.Instance:GetServerTime())
end

function SpeedUp.OnCreate(_, data)
  window(SpeedUp, ID)
  local job = city.JobIn(data[1])
  if not job or Left(job) <= 0 then return UI_Manager.Instance:UnLoadUISystem(ID) end -- it has just ended
  local id = job.actionid + 0ULL
  local function Order(action, ...)
    UI_Manager.Instance:UnLoadUISystem(ID)
    city.Scene():RequestStartActionOnBuildingSlot(data[1], action, ask.OnAnswer, {id, ...})
  end
  local function Bind(button, press) button:Get("Button").Clicked:Add(press) end
  SpeedUp.gems.value:SetData(id)
  part(SpeedUp.gems.value.Owner, "Name"):Get("Text").Content = text.Of(20003062)
  local time = part(SpeedUp.gems.value.Owner, "Description"):Get("Text")
  function SpeedUp.Follow()
    local present = city.JobIn(data[1])
    local left = present and present.actionid == job.actionid and Left(present) or 0
    if left <= 0 then return UI_Manager.Instance:UnLoadUISystem(ID) end
    time.Content = text.Of(20003063, UI_Helper.GetTimeString(left))
  end
  SpeedUp.Follow()
  Frame.Step:Add(SpeedUp.Follow)
  local finish = part(SpeedUp.gems.value.Owner, "Finish")
  Bind(finish, function()
    local lack = city.Lack(GEM, tonumber(part(finish, "Cost"):Get("Text").Content))
    if lack then return city.Tell(lack) end
    Order(ActionType.AT_MISC_SPEEDUP_CASH)
  end)
  for i, entry in ipairs(SpeedUp.items.value) do
    entry:SetData(city.Row("ItemList", ITEMS[i]))
    Bind(part(entry.Owner, "Use"), function() Order(ActionType.AT_MISC_SPEEDUP_ITEM, ITEMS[i], 1) end)
  end
  local function Cancel()
    if not UI_Manager.Instance:GetUISystem(ID) then return end -- it has ended meanwhile
    local isTraining = job.actiontype == ActionType.AT_PRODUCTION_UNIT
    Order(isTraining and ActionType.AT_MISC_PRODUCTION_UNIT_CANCEL or ActionType.AT_MISC_BUILD_CANCEL)
  end
  Bind(SpeedUp.cancel.value, function() UI_TipManager.Instance:ShowCommonTips(text.Of(20003082), Cancel, nil, {}) end)
end

function SpeedUp.OnClose()
  if SpeedUp.Follow then Frame.Step:Remove(SpeedUp.Follow) end
end

return SpeedUp
