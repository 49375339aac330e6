#include "render/units/RD_ModelHero.h"

#include "app/GameMain.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/log/GS_GameLog.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

using engine::Concat;

static bool IsLowQuality() {
  return UT_PerformanceSettings::Instance()->CurrentQuality() == UT_Helper::LOW_QUALITY;
}

void RD_ModelHero::_readArguments(const engine::Value::List& args) {
  m_iHeroQuailty = 0;
  m_LuaCallBack = m_CallBack = nullptr;
  m_bIsCommanderModel = false;
  if (args.empty()) return;
  const auto written = args[0].IsText() ? engine::ReadNumber<int32_t>(args[0].Text()) : std::nullopt;
  m_iHeroQuailty = written ? *written : engine::FromValue<int32_t>(args[0]);
  if (args.size() > 1) m_LuaCallBack = engine::FromValue<OnReady>(args[1]);
  if (args.size() > 2) m_CallBack = engine::FromValue<OnReady>(args[2]);
  if (args.size() > 3) m_bIsCommanderModel = args[3].Flag();
}

void RD_ModelHero::LoadDetailModel(int32_t iID, int32_t iLayer) {
  RD_ModelBase::LoadDetailModel(iID, iLayer);
  const auto show = [this](const auto& row, std::string_view resName) {
    GameMain::Instance()->SetModelLight(IsLowQuality() ? row.LightConfig_L : row.LightConfig_H);
    _load(std::string(resName));
  };
  if (m_bIsCommanderModel) {
    if (const auto* row = LC_DBManager::Instance()->m_kCSVCommanderModel->GetEntryPtr(iID))
      return show(*row, row->ModelResource);
    engine::Log::Error(Concat("Can't find commaner model data in csv, commanderId = ", iID));
  } else {
    if (const auto* row = LC_DBHelper::Instance()->GetHeroEntry(iID)) return show(*row, row->HeroResName);
    engine::Log::Error(
        Concat("Can't find hero data in csv,heroid = ", iID, "|HeroQuality = ", m_iHeroQuailty));
  }
}

std::string RD_ModelHero::_templateName() const {
  return m_ResName + (m_bIsBattleModel ? "_L" : IsLowQuality() ? "_Low" : "");
}

void RD_ModelHero::_onModelReady() {
  // Copies, since a callback may load another model.
  const engine::Ref<engine::SceneObject> model = m_kDetailModel;
  for (const OnReady& callback : {m_LuaCallBack, m_CallBack}) callback(model);
}

void RD_ModelHero::DestroyModel() {
  if (!m_ResName.empty()) GS_GameLog::Log("Unload Hero AssetBundle = " + m_ResName);
  RD_ModelBase::DestroyModel();
}

void Describe(engine::Class<RD_ModelHero>& type) {
  type.Base<RD_ModelBase>();
}
