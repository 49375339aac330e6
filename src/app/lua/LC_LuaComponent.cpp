/*
 * Ties a scene object to a Lua script. Initilize runs the script file, keeps the table it returns
 * as the module, and fills that module's tables with the parts of the object tree that the export
 * entries list. The object's life then calls the module's functions. Buttons and widgets bound
 * through the component are recorded in lists, so that OnClose can unbind them before it releases
 * the module; the next enabling loads the script anew.
 */
#include "app/lua/LC_LuaComponent.h"

#include <algorithm>

#include "app/lua/LC_LuaHelper.h"
#include "app/lua/LC_LuaManager.h"
#include "app/lua/WidgetEvents.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

using engine::ClassInfo;
using engine::Concat;
using engine::Log;
using engine::LuaFunction;
using engine::LuaTable;
using engine::SceneObject;
using engine::Value;

namespace {

bool IsObjectItself(const std::string& type) {
  return type.empty() || type == "SceneObject";
}

// These may be missing without a word.
bool MayBeMissing(const std::string& type, bool isInList) {
  // A type that passes here may be absent both in a single entry and in a list; the three types
  // below only in a single entry. An absent Animator in a list is thus an error.
  if (type == "Transform" || type == "RectTransform" || type == "Canvas") return true;
  return !isInList && (type == "CanvasGroup" || type == "SpriteRenderer" || type == "Animator");
}

engine::Component* PartOf(const SceneObject& object, const std::string& type) {
  // An unknown class name gives the same result as a component that the object lacks.
  const ClassInfo* wanted = LC_LuaHelper::ClassOfExportType(type);
  return wanted ? object.Get(*wanted) : nullptr;
}

bool Has(const std::vector<engine::Ref<SceneObject>>& objects, const SceneObject* object) {
  return std::find(objects.begin(), objects.end(), object) != objects.end();
}

}  // namespace

void LC_LuaExportEntry_Multi::AddExportNode() {
  if (!m_kNodeObjects) m_kNodeObjects.emplace();
  m_kNodeObjects->emplace_back();
}

void LC_LuaExportEntry_Multi::RemoveExportNode(int index) {
  // Removing from a list of one drops the list itself, whatever the index. That matters to the
  // export, which reports a missing list but accepts an empty one.
  if (!m_kNodeObjects || m_kNodeObjects->size() == 1)
    m_kNodeObjects.reset();
  else if (index >= 0 && static_cast<size_t>(index) < m_kNodeObjects->size())
    m_kNodeObjects->erase(m_kNodeObjects->begin() + index);
}

// ---------------------------------------------------------------- the module

void LC_LuaComponent::Initilize(const std::string& kLuaFileName) {
  // Without a name m_bInit stays false, so a component created without a file can still be given
  // one later, as AddLuaComponent does. Once it is set, a call with another name changes nothing.
  if (kLuaFileName.empty() || m_bInit) return;
  m_kLuaFileName = kLuaFileName;
  m_kLuaModule = LuaTable(LC_LuaManager::Instance()->DoFile(m_kLuaFileName));
  if (m_kLuaModule) {
    // The nodes are filled in before any function of the module is called, so Awake already finds
    // them.
    for (const LC_LuaExportEntry_Single& kEntry : m_kExpotNodeEntries_Single) _export(kEntry);
    for (const LC_LuaExportEntry_Multi& kEntry : m_kExpotNodeEntries_Multi) _export(kEntry);
  } else {
    Log::Error(Concat("Lua脚本没有返回Table对象：", m_kLuaFileName));
  }
  // These four are looked up once and kept, which spares a lookup by name in each frame. A
  // function that the script puts under one of these names later is not noticed.
  m_kLuaOnEnable = GetLuaFunction("OnEnable");
  m_kLuaUpdate = GetLuaFunction("Update");
  m_kLuaLateUpdate = GetLuaFunction("LateUpdate");
  m_kLuaOnDisable = GetLuaFunction("OnDisable");
  // Set even if the script returned no table: a script that failed is not run again until OnClose
  // clears the flag.
  m_bInit = true;
}

