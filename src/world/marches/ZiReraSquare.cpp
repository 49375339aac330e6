#include "world/marches/ZiReraSquare.h"

#include "engine/core/Clock.h"
#include "render/units/RD_SpriteManager.h"
#include "ui/widgets/UI_UnitNum.h"
#include "util/LC_Helper.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using TroopFigures::GroupByType;

ZiReraSquare::ZiReraSquare(const Protocol::ST_UnitAsset_PB& kUnits, SpriteColor eColor, int32_t iWorldTile)
    : m_kTarget(LC_Helper::GetWorldTilePosition(iWorldTile, 0)), m_kNode(&SceneObject::New("ZiReraSquare")) {
  const Vector3 facing = Vector3(1, 0, 1) * (eColor == SpriteColor::blue ? 1.0f : -1.0f);
  m_kNode->GetTransform().SetForward(facing.Normalized());
  m_kNode->GetTransform().SetPosition(m_kTarget - facing);
  for (const auto& [type, group] : GroupByType(&kUnits)) _addTroop(type, group, eColor);
}

Vector3 ZiReraSquare::GetUnitPos(int32_t iUnitType) const {
  constexpr float UnitDistance = 0.5f;
  const engine::Transform& node = m_kNode->GetTransform();
  const Vector3 way = iUnitType == 310100   ? node.Forward()
                      : iUnitType == 310200 ? node.Right()
                      : iUnitType == 310300 ? -node.Forward()
                      : iUnitType == 310400 ? -node.Right()
                                            : Vector3();
  return node.Position() + way * UnitDistance;
}

void ZiReraSquare::_addTroop(int32_t iUnitType, const TroopFigures::Group& kGroup, SpriteColor eColor) {
  engine::Transform& node = m_kNode->GetTransform();
  const Vector3 place = GetUnitPos(iUnitType);
  const Ref<Rts_AnimationBase> sprite = RD_SpriteManager::Instance()->CreateSprite(
      kGroup.unitID, SpriteAnimation::attack, eColor, TroopFigures::AngleOf(node), place, SceneType::ST_WORLD,
      0, 0, 0, 0, 0);
  if (!sprite) return;
  sprite->GetTransform().SetParent(&node, true);
  sprite->GetTransform().SetPosition(place);
  sprite->SetRotation();
  // Not below the sprite, which would take it along into its pool.
  engine::Transform& anchor = SceneObject::New("TitleNum", &node).GetTransform();
  anchor.SetPosition(place - Vector3::Up() * 0.5f);
  const Troop troop{kGroup.unitID, static_cast<int32_t>(kGroup.count), sprite,
                    TroopFigures::TakeLabel(anchor)};
  if (troop.label)
    troop.label->SetUnitNum(
        troop.count, eColor == SpriteColor::blue ? engine::Color{0, 0, 1, 1} : engine::Color{1, 0, 0, 1});
  m_kTroops.emplace(iUnitType, troop);
}

void ZiReraSquare::FireAll() {
  constexpr float m_fFireTime = 2;
  m_kFire.UpdateEffect();
  m_fTickTime += engine::Clock::Delta();
  if (m_fTickTime <= m_fFireTime) return;
  m_fTickTime = 0;
  for (const auto& [type, troop] : m_kTroops)
    m_kFire.Fire(troop.unitID, troop.sprite->GetTransform().Position(), m_kTarget);
}

void ZiReraSquare::DisplayDamage(const Protocol::ST_UnitAsset_PB& kLosses) {
  for (const auto& [type, lost] : GroupByType(&kLosses)) {
    const auto found = m_kTroops.find(type);
    if (found == m_kTroops.end()) continue;
    Troop& troop = found->second;
    const auto loss = static_cast<int32_t>(lost.count);
    TroopFigures::ShowNumber("FX_UI_AddUnitNumber_red", troop.sprite->GetTransform().Position(), loss);
    if (loss >= 0 && loss < troop.count) troop.count -= loss;
  }
  UpdateNum();
}

void ZiReraSquare::DisplayAddUnit(const Protocol::ST_UnitAsset_PB& kAdditions) const {
  for (const auto& [type, added] : GroupByType(&kAdditions))
    if (const auto found = m_kTroops.find(type); found != m_kTroops.end())
      TroopFigures::ShowNumber("FX_UI_AddUnitNumber_green", found->second.sprite->GetTransform().Position(),
                               static_cast<int32_t>(added.count));
}

void ZiReraSquare::UpdateNum() const {
  for (const auto& [type, troop] : m_kTroops)
    if (troop.label) troop.label->SetUnitNum(troop.count);
}

void ZiReraSquare::ClearAll() {
  for (const auto& [type, troop] : std::exchange(m_kTroops, {})) {
    if (troop.sprite) troop.sprite->RemoveFromScene();
    if (troop.label)
      UT_PrefabPoolManager::Instance()->Dealloc(UT_PrefabPoolManager::PrefabType::PT_UI,
                                                troop.label->Owner());
  }
  m_kFire.Clear();
  if (m_kNode) engine::Destroy(m_kNode);
}
