-- Small windows share one layout: a picture, some words, and perhaps a button.
local ask = require("ui/ask")
local city = require("ui/building/city")
local orders = require("ui/building/orders")
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")

local Note = {mask = {}, close = {}, title = {}, icon = {}, words = {}, go = {}, goLabel = {}}

local FORGE, EQUIPMENT_FACTORY, STATUE, WAITING = 1260000, 1290000, 7100001, 2

local function IconOf(type) return city.Row("BuildingConfig", type).IconName end
local function ShowGift(answer) city.ShowGift(answer, true) end

-- By the screen's id: what it shows for the data that it was opened with. Without a note it closes. With a time,
-- `ends`, it counts down to that, and closes then.
local notes = {}

for id, note in pairs(require("ui/world_notes")) do notes[id] = note end

function notes.UI_SYSTEM_WALFARE()
  return {title = 20003020, icon = "icon_cash_6", words = text.Of(20003054), button = 20002076,
    press = function() ask.Server("dailygift", {}, ShowGift) end}
end

function notes.UISYSTEM_SUPPLY_MAIN()
  return {title = 20003021, icon = IconOf(1270000), words = text.Of(20003022), button = 20002076,
    press = function() ask.Server("freesupply", {}, ShowGift) end}
end

-- The developers' console opens it; players come from the building.
function notes.UI_SYSTEM_EQUIP_FACTORY() orders.EquipFactory(city.Scene():GetBuildingBaseByType(EQUIPMENT_FACTORY)[1]) end
notes.UI_SYSTEM_EQUIP_BACKPACK = notes.UI_SYSTEM_EQUIP_FACTORY

-- Of the three, the player has the first two.
function notes.UI_SYSTEM_CITY_SKIN()
  local worn = player.skin.currentSkinId
  local other = 3 - worn
  return {title = 20017011, icon = IconOf(city.MAIN_BASE),
    words = text.Of(20017016, text.Of(city.Row("MainCitySkin", worn).SkinName)),
    button = city.Row("MainCitySkin", other).SkinName, press = function() ask.Server("changeskin", {id = other}) end}
end

function notes.UI_SYSTEM_GIFT_PACKAGE()
  return {title = 20003060, icon = "icon_cash_6", words = text.Of(20003061)}
end

function notes.UI_SYSTEM_VIP_POPUP()
  local row = city.Row("VIP", player.vip.vipID)
  return {title = row.VIPName, icon = "icon_cash_6", words = text.Of(20003059, row.FreeTime)}
end

function notes.UI_SYSTEM_LEAGUE_CAPITALCITY_FIX()
  return {title = 20003052, icon = IconOf(1080000), words = text.Of(20003053), button = 20003052,
    press = function() ask.Server("repaircity", {}) end}
end

-- The data is the building's id; a statue has none.
function notes.UI_SYSTEM_BUILDING_INFO(data)
  local building = city.Building(data[1])
  if not building then return {title = 20003007, icon = "icon_statue", words = text.Of(20003051)} end
  local row = city.Row("BuildingConfig", building.buildingtype)
  local price = city.Row("BuildingLevelUp", building.buildingtype + building.buildinglevel).AssetsRequire
  local more = price ~= "" and "\n\n" .. text.Of(20003044, city.PriceText(price)) or ""
  return {title = row.Name, icon = row.IconName, words = text.Of(row.Descript) .. more}
end

function notes.UI_SYSTEM_ACTIVE_TIP(data)
  local row = city.Row("BuildingConfig", city.Building(data[1]).buildingtype)
  return {title = row.Name, icon = row.IconName, words = text.Of(row.Descript) .. "\n\n" .. text.Of(20003055),
    button = 20003004, press = function() ask.Server("handleDiamondMine", {buildingid = data[1]}) end}
end

-- The data is the event's row and its id.
function notes.UI_SYSTEM_CITY_EVENT_PANEL(data)
  local row = city.Row("Initialization", data[1])
  local note = {title = row.EventName, icon = row.EventIcon, words = text.Of(row.Desc) .. "\n\n"}
  for _, list in ipairs({player.events.staticEventList, player.events.randomEventList}) do
    for _, event in ipairs(list) do
      if event.id == data[2] and event.eventExecuteStartTime ~= 0 then
        note.ends = tonumber(event.eventExecuteStartTime + event.eventExecuteTotalTime)
        return note
      end
    end
  end
  note.words, note.button = note.words .. text.Of(20003045, city.PriceText(row.EXCUTE_COST)), 20003046
  function note.press()
    local lack = city.Lack(row.EXCUTE_COST)
    if lack then return city.Tell(lack) end
    ask.Server("maincityevent", {ctrl_type = 1, event_id = data[2]})
  end
  return note
end

function notes.UI_SYSTEM_STATUE()
  local price, words = orders.ServicePrice(), {text.Of(20003051), orders.StatueEffect(STATUE)}
  local note = {title = 20003007, icon = "icon_statue", button = 20003049}
  note.words = table.concat(words, "\n") .. "\n\n" .. text.Of(20003045, city.PriceText(price))
  function note.press()
    local forge = city.Scene():GetBuildingBaseByType(FORGE)[1]
    local obstacle = city.JobIn(forge.BuildingID) and text.Of(20003080) or city.Lack(price)
    if obstacle then return city.Tell(obstacle) end
    local action = Protocol.ActionType.AT_PRODUCTION_STATUE
    ask.Server("actionstart", {actiontype = action, buildingid = forge.BuildingID, id = STATUE})
  end
  for _, statue in ipairs(player.statues.statueList) do
    if statue.statueStatus == WAITING then
      note.words = table.concat(words, "\n")
      note.button, note.press = 20003050, function() city.Scene():PlaceNewStatue() end
    end
  end
  return note
end

function Note.SetUIType(id) Note.id = id end

function Note.OnCreate(_, data)
  window(Note, Note.id)
  local note = notes[Note.id](data)
  Note.onClose = note and note.close
  if not note then return UI_Manager.Instance:UnLoadUISystem(Note.id) end
  function Note.ShowTime()
    local left = note.ends - tonumber(UT_TimeManager.Instance:GetServerTime())
    if left <= 0 then return UI_Manager.Instance:UnLoadUISystem(Note.id) end
    Note.words.value.Content = note.words .. text.Of(20003047, UI_Helper.GetTimeString(left))
  end
  Note.title.value.Content = text.Of(note.title)
  Note.icon.value.Sprite = city.Icon(note.icon)
  Note.words.value.Content = note.words
  if note.ends then
    Frame.Step:Add(Note.ShowTime)
    Note.ShowTime()
  end
  Note.goLabel.value.Content = text.Of(note.button or 20003058)
  Note.go.value:Get("Button").Clicked:Add(function()
    UI_Manager.Instance:UnLoadUISystem(Note.id)
    if note.press then note.press() end
  end)
end

function Note.OnClose()
  Frame.Step:Remove(Note.ShowTime)
  if Note.onClose then Note.onClose() end
end

return Note
