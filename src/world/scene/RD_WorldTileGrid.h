#pragma once

#include <string>
#include <unordered_map>

#include "engine/scene/Component.h"

// Marks the chosen tile of the world map with one effect at a time. It keeps those that it has shown.
class RD_WorldTileGrid : public engine::Component {
 public:
  void Show(std::string chooseEffectName);  // no name means the usual one
  void Hide();

 private:
  std::unordered_map<std::string, engine::Ref<engine::SceneObject>> m_kEffectDic;
  std::string m_kLastEffectPrefabName;
  engine::Ref<engine::SceneObject> m_kLastEffectGO;
};
void Describe(engine::Class<RD_WorldTileGrid>& type);
