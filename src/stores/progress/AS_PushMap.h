#pragma once

#include <memory>

#include "engine/core/OrderedMap.h"
#include "protocol/Battle.h"
#include "stores/AS_Base.h"

// How far the player is on the map of stages. Chapters go by their ids in CF_SceneList; difficulty 1 is that
// of the normal ones, 2 of the elite ones.
class AS_PushMap : public AS_Base {
 public:
  void ReUse() override;

  // The stage that the player has come to, and the number of its chapter; both 0 but for difficulty 1.
  uint32_t GetCurrentMapID(uint32_t uiDifficulty) const;
  int32_t GetCurentMapIndex(uint32_t uiDifficulty) const;

  uint32_t GetChapterTotalStarNum(int32_t iChapter) const;
  bool IsChapterUnlocked(int32_t iChapter) const;
  bool IsChapterCompleted(int32_t iChapter) const;
  // Whether there are stars enough for a box that wasn't taken yet.
  bool CanGetBox(int32_t iChapter) const;

  engine::OrderedMap<uint32_t, std::shared_ptr<Protocol::ST_MapList_Info_PB>> m_kMapDic;  // by difficulty
  engine::OrderedMap<int32_t, std::shared_ptr<Protocol::ST_Chapter_PB>> m_kChapterDic;
  engine::OrderedMap<int32_t, std::shared_ptr<Protocol::ST_StarBox_PB>> m_kChapterStarBoxDic;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
