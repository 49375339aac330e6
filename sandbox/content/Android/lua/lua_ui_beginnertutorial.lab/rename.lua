-- A player chooses his name before he first leaves for the world.
local ask = require("ui/ask")
local player = require("player")
local window = require("ui/window")
local world = require("ui/world")

local Rename = {mask = {}, close = {}, name = {}, confirm = {}}

local ID, NOT_POSSIBLE = "UI_SYSTEM_CHANGENAME", 20002011

local function OnDone(_, isOpen)
  if not isOpen then return end
  UI_Manager.Instance:UnLoadUISystem(ID)
  if not UI_Manager.Instance:IsMainUIInTop() then return end -- in a chat he taps the place again
  local place = LC_SceneManager.Instance.m_iDefaultTileID -- that he has tapped on the map, or 0
  world.Show(place > 0 and place or nil)
end

function Rename.OnCreate()
  window({close = Rename.close}, ID) -- a tap beside is often one too many for the talk before
  Rename.name.value.Content = player.basic.charname
  Rename.name.value:Select(0, #player.basic.charname) -- the first letter that he types takes its place
  Rename.confirm.value:Get("Button").Clicked:Add(function()
    ask.From(Rename.confirm.value, "changename", {name = Rename.name.value.Content}, OnDone, NOT_POSSIBLE)
  end)
end

return Rename
