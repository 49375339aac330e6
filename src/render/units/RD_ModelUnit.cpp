#include "render/units/RD_ModelUnit.h"

#include "app/log/GS_GameLog.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

void RD_ModelUnit::_readArguments(const engine::Value::List& args) {
  m_eFirstAnimation = AnimationName::IDLE_1;
  m_LuaCallback = nullptr;
  m_CallBack = nullptr;
  if (args.empty()) return;
  if (!args[0].IsNone()) m_eFirstAnimation = engine::FromValue<AnimationName>(args[0]);
  if (args.size() > 1) m_LuaCallback = engine::FromValue<engine::Callback<void()>>(args[1]);
  if (args.size() > 2) m_CallBack = engine::FromValue<OnReady>(args[2]);
}

void RD_ModelUnit::LoadDetailModel(int32_t iID, int32_t iLayer) {
  RD_ModelBase::LoadDetailModel(iID, iLayer);
  if (const auto* row = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(iID))
    return _load(std::string(row->ResName));
  engine::Log::Error(engine::Concat("Can't find unit data in csv,unit id=", iID));
}

void RD_ModelUnit::_onModelReady() {
  PlayAnimation(m_eFirstAnimation, false, false);
  // Copies, since a callback may load another model.
  const engine::Ref<engine::SceneObject> model = m_kDetailModel;
  const auto [script, compiled] = std::pair(m_LuaCallback, m_CallBack);
  script();
  compiled(model);
}

void RD_ModelUnit::DestroyModel() {
  if (!m_ResName.empty()) GS_GameLog::Log("Unload Arms AssetBundle = " + m_ResName);
  RD_ModelBase::DestroyModel();
}

void Describe(engine::Class<RD_ModelUnit>& type) {
  type.Base<RD_ModelBase>();
}
