#include "battle/classic/groups/GroupPanels.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/anim/UT_SimpleAnimation.h"
#include "ui/core/UI_SpriteManager.h"

using engine::Concat;
using enum UT_PrefabPoolManager::PrefabType;

void LC_BattleGroupInfo::InitInfo(const std::string& /*name*/, int64_t unitNum, int64_t totalUnitNum,
                                  const std::string& kIconName) {
  lTotalUnitNum = totalUnitNum;
  UpdateInfo(unitNum);
  Icon->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite("UI_Battle", kIconName + IconSuffix));
}

void LC_BattleGroupInfo::UpdateInfo(int64_t curUnitNum) {
  lTotalUnitNum = std::max(lTotalUnitNum, curUnitNum);
  Slider->SetValue(static_cast<float>(curUnitNum) / static_cast<float>(lTotalUnitNum));
  iCurrentUnitNum = curUnitNum;
}

void LC_BattleGroupInfoText::InitInfo(const std::string& name, int64_t unitNum, int64_t totalUnitNum,
                                      const std::string& /*kIconName*/) {
  Name->SetContent(name);
  UnitNum->SetContent(Concat(unitNum, "/", totalUnitNum));
  lTotalUnitNum = totalUnitNum;
  iCurrentUnitNum = unitNum;
}

void LC_BattleGroupInfoText::UpdateInfo(int64_t curUnitNum) {
  lTotalUnitNum = std::max(lTotalUnitNum, curUnitNum);
  ShowFloatText(curUnitNum - iCurrentUnitNum);
  UnitNum->SetContent(Concat(curUnitNum, "/", lTotalUnitNum));
  iCurrentUnitNum = curUnitNum;
}

void LC_BattleGroupInfoText::ShowFloatText(int64_t num) {
  if (num == 0) return;
  for (const engine::Transform* shown : FloatStart->Children())
    if (const auto number = shown->Get<LC_BattleGroupFloatText>(); number && number->Join(num)) return;
  const auto text = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(
      PT_UI, "UI_BattleGroupFloatText", FloatStart);
  if (!text) return;
  text->GetTransform().SetLocalPosition({});
  text->GetTransform().SetLocalRotation({});
  text->GetTransform().SetLocalScale(engine::Vector3::One());
  text->Get<LC_BattleGroupFloatText>()->Play(num);
}

void LC_BattleGroupFloatText::Play(int64_t num) {
  constexpr float gainDuration = 1.5f;
  if (!m_fLossDuration) m_fLossDuration = anim->m_fDuration;
  const bool isGain = num > 0;
  m_iNumber = num;
  number->SetColor(isGain ? addColor : damageColor);
  number->SetContent(Concat(isGain ? "+" : "", num));
  anim->m_fDuration = isGain ? gainDuration : *m_fLossDuration;
  anim->Play();
}

bool LC_BattleGroupFloatText::Join(int64_t num) {
  const bool isInTheWay = GetTransform().LocalPosition().y < Owner()->GetRect()->Size().y;
  if (!isInTheWay || (num > 0) != (m_iNumber > 0)) return false;
  m_iNumber += num;
  number->SetContent(Concat(num > 0 ? "+" : "", m_iNumber));
  return true;
}

void LC_BattleGroupFloatText::OnEnd() {
  UT_PrefabPoolManager::Instance()->Dealloc(PT_UI, Owner());
}

void Describe(engine::Class<LC_BattleGroupInfo>& type) {
  using T = LC_BattleGroupInfo;
  type.Base<engine::Component>().Field<&T::Slider>().Field<&T::Icon>().Field<&T::IconSuffix>();
}

void Describe(engine::Class<LC_BattleGroupInfoText>& type) {
  using T = LC_BattleGroupInfoText;
  type.Base<engine::Component>().Field<&T::Name>().Field<&T::UnitNum>().Field<&T::FloatStart>();
}

void Describe(engine::Class<LC_BattleGroupFloatText>& type) {
  using T = LC_BattleGroupFloatText;
  type.Base<engine::Component>()
      .Field<&T::addColor>()
      .Field<&T::damageColor>()
      .Field<&T::number>()
      .Field<&T::anim>()
      .Method<&T::OnEnd>();
}
