#include "engine/effects/ParticleSystem.h"

#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

constexpr float fullTurn = 360 * degreesToRadians;
// Limits that keep careless content from freezing the game.
constexpr int particleLimit = 20'000;
constexpr float shortestTime = 0.01f, longestStep = 0.1f, longestAdvance = 10;

// The part of a sheet that shows the frame at a fraction of its run.
Rect SheetFrame(int columns, int rows, float fraction) {
  const int count = columns * rows;
  const int frame = fraction > 0 ? std::min<int>(std::min(fraction, 1.0f) * count, count - 1) : 0;
  const float width = 1.0f / columns, height = 1.0f / rows;
  return {frame % columns * width, 1 - (frame / columns + 1) * height, width, height};
}

}  // namespace

void ParticleSystem::ForEachSystem(bool withChildren, void (ParticleSystem::*operation)()) {
  (this->*operation)();
  if (!withChildren) return;
  for (const Ref<ParticleSystem>& system : Owner()->GetAllBelow<ParticleSystem>())
    if (system != this) (*system.*operation)();
}

void ParticleSystem::Play(bool withChildren) {
  ForEachSystem(withChildren, &ParticleSystem::StartEmission);
}
void ParticleSystem::Stop(bool withChildren) {
  ForEachSystem(withChildren, &ParticleSystem::StopEmission);
}
void ParticleSystem::Clear(bool withChildren) {
  ForEachSystem(withChildren, &ParticleSystem::RemoveParticles);
}

void ParticleSystem::StartEmission() {
  if (isEmitting_ || !IsActiveAndEnabled()) return;
  isEmitting_ = isStarting_ = true;
  SetAdvancing(true);
}

void ParticleSystem::OnEnabled() {
  if (playsOnActivation) StartEmission();
}

void ParticleSystem::OnDisabled() {
  StopEmission();
  RemoveParticles();
  SetAdvancing(false);
}

void ParticleSystem::Advance(float seconds) {
  seconds *= simulationSpeed;
  // Only now, because an effect is often placed and set up after it was started.
  if (std::exchange(isStarting_, false)) {
    time_ = -std::max(delay, 0.0f);
    owed_ = 0;
    lastPosition_ = GetTransform().Position();
    if (prewarms) seconds += std::max(lifetime.low, lifetime.high) - time_;
  }
  for (float left = std::min(seconds, longestAdvance); left > 0; left -= longestStep)
    Simulate(std::min(left, longestStep));
  UpdateBounds();
  if (!IsPlaying()) SetAdvancing(false);
}

void ParticleSystem::Simulate(float seconds) {
  Move(particles_, seconds);
  std::erase_if(particles_, [](const Particle& particle) { return !(particle.age < 1); });
  if (isEmitting_) Emit(seconds);
}

void ParticleSystem::Move(std::span<Particle> particles, float seconds) const {
  const float unit = usesWorldSpace ? Scale() : 1;
  Vector3 acceleration = (wind - Vector3::Up() * gravity) * unit;
  if (!usesWorldSpace) acceleration = GetTransform().Rotation().Inverse() * acceleration;
  const float damping = std::exp(-drag * seconds);
  for (Particle& particle : particles) {
    Vector3 push = acceleration;
    if (turbulence != 0) {
      const float phase = particle.seed * 100 + 3 * particle.age / particle.agePerSecond;
      push +=
          Vector3(std::sin(phase), 0.5f * std::sin(phase * 1.7f), std::cos(phase * 1.3f)) * turbulence * unit;
    }
    const Vector3 before = particle.velocity;
    particle.velocity = before * damping + push * seconds;
    particle.position += (before + particle.velocity) * (seconds / 2);
    particle.rotation += particle.spin * seconds;
    particle.age += particle.agePerSecond * seconds;
  }
}

void ParticleSystem::Emit(float seconds) {
  const Vector3 position = GetTransform().Position();
  const Vector3 way = position - std::exchange(lastPosition_, position);
  const float loopLength = std::max(duration, shortestTime);
  for (float left = seconds; left > 0 && isEmitting_;) {
    const bool endsLoop = time_ + left >= loopLength;
    const float step = endsLoop ? std::max(loopLength - time_, 0.0f) : left;
    const float from = time_, to = endsLoop ? loopLength : time_ + step;
    if (emits && to > 0) {
      for (const Vector2& burst : bursts)
        if (from <= burst.x && burst.x < to) Spawn(burst.y, 0, {});
      const float distance = way.Length() / std::max(Scale(), 1e-6f) * step / seconds;
      owed_ += std::max(rate * (to - std::max(from, 0.0f)) + rateOverDistance * distance, 0.0f);
      const float whole = std::floor(owed_);
      owed_ -= whole;
      Spawn(whole, step, way);
    }
    left -= step;
    time_ = endsLoop ? 0 : to;
    if (endsLoop && !loops) StopEmission();
  }
}

