/*
 * Plays the client as a person would, with touches, keys and looks, and fails the test when
 * something doesn't come about in time. Touches get their pixel from Reach, which lets the client
 * run until the target lies still and free; then they change the input and let frames pass, so
 * that the client notices each change. Fail throws, so the code after a wait can rely on its
 * result. LogIn starts the client and comes before anything that touches or looks.
 */
#include "walks/Walk.h"

#include <filesystem>

#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Screen.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Ui.h"
#include "launcher/hotupdate/LauncherPopups.h"
#include "server/Rules.h"
#include "support/BuildPaths.h"
#include "ui/core/UI_Manager.h"
#include "ui/screens/UISystem_DebugConsole.h"
#include "util/LC_Helper.h"

using engine::Concat;
using engine::Input;
using engine::Ref;
using engine::SceneObject;
using engine::Vector2;

namespace {

// Each drag or pinch is spread evenly over this many frames.
constexpr int framesOfAMove = 8;

// "WorldMap" gives "world-map".
std::string FolderName(std::string_view testName) {
  std::string name;
  for (const unsigned char letter : testName) {
    // A dash goes before each capital but the first: "CutScenes" gives "cut-scenes". The letters
    // are unsigned because the functions of cctype don't allow negative values.
    if (std::isupper(letter) && !name.empty()) name += '-';
    name += static_cast<char>(std::tolower(letter));
  }
  return name;
}

bool IsOpen(const std::string& screen) {
  // Without a manager no screen counts as open, so this can be asked while the client is still
  // starting.
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  return screens && screens->IsUIOpened(screen);
}

}  // namespace

static std::string NameOfTest() {
  const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
  // There is no current test when a walk is made outside of one. The name leaves out the suite, so
  // tests of the same name share a folder for their pictures.
  return test ? test->name() : "Benchmark";
}

Walk::Walk() : Walk(NameOfTest()) {}

Walk::Walk(const std::string& name) : pictureFolder_(BuildPaths::Walks() + "/" + FolderName(name)) {
  // Pictures of an earlier run are removed, so the folder holds only those of this one.
  std::filesystem::remove_all(pictureFolder_);
  std::filesystem::create_directories(pictureFolder_);
}

void Walk::Fail(const std::string& message, Where where) {
  // The texts are gathered before the last picture, which draws another frame.
  const std::string report = Concat(message, "\nVisible texts: ", testing::PrintToString(VisibleTexts()),
                                    "\nPictures: ", pictureFolder_);
  if (IsClientRunning()) Picture("failed", 0);
  const int line = static_cast<int>(where.line());
  ADD_FAILURE_AT(where.file_name(), line) << report;
  // Ends the test without a second report.
  throw testing::AssertionException({testing::TestPartResult::kFatalFailure, where.file_name(), line, ""});
}

// ---------------------------------------------------------------- getting in

void Walk::LogIn(const std::string& userName, Where where) {
  // The former client has to be gone and the preferences written before the new one starts with
  // them.
  QuitClient();
  userName_ = userName;
  engine::Preferences::Shared().SetText("username", userName);
  engine::Preferences::Shared().SetInt(LC_Helper::FIRSTLOGIN, 1);  // the agreement counts as accepted
  StartClient();
  Ref<UI_HotUpdatePopup> update;
  const auto isIn = [&] {
    // The update popup may or may not come. Once found it is remembered, so its button isn't
    // pressed again at each check.
    if (!update && (update = engine::Scenes::FindFirst<UI_HotUpdatePopup>())) update->OnButtonUpdate();
    // The main screen alone isn't enough, since the login screen can still be open along with it.
    return IsOpen(mainScreen) && !IsOpen("UI_SYSTEM_LOGIN");
  };
  if (!PlayUntil(isIn, 2 * patience)) Fail("The main screen doesn't come.", where);
}

void Walk::OnServer(const std::string& userName, const AccountAction& action) {
  Server().Game().WithAccount(userName, action);
}

// Applies a request to the world directly by the server's rules, as if this player had sent it,
// without a client. The player enters the world first, and the answer is dropped.
void Walk::As(const std::string& player, const std::string& request, const Fields& fields) {
  Server().Game().WithWorld([&](World& world) {
    const int64_t now = engine::WallClock::UtcMilliseconds() / 1000;
    Answer answer;
    Rules::All().Apply(request, {fields, Rules::All().Enter(world, player, now), world, now, answer});
  });
}

