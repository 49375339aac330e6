#include "engine/animation/Tweens.h"

#include <unicode/utf16.h>

#include <algorithm>

#include "engine/animation/Path.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextTags.h"

namespace engine {

// All tweens, in the order they were started. One that has ended stays until the next step.
static std::vector<Owned<Tween>>& All() {
  static std::vector<Owned<Tween>> all;
  return all;
}

Tween& Tweens::Start(Object* target, std::function<Vector4()> get, std::function<void(const Vector4&)> set,
                     const Vector4& to, float seconds) {
  if (!target) throw NullReference();
  return Add(new Tween(target, std::move(get), std::move(set), to, seconds));
}

Tween& Tweens::Add(Tween* tween) {
  All().emplace_back(tween);
  App::Current().At(App::Phase::Tweens).Add(&Tweens::Step);
  App::Current().Quitting.Add(&Tweens::Close);
  return *tween;
}

void Tweens::Step() {
  std::erase_if(All(), [](const Owned<Tween>& tween) { return !tween->IsAlive(); });
  for (size_t i = 0, count = All().size(); i < count; ++i) {  // tweens started in this step wait for the next
    Tween& tween = *All()[i];
    if (!tween.IsAlive()) continue;
    try {
      tween.Advance(Clock::Delta());
    } catch (const std::exception& error) {
      ReportError(tween, error);
      tween.Retire();
    }
  }
}

void Tweens::Close() {
  All().clear();
}

Tween& Tweens::Move(Transform* transform, const Vector3& to, float seconds) {
  return Property<&Transform::Position, &Transform::SetPosition>(transform, to, seconds);
}

Tween& Tweens::MoveLocal(Transform* transform, const Vector3& to, float seconds) {
  return Property<&Transform::LocalPosition, &Transform::SetLocalPosition>(transform, to, seconds);
}

Tween& Tweens::MoveAnchored(RectTransform* rect, Vector2 to, float seconds) {
  return Property<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(rect, to, seconds);
}

static Vector4 TurnShort(const Vector4& from, const Vector4& to, float fraction) {
  if (fraction == 1) return to;
  const auto turn = [fraction](float a, float b) { return a + std::remainder(b - a, 360.0f) * fraction; };
  return {turn(from.x, to.x), turn(from.y, to.y), turn(from.z, to.z)};
}

Tween& Tweens::Turn(Transform* transform, const Vector3& degrees, float seconds, Way way) {
  Tween& tween = Property<&Transform::Angles, &Transform::SetAngles>(transform, degrees, seconds);
  if (way == Way::Short) tween.interpolate_ = TurnShort;
  return tween;
}

Tween& Tweens::TurnLocal(Transform* transform, const Vector3& degrees, float seconds, Way way) {
  Tween& tween = Property<&Transform::LocalAngles, &Transform::SetLocalAngles>(transform, degrees, seconds);
  if (way == Way::Short) tween.interpolate_ = TurnShort;
  return tween;
}

Tween& Tweens::Face(Transform* transform, const Vector3& point, float seconds) {
  return Turn(transform, Quaternion::Look(point - transform->Position()).ToEuler(), seconds);
}

Tween& Tweens::Scale(Transform* transform, const Vector3& to, float seconds) {
  return Property<&Transform::LocalScale, &Transform::SetLocalScale>(transform, to, seconds);
}

Tween& Tweens::ShakeScale(Transform* transform, float seconds, const Vector3& strength, int vibrations,
                          float randomness, bool fadeOut) {
  // The outermost points, with the start value before and after them.
  const int swings =
      static_cast<int>(std::round(std::fmin(std::fmax(seconds * static_cast<float>(vibrations), 2), 10000)));
  std::vector<Vector3> points{{}};
  for (int i = 0; i < swings; ++i) {
    const Vector3 axis(Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f));
    const Vector3 swing = Quaternion::AngleAxis(Random::Range(0.0f, randomness), axis) * strength;
    const float fading = fadeOut ? 1 - static_cast<float>(i) / static_cast<float>(swings) : 1;
    points.push_back(swing * (i % 2 ? -fading : fading));
  }
  points.emplace_back();

  Tween& tween = Scale(transform, {}, seconds).SetEase(Ease::Linear);
  tween.interpolate_ = [points](const Vector4& from, const Vector4&, float fraction) -> Vector4 {
    if (!(fraction > 0 && fraction < 1)) return from;  // eases may lead beyond the ends
    const float position = fraction * static_cast<float>(points.size() - 1);
    const size_t index = static_cast<size_t>(position);
    const Vector3 offset = Lerp(points[index], points[index + 1], position - static_cast<float>(index));
    return {from.x + offset.x, from.y + offset.y, from.z + offset.z};
  };
  return tween;
}

Tween& Tweens::Jump(Transform* transform, const Vector3& to, float height, int jumps, float seconds) {
  Tween& tween = Move(transform, to, seconds);
  tween.interpolate_ = [height, jumps](const Vector4& from, const Vector4& to, float fraction) {
    Vector4 point = Lerp(from, to, fraction);
    const float inJump = std::fmod(fraction * static_cast<float>(jumps), 1.0f);
    point.y += height * 4 * inJump * (1 - inJump);
    return point;
  };
  return tween;
}

Tween& Tweens::Follow(Transform* transform, std::vector<Vector3> points, float seconds,
                      Callback<void(int)> reached) {
  const size_t count = points.size();
  points.insert(points.begin(), transform->Position());
  const Vector3 end = points.back();
  Tween& tween = Move(transform, end, seconds);
  tween.interpolate_ = [path = Path(std::move(points)), count, reached, next = size_t{1}](
                           const Vector4&, const Vector4&, float fraction) mutable {
    while (next > 1 && fraction < path.FractionOf(next - 1)) --next;  // started again
    for (; next <= count && fraction >= path.FractionOf(next); ++next) reached(static_cast<int>(next) - 1);
    return ToNumbers(path.At(fraction));
  };
  return tween;
}

