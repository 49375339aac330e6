#include "tutorial/story/TimelineClips.h"

#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "tutorial/story/LC_DrawCardDirector.h"
#include "tutorial/story/OnSkip.h"
#include "tutorial/story/TalkSections.h"
#include "ui/lua/ScreenScript.h"

using engine::LuaFunction;
using engine::Ref;

// ---------------------------------------------------------------- cut scenes

StroyTalk::StroyTalk() = default;
StroyTalk::~StroyTalk() = default;

void StroyTalk::OnInitialised() {
  const auto* row = LC_DBManager::Instance()->m_kCSVTutorialSection->GetEntryPtr(configID);
  if (!row) return;
  kSectionLogic = engine::Make<LC_BeginnerTutorialSection_TalkTimeLine>(*row);
  kSectionLogic->SetFinishiTimeLineIndex(NextIndex);
}

void StroyTalk::OnTriggered() {
  if (kSectionLogic) kSectionLogic->Start();
}

void SceneChanger::OnTriggered() {
  Pv_SceneLoaderBackGround::Instance()->ShowOrHide(true, false);
  OnSkip::LeaveForLogin(unloadName, loadName, "End_TimeLine");
}

void MeshAnimation::OnSequenceStarted() {
  if (!gameObject) return;
  animator = bChild ? gameObject->GetAllBelow<engine::BakedClipPlayer>(true)
                    : gameObject->GetAll<engine::BakedClipPlayer>();
}

void MeshAnimation::OnTriggered() {
  for (const Ref<engine::BakedClipPlayer>& player : animator)
    if (player && player->SetWrap(animationIndex, wrapMode)) player->Play(animationIndex, false, Wrap::Loop);
}

// ---------------------------------------------------------------- the card show

static constexpr char poolScreen[] = "UI_SYSTEM_NEWDRAWCARD", cardScreen[] = "UI_SYSTEM_NEWDRAWCARD_ITEMSHOW";

static void CallWithPool(const char* name) {
  const LuaFunction pool = ScreenScript::Function(poolScreen, "GetPoolCardID"),
                    function = ScreenScript::Function(poolScreen, name);
  if (pool && function) function(pool(true));
}

void DrawCardIdle::OnTriggered() {
  LC_DrawCardDirector::Instance()->OnPlayRobotIdle();
}

void LoadHeroDetailInfo::OnTriggered() {
  ScreenScript::Open("UI_SYSTEM_NEWDRAWCARD_HEROINFO",
                     engine::LuaTable(ScreenScript::Function(cardScreen, "SetHeroInfoData")(true)));
}

void LoadItemInfo::OnTriggered() {
  CallWithPool("OnClickDrawCard");
}

void LoadResltUI::OnTriggered() {
  ScreenScript::Function(cardScreen, "LoadResultUI")();
}

void LoadTailGfx::OnTriggered() {
  CallWithPool("LoadTailGfx");
}

void Describe(engine::Class<StroyTalk>& type) {
  type.Base<engine::SequenceEvent>().Field<&StroyTalk::configID>().Field<&StroyTalk::NextIndex>();
}

void Describe(engine::Class<SceneChanger>& type) {
  type.Base<engine::SequenceEvent>().Field<&SceneChanger::loadName>().Field<&SceneChanger::unloadName>();
}

void Describe(engine::Class<MeshAnimation>& type) {
  using T = MeshAnimation;
  type.Base<engine::SequenceEvent>()
      .Field<&T::gameObject>()
      .Field<&T::bChild>()
      .Field<&T::animationIndex>()
      .Field<&T::wrapMode>();
}
