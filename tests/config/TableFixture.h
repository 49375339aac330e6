/*
 * Gives a test its own folder, a fresh table manager and a record of the log. The constructor
 * points the manager's static settings at the folder before it creates the manager; a test then
 * writes a database, loads it and reads the tables. The destructor takes the manager away before
 * the folder that it reads from.
 */
#pragma once

#include <gmock/gmock.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <thread>
#include <vector>

#include "config/LC_DBManager.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

// A folder of its own with the two places of the database, a new loader, and the errors that were logged.
class TableFixture : public testing::Test {
 protected:
  TableFixture() {
    // Clears what a crashed run with the same process ID may have left.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(std::filesystem::path(shipped).parent_path());
    std::filesystem::create_directories(folder + "/hot");
    engine::Folders::Set({folder, folder});
    LC_DBManager::m_kHotUpdateFolder = folder + "/hot";
    LC_DBManager::m_iLanguageId = 3;
    LC_DBManager::m_kOnTablesLoaded = nullptr;
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    engine::Log::SetTerminal(false);
    subscription_ =
        engine::Log::Subscribe(engine::Log::Delivery::AtOnce,
                               [this](const engine::Log::Entry& entry) { errors.push_back(entry.text); });
  }
  ~TableFixture() override {
    LC_DBManager::CreateInstance(nullptr);
    engine::Log::SetTerminal(true);
    std::filesystem::remove_all(folder);
  }

  static void Write(const std::string& path, const std::string& sql) {
    // An old file goes first, or its tables would clash with the CREATE statements.
    std::filesystem::remove(path);
    sqlite3* database = nullptr;
    ASSERT_EQ(sqlite3_open(path.c_str(), &database), SQLITE_OK);
    char* error = nullptr;
    EXPECT_EQ(sqlite3_exec(database, sql.c_str(), nullptr, nullptr, &error), SQLITE_OK) << error;
    sqlite3_close(database);
  }
  // As at start-up.
  static LC_DBManager& Load() {
    LC_DBManager& manager = *LC_DBManager::Instance();
    manager.InitFromHotFix();
    // This returns before the tables are there, so the loop below waits until rows can be read.
    manager.InitAsync();
    while (!manager.IsAsyncLoadFinish()) std::this_thread::yield();
    return manager;
  }
  // With a package's copy made by these statements.
  LC_DBManager& Load(const std::string& sql) const {
    Write(shipped, sql);
    return Load();
  }

  // Declared before hot and shipped, which are built from it. The process ID keeps test programs
  // that run side by side apart.
  const std::string folder = testing::TempDir() + "varnmark-tables-" + std::to_string(getpid());
  const std::string hot = folder + "/hot/GameLogicData.db3";
  const std::string shipped = folder + "/files/PackageAssets/Android/Assets/GameData/GameLogicData.db3";
  std::vector<std::string> errors;

 private:
  // Declared after errors and so destroyed before it: no entry can arrive once the list is gone.
  std::shared_ptr<void> subscription_;
};
