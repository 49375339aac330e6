// Random play through the whole game, over a bad connection; docs/testing.md tells how to run it.
#include <csignal>
#include <iostream>

#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/BattleScenes.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/lua/Lua.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "net/NW_NetworkManager.h"
#include "soak/BadConnection.h"
#include "soak/RandomPlayer.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "walks/Walk.h"

namespace {

using engine::Concat;
using Trouble = BadConnection::Trouble;

int Setting(const char* name, int usual) {
  const char* text = std::getenv(name);
  return text ? std::stoi(text) : usual;
}

struct DesktopWithoutBrowser : engine::Desktop {
  bool Open(const std::string&) override { return true; }
};

// From the end of the login to the end of the session.
bool IsPlaying() {
  const engine::Ref<GameMain> game = GameMain::Instance();
  return game && game->InitFinish() && NW_NetworkManager::Instance() &&
         NW_NetworkManager::Instance()->m_eContentState == NetState::NS_Normal &&
         game->m_kStateMachine_GameAPP->CurrentStateType() == SM_Define::StateType_GameApp_Playing;
}
SceneType ShownScene() {
  return IsPlaying() ? LC_SceneManager::Instance()->GetCurrentShowSceneType() : SceneType::ST_NONE;
}
bool IsInTutorial() {
  return IsPlaying() && LC_BeginnerTutorialManager::Instance()->InTutorial();
}
bool IsOpen(const std::string& screen) {
  return UI_Manager::Instance() && UI_Manager::Instance()->IsUIOpened(screen);
}

bool HasAny(const std::string& text, std::initializer_list<const char*> parts) {
  return std::ranges::any_of(parts, [&](const char* part) { return text.find(part) != text.npos; });
}
bool ReportsLoss(const std::string& error) {
  return HasAny(
      error, {"Download CDN", "Download hot update file error", "failure,time out", "HotUpdate File Failure",
              "Login Fail", "Connect GameServer Error", "GetWorldEntry Snap Fail"});
}
// Without a session, an answer is an error's number and nothing else. A missing status reads as 0.
bool ReportsRefusal(const std::string& error) {
  return HasAny(error, {"ResponData Not Have", "status=0", "status: 0", "iStatus0", "private chat error",
                        "read all error"});
}
// A second tap before the first is answered asks for what is done already. And the scenes of the classic
// battle ask for a letter's report also when there is no letter.
bool ReportsNeedlessRequest(const std::string& error) {
  return HasAny(error, {"Follow' status error", "league box failed", "Not Have battleinfo", "iStatus2"});
}
// Something may have come to the place meanwhile, of which the client hasn't heard yet.
bool ReportsTakenPlace(const std::string& error) {
  return HasAny(error, {LC_Building_Base::MoveRefusedError});
}
// The jobs of a login begin before the city is there.
bool ReportsEarlyJob(const std::string& error) {
  return HasAny(error, {"StartAction error"});
}
// The launcher then waits for the next start.
bool ReportsFailedUpdate(const std::string& error) {
  return HasAny(error, {"HotUpdate File Failure", "config failure,return error"});
}

// Ends the program where that error is logged, so that a sanitizer or a debugger shows the stack.
std::shared_ptr<void> TrapError(const std::string& text) {
  return engine::Log::Subscribe(engine::Log::Delivery::AtOnce, [text](const engine::Log::Entry& entry) {
    if (entry.text.find(text) != text.npos) std::raise(SIGSEGV);
  });
}

void Print(const std::string& title, const std::map<std::string, int>& counts) {
  std::cout << title << "\n";
  for (const auto& [name, count] : counts) std::cout << std::setw(9) << count << "  " << name << "\n";
}

class Soak : public Walk {
 protected:
  Soak() : Walk(Concat("Soak-", Setting("SOAK_SEED", 1))) {
    engine::Desktop::Replace(std::make_unique<DesktopWithoutBrowser>());
    engine::Random::Seed(seed_);
    if (const char* text = std::getenv("SOAK_TRAP")) trap_ = TrapError(text);
  }
  ~Soak() override { engine::Desktop::Replace(nullptr); }

  void Run() {
    while (!IsOver()) PlaySession();
    Quit();
    Report();
  }

 private:
  bool IsOver() const { return actions_ >= wanted_ || std::chrono::steady_clock::now() >= deadline_; }

  // ---- A session lasts from one start of the client to the next that the player decides on.

