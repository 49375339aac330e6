#include "tutorial/story/TalkSections.h"

#include "engine/codecs/Text.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/story/CutScenes.h"

TalkSectionBase::TalkSectionBase(const Row& kRow, const char* kScreen)
    : LC_BeginnerTutorialSectionBase(kRow), m_kScreen(kScreen) {
  const auto lines = LC_StoryTalkSection::ReadTalk(kRow.TalkContent, kRow.TalkModelInfo);
  if (!lines) throw std::invalid_argument("Tutorial section config error.");
  m_kTalkList = *lines;
}

void TalkSectionBase::Start() {
  LC_BeginnerTutorialSectionBase::Start();
  m_iCurTalkIndex = 0;
  m_bComplete = false;
  const engine::Callback<void(int32_t)> onContinue = engine::Bind<&TalkSectionBase::_continueCallback>(this);
  const engine::Callback<void()> onSkip = engine::Bind<&TalkSectionBase::_skipCallback>(this);
  UI_Manager::Instance()->UnLoadUISystem(m_kScreen);  // an open one would keep its lines
  ScreenScript::Open(m_kScreen, "lua_UT_Helper.CreateStoryTalkTable", m_kTalkList, onContinue, onSkip);
}

void TalkSectionBase::End() {
  const bool hasStarted = State() != SectionState::SS_IDLE;
  LC_BeginnerTutorialSectionBase::End();
  if (hasStarted) UI_Manager::Instance()->UnLoadUISystem(m_kScreen);
}

bool LC_BeginnerTutorialSection_Talk::UpdateLogic(double fProcessTime) {
  // Without its screen nobody would ever end it.
  if (m_bComplete || _hasLivedItsTime(fProcessTime) || !_isScreenOpen()) return false;
  _showTutorialUI();
  return true;
}

bool TalkSectionBase::_isScreenOpen() const {
  return UI_Manager::Instance()->IsUIOpened(m_kScreen);
}

void LC_BeginnerTutorialSection_Talk::_showTutorialUI() const {
  if (m_kRow.UIType.empty()) return;
  if (const auto focus = ScreenScript::MakeTable("lua_UT_Helper.CreateTransformOffsetTable", m_kRow.UIType,
                                                 m_kRow.TargetNode, m_kRow.CopyNode, m_kFocus.position,
                                                 m_kFocus.rotation, m_kFocus.scale))
    ScreenScript::Call(TutorialScreens::overlay, "RefreshTalkUI", focus);
}

void LC_BeginnerTutorialSection_Talk::_continueCallback(int32_t iTalkIndex) {
  TalkSectionBase::_continueCallback(iTalkIndex);
  _report(engine::Concat(":", iTalkIndex, "/", m_kTalkList.size()));
}

void LC_BeginnerTutorialSection_Talk::_skipCallback() {
  TalkSectionBase::_skipCallback();
  _report(engine::Concat(":", int64_t{m_iCurTalkIndex} + 1, "/", m_kTalkList.size()));
}

LC_BeginnerTutorialSection_TalkTimeLine::LC_BeginnerTutorialSection_TalkTimeLine(const Row& kRow)
    : TalkSectionBase(kRow, screen) {
  for (const auto& line : m_kTalkList) line->m_fMaskAlpha = 0.4f;
}

void LC_BeginnerTutorialSection_TalkTimeLine::_skipCallback() {
  TalkSectionBase::_skipCallback();
  End();
}

void LC_BeginnerTutorialSection_TalkTimeLine::End() {
  TalkSectionBase::End();
  if (const auto cutScene = engine::Scenes::FindFirst<LC_CutScene_TimeLine>())
    cutScene->Play(m_OnFinishGotoNextTimeLine);
}
