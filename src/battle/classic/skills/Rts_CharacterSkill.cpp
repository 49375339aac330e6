#include "battle/classic/skills/Rts_CharacterSkill.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "battle/classic/camera/Rts_CameraColor.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"

using engine::Screen;
using engine::Vector2;
using engine::Vector3;

void Rts_CharacterSkill::OnCreated() {
  _ins = this;
  if (!cdMask) cdMask = Owner()->GetBelow<engine::Image>();
}

void Rts_CharacterSkill::OnStep() {
  cdTime->Owner()->SetActive(skillCdTime > 0);
  const engine::Ref<LC_RTSBattleManager> battle = skillCdTime > 0 ? LC_RTSBattleManager::Instance() : nullptr;
  if (battle && battle->BattleIsProcess()) {
    skillCdTime = std::max(0.0f, skillCdTime - engine::Clock::Delta());
    cdTime->SetContent(std::to_string(static_cast<int>(skillCdTime)));
  }
  cdMask->SetFillAmount(skillCdAllTime == 0 ? 0 : skillCdTime / skillCdAllTime);
}

float Rts_CharacterSkill::CalculateScale() const {
  constexpr float fullPull = 100;
  return (fullPull - std::clamp(GetTransform().LocalPosition().y - m_kOrgPosition.y, 0.0f, fullPull)) /
         fullPull;
}

void Rts_CharacterSkill::UpdateState() {
  const float scale = CalculateScale();
  GetTransform().SetLocalScale(Vector3::One() * scale);
  Rts_CameraColor::Instance()->SetSaturation(scale);
  if (scale <= 0 && m_kPreviewGfx) {
    m_kPreviewGfx->SetActive(true);
    m_kPreviewGfx->GetTransform().SetPosition(
        ScreenPointToWorldPoint(UiPosToScreen(GetTransform().LocalPosition()), 0.2f));
  }
  ClearHighLightUnit();
}

void Rts_CharacterSkill::ClearHighLightUnit() {
  for (const auto& unit : std::exchange(selectedUnits, {}))
    if (unit) Rts_CameraColor::Instance()->SetObjectHighLightState(unit->Owner(), false);
}

engine::Task Rts_CharacterSkill::deallocGfx(float delay) {
  co_await engine::Seconds(delay);
  UT_PrefabPoolManager::Instance()->Dealloc(UT_PrefabPoolManager::PrefabType::PT_GFX_RTS,
                                            std::exchange(m_kPreviewGfx, nullptr));
}

Vector3 Rts_CharacterSkill::ScreenPointToWorldPoint(const Vector3& point, float height) const {
  const Vector2 screen = Screen::Current().Size();
  if (!worldCamera || point.x <= 0 || point.x >= screen.x || point.y <= 0 || point.y >= screen.y) return {};
  const engine::Ray ray = ScreenPointToRayFunc(*worldCamera, point);
  return ray.direction.y == 0 ? Vector3() : ray.At(std::abs((ray.origin.y - height) / ray.direction.y));
}

engine::Ray Rts_CharacterSkill::ScreenPointToRayFunc(const engine::Camera& camera, const Vector3& /*point*/) {
  const float depth =
      Screen::Current().Size().y / 2 / std::tan(camera.FieldOfView() * engine::degreesToRadians / 2);
  const Vector3 direction = ScreenToUiPos(engine::Input::Current().Pointer()) + Vector3(0, 0, depth);
  return {camera.GetTransform().Position(), camera.GetTransform().Rotation() * direction.Normalized()};
}

Vector3 Rts_CharacterSkill::ScreenToUiPos(const Vector3& point) {
  return Vector2(point) - Screen::Current().Size() / 2;
}

Vector3 Rts_CharacterSkill::UiPosToScreen(const Vector3& point) {
  return Vector2(point) + Screen::Current().Size() / 2;
}

void Describe(engine::Class<Rts_CharacterSkill>& type) {
  type.Base<engine::Behaviour>().Field<&Rts_CharacterSkill::cdMask>().Field<&Rts_CharacterSkill::cdTime>();
}
