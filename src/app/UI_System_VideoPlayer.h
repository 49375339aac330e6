#pragma once

#include <string>

#include "engine/audio/VideoPlayer.h"
#include "engine/ui/Images.h"
#include "ui/core/UI_Base.h"

// The opening video as a screen. Two taps skip it; after it comes the opening cut scene.
class UI_System_VideoPlayer : public UI_Base {
 public:
  void OnShow(const engine::Value::List& args) override;
  void OnClose() override;
  void OnButtonFullScreen();

  // Above 0 once it was shown on this device.
  static int32_t FirstEnterGamePlayVide();
  static void SetFirstEnterGamePlayVide(int32_t iValue);
  static constexpr const char* FIRST_ENTER_GAME_PLAY_VIDEO = "FirstEnterGamePlayVideo";

  static constexpr const char* m_kFileName = "Opening_CG.mp4";
  // In the package.
  static std::string pro_VideoPath();

 private:
  friend void Describe(engine::Class<UI_System_VideoPlayer>& type);

  void OnStep() override;

  void _init();
  void _prepared(engine::VideoPlayer* kPlayer);
  void _errorReceived(engine::VideoPlayer* kPlayer, std::string kMessage);
  void _startPlay();
  void _shutdown();

  engine::Ref<engine::TextureImage> m_kVideoTexture;
  engine::Ref<engine::VideoPlayer> m_kVideoPlayer;
  engine::Ref<engine::AudioSource> m_kAudioSource;
  engine::Ref<engine::SceneObject> m_kSkipNode;  // the hint after the first tap
  bool m_bPlaying = false;
  int32_t m_iClickRepeated = 0;
  double m_fStartPlayTime = 0;
  float m_fVideoLength = 0;
};