// ---------------------------------------------------------------- touching

Vector2 Walk::Reach(const Target& target) {
  // Keeps the last place seen, which gives the pixel on success and the reason on failure.
  std::optional<Target::Place> place;
  const auto isReady = [&] {
    // Each check compares with the one before, so at least two are needed. A window that slides 30
    // pixels between checks isn't touched yet; one that moves less than 4 counts as still.
    const std::optional<Target::Place> former = std::exchange(place, target.Find());
    return place && place->coveredBy.empty() && former && (former->pixel - place->pixel).Length() < 4 &&
           engine::Ui::Current()->TakesPress(place->pixel);
  };
  if (PlayUntil(isReady, patience)) return place->pixel;
  // The last reason also covers a target that lies still while the interface takes no press there.
  const std::string why = !place                     ? "it isn't visible"
                          : place->coveredBy.empty() ? "it keeps changing"
                                                     : "it is covered by " + place->coveredBy;
  Fail(Concat("Can't touch ", target.Description(), ": ", why, "."), target.NamedAt());
}

void Walk::Tap(const Target& target) {
  LongPress(target, frameTime);
}

void Walk::TapTwice(const Target& target) {
  // The place is sought only once, so the second press hits the same pixel even if the first one
  // changed the screen. It starts four frames after the first.
  const Vector2 place = Reach(target);
  for (int i = 0; i < 2; ++i) {
    Input::Current().Press(place);
    Pass(frameTime);
    Input::Current().Release();
    Pass(3 * frameTime);
  }
}

void Walk::TapLink(const Target& text, size_t index) {
  // A target takes fractions of the screen, so the link's pixels are divided by its size, and Find
  // multiplies them again. The index counts only links that have boxes, and at() throws if it is
  // too high.
  const Vector2 size = engine::Screen::Current().Size(), link = LinksIn(*See(text)).at(index);
  Tap(Vector2{link.x / size.x, link.y / size.y});
}

void Walk::LongPress(const Target& target, float seconds) {
  Input::Current().Press(Reach(target));
  Pass(seconds);
  Input::Current().Release();
  Pass(2 * frameTime);
}

void Walk::DragPixels(Vector2 from, Vector2 to) {
  Input& input = Input::Current();
  input.Press(from);
  // The press gets a frame of its own before the finger moves.
  Step();
  // The last move, with i equal to framesOfAMove, ends exactly at the goal.
  for (int i = 1; i <= framesOfAMove; ++i) {
    input.Move(from + (to - from) * (float(i) / framesOfAMove));
    Step();
  }
  // The finger rests before it lifts, so the drag ends without speed.
  Pass(0.5f);
  input.Release();
  Pass(2 * frameTime);
}

void Walk::Drag(const Target& from, const Target& to) {
  const Vector2 start = Reach(from);
  // Waits until the goal is visible. No frame passes before the Find below, so that one has a
  // value. The goal may be covered, unlike the start.
  See(to);
  DragPixels(start, to.Find()->pixel);
}

void Walk::DragBy(const Target& from, Vector2 fractionOfScreen) {
  const Vector2 start = Reach(from);
  DragPixels(start, start + fractionOfScreen * engine::Screen::Current().Size());
}

void Walk::Pinch(const Target& target, float pixels) {
  constexpr float closest = 60;  // the distance of the fingers
  const Vector2 middle = Reach(target);
  // The fingers never come closer than 60 pixels. For -120 they start 180 apart and end at 60; for
  // 120 they start at 60 and end at 180.
  const float first = closest + std::max(-pixels, 0.0f);
  const auto finger = [&](int number, float distance) {
    return middle + Vector2{0, number == 1 ? -distance / 2 : distance / 2};
  };
  Input& input = Input::Current();
  for (const int number : {1, 2}) input.Press(finger(number, first), number);
  Step();
  for (int i = 1; i <= framesOfAMove; ++i) {
    // Both fingers move before the frame, so the client sees one change of distance and not two.
    for (const int number : {1, 2})
      input.Move(finger(number, first + pixels * float(i) / framesOfAMove), number);
    Step();
  }
  for (const int number : {1, 2}) input.Release(number);
  Pass(2 * frameTime);
}

