#include "tutorial/story/LC_CutSceneManager.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "engine/platform/Preferences.h"

// Stored preferences rely on this form.
static std::string ClickActionKey(const char* kind) {
  return std::to_string(GameMain::Instance()->GetPlayerId() + 95) + kind;
}

int32_t LC_CutSceneManager::GetClickAction(const char* kKind) {
  return std::max(engine::Preferences::Shared().GetInt(ClickActionKey(kKind)), 0);
}

void LC_CutSceneManager::SetClickAction(const char* kKind, int32_t iCount) {
  if (iCount >= 1) engine::Preferences::Shared().SetInt(ClickActionKey(kKind), iCount);
}

void Describe(engine::Class<LC_CutSceneManager>& type) {
  type.Base<engine::Behaviour>().Scriptable();
}
