#include "app/scenes/Pv_SceneLoader.h"

#include <utility>

#include "app/GameMain.h"
#include "app/device/UT_SystemInformation.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "app/scenes/Pv_SceneLoaderUtils.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"
#include "launcher/hotupdate/UI_GameStartProgress.h"
#include "net/login/UI_System_Login.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using engine::Ref;

namespace {

std::string BundleOf(const std::string& level) {
  return engine::LowerCase(level) + ".bd";
}

// Taps go through what is invisible, and through nothing else.
void SetAlpha(const Ref<engine::CanvasGroup>& group, float alpha) {
  if (!group) return;
  group->SetAlpha(alpha);
  group->SetIsTarget(alpha > 0);
}

void Fade(engine::CanvasGroup& group, float by) {
  SetAlpha(&group, engine::Clamp01(group.Alpha() + by));
}

// What LC_SceneManager waits for won't come.
void GiveUpLoading() {
  if (const auto scenes = LC_SceneManager::Instance()) scenes->OnLoadSceneFailed();
}

}  // namespace

float Pv_SceneLoader::DeltaTime() const {
  return useTimeScale ? engine::Clock::Delta() : engine::Clock::UnscaledDelta();
}

void Pv_SceneLoader::OnCreated() {
  Source = Get<engine::AudioSource>();
  if (Source) {
    Source->SetVolume(0);
    Source->SetLoops(true);
    if (BackgroundAudio) Source->SetSound(BackgroundAudio);
  }
  _chooseLanguage();
  SetRootUIEnable(false);
  if (m_kLauncherProgressUI) m_kLauncherProgressUI->Init();
  _reset();
}

void Pv_SceneLoader::_chooseLanguage() {
  engine::Preferences& preferences = engine::Preferences::Shared();
  int32_t language = preferences.GetInt(LC_Helper::LANGUAGE);
  if (language == 0) {
    const int64_t* known =
        engine::enumOf<UT_Helper::LanguageType>->ValueOf(UT_SystemInformation::GetCountryCode());
    language = known ? static_cast<int32_t>(*known) : GS_GameStartLangauge::DEFAULT_LANGUAGE;
    preferences.SetInt(LC_Helper::LANGUAGE, language);
  }
  GameMain::Instance()->m_LanguageId = language;
  LC_DBManager::m_iLanguageId = language;
}

void Pv_SceneLoader::SetRootUIEnable(bool bEnable) {
  UI_Helper::SetActive(RootUI, bEnable);
  const Ref<Pv_SceneLoaderBackGround> background = Pv_SceneLoaderBackGround::Instance();
  if (!background) return;
  background->CoverScreens(bEnable);
  background->ShowOrHide(bEnable, false);
}

void Pv_SceneLoader::_reset() {
  EndTasks();
  RootAlpha = RootUI ? RootUI->Get<engine::CanvasGroup>() : nullptr;
  UI_Helper::SetActive(FlashImage, false);
  SetAlpha(FadeImageCanvas, 1);
  LoadingBarAlpha = LoadBarSlider ? LoadBarSlider->Get<engine::CanvasGroup>() : nullptr;
  SetAlpha(LoadingBarAlpha, 1);
  GetTransform().MakeLast();
  lerpValue = 0;
  m_bIsOperationStarted = false;
  FinishLoad = false;
  async = nullptr;
}

bool Pv_SceneLoader::IsSceneDark() {
  const Ref<Pv_SceneLoader> loader = engine::Single<Pv_SceneLoader>();
  return loader && loader->IsActiveAndEnabled() && loader->FadeImageCanvas &&
         loader->FadeImageCanvas->Alpha() == 1;
}

// ---- For the launcher

void Pv_SceneLoader::ManualInitLoadingBar() {
  _reset();
  GiveUpLoading();
  SetAlpha(RootAlpha, 1);
  SetRootUIEnable(true);
  if (LoadingTipText) LoadingTipText->SetContent("");
  if (m_kLauncherProgressUI) m_kLauncherProgressUI->Show();
  UI_Helper::SetActive(m_kLoadSceneProgressUI, false);
}

void Pv_SceneLoader::LauncherFinished() {
  if (m_kLauncherProgressUI) m_kLauncherProgressUI->Hide();
}

// ---- Loading

void Pv_SceneLoader::LoadLevel(std::string level) {
  engine::Log::Info("*****Start Load Level:" + level);
  _reset();
  if (level.empty()) return _abandon();
  _prepare();
  m_kLoadedSceneResName = level;
  RunTask(_load(level));
}

void Pv_SceneLoader::_prepare() {
  if (LoadBarSlider) LoadBarSlider->SetValue(0);
  SetAlpha(RootAlpha, 0);
  startLoadingTime = 0;
  _showRandomTip();
  LauncherFinished();
  // The login screen has its own picture.
  if (!UI_System_Login::m_bLoginUIEnable) UI_Helper::SetActive(m_kLoadSceneProgressUI, true);
  SetRootUIEnable(!std::exchange(UI_System_Login::m_bLoginUIEnable, false));
  if (BackgroundAudio && Source) {
    Source->Play();
    _startAudioFade(true);
  }
}

