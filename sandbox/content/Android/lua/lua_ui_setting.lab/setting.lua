-- The settings: what is heard, the language, help with troubles, and a door for developers.
local text = require("ui/text")
local window = require("ui/window")

local Setting = {
  mask = {}, close = {}, music = {}, sounds = {}, language = {}, send = {}, version = {}, console = {},
}

local function Switch(switch, isMusic)
  switch:SetSwitchState(LC_Helper.ReadAudioFromLocal(isMusic) == 0)
  switch.OnSwitch = function(on)
    LC_Helper.SaveAudioToLocal(isMusic, on)
    local audio = AD_AudioManager.Instance
    if isMusic then audio:SetBGMMute(not on) else audio:SetSFXMute(not on) end
  end
end

local function ChangeLanguage()
  local languages = UT_Helper.LanguageType
  local other = GameMain.Instance.m_LanguageId == languages.zh and languages.en or languages.zh
  UI_TipManager.Instance:ShowCommonTips(text.Of(20002056), function()
    ApplicationManager.Instance:ChangeLanguageAndLoad(other)
  end, nil, {})
end

function Setting.OnCreate()
  window(Setting, "UI_SYSTEM_SETTING")
  Switch(Setting.music.value, true)
  Switch(Setting.sounds.value, false)
  Setting.language.value:Get("Button").Clicked:Add(ChangeLanguage)
  Setting.send.value:Get("Button").Clicked:Add(function() UT_ReportManagerImpl.Instance:UpLoadClientLog() end)
  Setting.version.value.Content = text.Of(20002012, UT_SystemInformation.Instance.pro_ClientVersion)
  Setting.console.value:Get("Button").Clicked:Add(function()
    UI_Manager.Instance:LoadUISystem("UI_SYSTEM_DEBUG_CONSOLE")
    UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_SETTING")
  end)
end

return Setting
