/*
 * Runs small experiments with units, entities, baked figures and a flight path, each driven by its
 * own start and step. The two drawing trials hold a TrialFrameRate, whose counter is shared by the
 * whole file. They also pass the clock to the shaders as _GameTime at each step. In the fighting
 * trial a group collects its children when it is created, picks targets from the other group when
 * it starts, and each figure then fires from a task of its own.
 */
#include "battle/classic/prototypes/TestBehaviours.h"

#include "battle/classic/prototypes/LC_Unit_Base.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ecs/EntityDrawing.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/FrameMeshes.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/input/Input.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "render/units/Rts_MeshAnim.h"
#include "render/units/Rts_SkillData.h"

using engine::Clock;
using engine::Input;
using engine::Random;
using engine::Ref;
using engine::Vector3;

// The number of living TrialFrameRate objects, and the rate from before the first of them.
static int trials = 0, usualFrameRate = 0;

TrialFrameRate::TrialFrameRate() {
  // Only the first one saves the rate. With 60 set before, a second trial would otherwise save the
  // 120 of the first, and 60 would never come back.
  if (trials++ == 0) usualFrameRate = Clock::TargetRate();
  Clock::SetTargetRate(120);
}

TrialFrameRate::~TrialFrameRate() {
  // The last one to go restores the rate, in whatever order they are destroyed.
  if (--trials == 0) Clock::SetTargetRate(usualFrameRate);
}

void Scene_UnitTest::OnStarted() {
  m_kUnitList = engine::Scenes::FindAll<LC_Unit_Base>();
}

void Scene_UnitTest::OnStep() {
  constexpr uint32_t groundLayer = 1u << 30;
  // References that have become null must go first, because both loops below use each one
  // unchecked.
  std::erase(m_kUnitList, nullptr);
  for (const auto& unit : m_kUnitList) unit->AnimTo(m_kAimTarget->Position());
  if (!Input::Current().IsButtonPressed(1)) return;
  const engine::Ray ray = engine::Camera::Main()->ScreenRay(Input::Current().Pointer());
  // The mask has just the ground's bit, so a click on a vehicle goes through to the ground beneath
  // it. A click that meets no ground within 5000 gives no order.
  if (const auto hit = engine::Physics::Cast(ray, 5000, groundLayer))
    for (const auto& unit : m_kUnitList) unit->MoveTo(hit->point);
}

void SpawnTest::OnStarted() {
  m_kFrameRate.emplace();
  m_kWorld = engine::Make<engine::EntityWorld>();
}

void SpawnTest::OnStep() {
  constexpr int count = 2000, inARow = 100;
  // Set before the key is checked, so that the time also runs on in the steps that create nothing.
  engine::Shader::SetGlobalNumber("_GameTime", static_cast<float>(Clock::Now()));
  if (!Input::Current().IsPressed(engine::Key::Space)) return;
  // One look is made for each press and shared by all the entities of that press.
  const std::shared_ptr<const engine::EntityLook> look = engine::EntityLook::Of(*meshCom->Owner());
  engine::EntityStore& entities = entityManager();
  for (int i = 0; i < count; ++i) {
    const engine::Entity entity = entities.Create();
    // Rows of 100, three units apart: i = 250 gives cell (50, 0, 2) and thus position (150, 0, 6).
    // Another press fills the same places again.
    const Vector3 cell(static_cast<float>(i % inARow), 0, static_cast<float>(i / inARow));
    entities.Add(entity, engine::Position{cell * 3});
    entities.Add(entity, engine::MaterialValue{{0.5f, 1, Random::Fraction(), 0}});
    entities.Add(entity, engine::EntityRenderer{look});
  }
}

// ---- Figures that fire at each other

