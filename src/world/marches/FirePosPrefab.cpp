/*
 * Copies a formation template into the scene and hands out the positions of its children one after
 * another. The constructor sorts the children into places and one end point, which the other
 * methods then read.
 */
#include "world/marches/FirePosPrefab.h"

#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "world/marches/TroopFigures.h"

using engine::Vector3;

FirePosPrefab::FirePosPrefab(int32_t iUnitID, int32_t iRow, engine::Transform* kParent,
                             const Vector3& kPosition, const Vector3& kDirection) {
  const auto shape = engine::Resources::Load<engine::SceneObject>("Art/Unit/Character/Bake2D/QueueArms/" +
                                                                  GetPrefabName(iUnitID, iRow));
  // Without a template the object stays empty: GetNextTransform gives a zero vector and SetPos
  // does nothing.
  if (!shape) return;
  m_kPrefab = &engine::SceneObject::Copy(*shape, kParent);
  engine::Transform& root = m_kPrefab->GetTransform();
  root.SetPosition(kPosition);
  root.SetForward(kDirection);
  for (int i = 0; i < root.ChildCount(); ++i) {
    // The name has to be spelled just as in the template, or the end point would count as a place.
    if (root.ChildAt(i)->Owner()->Name() == "Endponit")
      m_kEndPos = root.ChildAt(i);
    else
      m_kPosList.emplace_back(root.ChildAt(i));
  }
}

std::string FirePosPrefab::GetPrefabName(int32_t iUnitID, int32_t iRow) {
  static constexpr const char* kinds[] = {"Tank_", "Infantry_", "Armor_", "Plane_"};
  const auto* unit = TroopFigures::RowOf(iUnitID);
  const int32_t kind = unit ? unit->UnitPosType : 0;
  // Type 2 with row 3 gives "Queue_Infantry_03"; a type outside 1 to 4 gives "Queue_03".
  return engine::Concat("Queue_", kind >= 1 && kind <= 4 ? kinds[kind - 1] : "", "0", iRow);
}

Vector3 FirePosPrefab::GetNextTransform() {
  // The index goes on growing, but it is capped at the last place when read.
  return m_kPosList.empty() ? Vector3() : m_kPosList[std::min(m_iIndex++, m_kPosList.size() - 1)]->Position();
}

void FirePosPrefab::SetPos(const engine::Transform& kPlace) {
  if (!m_kPrefab) return;
  m_kPrefab->GetTransform().SetPosition(kPlace.Position());
  m_kPrefab->GetTransform().SetForward(kPlace.Forward());
}

void FirePosPrefab::ClearData() {
  if (m_kPrefab) engine::Destroy(m_kPrefab);
  m_kPosList.clear();
}
