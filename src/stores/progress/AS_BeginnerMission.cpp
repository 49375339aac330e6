#include "stores/progress/AS_BeginnerMission.h"

#include "engine/animation/Tweens.h"
#include "net/PendingRequest.h"
#include "protocol/Task.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "ui/lua/ScreenScript.h"
#include "util/LC_Helper.h"

void AS_BeginnerMission::ReUse() {
  m_iCurrentChapter = 0;
  m_kChapterRewardMap.Clear();
  m_kMissionRewardMap.Clear();
}

bool AS_BeginnerMission::_takeAnswer(const NW_DataForm& form) {
  const Value value = TakeValue<Protocol::ST_Asset_Chapters_PB>(form, "as_userchapters");
  if (value) _take(value);
  return value != nullptr;
}

void AS_BeginnerMission::_take(Value value) {
  ReUse();
  m_iCurrentChapter = value->curChapter;
  m_bOldPlayer = value->chapters.empty();
  for (const auto& chapter : value->chapters) {
    m_kChapterRewardMap.Set(chapter->chapterID, chapter->reward);
    for (const auto& task : chapter->tasks)
      m_kMissionRewardMap.Set(task->taskID, {task->taskID, task->reward, task->progress});
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_BEGINNERMISSION);
  RefreshMainUIMissionBtn();
  m_kLastValue = std::move(value);
}

std::shared_ptr<void> AS_BeginnerMission::ExpectNews() {
  const auto takeBack = [this, former = m_kLastValue] {
    if (!former || m_kLastValue != former) return;
    _take(former);
    _notify();
  };
  const auto wait = [this, takeBack] { engine::Tweens::Call(PendingRequest::untilNews, {this, takeBack}); };
  return {nullptr, [onEnd = engine::Callback<void()>{this, wait}](void*) { onEnd(); }};
}

void AS_BeginnerMission::RefreshMainUIMissionBtn() {
  ScreenScript::Call("UI_SYSTEM_MAINCITYUI", "RefreshMissionBtn");
}

void AS_BeginnerMission::SetChapterRewardStatus(uint32_t uiChapter, uint32_t uiStatus) {
  if (uint32_t* status = m_kChapterRewardMap.Find(uiChapter)) *status = uiStatus;
}

void AS_BeginnerMission::Test_FinishCurrentTasks() {
  if (m_iCurrentChapter < 1 || m_iCurrentChapter > 6) return;
  const uint32_t taskCount = m_iCurrentChapter < 5 ? 5 : 6;
  for (uint32_t i = 1; i <= taskCount; ++i)
    if (MissionTaskData* task = m_kMissionRewardMap.Find(6000000 + m_iCurrentChapter * 100 + i))
      task->Progress = 10;
  ScreenScript::Call("UI_SYSTEM_BEGINNER_MISSION", "RefreshMissionDetailUI");
  _notify();
}
