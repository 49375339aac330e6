#pragma once

#include "app/scenes/LC_SceneBase.h"

// A battlefield. Showing it puts the battle on it at the end of the frame; hiding it clears the battle away.
class LC_Scene_ECSBattle : public LC_SceneBase {
 public:
  void OnUnInit() override;
  void ShowScene() override;
  void HideScene() override;

 private:
  friend void Describe(engine::Class<LC_Scene_ECSBattle>& type);

  void OnCreated() override;
  engine::Task _createAssets();

  engine::Ref<engine::SceneObject> blueBorn, redBorn, wallCtr;  // each may be missing
  engine::TaskHandle creation;
};
