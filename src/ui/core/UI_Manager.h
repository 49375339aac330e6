#pragma once

#include <string>

#include "engine/lua/LuaTable.h"
#include "engine/scene/Scene.h"

// Opens and closes the screens, each by its id.
class UI_Manager : public engine::Behaviour {
 public:
  static engine::Ref<UI_Manager> Instance() { return engine::Single<UI_Manager>(); }

  void Init() {}
  void LoadUISystem(const std::string& kID);
  void LoadUISystemLua(const std::string& kID, const engine::LuaTable& kData);
  void UnLoadUISystem(const std::string& kID);
  // None while it isn't open.
  engine::Ref<engine::SceneObject> GetUISystem(const std::string& kID) const;
  // Closes them all.
  void UnLoadUI_ReLogin();

 private:
  friend void Describe(engine::Class<UI_Manager>& type);

  engine::OrderedMap<std::string, engine::Ref<engine::SceneObject>> m_kOpen;
};
