/*
 * Drives the helpers and services from one Lua script, then checks from C++ that its effects
 * arrived. Classes are registered before the Lua state takes them in, and the objects behind the
 * services exist and have run one step before the script starts. A failed assert in the script
 * raises a Lua error, while the timer's callback is checked only after further steps.
 */
#include <gtest/gtest.h>

#include "app/GameMain.h"
#include "app/device/Classes.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/device/UT_SystemInformation.h"
#include "app/helpers/Classes.h"
#include "app/time/Classes.h"
#include "app/time/UT_TextTimer.h"
#include "app/time/UT_TimeManager.h"
#include "engine/lua/Lua.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/Text.h"
#include "util/Classes.h"

namespace {

using engine::SceneObject;

TEST(Scripts, ReachTheHelpersAndServices) {
  engine::RegisterSceneClasses();
  engine::RegisterUiClasses();
  RegisterUtilClasses();
  RegisterHelperClasses();
  RegisterTimeClasses();
  RegisterDeviceClasses();
  engine::App app;
  SceneObject::New("GameAPP").Add<GameMain>().IsForUIView = true;
  SceneObject::New("time").Add<UT_TimeManager>();
  SceneObject& label = SceneObject::NewRect("label");
  label.Add<engine::Text>();
  // This single step of 1 is what the script's first assert expects from GetProcessTime.
  app.Step(1);

  engine::Lua lua;
  lua.AddAll();
  lua.Globals().Set("timer", &label.Add<UT_TextTimer>());
  // The tile made from (5, 7, 3) comes back as x 5, y 3, z 7, so the last two change places. A
  // size of 3 shifts x by half of it, 5 + 1.5 = 6.5, while passing a tile there leaves 5. Day 2
  // follows from 86400 seconds being one full day.
  lua.RunText(R"(
    assert(UT_TimeManager.Instance:GetProcessTime() == 1)
    assert(UT_TimeManager.ParseTimeOffset(61) == "01:01")
    assert(UT_TimeManager.ParseTimeOffset("3600") == "01:00:00")
    assert(UT_TimeManager.Instance:ParseTimeOffset(61) == "01:01" and UT_TimeManager.Instance:SecondsToString(1))
    assert(UT_TimeManager.GetDateBySeconds(86400, false, false).day == 2)

    local id = LC_Helper.ComputeWorld3DTileID(5, 7, 3)
    local tile = LC_Helper.ComputeWorldTile2DPos(id)
    assert(tile.x == 5 and tile.y == 3 and tile.z == 7)
    assert(LC_Helper.ComputeWorldTile2DPos(id, 3).x == 6.5 and LC_Helper.ComputeWorldTile2DPos(id, tile).x == 5)
    assert(LC_Helper.WORLD_MAP_WIDTH == 990 and LC_Helper.LANGUAGE == "LANGUAGE")
    assert(UT_Helper.LuaTableToInt64(UT_Helper.Int64ToLuaTable(5)) == 5)
    UT_ClipboardTools.Copy("copied")

    UT_SystemInformation.Instance.pro_MacAddress = "02:00"
    assert(not pcall(function() UT_SystemInformation.Instance.pro_Platform = 7 end))
    UT_PerformanceSettings.Instance.QualityConfig_MapLowQuality = true

    timer:SetReminingTime(2, 0, nil, function() isOver = true end)
  )",
              "test");
  EXPECT_EQ(UT_SystemInformation::Instance()->m_kMacAddress, "02:00");
  EXPECT_TRUE(UT_PerformanceSettings::Instance()->QualityConfig_MapLowQuality());
  EXPECT_EQ(engine::Desktop::Current().Clipboard(), "copied");
  // The timer was set to 2, so three steps of 1 carry it past its end. Its callback then sets the
  // global isOver.
  for (int i = 0; i < 3; ++i) app.Step(1);
  EXPECT_TRUE(lua.Globals().Get("isOver").Flag());
}

}  // namespace
