#pragma once

#include <vector>

#include "engine/animation/Numbers.h"
#include "engine/animation/Tween.h"
#include "engine/scene/RectTransform.h"

// Tweens::Move(transform, point, 0.5f).SetEase(Ease::OutSine).OnCompleted({this, [this] { Arrived(); }});
//
// A tween begins in the next tween step, or after its delay. It reads its start value then, and one of
// duration 0 completes then. A second tween on a target doesn't stop the first.
namespace engine {

class Text;

class Tweens {
 public:
  template <auto Get, class T>
  using Result = std::remove_cvref_t<std::invoke_result_t<decltype(Get), T&>>;

  // The world position, the local position, and the anchored position of a rectangle.
  static Tween& Move(Transform* transform, const Vector3& to, float seconds);
  static Tween& MoveLocal(Transform* transform, const Vector3& to, float seconds);
  static Tween& MoveAnchored(RectTransform* rect, Vector2 to, float seconds);
  // The short way round, or through all the given degrees, which may be more than 360.
  enum class Way { Short, AsGiven };
  static Tween& Turn(Transform* transform, const Vector3& degrees, float seconds, Way way = Way::Short);
  static Tween& TurnLocal(Transform* transform, const Vector3& degrees, float seconds, Way way = Way::Short);
  static Tween& Face(Transform* transform, const Vector3& point, float seconds);
  static Tween& Scale(Transform* transform, const Vector3& to, float seconds);
  // Shakes by the strength on each axis, `vibrations` times a second, and ends on the start value. Each swing
  // deviates by up to `randomness` degrees.
  static Tween& ShakeScale(Transform* transform, float seconds, const Vector3& strength, int vibrations = 10,
                           float randomness = 90, bool fadeOut = true);
  static Tween& Jump(Transform* transform, const Vector3& to, float height, int jumps, float seconds);
  // Through all the points, starting where it is now, at an even pace. Tells the index of each point reached.
  static Tween& Follow(Transform* transform, std::vector<Vector3> points, float seconds,
                       Callback<void(int)> reached = {});
  // Types the content in, character by character. Rich-text tags take no time and are never shown in part.
  static Tween& Type(Text* text, const std::string& content, float seconds);

  // For widgets, lights, sprites: whatever has GetColor() or Alpha().
  template <class T>
  static Tween& Recolor(T* target, const Color& to, float seconds) {
    return Property<&T::GetColor, &T::SetColor>(target, to, seconds);
  }
  template <class T>
  static Tween& Fade(T* target, float alpha, float seconds) {
    if constexpr (requires { target->Alpha(); }) {
      return Property<&T::Alpha, &T::SetAlpha>(target, alpha, seconds);
    } else {
      return Start(
          target, [target] { return ToNumbers(target->GetColor().a); },
          [target](const Vector4& numbers) {
            Color color = target->GetColor();
            color.a = numbers.x;
            target->SetColor(color);
          },
          {alpha}, seconds);
    }
  }
  // A material's number.
  template <class T>
  static Tween& Number(T* material, std::string name, float to, float seconds) {
    return Start(
        material, [=] { return ToNumbers(material->GetNumber(name)); },
        [=](const Vector4& numbers) { material->SetNumber(name, numbers.x); }, {to}, seconds);
  }
  // Any other property: Tweens::Property<&Light::Intensity, &Light::SetIntensity>(light, 0, 1)
  template <auto Get, auto Set, class T>
  static Tween& Property(T* target, const Result<Get, T>& to, float seconds) {
    using V = Result<Get, T>;
    return Start(
        target, [target] { return ToNumbers<V>((target->*Get)()); },
        [target](const Vector4& numbers) { (target->*Set)(FromNumbers<V>(numbers)); }, ToNumbers<V>(to),
        seconds);
  }
  // A number that belongs to no target.
  static Tween& Number(float from, float to, float seconds, Callback<void(float)> set);
  // A delayed call; killing the tween cancels it.
  static Tween& Call(float seconds, Callback<void()> callback);
  // Any other value of a target; the tween ends when the target is destroyed. Like all of these it throws
  // NullReference without a target.
  static Tween& Start(Object* target, std::function<Vector4()> get, std::function<void(const Vector4&)> set,
                      const Vector4& to, float seconds);

  // The tweens of one target, which is the transform, widget or material given at the start.
  static std::vector<Ref<Tween>> Of(const Object* target);
  static void Kill(const Object* target, bool asCompleted = false);
  static void Pause(const Object* target);
  static void Play(const Object* target);
  static void Rewind(const Object* target);
  static void KillAll();  // but for the timers of Call
  static void DropAll();  // without any callback

 private:
  static Tween& Add(Tween* tween);
  static void Step();
  static void Close();
};
void Describe(Class<Tweens>& type);

}  // namespace engine