void LC_BattleUnitTest::OnStarted() {
  // A reference to the shared holder, so the first figure that loads the data does so for the
  // later ones too.
  engine::Held<Rts_SkillData>& data = Rts_AnimationBase::m_kSkillData();
  if (!data) data = engine::Resources::Load<Rts_SkillData>("Rts_SkillData");
  if (data) {
    // The object's name needs only to contain the prefab's name, so a numbered copy still matches.
    // The first match in the list wins.
    const auto skill = std::ranges::find_if(data->allSkills, [this](const auto& each) {
      return Owner()->Name().find(each->prefabName) != std::string::npos;
    });
    if (skill != data->allSkills.end())
      Get<Rts_MeshAnim>()->InitRtsData((*skill)->Id, SpriteColor::blue, SpriteAnimation::idle, 0, 1, 1, true);
  }
  RunTask(Fire());
}

engine::Task LC_BattleUnitTest::Fire() {
  co_await engine::Seconds(beginFireDelay);
  for (;;) {
    // This wait also precedes the first shot: with a delay of 2 and a gap of 3 it falls at 5
    // seconds, the next at 8. A round without a target still costs a full gap.
    co_await engine::Seconds(fireGapTime);
    if (!target) continue;
    Rts_MeshAnim* figure = &*Get<Rts_MeshAnim>();
    figure->m_kTargetTrans = target;
    // The height is taken out of the direction, so the figure turns without tilting towards a
    // higher or lower target.
    GetTransform().SetForward((target->Position() - GetTransform().Position()) * Vector3(1, 0, 1));
    // Returns the figure to its idle loop once the attack has played. Clips with another ending
    // are left alone.
    const auto rest = [figure](const std::string& clip) {
      if (clip.ends_with("attack")) figure->Play(0, SpriteAnimation::idle, WrapMode::Loop);
    };
    figure->PlayForceWithCompleteAction(0, SpriteAnimation::attack, WrapMode::Once, {}, {figure, rest});
  }
}

void LC_BattleUnitGroup::OnCreated() {
  // Done at creation because _chooseTargets, called at the start, already reads the other group's
  // list.
  for (const engine::Transform* child : GetTransform().Children()) {
    Ref<LC_BattleUnitTest> unit = child->Get<LC_BattleUnitTest>();
    if (!unit) unit = &child->Owner()->Add<LC_BattleUnitTest>();
    // The random times replace those set on the child, and keep the figures from firing in step.
    unit->beginFireDelay = Random::Range(1.0f, 5.0f);
    unit->fireGapTime = Random::Range(3.0f, 6.0f);
    m_kAllUnits.push_back(unit);
  }
}

void LC_BattleUnitGroup::OnStarted() {
  // Takes the first group that isn't this one. A group alone in the scene keeps null, and
  // _chooseTargets then does nothing.
  for (const auto& group : engine::Scenes::FindAll<LC_BattleUnitGroup>())
    if (!otherGroup && group != this) otherGroup = group;
  _chooseTargets();
}

void LC_BattleUnitGroup::OnStep() {
  // While this is off the timer stands still, and later goes on from where it was.
  if (!changeEnemy) return;
  timei += Clock::Delta();
  if (timei <= changeEnemyInteval) return;
  timei = 0;
  _chooseTargets();
}

void LC_BattleUnitGroup::_chooseTargets() {
  if (!otherGroup || otherGroup->m_kAllUnits.empty()) return;
  const auto& enemies = otherGroup->m_kAllUnits;
  // Each figure draws for itself, so several may get the same enemy, and one may draw its former
  // target again.
  for (const auto& unit : m_kAllUnits)
    unit->target = &enemies[Random::Range(0, static_cast<int>(enemies.size()))]->GetTransform();
}

// ---- Drawing and flying

void InsTest::OnStarted() {
  m_kFrameRate.emplace();
  if (clips && !material) material = clips->GetClips()->Materials().at(0);
  // There are width columns of height figures each. The matrix and the data of a figure have the
  // same index in their lists, which OnStep relies on.
  for (int32_t column = 0; column < width; ++column) {
    Prop& prop = props.emplace_back();
    for (int32_t row = 0; row < height; ++row) {
      const Vector3 place(static_cast<float>(row), 0, static_cast<float>(column));
      prop.matrix4X4s.push_back(engine::Matrix4::Pose(place, {}, Vector3::One()));
      prop.array.push_back({animIndex, 1, Random::Fraction(), 0});
    }
  }
}

