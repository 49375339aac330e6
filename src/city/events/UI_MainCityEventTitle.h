#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class RectTransform;
class Text;
class TextureImage;
}  // namespace engine
class LC_MainCityEventObject;
class UI_Utility_FollowTransform;

// Floats over an event of the city: its message, its buttons and its count-down.
class UI_MainCityEventTitle : public engine::Behaviour {
 public:
  void SetMessage(int32_t languageID);
  void SetTime(float time, float percent);
  void SetBtnState(int32_t eventStatue, int32_t eventType, bool showRes, bool isResourceAfford,
                   bool isSelected);

  engine::Ref<UI_Utility_FollowTransform> TopUIFollower, BottomUIFollower;
  engine::Ref<engine::RectTransform> m_kMainNode;
  engine::Ref<engine::TextureImage> RewardItemIcon, ResourceIcon;
  engine::Ref<engine::Text> ResourceNum;
  engine::Ref<LC_MainCityEventObject> EventObject;
};
