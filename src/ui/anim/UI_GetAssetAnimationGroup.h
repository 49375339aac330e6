#pragma once

#include <vector>

#include "ui/anim/UI_GetAssetAnimation2.h"

// Icons that fly one after the other, each aside of the middle by chance, and gather at the end.
class UI_GetAssetAnimationGroup : public engine::Behaviour {
 public:
  using AllocIcon = engine::Callback<engine::SceneObject*(UI_GetAssetAnimation2* kItem)>;
  using DeallocIcon = engine::Callback<void(engine::SceneObject* kIcon)>;

  // Models take the place of the pictures.
  void Play3DIcon(int32_t iconNum, AllocIcon alloc3DIcon, DeallocIcon dealloc3DIcon);
  // To the bag's button of the main screen.
  void PlayOneItem(const engine::Vector3& startPoint);
  void Play();

  // The first item's settings for all.
  void CopyFromFirstEaseCurve();
  void CopyFromFirstDuration();

  float IntervalTime = 0.05f;  // between two starts
  int32_t IconNumber = 5;
  int32_t MaxX = 150, MinX = -150, MaxY = 80, MinY = -80;  // how far aside of the middle, in units
  engine::Ref<UI_GetAssetAnimation2> FirstOne;             // missing items are copies of it
  engine::Ref<engine::RectTransform> p0, p1, p2;           // start, middle and end

  engine::Callback<void(int32_t iIndex)> OnDing;  // for each item that arrives
  engine::Callback<void()> OnDone;                // after the last one

 private:
  friend void Describe(engine::Class<UI_GetAssetAnimationGroup>& type);

  void OnCreated() override;
  void _matchItems();
  void _giveBackIcon(size_t iIndex);
  void _onDing(size_t iIndex);

  std::vector<engine::Ref<UI_GetAssetAnimation2>> AnimaList;
  bool Create3DIcon = false;
  AllocIcon Alloc3DIcon;
  DeallocIcon Dealloc3DIcon;
  std::vector<engine::Ref<engine::SceneObject>> _3dIconList;  // for each item
  std::vector<bool> m_kIsFlying;                              // as well
};
