#pragma once

#include "engine/codecs/Text.h"
#include "engine/ui/text/Text.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

// How many units stand in a square of troops on the world map.
class UI_UnitNum : public engine::Behaviour {
 public:
  void SetUnitNum(int32_t num) { m_kNum->SetContent(engine::ToText(num)); }
  void SetUnitNum(int32_t num, const engine::Color& color) {
    SetUnitNum(num);
    m_kNum->SetColor(color);
  }

  engine::Ref<UI_Utility_FollowTransform> m_kFollow;

 private:
  friend void Describe(engine::Class<UI_UnitNum>& type);

  engine::Ref<engine::Text> m_kNum;
};