// The particles are spread over the seconds and the way that have just passed; else they would come in
// clumps.
void ParticleSystem::Spawn(float count, float seconds, const Vector3& way) {
  const Matrix4& toWorld = GetTransform().ToWorld();
  const int limit = std::min(maxParticles, particleLimit);
  for (int i = 0; i + 1 <= count && ParticleCount() < limit; ++i) {
    const float ago = 1 - (i + 1) / count;
    const Ray start = StartInShape();
    Particle particle{.position = start.origin,
                      .velocity = start.direction * (Random(speed) * speedFactor),
                      .age = 0,
                      .agePerSecond = 1 / std::max(Random(lifetime), shortestTime),
                      .size = Random(size) * sizeFactor,
                      .rotation = Random(rotation) * degreesToRadians,
                      .spin = Random(spin) * degreesToRadians,
                      .seed = Random(),
                      .color = Lerp(color, otherColor.value_or(color), Random())};
    if (usesWorldSpace) {
      particle.position = toWorld.Point(particle.position) - way * ago;
      particle.velocity = toWorld.Direction(particle.velocity);
      particle.size *= Scale();
    }
    if (seconds > 0) Move({&particle, 1}, seconds * ago);
    particles_.push_back(particle);
  }
}

Ray ParticleSystem::StartInShape() {
  const float around = Random({0, fullTurn});
  const Vector3 outwards(std::cos(around), 0, std::sin(around));
  // An even spread of heights gives an even spread over a sphere.
  const auto direction = [&](float lowestHeight) {
    const float height = Random({lowestHeight, 1});
    return outwards * std::sqrt(std::max(1 - height * height, 0.0f)) + Vector3::Up() * height;
  };
  switch (shape) {
    case Shape::Sphere:
    case Shape::Hemisphere: {
      const Vector3 away = direction(shape == Shape::Sphere ? -1 : 0);
      return {away * (radius * std::cbrt(Random())), away};
    }
    case Shape::Circle:
      return {outwards * radius, outwards};
    case Shape::Box: {
      const Vector3 inCube{Random() - 0.5f, Random() - 0.5f, Random() - 0.5f};
      return {inCube * box, Vector3::Up()};
    }
    default:
      return {outwards * (radius * std::sqrt(Random())), direction(std::cos(angle * degreesToRadians))};
  }
}

float ParticleSystem::Random(FloatRange range) {
  return Lerp(range.low, range.high, static_cast<float>(random_()) / static_cast<float>(random_.max()));
}

float ParticleSystem::Scale() const {
  return GetTransform().ToWorld().Direction(Vector3::One()).Length() / std::numbers::sqrt3_v<float>;
}

void ParticleSystem::UpdateBounds() {
  if (particles_.empty()) return;
  Vector3 low = particles_.front().position, high = low;
  float largest = 0, fastestSquared = 0;
  for (const Particle& particle : particles_) {
    const Vector3& at = particle.position;
    low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
    largest = std::max(largest, std::abs(particle.size));
    fastestSquared = std::max(fastestSquared, particle.velocity.LengthSquared());
  }
  float growth = 0;
  for (const Curve::Key& key : sizeOverLife.Keys()) growth = std::max(growth, std::abs(key.value));
  const float tail = facing == Facing::Stretched ? std::sqrt(fastestSquared) * std::abs(stretch) : 0;
  bounds_ = Bounds::Around(low, high);
  bounds_.extents += Vector3::One() * (largest * growth + tail);
}

Bounds ParticleSystem::LocalBounds() const {
  if (particles_.empty()) return {};
  return usesWorldSpace ? Transformed(GetTransform().ToWorld().Inverse(), bounds_) : bounds_;
}

Bounds ParticleSystem::WorldBounds() const {
  return usesWorldSpace && !particles_.empty() ? bounds_ : PaintedRenderer::WorldBounds();
}

