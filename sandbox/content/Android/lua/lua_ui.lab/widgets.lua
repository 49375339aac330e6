-- Widgets to be tried and copied from. The developers' console opens them: ui UI_SYSTEM_WIDGETS
local part = require("ui/part")
local window = require("ui/window")

local Widgets = {
  mask = {}, close = {}, chooser = {}, entry = {}, switch = {}, told = {}, banner = {}, pager = {}, row = {},
}
local page = 0
local rows = {} -- those in view, by their pages

local function Tell(_, event, data)
  local words = {}
  for key, value in pairs(data) do words[#words + 1] = key .. " " .. tostring(value) end
  table.sort(words)
  Widgets.told.value.Content = event:match("^[^_]+") .. ": " .. table.concat(words, ", ")
end

local function ShowRow(row, index)
  rows[index] = row
  part(row, "Label"):Get("Text").Content = tostring(index + 1)
  row:Get("UI_Utility_SelectedState"):SetSelectedState(index == page)
end

function Widgets.OnPage(index)
  Tell(nil, "ScrollController", {page = index + 1})
end

function Widgets.OnScrollerChange(index)
  page = index
  for each, row in pairs(rows) do
    if not IsNil(row) then ShowRow(row, each) end
  end
end

function Widgets.OnCreate(root)
  window(Widgets, "UI_SYSTEM_WIDGETS")
  local component = root:Get("LC_LuaComponent")
  component:AddEventListener(Widgets.chooser.value.Owner, Tell)
  component:AddEventListener(Widgets.switch.value, Tell)
  Widgets.chooser.value:SetValueThresholdWithoutAction(200, 150, 0, 10, 20, true)
  Widgets.entry.value:Init(5, 99, 1, 5)
  Widgets.banner.value:InitPoints("OnPage", 0)
  local list = Widgets.pager.value:Get("RowList")
  list:SetCreator(function() return SceneObject.Copy(Widgets.row.value, list.Content) end)
  list.Bound:Add(ShowRow)
  list.Count = 5
  list:Refresh()
end

return Widgets
