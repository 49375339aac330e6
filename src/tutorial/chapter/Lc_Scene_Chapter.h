#pragma once

#include <vector>

#include "app/scenes/LC_SceneBase.h"
#include "engine/graphics/Camera.h"
#include "engine/lua/LuaTable.h"

// The map of the story's chapters.
class Lc_Scene_Chapter : public LC_SceneBase {
 public:
  void ShowScene() override;
  void HideScene() override;

  // The chapter that is chosen at first: that of a stage, or one by its number from 1 on.
  void SetDefaultIndex(int32_t index, int32_t difficulty, int32_t mapId);
  void SetDifficulty(int32_t difficulty) { m_iDifficulty = difficulty; }
  // As if the player had tapped it.
  void SelectChapter(int32_t index, int32_t difficulty, int32_t mapId);

  int32_t DefaultIndex() const { return m_iDefaultIndex; }
  int32_t Difficulty() const { return m_iDifficulty; }

  engine::Ref<engine::Camera> m_kCamera;
  std::vector<engine::Ref<engine::SceneObject>> m_kChapterIndexUIList;
  engine::LuaFunction m_kClickFunc;  // of the script that shows the chapters

 private:
  friend void Describe(engine::Class<Lc_Scene_Chapter>& type);

  bool Has(int32_t index) const {
    return index >= 1 && index <= static_cast<int32_t>(m_kChapterIndexUIList.size());
  }

  int32_t m_iDefaultIndex = 0;
  int32_t m_iDifficulty = 0;
};