void Walk::ScrollTo(const Target& target, const Target& list) {
  constexpr int maxDrags = 30;
  // Nothing is dragged if the target is already visible, even if it is covered. Each drag goes up
  // by a fifth of the screen's height, so 30 drags make six heights.
  for (int drags = 0; !target.Find(); ++drags) {
    if (drags == maxDrags) Fail("Scrolling doesn't bring up " + target.Description() + ".", target.NamedAt());
    DragBy(list, {0, 0.2f});
  }
}

// ---------------------------------------------------------------- keys

void Walk::Type(const Target& field, const std::string& text) {
  Tap(field);
  // Control and A select the old content and Backspace deletes it, so the text replaces what was
  // there.
  PressKey(engine::Key{'a'}, true);
  PressKey(engine::Key::Backspace);
  Input::Current().Type(text);
  Step();
}

void Walk::PressKey(engine::Key key, bool withControl) {
  Input::Current().PressKey(key, withControl);
  Input::Current().ReleaseKey(key);
  Pass(3 * frameTime);
}

void Walk::Console(const std::string& command) {
  const std::string id = "UI_SYSTEM_DEBUG_CONSOLE";
  UI_Manager::Instance()->LoadUISystem(id);
  const Ref<SceneObject> screen = UI_Manager::Instance()->GetUISystem(id);
  // The command is set and sent without touches, so it works whatever lies over the console.
  screen->GetBelow<engine::InputField>(true)->SetContent(command);
  screen->GetBelow<UISystem_DebugConsole>(true)->SendGMCode();
  // A command may have closed the console already.
  if (IsOpen(id)) UI_Manager::Instance()->UnLoadUISystem(id);
  Pass(5 * frameTime);  // for a request and its answer
}

// ---------------------------------------------------------------- looking

Ref<SceneObject> Walk::See(const Target& target, float withinSeconds) {
  // Holds the place of the last check. Its object is null for a point of the screen or of the
  // world, and a covered target counts as seen.
  std::optional<Target::Place> place;
  if (!PlayUntil([&] { return (place = target.Find()).has_value(); }, withinSeconds))
    Fail("Can't see " + target.Description() + ".", target.NamedAt());
  return place->object;
}

void Walk::SeeNo(const Target& target, float withinSeconds) {
  // Passes at the first check that doesn't find the target, also if it hasn't come up yet.
  if (!PlayUntil([&] { return !target.Find(); }, withinSeconds))
    Fail("Can still see " + target.Description() + ".", target.NamedAt());
}

Ref<SceneObject> Walk::SeeScreen(const std::string& id, Where where) {
  // The empty path stands for the screen itself, and passing on the caller's position makes a
  // failure point at the walk.
  return See({id, "", where});
}

void Walk::SeeNoScreen(const std::string& id, Where where) {
  SeeNo({id, "", where});
}

void Walk::SeeText(const Target& target, const std::string& text) {
  const auto isShown = [&] {
    const std::optional<Target::Place> place = target.Find();
    // One of the texts at or below the target has to match as a whole; a part isn't enough. For a
    // point without an object, all visible texts count.
    return place && std::ranges::count(VisibleTexts(place->object), text) > 0;
  };
  // If the target itself isn't visible, TextOf fails first and says so.
  if (!PlayUntil(isShown, patience))
    Fail(Concat("Expected \"", text, "\" at ", target.Description(), ", which shows \"", TextOf(target),
                "\"."),
         target.NamedAt());
}

std::string Walk::TextOf(const Target& target) {
  std::string lines;
  for (const std::string& text : VisibleTexts(See(target))) lines += (lines.empty() ? "" : "\n") + text;
  return lines;
}

void Walk::WaitUntil(const std::function<bool()>& condition, float seconds, Where where) {
  if (!PlayUntil(condition, seconds)) Fail(Concat("Waited ", seconds, " seconds in vain."), where);
}

void Walk::Picture(const std::string& step, float afterSeconds) {
  // The time passes before the drawing, so the picture shows the state after it.
  Pass(afterSeconds);
  DrawFrame();
  ++pictures_;
  // The number has at least two digits, as in "01-city.png", so the files sort in the order they
  // were taken.
  engine::Files::Write(Concat(pictureFolder_, pictures_ < 10 ? "/0" : "/", pictures_, "-", step, ".png"),
                       engine::Screen::Current().LastFrame().EncodePng());
}
