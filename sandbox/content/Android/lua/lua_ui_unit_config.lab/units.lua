-- The troops: a panel for each level of a kind, and the teams that were put together.
local player = require("player")

local Units = {close = {}, tabs = {}, panels = {}, empty = {}, teams = {}}
local kinds = {110, 120, 130, 140} -- in the order of the tabs
local kind, panels

local function Levels()
  local levels = {}
  for _, unit in ipairs(player.units.units) do
    local row = LC_DBManager.Instance:GetEntryPtr("CF_UnitConfig", tonumber(unit.unitid))
    if row and row.Type == kind then levels[row.UnitLevel] = true end
  end
  return levels
end

local function Clear()
  for _, panel in ipairs(panels) do UI_Manager.Instance:UnLoadUIComponent(panel) end
  panels = {}
end

local function Show()
  Clear()
  local levels = Levels()
  for level = 1, 3 do
    if levels[level] then
      local object = UI_Manager.Instance:LoadUIComponent("UI_COMPONENT_UNIT_INFO")
      object:GetTransform():SetParent(Units.panels.value, false)
      local panel = object:Get("UI_Component_UnitInfo")
      panel:SetData(level, kind)
      object:GetTransform().SizeDelta = Vector2(1080, panel.Height)
      panels[#panels + 1] = object
    end
  end
  Units.empty.value:SetActive(#panels == 0)
  for _, team in ipairs(Units.teams.value) do team:SetTeamConfigButton() end
end

function Units.OnCreate()
  Units.close.value:Get("Button").Clicked:Add(function() UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_UNITS") end)
  kind, panels = kinds[1], {}
  for i, tab in ipairs(Units.tabs.value) do
    tab.Changed:Add(function(on)
      if on then kind = kinds[i]; Show() end
    end)
  end
  player.Changed:Add(Show)
  Show()
end

function Units.OnClose()
  player.Changed:Remove(Show)
  Clear()
end

return Units