void InsTest::OnStep() {
  engine::Shader::SetGlobalNumber("_GameTime", static_cast<float>(Clock::Now()));
  for (const Prop& prop : props)
    for (size_t i = 0; i < prop.array.size(); ++i)
      engine::FrameMeshes::Draw({.mesh = _meshOf(prop.array[i]), .material = material}, prop.matrix4X4s[i]);
}

engine::Mesh* InsTest::_meshOf(const engine::Vector4& figure) const {
  if (!clips) return mesh;
  const engine::BakedClips::Clip& clip = clips->GetClips()->Clips().at(static_cast<int>(figure.x));
  // Counts the passes through the clip, of which the fraction selects the frame. With length 2, z
  // = 0.25 and time 3 it is 0.25 + 1.5 = 1.75, so the frame at 0.75. A clip without length stays
  // at 0 instead of dividing by zero.
  const double passes = clip.length > 0 ? figure.z + Clock::Now() / clip.length : 0;
  return clip.FrameAt(static_cast<float>(passes - std::floor(passes)));
}

void PlaneFlyNavTest::OnStep() {
  time += Clock::Delta();
  if (time > TOTAL_TIME) {
    isToEnd = !isToEnd;
    // The surplus is carried over: 5.02 becomes 0.02 of the way back, so the plane doesn't hitch
    // at the turn.
    time -= TOTAL_TIME;
  }
  Vector3 beginPos = beginPosTransform->Position(), endPos = endPosTranform->Position();
  if (!isToEnd) std::swap(beginPos, endPos);
  // The sign changes with the direction. Over a distance of 100 with the default factors, the
  // control point lies (-40, 0, -20) from the middle on the way out and (40, 0, 20) on the way
  // back.
  const float aside = Distance(beginPos, endPos) * (isToEnd ? -1 : 1);
  const Vector3 h1Pos = (beginPos + endPos) / 2 + Vector3(xFix, 0, zFix) * aside;
  const float fraction = engine::Clamp01(time / TOTAL_TIME);
  // Nested interpolation gives a quadratic Bezier curve. Halfway it weighs the ends by a quarter
  // each and the control point by half, so the plane strays only half as far as that point.
  plane->SetPosition(Lerp(Lerp(beginPos, h1Pos, fraction), Lerp(h1Pos, endPos, fraction), fraction));
}

void Describe(engine::Class<Scene_UnitTest>& type) {
  type.Base<engine::Behaviour>().Field<&Scene_UnitTest::m_kAimTarget>();
}

void Describe(engine::Class<SpawnTest>& type) {
  type.Base<engine::Behaviour>().Field<&SpawnTest::meshCom>();
}

void Describe(engine::Class<LC_BattleUnitTest>& type) {
  using T = LC_BattleUnitTest;
  type.Base<engine::Behaviour>().Field<&T::target>().Field<&T::beginFireDelay>().Field<&T::fireGapTime>();
}

// The settings alone are described; the figures, the other group and the timer arise at run time.
void Describe(engine::Class<LC_BattleUnitGroup>& type) {
  using T = LC_BattleUnitGroup;
  type.Base<engine::Behaviour>().Field<&T::changeEnemy>().Field<&T::changeEnemyInteval>();
}

void Describe(engine::Class<InsTest>& type) {
  using T = InsTest;
  type.Base<engine::Behaviour>()
      .Field<&T::material>()
      .Field<&T::mesh>()
      .Field<&T::width>()
      .Field<&T::height>()
      .Field<&T::clips>()
      .Field<&T::animIndex>();
}

void Describe(engine::Class<PlaneFlyNavTest>& type) {
  using T = PlaneFlyNavTest;
  type.Base<engine::Behaviour>()
      .Field<&T::plane>()
      .Field<&T::beginPosTransform>()
      .Field<&T::endPosTranform>()
      .Field<&T::xFix>()
      .Field<&T::zFix>();
}
