#pragma once

#include <string>

#include "engine/scene/Behaviour.h"

// A place of the city's wall. There stands a model of the player's skin, or else one of the wall's level.
class LC_MainCitySkin_WallNode : public engine::Behaviour {
 public:
  engine::Ref<engine::SceneObject> m_kNomalNode, m_kSkinNode;  // the parents of the two models
  int32_t m_sModelType = 1;                                    // 1: a piece of wall; 2 to 4: a kind of tower

 private:
  friend void Describe(engine::Class<LC_MainCitySkin_WallNode>& type);

  struct Model {
    // Out of the pool, in place of the one before.
    void Show(const std::string& wanted, engine::SceneObject& parent);

    engine::Ref<engine::SceneObject> object;
    std::string name;
  };

  void OnStarted() override;
  void OnDestroyed() override;
  void _refreshWallSkin();

  Model m_kSkinWallModel, m_kNormalWallModel;
};
