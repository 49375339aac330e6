#pragma once

#include <gmock/gmock.h>

#include <string>
#include <utility>
#include <vector>

#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/core/Log.h"
#include "engine/scene/App.h"
#include "net/NW_DataForm.h"
#include "net/NW_HandlerManager.h"
#include "stores/AllStores.h"
#include "stores/LC_SemaphoreManager.h"
#include "support/FillTable.h"
#include "support/TemporaryFolder.h"

// A game of which only the stores have started, and tables that hold the rows that a test puts there.
class StoresFixture : public testing::Test {
 protected:
  StoresFixture() {
    engine::Log::SetTerminal(false);
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    LC_SemaphoreManager::Instance()->Init();
    game.IsForUIView = true;
    game._initAssets();
  }
  ~StoresFixture() override {
    LC_DBManager::CreateInstance(nullptr);
    engine::Log::SetTerminal(true);
  }

  // A store's value, as the server sends it.
  template <class M>
  static std::string Value(int32_t version, const M& message) {
    return NW_Helper::SerializeInt32(version) + GamePBSerializer::Encode(message);
  }
  static std::string Unreadable(int32_t version) { return NW_Helper::SerializeInt32(version) + '\xFF'; }

  // The server answers with these values.
  static void Receive(std::initializer_list<std::pair<const char*, std::string>> values) {
    NW_DataForm answer;
    for (const auto& [key, value] : values) answer.AddEntry(key, value);
    NW_HandlerManager::UpdateAssets(answer, nullptr);
  }

  // How often something was marked as changed.
  static int32_t Marks(int32_t tag, uint64_t id = 0) {
    LC_Semaphore key(tag, id, 0);
    key.Init();
    return key.m_iVersion;
  }

  TemporaryInstallation folder;
  engine::App app;
  UT_TimeManager& time = engine::SceneObject::New("time").Add<UT_TimeManager>();
  GameMain& game = engine::SceneObject::New("GameAPP").Add<GameMain>();
  const LC_DBManager& tables() const { return *LC_DBManager::Instance(); }
};

// A message of a list.
template <class M>
std::shared_ptr<M> One(M message) {
  return std::make_shared<M>(std::move(message));
}
