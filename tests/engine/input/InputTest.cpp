#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/codecs/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::Field;

struct InputTest : testing::Test {
  void Step() { app.Step(0.1f); }
  void Happen(SDL_Event event) { screen.Received.Raise(event); }

  App app;
  Screen screen{Screen::Kind::None, 800, 600};
  Input input;
};

TEST_F(InputTest, KeepsAShortPressForAFrame) {
  input.Press({100, 50});
  input.Move({100, 200});
  input.Release();
  Step();
  ASSERT_EQ(input.Touches().size(), 1);
  EXPECT_EQ(input.Touches()[0].phase, Touch::Phase::Began);
  EXPECT_EQ(input.Touches()[0].position, Vector2(100, 50)) << "a flick doesn't begin at its end";
  EXPECT_TRUE(input.IsButtonPressed(0));
  Step();
  EXPECT_EQ(input.Touches()[0].phase, Touch::Phase::Ended);  // still listed
  EXPECT_EQ(input.Touches()[0].movement, Vector2(0, 150));
  EXPECT_TRUE(input.IsButtonReleased(0));
  EXPECT_FALSE(input.IsButtonHeld(0));
  Step();
  EXPECT_TRUE(input.Touches().empty());
}

TEST_F(InputTest, FollowsTwoFingers) {
  input.Press({10, 10}, 1);
  input.Press({200, 10}, 2);
  Step();
  input.Move({15, 10}, 1);
  input.Move({18, 14}, 1);
  Step();
  ASSERT_EQ(input.Touches().size(), 2);
  EXPECT_EQ(input.Touches()[0].movement, Vector2(8, 4));
  EXPECT_EQ(input.Touches()[0].phase, Touch::Phase::Moved);
  EXPECT_EQ(input.Touches()[1].phase, Touch::Phase::Resting);
  EXPECT_EQ(input.Pointer(), Vector2(18, 14));  // the first touch is the pointer
  input.Cancel(1);
  Step();
  EXPECT_EQ(input.FindTouch(1)->phase, Touch::Phase::Cancelled);
}

TEST_F(InputTest, TellsWhenKeysGoDownAndUp) {
  input.PressKey(Key::Back);
  Step();
  EXPECT_TRUE(input.IsPressed(Key::Escape));
  EXPECT_TRUE(input.AnyKeyPressed());
  Step();
  EXPECT_FALSE(input.IsPressed(Key::Escape));
  EXPECT_TRUE(input.IsHeld(Key::Escape));
  input.ReleaseKey(Key::Back);
  Step();
  EXPECT_TRUE(input.IsReleased(Key::Escape));
  EXPECT_FALSE(input.IsHeld(Key::Escape));
}

TEST_F(InputTest, HearsTheSystem) {
  SDL_Event down{}, text{}, finger{};
  down.button = {SDL_MOUSEBUTTONDOWN, 0, 0, 0, SDL_BUTTON_LEFT, SDL_PRESSED, 1, 0, 20, 0};
  text.type = SDL_TEXTINPUT;
  std::snprintf(text.text.text, sizeof text.text.text, "ü");
  finger.tfinger.type = SDL_FINGERDOWN;
  finger.tfinger.fingerId = 7000000000;
  finger.tfinger.x = finger.tfinger.y = 0.5f;
  Happen(down);
  Happen(finger);
  Happen(text);
  Step();
  EXPECT_THAT(input.Touches(), ElementsAre(Field(&Touch::position, Vector2(20, 599)),  // counted from below
                                           Field(&Touch::position, Vector2(400, 300))));
  EXPECT_THAT(input.Strokes(), ElementsAre(Field(&Input::Stroke::text, "ü")));
}

