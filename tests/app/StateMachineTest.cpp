/*
 * Tests the state machine with states that write their starts and ends to a shared list, so each
 * test can compare the exact order of changes. Requests made through SetNextState take effect in
 * UpdateMachine, depending on what the current state's StateProcess returns. Times are passed in
 * by hand, which keeps the results independent of a real clock.
 */
#include <gmock/gmock.h>

#include "app/SM_Machine_Base.h"
#include "engine/core/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "support/TemporaryFolder.h"

namespace {

using testing::ElementsAre;

// Outlives the single tests, so the fixture has to clear it before each one.
std::vector<std::string> calls;

struct State : SM_State_Base {
  State(int32_t type, StateProcessResult result) : result(result) { m_iStateType = type; }
  void StateStart(SM_Machine_Base& machine, double, float) override {
    calls.push_back("start " + std::to_string(m_iStateType));
    // Asks for a change from within a start, while the machine is still switching. Zero means no
    // request.
    if (next) machine.SetNextState(next);
  }
  StateProcessResult StateProcess(SM_Machine_Base&, double, float, double processTime) override {
    time = processTime;
    return result;
  }
  void StateEnd(SM_Machine_Base&, double, float) override {
    calls.push_back("end " + std::to_string(m_iStateType));
  }
  StateProcessResult result;
  int32_t next = 0;  // asked for when it starts
  double time = 0;
};

struct Machine : SM_Machine_Base {
  // The machine takes ownership, and the raw pointer stays usable for changing result or next
  // while the machine keeps the state.
  State* Add(int32_t type, SM_State_Base::StateProcessResult result = SM_State_Base::PROCESS_CANFINISH) {
    auto state = std::make_unique<State>(type, result);
    State* raw = state.get();
    _addStateToMap(std::move(state));
    return raw;
  }
  void SetDefault(int32_t type) { m_eDefaultStateType = type; }
};

struct StateMachineTest : testing::Test {
  StateMachineTest() {
    calls.clear();
    machine.InitStateMachine();
    machine.SetDefault(1);
  }
  TemporaryInstallation folder;  // for the client's log
  engine::App app;
  Machine& machine = engine::SceneObject::New("machine").Add<Machine>();
  std::vector<std::string> errors;
  // Declared after errors, so the subscription ends before the list it writes to is destroyed.
  // AtOnce delivery lets a test read the errors right after the call that caused them.
  std::shared_ptr<void> subscription = engine::Log::Subscribe(
      engine::Log::Delivery::AtOnce, [this](const auto& entry) { errors.push_back(entry.text); });
};

TEST_F(StateMachineTest, ChangesWhenTheStateAllowsIt) {
  State* first = machine.Add(1);
  machine.Add(2)->next = 1;
  machine.Add(3);
  machine.StartMachine(10);
  machine.UpdateMachine(11);
  machine.SetNextState(1);
  // The process time counts from the state's start: 12.5 - 10 = 2.5. The request for state 1,
  // already the current one, neither ends nor restarts it.
  machine.UpdateMachine(12.5f);
  EXPECT_THAT(calls, ElementsAre("start 1"));
  EXPECT_EQ(first->time, 2.5f);
  machine.UpdateMachine(5);
  EXPECT_EQ(first->time, 2.5f) << "time never runs back";

  // A holding state keeps the request waiting. State 2 replaces state 3 as the one waiting, and
  // the change comes with the first update after the hold is lifted.
  first->result = SM_State_Base::PROCESS_HOLD;
  machine.SetNextState(3);
  machine.SetNextState(2);
  machine.UpdateMachine(13);
  EXPECT_EQ(machine.CurrentStateType(), 1);
  first->result = SM_State_Base::PROCESS_CANFINISH;
  machine.UpdateMachine(14);
  EXPECT_EQ(machine.CurrentStateType(), 2) << "the last one asked for";
  // State 2 asked for state 1 when it started, and that request survives the switch until this
  // update.
  machine.UpdateMachine(15);
  EXPECT_THAT(calls, ElementsAre("start 1", "end 1", "start 2", "end 2", "start 1"));
}

TEST_F(StateMachineTest, GoesToTheDefaultStateWhenOneIsOver) {
  machine.Add(1);
  machine.Add(2, SM_State_Base::PROCESS_FINISH);
  machine.StartMachine(2, 0);
  machine.UpdateMachine(1);
  EXPECT_THAT(calls, ElementsAre("start 2", "end 2", "start 1"));
  // Fixing to the state that is already current adds no calls; fixing to state 2 ends state 1 and
  // starts state 2. EndMachine then ends state 2.
  machine.FixCurrentState(1, 2, false);
  machine.FixCurrentState(2, 2, false);
  machine.EndMachine(3);
  EXPECT_THAT(calls, ElementsAre("start 2", "end 2", "start 1", "end 1", "start 2", "end 2"));
}

// Adding type 1 twice logs one error. The request for 9 isn't dropped when the state is missing:
// both updates log it again, and the third succeeds because the state has been added by then.
TEST_F(StateMachineTest, TriesAnUnknownStateAgainAndAgain) {
  machine.Add(1);
  machine.Add(1);
  machine.StartMachine(0);
  machine.SetNextState(9);
  machine.UpdateMachine(1);
  machine.UpdateMachine(2);
  machine.Add(9);
  machine.UpdateMachine(3);
  EXPECT_EQ(machine.CurrentStateType(), 9);
  EXPECT_THAT(errors, ElementsAre("Duplicat State Find 1", "未找到状态元9，无法切换状态机",
                                  "未找到状态元9，无法切换状态机"));
}

}  // namespace