void LC_LuaComponent::_export(const LC_LuaExportEntry_Single& kEntry) {
  const auto& [alias, type, object] = kEntry;
  if (!object) {
    Log::Error(Concat("Can't Register Lua Prefab Node ", alias, ".  lua file name:", m_kLuaFileName));
    return;
  }
  // The script must have made this table itself; only its field "value" is written here. With the
  // alias "title" and the type "Text", the script reads the component from title.value.
  const LuaTable table = m_kLuaModule.Table(alias);
  if (!table) {
    Log::Warning(Concat("Export table is null,NodeAliasName=", alias, " ", m_kLuaFileName));
    return;
  }
  if (IsObjectItself(type)) return table.Set("value", object);
  engine::Component* part = PartOf(*object, type);
  if (!part && !MayBeMissing(type, false)) {
    Log::Error(Concat("Can't Get Lua Prefab Node Type:", alias, "|", type, "|Prefab Name=", Owner()->Name()));
    return;
  }
  // A component that may be missing arrives here as null.
  table.Set("value", Value(part));
}

void LC_LuaComponent::_export(const LC_LuaExportEntry_Multi& kEntry) {
  const auto& [alias, type, objects] = kEntry;
  if (!objects) {
    Log::Error(Concat("Can't Register Lua Prefab Node ", alias));
    return;
  }
  Value::List parts;
  for (const engine::Ref<SceneObject>& object : *objects) {
    if (IsObjectItself(type)) {
      parts.emplace_back(object);
      continue;
    }
    // The list is set only as a whole, after the loop: one missing object or component leaves the
    // module's table as the script made it. Missing objects are tolerated only when the objects
    // themselves are exported.
    if (!object) return;
    engine::Component* part = PartOf(*object, type);
    if (!part && !MayBeMissing(type, true)) {
      // The number of parts gathered so far is the index of the failing node, counted from 0: if
      // the third one fails, the message says [2].
      Log::Error(Concat("Lua Export Error:", alias, "[", parts.size(), "]|", type));
      return;
    }
    // A permitted gap is kept as an empty place, so the later parts keep their positions.
    parts.emplace_back(part);
  }
  m_kLuaModule.Table(alias).Set("value", Value(std::move(parts)));
}

LuaFunction LC_LuaComponent::GetLuaFunction(const std::string& kFuncName) const {
  return m_kLuaModule.Function(kFuncName);
}

void LC_LuaComponent::_callLuaFunction(const std::string& kFuncName, bool bReport) {
  // Looked up at each call, unlike the four kept functions. Without bReport a missing function is
  // passed over, since Awake and Start are optional.
  if (const LuaFunction function = GetLuaFunction(kFuncName))
    function(m_kLuaModule, Owner());
  else if (bReport && m_kLuaModule)
    Log::Error(Concat("Can't Find Lua Func ", m_kLuaFileName, ".", kFuncName));
  else if (bReport)
    Log::Error(Concat("Can't Find Lua Table On ", Owner()->Name()));
}

void LC_LuaComponent::OnClose(SceneObject* kObject) {
  // The script hears of the closing first, while its module and its bindings still exist.
  GetLuaFunction("OnClose")(kObject);
  // The component may outlive a button, hence the check of each reference.
  for (const engine::Ref<engine::Button>& button : m_kRegisterButtonList)
    if (button) BindClicks(*button, {});
  m_kRegisterButtonList.clear();
  RemoveAllEventListener();
  m_kLuaModule.Release();
  // The kept functions belong to the module that goes, and are released with it.
  for (LuaFunction* kept : {&m_kLuaOnEnable, &m_kLuaUpdate, &m_kLuaLateUpdate, &m_kLuaOnDisable})
    kept->Release();
  m_bInit = false;
}

