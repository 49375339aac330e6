/*
 * Turns a unit's table entry into a figure. The entry names a template, the pool supplies an
 * object for it, and the object gets the component that will drive it. The short CreateSprite
 * stops there, so its caller still has to call Init. The two longer ones build on it, then
 * initialise and place the figure, with sizes from different columns of the table.
 */
#include "render/units/RD_SpriteManager.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "render/units/RD_Sprite.h"
#include "render/units/Rts_MeshAnim.h"
#include "world/scene/LC_Scene_World.h"

using engine::Concat;
using engine::Ref;
using engine::SceneObject;

// An object from the pool may still carry the component from an earlier use, so one is added only
// where it is absent.
template <class T>
static T& GetOrAdd(SceneObject& object) {
  const Ref<T> present = object.Get<T>();
  return present ? *present : object.Add<T>();
}

// The names stand in the order of SpriteAnimation, so a new value there needs its name here at the
// same place. Values outside the list give "run"; a negative one does too, as the cast makes it a
// huge index.
std::string_view RD_SpriteManager::GetAnimationName(SpriteAnimation action) {
  constexpr std::string_view names[] = {"run", "attack", "idle", "die"};
  const auto index = static_cast<size_t>(action);
  return names[index < std::size(names) ? index : 0];
}

Ref<Rts_AnimationBase> RD_SpriteManager::CreateSprite(int32_t unitId, SpriteColor color,
                                                      bool forceModel) const {
  using enum UT_PrefabPoolManager::PrefabType;
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitId);
  if (!unit) return nullptr;
  const std::string name = forceModel ? Concat(unit->HighBattleResName, "_", GetColorName(color))
                                      : Concat(GetColorName(color), "_", unit->BattleResName);
  const Ref<SceneObject> object = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      forceModel ? PT_ART_CHARACTER_ARMS : PT_SPRITE, name);
  if (!object) {
    engine::Log::Error("Can't create sprite " + name);
    return nullptr;
  }
  object->SetLayer("StaticObstacles");
  if (forceModel) return &GetOrAdd<Rts_MeshAnim>(*object);
  return &GetOrAdd<RD_Sprite>(*object);
}

Ref<Rts_AnimationBase> RD_SpriteManager::CreateSprite(int32_t unitId, SpriteAnimation action,
                                                      SpriteColor color, int32_t angle,
                                                      const engine::Vector3& position, SceneType sceneType,
                                                      int32_t row, int32_t line, int32_t squareIndex,
                                                      int32_t squareRowIndex, int32_t squareTotalRow) const {
  const bool isInCity = sceneType == SceneType::ST_MAIN_CITY;
  const Ref<Rts_AnimationBase> figure = CreateSprite(unitId, color, isInCity);
  if (!figure) return nullptr;
  // No check is needed: CreateSprite has returned null already if the table lacks the unit.
  const auto& unit = *LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitId);
  const auto scenes = LC_SceneManager::Instance();

  if (isInCity) {
    if (const auto city = scenes->GetMainCity()) figure->GetTransform().SetParent(city->pro_SceneRoot());
    // The city uses the shorter Init, so row, line and the numbers of the square go unused here.
    figure->Init(unitId, color, action, angle, static_cast<float>(unit.SquareZoom),
                 static_cast<float>(unit.SquareHight));
  } else {
    if (const auto world = scenes->GetWorldScene()) figure->GetTransform().SetParent(&world->GetTransform());
    figure->Init(unitId, color, action, angle, unit.WMSquareZoom, unit.WMSquareHight, row, line, squareIndex,
                 squareRowIndex, squareTotalRow);
    // Outside the city the figure is an RD_Sprite, and its object must have a SpriteRenderer,
    // which isn't checked. The collider gets the bounds of the picture, so that a tap hits what is
    // seen. Both values are written each time, since a reused object may have the collider of
    // another picture.
    const engine::Bounds picture = figure->Get<engine::SpriteRenderer>()->LocalBounds();
    auto& collider = GetOrAdd<engine::BoxCollider>(*figure->Owner());
    collider.SetCenter(picture.center);
    collider.SetSize(picture.Size());
  }
  // This has to follow Init: an RD_Sprite takes only x and z from the position and puts its own
  // m_fHeight in place of y.
  figure->SetPos(position);
  return figure;
}

Ref<Rts_AnimationBase> RD_SpriteManager::CreateSprite(int32_t unitId, SpriteAnimation action,
                                                      SpriteColor color, int32_t angle,
                                                      const engine::Vector3& position) const {
  const Ref<Rts_AnimationBase> figure = CreateSprite(unitId, color, false);
  if (!figure) return nullptr;
  const auto& unit = *LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitId);
  const bool isHigh = UT_PerformanceSettings::GetQualityConfig() == UT_Helper::HIGH_QUALITY;
  // WM3DScaling counts ten-thousandths, so 15000 gives a scale of 1.5. WMSquareZoom is used as it
  // stands.
  const float scale = isHigh ? static_cast<float>(unit.WM3DScaling) * 0.0001f : unit.WMSquareZoom;
  figure->Init(unitId, color, action, angle, scale, unit.WMSquareHight);
  figure->SetPos(position);
  return figure;
}
