// Playing the same round again and again takes no more memory.
#include <malloc.h>
#include <unistd.h>

#include <fstream>
#include <iostream>

#include "app/scenes/LC_SceneManager.h"
#include "engine/codecs/Text.h"
#include "walks/Walk.h"

namespace {

using engine::Vector2;

// In megabytes, of client and servers together.
struct Memory {
  double resident, allocated;

  static Memory Now() {
    size_t size = 0, pages = 0;
    std::ifstream("/proc/self/statm") >> size >> pages;
    const struct mallinfo2 heap = mallinfo2();
    return {double(pages * size_t(getpagesize())) / 1e6, double(heap.uordblks + heap.hblkhd) / 1e6};
  }
};

class Rounds : public Walk {
 protected:
  void WaitForScene(SceneType scene, Where where = Where::current()) {
    WaitUntil([&] { return LC_SceneManager::Instance()->GetCurrentShowSceneType() == scene; }, 30, where);
    Pass(3);
  }

  void LookAround() {
    for (const float way : {0.4f, -0.4f}) {
      DragBy(Vector2{0.5f - way / 2, 0.5f}, {way, 0});
      DrawFrame();
    }
  }

  void City() {
    LookAround();
    for (const char* button : {"Bag", "Troops", "Letters", "Ranking"}) {
      Tap(button);
      Pass(1);
      DrawFrame();
      Back();
    }
  }

  void World() {
    Tap({mainScreen, "MapButton"});
    WaitForScene(SceneType::ST_WORLD);
    LookAround();
    Tap({mainScreen, "MapButton"});
    WaitForScene(SceneType::ST_MAIN_CITY);
  }

  void Battle() {
    Tap({mainScreen, "Campaign"});
    Tap({"UI_SYSTEM_PUSHMAP_MAIN", "Fight"});
    WaitForScene(SceneType::ST_ECS_DESERT_BATTLE);
    See("Barrage");
    DrawFrame();
    Tap({"UI_SYSTEM_PUSHMAP_RESULT", "Leave"});
    Tap({"UI_SYSTEM_PUSHMAP_MAIN", "Close"});
    WaitForScene(SceneType::ST_MAIN_CITY);
  }

  void Chat(int round) {
    constexpr const char* chat = "UI_SYSTEM_CHAT";
    Tap({mainScreen, "Chat/Words"});
    Tap({chat, "AllianceTab"});
    const std::string message = engine::Concat("Round ", round);
    Type({chat, "Bar/Field"}, message);
    Tap({chat, "Bar/Send"});
    Pass(5);
    DrawFrame();
    Back();  // leaves the field, which stays ready for the next message
    Back();
    SeeNoScreen(chat);
  }
};

TEST_F(Rounds, Memory) {
  constexpr int early = 5, late = 50;
  LogIn();
  Memory atFirst{}, now{};
  for (int round = 1; round <= late; ++round) {
    City();
    World();
    Battle();
    Chat(round);
    TakeRequests();
    now = Memory::Now();
    if (round == early) atFirst = now;
    std::cout << "round " << round << ": " << now.resident << " MB resident, " << now.allocated
              << " MB allocated" << std::endl;
  }
  if (__has_feature(address_sanitizer) || __has_feature(thread_sanitizer))
    GTEST_SKIP() << "The sanitizers keep freed memory; it is judged with the preset dev.";
  EXPECT_LT(now.resident, atFirst.resident * 1.1);
  EXPECT_LT(now.allocated, atFirst.allocated * 1.1);
}

}  // namespace
