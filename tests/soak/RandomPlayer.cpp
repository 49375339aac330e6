#include "soak/RandomPlayer.h"

#include "city/buildings/LC_Building_Base.h"
#include "engine/codecs/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/InputField.h"

using engine::Input;
using engine::Key;
using engine::SceneObject;
using engine::Vector2;

// The ends of its path, without the numbers that tell rows and copies apart.
static std::string KindOf(const SceneObject& object) {
  const engine::Transform& own = object.GetTransform();
  const engine::Transform* screen = &own;
  while (screen->Parent() && !screen->Owner()->Name().starts_with("UI")) screen = screen->Parent();
  std::string kind = screen->Owner()->Name() + "/" + object.Name();
  if (object.Get<engine::RectTransform>())
    std::erase_if(kind, [](unsigned char c) { return std::isdigit(c); });
  return kind;
}

static void Press(Key key) {
  Input::Current().PressKey(key);
  Input::Current().ReleaseKey(key);
}

static bool HasSeen(Vector2 pixel) {
  const engine::Ui* ui = engine::Ui::Current();
  return !ui || ui->TakesPress(pixel);
}

void RandomPlayer::Act() {
  const size_t roll = dice_.Below(100);
  if (roll < 48) {
    if (!TapControl()) Tap({nullptr, AnyPixel()});
  } else if (roll < 66) {
    if (!TapInWorld() && !TapControl()) Tap({nullptr, AnyPixel()});
  } else if (roll < 74) {
    Tap({nullptr, AnyPixel()});
  } else if (roll < 86) {
    Drag();
  } else if (roll < 90) {
    Pinch();
  } else if (roll < 93) {
    Mash();
  } else {
    PressBack();
  }
}

// ---------------------------------------------------------------- aiming

std::optional<Target::Place> RandomPlayer::Choose(std::vector<Place> places) {
  std::vector<std::pair<float, const Place*>> ranked;
  for (const Place& place : places)
    ranked.emplace_back(dice_.Between(0, std::sqrt(1.0f + float(touches_[KindOf(*place.object)]))), &place);
  std::ranges::sort(ranked);
  for (const auto& [rank, place] : ranked)
    if (!IsCovered(*place)) {
      ++touches_[KindOf(*place->object)];
      return *place;
    }
  return {};
}

Vector2 RandomPlayer::AnyPixel() {
  return Vector2{dice_.Between(0, 1), dice_.Between(0, 1)} * engine::Screen::Current().Size();
}

bool RandomPlayer::TapControl() {
  const std::optional<Place> place = Choose(VisibleControls());
  if (place) Tap(*place);
  return place.has_value();
}

bool RandomPlayer::TapNamed(std::initializer_list<std::string_view> names) {
  std::vector<Place> controls = VisibleControls();
  std::erase_if(controls, [&](const Place& each) { return !std::ranges::count(names, each.object->Name()); });
  const std::optional<Place> place = Choose(controls);
  if (place) Tap(*place);
  return place.has_value();
}

bool RandomPlayer::TapInWorld() {
  std::vector<Place> places;
  const auto add = [&](const engine::Component& thing, engine::Vector3 point) {
    const std::optional<Place> place = Target(point).Find();
    if (place && place->coveredBy.empty()) places.push_back({thing.Owner(), place->pixel});
  };
  for (const engine::Collider* collider : engine::Collider::Active())
    add(*collider, collider->GetTransform().Position());
  for (const auto& building : engine::Scenes::FindAll<LC_Building_Base>()) {
    const Vector2 middle = building->GetPosRect().Center();
    add(*building, {middle.x, 0, middle.y});
  }
  const std::optional<Place> place = Choose(places);
  if (place) Tap(*place);
  return place.has_value();
}

// ---------------------------------------------------------------- actions

// Mostly he has seen what he taps. Now and then he taps twice or three times, and what the first tap has
// changed may lie there by then.
void RandomPlayer::Tap(const Place& place) {
  const bool isLong = dice_.OneIn(30);
  const size_t taps = !isLong && dice_.OneIn(8) ? 2 + dice_.Below(2) : 1;
  const bool isField = place.object && place.object->Get<engine::InputField>();
  for (int frames = 0; frames < 8 && !dice_.OneIn(50) && !HasSeen(place.pixel); ++frames) play_(1);
  Note(isLong ? "long press" : taps == 1 ? "tap" : taps == 2 ? "double tap" : "triple tap", place);
  for (size_t i = 0; i < taps; ++i) {
    Input::Current().Press(place.pixel);
    play_(isLong ? 16 : 1);
    Input::Current().Release();
    play_(1 + static_cast<int>(taps > 1 ? dice_.Below(5) : 0));
  }
  if (isField) Type();
}