LuaTable LC_LuaComponent::GetLuaComponent(SceneObject* kObject) {
  const engine::Ref<LC_LuaComponent> component = kObject->Get<LC_LuaComponent>();
  return component ? component->m_kLuaModule : LuaTable();
}

LuaTable LC_LuaComponent::AddLuaComponent(SceneObject* kObject, const std::string& kLuaFileName) {
  LC_LuaComponent& component = kObject->Add<LC_LuaComponent>();
  component.Initilize(kLuaFileName);
  return component.m_kLuaModule;
}

// ---------------------------------------------------------------- the object's life

void LC_LuaComponent::OnCreated() {
  // Gives the component its phase; _isUpdateFrame compares it with the frame number.
  m_iUpdateFrame = engine::Random::Range(0, 9);  // spreads the components over the frames
  Initilize();
  _callLuaFunction("Awake", false);
}

void LC_LuaComponent::OnEnabled() {
  // This is the way back after OnClose. Awake is not called again then, as it belongs to the
  // creation.
  if (!m_kLuaModule) Initilize();
  m_kLuaOnEnable(m_kLuaModule, Owner());
}

void LC_LuaComponent::OnStarted() {
  _callLuaFunction("Start", false);
  // OnStart gets the object alone, as OnClose does, whereas Start gets the module before it.
  GetLuaFunction("OnStart")(Owner());
}

void LC_LuaComponent::OnStep() {
  if (_isUpdateFrame()) m_kLuaUpdate(m_kLuaModule, Owner());
}
void LC_LuaComponent::OnLateStep() {
  if (_isUpdateFrame()) m_kLuaLateUpdate(m_kLuaModule, Owner());
}

void LC_LuaComponent::OnDisabled() {
  m_kLuaOnDisable(m_kLuaModule, Owner());
}

bool LC_LuaComponent::_isUpdateFrame() const {
  const int32_t interval = std::max(m_iUpdateFrameInterval, 1);  // a layout may say anything
  // With the interval 10 and the phase 7 the frames 7, 17 and 27 are chosen; with the interval 4
  // the phase becomes 3, which gives 3, 7 and 11. An interval below 1 counts as 1, which means
  // every frame and avoids a division by zero.
  return engine::Clock::Frame() % interval == m_iUpdateFrame % interval;
}

void LC_LuaComponent::SetUpdateFrameInterval(int32_t iInterval) {
  m_iUpdateFrameInterval = iInterval;
  // The random phase is given up: components set to the interval 5 all run in the frames 0, 5, 10
  // and so on.
  m_iUpdateFrame = 0;
}

void LC_LuaComponent::AddLuaLooper(SceneObject* kObject) {
  if (m_kLooper) return;
  const engine::Lua* lua = LC_LuaManager::Instance()->LuaState();
  // m_kLooper is still empty here, so a later call can try again once there is a Lua state.
  if (!lua) return;
  SceneObject& host = kObject ? *kObject : *Owner();
  // A looper that the host already has is used instead of adding a second one.
  m_kLooper = host.Get<engine::LuaLooper>();
  if (!m_kLooper) m_kLooper = &host.Add<engine::LuaLooper>();
  m_kLooper->Begin(*lua);
}

void LC_LuaComponent::DestroyLuaLooper() {
  if (!m_kLooper) return;
  m_kLooper->Stop();
  Destroy(m_kLooper);
  m_kLooper = nullptr;
}

// ---------------------------------------------------------------- widgets

void LC_LuaComponent::AddClick(SceneObject* kObject, const LuaFunction& kFunc) {
  if (!kObject || !kFunc) return;
  const engine::Ref<engine::Button> button = kObject->Get<engine::Button>();
  if (!button) return;
  // Takes out an earlier entry of the same button, so that it stands in the list once.
  RemoveClick(kObject);
  m_kRegisterButtonList.push_back(button);
  BindClicks(*button, kFunc);
}

