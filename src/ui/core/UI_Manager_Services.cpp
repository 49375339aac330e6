// Components of screens, and the small services of the manager.
#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/ui/Ui.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"

using engine::Concat;
using engine::Log;
using engine::Overload;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;

static constexpr auto PT_UI = UT_PrefabPoolManager::PrefabType::PT_UI;

// ---------------------------------------------------------------- components

static void Show(UI_Base& part) {
  engine::Guarded(part, [&] { part.OnShow({}); });
  part.SetVisible(true);
}

Ref<SceneObject> UI_Manager::_allocComponent(const std::string& kPath) {
  const auto pools = UT_PrefabPoolManager::Instance();
  const Ref<SceneObject> component = pools->Alloc<SceneObject>(PT_UI, TemplateName(kPath));
  if (!component) Log::Error(Concat("Can't Create UIComponent  ", kPath));
  return component;
}

Ref<SceneObject> UI_Manager::LoadUIComponent(const std::string& eUIType) {
  const UIDefine* define = _findDefine(eUIType);
  if (!define) {
    Log::Error(Concat("Can't Find UISystem Config:", eUIType));
    return {};
  }
  const Ref<SceneObject> component = _allocComponent(define->Path);
  if (!component) return {};
  if (const Ref<UI_Base> part = component->Get<UI_Base>()) Show(*part);
  component->GetTransform().SetLocalScale(engine::Vector3::One());
  component->GetTransform().SetLocalRotation({});
  return component;
}

UI_Base* UI_Manager::_loadUIComponent(const std::string& eUIType, UI_Base* (*find)(const SceneObject&)) {
  const UIDefine* define = _findDefine(eUIType);
  if (!define) {
    Log::Error("Can't Find UISystem Config");
    return nullptr;
  }
  const Ref<SceneObject> component = _allocComponent(define->Path);
  if (!component) return nullptr;
  component->GetTransform().SetLocalScale(engine::Vector3::One());
  component->GetTransform().SetLocalRotation({});
  UI_Base* part = find(*component);
  if (!part) {
    Log::Error(Concat("Can't Create UIComponent  ", define->Path));
    UT_PrefabPoolManager::Instance()->Dealloc(PT_UI, component);
    return nullptr;
  }
  Show(*part);
  return part;
}

void UI_Manager::UnLoadUIComponent(SceneObject* kUI) {
  if (!kUI) return;
  ScreenScript::Close(*kUI);
  if (const Ref<UI_Base> part = kUI->Get<UI_Base>())
    UnLoadUIComponent(part);
  else
    UT_PrefabPoolManager::Instance()->Dealloc(PT_UI, kUI);
}

void UI_Manager::UnLoadUIComponent(UI_Base* kUI) {
  if (!kUI) return;
  engine::Guarded(*kUI, [&] { kUI->OnClose(); });
  kUI->SetVisible(false);
  UT_PrefabPoolManager::Instance()->Dealloc(PT_UI, kUI->Owner());
}

Ref<SceneObject> UI_Manager::_loadTitle(const std::string& eUIType) {
  const Ref<SceneObject> title = LoadUIComponent(eUIType);
  if (!title) return {};
  Transform& place = title->GetTransform();
  place.SetParent(m_kLowScreenUIRoot);
  place.SetLocalScale(engine::Vector3::One());
  place.SetLocalPosition({});
  return title;
}

Ref<SceneObject> UI_Manager::LoadCityBuildingTitle() {
  return _loadTitle("UI_CITY_BUILDING_TITLE");
}
Ref<SceneObject> UI_Manager::LoadCityStatueTitle() {
  return _loadTitle("UI_STATUE_NAME_PANEL");
}
Ref<SceneObject> UI_Manager::LoadCityBuildingTitleName() {
  return LoadUIComponent("UI_CITY_BUILDING_TITLE_NAME_3D");
}

// ---------------------------------------------------------------- services

