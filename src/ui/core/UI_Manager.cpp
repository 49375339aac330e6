// The screens and their stack; UI_Manager_Services.cpp has the rest.
#include "ui/core/UI_Manager.h"

#include <algorithm>
#include <filesystem>
#include <span>

#include "app/GameMain.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_ListRows.h"
#include "ui/lua/ScreenScript.h"

using engine::Canvas;
using engine::Concat;
using engine::Log;
using engine::LuaFunction;
using engine::LuaTable;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Value;

namespace {

using Ids = std::span<const std::string_view>;

bool Has(Ids ids, std::string_view id) {
  return std::ranges::find(ids, id) != ids.end();
}

constexpr std::string_view overlayIds[]{
    "UI_SYSTEM_TOPBAR",     "UI_SYSTEM_TIPSBROADCAST",       "UI_SYSTEM_DEBUG_CONSOLE",
    "UISystem_MiniConsole", "UI_SYSTEM_COMMON_TIPS_CSHARPE", "UI_SYSTEM_DEBUG_BUTTON"};
constexpr std::string_view lowIds[]{"UI_SYSTEM_BUILDING_ACTION_LIST", "UI_SYSTEM_BUILDING_CONFIRM",
                                    "UI_CITY_BUILDING_TITLE", "UI_SYSTEM_MAP_ACTION",
                                    "UI_SYSTEM_ROAD_CONFIRM"};
constexpr std::string_view tutorialIds[]{"UI_SYSTEM_RECOMMEND_TUTORIAL", "UI_SYSTEM_STORY_TALK",
                                         "UI_SYSTEM_STORY_TALK_CUTSCENE", "UI_SYSTEM_BEGINNER_TUTORIAL"};

// Stay when all screens are hidden, or closed.
constexpr std::string_view keptShown[]{"UI_SYSTEM_COMMON_TIPS", "UI_SYSTEM_BUILDING_CONFIRM"};
constexpr std::string_view keptOpen[]{"UI_SYSTEM_COMMON_TIPS", "UI_SYSTEM_MAINCITYUI",
                                      "UI_SYSTEM_BUILDING_CONFIRM", "UI_SYSTEM_DEBUG_BUTTON"};
// The back key leaves them alone.
constexpr std::string_view passedByBackKey[]{"UI_SYSTEM_TIPSBROADCAST", "UI_SYSTEM_BUILDING_CONFIRM",
                                             "UI_SYSTEM_ANIMATOR_ITEM", "UI_SYSTEM_Battle",
                                             "UI_SYSTEM_DEBUG_BUTTON"};

// The screen's part that is written in C++.
template <class F>
void TellScreen(const SceneObject& root, F hook) {
  if (const Ref<UI_Base> screen = root.Get<UI_Base>()) engine::Guarded(*screen, [&] { hook(*screen); });
}

void Show(UI_Base& screen) {
  screen.SetVisible(true);
  screen.OnShow({});
}

// Options of the scripts' collector.
void CollectAll() {
  LC_LuaManager::Instance()->LuaGC(static_cast<int>(engine::Lua::Collector::Collect), 0);
}
void CollectSome() {
  LC_LuaManager::Instance()->LuaGC(static_cast<int>(engine::Lua::Collector::Step), 0);
}

}  // namespace

void UI_Manager::Init() {
  static UI_ListRows rows;
  engine::RowList::SetSource(&rows);
  m_kUIStack.clear();
  _loadUIDefine();
  m_fLastTickTime = engine::Clock::Now();
  m_kUIAuidoSource = Get<engine::AudioSource>();
  const Ref<GameMain> root = GameMain::Instance();
  if (!root) return;
  _kTargetTexture = root->Get3DRenderTextureWithoutReset();
  if (root->IsGMConsole) LoadUISystem("UISystem_MiniConsole");
}

// ---------------------------------------------------------------- what is asked

const UI_Manager::UIDefine* UI_Manager::_findDefine(std::string_view eUIType) const {
  return m_kUIDefineDictionary.Find(eUIType);
}

UI_Manager::Entry UI_Manager::_findEntry(std::string_view eUIType) const {
  const auto found = std::ranges::find(m_kUIStack, eUIType,
                                       [](const Entry& each) -> std::string_view { return each->m_UIType; });
  return found == m_kUIStack.end() ? nullptr : *found;
}

Ref<SceneObject> UI_Manager::GetUISystem(const std::string& eUIType) const {
  if (eUIType.empty()) return {};
  if (!_findDefine(eUIType)) Log::Error(Concat("Can't Find UISystem Config : ", eUIType));
  const Entry entry = _findEntry(eUIType);
  return entry ? entry->m_kUIRoot : nullptr;
}