engine::Task Pv_SceneLoader::_load(std::string level) {
  engine::Task takeOver = _takeOverPreload(level);
  co_await takeOver;
  const bool isPreloaded = async != nullptr;
  if (!isPreloaded) {
    engine::Task load = _loadFromBundle(level);
    co_await load;
  }
  if (!async) {
    engine::Log::Error("_startAsyncOperation error , async object is null!");
    co_await engine::NextFrame();
    _abandon();
    co_return;
  }
  m_bIsOperationStarted = true;
  if (isPreloaded)
    _finish();
  else
    async->SetAllowActivation(SkipType == SceneSkipType::InstantComplete);
}

// Leaves no load when there is no preload to be had.
engine::Task Pv_SceneLoader::_takeOverPreload(std::string level) {
  const auto* found = m_kSceneBundleLoadOps.Find(level);
  if (!found) co_return;
  const std::shared_ptr<AssetBundleLoadLevelOperation> preload = *found;
  m_kSceneBundleLoadOps.Remove(level);
  async = std::exchange(m_kSceneLoadOp, nullptr);
  if (!preload) co_return;
  // The bundle manager begins it in its next step.
  for (int frames = 0; !preload->m_Request && frames < 3; ++frames) co_await engine::NextFrame();
  async = preload->m_Request;
}

engine::Task Pv_SceneLoader::_loadFromBundle(std::string level) {
  std::string bundle = BundleOf(level);
  if (const auto newest = AssetBundleManager::Instance()->LoadSceneAssetBundle(bundle, false))
    bundle = *newest;
  while (RootAlpha && RootAlpha->Alpha() < 1) {
    Fade(*RootAlpha, DeltaTime() * FadeInSpeed);
    co_await engine::NextFrame();
  }
  while (!AssetBundleManager::Instance()->GetLoadedAssetBundle(bundle)) {
    if (!AssetBundleManager::Instance()->IsOpening()) co_return;  // the bundle manager has logged why
    co_await engine::NextFrame();
  }
  async = Pv_SceneLoaderUtils::LoadLevelAsync(level, true);
}

// The player is not left in front of a screen that never ends.
void Pv_SceneLoader::_abandon() {
  FinishLoad = true;
  SetRootUIEnable(false);
  SetAlpha(FadeImageCanvas, 0);
  GiveUpLoading();
}

std::shared_ptr<engine::SceneLoad> Pv_SceneLoader::UnloadLevel(const std::string& level) {
  const std::shared_ptr<engine::SceneLoad> unloading = engine::Scenes::Unload(level);
  if (const auto bundles = AssetBundleManager::Instance()) bundles->UnloadAssetBundle(BundleOf(level), false);
  return unloading;
}

engine::Task Pv_SceneLoader::PreloadScene(std::string level) {
  if (engine::Scenes::Find(level) || !m_kSceneBundleLoadOps.Add(level, nullptr)) co_return;
  if (!AssetBundleManager::UseAssetBundle) {
    m_kSceneLoadOp = Pv_SceneLoaderUtils::LoadLevelAsync(level, true);
    co_return;
  }
  const std::string bundle = BundleOf(level);
  while (!AssetBundleManager::Instance()->GetLoadedAssetBundle(bundle)) co_await engine::NextFrame();
  // Somebody may have wanted it meanwhile, and loads it.
  if (m_kSceneBundleLoadOps.Has(level))
    m_kSceneBundleLoadOps.Set(level, AssetBundleManager::Instance()->LoadLevelAsync(bundle, level, true));
}

// ---- What the player sees meanwhile

void Pv_SceneLoader::OnStep() {
  if (!m_bIsOperationStarted || !async) return;
  _stepTips();
  _stepBar();
  if (SkipType == SceneSkipType::AnyKey && canSkipWithKey && engine::Input::Current().AnyKeyPressed())
    LoadNextScene();
}

void Pv_SceneLoader::_stepTips() {
  curLoadingTime = UT_TimeManager::Instance()->GetProcessTime();
  if (curLoadingTime - lastLoadingTime <= 1) return;
  lastLoadingTime = curLoadingTime;
  if (++startLoadingTime != loadingSpaceTime) return;
  startLoadingTime = 0;
  _showRandomTip();
}

void Pv_SceneLoader::_showRandomTip() {
  if (!LoadingTipText) return;
  const CF_LoadingTips& tips = *LC_DBManager::Instance()->m_kCSVLoadingTips;
  const auto count = static_cast<int32_t>(tips.m_kDataEntryTable.Size());
  const auto* tip = count > 1 ? tips.GetEntryPtr(engine::Random::Range(1, count)) : nullptr;
  LoadingTipText->SetContent(tip ? LC_DBHelper::GetString(tip->LanguageID) : "");
}

