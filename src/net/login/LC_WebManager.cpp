#include "net/login/LC_WebManager.h"

#include "app/log/GS_GameLog.h"
#include "engine/core/Class.h"
#include "engine/platform/Desktop.h"
#include "launcher/hotupdate/GS_GameInitialization.h"

engine::Ref<LC_WebManager> LC_WebManager::Instance() {
  if (!_instance)
    if (const auto object = engine::Scenes::FindObject("LC_WebManager"))
      _instance = object->Get<LC_WebManager>();
  return _instance;
}

void LC_WebManager::OpenURL(const std::string& url) {
  if (!url.empty()) engine::Desktop::Current().OpenAddress(url);
}

void LC_WebManager::ShowFAQ(const std::string& additionParam) {
  const std::string address = GS_GameInitialization::Instance()->TryGetValue(GS_GameInitialization::FAQ_URL);
  if (address.empty())
    GS_GameLog::LogError("can't find FAQ url config!: FAQ_URL");
  else
    OpenURL(address + additionParam);
}

void Describe(engine::Class<LC_WebManager>& type) {
  using T = LC_WebManager;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::OpenURL>()
      .Method<&T::ShowFAQ>();
}