bool UI_Manager::IsUIOpened(const std::string& uiType) const {
  return _findEntry(uiType) != nullptr;
}

std::string UI_Manager::IdOf(const SceneObject* kRoot) const {
  const auto found =
      std::ranges::find(m_kUIStack, kRoot, [](const Entry& each) { return each->m_kUIRoot.Get(); });
  return found == m_kUIStack.end() ? "" : (*found)->m_UIType;
}

bool UI_Manager::IsSystemUIInTop(const std::string& kTypeName) const {
  for (size_t i = m_kUIStack.size(); i-- > 0;) {
    const std::string& id = m_kUIStack[i]->m_UIType;
    const UIDefine* define = _findDefine(id);
    if (!define) return false;
    if (id == kTypeName) return true;
    if ((define->UIType == 1 || define->UIType == 2) && id != "UI_SYSTEM_ANIMATOR_ITEM") return false;
  }
  return false;
}

bool UI_Manager::IsFullScreenUI(const std::string& uiName) const {
  const UIDefine* define = _findDefine(uiName);
  return define && define->isFullScreen;
}

bool UI_Manager::_takesLayer(const std::string& eUIType) const {
  const UIDefine* define = _findDefine(eUIType);
  return define && (define->Gfx > 0 || define->isFullScreen) && define->UIType > 0;
}

bool UI_Manager::CheckOverlayUIType(std::string_view eUIType) {
  return Has(overlayIds, eUIType);
}
bool UI_Manager::CheckLowUIType(std::string_view eUIType) {
  return Has(lowIds, eUIType);
}
bool UI_Manager::CheckTutorialUIType(std::string_view eUIType) {
  return Has(tutorialIds, eUIType);
}

// ---------------------------------------------------------------- opening

void UI_Manager::LoadUISystem(const std::string& eUIType, LoadCallback callback, engine::Rest args) {
  LoadUISystem(eUIType, {}, {}, std::move(callback), std::move(args));
}
void UI_Manager::LoadUISystemLua(const std::string& eUIType, const LuaTable& callBackData) {
  LoadUISystem(eUIType, {}, callBackData);
}
void UI_Manager::LoadUISystemLua(const std::string& eUIType, const LuaFunction& luafunc,
                                 const LuaTable& callBackData) {
  LoadUISystem(eUIType, luafunc, callBackData);
}

void UI_Manager::LoadUISystem(const std::string& eUIType, const LuaFunction& luafunc,
                              const LuaTable& callBackData, LoadCallback callback, engine::Rest args) {
  const UIDefine* define = _findDefine(eUIType);
  if (!define) return Log::Error(Concat("Can't Find UISystem Config,UI Type:", eUIType));
  if (_findEntry(eUIType)) return ShowSystemUI(eUIType);

  const auto entry = std::make_shared<UISystem>();
  entry->m_UIType = eUIType;
  entry->m_Callback = std::move(callback);
  entry->m_LuaCallback = luafunc;
  entry->m_LuaData = callBackData;
  if (!args.empty()) entry->m_kData = Value(static_cast<Value::List&&>(args));
  m_kUIStack.push_back(entry);

  UI_LoadTask::LoadCallBack finish = engine::Bind<&UI_Manager::_onLoadFinish>(this);
  if (luafunc || callBackData) finish = engine::Bind<&UI_Manager::_onLoadFinishLua>(this);
  m_kLoadTask->StartTask(define->Path, eUIType, m_iCurCanvasLayer, std::move(finish));

  if (!entry->m_Loading || !std::erase(m_kUIStack, entry)) return;
  Log::Error(Concat("Can't Find UISystem Template:", define->Path, ",UI Type:", eUIType));
}

void UI_Manager::_onLoadFinish(const std::string& eUIType, SceneObject* kRoot) {
  const Entry entry = _findEntry(eUIType);
  if (!entry) return _discard(*kRoot);
  _enter(*entry, *kRoot);
  if (kRoot->Get<LC_LuaComponent>()) {
    ScreenScript::Call(*kRoot, "SetUIType", eUIType);
    if (_isOpen(entry)) ScreenScript::Call(*kRoot, "OnCreate", kRoot);
  } else {
    kRoot->SetActive(true);
    TellScreen(*kRoot, [&](UI_Base& screen) { screen.OnShow(Value::List{entry->m_kData}); });
  }
  if (_isOpen(entry)) entry->m_Callback(kRoot);
}

