#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/lua/LuaTable.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Images.h"
#include "engine/ui/widgets/Button.h"
#include "ui/core/UI_Base.h"
#include "ui/core/UI_LoadTask.h"

class GameMain;

// Opens and closes the screens, each by its id, and keeps them on one stack. Scripts define what an id stands
// for (ui/ui_define.lua). A screen that needs a layer of its own gets the next canvas; what lies behind a
// full-screen one isn't drawn.
//
// Components are parts of screens out of a pool. They aren't on the stack, and whoever takes one gives it
// back.
class UI_Manager : public engine::Behaviour {
 public:
  // What scripts say of a screen.
  struct UIDefine {
    std::string Path;  // of the template; see TemplateName
    int32_t UIType = 1;
    int32_t Gfx = 0;  // above 0: it shows effects
    bool isFullScreen = true;
    int32_t returnKeyLocked = 0;  // above 0: the back key closes neither it nor what lies below
  };
  using LoadCallback = engine::Callback<void(engine::SceneObject* root)>;

  static engine::Ref<UI_Manager> Instance() { return engine::Single<UI_Manager>(); }

  // Call it once the scripts are running.
  void Init();

  // ---- Screens

  // The screen is there on return, and the callbacks were called. One that is open is only shown again: then
  // they are not called.
  void LoadUISystem(const std::string& eUIType, LoadCallback callback = {}, engine::Rest args = {});
  // For a screen that a script drives; it gets the data.
  void LoadUISystem(const std::string& eUIType, const engine::LuaFunction& luafunc,
                    const engine::LuaTable& callBackData, LoadCallback callback = {}, engine::Rest args = {});
  void LoadUISystemLua(const std::string& eUIType, const engine::LuaTable& callBackData);
  void LoadUISystemLua(const std::string& eUIType, const engine::LuaFunction& luafunc,
                       const engine::LuaTable& callBackData = {});

  void ShowSystemUI(const std::string& eUIType);  // on top
  void HideSystemUI(const std::string& eUIType);
  // All but questions and the building that is being placed.
  void HideAllSystemUI();
  void ReshowAllSystemUI();

  // The main city's screen stays.
  void UnLoadUISystem(const std::string& eUIType);
  // What the back key does: closes the topmost one that may be closed.
  void UnLoadTopUI();
  void UnLoadAllTopUI() { UnLoadAllTopUIEx({}); }
  void UnLoadAllTopUIEx(const std::vector<std::string>& exceptUI);
  void UnLoadUI_ReLogin();  // really all
  void UnLoadUISystem_ChapterEnd();
  void UnLoadUISystem_ChapterEndLua(float delayTime);

  // Gives every screen the canvas that its place asks for, after moving one to the top, if it is named.
  void ResetUIStackCanvas(const std::string& eUIType);

  // None while it isn't open.
  engine::Ref<engine::SceneObject> GetUISystem(const std::string& eUIType) const;
  bool IsUIOpened(const std::string& uiType) const;  // or hidden
  // Under which a screen was opened; empty if the object is none.
  std::string IdOf(const engine::SceneObject* kRoot) const;
  // True if only screens that never cover others lie above it.
  bool IsSystemUIInTop(const std::string& kTypeName) const;
  bool IsMainUIInTop() const { return IsSystemUIInTop("UI_SYSTEM_MAINCITYUI"); }
  bool IsFullScreenUI(const std::string& uiName) const;
  engine::Ref<engine::Transform> GetUIRoot(const std::string& eUIType, int32_t uiCanvasLayer) const;
  // In its bundle and pool a template is named after the file alone.
  static std::string TemplateName(const std::string& kPath);
  // After a screen was put among those that lie over all others.
  void KeepBroadcastOnTop(std::string_view eUIType) const;
  static bool CheckOverlayUIType(std::string_view eUIType);
  static bool CheckLowUIType(std::string_view eUIType);
  static bool CheckTutorialUIType(std::string_view eUIType);

  // ---- Components

  engine::Ref<engine::SceneObject> LoadUIComponent(const std::string& eUIType);
  template <std::derived_from<UI_Base> T>
  engine::Ref<T> LoadUIComponent(const std::string& eUIType) {
    const auto find = [](const engine::SceneObject& object) -> UI_Base* { return object.Get<T>(); };
    return static_cast<T*>(_loadUIComponent(eUIType, find));
  }
  void UnLoadUIComponent(engine::SceneObject* kUI);
  void UnLoadUIComponent(UI_Base* kUI);
  engine::Ref<engine::SceneObject> LoadCityBuildingTitle();
  engine::Ref<engine::SceneObject> LoadCityBuildingTitleName();
  engine::Ref<engine::SceneObject> LoadCityStatueTitle();

  // ---- Services

