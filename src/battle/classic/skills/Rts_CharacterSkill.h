#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/events/PointerEvents.h"

class LC_BattleUnitBase;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The button of a hero's skill, which shows its cooldown. It takes presses and drags, and does nothing with
// them; UpdateState is for whoever moves it.
class Rts_CharacterSkill : public engine::Behaviour,
                           public engine::PointerDownHandler,
                           public engine::DragHandler {
 public:
  static engine::Ref<Rts_CharacterSkill> Instance() { return _ins; }  // the one made last

  void OnPointerDown(engine::PointerEvent&) override {}
  void OnDrag(engine::PointerEvent&) override {}
  bool CanDoSkill() const { return skillCdTime <= 0; }

  // 1 at rest, and 0 once it is pulled all the way up.
  float CalculateScale() const;
  // Shrinks the button and dims the scene by that; all the way up, the preview shows on the ground.
  void UpdateState();
  void ClearHighLightUnit();
  engine::Task deallocGfx(float delay);  // the preview

  // Where the ray crosses that height; zero if it doesn't, and for a point off the screen.
  engine::Vector3 ScreenPointToWorldPoint(const engine::Vector3& point, float height) const;
  // Through the pointer, whatever the point.
  static engine::Ray ScreenPointToRayFunc(const engine::Camera& camera, const engine::Vector3& point);
  static engine::Vector3 ScreenToUiPos(const engine::Vector3& point);
  static engine::Vector3 UiPosToScreen(const engine::Vector3& point);

  engine::Ref<engine::Image> cdMask;  // unless set, the first image on or below it
  engine::Ref<engine::Text> cdTime;
  float skillCdTime = 0, skillCdAllTime = 0;  // the seconds left, and all of them
  engine::Vector3 m_kOrgPosition;             // where it rests
  engine::Ref<engine::SceneObject> m_kPreviewGfx;
  engine::Ref<engine::Camera> worldCamera;
  std::vector<engine::Ref<LC_BattleUnitBase>> selectedUnits;

 private:
  void OnCreated() override;
  void OnStep() override;

  static inline engine::Ref<Rts_CharacterSkill> _ins;
};
void Describe(engine::Class<Rts_CharacterSkill>& type);
