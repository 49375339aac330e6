#include "world/marches/TroopFigures.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "protocol/Unit.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/UI_UnitNum.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using enum UT_PrefabPoolManager::PrefabType;

namespace TroopFigures {

std::map<int32_t, Group> GroupByType(const Protocol::ST_UnitAsset_PB* kUnits) {
  std::map<int32_t, Group> groups;
  if (!kUnits) return groups;
  for (const auto& unit : kUnits->units) {
    Group& group = groups[static_cast<int32_t>(unit->unitid / 10)];
    group.unitID = std::max(group.unitID, static_cast<int32_t>(unit->unitid));
    group.count += unit->unitnum;
  }
  return groups;
}

const CF_UnitConfig::DataEntry* RowOf(int32_t iUnitID) {
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(iUnitID);
}

int32_t AngleOf(const Transform& kNode) {
  return static_cast<int32_t>(kNode.Angles().y) - 45;
}

engine::Tween& Glide(Transform& kNode, const Vector3& kTo, int32_t iSeconds) {
  engine::Tweens::Kill(&kNode);
  return engine::Tweens::Move(&kNode, kTo, static_cast<float>(iSeconds)).SetEase(engine::Ease::Linear);
}

double SecondsToGo(const Transform& kNode) {
  const auto moves = engine::Tweens::Of(&kNode);
  return moves.empty() ? 0 : moves.front()->SecondsLeft();
}

void Play(const Figures& kFigures, const Transform& kNode, SpriteAnimation eAnimation) {
  const int32_t angle = AngleOf(kNode);
  for (const Ref<Rts_AnimationBase>& figure : kFigures)
    if (figure) figure->Play(angle, eAnimation, WrapMode::Loop);
}

void Remove(Figures& kFigures) {
  for (const Ref<Rts_AnimationBase>& figure : std::exchange(kFigures, {})) {
    if (!figure) continue;
    engine::Tweens::Kill(&figure->GetTransform());
    figure->RemoveFromScene();
  }
}

Ref<SceneObject> TakeDust(Transform& kNode, const Vector3& kPosition) {
  const auto dust =
      UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(PT_GFX_WORLD, "FX_MarchDust", &kNode);
  if (!dust) return nullptr;
  dust->GetTransform().SetPosition(kPosition);
  dust->GetTransform().SetForward(kNode.Forward());
  return dust;
}

void ReturnDust(Ref<SceneObject>& kDust) {
  if (const Ref<SceneObject> dust = std::exchange(kDust, nullptr))
    UT_PrefabPoolManager::Instance()->Dealloc(PT_GFX_WORLD, dust);
}

Ref<UI_UnitNum> TakeLabel(Transform& kNode) {
  const auto object = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      PT_UI, "Unit_Num", UI_Manager::Instance()->m_kLowScreenUIRoot);
  const Ref<UI_UnitNum> label = object ? object->Get<UI_UnitNum>() : nullptr;
  if (label) label->m_kFollow->SetTargetTransform(&kNode);
  return label;
}

void ShowNumber(const char* kEffect, const Vector3& kPosition, int32_t iAmount) {
  UI_Helper::AllocGfxUE(kEffect, kPosition, iAmount, {6, 6, 6});
}

}  // namespace TroopFigures
