-- The settings, and the player's name.
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")

local Setting = {
  title = {}, mask = {}, close = {}, musicLabel = {}, music = {}, soundsLabel = {}, sounds = {},
  nameLabel = {}, name = {}, rename = {}, version = {},
}

local function Switch(toggle, isMusic)
  toggle:SetIsOn(LC_Helper.ReadAudioFromLocal(isMusic) == 0)
  toggle.Changed:Add(function(on) LC_Helper.SaveAudioToLocal(isMusic, on) end)
end

local function Rename()
  local function OnAnswer(answer)
    local done = answer:GetUint32("status") == 1
    UI_TipManager.Instance:RegisterTipTask(text.Of(done and 20002010 or 20002011))
  end
  NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("changename", OnAnswer,
    {NW_Param_String.New("name", Setting.name.value.Content)})
end

function Setting.OnCreate()
  window(Setting, "UI_SYSTEM_SETTING", text.Of(20002003))
  Setting.musicLabel.value.Content = text.Of(20002006)
  Setting.soundsLabel.value.Content = text.Of(20002007)
  Setting.nameLabel.value.Content = text.Of(20002008)
  Setting.name.value.Content = player.basic.charname
  Setting.version.value.Content = text.Of(20002012, UT_SystemInformation.Instance.pro_ClientVersion)
  text.Label(Setting.rename.value, 20002009)
  Setting.rename.value:Get("Button").Clicked:Add(Rename)
  Switch(Setting.music.value, true)
  Switch(Setting.sounds.value, false)
end

return Setting
