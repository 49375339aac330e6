#include <set>

#include "engine/animation/ClipPlayer.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "render/effects/EffectStage.h"
#include "render/effects/RD_GfxExtend.h"
#include "render/effects/RD_GfxLayer_DynamicPatch.h"
#include "ui/helpers/UI_Helper.h"

namespace {

using engine::MeshRenderer;
using engine::Ref;
using engine::Vector3;
using engine::Vector4;
using testing::ElementsAre;
using testing::IsEmpty;

const std::string glowing = R"({"$class": "MeshRenderer", "Materials": [{"$asset": "Glow"}]})";
const std::string rising = R"("m_bTranslateEnabled": true, "m_kTranslateAnimCurve_PosY": [[0, 0], [1, 10]])";

struct LayersTest : EffectStage {
  // Starts an effect of one layer at the time 0.
  void Start(const std::string& kind, const std::string& fields, const std::string& beside = glowing,
             const std::string& more = "") {
    Install({{"Effect", EffectOf(R"({"$class": "RD_Gfx)" + kind + "\", " + fields + "}, " + beside, more)}});
    gfx = Copy("Effect").Get<RD_Gfx>();
    gfx->Init();
    gfx->Active(0, 0);
    layer = gfx->AllGfxLayers().at(0);
  }
  engine::Transform& Node() { return layer->GetTransform(); }
  engine::Mesh& Mesh() { return *layer->Get<MeshRenderer>()->GetMesh(); }
  engine::Material& Material() { return *layer->Get<MeshRenderer>()->SharedMaterial(); }

  Ref<RD_Gfx> gfx;
  Ref<RD_GfxLayerBase> layer;
};