void UI_Manager::_onLoadFinishLua(const std::string& eUIType, SceneObject* kRoot) {
  const Entry entry = _findEntry(eUIType);
  if (!entry) {
    Log::Error("OnUILoadFinishCallback报错! 未在栈中找到该UI, 特殊处理");
    return _discard(*kRoot);
  }
  _enter(*entry, *kRoot);
  ScreenScript::Call(*kRoot, "SetUIType", eUIType);
  if (_isOpen(entry)) ScreenScript::Call(*kRoot, "OnCreate", kRoot, entry->m_LuaData);
  if (_isOpen(entry)) entry->m_Callback(kRoot);
  if (_isOpen(entry)) entry->m_LuaCallback(kRoot, entry->m_LuaData);
}

void UI_Manager::_enter(UISystem& kEntry, SceneObject& kRoot) {
  if (_takesLayer(kEntry.m_UIType)) ++m_iCurCanvasLayer;
  kEntry.m_kUIRoot = &kRoot;
  kEntry.m_Loading = false;
  _checkFullScreen();
}

void UI_Manager::_discard(SceneObject& kRoot) {
  ScreenScript::Close(kRoot);
  engine::Destroy(&kRoot);
}

// ---------------------------------------------------------------- places

std::string UI_Manager::TemplateName(const std::string& kPath) {
  return std::filesystem::path(kPath).stem();
}

Ref<Transform> UI_Manager::GetUIRoot(const std::string& eUIType, int32_t uiCanvasLayer) const {
  if (CheckOverlayUIType(eUIType)) return m_kOverlayScreenUIRoot;
  if (CheckLowUIType(eUIType)) return m_kLowScreenUIRoot;
  const auto& canvases = CheckTutorialUIType(eUIType) ? m_kTutorialUIRootList : m_kScreenUIRootList;
  if (canvases.empty()) return {};
  const UIDefine* define = _findDefine(eUIType);
  const int32_t type = define ? define->UIType : 0;
  const auto last = static_cast<int32_t>(canvases.size()) - 1;
  const int32_t index = type == 0 ? 0 : type == 1 || type == 2 ? std::min(uiCanvasLayer, last) : last;
  return &canvases[index]->GetTransform();
}

void UI_Manager::KeepBroadcastOnTop(std::string_view eUIType) const {
  if (!CheckOverlayUIType(eUIType)) return;
  if (const Entry broadcast = _findEntry("UI_SYSTEM_TIPSBROADCAST"); broadcast && broadcast->m_kUIRoot)
    broadcast->m_kUIRoot->GetTransform().MakeLast();
}

void UI_Manager::ResetUIStackCanvas(const std::string& eUIType) {
  if (const Entry top = _findEntry(eUIType)) {
    std::erase(m_kUIStack, top);
    m_kUIStack.push_back(top);
    if (top->m_kUIRoot) top->m_kUIRoot->GetTransform().MakeLast();  // of those on the same canvas
    KeepBroadcastOnTop(eUIType);
  }
  m_iCurCanvasLayer = 1;
  const std::vector<Entry> stack = m_kUIStack;  // a new place may wake a screen
  for (const Entry& entry : stack) {
    if (!entry->m_kUIRoot) continue;
    Transform& screen = entry->m_kUIRoot->GetTransform();
    screen.SetParent(GetUIRoot(entry->m_UIType, m_iCurCanvasLayer), false);
    // Screens that move between canvases are drawn in the order of the stack where they share one.
    if (!CheckOverlayUIType(entry->m_UIType) && !CheckLowUIType(entry->m_UIType)) screen.MakeLast();
    if (_takesLayer(entry->m_UIType)) ++m_iCurCanvasLayer;
  }
}

void UI_Manager::_checkFullScreen() {
  const Canvas* covering = nullptr;
  for (size_t i = m_kUIStack.size(); i-- > 0;) {
    const UISystem& entry = *m_kUIStack[i];
    if (!entry.m_kUIRoot || !IsFullScreenUI(entry.m_UIType)) continue;
    const Transform* parent = entry.m_kUIRoot->GetTransform().Parent();
    const Ref<Canvas> canvas = parent ? parent->Owner()->Get<Canvas>() : nullptr;
    if (canvas && (!covering || canvas->SortingOrder() > covering->SortingOrder())) covering = canvas;
  }

  std::vector<Ref<Canvas>> canvases = m_kScreenUIRootList;
  if (m_kLowScreenUIRoot) canvases.push_back(m_kLowScreenUIRoot->Get<Canvas>());
  for (const Ref<Canvas>& canvas : canvases)
    if (canvas) canvas->SetEnabled(!covering || canvas->SortingOrder() >= covering->SortingOrder());

  const Entry map = _findEntry("UI_SYSTEM_WORLDMAP");
  if (map && map->m_kUIRoot && map->m_kUIRoot->ActiveSelf()) return;
  const Ref<GameMain> root = GameMain::Instance();
  if (!root || !root->m_kMainCamera) return;
  if (covering)
    root->m_kMainCamera->HideScene();
  else
    root->m_kMainCamera->ShowScene();
}

