-- The troops: a panel for each level of a kind, and the teams that were put together.
local player = require("player")
local window = require("ui/window")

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

local function Show()
  local levels = Levels()
  for level, panel in ipairs(panels) do
    panel:SetActive(levels[level] ~= nil)
    if levels[level] then
      local info = panel:Get("UI_Component_UnitInfo")
      info:SetData(level, kind)
      panel:GetTransform().SizeDelta = Vector2(1080, info.Height)
    end
  end
  Units.panels.value.Owner:Get("VerticalGroup"):LayoutNow() -- the column doesn't notice that a panel has another height
  Units.empty.value:SetActive(next(levels) == nil)
end

local function ShowTeams()
  for _, team in ipairs(Units.teams.value) do team:SetTeamConfigButton() end
end

function Units.OnCreate()
  window(Units, "UI_SYSTEM_UNITS")
  kind, panels = kinds[1], {}
  for level = 1, 3 do
    panels[level] = UI_Manager.Instance:LoadUIComponent("UI_COMPONENT_UNIT_INFO")
    panels[level]:GetTransform():SetParent(Units.panels.value, false)
  end
  for i, tab in ipairs(Units.tabs.value) do
    tab.Changed:Add(function(on)
      if on then kind = kinds[i]; Show() end
    end)
  end
  player.Changed:Add(Show)
  GameMain.Instance.m_kAS_TeamConfig:AddNotify(ShowTeams)
  Show()
  ShowTeams()
end

function Units.OnClose()
  player.Changed:Remove(Show)
  GameMain.Instance.m_kAS_TeamConfig:RemoveNotify(ShowTeams)
  for _, panel in ipairs(panels) do UI_Manager.Instance:UnLoadUIComponent(panel) end
end

return Units