TEST_F(LayersTest, PlaysWithinItsWindow) {
  Start("LayerBase", R"("m_fStarTime": 0.5, "m_fEndTime": 1.5, )" + rising);
  EXPECT_EQ(gfx->GetLastTime(), 1);
  for (const auto& [now, speed, height] :
       {Vector3(0.3f, 1, 0), {1, 1, 5}, {2, 0, 5}, {2.5f, 0.5f, 7.5f}, {9, 1, 7.5f}}) {
    gfx->Play(now, speed);
    EXPECT_NEAR(Node().LocalPosition().y, height, 1e-4) << now;
  }
  gfx->Deactive();
  gfx->Play(1, 1);
  EXPECT_EQ(Node().LocalPosition(), Vector3());

  layer->m_bLoop = true;
  gfx->Active(0, 0);
  for (const auto& [now, phase] :
       {std::pair(1.0f, 0.5f), {1.6f, 0}, {2.6f, 0}, {2.7f, 0.2f}, {9, 0}, {9, 0.5f}}) {
    gfx->Play(now, 1);
    EXPECT_NEAR(layer->Phase(), phase, 1e-4) << now;
  }
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(LayersTest, EndsEvenWhenNobodySeesIt) {
  Start("Layer_Mesh", rising);
  gfx->Play(0.3f, 1);
  static_cast<engine::VisibilityListener&>(*layer).OnBecameInvisible();
  for (const auto& [now, height] : {std::pair(0.6f, 3.0f), {5, 9.99f}}) {
    gfx->Play(now, 1);
    EXPECT_NEAR(Node().LocalPosition().y, height, 1e-4) << now;
  }
}

TEST_F(LayersTest, StaysInertWithoutAWindow) {
  Start("LayerBase", R"("m_fStarTime": 2, "m_fEndTime": 2.00005, "m_bLoop": true, )" + rising, glowing,
        R"(, "transform": {"LocalPosition": [1, 2, 3]})");
  gfx->Play(5, 1);
  gfx->Deactive();
  EXPECT_EQ(Node().LocalPosition(), Vector3(1, 2, 3));
  EXPECT_THAT(log, ElementsAre("特效层时间配置错误Layer"));
}

TEST_F(LayersTest, TurnsAndScalesByThoseCurvesThatHaveTwoKeys) {
  Start("LayerBase", R"("m_bRotationEnabled": true, "m_kRotAnimCurve_RotX": [[0, 45]],
    "m_kRotAnimCurve_RotY": [[0, 0], [1, 180]], "m_bScaleEnabled": true, "m_bUniformScale": false,
    "m_kScaleAnimCurve_ScaleZ": [[0, 1], [1, 3]])");
  gfx->Play(0.5f, 1);
  EXPECT_THAT(Node().Forward(), IsNear({1, 0, 0}));
  EXPECT_THAT(Node().LocalScale(), IsNear({1, 1, 2}));

  auto& camera = engine::SceneObject::New("Camera").Add<engine::Camera>();
  camera.SetMain(true);
  camera.GetTransform().SetPosition({-5, 9, 0});
  Start("LayerBase", R"("m_bForceFaceCamera": true)");
  gfx->Play(0.5f, 1);
  EXPECT_THAT(Node().Forward(), IsNear({-1, 0, 0}));
}

TEST_F(LayersTest, LeavesLayersOutAtLowQuality) {
  UT_PerformanceSettings::Instance()->SetQualityConfig_MapLowQuality(true);
  Start("LayerBase", R"("m_bIncludedInLowQuality": false, )" + rising);
  gfx->Play(0.2f, 1);
  EXPECT_EQ(layer->Phase(), 0);
  UT_PerformanceSettings::Instance()->SetQualityConfig_MapLowQuality(false);
  gfx->Play(0.5f, 1);
  EXPECT_FLOAT_EQ(layer->Phase(), 0.5f);
  EXPECT_FALSE(layer->Owner()->ActiveSelf());
}

TEST_F(LayersTest, AnimatesTextures) {
  const std::string ends =
      R"("m_kStartTransform": {"$ref": "Layer"}, "m_kTargetTransform": {"$ref": "Layer"}, )";
  const auto sheet = [](const std::string& counts, const std::string& frame) {
    return R"("m_iTextureAnimType": "TAT_SHEET", "m_aiSheetCountConfig": )" + counts +
           R"(, "m_kSheetFramAnimCurve_FrameSpeed": [[0, )" + frame + "], [1, " + frame + "]]";
  };
  const std::string scrolling = R"("m_iTextureAnimType": 1, "m_kUVSpeedAnimCurve_SpeedX": [[0, 0], [1, 1]])";
  const struct {
    std::string kind, fields;
    Vector4 uv;
  } cases[] = {
      {"Layer_Mesh", sheet("[4, 2]", "5.5"), {0.25f, 0, 0.25f, 0.5f}},
      {"Layer_Mesh", sheet("[4, 2]", "8.5"), {0, 0.5f, 0.25f, 0.5f}},
      {"Layer_LinkMesh", ends + sheet("[4, 2]", "5.5"), {0.25f, 0.5f, 0.25f, 0.5f}},
      {"Layer_Mesh", sheet("[0, 0]", "3"), {0, 0, 1, 1}},
      {"Layer_Mesh", sheet("[]", "1e30"), {0, 0, 1, 1}},
      {"Layer_Mesh",
       R"("m_iTextureAnimType": 3, "m_aiSheetCountConfig": [2, 2], "m_iCustomSheetFrameIndex": 1)",
       {0.5f, 0.5f, 0.5f, 0.5f}},
      {"Layer_Mesh", scrolling, {0.5f, 0.5f, 1, 1}},
      {"Layer_Mesh",
       scrolling + R"(, "m_kUVSpeedAnimCurve_SpeedY": [[0, 2], [1, 2]], "m_bRepeateTexture": true,
        "m_iTextureRepeateX": 2, "m_iTextureRepeateY": 3)",
       {0.5f, 2, 2, 3}},
  };
  for (const auto& [kind, fields, uv] : cases) {
    Start(kind, fields);
    gfx->Play(0.5f, 1);
    EXPECT_EQ(Material().GetVector("_UVSpeed"), uv) << fields;
  }
  gfx->Deactive();
  EXPECT_EQ(Material().GetVector("_UVSpeed"), Vector4({0, 0, 2, 3}));
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(LayersTest, MakesItsMeshes) {
  Start("Layer_Mesh", R"("m_afProgramMeshParameter": [2, 4])");
  EXPECT_EQ(Mesh().GetBounds().extents, Vector3(1, 0, 2));
  Start("Layer_Mesh", R"("m_iMeshType": "MT_CYLINDER", "m_afProgramMeshParameter": [1, 2, 5, 2])");
  EXPECT_EQ(Mesh().Positions().size(), 8u);
  EXPECT_EQ(Mesh().Triangles().size(), 18u);
  EXPECT_THAT(Mesh().Positions()[6], IsNear({1, 5, 0}));

  Start("Layer_LinkMesh", R"("m_afProgramMeshParameter": [1], "m_kStartTransform": {"$ref": "A"},
    "m_kTargetTransform": {"$ref": "B"})",
        glowing, R"(}, {"name": "A"}, {"name": "B")");
  gfx->m_kLinkDummys = {gfx->GetTransform().Child("A"), gfx->GetTransform().Child("B")};
  gfx->SetLinkDummyTransformData({Vector3(1, 0, 1)});
  gfx->SetLinkDummyTransformData("B", {-2, 0, 5});
  gfx->Play(0.5f, 1);
  EXPECT_THAT(Mesh().GetBounds().Size(), IsNear({1, 0, 5}));
  EXPECT_THAT(Node().ToWorld({0, 0, 2.5f}), IsNear({-2, 0, 5}));
  engine::DestroyNow(gfx->m_kLinkDummys[0]->Owner());
  EXPECT_FALSE(layer->Play(0.6f));
  EXPECT_THAT(log, ElementsAre("Invalid TransformData."));
}

