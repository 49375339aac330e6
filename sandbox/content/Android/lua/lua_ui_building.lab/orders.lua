-- What can be ordered in a building, for ui/building/order.lua.
local ask = require("ui/ask")
local city = require("ui/building/city")
local player = require("player")
local text = require("ui/text")
local world = require("ui/world")

local orders = {}

local ActionType = Protocol.ActionType
local TURRET, EQUIPMENT = 3201001, 5400001
local SERVICE_PRICE, POWER_OF_LEVEL = 301, 302 -- rows of GameConfig
local UNITS = {[1020000] = 3102001, [1030000] = 3103001, [1040000] = 3104001, [1050000] = 3101001} -- the first ones
local UNIT_LEVELS = 3
local TECHNOLOGIES = {2110101, 2110201, 2120101} -- their first levels
local RECRUITS, MOST_RECRUITS = 20, 100

-- The tables say "AttackTank=200".
local function Effect(cell)
  local attribute, amount = cell:match("^(%a+%d*)=(%d+)$")
  return attribute and (LC_DBHelper.Instance:GetBuffName(attribute, {amount})) or ""
end

-- Of a job: another one in its building.
local function Obstacle(building)
  return function() return city.JobIn(building.BuildingID) and text.Of(20003080) end
end

-- Whether the player's buildings and his money are enough for it.
local function IsInReach(offer) return not (city.Need(offer.condition) or city.Lack(offer.price)) end

local function Starts(building, action, names)
  return function(count)
    local fields = {actiontype = action, buildingid = building.BuildingID}
    for name, value in pairs(names or {}) do fields[name] = value == "count" and count or value end
    ask.Server("actionstart", fields)
  end
end

-- ---- The next level

