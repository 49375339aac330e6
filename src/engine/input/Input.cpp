#include "engine/input/Input.h"

#include <SDL.h>

#include <algorithm>

#include "engine/graphics/Screen.h"
#include "engine/scene/App.h"

namespace engine {

static Ref<Input> current;

Input::Input() {
  current = this;
  Screen::Current().Received.Add(Bind<&Input::Receive>(this));
  if (App::IsRunning()) App::Current().At(App::Phase::Input).Add(Bind<&Input::Advance>(this));
}

Input::~Input() = default;

Input& Input::Current() {
  static Input* const deaf = new Input(nullptr);
  return current ? *current : *deaf;
}

// ---------------------------------------------------------------- the present frame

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

void Input::Advance() {
  for (auto& [key, state] : keys_) state &= held | swallowed;
  for (uint8_t& state : buttons_) state &= held;
  std::erase_if(touches_, &Touch::IsOver);
  for (Touch& touch : touches_) {
    touch.phase = Touch::Phase::Resting;
    touch.movement = {};
  }
  pointerMovement_ = wheel_ = {};
  strokes_.clear();
  while (!waiting_.empty() && Take(waiting_.front())) waiting_.pop_front();
}

bool Input::TakeState(uint8_t& state, bool isDown) {
  if (isDown == bool(state & held)) return true;  // repeated
  if (state & (pressed | released)) return false;
  if (isDown)
    state = held | pressed;
  else
    state = state & swallowed ? 0 : released;
  return true;
}

// What would hide another change of this frame waits for the next one, and all that follows with it.
bool Input::Take(const Happening& happening) {
  using Kind = Happening::Kind;
  const auto movePointer = [&](Vector2 to) {
    pointerMovement_ += to - pointer_;
    pointer_ = to;
  };
  const auto touch = std::ranges::find(touches_, happening.id, &Touch::id);
  const bool isTouched = touch != touches_.end();

  switch (happening.kind) {
    case Kind::Press:
      if (isTouched) return !touch->IsOver();
      if (touches_.empty() && !TakeState(buttons_[0], true)) return false;
      if (touches_.empty()) movePointer(happening.point);
      touches_.push_back({happening.id, happening.point, {}, Touch::Phase::Began});
      return true;
    case Kind::Move:
      if (isTouched && !touch->IsOver()) {
        touch->movement += happening.point - touch->position;
        touch->position = happening.point;
        if (touch->phase == Touch::Phase::Resting) touch->phase = Touch::Phase::Moved;
      }
      if (isTouched ? touch == touches_.begin() : happening.id == mouse) movePointer(happening.point);
      return true;
    case Kind::Release:
    case Kind::Cancel:
      if (!isTouched || touch->IsOver()) return true;
      if (touch->phase == Touch::Phase::Began) return false;
      if (touch == touches_.begin() && !TakeState(buttons_[0], false)) return false;
      touch->phase = happening.kind == Kind::Release ? Touch::Phase::Ended : Touch::Phase::Cancelled;
      return true;
    case Kind::Button:
    case Kind::ButtonUp:
      return TakeState(buttons_[happening.id], happening.kind == Kind::Button);
    case Kind::Wheel:
      wheel_ += happening.point;
      return true;
    case Kind::Key:
      if (!TakeState(keys_[happening.stroke.key], true)) return false;
      strokes_.push_back(happening.stroke);
      return true;
    case Kind::KeyUp:
      return TakeState(keys_[happening.stroke.key], false);
    case Kind::Text:
      strokes_.push_back(happening.stroke);
      composition_.clear();
      return true;
    case Kind::Composition:
      composition_ = happening.stroke.text;
      return true;
  }
  return true;
}

// ---------------------------------------------------------------- what happens

void Input::Press(Vector2 point, int finger) {
  waiting_.push_back({Happening::Kind::Press, finger, point});
}
void Input::Move(Vector2 point, int finger) {
  waiting_.push_back({Happening::Kind::Move, finger, point});
}
void Input::Release(int finger) {
  waiting_.push_back({Happening::Kind::Release, finger});
}
void Input::Cancel(int finger) {
  waiting_.push_back({Happening::Kind::Cancel, finger});
}
void Input::PressButton(int button) {
  if (button > 0 && button < 3) waiting_.push_back({Happening::Kind::Button, button});
}
void Input::ReleaseButton(int button) {
  if (button > 0 && button < 3) waiting_.push_back({Happening::Kind::ButtonUp, button});
}
void Input::TurnWheel(Vector2 steps) {
  waiting_.push_back({Happening::Kind::Wheel, 0, steps});
}
void Input::PressKey(Key key, bool withControl, bool withShift) {
  waiting_.push_back({Happening::Kind::Key, 0, {}, {key, {}, withControl, withShift}});
}
void Input::ReleaseKey(Key key) {
  waiting_.push_back({Happening::Kind::KeyUp, 0, {}, {key}});
}
void Input::Type(std::string text) {
  waiting_.push_back({Happening::Kind::Text, 0, {}, {Key::None, std::move(text)}});
}
void Input::Compose(std::string text) {
  waiting_.push_back({Happening::Kind::Composition, 0, {}, {Key::None, std::move(text)}});
}

int Input::FingerOf(int64_t systemId, bool isNew) {
  const auto found = fingers_.find(systemId);
  if (found != fingers_.end()) return found->second;
  if (!isNew) return -1;
  int finger = mouse + 1;
  while (std::ranges::any_of(fingers_, [&](const auto& each) { return each.second == finger; })) ++finger;
  return fingers_[systemId] = finger;
}

void Input::Receive(const SDL_Event& event) {
  const Vector2 size = Screen::Current().Size();
  const auto upwards = [&](int x, int y) { return Vector2{float(x), size.y - 1 - float(y)}; };
  const auto fingerPoint = [&] { return Vector2{event.tfinger.x * size.x, (1 - event.tfinger.y) * size.y}; };

  switch (event.type) {
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID) Move(upwards(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (event.button.which == SDL_TOUCH_MOUSEID) break;
      const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
      const Vector2 point = upwards(event.button.x, event.button.y);
      if (event.button.button == SDL_BUTTON_LEFT) {
        if (!isDown) Move(point);
        isDown ? Press(point) : Release();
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
      Press(fingerPoint(), FingerOf(event.tfinger.fingerId, true));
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
      PressKey(static_cast<Key>(event.key.keysym.sym), event.key.keysym.mod & KMOD_CTRL,
               event.key.keysym.mod & KMOD_SHIFT);
      break;
    case SDL_KEYUP:
      ReleaseKey(static_cast<Key>(event.key.keysym.sym));
      break;
    case SDL_TEXTINPUT:
      Type(event.text.text);
      break;
    case SDL_TEXTEDITING:
      Compose(event.edit.text);
      break;
  }
}

void Input::StartTyping(const Rect& area) {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  const SDL_Rect place{int(area.x), int(Screen::Current().Size().y - area.Top()), int(area.width),
                       int(area.height)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}

void Input::StopTyping() {
  composition_.clear();
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

}  // namespace engine
