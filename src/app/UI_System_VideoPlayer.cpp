/*
 * Plays the opening video on a screen of its own and then asks the application for the cut scene
 * state. OnShow only starts the preparation; the player's callback shows the picture and begins
 * playback. OnStep closes the screen once the video's length has gone by, and a repeated press
 * closes it sooner. Both go through _shutdown, which acts only while m_bPlaying is set, and
 * OnClose undoes the setup and requests the next state.
 */
#include "app/UI_System_VideoPlayer.h"

#include <cmath>

#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/log/GS_GameLog.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Preferences.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "render/audio/AD_AudioManager.h"
#include "ui/core/UI_Manager.h"

using engine::Bind;
using engine::Color;
using engine::Preferences;
using engine::VideoPlayer;

// White with no opacity hides the texture while there is no picture to show.
static constexpr Color invisible{1, 1, 1, 0};

std::string UI_System_VideoPlayer::pro_VideoPath() {
  return engine::Folders::Current().PackageAddress(m_kFileName);
}

int32_t UI_System_VideoPlayer::FirstEnterGamePlayVide() {
  return Preferences::Shared().GetInt(FIRST_ENTER_GAME_PLAY_VIDEO);
}

void UI_System_VideoPlayer::SetFirstEnterGamePlayVide(int32_t iValue) {
  if (iValue > 0)
    Preferences::Shared().SetInt(FIRST_ENTER_GAME_PLAY_VIDEO, iValue);
  else
    Preferences::Shared().Delete(FIRST_ENTER_GAME_PLAY_VIDEO);
}

void UI_System_VideoPlayer::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  // Marked on opening, so a video that is skipped also counts as seen.
  SetFirstEnterGamePlayVide(1);
  m_kVideoTexture->SetColor(invisible);
  // Stays false until _startPlay, so neither OnStep nor a press can shut the screen during
  // preparation.
  m_bPlaying = false;
  AD_AudioManager::Instance()->StopAll();
  m_kSkipNode->SetActive(false);
  // Comes before Prepare, so that the address is set and both callbacks are bound when the player
  // reports back.
  _init();
  m_kVideoPlayer->Prepare();
  GS_GameLog::Log("[UI_System_VideoPlayer::OnShow] video player ui is 'OnShow'.");
}

void UI_System_VideoPlayer::_init() {
  m_kAudioSource->SetPlaysOnStart(false);
  m_kAudioSource->Pause();
  GS_GameLog::Log("[UI_System_VideoPlayer::_init] Video Clip URL:" + pro_VideoPath());
  m_kVideoPlayer->SetPlaysOnStart(false);
  m_kVideoPlayer->SetLoops(false);
  m_kVideoPlayer->SetAddress(pro_VideoPath());
  m_kVideoPlayer->SetAudioSource(m_kAudioSource);
  // OnClose removes both handlers again; otherwise each reopening would add another pair.
  m_kVideoPlayer->Failed.Add(Bind<&UI_System_VideoPlayer::_errorReceived>(this));
  m_kVideoPlayer->Prepared.Add(Bind<&UI_System_VideoPlayer::_prepared>(this));
}

void UI_System_VideoPlayer::_prepared(VideoPlayer* kPlayer) {
  m_kVideoTexture->SetColor(Color::White());
  m_kVideoTexture->SetTexture(kPlayer->GetTexture());
  kPlayer->Play();
  GS_GameLog::Log("[UI_System_VideoPlayer::_prepared] video player is playing:" +
                  std::string(kPlayer->IsPlaying() ? "True" : "False"));
  _startPlay();
}

void UI_System_VideoPlayer::_errorReceived(VideoPlayer* kPlayer, std::string kMessage) {
  engine::Log::Error("[UI_System_VideoPlayer::_errorReceived] video player received error message:" +
                     kMessage);
  // A failure before playback goes on as if prepared. That starts the timer, so OnStep can still
  // close the screen and the player isn't stuck on it.
  if (!kPlayer->IsPlaying()) _prepared(kPlayer);
}

void UI_System_VideoPlayer::_startPlay() {
  // 300 frames at 25 a second give 12 s. With a rate of 0 the result is infinite or not a number
  // and becomes 0, which lets the next OnStep close the screen.
  const double dLength = static_cast<double>(m_kVideoPlayer->FrameCount()) / m_kVideoPlayer->FrameRate();
  m_fVideoLength = std::isfinite(dLength) ? static_cast<float>(dLength) : 0;
  m_fStartPlayTime = engine::Clock::Real();
  m_bPlaying = true;
}

void UI_System_VideoPlayer::OnStep() {
  if (m_bPlaying && m_fStartPlayTime > 0 && engine::Clock::Real() - m_fStartPlayTime >= m_fVideoLength)
    _shutdown();
}

void UI_System_VideoPlayer::OnButtonFullScreen() {
  // The first press only reveals the skip node; later ones close. Presses during preparation count
  // too, though _shutdown ignores them.
  if (++m_iClickRepeated == 1)
    m_kSkipNode->SetActive(true);
  else
    _shutdown();
}

void UI_System_VideoPlayer::_shutdown() {
  if (!m_bPlaying) return;
  m_kVideoPlayer->Stop();
  // Cleared before unloading, because OnClose calls _shutdown again and must then find nothing
  // left to do.
  m_bPlaying = false;
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_VIDEO_PLAYER");
}

void UI_System_VideoPlayer::OnClose() {
  UI_Base::OnClose();
  // Stops the video if the screen is closed from outside while it still plays.
  _shutdown();
  m_kVideoPlayer->Failed.Remove(Bind<&UI_System_VideoPlayer::_errorReceived>(this));
  m_kVideoPlayer->Prepared.Remove(Bind<&UI_System_VideoPlayer::_prepared>(this));
  m_iClickRepeated = 0;
  m_kVideoTexture->SetColor(invisible);
  AD_AudioManager::Instance()->PlayBGM("bgm_city", 2);
  // Asked for here and not in _shutdown, so every way of closing the screen leads on to the cut
  // scene.
  GameMain::Instance()->m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_InGameCutScene);
}

void Describe(engine::Class<UI_System_VideoPlayer>& type) {
  using T = UI_System_VideoPlayer;
  type.Base<UI_Base>()
      .Field<&T::m_kVideoTexture>()
      .Field<&T::m_kVideoPlayer>()
      .Field<&T::m_kAudioSource>()
      .Field<&T::m_kSkipNode>()
      .Method<&T::OnButtonFullScreen>();
}
