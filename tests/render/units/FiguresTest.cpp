#include "app/scenes/LC_SceneManager.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "net/NW_DataForm.h"
#include "protocol/GamePBSerializer.h"
#include "render/units/RD_Sprite.h"
#include "render/units/RD_SpriteAnimationManager.h"
#include "render/units/RD_SpriteManager.h"
#include "render/units/RD_SpriteRender.h"
#include "render/units/RD_SpriteRenderManager.h"
#include "render/units/Rts_Effects.h"
#include "render/units/Rts_MeshAnim.h"
#include "render/units/UnitsFixture.h"
#include "support/SandboxBundles.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_SpriteManager.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/RD_WorldLineBase.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;
using enum SpriteAnimation;
using enum SpriteColor;

struct FiguresTest : UnitsFixture {
  FiguresTest() {
    root.Add<LC_SceneManager>();
    root.Add<UI_SpriteManager>();
  }

  RD_SpriteManager& figures = *RD_SpriteManager::Instance();
};

TEST(DirectionsTest, DrawsFiveAndMirrorsThree) {
  const std::tuple<int32_t, const char*, bool> cases[] = {
      {22, "000", false},  {23, "045", false}, {200, "180", false}, {203, "135", true},
      {-100, "090", true}, {-23, "045", true}, {338, "000", false}};
  for (const auto& [angle, text, mirrored] : cases) {
    bool isMirrored = !mirrored;
    EXPECT_EQ(RD_Sprite::GetDisplayAngleStr(angle, isMirrored), text) << angle;
    EXPECT_EQ(isMirrored, mirrored) << angle;
  }
  for (const auto& [angle, shown] : {std::pair(-20, 330), {345, 0}, {15, 30}})
    EXPECT_EQ(RD_SpriteAnimationManager::GetShowAngle(angle), shown);
}

TEST_F(FiguresTest, RunsASpriteThroughItsFrames) {
  OpenSandboxBundles({"allsprite.bd"});
  Offer(PrefabType::PT_SPRITE, "Blue_Tank", R"({"components": [{"$class": "SpriteRenderer"}]})");
  const auto figure =
      figures.CreateSprite(tank, run, blue, 290, {4, 99, 6}, SceneType::ST_WORLD, 0, 3, 0, 2, 3);
  const auto renderer = figure->Get<engine::SpriteRenderer>();
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(tank);
  EXPECT_EQ(figure->GetTransform().Position(), Vector3(4, unit->WMSquareHight, 6));
  EXPECT_EQ(figure->GetNumIndex(), 3 + 2 * unit->LineMarchNumber);
  EXPECT_EQ(figure->Get<engine::BoxCollider>()->Size().x, renderer->Size().x);
  EXPECT_TRUE(renderer->FlipX());

  std::set<std::string> frames;
  for (int tick = 0; tick < 10; ++tick) {
    figure->Play(290, run, WrapMode::Loop);
    app.Step(0.11f);
    frames.insert(renderer->GetSprite()->Name());
  }
  EXPECT_THAT(frames,
              testing::AllOf(testing::SizeIs(10), testing::Each(StartsWith("Blue_Tank_run_Angle090_"))));
  figure->Play(40, attack, WrapMode::Loop);
  app.Step(0.11f);
  EXPECT_THAT(renderer->GetSprite()->Name(), StartsWith("Blue_Tank_attack_Angle045_"));
  EXPECT_FALSE(renderer->FlipX());

  figure->RemoveFromScene();
  EXPECT_EQ(figures.CreateSprite(tank, run, blue, 0, {}), figure);
  EXPECT_FALSE(figures.CreateSprite(5, blue, false));
  EXPECT_FALSE(figures.CreateSprite(tank, red, false));
  EXPECT_THAT(log, ElementsAre("Can't create sprite Red_Tank"));
}

