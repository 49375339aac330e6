#include "battle/replay/tutorial/BattleTutorialManager.h"

#include "battle/replay/camera/CameraController_Battle_2.h"
#include "battle/replay/front/BattleScripts.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "battle/replay/world/BattleController.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/timeline/ActorEvents.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "tutorial/story/LC_StoryTalkSection.h"
#include "util/UT_Math.h"

namespace {

constexpr auto timelinePool = UT_PrefabPoolManager::PrefabType::PT_GUIDE_RTS;
constexpr const char* timelineName = "NoviceGuide";
constexpr const char* talkScreen = "UI_SYSTEM_STORY_TALK";

}  // namespace

void BattleTutorialManager::Init() {
  _closeTalk();
  cTime = 0;
  SectionIndex = 0;
  TutorialSectionList.clear();
  if (const auto* row = LC_DBManager::Instance()->m_kCSVTutorial->GetEntryPtr(BeginnerTutorialID))
    for (const std::string_view id : engine::Split(row->SectionList, '|'))
      TutorialSectionList.push_back(UT_Math::ParseInt(id));

  CancelCalls();
  CallLater("ShowExitButton", SHOW_EXIT_BUTTON_TIME);
  CallLater("AutoQuit", AUTO_QUIT_TIME);
  _playTimeline();
}

void BattleTutorialManager::_playTimeline() {
  if (!timeLineGo) timeLineGo = engine::Scenes::FindObject(timelineName);
  if (!timeLineGo) {
    if (!std::exchange(isTimelinePooled, true)) AssetBundleManager::Instance()->LoadAssetBundle(timelinePool);
    timeLineGo = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(timelinePool, timelineName);
    if (!timeLineGo) return;
    timeLineGo->GetTransform().SetPosition({-295, -276, -252});
  }
  if (const auto view = BattleController::Instance()->BattleCamera();
      view && !view->Get<engine::CameraDriver>())
    view->Owner()->Add<engine::CameraDriver>();
  timeLineGo->GetTransform().Child("Timeline/Timeline_01")->Get<engine::Sequence>()->Play();
}

void BattleTutorialManager::DestroySelf() {
  _closeTalk();
  if (const auto view = BattleController::Instance()->BattleCamera())
    if (const auto driver = view->Get<engine::CameraDriver>()) engine::Destroy(driver);
  if (isTimelinePooled) {
    UT_PrefabPoolManager::Instance()->Dealloc(timelinePool, timeLineGo);
    AssetBundleManager::Instance()->UnloadAssetBundle(timelinePool, false);
  }
  engine::DestroyNow(Owner());
}

// ---------------------------------------------------------------- talks

void BattleTutorialManager::OnStep() {
  const float seconds = engine::Clock::Delta();
  cTime += seconds;
  if (SectionIndex >= TutorialSectionList.size()) return;
  const auto* row =
      LC_DBManager::Instance()->m_kCSVTutorialSection->GetEntryPtr(TutorialSectionList[SectionIndex]);
  if (!row) return;

  if (cTime > static_cast<float>(row->TutorialStartTime) && std::exchange(ShowSectionID, row->ID) != row->ID)
    ShowTalkUI(*row);
  if (ShowSectionID != 0) UIShowTime += seconds;
  if (row->TutorialLiveTime > 0 && UIShowTime > static_cast<float>(row->TutorialLiveTime)) _skipCallback();
}

void BattleTutorialManager::ShowTalkUI(const CF_BeginnerTutorialSection::DataEntry& row) {
  const auto lines = LC_StoryTalkSection::ReadTalk(row.TalkContent, row.TalkModelInfo);
  if (!lines) return engine::Log::Error("Tutorial section config error.");
  const engine::Callback<void(int32_t)> onContinue =
      engine::Bind<&BattleTutorialManager::_continueCallback>(this);
  const engine::Callback<void()> onSkip = engine::Bind<&BattleTutorialManager::_skipCallback>(this);
  ScreenScript::Open(talkScreen, "lua_UT_Helper.CreateStoryTalkTable", *lines, onContinue, onSkip);
}

void BattleTutorialManager::_skipCallback() {
  ++SectionIndex;
  _closeTalk();
}

void BattleTutorialManager::_closeTalk() {
  UIShowTime = 0;
  if (std::exchange(ShowSectionID, 0) != 0) BattleScripts::Close(talkScreen);
}

// ---------------------------------------------------------------- the way out

void BattleTutorialManager::ShowExitButton() {
  BattleScripts::TellScreen("ShowExitButton");
}

void BattleTutorialManager::AutoQuit() {
  LC_ECSBattleManager::Instance()->CloseTutorialBattle();
}

void Describe(engine::Class<BattleTutorialManager>& type) {
  using T = BattleTutorialManager;
  type.Base<engine::Behaviour>().Method<&T::ShowExitButton>().Method<&T::AutoQuit>();
}
