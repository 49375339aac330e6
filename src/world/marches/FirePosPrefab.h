#pragma once

#include "engine/scene/SceneObject.h"

// A fixed shape of a formation, from a built-in template whose children are the places in it.
// Nothing in the client uses it: ArmySquare reckons the places.
class FirePosPrefab {
 public:
  FirePosPrefab(int32_t iUnitID, int32_t iRow, engine::Transform* kParent, const engine::Vector3& kPosition,
                const engine::Vector3& kDirection);

  static std::string GetPrefabName(int32_t iUnitID, int32_t iRow);  // "Queue_Tank_03"

  engine::Vector3 GetNextTransform();  // the last place is given again and again
  engine::Ref<engine::Transform> GetEndPostion() const { return m_kEndPos; }
  void SetPos(const engine::Transform& kPlace);
  void ClearData();

 private:
  engine::Ref<engine::SceneObject> m_kPrefab;
  std::vector<engine::Ref<engine::Transform>> m_kPosList;
  engine::Ref<engine::Transform> m_kEndPos;
  size_t m_iIndex = 0;
};