namespace {

struct TextPiece {
  std::string text;
  bool isTyped;  // a character or picture; else a tag that formats them
};

std::vector<TextPiece> SplitForTyping(const std::string& content, bool isRich) {
  const std::u16string units = ToUtf16(content);
  const std::vector<TextTag> tags = isRich ? ReadTextTags(units) : std::vector<TextTag>();
  std::vector<TextPiece> pieces;
  auto tag = tags.begin();
  for (size_t at = 0, length; at < units.size(); at += length) {
    const bool isTag = tag != tags.end() && size_t(tag->start) == at;
    length = isTag ? tag->end - tag->start : U16_IS_LEAD(units[at]) ? 2 : 1;
    pieces.push_back({ToUtf8(units.substr(at, length)), !isTag || tag->kind == TextTag::Kind::Quad});
    if (isTag) ++tag;
  }
  return pieces;
}

}  // namespace

Tween& Tweens::Type(Text* text, const std::string& content, float seconds) {
  const std::vector<TextPiece> pieces = SplitForTyping(content, Ref<Text>(text)->IsRich());
  const auto show = [text, pieces](const Vector4& count) {
    std::string shown;
    long left = std::lround(count.x);
    for (const TextPiece& piece : pieces)
      if (!piece.isTyped || left-- > 0) shown += piece.text;
    text->SetContent(shown);
  };
  const auto count = static_cast<float>(std::ranges::count(pieces, true, &TextPiece::isTyped));
  return Start(text, [] { return Vector4(); }, show, {count}, seconds);
}

Tween& Tweens::Number(float from, float to, float seconds, Callback<void(float)> set) {
  return Add(new Tween(
      nullptr, [from] { return Vector4{from}; }, [set](const Vector4& numbers) { set(numbers.x); }, {to},
      seconds));
}

Tween& Tweens::Call(float seconds, Callback<void()> callback) {
  Tween& timer = Number(0, 1, seconds, {}).OnCompleted(std::move(callback));
  timer.isTimer_ = true;
  return timer;
}

std::vector<Ref<Tween>> Tweens::Of(const Object* target) {
  std::vector<Ref<Tween>> found;
  for (const Owned<Tween>& tween : All())
    if (tween->IsAlive() && target && tween->target_ == target) found.emplace_back(tween.get());
  return found;
}

// One callback may end others, so each is checked before it is used.
void Tweens::Kill(const Object* target, bool asCompleted) {
  for (const Ref<Tween>& tween : Of(target))
    if (tween) tween->Kill(asCompleted);
}

void Tweens::Pause(const Object* target) {
  for (const Ref<Tween>& tween : Of(target)) tween->Pause();
}

void Tweens::Play(const Object* target) {
  for (const Ref<Tween>& tween : Of(target)) tween->Play();
}

void Tweens::Rewind(const Object* target) {
  for (const Ref<Tween>& tween : Of(target)) tween->Rewind();
}

void Tweens::KillAll() {
  std::vector<Ref<Tween>> all;
  for (const Owned<Tween>& tween : All())
    if (tween->IsAlive() && !tween->isTimer_) all.emplace_back(tween.get());
  for (const Ref<Tween>& tween : all)
    if (tween) tween->Kill();
}

void Tweens::DropAll() {
  for (const Owned<Tween>& tween : All()) tween->Retire();
}

// For scripts, which choose Way::AsGiven with a flag.
template <auto Start>
static Tween* Turn(Transform* transform, const Vector3& degrees, float seconds, std::optional<bool> asGiven) {
  return &Start(transform, degrees, seconds,
                asGiven.value_or(false) ? Tweens::Way::AsGiven : Tweens::Way::Short);
}

void Describe(Class<Tweens>& type) {
  type.Scriptable()
      .Static<&Tweens::Move>()
      .Static<&Tweens::MoveLocal>()
      .Static<&Tweens::MoveAnchored>()
      .Static<Turn<&Tweens::Turn>>("Turn")
      .Static<Turn<&Tweens::TurnLocal>>("TurnLocal")
      .Static<&Tweens::Scale>()
      .Static<[](Transform* transform, float seconds, const Vector3& strength, std::optional<int> vibrations,
                 std::optional<float> randomness, std::optional<bool> fadeOut) -> Tween* {
        return &Tweens::ShakeScale(transform, seconds, strength, vibrations.value_or(10),
                                   randomness.value_or(90), fadeOut.value_or(true));
      }>("ShakeScale")
      .Static<[](Graphic* graphic, float alpha, float seconds) -> Tween* {
        return &Tweens::Fade(graphic, alpha, seconds);
      }>("Fade")
      .Static<[](CanvasGroup* group, float alpha, float seconds) -> Tween* {
        return &Tweens::Fade(group, alpha, seconds);
      }>("Fade")
      .Static<[](Graphic* graphic, const Color& color, float seconds) -> Tween* {
        return &Tweens::Recolor(graphic, color, seconds);
      }>("Recolor")
      .Static<[](float from, float to, float seconds, Callback<void(float)> set) -> Tween* {
        return &Tweens::Number(from, to, seconds, std::move(set));
      }>("Number")
      .Static<&Tweens::Type>()
      .Static<&Tweens::Call>()
      .Static<&Tweens::Rewind>()
      .AllowNil()
      .Static<[](Object* target, std::optional<bool> asCompleted) {
        Tweens::Kill(target, asCompleted.value_or(false));
      }>("Kill")
      .AllowNil();
}

}  // namespace engine