local function NewUnits(type, level)
  local names, first = {}, UNITS[type]
  for id = first or 1, first and first + UNIT_LEVELS - 1 or 0 do
    local row = city.Row("UnitConfig", id)
    if city.Goods(row.ProduceCondition)[1].Z == level then names[#names + 1] = text.Of(row.Name) end
  end
  return names
end

function orders.Upgrade(building)
  local id, type, level = building.BuildingID, building.BuildingTypeID, tonumber(building.BuildingLevel)
  local row, next = city.Row("BuildingLevelUp", type + level), city.Row("BuildingLevelUp", type + level + 1)
  local lines = {text.Of(20003071, city.Row("GameConfig", POWER_OF_LEVEL).ValueInt), Effect(next.Function)}
  local currency, capacity = next.Function:match("^1 (%d+) (%d+)")
  if currency then lines[2] = text.Of(20003072, text.Number(capacity), UI_Helper.GetCashName(tonumber(currency))) end
  if type == city.MAIN_BASE then lines[2] = text.Of(20003073, level + 1) end
  local yield = next.Function:match("buff=([%d.]+)$")
  if yield then lines[2] = text.Of(20003081, math.floor(yield * 100 + 0.5)) end
  for _, name in ipairs(NewUnits(type, level + 1)) do lines[#lines + 1] = text.Of(20003074, name) end
  city.Order {{
    title = text.Of(20002098, text.Of(building.pro_BuildingConfig.Name), level + 1), icon = building.pro_BuildingConfig.IconName,
    words = table.concat(lines, "\n"), price = row.AssetsRequire, go = 20003003, condition = row.LevelUpCondition,
    obstacle = function() return Obstacle(building)() or city.Obstacle(type, level) end,
    isOutdated = function() return tonumber((city.Building(id) or {}).buildinglevel) ~= level end,
    start = function()
      city.Scene():RequestStartActionOnBuildingSlot(id, ActionType.AT_BUILD_LEVELUP, ask.OnAnswer, {})
    end,
  }}
end

-- ---- Troops and traps

local function Affordable(price)
  local most = MOST_RECRUITS
  for _, good in ipairs(city.Goods(price)) do
    most = math.min(most, math.floor(tonumber(player.cash["cash" .. good.Y]) / good.W))
  end
  return math.max(most, 1)
end

local function Held(units, id)
  for _, unit in ipairs(units.units) do
    if unit.unitid == id then return unit.unitnum end
  end
  return 0
end

local function UnitOffer(building, action, id, held, words)
  local row = city.Row("UnitConfig", id)
  local most = Affordable(row.AssetsRequire)
  return {
    title = text.Of(row.Name), icon = row.IconName, words = text.Of(words, row.Power, text.Number(Held(held, id))),
    price = row.AssetsRequire, most = most, count = math.min(RECRUITS, most), go = 20003005,
    condition = row.ProduceCondition, obstacle = Obstacle(building),
    start = Starts(building, action, {unittype = id, unitnum = "count"}),
  }
end

-- Begins with the best that is in reach.
function orders.Train(building)
  local offers, first = {}, UNITS[building.BuildingTypeID]
  for id = first, first + UNIT_LEVELS - 1 do
    offers[#offers + 1] = UnitOffer(building, ActionType.AT_PRODUCTION_UNIT, id, player.units, 20003075)
    if IsInReach(offers[#offers]) then offers.first = #offers end
  end
  city.Order(offers)
end

function orders.Trap(building)
  local offer = UnitOffer(building, ActionType.AT_PRODUCTION_PITFALL, TURRET, player.traps, 20003076)
  offer.go = 20003001
  city.Order {offer}
end

local function PriceOfHealing()
  local costs = {}
  for _, unit in ipairs(player.wounded.units) do
    for _, good in ipairs(city.Goods(city.Row("UnitConfig", unit.unitid).AssetsTreatment, tonumber(unit.unitnum))) do
      costs[#costs + 1] = table.concat({good.X, good.Y, good.Z, good.W}, " ")
    end
  end
  return table.concat(costs, "|")
end

function orders.Heal(building)
  local function Wounded(most) return world.UnitsText(player.wounded.units, most) end
  local all = Wounded()
  city.Order {{
    title = text.Of(20003010), icon = building.pro_BuildingConfig.IconName, words = Wounded(5), price = PriceOfHealing(),
    go = 20003010, obstacle = Obstacle(building), start = Starts(building, ActionType.AT_PRODUCTION_CURE),
    isOutdated = function() return Wounded() ~= all end,
  }}
end

-- ---- Research and crafts

local function NextLevel(first)
  for _, known in ipairs(player.research.entryList) do
    if math.floor(known.rID / 100) == math.floor(first / 100) then return city.Row("TechnologyLevelUp", known.rID).NextLevelID end
  end
  return first
end

-- Begins with the first that is in reach.
function orders.Research(building)
  local offers = {}
  for _, first in ipairs(TECHNOLOGIES) do
    local id = NextLevel(first)
    local row = id ~= 0 and city.Row("TechnologyLevelUp", id)
    if row then
      offers[#offers + 1] = {
        title = text.Of(20002098, text.Of(row.Name), row.TechnologyLevel), icon = building.pro_BuildingConfig.IconName,
        words = Effect(row.Function), price = row.AssetsRequire, go = 20003017,
        condition = row.LevelUpCondition, obstacle = Obstacle(building),
        start = Starts(building, ActionType.AT_RESEARCH_START, {id = id}),
        isOutdated = function() return NextLevel(first) ~= id end,
      }
      if not offers.first and IsInReach(offers[#offers]) then offers.first = #offers end
    end
  end
  if #offers == 0 then return city.Tell(text.Of(20003077)) end
  city.Order(offers)
end

function orders.ServicePrice() return city.Row("GameConfig", SERVICE_PRICE).ValueString end

function orders.EquipFactory(building)
  local row = city.Row("Equipment", EQUIPMENT)
  city.Order {{
    title = text.Of(row.Name), icon = row.Icon, words = Effect(row.FuncEffect), price = orders.ServicePrice(), go = 20003083,
    obstacle = Obstacle(building), start = Starts(building, ActionType.AT_EQUIP_FACTORY_MAKE, {id = EQUIPMENT}),
  }}
end

function orders.StatueEffect(id)
  local row = city.Row("Statue", id)
  return Effect(row.EffectType .. "=" .. row.ParameterRange)
end

return orders