TEST_F(LayersTest, PlaysTheClipOfAModel) {
  const std::string fields = R"("m_kAnimSpeedCurve": [[0, 2], [1, 2]], "m_bUseDiffuseColorGradient": true,
    "m_kDiffuseColorGradient": [[0, [1, 0, 0]], [1, [1, 0, 0]]],
    "m_kModelAnimClip": {"tracks": [{"property": "LocalPosition.x", "curve": [[0, 0], [1, 1]]}]})";
  Start("Layer_Model", fields, glowing,
        R"(, "children": [{"name": "Model", "components": [{"$class": "ClipPlayer"}, )" + glowing + "]}]");
  gfx->Play(0.1f, 1);
  app.Step(0.1f);
  const Ref<engine::Transform> model = Node().Child("Model");
  EXPECT_NEAR(model->LocalPosition().x, 0.2f, 1e-4);
  EXPECT_EQ(model->Get<MeshRenderer>()->SharedMaterial()->GetColor("_DiffuseColor"),
            engine::Color({1, 0, 0, 1}));
  EXPECT_EQ(Material().GetColor("_DiffuseColor"), engine::Color::White()) << "the shared one stays";

  Start("Layer_Model", fields, glowing, R"(, "children": [{"name": "Model"}])");
  EXPECT_THAT(log, ElementsAre("特效层无法找到动画组件Layer"));
}

TEST_F(LayersTest, StartsParticlesOnceAndThinsOutTheirUpdates) {
  UT_PerformanceSettings::Instance()->m_kQualityRunTimeConfig[{}].m_fAnimPlayInterval = 0.1f;
  Start("Layer_Particle", rising, R"({"$class": "ParticleSystem", "PlaysOnActivation": false, "Rate": 100})");
  const auto system = layer->Get<engine::ParticleSystem>();
  for (const auto& [now, phase] : {std::pair(0.05f, 0.0f), {0.12f, 0.12f}, {0.15f, 0.12f}, {0.23f, 0.23f}}) {
    gfx->Play(now, 1);
    EXPECT_FLOAT_EQ(layer->Phase(), phase);
  }
  Run(0.1f, 2);
  EXPECT_GT(system->ParticleCount(), 0);
  for (const float fraction : {0.1f, 0.5f}) gfx->TryChangeParticleEmitRate(layer, fraction);
  EXPECT_EQ(system->rate, 50);

  auto& extension = gfx->Owner()->Add<RD_GfxExtend>();
  extension.kLayerParticle = layer->Get<RD_GfxLayer_Particle>();
  const auto texture = engine::MakeAsset<engine::Texture>(2, 2);
  extension.SetTexture(texture);
  EXPECT_EQ(system->SharedMaterial()->MainTexture(), texture.Get());

  gfx->Deactive();
  gfx->Active(0, 0);
  EXPECT_FALSE(system->IsPlaying());
  Start("Layer_Particle", rising);
  gfx->Play(0.5f, 1);
  gfx->Deactive();
  EXPECT_THAT(log, ElementsAre("找不到粒子系统"));
}

const std::string digits = R"("m_bShowDynamicPatch": true, "m_fPatchWidth": 1, "m_fPatchHeight": 2,
  "m_strTextureFile": "Digits", "m_iTexTileRowNumber": 4, "m_iTexTileColNumber": 4, )";