  // Where titles hang that stand in the city and on the world map.
  engine::Ref<engine::Transform> m_kWorldScreenUIRoot_MainCity();
  engine::Ref<engine::Transform> m_kWorldScreenUIRoot_World();
  // What the camera of models in screens draws on; reading it lets the camera do so.
  engine::Ref<engine::RenderTexture> m_kTargetTexture() const;
  engine::Vector2 GetCanvasSize() const;
  engine::Ref<engine::AudioSource> GetUIAuidoSource() const { return m_kUIAuidoSource; }
  void SetCurtainMaskActive(bool isActive);
  bool IsPointerOverUIObject() const;  // a finger, or the mouse while it is pressed
  // Lets only one of several handlers act on a tap: the first of a frame gets false.
  bool HasBtnClickCurrentFrameAndSet();

  // ---- What goes on in each frame (UI_Manager_Frame.cpp)

  // A button grows while the first finger presses it, unless its ButtonFilter says otherwise.
  void TryScaleButton();
  // The radar's button, which warns of marches. The callback stays until the warning ends. False when the
  // scene has no such button.
  bool SetRadarWarningEnable(bool bEnable, engine::Event<>::Listener kRadarClickCallback);
  void ResetWarningEffect();  // by the kind of warning
  void SetBeginnerWarningEffect();
  int32_t m_iCurWarningType = 0;  // 0 while there is none

  // ---- Set by the scene
  engine::Ref<engine::Transform> m_kLowScreenUIRoot;
  std::vector<engine::Ref<engine::Canvas>> m_kScreenUIRootList;  // the lowest first
  std::vector<engine::Ref<engine::Canvas>> m_kTutorialUIRootList;
  engine::Ref<engine::Transform> m_kOverlayScreenUIRoot;
  engine::Ref<engine::Transform> m_kWorldScreenUIRoot;
  engine::Ref<engine::Transform> m_kCurtainMask;
  engine::Ref<UI_LoadTask> m_kLoadTask;
  engine::Ref<engine::SceneObject> m_kNetIcon;  // shows that the network is busy
  engine::Ref<engine::Transform> m_kRadarWarn;
  engine::Ref<engine::Button> m_kRadarBtn;
  engine::Ref<engine::Image> m_kRadarMask;

 private:
  friend void Describe(engine::Class<UI_Manager>& type);

  struct UISystem {
    std::string m_UIType;
    bool m_Loading = true;
    engine::Ref<engine::SceneObject> m_kUIRoot;
    LoadCallback m_Callback;
    engine::LuaFunction m_LuaCallback;
    engine::LuaTable m_LuaData;
    engine::Value m_kData;  // the list of arguments, or none
    bool m_Closing = false;
  };
  // Callbacks change the stack; an entry in use outlives that.
  using Entry = std::shared_ptr<UISystem>;

  void OnStep() override;
  bool _onBackKey(const GameMain& root);  // false: nothing more happens in this frame
  void _askToQuit();
  void _scaleUp(engine::Vector2 point);
  void _scaleBack();
  void _checkRadar(const GameMain& root);
  void _openRadar();
  void _playRadar(bool isAttack);

  void _loadUIDefine();
  const UIDefine* _findDefine(std::string_view eUIType) const;
  Entry _findEntry(std::string_view eUIType) const;
  bool _takesLayer(const std::string& eUIType) const;

  bool _isOpen(const Entry& kEntry) const { return _findEntry(kEntry->m_UIType) == kEntry; }

  void _onLoadFinish(const std::string& eUIType, engine::SceneObject* kRoot);
  void _onLoadFinishLua(const std::string& eUIType, engine::SceneObject* kRoot);
  void _enter(UISystem& kEntry, engine::SceneObject& kRoot);
  static void _discard(engine::SceneObject& kRoot);  // it was closed before it was there
  void _close(const std::string& eUIType);
  void _remove(const std::string& eUIType);
  engine::Task _unloadChapterEnd(float delayTime);
  // Visits the screens from the top down. The visitor may change the stack.
  void _walkDown(const std::function<void(const std::string& id)>& visit);
  // Hides the canvases and the world behind the topmost full-screen screen.
  void _checkFullScreen();

  UI_Base* _loadUIComponent(const std::string& eUIType, UI_Base* (*find)(const engine::SceneObject&));
  engine::Ref<engine::SceneObject> _allocComponent(const std::string& kPath);
  engine::Ref<engine::SceneObject> _loadTitle(const std::string& eUIType);

  engine::OrderedMap<std::string, UIDefine> m_kUIDefineDictionary;
  std::vector<Entry> m_kUIStack;  // the top last
  int32_t m_iCurCanvasLayer = 1;  // of the next screen that takes one
  int m_iButtonClickFrame = -1;   // the last frame in which a handler took a tap
  double m_fLastTickTime = 0;
  engine::Ref<engine::SceneObject> m_kLastClickButton;  // is scaled up
  engine::Ref<engine::Transform> _WorldScreenUIRoot_MainCity, _WorldScreenUIRoot_WorldSpriteRoot;
  engine::Ref<engine::RenderTexture> _kTargetTexture;
  engine::Ref<engine::AudioSource> m_kUIAuidoSource;
};
