#pragma once

#include "app/scenes/LC_SceneBase.h"

// Stands behind the login screen. The only scene that is forgotten when it is hidden.
class LC_Scene_GameStart : public LC_SceneBase {
 public:
  LC_Scene_GameStart() { m_eSceneType = SceneType::ST_GAME_START; }

  void OnInit() override;
  void ShowScene() override;
  void HideScene() override;

  engine::Ref<engine::SceneObject> m_kCutScene_Start;

 private:
  friend void Describe(engine::Class<LC_Scene_GameStart>& type);
};
