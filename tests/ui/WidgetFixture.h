#pragma once

#include "app/GameMain.h"
#include "app/lua/ScriptsFixture.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "support/SandboxBundles.h"
#include "ui/ScreenStage.h"

// Widgets out of templates, on the overlay of a screen of 1080 by 1920, with a player who touches them.
struct WidgetFixture : ScriptsFixture {
  using SceneObject = engine::SceneObject;
  template <class T>
  using Ref = engine::Ref<T>;

  WidgetFixture() {
    SceneObject::New("GameAPP").Add<GameMain>().IsForUIView = true;  // its time runs
    OpenSandboxBundles({"uicommonatlas.bd"});
  }

  // Beside those of the package.
  void OpenTemplates(const ScreenStage::Templates& templates) {
    ScreenStage::OpenTemplates(folder.Path(), templates,
                               AssetBundleManager::GetHotUpdateBundleName("pt_ui.bd"));
  }
  SceneObject& Show(const std::string& json) {
    OpenTemplates({{"Widget", json}});
    const auto widget = pools.Alloc<SceneObject>(UT_PrefabPoolManager::PrefabType::PT_UI, "Widget",
                                                 &stage.overlay.GetTransform());
    Steps(2);
    return *widget;
  }
  template <class T>
  static T& Part(SceneObject& of, const char* path) {
    return *of.GetTransform().Child(path)->Get<T>();
  }

  void Steps(int count, float seconds = 0.05f) {
    while (count-- > 0) app.Step(seconds);
  }
  static engine::Vector2 MiddleOf(const engine::Component& part) {
    const auto corners = part.Owner()->GetRect()->Corners();
    const engine::Vector3 middle = (corners[0] + corners[2]) / 2;
    return {middle.x, middle.y};
  }
  void Tap(const engine::Component& part) {
    input.Press(MiddleOf(part));
    Steps(1);
    input.Release();
    Steps(1);
  }
  void Hold(const engine::Component& part, float seconds) {
    input.Press(MiddleOf(part));
    Steps(static_cast<int>(seconds / 0.05f));
    input.Release();
    Steps(1);
  }
  // By so many pixels in each frame, and then lets go.
  void Drag(const engine::Component& part, std::initializer_list<float> movements) {
    engine::Vector2 finger = MiddleOf(part);
    input.Press(finger);
    Steps(1);
    for (const float movement : movements) {
      finger.x += movement;
      input.Move(finger);
      Steps(1);
    }
    input.Release();
    Steps(1);
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 1080, 1920};
  engine::Input input;
  engine::Ui ui{0};  // taps count at once
  ScreenStage stage;
  UT_PrefabPoolManager& pools = SceneObject::New("pools").Add<UT_PrefabPoolManager>();
  UT_TimeManager& time = SceneObject::New("time").Add<UT_TimeManager>();
};