TEST_F(FiguresTest, PlaysAModelsBakedClips) {
  OpenSandboxBundles({"tank_detail.bd"});
  Offer(PrefabType::PT_ART_CHARACTER_ARMS, "Tank_Battle_Blue", R"({
    "model": {"$asset": "Tank", "bundle": "tank_detail.bd"},
    "components": [{"$class": "BakedClipPlayer", "NamePrefix": "Tank_Battle_"}], "children": [{"name": "Shadow"}]})");
  const auto figure = figures.CreateSprite(tank, blue, true)->Get<Rts_MeshAnim>();
  const auto player = figure->Get<engine::BakedClipPlayer>();
  figure->InitRtsData(tank, blue, idle, 0, 1, 0, true);
  EXPECT_FALSE(figure->GetTransform().Child("Shadow")->Owner()->ActiveSelf());
  figure->Play(0, SpriteAnimation(4), WrapMode::Loop);
  EXPECT_EQ(player->CurrentClip(), "Tank_Battle_run");

  std::string told;
  figure->PlayForceWithCompleteAction(
      0, die, WrapMode::Once, [&] { told += "begun "; }, [&](const std::string& clip) { told += clip; });
  app.Step(10);
  EXPECT_EQ(told, "begun Tank_Battle_die");

  figure->RemoveFromScene();
  EXPECT_EQ(figures.CreateSprite(tank, blue, true), figure);
  EXPECT_EQ(player->CurrentClip(), "Tank_Battle_idle");
  figure->PlayForce(0, attack, WrapMode::Once);
  app.Step(10);
  EXPECT_EQ(told, "begun Tank_Battle_die") << "its former owner hears no more of it";
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(FiguresTest, LeavesNoCopiesBehindWhenReused) {
  OpenSandboxBundles({"tank_detail.bd"});
  Offer(PrefabType::PT_ART_CHARACTER_ARMS, "Tank_Battle_Blue", R"({
    "model": {"$asset": "Tank", "bundle": "tank_detail.bd"},
    "components": [{"$class": "BakedClipPlayer", "NamePrefix": "Tank_Battle_"}]})");
  std::vector<Ref<engine::Object>> seen;
  const auto aliveAfter = [&](int uses) {
    for (int use = 0; use < uses; ++use) {
      const auto figure = figures.CreateSprite(tank, blue, true)->Get<Rts_MeshAnim>();
      figure->InitRtsData(tank, blue, idle, 0, 1, 0, true);
      app.Step(0.1f);
      for (const auto& renderer : figure->Owner()->GetAllBelow<engine::Renderer>()) {
        if (const auto meshes = renderer->Get<engine::MeshRenderer>()) seen.emplace_back(meshes->GetMesh());
        for (engine::Material* material : renderer->SharedMaterials())
          seen.insert(seen.end(), {material, material->MainTexture()});
      }
      figure->RemoveFromScene();
    }
    std::set<engine::Object*> alive(seen.begin(), seen.end());
    alive.erase(nullptr);
    return alive.size();
  };
  const size_t few = aliveAfter(10);
  EXPECT_GT(few, 0u);
  EXPECT_EQ(aliveAfter(990), few);
}

