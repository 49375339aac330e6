#include "battle/replay/clock/BattleDebug.h"

#include "battle/replay/front/LC_ECSBattleManager.h"
#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"

void BattleDebug::OnEnabled() {
  const auto lines = LC_ECSBattleManager::Instance()->GetLastBattleDataDebug();
  if (!lines || std::exchange(HasInitData, true)) return;
  const std::string rule = "\n" + std::string(62, '*');
  float height = 0;
  for (const std::string& line : *lines) {
    engine::SceneObject& row = engine::SceneObject::Copy(*OriginT, ScrollP);
    row.SetActive(true);
    row.GetTransform().SetLocalPosition({});
    row.GetTransform().SetLocalScale(engine::Vector3::One());
    engine::Text& text = *row.Get<engine::Text>();
    text.SetContent(line + rule);
    height += text.PreferredHeight();
  }
  ScrollP->SetSizeDelta({0, height});
}

void Describe(engine::Class<BattleDebug>& type) {
  type.Base<engine::Behaviour>().Field<&BattleDebug::OriginT>().Field<&BattleDebug::ScrollP>();
}
