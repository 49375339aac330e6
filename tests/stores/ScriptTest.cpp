#include "app/lua/GameClasses.h"
#include "engine/lua/Lua.h"
#include "protocol/Player.h"
#include "stores/StoresFixture.h"

namespace {

TEST_F(StoresFixture, ScriptsReadTheStoresAndHearOfChanges) {
  RegisterGameClasses();
  engine::Lua lua;
  ExposeClasses(lua);
  lua.RunText(R"(
    local game = GameMain.Instance
    game.m_kAS_UserInfo.MaxMovingActionCount = 3
    told = 0
    listener = function() told = told + 1 end
    game.m_kAS_CharBasic:AddNotify(listener)
    game.m_kAS_CharBasic:AddNotify(listener)
    sign = LC_Semaphore.New(LC_SemaphoreManager.SemaphoreTag.ST_ASSET_RADAR, 1, 2)
    LC_Helper.MarkSemaphore(25, 1, 2)
    assert(sign:Check(true) and not sign:Check(true))
    group = LC_SemaphoreGroup.New()
    group:AddSemaphore(sign)
    LC_SemaphoreManager.Instance:MarkSemaphore(sign)
    assert(group:Check(true) and group.pro_ChechedFlag == 25)
  )",
              "test");
  Receive({{"as_charbasic", Value(0, Protocol::ST_CharBasic_PB{.uid = 1ull << 60})}});
  lua.RunText(R"(
    local user = GameMain.Instance.m_kAS_UserInfo
    assert(user.UserID == 1152921504606846976ULL and user.MaxMovingActionCount == 3)
    assert(told == 1)
    GameMain.Instance.m_kAS_CharBasic:RemoveNotify(listener)
    assert(not GameMain.Instance.m_kAS_Unit:ParseResponData(NW_DataForm.New()))
  )",
              "test");
  Receive({{"as_charbasic", Value(0, Protocol::ST_CharBasic_PB())}});
  lua.RunText("assert(told == 1)", "test");
}

}  // namespace
