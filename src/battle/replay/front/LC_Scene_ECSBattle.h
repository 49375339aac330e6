#pragma once

#include "app/scenes/LC_SceneBase.h"

// A battlefield. The scene says which one.
class LC_Scene_ECSBattle : public LC_SceneBase {
 public:
  void OnUnInit() override;
  void ShowScene() override;
  void HideScene() override;

 private:
  friend void Describe(engine::Class<LC_Scene_ECSBattle>& type);

  engine::Task _createAssets();
};
