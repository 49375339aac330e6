#pragma once

#include "engine/ui/Images.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

class NW_Task;

// Marks a tile of the world map where marches are about to fight. Scripts place it and begin the showing,
// which takes the place of what stands on the tile until it ends.
class UI_ZireraIcon : public engine::Behaviour {
 public:
  void Init();
  void OnZireraClick();  // from now on the server is asked for the report of the battle
  void OnZireraBegin();
  void OnZireraFinish();  // once; gives the icon back to its pool
  void HideIcon();
  void ShowIcon();
  void ClearIcon() {}
  void Update();
  bool HandleZireraInfo(NW_Task*) { return true; }

  engine::Ref<engine::Image> m_kImage;
  engine::Ref<UI_Utility_FollowTransform> m_kFollow;
  int32_t m_iTileID = 0;

 private:
  friend void Describe(engine::Class<UI_ZireraIcon>& type);

  void OnStep() override { Update(); }
  void _requestReport();
  void _onScreenOpen(engine::SceneObject* kRoot);

  float m_fZireraTick = 0;  // since the last request
  bool m_bFinish = false;
  bool m_bBeginUpdate = false;
};