  void PlaySession() {
    constexpr int actionsBetweenChecks = 250;
    Quit();
    if (dice_.OneIn(3)) Skip(dice_.Between(0, 30 * 60 * 60));
    if (user_.empty() || !dice_.OneIn(3)) ChangeAccount();
    const auto trouble = static_cast<Trouble>(dice_.Below(4));
    connection_.SetTrouble(trouble);
    Start();
    for (size_t rounds = 1 + dice_.Below(8); rounds > 0 && !IsOver(); --rounds) {
      connection_.SetTrouble(trouble);
      for (int i = 0; i < actionsBetweenChecks && !IsOver(); ++i) Act();
      if (rounds == 1 && dice_.OneIn(2)) break;  // the client ends wherever it is
      connection_.SetTrouble(Trouble::None);
      if (!GoToCity()) break;
    }
    std::cout << actions_ << " actions, " << events_["frames"] << " frames" << std::endl;
  }

  void ChangeAccount() {
    ++events_["changes of account"];
    const bool isBeginner = dice_.OneIn(2);
    Server().Game().WithWorld([&](World& world) { world.hasTutorials = isBeginner; });
    user_ = isBeginner ? Concat("beginner", actions_) : Concat("player", dice_.Below(4));
    engine::Preferences::Shared().SetText("username", user_);
  }

  void Start() {
    ++events_["starts"];
    damagedAtStart_ = connection_.damaged;
    lostAtStart_ = connection_.lost;
    hasUpdateFailed_ = false;
    StartClient();
  }

  void Quit() {
    connection_.SetTrouble(Trouble::None);
    QuitClient();
    JudgeLog();
  }

  void Play(int frames) {
    constexpr int framesBetweenDrawn = 3000;
    for (; frames > 0; --frames) {
      connection_.SendDueAnswers();
      if (++events_["frames"] % framesBetweenDrawn == 0)
        DrawFrame();
      else
        Step();
    }
  }

  void Act() {
    constexpr int longestBattle = 900;  // frames
    // While it starts there is little to touch.
    if (!IsPlaying()) Play(10);
    player_.Act();
    ++actions_;
    if (IsECSBattle(ShownScene()) && dice_.OneIn(12)) Play(longestBattle);
    Play(static_cast<int>(dice_.Below(dice_.OneIn(15) ? 30 : 4)));
    if (dice_.OneIn(150)) Step(dice_.Between(1, 90));
    if (dice_.OneIn(1500) && IsPlaying()) EndSessionOnServer();
    Observe();
    // Most players think better of it.
    for (int tries = 0; tries < 3 && IsPlaying() && IsAskedToQuit() && !dice_.OneIn(60); ++tries)
      StayInGame();
    if (engine::App::Current().WantsToQuit()) StartAnew("quits by the game's own buttons");
    if (hasUpdateFailed_) StartAnew("updates that failed for good");
  }

  static bool IsAskedToQuit() {
    return IsOpen("UI_SYSTEM_COMMON_TIPS_CSHARPE") && UI_Manager::Instance()->IsMainUIInTop();
  }
  // The back key closes the question, too, but not in a battle.
  void StayInGame() {
    if (dice_.OneIn(2) || !player_.TapNamed({"No"})) player_.PressBack();
  }

  void StartAnew(const std::string& reason) {
    ++events_[reason];
    const Trouble trouble = connection_.GetTrouble();
    Quit();
    connection_.SetTrouble(trouble);
    Start();
  }

  // The client then starts anew by itself, or tells that somebody else has signed in.
  void EndSessionOnServer() {
    ++events_["sessions ended by the server"];
    hasSessionEnded_ = true;
    if (dice_.OneIn(3))
      Server().Game().Play("getdata", {{"uid", user_}});
    else
      NW_NetworkManager::Instance()->SetSessionKey("expired");
  }

  // ---- The way back to the city

  bool IsInCity() {
    if (ShownScene() != SceneType::ST_MAIN_CITY || IsInTutorial() || IsAskedToQuit()) return false;
    const auto button = Target(mainScreen, "Settings").Find();
    return UI_Manager::Instance()->IsMainUIInTop() && button && button->coveredBy.empty();
  }

  // The city counts as reached when a button of its screen works.
  bool DoesCityAnswer() {
    if (!IsInCity() || !player_.TapNamed({"Settings"})) return false;
    Play(3);
    return IsOpen("UI_SYSTEM_SETTING");
  }

  void TryWayOut() {
    if (IsAskedToQuit() && IsPlaying()) return StayInGame();
    if (ShownScene() == SceneType::ST_WORLD && player_.TapNamed({"MapButton"})) return;
    if (!IsInTutorial() && dice_.OneIn(3)) return player_.PressBack();
    if (player_.TapNamed({"Close", "Leave", "Cancel", "Accept", "Update"})) return;
    if (dice_.OneIn(2) || !player_.TapControl()) player_.Act();
  }

