#pragma once

#include "engine/ui/text/Text.h"
#include "ui/anim/UI_GetAssetIcon.h"

// Icons of a currency that fly to its counter, each on an arc of its own. Points are the world's.
class UI_GetAssetAnimation : public engine::Behaviour {
 public:
  using PlayAnimationEnd = engine::Callback<void()>;

  // Tells the city's job when the icons have arrived.
  void PlayGetAssetAnimation(int32_t eCashType, const engine::Vector3& kStartPoint,
                             const engine::Vector3& kEndPoint, uint32_t id);

  PlayAnimationEnd m_kPlayerAnimationEndHandler;  // once for each flight

 private:
  friend void Describe(engine::Class<UI_GetAssetAnimation>& type);

  void OnStep() override;

  std::vector<engine::Ref<UI_GetAssetIcon>> m_kAssetIcons;
  float m_fRange = 0;     // how far the first one bends
  float m_fDuration = 0;  // over so many frames they start
  int32_t m_iSegmentNum = 50;
  bool m_bFinish = false;
  uint32_t m_uiActionID = 0;
};

// A single icon with a text.
class UI_SpriteAnimation : public engine::Behaviour {
 public:
  using PlayAnimationEnd = engine::Callback<void()>;

  void PlayGetAssetAnimation(int32_t eCashType, const std::string& text, const engine::Vector3& kStartPoint,
                             const engine::Vector3& kEndPoint, uint32_t id);

  PlayAnimationEnd m_kPlayerAnimationEndHandler;

 private:
  friend void Describe(engine::Class<UI_SpriteAnimation>& type);

  void OnStep() override;

  engine::Ref<UI_GetAssetIcon> CashIcon;
  engine::Ref<engine::Text> TheText;
  float m_fRange = 0;
  int32_t m_iSegmentNum = 50;
  bool m_bFinish = false;
};
