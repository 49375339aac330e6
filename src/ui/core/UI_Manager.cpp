#include "ui/core/UI_Manager.h"

#include "engine/scene/Destruction.h"

void UI_Manager::LoadUISystem(const std::string& kID) {
  if (GetUISystem(kID)) return;
  m_kOpen[kID] = &engine::SceneObject::NewRect(kID, &GetTransform());
}

void UI_Manager::LoadUISystemLua(const std::string& kID, const engine::LuaTable& /*kData*/) {
  LoadUISystem(kID);
}

void UI_Manager::UnLoadUISystem(const std::string& kID) {
  if (const auto screen = GetUISystem(kID)) engine::Destroy(screen);
  m_kOpen.Remove(kID);
}

engine::Ref<engine::SceneObject> UI_Manager::GetUISystem(const std::string& kID) const {
  const engine::Ref<engine::SceneObject>* screen = m_kOpen.Find(kID);
  return screen ? *screen : nullptr;
}

void UI_Manager::UnLoadUI_ReLogin() {
  for (const auto& [id, screen] : m_kOpen)
    if (screen) engine::Destroy(screen);
  m_kOpen.Clear();
}