// ---------------------------------------------------------------- showing and hiding

void UI_Manager::ShowSystemUI(const std::string& eUIType) {
  const Ref<SceneObject> root = GetUISystem(eUIType);
  if (!root) return;
  ScreenScript::Call(*root, "SetUIType", eUIType);
  root->SetActive(true);
  TellScreen(*root, Show);
  ResetUIStackCanvas(eUIType);
  _checkFullScreen();
  root->SetActive(true);
}

void UI_Manager::HideSystemUI(const std::string& eUIType) {
  const Ref<SceneObject> root = GetUISystem(eUIType);
  if (!root) return;
  _checkFullScreen();
  TellScreen(*root, [](UI_Base& screen) {
    screen.SetVisible(false);
    screen.OnHide();
  });
  root->SetActive(false);
}

void UI_Manager::HideAllSystemUI() {
  _walkDown([&](const std::string& id) {
    if (!Has(keptShown, id)) HideSystemUI(id);
  });
}

void UI_Manager::ReshowAllSystemUI() {
  for (size_t i = 0, count = m_kUIStack.size(); i < count && i < m_kUIStack.size(); ++i) {
    const Entry entry = m_kUIStack[i];
    if (Has(keptShown, entry->m_UIType)) continue;
    const Ref<SceneObject> root = entry->m_kUIRoot;
    if (!root) return;
    ScreenScript::Call(*root, "SetUIType", entry->m_UIType);
    ScreenScript::Call(*root, "ClearModel");
    TellScreen(*root, Show);
    root->SetActive(true);
  }
  _checkFullScreen();
}

// ---------------------------------------------------------------- closing

void UI_Manager::_walkDown(const std::function<void(const std::string& id)>& visit) {
  for (size_t i = m_kUIStack.size(); i-- > 0;) {
    if (i >= m_kUIStack.size()) continue;
    const std::string id = m_kUIStack[i]->m_UIType;
    visit(id);
  }
}

void UI_Manager::UnLoadUISystem(const std::string& eUIType) {
  if (eUIType != "UI_SYSTEM_MAINCITYUI") _close(eUIType);
}

void UI_Manager::UnLoadTopUI() {
  for (size_t i = m_kUIStack.size(); i-- > 1;) {
    const std::string id = m_kUIStack[i]->m_UIType;
    const UIDefine* define = _findDefine(id);
    if (define && define->returnKeyLocked > 0) return;
    if (!Has(passedByBackKey, id)) return UnLoadUISystem(id);
  }
}

void UI_Manager::UnLoadAllTopUIEx(const std::vector<std::string>& exceptUI) {
  _walkDown([&](const std::string& id) {
    if (!Has(keptOpen, id) && std::ranges::find(exceptUI, id) == exceptUI.end()) UnLoadUISystem(id);
  });
}

void UI_Manager::UnLoadUI_ReLogin() {
  _walkDown([&](const std::string& id) { _close(id); });
}

void UI_Manager::UnLoadUISystem_ChapterEnd() {
  UnLoadUISystem("UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_END");
}
void UI_Manager::UnLoadUISystem_ChapterEndLua(float delayTime) {
  RunTask(_unloadChapterEnd(delayTime));
}
engine::Task UI_Manager::_unloadChapterEnd(float delayTime) {
  co_await engine::Seconds(delayTime);
  UnLoadUISystem_ChapterEnd();
}

void UI_Manager::_close(const std::string& eUIType) {
  if (!_findDefine(eUIType)) return Log::Error("Can't Find UISystem Config");
  _remove(eUIType);
  _checkFullScreen();
  CollectAll();
  CollectSome();
}

void UI_Manager::_remove(const std::string& eUIType) {
  const Entry entry = _findEntry(eUIType);
  // A screen may close itself once more while it is told.
  if (!entry || std::exchange(entry->m_Closing, true)) return;
  if (const Ref<SceneObject> root = entry->m_kUIRoot) {
    ScreenScript::Close(*root);
    TellScreen(*root, [](UI_Base& screen) { screen.OnClose(); });
    root->SetActive(false);  // it lives to the end of the frame, but takes no tap of another finger
    engine::Destroy(root);
  }
  std::erase(m_kUIStack, entry);
  CollectSome();
  if (_takesLayer(eUIType)) ResetUIStackCanvas({});
}
