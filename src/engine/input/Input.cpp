#include "engine/input/Input.h"

#include <SDL.h>

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/App.h"

namespace engine {

static Ref<Input> current;

Input::Input() {
  current = this;
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  StopTyping();  // the system begins with it on, and an input method would take letters that are no text
  Screen::Current().Received.Add(Bind<&Input::Receive>(this));
  if (App::IsRunning()) App::Current().At(App::Phase::Input).Add(Bind<&Input::Advance>(this));
}

Input::~Input() = default;

Input& Input::Current() {
  static Input* const unconnected = new Input(nullptr);
  return current ? *current : *unconnected;
}

// ---------------------------------------------------------------- the current frame

uint8_t Input::KeyState(Key key) const {
  const auto found = keys_.find(key);
  return found == keys_.end() ? 0 : found->second;
}
uint8_t Input::ButtonState(int button) const {
  return button >= 0 && button < 3 ? buttons_[button] : 0;
}
bool Input::AnyKeyPressed() const {
  return std::ranges::any_of(keys_, [](const auto& each) { return each.second & pressed; }) ||
         std::ranges::any_of(buttons_, [](uint8_t state) { return state & pressed; });
}
const Touch* Input::FindTouch(int id) const {
  const auto found = std::ranges::find(touches_, id, &Touch::id);
  return found == touches_.end() ? nullptr : &*found;
}

float Input::Pinch() const {
  constexpr float pixelsPerWheelStep = 40;
  if (touches_.size() != 2) return wheel_.y * pixelsPerWheelStep;
  const Vector2 span = touches_[1].position - touches_[0].position;
  return span.Length() - (span - touches_[1].movement + touches_[0].movement).Length();
}

float Input::Twist() const {
  if (touches_.size() != 2) return 0;
  const Vector2 span = touches_[1].position - touches_[0].position;
  const Vector2 former = span - touches_[1].movement + touches_[0].movement;
  const float angle = std::atan2(span.y, span.x) - std::atan2(former.y, former.x);
  return std::remainder(angle * radiansToDegrees, 360.0f);  // the short way round
}

void Input::Advance() {
  for (auto& [key, state] : keys_) state &= held | swallowed;
  for (uint8_t& state : buttons_) state &= held;
  std::erase_if(touches_, [](const Touch& touch) { return touch.IsOver(); });
  for (Touch& touch : touches_) {
    touch.phase = Touch::Phase::Resting;
    touch.movement = {};
  }
  pointerMovement_ = wheel_ = {};
  strokes_.clear();
  while (!queue_.empty() && Apply(queue_.front())) queue_.pop_front();
}

void Input::ApplyState(uint8_t& state, bool isDown) {
  if (isDown == bool(state & held)) return;  // key repeat
  if (isDown)
    state = (state & released) | held | pressed;
  else
    state = state & swallowed ? 0 : (state & pressed) | released;
}

// Some events stay in the queue for a frame of their own, such as the release of a touch. Typing doesn't, or
// it would run ahead of slow frames.
bool Input::Apply(const RawEvent& event) {
  using Kind = RawEvent::Kind;
  const auto movePointer = [&](Vector2 to) {
    pointerMovement_ += to - pointer_;
    pointer_ = to;
  };
  const auto touch = std::ranges::find(touches_, event.id, &Touch::id);
  const bool isTouched = touch != touches_.end();

  switch (event.kind) {
    case Kind::Press:
      if (isTouched) return !touch->IsOver();
      if (!strokes_.empty()) return false;  // a field has them before the press ends it
      if (touches_.empty()) {
        ApplyState(buttons_[0], true);
        movePointer(event.point);
      }
      touches_.push_back({event.id, event.point, {}, Touch::Phase::Began});
      return true;
    case Kind::Move:
      if (isTouched && touch->phase == Touch::Phase::Began) return false;  // or a flick taps where it ends
      if (isTouched && !touch->IsOver()) {
        touch->movement += event.point - touch->position;
        touch->position = event.point;
        if (touch->phase == Touch::Phase::Resting) touch->phase = Touch::Phase::Moved;
      }
      if (isTouched ? touch == touches_.begin() : event.id == mouse) movePointer(event.point);
      return true;
    case Kind::Release:
    case Kind::Cancel:
      if (!isTouched || touch->IsOver()) return true;
      if (touch->phase == Touch::Phase::Began) return false;
      if (touch == touches_.begin()) ApplyState(buttons_[0], false);
      touch->phase = event.kind == Kind::Release ? Touch::Phase::Ended : Touch::Phase::Cancelled;
      return true;
    case Kind::Button:
    case Kind::ButtonUp:
      ApplyState(buttons_[event.id], event.kind == Kind::Button);
      return true;
    case Kind::Wheel:
      wheel_ += event.point;
      return true;
    case Kind::Key:
      ApplyState(keys_[event.stroke.key], true);
      strokes_.push_back(event.stroke);
      return true;
    case Kind::KeyUp:
      if (event.stroke.key == Key::Back && IsPressed(Key::Back)) return false;  // it may yet be swallowed
      ApplyState(keys_[event.stroke.key], false);
      return true;
    case Kind::Text:
      strokes_.push_back(event.stroke);
      composition_.clear();
      return true;
    case Kind::Composition:
      composition_ = event.stroke.text;
      return true;
  }
  return true;
}

// ---------------------------------------------------------------- queueing events

void Input::Press(Vector2 point, int finger) {
  queue_.push_back({RawEvent::Kind::Press, finger, point});
}
void Input::Move(Vector2 point, int finger) {
  queue_.push_back({RawEvent::Kind::Move, finger, point});
}
void Input::Release(int finger) {
  queue_.push_back({RawEvent::Kind::Release, finger});
}
void Input::Cancel(int finger) {
  queue_.push_back({RawEvent::Kind::Cancel, finger});
}
void Input::PressButton(int button) {
  if (button > 0 && button < 3) queue_.push_back({RawEvent::Kind::Button, button});
}
void Input::ReleaseButton(int button) {
  if (button > 0 && button < 3) queue_.push_back({RawEvent::Kind::ButtonUp, button});
}
void Input::TurnWheel(Vector2 steps) {
  queue_.push_back({RawEvent::Kind::Wheel, 0, steps});
}
void Input::PressKey(Key key, bool withControl, bool withShift) {
  queue_.push_back({RawEvent::Kind::Key, 0, {}, {key, {}, withControl, withShift}});
}
void Input::ReleaseKey(Key key) {
  queue_.push_back({RawEvent::Kind::KeyUp, 0, {}, {key}});
}
void Input::Type(std::string text) {
  queue_.push_back({RawEvent::Kind::Text, 0, {}, {Key::None, std::move(text)}});
}
void Input::Compose(std::string text) {
  queue_.push_back({RawEvent::Kind::Composition, 0, {}, {Key::None, std::move(text)}});
}

int Input::FingerOf(int64_t systemId, bool isNew) {
  const auto found = fingers_.find(systemId);
  if (found != fingers_.end()) return found->second;
  if (!isNew) return -1;
  int finger = mouse + 1;
  while (std::ranges::any_of(fingers_, [&](const auto& each) { return each.second == finger; })) ++finger;
  return fingers_[systemId] = finger;
}

static Key KeyOf(const SDL_Keysym& pressed) {
  constexpr SDL_Keycode firstGreek = 0x370;
  constexpr std::string_view pad = "/*-+\r1234567890.";  // the numeric pad, in the order of its codes
  constexpr SDL_Keycode withoutNumLock[] = {SDLK_END,    SDLK_DOWN,   SDLK_PAGEDOWN, SDLK_LEFT,
                                            SDLK_CLEAR,  SDLK_RIGHT,  SDLK_HOME,     SDLK_UP,
                                            SDLK_PAGEUP, SDLK_INSERT, SDLK_DELETE};
  if (const size_t place = size_t(pressed.sym) - SDLK_KP_DIVIDE; place < pad.size())
    return Key(place < 5 || pressed.mod & KMOD_NUM ? pad[place] : withoutNumLock[place - 5]);
  const bool isLetter = pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z;
  return Key(isLetter && pressed.sym >= firstGreek ? 'a' + pressed.scancode - SDL_SCANCODE_A : pressed.sym);
}

// A key's own text comes right after it. What an input method had open comes later than the key that finished
// it, such as Enter, but was typed before.
void Input::ReceiveText(const char* text) {
  const auto isKey = [](const RawEvent& event) { return event.kind == RawEvent::Kind::Key; };
  const auto isOpen = [](const RawEvent& event) {
    return event.kind == RawEvent::Kind::Composition && !event.stroke.text.empty();
  };
  const auto last = std::find_if(queue_.rbegin(), queue_.rend(), isKey);
  // In some layouts the numeric pad types digits without Num Lock, too, or with Shift.
  constexpr std::string_view onPad = "0123456789.,";
  if (last != queue_.rend() && last == queue_.rbegin() && onPad.find(*text) != onPad.npos &&
      (last->stroke.key == Key::Delete || last->stroke.key >= Key::F1))
    last->stroke.key = Key(*text);
  auto place = queue_.end();
  if (last != queue_.rend()) {
    const auto& [key, none, withControl, withShift] = last->stroke;
    const bool isOfKey = last == queue_.rbegin() && key >= Key::Space && key != Key::Delete && key < Key::F1;
    // A word that was written within this frame comes after all its keys. Enter most likely followed it.
    const bool wasOpen = !composition_.empty() || (key == Key::Enter && std::ranges::any_of(queue_, isOpen));
    if (isOfKey && withControl && !wasOpen) return;  // what Ctrl+C types in Russian
    if (wasOpen && (!isOfKey || withControl)) place = std::prev(last.base());
  }
  queue_.insert(place, {RawEvent::Kind::Text, 0, {}, {Key::None, text}});
}

void Input::Receive(const SDL_Event& event) {
  const Screen& screen = Screen::Current();
  const Vector2 window = screen.WindowSize();
  const Rect area = screen.AreaInWindow();
  // The system counts in the window's pixels, from its upper left corner.
  const auto inPicture = [&](float x, float y) {
    return Vector2{x - area.x, window.y - y - area.y} * (screen.Size().x / area.width);
  };
  const auto mousePoint = [&](int x, int y) { return inPicture(float(x), float(y + 1)); };
  const auto fingerPoint = [&] { return inPicture(event.tfinger.x * window.x, event.tfinger.y * window.y); };
  // Not on the bars beside the picture. A finger at its edge is just outside.
  const auto press = [&](Vector2 point, int finger) {
    if (Rect{-1, -1, screen.Size().x + 2, screen.Size().y + 2}.Contains(point)) Press(point, finger);
  };

  switch (event.type) {
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID) Move(mousePoint(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (event.button.which == SDL_TOUCH_MOUSEID) break;
      const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
      const Vector2 point = mousePoint(event.button.x, event.button.y);
      if (event.button.button == SDL_BUTTON_LEFT) {
        if (!isDown) Move(point);
        isDown ? press(point, mouse) : Release();
      } else if (event.button.button == SDL_BUTTON_RIGHT || event.button.button == SDL_BUTTON_MIDDLE) {
        const int button = event.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
        isDown ? PressButton(button) : ReleaseButton(button);
      }
      break;
    }
    case SDL_MOUSEWHEEL:
      TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
      break;
    case SDL_FINGERDOWN:
      press(fingerPoint(), FingerOf(event.tfinger.fingerId, true));
      break;
    case SDL_FINGERMOTION:
      if (const int finger = FingerOf(event.tfinger.fingerId, false); finger > 0) Move(fingerPoint(), finger);
      break;
    case SDL_FINGERUP:
      if (const int finger = FingerOf(event.tfinger.fingerId, false); finger > 0) {
        Release(finger);
        fingers_.erase(event.tfinger.fingerId);
      }
      break;
    case SDL_KEYDOWN:
      PressKey(KeyOf(event.key.keysym), event.key.keysym.mod & KMOD_CTRL, event.key.keysym.mod & KMOD_SHIFT);
      break;
    case SDL_KEYUP:
      ReleaseKey(KeyOf(event.key.keysym));
      break;
    case SDL_TEXTINPUT:
      ReceiveText(event.text.text);
      break;
    case SDL_TEXTEDITING:
      Compose(event.edit.text);
      break;
    case SDL_TEXTEDITING_EXT:  // a long one
      Compose(event.editExt.text);
      SDL_free(event.editExt.text);
      break;
    case SDL_WINDOWEVENT:
      // The mouse may be released over another window then. Fingers stay with the one that they touched.
      if (event.window.event != SDL_WINDOWEVENT_FOCUS_LOST) break;
      Cancel(mouse);
      ReleaseButton(1);
      ReleaseButton(2);
      break;
  }
}

void Input::StartTyping(const Rect& area) {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  const Screen& screen = Screen::Current();
  const Rect picture = screen.AreaInWindow();
  const float scale = picture.width / screen.Size().x;
  const SDL_Rect place{int(picture.x + area.x * scale),
                       int(screen.WindowSize().y - picture.y - area.Top() * scale), int(area.width * scale),
                       int(area.height * scale)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
  if (stopFrame_ == Clock::Frame()) return;  // the player types on
  // What an input method had open when typing stopped comes only now, and was written then.
  SDL_PumpEvents();
  SDL_FlushEvent(SDL_TEXTINPUT);
}

void Input::StopTyping() {
  composition_.clear();
  stopFrame_ = Clock::Frame();
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

}  // namespace engine
