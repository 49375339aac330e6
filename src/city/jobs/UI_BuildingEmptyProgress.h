#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Slider;
class Text;
class Tween;
}  // namespace engine
namespace Protocol {
enum class ActionType : int32_t;
}
class LC_Building_Base;
class LC_LocalAction_Base;

// The bar over a building that counts a job down, with an icon for the job's kind.
class UI_BuildingEmptyProgress : public engine::Behaviour {
 public:
  // One out of the pool, or null. The building may be null, too.
  static engine::Ref<UI_BuildingEmptyProgress> Show(const LC_LocalAction_Base& job,
                                                    LC_Building_Base* building);
  void GiveBack();
  void Follow(LC_Building_Base* building);
  bool IsFollowing() const;
  // As if the building had been touched.
  void OnClick();

  // In seconds. Between two changes the bar glides to where it will be a second later.
  void InitData(int32_t total, int32_t left, Protocol::ActionType type);
  void SetData(int32_t total, int32_t left, Protocol::ActionType type);
  void SetData(const LC_LocalAction_Base& job);

  engine::Ref<engine::SceneObject> m_kUpgradeIcon, m_kRecruitIcon, m_kRescueIcon, m_kScienceIcon;
  engine::Ref<engine::Slider> m_kUISlider_Progress;
  engine::Ref<engine::Text> m_kTime;

 private:
  void OnStep() override;

  engine::Ref<LC_Building_Base> m_kBuilding;
  int32_t oldTotalTime = -1, oldLeftTime = -1;
  engine::Ref<engine::Tween> tc;
};
void Describe(engine::Class<UI_BuildingEmptyProgress>& type);
