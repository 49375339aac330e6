/*
 * Draws each chapter's marker as locked, open or completed, and hands selections and taps to a Lua
 * function of the campaign screen. ShowScene calls OnInit, which registers the tap and progress
 * callbacks; HideScene calls OnUnInit, which takes them back. OnStep then looks for the screen,
 * and once its script is there it selects the default chapter and taps begin to count.
 * SetDefaultIndex therefore has to come before that step, and HideScene forgets the default. The
 * markers, the selections and the taps share one difficulty.
 */
#include "tutorial/chapter/Lc_Scene_Chapter.h"

#include <charconv>

#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "config/LC_DBManager.h"
#include "config/cells/Player.h"
#include "engine/core/Class.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/physics/Physics.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/progress/AS_PushMap.h"
#include "tutorial/chapter/CA_Controller_Chapter.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/GesturesManager.h"

using engine::Bind;
using engine::Ref;

namespace {

constexpr char atlas[] = "UI3_2Atlas";
constexpr int32_t lastNormalChapter = 20;

std::optional<cells::Chapter> ChapterOfStage(int32_t mapId) {
  const auto* stage =
      mapId >= 1 ? LC_DBManager::Instance()->m_kCSVMapListConfig->GetEntryPtr(mapId) : nullptr;
  return stage ? std::optional(cells::ChapterOf(stage)) : std::nullopt;
}

// 12 for "UI_WorldMap_Plane_01 (12)".
std::optional<int32_t> PlaneNumber(std::string_view name) {
  // The prefix may stand anywhere in the name. What follows is cut at the closing bracket and has
  // to be a number to its last character, so "(12)" gives 12, while "(12a)", "()" and a number too
  // large for int32_t give nothing.
  constexpr std::string_view prefix = "UI_WorldMap_Plane_01 (";
  const size_t start = name.find(prefix);
  if (start == name.npos) return {};
  name.remove_prefix(start + prefix.size());
  name = name.substr(0, name.find(')'));
  int32_t number = 0;
  const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
  return error == std::errc() && end == name.data() + name.size() ? std::optional(number) : std::nullopt;
}

void Show(const Ref<engine::SpriteRenderer>& renderer, const char* atlasName, const char* sprite) {
  renderer->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite(atlasName, sprite));
}

}  // namespace

// ---------------------------------------------------------------- showing and hiding

void Lc_Scene_Chapter::OnInit() {
  GameMain::Instance()->SetChapterCameraController(m_kCaController);
  GesturesManager::Instance()->AddTapCallBack(Bind<&Lc_Scene_Chapter::OnTap>(this));
  m_kCamera->Owner()->SetActive(true);
  for (const auto& letter : m_kISpriteList) Show(letter, atlas, "I");
  for (const auto& letter : m_kVSpriteList) Show(letter, atlas, "V");
  for (const auto& letter : m_kXSpriteList) Show(letter, atlas, "X");
  _refreshChapterState();
  Store<AS_PushMap>()->AddNotify(Bind<&Lc_Scene_Chapter::_refreshChapterState>(this));
}

void Lc_Scene_Chapter::OnUnInit() {
  // Undoes what OnInit registered, so that a hidden map gets no taps. With index 0 the next
  // showing selects nothing by itself unless SetDefaultIndex is called again, since _has(0) is
  // false.
  GameMain::Instance()->SetChapterCameraController(nullptr);
  GesturesManager::Instance()->RemoveTapCallBack(Bind<&Lc_Scene_Chapter::OnTap>(this));
  Store<AS_PushMap>()->RemoveNotify(Bind<&Lc_Scene_Chapter::_refreshChapterState>(this));
  m_nDifficulty = 1;
  m_nDefualtIndex = m_nDefaultMapId = 0;
}

void Lc_Scene_Chapter::ShowScene() {
  LC_SceneBase::ShowScene();
  // The game's camera would follow the drags on this map.
  GameMain::Instance()->m_kMainCamera->SetCameraControllerTypeAllDisable();
  Owner()->SetActive(true);
  m_bInitialized = false;  // a scene that was just loaded has been active before its default was set
  OnInit();
  AD_AudioManager::Instance()->PlayBGM("bgm_city", 1);
}

void Lc_Scene_Chapter::HideScene() {
  Owner()->SetActive(false);
  OnUnInit();
}

// ---------------------------------------------------------------- how far the player is

void Lc_Scene_Chapter::SetDifficulty(int32_t difficulty) {
  m_nDifficulty = difficulty;
  _refreshChapterState();
}

Lc_Scene_Chapter::ChapterState Lc_Scene_Chapter::_stateOf(int32_t iPosition) const {
  using enum ChapterState;
  const AS_PushMap& progress = *Store<AS_PushMap>();
  // The store's ids count chapters from 0, the index counts from 1: the fifth chapter of
  // difficulty 2 has position 4, id 204 and index 5.
  const int32_t id = m_nDifficulty * 100 + iPosition, index = iPosition + 1;
  if (m_nDifficulty == 2)
    return progress.IsChapterCompleted(id) ? Completed : progress.IsChapterUnlocked(id) ? Open : Locked;

  const int32_t current = progress.GetCurentMapIndex(m_nDifficulty);
  // With 7 as the current chapter, 1 to 6 are completed, 7 is open and 8 onwards are locked.
  if (index != current) return index < current ? Completed : Locked;
  // For chapter 20 the store is asked as well, or the last chapter would still show as open when
  // it is completed.
  return index == lastNormalChapter && progress.IsChapterCompleted(id) ? Completed : Open;
}

