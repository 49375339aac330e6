#pragma once

#include "engine/input/Input.h"
#include "support/SandboxGame.h"
#include "walks/Target.h"

// Plays the game as a person does; docs/testing.md shows how. Each step waits for what it needs. One that
// waits in vain ends the walk, with a list of the visible texts and a last picture.
class Walk : public SandboxGame {
 public:
  static constexpr const char* mainScreen = "UI_SYSTEM_MAINCITYUI";
  using AccountAction = std::function<void(Account&)>;

  Walk();                                  // named after the running test
  explicit Walk(const std::string& name);  // for the soak, whose seeds each have a folder

  // ---- Getting in
  // Starts the client (anew, if it runs) and goes to the main screen. A new name gets a new account.
  void LogIn(const std::string& userName = "player", Where where = Where::current());
  void Restart(Where where = Where::current()) { LogIn(userName_, where); }

  // ---- The server's state. Changes reach a running client with its next request.
  // Before LogIn it prepares the account. Without a name: the one that logged in last, at first "player".
  void OnServer(const AccountAction& action) { OnServer(userName_, action); }
  void OnServer(const std::string& userName, const AccountAction& action);
  // Another player's request.
  void As(const std::string& player, const std::string& request, const Fields& fields = {});

  // ---- Touching: each waits until its target is visible, uncovered and at rest
  void Tap(const Target& target);
  void TapTwice(const Target& target);                 // at once, whatever lies there by then
  void TapLink(const Target& text, size_t index = 0);  // one of those in it
  void LongPress(const Target& target, float seconds = 1);
  // Agrees to what the window before a job or a march asks.
  void ConfirmOrder() { Tap({"UI_SYSTEM_ORDER", "Go"}); }
  // The finger rests before it lifts, so nothing is flung.
  void Drag(const Target& from, const Target& to);
  void DragBy(const Target& from, engine::Vector2 fractionOfScreen);
  // Two fingers around the target move apart by so many pixels; together, if negative.
  void Pinch(const Target& target, float pixels);
  // Drags the list upwards until the target is visible.
  void ScrollTo(const Target& target, const Target& list);

  // ---- Keys
  void Type(const Target& field, const std::string& text);  // replaces what it holds
  void PressKey(engine::Key key, bool withControl = false);
  void Back() { PressKey(engine::Key::Back); }
  // Runs a command of the developers' console.
  void Console(const std::string& command);

  // ---- Looking
  engine::Ref<engine::SceneObject> See(const Target& target, float withinSeconds = patience);
  void SeeNo(const Target& target, float withinSeconds = patience);  // waits until it is gone
  engine::Ref<engine::SceneObject> SeeScreen(const std::string& id, Where where = Where::current());
  void SeeNoScreen(const std::string& id, Where where = Where::current());
  // Waits until one of the texts at or below the target is exactly this.
  void SeeText(const Target& target, const std::string& text);
  // The visible texts at or below the target, one to a line.
  std::string TextOf(const Target& target);
  void WaitUntil(const std::function<bool()>& condition, float seconds = patience,
                 Where where = Where::current());

  // Draws a frame and writes it to build/<preset>/walks/<walk>/NN-<step>.png, after some time for animations.
  void Picture(const std::string& step, float afterSeconds = 0.5f);

 private:
  static constexpr float patience = 30;  // simulated seconds

  engine::Vector2 Reach(const Target& target);
  void DragPixels(engine::Vector2 from, engine::Vector2 to);
  [[noreturn]] void Fail(const std::string& message, Where where);

  std::string userName_ = "player";
  std::string pictureFolder_;
  int pictures_ = 0;
};
