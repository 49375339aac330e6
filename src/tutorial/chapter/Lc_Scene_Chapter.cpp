#include "tutorial/chapter/Lc_Scene_Chapter.h"

#include "config/LC_DBManager.h"
#include "config/cells/Player.h"
#include "engine/core/Class.h"

void Lc_Scene_Chapter::ShowScene() {
  LC_SceneBase::ShowScene();
  Owner()->SetActive(true);
}

void Lc_Scene_Chapter::HideScene() {
  Owner()->SetActive(false);
}

void Lc_Scene_Chapter::SetDefaultIndex(int32_t index, int32_t difficulty, int32_t mapId) {
  if (mapId >= 1) {
    const auto* stage = LC_DBManager::Instance()->m_kCSVMapListConfig->GetEntryPtr(mapId);
    if (!stage) return;
    const cells::Chapter chapter = cells::ChapterOf(stage);
    index = chapter.index;
    difficulty = chapter.difficulty;
  }
  if (!Has(index)) return;
  m_iDefaultIndex = index;
  if (difficulty > 0) m_iDifficulty = difficulty;
}

void Lc_Scene_Chapter::SelectChapter(int32_t index, int32_t difficulty, int32_t mapId) {
  if (!Has(index) || !m_kClickFunc) return;
  if (difficulty != 0) m_iDifficulty = difficulty;
  m_kClickFunc(m_kChapterIndexUIList[index - 1], index, difficulty, mapId);
}

void Describe(engine::Class<Lc_Scene_Chapter>& type) {
  using T = Lc_Scene_Chapter;
  type.Base<LC_SceneBase>()
      .Field<&T::m_kCamera>()
      .Field<&T::m_kChapterIndexUIList>()
      .Field<&T::m_kClickFunc>()
      .Method<&T::SetDefaultIndex>()
      .Method<&T::SetDifficulty>()
      .Method<&T::SelectChapter>();
}
