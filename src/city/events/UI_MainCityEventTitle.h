#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
class TextureImage;
}  // namespace engine
class LC_MainCityEventObject;
class UI_Utility_FollowTransform;

// Floats over an event of the city: its message, its buttons and its count-down.
class UI_MainCityEventTitle : public engine::Behaviour {
 public:
  // 0 for none.
  void SetMessage(int32_t languageID);
  // The seconds that are left, and the fraction that is done.
  void SetTime(float time, float percent);
  // Shows the parts that belong to an EnumMainCityEventState.
  void SetBtnState(int32_t eventStatue, int32_t eventType, bool showRes, bool isResourceAfford,
                   bool isSelected);

  engine::Ref<UI_Utility_FollowTransform> TopUIFollower, BottomUIFollower;
  engine::Ref<engine::RectTransform> m_kMainNode;
  engine::Ref<engine::TextureImage> RewardItemIcon, ResourceIcon;
  engine::Ref<engine::Text> ResourceNum;
  engine::Ref<LC_MainCityEventObject> EventObject;  // hears of the buttons

 private:
  friend void Describe(engine::Class<UI_MainCityEventTitle>& type);

  // Of a cost that the player can pay, and of one that he can't.
  static constexpr engine::Color m_kColor1{143 / 255.0f, 207 / 255.0f, 61 / 255.0f};
  static constexpr engine::Color m_kColor2{244 / 255.0f, 85 / 255.0f, 58 / 255.0f};

  void OnCreated() override;
  void _onBtnClick(int32_t btnIndex);

  engine::Ref<engine::Button> BtnA;       // starts it
  engine::Ref<engine::Button> BtnB;       // is neither shown nor hidden here
  engine::Ref<engine::Button> BtnC;       // collects the reward
  engine::Ref<engine::Button> NewButton;  // while it runs
  engine::Ref<engine::SceneObject> TimeTextNode, MessageNode, ResourceAffordNode;
  engine::Ref<engine::Text> TimeText, TimeCountDown, MessageText;
  engine::Ref<engine::Image> ProgressCircle;
  bool isEmptyMessage = false;
};
