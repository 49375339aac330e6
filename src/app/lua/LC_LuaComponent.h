#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/lua/LuaLooper.h"
#include "engine/lua/LuaTable.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Button.h"

// Gives a table of the module a part of the object tree, in its field "value".
struct LC_LuaExportEntry_Single {
  std::string m_kNodeAliasName;   // the table's field in the module
  std::string m_kNodeExportType;  // a component's class; empty for the object itself
  engine::Ref<engine::SceneObject> m_kNodeObject;
};
void Describe(engine::Class<LC_LuaExportEntry_Single>& type);

// The same for a list of them.
struct LC_LuaExportEntry_Multi {
  std::string m_kNodeAliasName;
  std::string m_kNodeExportType;
  std::optional<std::vector<engine::Ref<engine::SceneObject>>> m_kNodeObjects;

  void AddExportNode();
  void RemoveExportNode(int index);
};
void Describe(engine::Class<LC_LuaExportEntry_Multi>& type);

// A scene object that a script drives: the script returns a table, the module, whose functions are called
// with the object's life: Awake, OnEnable, Start, OnStart, Update, LateUpdate, OnDisable and OnClose.
class LC_LuaComponent : public engine::Behaviour {
 public:
  // Loads the module, once, until OnClose.
  void Initilize(const std::string& kLuaFileName);
  void Initilize() { Initilize(m_kLuaFileName); }

  const std::string& LuaFileName() const { return m_kLuaFileName; }
  const engine::LuaTable& LuaModule() const { return m_kLuaModule; }
  // None without such a function.
  engine::LuaFunction GetLuaFunction(const std::string& kFuncName) const;
  // With the module and the object; one that is missing is logged.
  void CallLuaFunction(const std::string& kFuncName) { _callLuaFunction(kFuncName, true); }
  // Update and LateUpdate are called in one of so many frames.
  void SetUpdateFrameInterval(int32_t iInterval);

  // At most one function for each button. It is called with the object.
  void AddClick(engine::SceneObject* kObject, const engine::LuaFunction& kFunc);
  void RemoveClick(engine::SceneObject* kObject);
  void AddTweenerCallback(engine::Tween* kTween, const engine::LuaFunction& kFunc);
  void RemoveTweenerCallback(engine::Tween* kTween);
  // Whatever the object's widgets tell: the function is called with the object, the event's name and a table.
  void AddEventListener(engine::SceneObject* kObject, const engine::LuaFunction& kFunc);
  void RemoveEventListener(engine::SceneObject* kObject);
  void RemoveAllEventListener();

  // The screen is closed: the module goes, and comes anew when the component is enabled again.
  void OnClose(engine::SceneObject* kObject);

  // Lets the scripts' frame events be raised, by the looper of that object or of the own one.
  void AddLuaLooper(engine::SceneObject* kObject = nullptr);
  void DestroyLuaLooper();

  // None when the object has no such component.
  static engine::LuaTable GetLuaComponent(engine::SceneObject* kObject);
  static engine::LuaTable AddLuaComponent(engine::SceneObject* kObject, const std::string& kLuaFileName);

 private:
  friend void Describe(engine::Class<LC_LuaComponent>& type);

  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnStep() override;
  void OnLateStep() override;
  void OnDisabled() override;

  void _callLuaFunction(const std::string& kFuncName, bool bReport);
  void _export(const LC_LuaExportEntry_Single& kEntry);
  void _export(const LC_LuaExportEntry_Multi& kEntry);
  bool _isUpdateFrame() const;

  std::string m_kLuaFileName;
  std::vector<LC_LuaExportEntry_Single> m_kExpotNodeEntries_Single;
  std::vector<LC_LuaExportEntry_Multi> m_kExpotNodeEntries_Multi;
  std::vector<engine::Ref<engine::Button>> m_kRegisterButtonList;
  std::vector<engine::Ref<engine::SceneObject>> m_kRegisterEventList;
  engine::Ref<engine::LuaLooper> m_kLooper;
  bool m_bInit = false;
  int32_t m_iUpdateFrame = 0;
  int32_t m_iUpdateFrameInterval = 10;

  engine::LuaTable m_kLuaModule;
  engine::LuaFunction m_kLuaOnEnable, m_kLuaUpdate, m_kLuaLateUpdate, m_kLuaOnDisable;
};