void ParticleSystem::Paint(Painter& painter, const Camera& camera) {
  if (particles_.empty()) return;
  const Transform &pose = GetTransform(), &eye = camera.GetTransform();
  const Matrix4 toWorld = usesWorldSpace ? Matrix4() : pose.ToWorld();
  const float halfUnit = (usesWorldSpace ? 1 : Scale()) / 2;
  const Vector3 forward = eye.Forward(), eyePosition = eye.Position();
  Vector3 right = eye.Right(), up = eye.Up();
  if (facing == Facing::Flat) {
    right = pose.Right();
    up = pose.Forward();
  } else if (facing == Facing::Upright) {
    up = pose.Up();
    right = Cross(up, forward).Normalized();
  }
  const int columns = std::clamp(sheetColumns, 1, 256), rows = std::clamp(sheetRows, 1, 256);
  const Material& material = MaterialOrDefault();
  const Texture* texture = material.MainTexture() ? nullptr : TextureOf(picture);

  auto next = painter.AddQuads(particles_.size(), texture, &material).begin();
  for (const Particle& particle : particles_) {
    Vector3 center = toWorld.Point(particle.position);
    const float half = particle.size * sizeOverLife.At(particle.age) * halfUnit;
    const float cos = std::cos(particle.rotation) * half, sin = std::sin(particle.rotation) * half;
    Vector3 x = right * cos - up * sin, y = up * cos + right * sin;
    if (facing == Facing::Camera) {
      // It stands for a ball and is drawn at that ball's front, or the ground would cut it in half.
      const Vector3 away = center - eyePosition;
      const float depth = std::max(Dot(away, forward), 1e-3f);
      center -= (camera.IsOrthographic() ? forward : away / depth) * std::min(std::abs(half), depth * 0.05f);
    } else if (facing == Facing::Stretched) {
      const Vector3 tail = toWorld.Direction(particle.velocity) * (stretch / 2);
      if (const Vector3 side = Cross(tail, forward).Normalized(); side != Vector3()) {
        x = side * half;
        y = Cross(forward, side) * half + tail;
        center -= tail;
      }
    }
    const float run = particle.age * sheetCycles;
    const Rect frame = SheetFrame(columns, rows, sheetCycles > 0 ? run - std::floor(run) : particle.seed);
    const uint32_t paint = PaintColor(particle.color * colorOverLife.At(particle.age));
    *next++ = {center - x - y, {frame.Left(), frame.Bottom()}, paint};
    *next++ = {center - x + y, {frame.Left(), frame.Top()}, paint};
    *next++ = {center + x + y, {frame.Right(), frame.Top()}, paint};
    *next++ = {center + x - y, {frame.Right(), frame.Bottom()}, paint};
  }
}

void Describe(Class<ParticleSystem>& type) {
  using P = ParticleSystem;
  using enum P::Shape;
  using enum P::Facing;
  using enum ParticlePicture;
  type.Base<EffectRenderer>()
      .Enum<Cone, Sphere, Hemisphere, Circle, Box>()
      .Enum<Camera, Stretched, Flat, Upright>()
      .Enum<Glow, Puff, Ring, Square>()
      .Field<&P::playsOnActivation>("PlaysOnActivation")
      .Field<&P::loops>("Loops")
      .Field<&P::prewarms>("Prewarms")
      .Field<&P::delay>("Delay")
      .Field<&P::duration>("Duration")
      .Field<&P::simulationSpeed>("SimulationSpeed")
      .Field<&P::usesWorldSpace>("UsesWorldSpace")
      .Field<&P::emits>("Emits")
      .Field<&P::rate>("Rate")
      .Field<&P::rateOverDistance>("RateOverDistance")
      .Field<&P::bursts>("Bursts")
      .Field<&P::maxParticles>("MaxParticles")
      .Field<&P::shape>("Shape")
      .Field<&P::radius>("Radius")
      .Field<&P::angle>("Angle")
      .Field<&P::box>("Box")
      .Field<&P::lifetime>("Lifetime")
      .Field<&P::speed>("Speed")
      .Field<&P::size>("Size")
      .Field<&P::rotation>("Rotation")
      .Field<&P::spin>("Spin")
      .Field<&P::speedFactor>("SpeedFactor")
      .Field<&P::sizeFactor>("SizeFactor")
      .Field<&P::color>("Color")
      .Field<&P::otherColor>("OtherColor")
      .Field<&P::gravity>("Gravity")
      .Field<&P::wind>("Wind")
      .Field<&P::drag>("Drag")
      .Field<&P::turbulence>("Turbulence")
      .Field<&P::sizeOverLife>("SizeOverLife")
      .Field<&P::colorOverLife>("ColorOverLife")
      .Field<&P::facing>("Facing")
      .Field<&P::stretch>("Stretch")
      .Field<&P::picture>("Picture")
      .Field<&P::sheetColumns>("SheetColumns")
      .Field<&P::sheetRows>("SheetRows")
      .Field<&P::sheetCycles>("SheetCycles")
      .Property<&P::IsPlaying>()
      .Property<&P::ParticleCount>()
      .Method<[](P& system) { system.Play(); }>("Play")
      .Method<[](P& system) { system.Stop(); }>("Stop")
      .Method<[](P& system) { system.Clear(); }>("Clear");
}

}  // namespace engine
