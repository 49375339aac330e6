// Whatever happens during the first steps, the player goes on with them or has his camera and his buttons
// back.
#include <random>

#include "engine/graphics/Screen.h"
#include "net/NW_NetworkManager.h"
#include "stores/progress/AS_BeginnerTutorial.h"
#include "ui/core/UI_Manager.h"
#include "walks/BeginnerWalk.h"

namespace {

struct LockIn : BeginnerWalk {
  // Taps what a tutorial, a guide or a question offers; false when nothing does.
  bool TapWhatIsOffered() {
    for (const Target& offer : {Target("UI_SYSTEM_COMMON_TIPS_CSHARPE", "Yes"),
                                {talk, "Skip"},
                                {overlay, "Target"},
                                {battle, "Leave"},
                                {chapterEnd, "Mask"},
                                {chapterStart, "Mask"},
                                {guide, "Talk"},
                                {guide, "Target"}})
      if (const auto place = offer.Find(); place && place->coveredBy.empty()) {
        TapAt(place->pixel);
        return true;
      }
    return false;
  }
  void TapAt(engine::Vector2 pixel) {
    engine::Input::Current().Press(pixel);
    Step();
    engine::Input::Current().Release();
    Step();
  }
  void PlayAlong(int taps) {
    for (; taps > 0; --taps) {
      WaitUntil([this] { return TapWhatIsOffered(); });
      Pass(0.5f);
    }
  }
  static bool HasFinished(uint32_t tutorial) {
    return UI_Manager::Instance() && Store<AS_BeginnerTutorial>() &&
           Store<AS_BeginnerTutorial>()->IsFinished(tutorial);
  }

  void ExpectToGetFree(Where where = Where::current()) {
    WaitUntil(
        [this] {
          if (TapWhatIsOffered() || !HasFinished(1018)) return false;
          const auto button = Target(mainScreen, "MapButton").Find();
          if (!button || !button->coveredBy.empty()) Back();
          return button && button->coveredBy.empty() && CanMoveCamera();
        },
        60, where);
  }
};

TEST_F(LockIn, NotByARestartInTheFirstTutorial) {
  for (const int taps : {0, 1, 2}) {  // in the talk, at the radar, in the battle
    LogIn("player" + std::to_string(taps));
    PlayAlong(taps);
    Pass(2);
    Restart();
    See("They will be back");
  }
  ExpectToGetFree();
}

TEST_F(LockIn, NotByARestartInTheSecondTutorial) {
  LogIn();
  for (const int taps : {0, 1, 2, 3, 5}) {  // it begins anew each time, until the last one is among the tips
    Restart();
    See("They will be back");
    PlayAlong(taps);
  }
  Restart();
  ExpectToGetFree();
  See({mainScreen, "MissionButton"});
}

TEST_F(LockIn, NotByALostAnswer) {
  LogIn();
  for (const uint32_t tutorial : {1001, 1018}) {
    Server().LoseNextAnswer("/finishtutorial");
    WaitUntil([&] { return !NW_NetworkManager::Instance()->m_bConnected || (TapWhatIsOffered(), false); },
              60);
    WaitUntil([&] { return !TapWhatIsOffered() && HasFinished(tutorial); }, 60);
  }
  ExpectToGetFree();
}

TEST_F(LockIn, NotByRandomTaps) {
  LogIn();
  std::mt19937 chance(1);
  std::uniform_real_distribution<float> fraction;
  for (int taps = 0; taps < 2000; ++taps)
    TapAt(engine::Vector2{fraction(chance), fraction(chance)} * engine::Screen::Current().Size());
  ExpectToGetFree();
}

}  // namespace
