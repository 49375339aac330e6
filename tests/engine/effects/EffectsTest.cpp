#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/effects/EffectPool.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/Ribbons.h"
#include "engine/graphics/DrawingFixture.h"

namespace engine {
namespace {

struct EffectsTest : DrawingTest {
  // Emits one red square that stands still for a second.
  ParticleSystem& Particles(Transform* parent = nullptr) {
    ParticleSystem& system = SceneObject::New("Particles", parent).Add<ParticleSystem>();
    system.loops = false;
    system.bursts = {{0, 1}};
    system.speed = 0;
    system.angle = 0;
    system.color = red;
    system.picture = ParticlePicture::Square;
    return system;
  }
  void Run(int frames) {
    while (frames-- > 0) app.Step(0.1f);
  }
  // Left, bottom, right and top of what isn't black in the next frame.
  std::vector<int> Covered() {
    const Picture frame = Frame();
    std::vector<int> box{40, 40, 0, 0};
    for (int y = 0; y < 40; ++y)
      for (int x = 0; x < 40; ++x)
        if (At(frame, x, y) != std::vector{0, 0, 0})
          box = {std::min(box[0], x), std::min(box[1], y), std::max(box[2], x + 1), std::max(box[3], y + 1)};
    return box[2] > 0 ? box : std::vector<int>();
  }
};

TEST_F(EffectsTest, EmissionFollowsRateBurstsDelayAndLimits) {
  const struct {
    const char* what;
    void (*set)(ParticleSystem&);
    int afterTwoSeconds;
  } cases[] = {
      {"one burst", [](ParticleSystem&) {}, 1},
      {"a burst in each loop", [](ParticleSystem& s) { s.loops = true, s.duration = 0.45f; }, 5},
      {"a rate while it lasts", [](ParticleSystem& s) { s.rate = 20.5f; }, 21},
      {"after a delay", [](ParticleSystem& s) { s.rate = 10, s.delay = 1.45f; }, 6},
      {"twice as fast", [](ParticleSystem& s) { s.loops = true, s.simulationSpeed = 2.1f; }, 5},
      {"no more than allowed", [](ParticleSystem& s) { s.rate = 1e30f, s.maxParticles = 7; }, 7},
      {"switched off", [](ParticleSystem& s) { s.emits = false; }, 0},
      {"a loop of no length", [](ParticleSystem& s) { s.loops = true, s.duration = 0, s.maxParticles = 9; },
       9},
  };
  for (const auto& [what, set, expected] : cases) {
    ParticleSystem& system = Particles();
    system.lifetime = 100;
    set(system);
    Run(20);
    EXPECT_EQ(system.ParticleCount(), expected) << what;
    DestroyNow(system.Owner());
  }
}

TEST_F(EffectsTest, ParticlesStopClearAndPlayAgainWithTheirChildren) {
  ParticleSystem& parent = Particles();
  ParticleSystem& child = Particles(&parent.GetTransform());
  parent.loops = child.loops = true;
  Run(2);
  parent.Stop();
  EXPECT_TRUE(child.IsPlaying()) << "its particle lives on";
  Run(12);
  EXPECT_FALSE(child.IsPlaying());

  parent.Play(false);
  Run(1);
  EXPECT_EQ(parent.ParticleCount(), 1);
  EXPECT_EQ(child.ParticleCount(), 0);
  Clock::SetScale(0);
  Run(20);
  Clock::SetScale(1);
  EXPECT_EQ(parent.ParticleCount(), 1);
  parent.Clear();
  EXPECT_THAT(Covered(), testing::IsEmpty());

  parent.playsOnActivation = false;
  parent.Owner()->SetActive(false);
  parent.Owner()->SetActive(true);
  EXPECT_FALSE(parent.IsPlaying());
  EXPECT_TRUE(child.IsPlaying());
}

TEST_F(EffectsTest, ParticlesShowWhereTheirSettingsPutThem) {
  using Facing = ParticleSystem::Facing;
  const struct {
    const char* what;
    void (*set)(ParticleSystem&);
    std::vector<int> atHalfLife;  // the object moves one unit to the right after the burst
  } cases[] = {
      {"follows its object", [](ParticleSystem&) {}, {25, 15, 35, 25}},
      {"stays behind", [](ParticleSystem& s) { s.usesWorldSpace = true; }, {15, 15, 25, 25}},
      {"flies", [](ParticleSystem& s) { s.speed = 1, s.speedFactor = 2; }, {25, 25, 35, 35}},
      {"falls", [](ParticleSystem& s) { s.gravity = 8; }, {25, 5, 35, 15}},
      {"shrinks",
       [](ParticleSystem& s) { s.sizeOverLife = Curve::Lines({{0, 0.8f}, {1, 0}}); },
       {28, 18, 32, 22}},
      {"is scaled", [](ParticleSystem& s) { s.GetTransform().SetLocalScale({2, 2, 2}); }, {20, 10, 40, 30}},
      {"is stretched",
       [](ParticleSystem& s) { s.facing = Facing::Stretched, s.speed = 2, s.stretch = 0.5f; },
       {25, 15, 35, 35}},
      {"lies flat", [](ParticleSystem& s) { s.facing = Facing::Flat; }, {}},
  };
  for (const auto& [what, set, expected] : cases) {
    ParticleSystem& system = Particles();
    set(system);
    Run(5);
    system.GetTransform().SetPosition({1, 0, 0});
    EXPECT_EQ(Covered(), expected) << what;
    DestroyNow(system.Owner());
  }
}

TEST_F(EffectsTest, ParticlesRunThroughTheirSheetAndGradient) {
  ParticleSystem& system = Particles();
  const Held<Texture> sheet = MakeAsset<Texture>(Picture{1, 2, {0, 255, 255, 255, 255, 0, 0, 255}});
  sheet->SetSmooth(false);
  system.SetSharedMaterial(MakeAsset<Material>("Particle Blend"));
  system.SharedMaterial()->SetMainTexture(sheet);
  system.color = Color::White();
  system.sheetRows = 2;
  system.colorOverLife.SetColors({{0.5f, Color::White()}, {0.6f, blue}});
  EXPECT_THAT(At(Frame(), 20, 16), isRed) << "the upper frame";
  Run(6);
  EXPECT_THAT(At(Frame(), 20, 24), isBlue);
}

TEST_F(EffectsTest, LinesHaveWidthsAGradientAndTheirSpace) {
  LineRenderer& line = SceneObject::New("Line").Add<LineRenderer>();
  line.SetPoints({{-1, 0, 0}, {-1, 0, 0}, {1, 0, 0}});
  line.GetTransform().SetPosition({0, 1, 0});
  EXPECT_THAT(Covered(), ElementsAre(10, 25, 30, 35));
  line.SetUsesWorldSpace(true);
  EXPECT_THAT(Covered(), ElementsAre(10, 15, 30, 25));

  Gradient gradient;
  gradient.SetColors({{0.2f, red}, {0.4f, green}, {0.6f, green}, {0.8f, red}});
  line.SetGradient(gradient);
  line.SetEndWidth(0);
  const Picture frame = Frame();
  EXPECT_THAT(At(frame, 11, 23), isRed);
  EXPECT_THAT(At(frame, 20, 20), isGreen) << "between its two points";
  EXPECT_THAT(At(frame, 26, 23), isBlack);
}

TEST_F(EffectsTest, TrailsFollowTheirObjectAndFade) {
  TrailRenderer& trail = SceneObject::New("Trail").Add<TrailRenderer>();
  trail.SetLifetime(0.25f);
  const auto moveTo = [&](float x) {
    trail.GetTransform().SetPosition({x, 0, 0});
    return Covered();
  };
  EXPECT_THAT(moveTo(-1.2f), testing::IsEmpty());
  EXPECT_THAT(moveTo(-0.8f), ElementsAre(8, 15, 12, 25));
  moveTo(-0.4f);
  moveTo(0);
  EXPECT_THAT(moveTo(0.4f), ElementsAre(14, 15, 24, 25)) << "the way of its last 0.25 seconds";
  Run(3);
  EXPECT_THAT(Covered(), testing::IsEmpty());
  trail.Clear();
  EXPECT_THAT(moveTo(-1), testing::IsEmpty()) << "a jump";
}

struct Pooled : Component {
  void OnSpawned() { told += '+'; }
  void OnDespawned() { told += '-'; }
  std::string told;
};
void Describe(Class<Pooled>& type) {
  type.Base<Component>().Method<&Pooled::OnSpawned>().Method<&Pooled::OnDespawned>();
}

TEST(EffectPool, ReusesCopiesAndTellsThem) {
  Register<Pooled>();
  App app;
  EffectPool& pool = SceneObject::New("Pool").Add<EffectPool>();
  SceneObject& original = SceneObject::New("Beam");
  original.SetActive(false);
  SceneObject::New("Part", &original.GetTransform()).Add<Pooled>();

  const Ref<SceneObject> first = pool.Spawn(original, {1, 2, 3}), second = pool.Spawn(original, {});
  EXPECT_NE(first, second);
  EXPECT_TRUE(pool.Despawn(*first));
  EXPECT_FALSE(first->ActiveSelf());
  EXPECT_FALSE(pool.Despawn(*first));
  EXPECT_FALSE(pool.Despawn(original));
  EXPECT_EQ(pool.Spawn(original, {4, 5, 6}), first);
  EXPECT_EQ(first->GetTransform().Position(), Vector3(4, 5, 6));
  EXPECT_EQ(first->GetBelow<Pooled>()->told, "+-+");

  pool.Despawn(*second);
  DestroyNow(second);
  EXPECT_TRUE(pool.Spawn(original, {})->ActiveInHierarchy());
}

}  // namespace
}  // namespace engine