void Pv_SceneLoader::_stepBar() {
  const float target = async->Progress() + (SkipType == SceneSkipType::InstantComplete ? 0 : 0.1f);
  const float fraction = engine::Clamp01(DeltaTime() * SceneSmoothLoad);
  lerpValue = engine::Lerp(LoadBarSlider ? LoadBarSlider->Value() : lerpValue, target, fraction);
  if (LoadBarSlider) LoadBarSlider->SetValue(lerpValue);
  if ((async->Done() || lerpValue > 0.99f) && !FinishLoad) _finish();
}

void Pv_SceneLoader::_finish() {
  FinishLoad = true;
  UI_Helper::SetActive(FlashImage, true);
  if (SkipType == SceneSkipType::AnyKey) canSkipWithKey = true;
  if (SkipType == SceneSkipType::Instant || SkipType == SceneSkipType::InstantComplete) LoadNextScene();
  if (FinishSound) engine::AudioSource::PlayAt(FinishSound, GetTransform().Position(), FinishSoundVolume);
  if (LoadingBarAlpha && FadeLoadingBarOnFinish) RunTask(_fadeLoadingBar());
}

engine::Task Pv_SceneLoader::_fadeLoadingBar() {
  co_await engine::Seconds(1);
  while (LoadingBarAlpha->Alpha() > 0) {
    Fade(*LoadingBarAlpha, -DeltaTime() * FadeOutSpeed);
    co_await engine::NextFrame();
  }
}

void Pv_SceneLoader::_startAudioFade(bool bIn) {
  EndTask(m_kAudioFade);
  m_kAudioFade = RunTask(_fadeAudio(bIn));
}

engine::Task Pv_SceneLoader::_fadeAudio(bool bIn) {
  const float speed = bIn ? FadeAudioSpeed : -3 * FadeAudioSpeed;
  while (bIn ? Source->Volume() < AudioVolume : Source->Volume() > 0) {
    Source->SetVolume(engine::Clamp01(Source->Volume() + DeltaTime() * speed));
    co_await engine::EndOfFrame();
  }
}

// ---- The loaded scene

void Pv_SceneLoader::LoadNextScene() {
  // A button or key may come too early, and again when the scene is on its way.
  if (!FinishLoad || !std::exchange(m_bIsOperationStarted, false)) return;
  if (BackgroundAudio && Source) _startAudioFade(false);
  RunTask(_handOver());
}

engine::Task Pv_SceneLoader::_handOver() {
  if (async) {
    async->SetAllowActivation(true);
    while (!async->Done()) co_await engine::NextFrame();
  }
  // Whatever goes wrong in the new scene, the screen in front of it goes.
  engine::Guarded(*this, [this] { LC_SceneManager::Instance()->OnLoadScene(m_kLoadedSceneResName); });
  if (!FinishLoad) co_return;  // the scene has asked for another one

  SetRootUIEnable(false);
  if (const auto background = Pv_SceneLoaderBackGround::Instance()) background->ShowOrHide(false, true);
  UI_Helper::SetActive(m_kLoadSceneProgressUI, false);
  SetAlpha(FadeImageCanvas, 1);

  // The scene's buildings come in the next frames: the player needn't watch them pop up.
  constexpr float longest = 0.8f;
  const double end = engine::Clock::Real() + longest;
  while (UT_PrefabLoadingQueueManager::Instance()->QueueCount() > 0 && engine::Clock::Real() < end)
    co_await engine::NextFrame();

  while (FadeImageCanvas && FadeImageCanvas->Alpha() > 0) {
    Fade(*FadeImageCanvas, -DeltaTime() * FadeInSpeed);
    co_await engine::NextFrame();
  }
  if (LoadingTipText) LoadingTipText->SetContent("");
}

void Describe(engine::Class<Pv_SceneLoader>& type) {
  using T = Pv_SceneLoader;
  using enum T::SceneSkipType;
  type.Base<engine::Behaviour>()
      .Enum<Button, Instant, InstantComplete, AnyKey>()
      .Field<&T::SkipType>()
      .Field<&T::SceneSmoothLoad>()
      .Field<&T::FadeInSpeed>()
      .Field<&T::FadeOutSpeed>()
      .Field<&T::useTimeScale>()
      .Field<&T::FadeLoadingBarOnFinish>()
      .Field<&T::loadingSpaceTime>()
      .Field<&T::AudioVolume>()
      .Field<&T::FadeAudioSpeed>()
      .Field<&T::FinishSoundVolume>()
      .Field<&T::FinishSound>()
      .Field<&T::BackgroundAudio>()
      .Field<&T::LoadBarSlider>()
      .Field<&T::RootUI>()
      .Field<&T::m_kLauncherProgressUI>()
      .Field<&T::m_kLoadSceneProgressUI>()
      .Field<&T::FlashImage>()
      .Field<&T::LoadingTipText>()
      .Field<&T::FadeImageCanvas>()
      .Property<&T::pro_FinishedLoad>()
      .Property<&T::IsOperationStarted, &T::SetIsOperationStarted>()
      .Method<&T::LoadNextScene>()
      .Method<&T::SetRootUIEnable>();
}
