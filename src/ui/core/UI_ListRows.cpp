#include "ui/core/UI_ListRows.h"

#include "app/pools/UT_PrefabPoolManager.h"

static constexpr auto PT_UI = UT_PrefabPoolManager::PrefabType::PT_UI;

engine::SceneObject* UI_ListRows::Take(const std::string& templateName, engine::Transform* parent) {
  return UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(PT_UI, templateName, parent);
}

void UI_ListRows::GiveBack(engine::SceneObject* row) {
  UT_PrefabPoolManager::Instance()->Dealloc(PT_UI, row);
}
