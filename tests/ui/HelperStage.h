/*
 * Gives the tests of UI_Helper the game tables, an empty global script and a canvas on which to
 * put their widgets.
 */
#pragma once

#include "app/lua/ScriptsFixture.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "support/BuildPaths.h"
#include "ui/helpers/UI_Helper.h"

// The sandbox's game tables beside the scripts of a test, and a canvas for widgets.
struct HelperStage : ScriptsFixture {
  HelperStage() {
    canvas.Add<engine::Canvas>();
    // The folder has to be known before the manager is created and reads its tables from it.
    LC_DBManager::m_kHotUpdateFolder = BuildPaths::Package() + "/GameData";
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    LC_DBManager::Instance()->InitFromHotFix();
    Open("lua/lua.lab", {{"lua_Global.lua", ""}});
  }
  ~HelperStage() override {
    // Both are static and would otherwise reach into the next test.
    LC_DBManager::CreateInstance(nullptr);
    LC_DBManager::m_kHotUpdateFolder.clear();
  }

  template <class T>
  T& Widget(const std::string& name, engine::Transform* parent = nullptr) {
    return engine::SceneObject::NewRect(name, parent ? parent : &canvas.GetTransform()).Add<T>();
  }

  engine::SceneObject& canvas = engine::SceneObject::NewRect("canvas");
};