TEST_F(FiguresTest, OpensTheMenuOfItsMarch) {
  using namespace Protocol;
  using enum ActionType;
  using enum MapStageType;
  Open("lua/lua_ui.lab", {{"ui_define.lua", R"(enum_UIType = {UI_SYSTEM_MAP_ACTION = {path = "Menu"}})"},
                          {"ui_type.lua", "ui_type = {}"}});
  ScreenStage::OpenTemplates(folder.Path(), {{"Menu", "{}"}});
  ScreenStage stage;
  stage.manager.Init();
  Scripts().RunText(R"(function g_MapActionCreateMoveList(object, id, actions)
    offered = table.concat(actions, " ") return {} end)",
                    "test");
  auto& line = SceneObject::New("line").Add<RD_WorldLineBase>();
  line.m_kTip = &SceneObject::New("tip", &line.GetTransform()).GetTransform();
  auto& figure = SceneObject::New("figure", line.m_kTip).Add<Rts_AnimationBase>();
  const uint64_t me = game.GetPlayerId();
  const std::tuple<uint64_t, ActionType, MapStageType, const char*> cases[] = {
      {me, AT_WORLDMAP_MASS, MST_BACK, "1021 1004"},
      {me, AT_WORLDMAP_MASS, MST_MARCH, "1021 1013 1004"},
      {me, AT_WORLDMAP_SPY, MST_MARCH, "1005 1004"},
      {me, AT_WORLDMAP_TRANSPORT, MST_BACK, "1004"},
      {me, AT_WORLDMAP_ATTCK, MST_MARCH, "1021 1005 1004"},
      {me + 1, AT_WORLDMAP_ATTCK, MST_MARCH, ""}};
  for (const auto& [owner, type, stage, offered] : cases) {
    const auto march = std::make_shared<ST_GlobalActionEntry_PB>();
    march->actionid = ++line.m_lGlobalActionID;
    march->uid = owner;
    march->actiontype = static_cast<uint32_t>(type);
    march->stage = static_cast<uint32_t>(stage);
    NW_DataForm news;
    news.AddEntry("requestList", "");
    news.AddEntry("gActionList", GamePBSerializer::Encode(ST_GlobalActionList_PB{.actionList = {march}}));
    LC_GlobalActionManager::Instance()->ParseMyActionResponData(news);
    figure.OnTap({});
    EXPECT_EQ(Scripts().Globals().Get<std::string>("offered"), offered);
  }
}

TEST_F(FiguresTest, SharesRigsAndKeepsThemApart) {
  Offer(PrefabType::PT_MODEL, "Tank_Sprite", R"({"components": [{"$class": "RD_SpriteRender", "width": 32}],
    "children": [{"name": "Sprite"}, {"name": "SpriteRenderCamera", "components": [{"$class": "Camera"}]}]})");
  auto& rigs = root.Add<RD_SpriteRenderManager>();
  constexpr auto walk = AnimationName::WALK_1;
  const auto first = rigs.PlayAction(tank, walk, 0);
  EXPECT_EQ(rigs.PlayAction(tank, walk, 7), first);
  EXPECT_NE(rigs.PlayAction(tank, walk, 8), first);
  rigs.StopAction(tank, walk, 0);
  EXPECT_EQ(first->Width(), 32);
  rigs.StopAction(tank, walk, 0);
  app.Step(0);
  EXPECT_FALSE(first);

  rigs.PlayAction(tank, walk, 90);
  std::vector<float> heights;
  for (const auto& rig : engine::Scenes::FindAll<RD_SpriteRender>())
    heights.push_back(rig->GetTransform().Position().y);
  EXPECT_THAT(heights, testing::UnorderedElementsAre(-1000, -2000));
  EXPECT_FALSE(rigs.PlayAction(5, walk, 0));
}

TEST_F(FiguresTest, NarrowsAndFadesABeam) {
  SceneObject& beam = Make(R"({"components": [{"$class": "LineRenderer", "StartWidth": 4},
    {"$class": "Rts_Laser", "m_fStartTime": 0.5, "m_fDuration": 1, "m_kAnimCurve": [[0, 1], [2, 0]]}]})");
  const auto line = beam.Get<engine::LineRenderer>();
  beam.GetTransform().SetPosition({1, 2, 3});
  beam.Send("SetStartPos");
  beam.Send("Active");
  for (int frame = 0; frame < 3; ++frame) app.Step(0.25f);
  EXPECT_EQ(line->Points()[1], Vector3(1, 2, 3));
  EXPECT_FLOAT_EQ(line->StartWidth(), 1);
  EXPECT_EQ(line->GetGradient().At(0).a, 0);
  beam.SetActive(false);
  beam.SetActive(true);
  EXPECT_EQ(line->GetGradient().At(0).a, 1);
}

}  // namespace