void LC_LuaComponent::RemoveClick(SceneObject* kObject) {
  const engine::Ref<engine::Button> button =
      kObject ? kObject->Get<engine::Button>() : engine::Ref<engine::Button>();
  // Only a button found in the list is unbound; clicks that were bound elsewhere stay as they are.
  if (button && std::erase(m_kRegisterButtonList, button)) BindClicks(*button, {});
}

void LC_LuaComponent::AddTweenerCallback(engine::Tween* kTween, const LuaFunction& kFunc) {
  // The callback holds its own copy of the function, because the reference may be gone by the time
  // the tween completes.
  if (kTween) kTween->OnCompleted([kFunc] { kFunc(); });
}
void LC_LuaComponent::RemoveTweenerCallback(engine::Tween* kTween) {
  if (kTween) kTween->OnCompleted({});
}

void LC_LuaComponent::AddEventListener(SceneObject* kObject, const LuaFunction& kFunc) {
  if (!kObject || !kFunc) return;
  // RemoveEventListener leaves the object in the list, so a known object is only unbound and bound
  // again, without a second entry.
  if (Has(m_kRegisterEventList, kObject))
    RemoveEventListener(kObject);
  else
    m_kRegisterEventList.push_back(kObject);
  BindWidgetEvents(*kObject, kFunc);
}

void LC_LuaComponent::RemoveEventListener(SceneObject* kObject) {
  if (!kObject) return;
  // An object that was removed before is still listed, so removing it twice is no error; the list
  // shrinks only in RemoveAllEventListener.
  if (Has(m_kRegisterEventList, kObject))
    BindWidgetEvents(*kObject, {});
  else
    Log::Error(Concat("Remove event listener error,can not found gameobject:", kObject->Name()));
}

void LC_LuaComponent::RemoveAllEventListener() {
  for (const engine::Ref<SceneObject>& object : m_kRegisterEventList)
    if (object) BindWidgetEvents(*object, {});
  m_kRegisterEventList.clear();
}

void Describe(engine::Class<LC_LuaExportEntry_Single>& type) {
  using T = LC_LuaExportEntry_Single;
  type.Field<&T::m_kNodeAliasName>().Field<&T::m_kNodeExportType>().Field<&T::m_kNodeObject>();
}

void Describe(engine::Class<LC_LuaExportEntry_Multi>& type) {
  using T = LC_LuaExportEntry_Multi;
  type.Field<&T::m_kNodeAliasName>().Field<&T::m_kNodeExportType>().Field<&T::m_kNodeObjects>();
}

void Describe(engine::Class<LC_LuaComponent>& type) {
  using engine::Overload;
  using T = LC_LuaComponent;
  // AllowNil applies to the method named just before it. Most of these methods return at once on
  // nil; OnClose passes it on to the script, and AddLuaLooper takes the component's own object
  // instead.
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_kLuaFileName>()
      .Field<&T::m_kExpotNodeEntries_Single>()
      .Field<&T::m_kExpotNodeEntries_Multi>()
      .Field<&T::m_iUpdateFrameInterval>()
      .Property<&T::LuaModule>()
      .Method<Overload<const std::string&>(&T::Initilize)>()
      .Method<Overload<>(&T::Initilize)>()
      .Method<&T::GetLuaFunction>()
      .Method<&T::CallLuaFunction>()
      .Method<&T::SetUpdateFrameInterval>()
      .Method<&T::AddClick>()
      .AllowNil()
      .Method<&T::RemoveClick>()
      .AllowNil()
      .Method<&T::AddTweenerCallback>()
      .AllowNil()
      .Method<&T::RemoveTweenerCallback>()
      .AllowNil()
      .Method<&T::AddEventListener>()
      .AllowNil()
      .Method<&T::RemoveEventListener>()
      .AllowNil()
      .Method<&T::RemoveAllEventListener>()
      .Method<&T::OnClose>()
      .AllowNil()
      .Method<&T::AddLuaLooper>()
      .AllowNil()
      .Method<&T::DestroyLuaLooper>();
}