void Lc_Scene_Chapter::_refreshChapterState() {
  using enum ChapterState;
  // The three lists run in parallel by position. The backgrounds set the length, and at() throws
  // if either of the other lists is shorter.
  for (int32_t position = 0; position < std::ssize(m_kChapterStateBgList); ++position) {
    const ChapterState state = _stateOf(position);
    Show(m_kChapterStateBgList[position], atlas,
         state == Completed ? "BG_G"
         : state == Open    ? "BG_R"
                            : "BG_LOCK");
    m_kChapterIndexUIList.at(position)->SetActive(state != Locked);
    const Ref<engine::SpriteRenderer> reminder = m_kRemindList.at(position);
    Show(reminder, "UI3_1Atlas", "UI_icon_base_remind");
    reminder->Owner()->SetActive(Store<AS_PushMap>()->CanGetBox(m_nDifficulty * 100 + position));
  }
}

// ---------------------------------------------------------------- choosing a chapter

void Lc_Scene_Chapter::OnStep() {
  // Searches on each step until the screen and its script are found, then not again before
  // OnEnabled or ShowScene resets m_bInitialized.
  if (m_bInitialized) return;
  const Ref<engine::SceneObject> screen = UI_Manager::Instance()->GetUISystem("UI_SYSTEM_PUSHMAP_MAIN");
  m_luaCom = screen ? screen->Get<LC_LuaComponent>() : nullptr;
  m_bInitialized = bool(m_luaCom);
  // Without a script SelectChapter returns at once, so this takes effect only on the step that
  // finds it.
  SelectChapter(m_nDefualtIndex, m_nDifficulty, m_nDefaultMapId);
}

void Lc_Scene_Chapter::SetDefaultIndex(int32_t index, int32_t difficulty, int32_t mapId) {
  // A stage goes before the index and sets both chapter and difficulty. If the table lacks it, the
  // earlier index and difficulty stay.
  if (mapId >= 1) {
    m_nDefaultMapId = mapId;
    if (const auto chapter = ChapterOfStage(mapId)) {
      m_nDefualtIndex = chapter->index;
      m_nDifficulty = chapter->difficulty;
    }
  } else if (_has(index)) {
    m_nDefualtIndex = index;
    if (difficulty > 0) m_nDifficulty = difficulty;
  }
}

void Lc_Scene_Chapter::SelectChapter(int32_t index, int32_t difficulty, int32_t mapId) {
  // Requests that come before OnStep has found the screen are dropped, not kept for later.
  if (!_has(index) || !m_luaCom || m_ClickFuncName.empty()) return;
  if (difficulty != 0) m_nDifficulty = difficulty;
  const Ref<engine::Transform> holder = m_kChapterIndexUIList[index - 1]->GetTransform().Parent();
  const Ref<engine::Transform> node = holder->Parent();
  m_luaCom->GetLuaFunction(m_ClickFuncName)(node->Owner(), index, m_nDifficulty, mapId);
}

void Lc_Scene_Chapter::SelectChapter(int32_t mapId) {
  if (const auto chapter = ChapterOfStage(mapId)) SelectChapter(chapter->index, chapter->difficulty, mapId);
}

void Lc_Scene_Chapter::OnTap(const engine::TapGesture& kGesture) {
  if (!m_bInitialized || !m_luaCom) return;
  // The ray reaches 5000 units. A tap that hits nothing, or an object without a plane number in
  // its name, is ignored.
  const auto hit = engine::Physics::Cast(m_kCamera->ScreenRay(kGesture.position), 5000);
  if (const auto number = hit ? PlaneNumber(hit->object->Name()) : std::nullopt)
    m_luaCom->GetLuaFunction(m_ClickFuncName)(hit->object, *number, m_nDifficulty);
}

void Describe(engine::Class<Lc_Scene_Chapter>& type) {
  using T = Lc_Scene_Chapter;
  type.Base<LC_SceneBase>()
      .Field<&T::m_kCamera>()
      .Field<&T::m_kCaController>()
      .Field<&T::m_ClickFuncName>()
      .Field<&T::m_kChapterStateBgList>()
      .Field<&T::m_kChapterIndexUIList>()
      .Field<&T::m_kRemindList>()
      .Field<&T::m_kISpriteList>()
      .Field<&T::m_kVSpriteList>()
      .Field<&T::m_kXSpriteList>()
      .Method<&T::SetDefaultIndex>()
      .Method<&T::SetDifficulty>()
      .Method<engine::Overload<int32_t, int32_t, int32_t>(&T::SelectChapter)>()
      .Method<engine::Overload<int32_t>(&T::SelectChapter)>();
}