  // With nothing but what a player has. Quitting is a way only where the game offers no other.
  bool GoToCity() {
    constexpr int patience = 400;
    ++events_["ways back to the city"];
    for (int tries = 0; tries < patience; ++tries) {
      if (DoesCityAnswer()) return true;
      TryWayOut();
      Play(8);
      Observe();
      if (engine::App::Current().WantsToQuit() && !IsPlaying()) StartAnew("quits as the only way on");
      if (hasUpdateFailed_) StartAnew("updates that failed for good");
    }
    ADD_FAILURE() << "The city can't be reached" << Situation()
                  << "\n  visible: " << testing::PrintToString(VisibleTexts());
    Picture(Concat("stuck-", actions_), 0);
    return false;
  }

  // ---- What is seen on the way

  void Observe() {
    for (std::string& path : TakeRequestPaths())
      if (path != "/getdirtydata") lastRequests_.push_back(std::move(path));
    while (lastRequests_.size() > 6) lastRequests_.pop_front();
    JudgeLog();
    if (IsOpen("UI_SYSTEM_LOGIN")) hasSessionEnded_ = false;
    if (!IsPlaying()) return;
    if (screens_.empty())
      for (const auto& [id, row] :
           LC_LuaManager::Instance()->LuaState()->Globals().Table("enum_UIType").Pairs())
        if (const std::string& name = id.Text();
            !name.starts_with("UI_COMPONENT") && name.find("SYSTEM") != name.npos)
          screens_[name] = 0;
    std::set<std::string> now;
    const auto see = [&](std::map<std::string, int>& counts, const std::string& name) {
      now.insert(name);
      counts[name] += !seen_.contains(name);
    };
    const std::string scene = *engine::enumOf<SceneType>->NameOf(static_cast<int64_t>(ShownScene()));
    see(scenes_, scene);
    ++actionsIn_[scene];
    if (IsInTutorial()) ++actionsIn_["a tutorial"];
    for (const auto& [screen, count] : screens_)
      if (IsOpen(screen)) see(screens_, screen);
    seen_ = std::move(now);
  }

  bool HasSeenDamage() const { return connection_.damaged > damagedAtStart_; }

  // What a damaged answer has left in the client may cause errors until its next start.
  void JudgeLog() {
    for (const std::string& error : TakeErrors()) {
      const std::string firstLine = error.substr(0, std::min<size_t>(error.find('\n'), 150));
      hasUpdateFailed_ |= ReportsFailedUpdate(error);
      if (HasSeenDamage())
        ++errorsAfterDamage_[firstLine];
      else if (connection_.lost > lostAtStart_ && ReportsLoss(error))
        ++events_["lost answers that the log reports"];
      else if (ReportsEarlyJob(error))
        ++events_["jobs that began before the city was there"];
      else if (ReportsNeedlessRequest(error) || ReportsTakenPlace(error) ||
               (hasSessionEnded_ && ReportsRefusal(error)))
        ++events_["refusals that the log reports"];
      else if (++errors_[firstLine] == 1)
        ADD_FAILURE() << "An error in the client's log: " << error << Situation();
    }
  }

  std::string Situation() const {
    return Concat("\n  after ", actions_, " actions of seed ", seed_, " as ", user_,
                  HasSeenDamage() ? ", with damaged answers" : "", "\n  in ", testing::PrintToString(seen_),
                  "\n  asked for ", testing::PrintToString(lastRequests_), player_.LastActions());
  }

  void Report() {
    events_.insert({{"actions", actions_},
                    {"answers", connection_.answers},
                    {"answers delayed", connection_.delayed},
                    {"answers lost", connection_.lost},
                    {"answers damaged", connection_.damaged}});
    Print("In all", events_);
    Print("Gestures, those of the ways back included", player_.Counts());
    Print("Scenes entered", scenes_);
    Print("Actions in each", actionsIn_);
    Print("Screens opened", screens_);
    Print("Errors after damaged answers", errorsAfterDamage_);
    Print("Other errors", errors_);
  }

  const int seed_ = Setting("SOAK_SEED", 1), wanted_ = Setting("SOAK_ACTIONS", 100'000);
  const std::chrono::steady_clock::time_point deadline_ =
      std::chrono::steady_clock::now() + std::chrono::minutes(Setting("SOAK_MINUTES", 24 * 60));
  Dice dice_{uint64_t(seed_)};
  BadConnection connection_{Server(), uint64_t(seed_)};
  RandomPlayer player_{~uint64_t(seed_), [this](int frames) { Play(frames); }};
  std::shared_ptr<void> trap_;
  std::string user_;
  int actions_ = 0;
  bool hasUpdateFailed_ = false, hasSessionEnded_ = false;
  int damagedAtStart_ = 0, lostAtStart_ = 0;
  std::deque<std::string> lastRequests_;
  std::set<std::string> seen_;  // the scenes and screens after the last action
  std::map<std::string, int> events_, scenes_, actionsIn_, screens_, errors_, errorsAfterDamage_;
};

TEST_F(Soak, RandomPlay) {
  Run();
}

}  // namespace
