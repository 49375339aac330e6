#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Object.h"

union SDL_Event;

namespace engine {

// Keys of characters go by the lower-case character's code, and letters that aren't Latin by the English one
// in their place: so Ctrl+C is the same key everywhere.
enum class Key : int32_t {
  None = 0,
  Backspace = 8,
  Tab = 9,
  Enter = 13,  // also the one of the numeric pad
  Escape = 27,
  Back = Escape,  // acts on release
  Space = 32,
  Delete = 127,
  F1 = 1 << 30 | 58,  // and so on up to F12
  Home = 1 << 30 | 74,
  End = 1 << 30 | 77,
  Right = 1 << 30 | 79,
  Left,
  Down,
  Up,
};

struct Touch {
  enum class Phase { Began, Moved, Resting, Ended, Cancelled };

  int id = 0;
  Vector2 position;
  Vector2 movement;  // since the last frame
  Phase phase = Phase::Began;

  bool IsOver() const { return phase == Phase::Ended || phase == Phase::Cancelled; }
};

// Keys, touches and the pointer as they are in this frame. Points are pixels from the screen's lower left
// corner. Make one once the Screen is there: the system's events arrive through it. Tests queue their own
// with Press, Move and the like.
class Input : public Object {
 public:
  Input();
  ~Input() override;

  // The one that was made last; before that, one that gets no events.
  static Input& Current();

  bool IsPressed(Key key) const { return KeyState(key) & pressed; }  // it went down in this frame
  bool IsHeld(Key key) const { return KeyState(key) & (held | pressed); }
  bool IsReleased(Key key) const { return KeyState(key) & released; }
  bool AnyKeyPressed() const;
  // By whoever acts on a press: its release is not reported then.
  void Swallow(Key key) { keys_[key] |= swallowed; }

  // In the order in which they began. One that has ended stays through that frame. The mouse's main button
  // counts as a finger, too.
  const std::vector<Touch>& Touches() const { return touches_; }
  const Touch* FindTouch(int id) const;

  // The mouse, or the first touch, which reads as button 0.
  Vector2 Pointer() const { return pointer_; }
  Vector2 PointerMovement() const { return pointerMovement_; }
  bool IsButtonPressed(int button) const { return ButtonState(button) & pressed; }
  bool IsButtonHeld(int button) const { return ButtonState(button) & (held | pressed); }
  bool IsButtonReleased(int button) const { return ButtonState(button) & released; }
  Vector2 Wheel() const { return wheel_; }
  // By how many pixels two fingers moved apart in this frame. The wheel counts as such a pinch.
  float Pinch() const;
  // By how many degrees two fingers turned to the left, around each other, in this frame.
  float Twist() const;

  // What was typed in this frame, in order: texts, and keys that edit, repeated while they are held.
  struct Stroke {
    Key key = Key::None;
    std::string text;
    bool withControl = false;
    bool withShift = false;
  };
  const std::vector<Stroke>& Strokes() const { return strokes_; }
  // The input method's unfinished text, as for Chinese characters.
  const std::string& Composition() const { return composition_; }
  // While a text is wanted; the area in pixels tells where the system may show its own suggestions.
  void StartTyping(const Rect& area);
  void StopTyping();

  // These queue an event for the next frame. A press lasts at least one frame, however short it was.
  static constexpr int mouse = 0;  // fingers count from 1
  void Press(Vector2 point, int finger = mouse);
  void Move(Vector2 point, int finger = mouse);
  void Release(int finger = mouse);
  void Cancel(int finger = mouse);
  void PressButton(int button);  // of the mouse: 1 the right one, 2 the middle one
  void ReleaseButton(int button);
  void TurnWheel(Vector2 steps);
  void PressKey(Key key, bool withControl = false, bool withShift = false);
  void ReleaseKey(Key key);
  void Type(std::string text);
  void Compose(std::string text);

 private:
  enum State : uint8_t { held = 1, pressed = 2, released = 4, swallowed = 8 };
  struct RawEvent {
    enum class Kind { Press, Move, Release, Cancel, Button, ButtonUp, Wheel, Key, KeyUp, Text, Composition };
    Kind kind;
    int id = 0;  // a finger, a button or a key
    Vector2 point;
    Stroke stroke;
  };

  explicit Input(std::nullptr_t) {}  // not connected to a screen

  void Receive(const SDL_Event& event);
  void ReceiveText(const char* text);
  void Advance();
  bool Apply(const RawEvent& event);  // false: it has to wait for the next frame
  static void ApplyState(uint8_t& state, bool isDown);
  uint8_t KeyState(Key key) const;
  uint8_t ButtonState(int button) const;
  int FingerOf(int64_t systemId, bool isNew);

  std::deque<RawEvent> queue_;
  std::unordered_map<Key, uint8_t> keys_;
  uint8_t buttons_[3] = {};
  std::vector<Touch> touches_;
  std::unordered_map<int64_t, int> fingers_;
  Vector2 pointer_, pointerMovement_, wheel_;
  std::vector<Stroke> strokes_;
  std::string composition_;
  int stopFrame_ = 0;  // the last one in which typing stopped
};

}  // namespace engine