TEST_F(LayersTest, SpellsNumbers) {
  const std::string withSign = R"("m_nPatchs": 4, "m_bShowSpecialSymbol": true)";
  const struct {
    std::string fields;
    int64_t number;
    int base;
    std::vector<int> tiles;
  } cases[] = {
      {R"("m_nPatchs": 4)", 507, 10, {5, 0, 7}},
      {R"("m_nPatchs": 4)", 123456, 10, {3, 4, 5, 6}},
      {R"("m_nPatchs": 12)", 5'000'000'000, 10, {5, 0, 0, 0, 0, 0, 0, 0, 0, 0}},
      {R"("m_nPatchs": 4)", 5, 0, {1, 0, 1}},
      {R"("m_nPatchs": 4)", -42, 10, {}},
      {withSign, -42, 10, {15, 4, 2}},
      {withSign, 0, 10, {14}},
      {withSign, INT64_MIN, 10, {15, 5, 8, 0, 7}},
      {R"("m_nPatchs": 4, "m_bShowText": true, "m_iTextTexTileRowNumber": 4, "m_iTextTexTileColNumber": 4,
          "m_iSpecialTextIdx0": 9)",
       (int64_t{1} << 60) + 3,
       10,
       {9, 3}},
  };
  for (const auto& [fields, number, base, expected] : cases) {
    Start("Layer_DynamicPatch", digits + fields);
    gfx->Deactive();  // so this is a second use
    gfx->Init();
    layer->Get<RD_GfxLayer_DynamicPatch>()->SetExtParam(number, base, 0);
    gfx->Active(0, 0);
    std::vector<int> tiles;
    for (int part = 0; part < Mesh().SubMeshCount(); ++part)
      for (size_t i = 0; i < Mesh().Triangles(part).size(); i += 6) {
        const engine::Vector2 topLeft = Mesh().TexturePoints()[Mesh().Triangles(part)[i]];
        tiles.push_back(static_cast<int>(topLeft.y * 16 + topLeft.x * 4));
      }
    EXPECT_EQ(tiles, expected) << number;
    EXPECT_EQ(std::ssize(layer->Get<MeshRenderer>()->SharedMaterials()), Mesh().SubMeshCount());
  }
}

TEST_F(LayersTest, DrawsAColouredPatchAndACentredNumber) {
  engine::Screen screen(engine::Screen::Kind::OffScreen, 40, 40);
  if (!screen.Target()) GTEST_SKIP() << "OpenGL is missing here";
  auto& camera = engine::SceneObject::New("Camera").Add<engine::Camera>();
  camera.SetOrthographic(true);
  camera.SetOrthographicSize(2);
  camera.SetClear(engine::Camera::Clear::Color);
  camera.SetClearColor(engine::Color::Black());
  camera.GetTransform().SetPosition({0, 0, -10});
  const auto redAlongTheMiddle = [&] {
    gfx->Play(0.5f, 1);
    app.Step(0.1f);
    const engine::Picture frame = screen.LastFrame();
    std::string row;
    for (int x = 2; x < 40; x += 5) {
      const uint8_t* pixel = &frame.pixels[(20 * 40 + x) * 4];
      row += pixel[0] == 255 && pixel[1] == 0 ? '#' : '.';
    }
    engine::DestroyNow(gfx->Owner());
    return row;
  };
  const std::string red =
      R"("m_bUseDiffuseColorGradient": true, "m_kDiffuseColorGradient": [[0, [1, 0, 0]]], )";
  Start("Layer_Mesh", red + R"("m_afProgramMeshParameter": [1, 1])", glowing,
        R"(, "transform": {"LocalAngles": [90, 0, 0]})");
  EXPECT_EQ(redAlongTheMiddle(), "...##...");
  Start("Layer_DynamicPatch", red + digits + R"("m_nPatchs": 6, "m_iExtParam": 507)");
  EXPECT_EQ(redAlongTheMiddle(), ".######.");
}

TEST_F(LayersTest, KeepsNoMeshOrMaterialOfFormerUses) {
  Install({{"Patch", EffectOf(R"({"$class": "RD_GfxLayer_Mesh"}, )" + glowing)},
           {"Link", EffectOf(R"({"$class": "RD_GfxLayer_LinkMesh"}, )" + glowing)},
           {"Number", EffectOf(R"({"$class": "RD_GfxLayer_DynamicPatch", )" + digits +
                               R"("m_nPatchs": 3}, )" + glowing)}});
  for (const char* name : {"Patch", "Link", "Number"}) {
    std::vector<Ref<engine::Object>> seen;
    for (int use = 0; use < 1000; ++use) {
      const Ref<RD_Gfx> effect = UI_Helper::AllocGFX(name, nullptr, 0, true);
      const auto renderer = effect->Owner()->GetBelow<MeshRenderer>();
      seen.insert(seen.end(), {renderer->GetMesh(), renderer->SharedMaterial()});
      UI_Helper::DeallocGFX(effect);
    }
    std::set<engine::Object*> alive(seen.begin(), seen.end());
    alive.erase(nullptr);
    EXPECT_EQ(alive.size(), 2u) << name;
  }
}

}  // namespace