// What is typed, with the codes of keys that are no text.
struct TypingTest : InputTest {
  static SDL_Event Down(int key, int mod = 0, SDL_Scancode place = SDL_SCANCODE_UNKNOWN) {
    SDL_Event event{};
    event.key = {SDL_KEYDOWN, 0, 0, SDL_PRESSED, 0, 0, 0, {place, key, uint16_t(mod)}};
    return event;
  }
  static SDL_Event Text(const char* text, SDL_EventType type = SDL_TEXTINPUT) {
    SDL_Event event{};
    event.type = type;
    std::snprintf(event.text.text, sizeof event.text.text, "%s", text);
    return event;
  }
  std::string Typed() const {
    std::string typed;
    for (const Input::Stroke& stroke : input.Strokes())
      typed += stroke.key == Key::None                         ? stroke.text
               : stroke.withControl || stroke.key < Key::Space ? Concat("<", int(stroke.key), ">")
                                                               : "";
    return typed;
  }
};

TEST_F(TypingTest, KeepsTheOrderInWhichItWasTyped) {
  constexpr int russianS = 0x441;
  const struct {
    const char* open;  // in the input method
    std::vector<SDL_Event> events;
    const char* typed;
  } cases[]{
      {"chào", {Down(SDLK_RETURN), Text("chào")}, "chào<13>"},
      {"녕", {Down(SDLK_SPACE), Text(" "), Text("녕")}, "녕 "},
      {"벨", {Down(SDLK_KP_5, KMOD_NUM), Text("5"), Text("벨")}, "벨5"},
      {"chào", {Down('a', KMOD_LCTRL), Text("chào")}, "chào<97>"},
      {"你", {Text("你"), Text("好")}, "你好"},
      {"", {Down(SDLK_RETURN), Text("ni", SDL_TEXTEDITING), Text("你")}, "你<13>"},  // all in one frame
      {"", {Down(SDLK_BACKSPACE), Text("ni", SDL_TEXTEDITING), Text("你")}, "<8>你"},
      {"", {Down(SDLK_RETURN), Down('h'), Text("h")}, "<13>h"},
      {"", {Down(SDLK_BACKSPACE), Text("ก")}, "<8>ก"},  // written without being open first
      {"", {Down(SDLK_KP_ENTER)}, "<13>"},
      {"", {Down(russianS, KMOD_LCTRL, SDL_SCANCODE_C), Text("с")}, "<99>"},
      {"", {Down('j', KMOD_LCTRL, SDL_SCANCODE_C)}, "<106>"},  // Dvorak
  };
  for (const auto& [open, events, typed] : cases) {
    input.Compose(open);
    Step();
    for (const SDL_Event& event : events) Happen(event);
    Step();
    EXPECT_EQ(Typed(), typed);
  }
}

TEST_F(TypingTest, KeepsUpInSlowFrames) {
  for (const char letter : {'a', 'l', 'l'}) {
    input.PressKey(Key(letter));
    input.Type({letter});
    input.ReleaseKey(Key(letter));
  }
  input.PressKey(Key::Enter);
  Step();
  EXPECT_EQ(Typed(), "all<13>");
  EXPECT_TRUE(input.IsPressed(Key('a')) && input.IsHeld(Key('a')) && input.IsReleased(Key('a')));
  Step();
  EXPECT_FALSE(input.IsHeld(Key('a')));
}

TEST_F(TypingTest, ThePadMovesWithoutNumLock) {
  Happen(Down(SDLK_KP_7));
  Happen(Down(SDLK_KP_PERIOD));
  Happen(Down(SDLK_KP_7, KMOD_NUM));
  Happen(Down(SDLK_KP_8));
  Happen(Text("8"));  // in some layouts
  Step();
  EXPECT_THAT(input.Strokes(),
              ElementsAre(Field(&Input::Stroke::key, Key::Home), Field(&Input::Stroke::key, Key::Delete),
                          Field(&Input::Stroke::key, Key('7')), Field(&Input::Stroke::key, Key('8')),
                          Field(&Input::Stroke::text, "8")));
}

TEST_F(InputTest, ComposesLongTexts) {
  const std::string text = "你好这个长长的句子可以继续下去";
  SDL_Event event{};
  event.editExt.type = SDL_TEXTEDITING_EXT;
  event.editExt.text = SDL_strdup(text.c_str());
  Happen(event);
  Step();
  EXPECT_EQ(input.Composition(), text);
}

