-- A player chooses his name before he first leaves for the world.
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")
local world = require("ui/world")

local Rename = {mask = {}, close = {}, name = {}, confirm = {}}

local ID = "UI_SYSTEM_CHANGENAME"

local function OnAnswer(answer)
  if answer:GetUint32("status") ~= 1 then return UI_TipManager.Instance:RegisterTipTask(text.Of(20002011)) end
  UI_Manager.Instance:UnLoadUISystem(ID)
  world.Show()
end

function Rename.OnCreate()
  window(Rename, ID)
  Rename.name.value.Content = player.basic.charname
  Rename.confirm.value:Get("Button").Clicked:Add(function()
    NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("changename", OnAnswer,
      {NW_Param_String.New("name", Rename.name.value.Content)})
  end)
end

return Rename
