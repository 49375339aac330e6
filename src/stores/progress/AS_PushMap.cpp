#include "stores/progress/AS_PushMap.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "config/cells/Player.h"
#include "stores/StoreValue.h"

void AS_PushMap::ReUse() {
  m_kMapDic.Clear();
  m_kChapterDic.Clear();
  m_kChapterStarBoxDic.Clear();
}

bool AS_PushMap::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_Asset_MapList_PB>(form, "as_maplist");
  if (!value) return false;
  ReUse();
  for (const auto* lists : {&value->mapLists, &value->eilteMapLists})
    for (const auto& list : *lists) {
      m_kMapDic.Set(list->type, list);
      for (const auto& chapter : list->chapters) {
        const auto id = static_cast<int32_t>(chapter->chapterId);
        m_kChapterDic.Set(id, chapter);
        if (chapter->starBox) m_kChapterStarBoxDic.Set(id, chapter->starBox);
      }
    }
  return true;
}

static const CF_SceneList::DataEntry* FindChapterRow(int32_t chapter) {
  return LC_DBManager::Instance()->m_kCSVSceneList->GetEntryPtr(chapter);
}

uint32_t AS_PushMap::GetCurrentMapID(uint32_t uiDifficulty) const {
  const auto* list = uiDifficulty == 1 ? m_kMapDic.Find(uiDifficulty) : nullptr;
  return list ? (*list)->currentMapID : 0;
}

static const CF_MapList::DataEntry* FindStageRow(uint32_t stage) {
  return LC_DBManager::Instance()->m_kCSVMapListConfig->GetEntryPtr(static_cast<int32_t>(stage));
}

int32_t AS_PushMap::GetCurentMapIndex(uint32_t uiDifficulty) const {
  return cells::ChapterOf(FindStageRow(GetCurrentMapID(uiDifficulty))).index;
}

uint32_t AS_PushMap::GetChapterTotalStarNum(int32_t iChapter) const {
  const auto* box = m_kChapterStarBoxDic.Find(iChapter);
  return box ? (*box)->startNum : 0;
}

bool AS_PushMap::IsChapterUnlocked(int32_t iChapter) const {
  const auto* row = FindChapterRow(iChapter);
  if (!row) return false;
  if (row->Difficulty == 2)
    return m_kChapterDic.Has(iChapter) &&
           int64_t{GetChapterTotalStarNum(row->NormalChapter)} >= row->UnloclStarLimit;
  const auto* current = FindStageRow(GetCurrentMapID(1));
  return row->Difficulty == 1 && current && current->SceneID >= iChapter;
}

bool AS_PushMap::IsChapterCompleted(int32_t iChapter) const {
  const auto* row = FindChapterRow(iChapter);
  const auto* list = row ? m_kMapDic.Find(static_cast<uint32_t>(row->Difficulty)) : nullptr;
  if (!list) return false;
  const auto& chapters = (*list)->chapters;
  const auto chapter = std::ranges::find_if(
      chapters, [&](const auto& each) { return each->chapterId == static_cast<uint32_t>(iChapter); });
  if (chapter == chapters.end()) return false;
  const auto& maps = (*chapter)->mapInfos;
  return maps.size() > 5 && maps.front()->star != 0 && maps.back()->star != 0;
}

bool AS_PushMap::CanGetBox(int32_t iChapter) const {
  const auto* row = FindChapterRow(iChapter);
  const auto* stars = m_kChapterStarBoxDic.Find(iChapter);
  if (!row || !stars) return false;
  const auto& taken = (*stars)->rewardedBoxIdxs;
  uint32_t box = 0;
  for (const int64_t needed : cells::BoxThresholds(row->SceneReward)) {
    if ((*stars)->startNum >= needed && std::ranges::find(taken, box) == taken.end()) return true;
    ++box;
  }
  return false;
}