TEST_F(InputTest, TakesTextOnlyWhileItIsWanted) {
  const Screen window{Screen::Kind::OffScreen, 64, 64};
  Input typing;
  EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method would take all letters";
  Step();
  SDL_Event late = TypingTest::Text("written when typing stopped");
  SDL_PeepEvents(&late, 1, SDL_ADDEVENT, 0, 0);  // SDL_PushEvent fails on texts where SDL 2 wraps SDL 3
  typing.StartTyping({});
  EXPECT_TRUE(SDL_IsTextInputActive());
  EXPECT_FALSE(SDL_HasEvent(SDL_TEXTINPUT));
}

TEST_F(InputTest, LetsGoOfTheMouseWithTheWindow) {
  input.Press({10, 10});
  input.Press({200, 10}, 1);
  input.PressButton(2);
  Step();
  SDL_Event lost{};
  lost.window = {SDL_WINDOWEVENT, 0, 0, SDL_WINDOWEVENT_FOCUS_LOST};
  Happen(lost);
  Step();
  EXPECT_EQ(input.FindTouch(Input::mouse)->phase, Touch::Phase::Cancelled);
  EXPECT_FALSE(input.IsButtonHeld(2));
  EXPECT_FALSE(input.FindTouch(1)->IsOver()) << "a finger stays";
}

TEST_F(InputTest, PointsAreThoseOfThePictureFittedIntoTheWindow) {
  screen.SetMaxAspect(0.5f);
  EXPECT_EQ(screen.Size(), Vector2(300, 600));
  screen.SetSize(150, 300);
  const auto pointerAt = [&](int x, int y) {
    SDL_Event move{};
    move.motion = {SDL_MOUSEMOTION, 0, 0, 0, 0, x, y, 0, 0};
    Happen(move);
    Step();
    return input.Pointer();
  };
  EXPECT_EQ(pointerAt(250, 599), Vector2(0, 0));
  EXPECT_EQ(pointerAt(400, 299), Vector2(75, 150));
  for (const int x : {100, 300}) {
    SDL_Event down{};
    down.button = {SDL_MOUSEBUTTONDOWN, 0, 0, 0, SDL_BUTTON_LEFT, SDL_PRESSED, 1, 0, x, 300};
    Happen(down);
    Step();
    EXPECT_EQ(input.Touches().size(), x == 300) << "the bars take no clicks";
  }
  SDL_Event finger{};
  finger.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 7, .x = 0.5f, .y = 0};
  Happen(finger);
  Step();
  EXPECT_EQ(input.Touches().size(), 2u) << "the edge does";

  screen.SetLandscape(true);
  screen.SetLandscape(true);
  EXPECT_EQ(screen.WindowSize(), Vector2(600, 800));
  EXPECT_EQ(screen.Size(), Vector2(300, 150));
  EXPECT_EQ(pointerAt(600, 249), Vector2(300, 150));
}

TEST_F(InputTest, TwoFingersAndTheWheelPinchAndTwist) {
  input.TurnWheel({0, -2});
  Step();
  EXPECT_EQ(input.Pinch(), -80);
  input.Press({100, 10}, 1);
  input.Press({200, 10}, 2);
  Step();
  EXPECT_EQ(input.Pinch(), 0);
  input.Move({90, 10}, 1);
  input.Move({230, 10}, 2);
  Step();
  EXPECT_EQ(input.Pinch(), 40);
  EXPECT_EQ(input.Twist(), 0);
  input.Move({90, 150}, 2);
  Step();
  EXPECT_NEAR(input.Twist(), 90, 0.01f);
  input.Move({80, 11}, 2);
  Step();
  input.Move({80, 9}, 2);
  Step();
  EXPECT_NEAR(input.Twist(), 11.42f, 0.01f) << "past the half turn";
}

}  // namespace
}  // namespace engine
