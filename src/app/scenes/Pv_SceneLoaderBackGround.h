#pragma once

#include <string>

#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Images.h"

// What stands behind the loading screen and the login screen: a hero on a small stage, and the game's logo.
// Lies on the object "LoadingBackground".
class Pv_SceneLoaderBackGround : public engine::Behaviour {
 public:
  static engine::Ref<Pv_SceneLoaderBackGround> Instance();

  // When hidden, releaseTex also lets go of the stage and the logo.
  void ShowOrHide(bool bShow, bool releaseTex);
  // While a scene loads it also hides the screens that wait for it, such as a battle's.
  void CoverScreens(bool bCover);
  // Fades the logo out, for good.
  void Dissolve(float duration);
  void Release();
  void SetRt();

  static constexpr const char* DEFAULT_HERO = "HR_Marshal";
  static constexpr const char* HDR = "Hdr";  // preference: 1 where the device can draw beyond white

 private:
  friend void Describe(engine::Class<Pv_SceneLoaderBackGround>& type);

  void OnCreated() override;
  void OnStep() override;

  engine::Task _probeHdr();
  bool _buildStage();

  static inline engine::Ref<Pv_SceneLoaderBackGround> instance;

  engine::Ref<engine::SceneObject> m_kRoot;
  engine::Ref<engine::SceneObject> m_kSceneRoot;  // the stage
  engine::Ref<engine::TextureImage> m_kRawImage;
  engine::Ref<engine::CanvasGroup> m_kLogoGroup;
  engine::Ref<engine::Transform> m_kHeroNode;
  std::string m_kDefaltModel;
  engine::Ref<engine::SceneObject> m_kHeroGameObj;
  engine::TaskHandle m_kCoroutine;
  bool m_bSucc = false;
  engine::Color m_kColor{1, 0, 0, 1};
};
