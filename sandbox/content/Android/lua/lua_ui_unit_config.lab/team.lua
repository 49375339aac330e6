-- Puts a team together: how many units of each sort belong to it.
local ask = require("ui/ask")
local pb = require("messages")
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")

local Team = {title = {}, mask = {}, close = {}, rows = {}, row = {}, save = {}}
local id, choices

-- What belongs to the team already. A new one begins with all who are at home.
local function Members()
  for _, team in ipairs(player.teams.confList) do
    if tonumber(team.confid) == id then return team.unitList.units end
  end
  return player.units.units
end

-- How many of a sort do.
local function Chosen(unit)
  for _, each in ipairs(Members()) do
    if each.unitid == unit.unitid then return tonumber(each.unitnum) end
  end
  return 0
end

local function AddRow(unit)
  local config = LC_DBManager.Instance:GetEntryPtr("CF_UnitConfig", tonumber(unit.unitid))
  local row = SceneObject.Copy(Team.row.value, Team.rows.value)
  part(row, "Icon"):Get("Image").Sprite = UI_SpriteManager.Instance:LoadAtlasSprite("CommonAtlas", config.IconName)
  part(row, "Name"):Get("Text").Content = text.Of(config.Name)
  local choice = part(row, "Choice"):Get("UI_SelectionEntry")
  local chosen = Chosen(unit) -- some may be away
  choice:Init(chosen, math.max(tonumber(unit.unitnum), chosen), 0, 1)
  choices[unit.unitid] = choice
  row:SetActive(true)
end

-- Of each sort that is at home or belongs to the team, in the same order whoever is away.
local function AddRows()
  local units, isListed = {}, {}
  for _, list in ipairs({player.units.units, Members()}) do
    for _, unit in ipairs(list) do
      if not isListed[unit.unitid] then table.insert(units, unit) end
      isListed[unit.unitid] = true
    end
  end
  table.sort(units, function(one, other) return one.unitid < other.unitid end)
  for _, unit in ipairs(units) do AddRow(unit) end
end

local function Save()
  local team = {confid = id, confName = Team.title.value.Content, unitList = {units = {}}}
  for unit, choice in pairs(choices) do
    local count = tonumber(choice:GetInoutValue())
    if count > 0 then table.insert(team.unitList.units, {unitid = unit, unitnum = count}) end
  end
  table.sort(team.unitList.units, function(one, other) return one.unitid < other.unitid end)
  ask.From(Team.save.value, "saveteamconf", {NW_Param_LuaPB.New("conf", pb.encode("Protocol.ST_TeamConf_PB", team))}, function(_, isOpen)
    UI_TipManager.Instance:RegisterTipTask(text.Of(20002068))
    if isOpen then UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_UNIT_CONFIG_INFO") end
  end)
end

function Team.OnCreate()
  window(Team, "UI_SYSTEM_UNIT_CONFIG_INFO")
  id, choices = UI_GlobalParameters.GetGlobalParameter("UnitConfigTeamID"), {}
  Team.title.value.Content = text.Of(20002066, id)
  AddRows()
  Team.save.value:Get("Button").Clicked:Add(Save)
end

return Team
