#pragma once

#include <memory>
#include <string>

#include "engine/audio/AudioSource.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"

class AssetBundleLoadLevelOperation;
class UI_GameStartProgress;

// The loading screen, and the one place where scenes are loaded: it shows a bar and tips meanwhile and hands
// the loaded scene to LC_SceneManager. The launcher borrows it for its own progress.
class Pv_SceneLoader : public engine::Behaviour {
 public:
  // What a finished load waits for.
  enum class SceneSkipType {
    Button = 0,  // which calls LoadNextScene
    Instant = 1,
    InstantComplete = 2,  // the same, and the scene wakes as soon as it can
    AnyKey = 3
  };

  // Returns at once. A load that is still under way is given up.
  void LoadLevel(std::string level);
  // Loads a scene in the background; LoadLevel takes it over. To be run by the caller.
  engine::Task PreloadScene(std::string level);
  // Gives its bundle back, too.
  static std::shared_ptr<engine::SceneLoad> UnloadLevel(const std::string& level);
  // Goes on after a finished load.
  void LoadNextScene();

  // For the launcher: the screen with its progress, until LauncherFinished.
  void ManualInitLoadingBar();
  void LauncherFinished();
  // Shows or hides the loading screen and its background.
  void SetRootUIEnable(bool bEnable);

  // Until the new scene's first buildings stand.
  static bool IsSceneDark();
  bool pro_FinishedLoad() const { return FinishLoad; }
  bool IsOperationStarted() const { return m_bIsOperationStarted; }
  void SetIsOperationStarted(bool bStarted) { m_bIsOperationStarted = bStarted; }
  float DeltaTime() const;

  SceneSkipType SkipType = SceneSkipType::Button;
  float SceneSmoothLoad = 3;  // how fast the bar follows the progress
  // In opacity per second.
  float FadeInSpeed = 2;
  float FadeOutSpeed = 2;
  bool useTimeScale = false;
  bool FadeLoadingBarOnFinish = false;
  float loadingSpaceTime = 5;  // seconds that a tip stays
  float AudioVolume = 1;
  float FadeAudioSpeed = 0.5f;
  float FinishSoundVolume = 0.5f;
  engine::Held<engine::Sound> FinishSound;
  engine::Held<engine::Sound> BackgroundAudio;
  engine::Ref<engine::Slider> LoadBarSlider;
  engine::Ref<engine::SceneObject> RootUI;
  engine::Ref<UI_GameStartProgress> m_kLauncherProgressUI;
  engine::Ref<engine::SceneObject> m_kLoadSceneProgressUI;
  engine::Ref<engine::SceneObject> FlashImage;  // shown when a load is finished
  engine::Ref<engine::Text> LoadingTipText;
  engine::Ref<engine::CanvasGroup> FadeImageCanvas;  // covers the new scene, then fades

  std::shared_ptr<engine::SceneLoad> m_kSceneLoadOp;  // a preload, where scenes don't come out of bundles

 private:
  friend void Describe(engine::Class<Pv_SceneLoader>& type);

  void OnCreated() override;
  void OnStep() override;

  static void _chooseLanguage();
  void _reset();
  void _prepare();
  engine::Task _load(std::string level);
  engine::Task _takeOverPreload(std::string level);
  engine::Task _loadFromBundle(std::string level);
  void _abandon();
  void _stepTips();
  void _stepBar();
  void _showRandomTip();
  void _finish();
  engine::Task _handOver();
  engine::Task _fadeLoadingBar();
  void _startAudioFade(bool bIn);
  engine::Task _fadeAudio(bool bIn);

  std::shared_ptr<engine::SceneLoad> async;  // the load that is shown
  bool m_bIsOperationStarted = false;
  bool FinishLoad = false;
  engine::Ref<engine::CanvasGroup> RootAlpha;
  engine::Ref<engine::CanvasGroup> LoadingBarAlpha;
  engine::Ref<engine::AudioSource> Source;
  float lerpValue = 0;  // the bar's value where there is no bar
  bool canSkipWithKey = false;
  double lastLoadingTime = 0;
  double curLoadingTime = 0;
  float startLoadingTime = 0;
  std::string m_kLoadedSceneResName;
  // By level, until LoadLevel takes them over; null while they wait for their bundles.
  engine::OrderedMap<std::string, std::shared_ptr<AssetBundleLoadLevelOperation>> m_kSceneBundleLoadOps;
  engine::TaskHandle m_kAudioFade;
};