void RandomPlayer::Type() {
  static const std::string pieces[] = {"Ada",
                                       "hello ",
                                       "7",
                                       "320",
                                       "-1",
                                       "99999999999999999999",
                                       " ",
                                       "你好，指挥官",
                                       "😀",
                                       "\n",
                                       "%s%d",
                                       "{0}{9}",
                                       "'\"\\",
                                       "&uid=1",
                                       "<#cool>",
                                       "<#",
                                       "<b>",
                                       "</color>",
                                       "<size=900>",
                                       "<quad size=9/>",
                                       "<a href=1>x</a>",
                                       "[",
                                       "X:320 Y:300",
                                       std::string(300, 'w')};
  Note("text");
  if (dice_.OneIn(2)) {
    Input::Current().PressKey(Key{'a'}, true);
    Input::Current().ReleaseKey(Key{'a'});
  }
  for (size_t count = 1 + dice_.Below(3); count > 0; --count) {
    if (dice_.OneIn(5)) Press(dice_.OneOf(std::array{Key::Backspace, Key::Delete, Key::Left, Key::Home}));
    Input::Current().Type(dice_.OneOf(pieces));
  }
  if (dice_.OneIn(3)) Press(Key::Enter);
  play_(2);
  if (dice_.OneIn(2)) TapNamed({"Send"});
}

void RandomPlayer::Drag() {
  constexpr int frames = 3;
  const std::optional<Place> control = dice_.OneIn(3) ? Choose(VisibleControls()) : std::nullopt;
  const Place start = control.value_or(Place{nullptr, AnyPixel()});
  const Vector2 way = AnyPixel() - start.pixel, step = way * (dice_.Between(0.05f, 1) / frames);
  Note("drag", start);
  Input::Current().Press(start.pixel);
  for (int i = 1; i <= frames; ++i) {
    play_(1);
    Input::Current().Move(start.pixel + step * float(i));
  }
  play_(1);
  if (dice_.OneIn(20))
    Input::Current().Cancel();
  else
    Input::Current().Release();
  play_(1);
}

void RandomPlayer::Pinch() {
  constexpr int frames = 3;
  const Vector2 middle = (AnyPixel() + engine::Screen::Current().Size() / 2) / 2;
  const float first = dice_.Between(20, 300), last = dice_.Between(20, 300);
  Note("pinch", {nullptr, middle});
  Input::Current().Press(middle - Vector2{0, first}, 1);
  Input::Current().Press(middle + Vector2{0, first}, 2);
  for (int i = 1; i <= frames; ++i) {
    play_(1);
    const Vector2 half{0, std::lerp(first, last, float(i) / frames)};
    Input::Current().Move(middle - half, 1);
    Input::Current().Move(middle + half, 2);
  }
  play_(1);
  for (const int finger : {1, 2}) Input::Current().Release(finger);
  play_(1);
}

// Two fingers on two controls at once, or twice on the same.
void RandomPlayer::Mash() {
  for (const int finger : {1, 2}) {
    const Place place = Choose(VisibleControls()).value_or(Place{nullptr, AnyPixel()});
    Note("tap with two fingers", place);
    Input::Current().Press(place.pixel, finger);
  }
  play_(1);
  for (const int finger : {1, 2}) Input::Current().Release(finger);
  play_(1);
}

void RandomPlayer::PressBack() {
  Note("back key");
  Press(Key::Back);
  play_(2);
}

// ---------------------------------------------------------------- the record

void RandomPlayer::Note(const std::string& kind, const Place& place) {
  constexpr size_t remembered = 12;
  ++counts_[kind];
  std::string line = kind;
  if (place.object) line += " " + Target(place.object).Description();
  if (place.pixel != Vector2()) line += engine::Concat(" at ", int(place.pixel.x), ", ", int(place.pixel.y));
  lastActions_.push_back(std::move(line));
  if (lastActions_.size() > remembered) lastActions_.pop_front();
}

std::string RandomPlayer::LastActions() const {
  std::string lines;
  for (const std::string& action : lastActions_) lines += "\n    " + action;
  return lines;
}