Ref<Transform> UI_Manager::m_kWorldScreenUIRoot_MainCity() {
  if (!_WorldScreenUIRoot_MainCity) _WorldScreenUIRoot_MainCity = m_kWorldScreenUIRoot->Child("MainCity");
  return _WorldScreenUIRoot_MainCity;
}
Ref<Transform> UI_Manager::m_kWorldScreenUIRoot_World() {
  if (!_WorldScreenUIRoot_WorldSpriteRoot)
    _WorldScreenUIRoot_WorldSpriteRoot = m_kWorldScreenUIRoot->Child("WorldSpriteRoot");
  return _WorldScreenUIRoot_WorldSpriteRoot;
}

Ref<engine::RenderTexture> UI_Manager::m_kTargetTexture() const {
  GameMain::Instance()->SetUIRenderTexture();
  return _kTargetTexture;
}

engine::Vector2 UI_Manager::GetCanvasSize() const {
  return m_kLowScreenUIRoot->Owner()->GetRect()->SizeDelta();
}

void UI_Manager::SetCurtainMaskActive(bool isActive) {
  if (!m_kCurtainMask) return;
  UI_Helper::SetActive(m_kCurtainMask->Owner(), isActive);
  if (isActive) m_kCurtainMask->SetSiblingIndex(m_kLowScreenUIRoot->ChildCount() - 1);
}

bool UI_Manager::IsPointerOverUIObject() const {
  const auto isOverUi = [](const engine::Touch& touch) { return !engine::Ui::Pick(touch.position).empty(); };
  return std::ranges::any_of(engine::Input::Current().Touches(), isOverUi);
}

bool UI_Manager::HasBtnClickCurrentFrameAndSet() {
  const int frame = engine::Clock::Frame();
  return std::exchange(m_iButtonClickFrame, frame) == frame;
}

void Describe(engine::Class<UI_Manager>& type) {
  using T = UI_Manager;
  using engine::LuaFunction;
  using engine::LuaTable;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_kLowScreenUIRoot>()
      .Field<&T::m_kScreenUIRootList>()
      .Field<&T::m_kTutorialUIRootList>()
      .Field<&T::m_kOverlayScreenUIRoot>()
      .Field<&T::m_kWorldScreenUIRoot>()
      .Field<&T::m_kCurtainMask>()
      .Field<&T::m_kLoadTask>()
      .Field<&T::m_kNetIcon>()
      .Field<&T::m_kRadarWarn>()
      .Field<&T::m_kRadarBtn>()
      .Field<&T::m_kRadarMask>()
      .Field<&T::m_iCurWarningType>()
      .StaticProperty<&T::Instance>()
      .Property<&T::m_kTargetTexture>()
      .Method<Overload<const std::string&, T::LoadCallback, engine::Rest>(&T::LoadUISystem)>()
      .Method<Overload<const std::string&, const LuaFunction&, const LuaTable&, T::LoadCallback,
                       engine::Rest>(&T::LoadUISystem)>()
      .Method<Overload<const std::string&, const LuaTable&>(&T::LoadUISystemLua)>()
      .Method<Overload<const std::string&, const LuaFunction&, const LuaTable&>(&T::LoadUISystemLua)>()
      .Method<&T::ShowSystemUI>()
      .Method<&T::HideSystemUI>()
      .Method<&T::HideAllSystemUI>()
      .Method<&T::ReshowAllSystemUI>()
      .Method<&T::UnLoadUISystem>()
      .Method<&T::UnLoadUISystem_ChapterEndLua>()
      .Method<&T::UnLoadTopUI>()
      .Method<&T::UnLoadAllTopUI>()
      .Method<&T::GetUISystem>()
      .Method<&T::IsMainUIInTop>()
      .Method<&T::IsFullScreenUI>()
      .Method<&T::ResetUIStackCanvas>()
      .Method<&T::GetCanvasSize>()
      .Method<[](T& screens, const std::string& id) { return screens.LoadUIComponent(id); }>(
          "LoadUIComponent")
      .Method<Overload<SceneObject*>(&T::UnLoadUIComponent)>()
      .AllowNil();
}
