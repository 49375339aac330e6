/*
 * Turns a row of the skill table into a list of timed effects with random sizes, delays and
 * places. Cast reads the row's text cells through Numbers and has one method for each skill type,
 * which picks the places to hit and adds one or two effects for each. Times count from the cast. A
 * cell with too few numbers throws std::out_of_range, which DrawSkillEffects catches, so an
 * incomplete row yields an empty list rather than part of one.
 */
#include "battle/replay/heroes/SkillEffects.h"

#include <numeric>

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "util/UT_Math.h"

using engine::Random;
using engine::Vector3;

namespace {

using Row = CF_HeroSkillEffects::DataEntry;

constexpr float windUp = 0.1f;  // seconds before anything appears

// A cell of numbers between blanks or bars. Reading beyond them throws std::out_of_range.
class Numbers {
 public:
  explicit Numbers(std::string_view cell) {
    // Split gives views into this string, so it has to live until the numbers are parsed.
    const std::string text = engine::ReplaceAll(cell, "|", " ");
    for (const std::string_view number : engine::Split(text, ' '))
      if (!number.empty()) numbers_.push_back(UT_Math::ParseFloat(number));
  }

  // From the first or the second pair.
  float Draw(size_t pair) const { return Random::Range(numbers_.at(pair * 2), numbers_.at(pair * 2 + 1)); }
  // Without the upper end.
  int DrawCount() const {
    return Random::Range(static_cast<int>(numbers_.at(0)), static_cast<int>(numbers_.at(1)));
  }
  Vector3 Point() const { return {numbers_.at(0), numbers_.at(1), numbers_.at(2)}; }
  // Between two corners.
  Vector3 DrawPoint() const {
    // The cell holds x, y and z of one corner and then of the other: axis 0 draws between the
    // first number and the fourth.
    const auto along = [this](size_t axis) {
      return Random::Range(numbers_.at(axis), numbers_.at(axis + 3));
    };
    return {along(0), along(1), along(2)};
  }

 private:
  std::vector<float> numbers_;
};

class Cast {
 public:
  Cast(const Row& row, const Vector3& start, std::span<const Vector3> targets)
      : row_(row), start_(start), targets_(targets) {}

  std::vector<SkillEffect> Base() const {
    std::vector<SkillEffect> effects;
    // The cell "0" asks for a single effect amid all targets. It must not reach Hits, where
    // DrawCount reads a second number and would throw.
    for (const Vector3& target : row_.NumPerGroup == "0" ? Middle() : Hits()) {
      const float scale = sizes_.Draw(0);
      const Vector3 impact = target + scatter_.DrawPoint();
      effects.push_back({Name(0), impact, impact, 0, delays_.Draw(0) + windUp, scale});
    }
    return effects;
  }

  std::vector<SkillEffect> Bullet() const {
    constexpr float impactSeconds = 3;
    if (row_.Fightspeed <= 0) throw std::out_of_range("no speed");
    const auto speed = static_cast<float>(row_.Fightspeed);
    const float projectileScale = sizes_.Draw(0), impactScale = sizes_.Draw(1);
    const Vector3 offset = Numbers(row_.Offset).Point();
    std::vector<SkillEffect> effects;
    for (const Vector3& target : Hits()) {
      const float delay = delays_.Draw(0), impactDelay = delays_.Draw(1);
      const Vector3 end = target + offset, impact = target + scatter_.DrawPoint();
      // With a way of 20 and a speed of 10, flight is 2.1. A delay of 0.5 then shows the
      // projectile at 0.6 and ends it at 2.6, which leaves 2 seconds for the way.
      const float flight = engine::Distance(start_, end) / speed + windUp;
      effects.push_back(
          {Name(0), start_ + offset, end, speed, delay + windUp, projectileScale, delay + flight});
      effects.push_back(
          {Name(1), impact, impact, 0, impactDelay + flight, impactScale, delay + flight + impactSeconds});
    }
    return effects;
  }

  std::vector<SkillEffect> Charge() const {
    const float chargeScale = sizes_.Draw(0), impactScale = sizes_.Draw(1);
    const Vector3 offset = Numbers(row_.Offset).Point();
    std::vector<SkillEffect> effects;
    for (const Vector3& target : Hits()) {
      // Takes x from the target, but y and z from the caster: a start of (2, 0, -10) and a target
      // at x 7 give (7, 0, -10) before the offset.
      const Vector3 onLine = Vector3(target.x, start_.y, start_.z) + offset;
      const Vector3 impact = target + scatter_.DrawPoint();
      effects.push_back({Name(0), onLine, onLine, 0, delays_.Draw(0) + windUp, chargeScale});
      effects.push_back({Name(1), impact, impact, 0, delays_.Draw(1) + windUp, impactScale});
    }
    return effects;
  }

 private:
  std::string Name(size_t index) const { return std::string(engine::Split(row_.Resources, '|').at(index)); }

  // The first few targets, each as often as it is hit.
  std::vector<Vector3> Hits() const {
    // A negative count is raised to 0 before it becomes a size_t, where it would turn huge and
    // select all targets.
    const auto used = static_cast<size_t>(std::max(Numbers(row_.MatrixRange).DrawCount(), 0));
    const Numbers perTarget(row_.NumPerGroup);
    std::vector<Vector3> hits;
    for (const Vector3& target : targets_.first(std::min(used, targets_.size())))
      for (int count = perTarget.DrawCount(); count > 0; --count) hits.push_back(target);
    return hits;
  }

  std::vector<Vector3> Middle() const {
    if (targets_.empty()) return {};
    return {std::accumulate(targets_.begin(), targets_.end(), Vector3()) /
            static_cast<float>(targets_.size())};
  }

  const Row& row_;
  Vector3 start_;
  std::span<const Vector3> targets_;
  // Members are initialised in the order of their declaration, so row_ must stay above these.
  Numbers sizes_{row_.Size}, delays_{row_.Delay}, scatter_{row_.HitOffset};
};

}  // namespace

std::vector<SkillEffect> DrawSkillEffects(const Row& row, const Vector3& start,
                                          std::span<const Vector3> targets) {
  const Cast cast(row, start, targets);
  try {
    switch (static_cast<ECSBattleSkillType>(row.Type)) {
      case ECSBattleSkillType::Base:
        return cast.Base();
      case ECSBattleSkillType::Bullet:
        return cast.Bullet();
      case ECSBattleSkillType::Charge:
        return cast.Charge();
    }
  } catch (const std::out_of_range&) {
    engine::Log::Error(engine::Concat("Row ", row.ID, " of HeroSkillEffects is incomplete"));
  }
  // A Type that no case names also ends here, without a message.
  return {};
}
