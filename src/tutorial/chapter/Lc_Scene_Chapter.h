#pragma once

#include <string>
#include <vector>

#include "app/scenes/LC_SceneBase.h"
#include "engine/graphics/Camera.h"

class CA_Controller_Chapter;
class LC_LuaComponent;
namespace engine {
class SpriteRenderer;
struct TapGesture;
}  // namespace engine

// The map of the campaign's chapters. It shows how far the player is, and tells the screen
// UI_SYSTEM_PUSHMAP_MAIN of taps and selections. Chapters are numbered from 1; difficulty 2 has the elite
// ones.
class Lc_Scene_Chapter : public LC_SceneBase {
 public:
  Lc_Scene_Chapter() { m_eSceneType = SceneType::ST_3D_CHAPTER; }

  void OnInit() override;
  void OnUnInit() override;
  void ShowScene() override;
  void HideScene() override;

  // The chapter to select once the screen is open: that of a stage, or else one by its number.
  void SetDefaultIndex(int32_t index, int32_t difficulty, int32_t mapId);
  void SetDifficulty(int32_t difficulty);
  // Difficulty 0 keeps the present one.
  void SelectChapter(int32_t index, int32_t difficulty, int32_t mapId);
  void SelectChapter(int32_t mapId);

  engine::Ref<engine::Camera> m_kCamera;
  // The marker with each chapter's number. Its parent's parent is the chapter's node.
  std::vector<engine::Ref<engine::SceneObject>> m_kChapterIndexUIList;

 private:
  friend void Describe(engine::Class<Lc_Scene_Chapter>& type);

  using Sprites = std::vector<engine::Ref<engine::SpriteRenderer>>;
  enum class ChapterState { Locked, Open, Completed };

  void OnEnabled() override { m_bInitialized = false; }
  void OnStarted() override { OnInit(); }
  void OnStep() override;

  void OnTap(const engine::TapGesture& kGesture);
  bool _has(int32_t index) const { return index >= 1 && index <= std::ssize(m_kChapterIndexUIList); }
  ChapterState _stateOf(int32_t iPosition) const;
  void _refreshChapterState();

  engine::Ref<CA_Controller_Chapter> m_kCaController;
  std::string m_ClickFuncName;                             // in the screen's script
  Sprites m_kChapterStateBgList, m_kRemindList;            // of each chapter
  Sprites m_kISpriteList, m_kVSpriteList, m_kXSpriteList;  // the letters of all Roman numerals

  engine::Ref<LC_LuaComponent> m_luaCom;
  bool m_bInitialized = false;  // the screen has been found
  int32_t m_nDifficulty = 1;
  int32_t m_nDefualtIndex = 0, m_nDefaultMapId = 0;
};
