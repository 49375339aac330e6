#include <numbers>
#include <set>

#include "engine/core/Log.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/DrawingFixture.h"
#include "engine/graphics/FrameMeshes.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Lighting.h"
#include "engine/graphics/MeshCombiner.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/graphics/SpriteRenderer.h"

namespace engine {
namespace {

TEST_F(DrawingTest, AClearedTargetReadsBackExactly) {
  for (const auto format : {RenderTexture::Format::Rgba8, RenderTexture::Format::Hdr}) {
    const Held<RenderTexture> target = MakeAsset<RenderTexture>(3, 2, format);
    RenderTexture* former = RenderTexture::Active();
    RenderTexture::SetActive(target);
    RenderTexture::Clear(red);
    const Picture picture = RenderTexture::Read();
    RenderTexture::SetActive(former);
    ASSERT_EQ(picture.pixels.size(), 3 * 2 * 4u);
    for (int i = 0; i < 6; ++i) EXPECT_THAT(At(picture, i % 3, i / 3), isRed);
  }
}

TEST_F(DrawingTest, NearerThingsHideFartherOnes) {
  Show({0, 0, 5}, red);
  Show({0.5f, 0, 0}, green);
  const Picture frame = Frame();
  EXPECT_THAT(At(frame, 17, 20), isRed);
  EXPECT_THAT(At(frame, 22, 20), isGreen);
  EXPECT_THAT(At(frame, 5, 20), isBlack);
}

TEST_F(DrawingTest, ShowsOnlyFrontsLayersOfTheCameraAndWhatIsActive) {
  MeshRenderer& square = Show({}, red);
  const auto shown = [&] { return At(Frame(), 20, 20); };
  EXPECT_THAT(shown(), isRed);

  square.GetTransform().SetAngles({0, 180, 0});
  EXPECT_THAT(shown(), isBlack) << "its back";
  square.GetTransform().SetLocalScale({-1, 1, -1});
  EXPECT_THAT(shown(), isRed) << "turned and mirrored twice";
  square.GetTransform().SetLocalScale({1, 1, -1});
  EXPECT_THAT(shown(), isRed) << "mirrored, it shows the same side";

  square.Owner()->SetLayer(3);
  camera.SetLayers(~(1u << 3));
  EXPECT_THAT(shown(), isBlack);
  camera.SetLayers(1u << 3);
  EXPECT_THAT(shown(), isRed);
  square.Owner()->SetActive(false);
  EXPECT_THAT(shown(), isBlack);
}

TEST_F(DrawingTest, CamerasDrawInOrderEachInItsPart) {
  Show({}, red);
  Camera& second = SceneObject::New("Second").Add<Camera>();
  second.SetOrder(1);
  second.SetViewport({0.5f, 0, 0.5f, 1});
  second.SetClear(Camera::Clear::Color);
  second.SetClearColor(blue);
  second.SetLayers(0);
  Picture frame = Frame();
  EXPECT_THAT(At(frame, 18, 20), isRed);
  EXPECT_THAT(At(frame, 21, 20), isBlue);

  second.SetOrder(-1);
  frame = Frame();
  EXPECT_THAT(At(frame, 21, 20), isRed);

  second.SetTarget(MakeAsset<RenderTexture>(8, 8));
  EXPECT_THAT(At(Frame(), 21, 20), isRed);
  EXPECT_THAT(At(second.Target()->Pixels(), 6, 6), isBlue);
  EXPECT_THAT(At(second.Target()->Pixels(), 1, 6), isBlack);
}

TEST_F(DrawingTest, TheSkyIsAGradientUnlessThereIsNone) {
  camera.SetClear(Camera::Clear::Sky);
  camera.SetOrthographic(false);
  const Picture frame = Frame();
  EXPECT_LT(At(frame, 20, 39)[0], At(frame, 20, 22)[0]) << "deeper blue above than at the horizon";
  EXPECT_GT(At(frame, 20, 39)[2], 180);
  const Held<Material> sky = std::exchange(Atmosphere::Current().sky, nullptr);
  EXPECT_THAT(At(Frame(), 20, 39), isBlack);
  Atmosphere::Current().sky = sky;
}

// Paints the whole target in one colour.
struct Cover : Layered {
  Cover(int order, const Color& color, bool overScreen) : order(order), color(color), overScreen(overScreen) {
    JoinDrawing();
  }
  int SortingOrder() const override { return order; }
  void Paint(Painter& painter, const Camera* camera) override {
    if (overScreen == bool(camera)) return;
    const uint32_t paint = PaintColor(color);
    const PaintVertex corners[] = {{{-1, -1}, {}, paint}, {{-1, 3}, {}, paint}, {{3, -1}, {}, paint}};
    const uint32_t indices[] = {0, 1, 2};
    painter.Draw(Matrix4(), corners, indices, nullptr, nullptr, clip ? &*clip : nullptr);
  }
  int order;
  Color color;
  bool overScreen;
  std::optional<Rect> clip;
};

TEST_F(DrawingTest, TransparentThingsFollowTheirSortingOrder) {
  Show({0, 0, -5}, red, "Unlit Transparent").SetSortingOrder(1);
  Show({0, 0, 0}, green, "Unlit Transparent").SetSortingOrder(2);
  EXPECT_THAT(At(Frame(), 20, 20), isGreen) << "though the red one is nearer";

  Cover between(1, blue, false);
  Picture frame = Frame();
  EXPECT_THAT(At(frame, 20, 20), isGreen);
  EXPECT_THAT(At(frame, 5, 5), isBlue);
  between.order = 3;
  EXPECT_THAT(At(Frame(), 20, 20), isBlue);

  Cover over(-7, red, true);
  over.clip = Rect{10, 20, 15, 5};
  frame = Frame();
  EXPECT_THAT(At(frame, 10, 20), isRed) << "over all cameras, whatever its order";
  EXPECT_THAT(At(frame, 24, 24), isRed);
  EXPECT_THAT(At(frame, 25, 24), isBlue);
  EXPECT_THAT(At(frame, 24, 19), isBlue);
}

TEST_F(DrawingTest, ColorsBlendByOpacity) {
  Show({0, 0, 1}, red);
  Show({}, {0, 0, 1, 0.5f}, "Unlit Transparent");
  EXPECT_THAT(At(Frame(), 20, 20), ElementsAre(testing::AllOf(testing::Ge(127), testing::Le(128)), 0,
                                               testing::AllOf(testing::Ge(127), testing::Le(128))));
}

TEST_F(DrawingTest, TexturesRepeatOrStopAtTheirEdge) {
  const Held<Texture> texture = MakeAsset<Texture>(Picture{2, 1, {255, 0, 0, 255, 0, 255, 0, 255}});
  texture->SetSmooth(false);
  texture->SetWrap(Texture::Wrap::Repeat);
  MeshRenderer& square = Show({}, Color::White());
  square.GetTransform().SetLocalScale({4, 4, 1});
  square.SharedMaterial()->SetMainTexture(texture);
  square.SharedMaterial()->SetTextureArea({2, 1});
  Picture frame = Frame();
  EXPECT_THAT(At(frame, 5, 20), isRed);
  EXPECT_THAT(At(frame, 15, 20), isGreen);
  EXPECT_THAT(At(frame, 25, 20), isRed);

  texture->SetWrap(Texture::Wrap::Clamp);
  EXPECT_THAT(At(Frame(), 25, 20), isGreen);
  texture->SetPixels({1, 1, {0, 0, 255, 255}}, 1, 0);
  EXPECT_THAT(At(Frame(), 25, 20), isBlue);
}

TEST_F(DrawingTest, TheSunCastsShadows) {
  camera.GetTransform().SetPosition({0, 10, 0});
  camera.GetTransform().SetAngles({90, 0, 0});
  MeshRenderer& ground = Show({}, Color::White(), "Lit");
  ground.GetTransform().SetAngles({90, 0, 0});
  ground.GetTransform().SetLocalScale({4, 4, 1});
  Light& sun = SceneObject::New("Sun").Add<Light>();
  sun.GetTransform().SetAngles({45, 90, 0});  // towards +x
  sun.SetIntensity(0.5f);
  MeshRenderer& roof = Show({-1, 1, 0}, red, "Lit");
  roof.GetTransform().SetAngles({90, 0, 0});

  const Picture plain = Frame();
  EXPECT_THAT(At(plain, 10, 20), ElementsAre(testing::Gt(100), 0, 0)) << "the roof";
  EXPECT_EQ(At(plain, 20, 20), At(plain, 35, 5));
  for (const auto kind : {Light::Shadows::Hard, Light::Shadows::Soft}) {
    sun.SetShadows(kind);
    const Picture frame = Frame();
    EXPECT_LT(At(frame, 20, 20)[1] + 50, At(frame, 35, 5)[1]) << "one unit beside the roof";
    EXPECT_EQ(At(frame, 35, 5), At(plain, 35, 5));
    EXPECT_EQ(At(frame, 10, 20), At(plain, 10, 20)) << "the roof doesn't shade itself";
  }
  const Held<RenderTexture> fresh = MakeAsset<RenderTexture>(40, 40);
  camera.SetTarget(fresh);
  camera.Render();
  EXPECT_LT(At(fresh->Pixels(), 20, 20)[1] + 50, At(plain, 35, 5)[1])
      << "in the first picture of a new target";
  camera.SetTarget(nullptr);
  roof.SetCastsShadows(false);
  EXPECT_EQ(At(Frame(), 20, 20), At(plain, 20, 20));
}

TEST_F(DrawingTest, ACameraHeedsTheLightsOfItsLayers) {
  Atmosphere& air = Atmosphere::Current();
  const Atmosphere former = air;
  air.SetAmbient(black);
  Show({}, Color::White(), "Lit");
  Light& sun = SceneObject::New("Sun").Add<Light>();
  sun.SetColor(green);
  Light& spotlight = SceneObject::New("Spotlight").Add<Light>();
  spotlight.SetColor(red);
  spotlight.SetIntensity(2);
  EXPECT_EQ(At(Frame(), 20, 20)[1], 0) << "the brighter one counts";
  spotlight.SetLayers(1 << 11);
  camera.SetLayers(~(1u << 11));
  EXPECT_GT(At(Frame(), 20, 20)[1], 100);
  camera.SetLayers(~0u);
  air = former;
}

TEST_F(DrawingTest, ABrighterLightForOneLayerDoesNotReplaceTheSun) {
  const Light& sun = SceneObject::New("Sun").Add<Light>();
  Light& modelLight = SceneObject::New("ModelLight").Add<Light>();
  modelLight.SetLayers(1 << 11);
  modelLight.SetIntensity(2 * sun.Intensity());
  EXPECT_EQ(Lighting::SunOf(camera), &sun);
  camera.SetLayers(1 << 11);
  EXPECT_EQ(Lighting::SunOf(camera), &modelLight);
}

TEST_F(DrawingTest, PointLightsAndFogReachWhatIsNearOrFar) {
  Atmosphere& air = Atmosphere::Current();
  const Atmosphere former = air;
  air.SetAmbient(black);
  MeshRenderer& square = Show({}, Color::White(), "Lit");
  EXPECT_THAT(At(Frame(), 20, 20), isBlack);
  Light& lamp = SceneObject::New("Lamp").Add<Light>();
  lamp.SetType(Light::Type::Point);
  lamp.SetColor(green);
  lamp.GetTransform().SetPosition({0, 0, -2});
  EXPECT_GT(At(Frame(), 20, 20)[1], 100);
  lamp.SetRange(1);
  EXPECT_THAT(At(Frame(), 20, 20), isBlack);

  air.hasFog = true;
  air.fogColor = blue;
  air.fogStart = 15;
  air.fogEnd = 25;
  EXPECT_THAT(At(Frame(), 20, 20), isBlack);
  square.GetTransform().SetPosition({0, 0, 20});
  EXPECT_THAT(At(Frame(), 20, 20), isBlue);
  air = former;
}

TEST_F(DrawingTest, SpritesAreFlippedSlicedAndTiled) {
  // Red, green and blue columns of one pixel each.
  const Held<Texture> texture =
      MakeAsset<Texture>(Picture{3, 1, {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255}});
  texture->SetSmooth(false);
  SpriteRenderer& sprite = SceneObject::New("Sprite").Add<SpriteRenderer>();
  sprite.SetSprite(
      MakeAsset<Sprite>(texture, Rect{0, 0, 3, 1}, Vector2{0.5f, 0.5f}, Vector4{1, 0, 1, 0}, 1.0f));
  // The colours of its row, ten pixels apart.
  const auto row = [&] {
    const Picture frame = Frame();
    std::string colors;
    for (int x = 2; x < 40; x += 5) {
      const std::vector<int> color = At(frame, x, 20);
      colors += color[0] ? 'r' : color[1] ? 'g' : color[2] ? 'b' : '-';
    }
    return colors;
  };
  EXPECT_EQ(row(), "-rrggbb-");
  sprite.SetFlipX(true);
  EXPECT_EQ(row(), "-bbggrr-");
  sprite.SetFlipX(false);
  sprite.SetMode(SpriteRenderer::Mode::Sliced);
  sprite.SetSize({4, 1});
  EXPECT_EQ(row(), "rrggggbb");

  sprite.SetMode(SpriteRenderer::Mode::Tiled);
  sprite.SetSprite(MakeAsset<Sprite>(texture, Rect{0, 0, 2, 1}, Vector2{0.5f, 0.5f}, Vector4(), 1.0f));
  EXPECT_EQ(row(), "rrggrrgg");
}

TEST_F(DrawingTest, AnotherScreenShowsTheSameThings) {
  const Held<Texture> texture = MakeAsset<Texture>(Picture{1, 1, {0, 255, 0, 255}});
  Show({}, Color::White()).SharedMaterial()->SetMainTexture(texture);
  EXPECT_THAT(At(Frame(), 20, 20), isGreen);
  {
    Screen second(Screen::Kind::OffScreen, 40, 40);
    app.Step(0.1f);
    EXPECT_THAT(At(second.LastFrame(), 20, 20), isGreen);
  }
  texture->SetPixels({1, 1, {0, 0, 255, 255}});
  EXPECT_THAT(At(Frame(), 20, 20), isBlue) << "the first one goes on";
}

TEST_F(DrawingTest, TheShadowMapIsKeptUntilSomethingChanges) {
  Show({0, 0, 1}, Color::White(), "Lit").GetTransform().SetLocalScale({9, 9, 1});
  MeshRenderer& roof = Show({}, red, "Lit");
  Light& sun = SceneObject::New("Sun").Add<Light>();
  sun.SetShadows(Light::Shadows::Soft);
  sun.SetShadowResolution(64);
  const auto isRedrawn = [&] {
    const int before = camera.GetShadowMap().Redraws();
    Frame();
    return camera.GetShadowMap().Redraws() > before;
  };
  EXPECT_TRUE(isRedrawn());
  roof.SharedMaterial()->SetMainColor(green);
  camera.GetTransform().SetPosition({0.05f, 0, -10});
  EXPECT_FALSE(isRedrawn());

  const std::pair<const char*, std::function<void()>> changes[] = {
      {"a caster moves", [&] { roof.GetTransform().SetPosition({1, 0, 0}); }},
      {"its mesh changes", [&] { roof.GetMesh()->SetTriangles({0, 1, 2}); }},
      {"it goes", [&] { roof.SetEnabled(false); }},
      {"the sun turns", [&] { sun.GetTransform().SetAngles({5, 0, 0}); }},
      {"the camera moves far", [&] { camera.GetTransform().SetPosition({2, 0, -10}); }},
  };
  for (const auto& [what, change] : changes) {
    change();
    EXPECT_TRUE(isRedrawn()) << what;
    EXPECT_FALSE(isRedrawn()) << what;
  }
}

TEST_F(DrawingTest, FrameMeshesShowForOneFrameToTheirCamera) {
  MeshLook look{Square(), MakeAsset<Material>("Unlit")};
  look.material->SetMainColor(red);
  const auto at = [](float x) { return Matrix4::Pose({x, 0, 0}, {}, Vector3::One()); };
  const Owned<Object> owner = Make<Object>();
  app.At(App::Phase::Entities).Add({owner.get(), [&] {
                                      FrameMeshes::Draw(look, std::array{at(-1), at(1)});
                                    }});
  for (const bool instancing : {true, false}) {
    look.material->SetUsesInstancing(instancing);
    const Picture frame = Frame();
    EXPECT_THAT(At(frame, 10, 20), isRed);
    EXPECT_THAT(At(frame, 20, 20), isBlack);
    EXPECT_THAT(At(frame, 30, 20), isRed);
  }
  Camera& other = SceneObject::New("Other").Add<Camera>();
  other.SetEnabled(false);
  look.camera = &other;
  EXPECT_THAT(At(Frame(), 10, 20), isBlack);
  look.camera = &camera;
  EXPECT_THAT(At(Frame(), 10, 20), isRed);
  owner->Retire();
  EXPECT_THAT(At(Frame(), 10, 20), isBlack);
}

TEST_F(DrawingTest, WhatIsSmallOnTheScreenShowsItsCoarseMesh) {
  MeshRenderer& square = Show({}, Color::White());
  const Held<Mesh> coarse = Square();
  coarse->SetColors({4, green});
  square.GetMesh()->SetCoarse(coarse);
  square.GetTransform().SetLocalScale({2.3f, 2.3f, 1});
  EXPECT_THAT(At(Frame(), 20, 20), isGreen);
  square.GetTransform().SetLocalScale({2.5f, 2.5f, 1});
  EXPECT_THAT(At(Frame(), 20, 20), ElementsAre(255, 255, 255));
  camera.SetOrthographic(false);
  EXPECT_THAT(At(Frame(), 20, 20), isGreen);
}

TEST_F(DrawingTest, QueuesComeBeforeDistanceAndTiesKeepTheirOrder) {
  MeshRenderer& first = Show({}, red, "Unlit Transparent");
  Show({}, green, "Unlit Transparent");
  first.SetEnabled(false);
  first.SetEnabled(true);
  EXPECT_THAT(At(Frame(), 20, 20), isGreen) << "it was made later";
  first.GetTransform().SetPosition({0, 0, 5});
  first.SharedMaterial()->SetQueue(Shader::transparentQueue + 1);
  EXPECT_THAT(At(Frame(), 20, 20), isRed);

  Show({0, 0, -1}, blue);
  EXPECT_THAT(At(Frame(), 20, 20), isBlue);
  first.SharedMaterial()->SetShader(Shader::Find("Quorvane/S_UE"));
  EXPECT_THAT(At(Frame(), 20, 20), isRed) << "numbers are never hidden";
}

TEST_F(DrawingTest, ShaderPropertiesChangeTheColorWithAndWithoutATexture) {
  const struct {
    const char* shader;
    std::vector<std::pair<const char*, Vector4>> values;
    std::vector<int> expected;
  } cases[] = {
      {"Unlit", {}, {255, 0, 0}},
      {"Unlit", {{"_AdditiveColor", {0, 0, 1}}}, {255, 0, 255}},
      {"Unlit", {{"_SelfIlluminateColor", {0, 1, 0}}, {"_SelfIlluminateIntensity", {0.2f}}}, {255, 51, 0}},
      {"Unlit", {{"_Saturate", {0}}}, {77, 77, 77}},
      {"Unlit", {{"_SwapColor", {1}}}, {0, 89, 255}},
      {"Unlit", {{"_ISBLUE_ON", {1}}}, {0, 89, 255}},
      {"Particle Add", {{"_DiffuseColor", {0.4f, 1, 1, 0.5f}}}, {51, 0, 0}},
  };
  MeshRenderer& square = Show({}, red);
  for (const auto& [shader, values, expected] : cases)
    for (const bool isTextured : {false, true}) {
      const Held<Material> material = MakeAsset<Material>(shader);
      if (isTextured)
        material->SetMainTexture(MakeAsset<Texture>(Picture{1, 1, {255, 0, 0, 255}}));
      else
        material->SetMainColor(red);
      for (const auto& [name, value] : values) material->SetVector(name, value);
      square.SetSharedMaterial(material);
      const std::vector<int> shown = At(Frame(), 20, 20);
      for (int i = 0; i < 3; ++i)
        EXPECT_NEAR(shown[i], expected[i], 1) << (values.empty() ? "" : values[0].first) << isTextured;
    }
}

TEST_F(DrawingTest, AMaterialComesBeforeTheGlobalValues) {
  Material& material = *Show({}, Color::White(), "Particle Blend").SharedMaterial();
  const Held<Texture> sheet = MakeAsset<Texture>(Picture{2, 1, {255, 0, 0, 255, 0, 255, 0, 255}});
  sheet->SetSmooth(false);
  Shader::SetGlobalTexture("_MainTex", sheet);
  material.SetVector("_UVSpeed", {0.5f, 0, 0.5f, 1});
  EXPECT_THAT(At(Frame(), 16, 20), isGreen) << "the sheet's second frame";
  material.SetMainTexture(Texture::White());
  EXPECT_THAT(At(Frame(), 16, 20), ElementsAre(255, 255, 255));

  material.SetMainColor(black);
  material.SetShader(Shader::Find("Mobile/Diffuse-hsl"));
  const int dim = At(Frame(), 20, 20)[0];
  Shader::SetGlobalNumber("g_fProcessTime", 0.3f);
  EXPECT_GT(At(Frame(), 20, 20)[0], dim + 20) << "the highlight pulses";
  Shader::SetGlobalNumber("g_fProcessTime", 0);
}

TEST_F(DrawingTest, FoliageSwaysAboveItsFoot) {
  MeshRenderer& tree = Show({}, {0.3f, 0.3f, 0.3f}, "Foliage");
  tree.GetTransform().SetLocalScale({1, 3.8f, 1});
  const float quarter = std::numbers::pi_v<float> / 2;
  for (const float phase : {quarter, -quarter}) {
    tree.SharedMaterial()->SetNumber("_WindEdgeMulti", phase);
    const Picture frame = Frame();
    EXPECT_EQ(At(frame, 25, 38)[0] > 0, phase > 0) << "beside the crown";
    EXPECT_EQ(At(frame, 14, 38)[0] > 0, phase < 0) << "on its other side";
    EXPECT_GT(At(frame, 24, 20)[0], 0);
    EXPECT_EQ(At(frame, 25, 20)[0], 0);
  }
  const int calm = At(Frame(), 20, 20)[0];
  tree.SharedMaterial()->SetNumber("_ColorShake", 1);
  EXPECT_NEAR(At(Frame(), 20, 20)[0], 2 * calm, 2);
}

TEST_F(DrawingTest, EveryShaderWarmsUpWithoutAnErrorOrATrace) {
  Show({}, red);
  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [](const auto& entry) { FAIL() << entry.text; });
  Frame();
  for (const ShaderSource& source : ShaderSources()) Shader::Find(source.name)->WarmUp();
  EXPECT_THAT(At(screen.LastFrame(), 1, 1), isBlack);
  EXPECT_THAT(At(Frame(), 20, 20), isRed);
}

TEST_F(DrawingTest, ScreenEffectsWorkOnTheirCamerasPictureOnly) {
  screen.SetQuality(0);  // smooths no edges by itself
  MeshRenderer& square = Show({}, Color::White());
  ScreenEffects& effects = camera.Owner()->Add<ScreenEffects>();
  Cover widget(0, red, true);
  widget.clip = Rect{0, 0, 2, 2};

  effects.SetColorFilter(green);
  EXPECT_THAT(At(Frame(), 20, 20), ElementsAre(255, 255, 255));
  effects.SetUsesColorFilter(true);
  EXPECT_THAT(At(Frame(), 20, 20), isGreen);
  EXPECT_THAT(At(Frame(), 1, 1), isRed);

  effects.SetBloomIntensity(1);
  EXPECT_GT(At(Frame(), 28, 20)[1], 10) << "beside the square";
  square.SharedMaterial()->SetMainColor({0.6f, 0.6f, 0.6f});
  EXPECT_THAT(At(Frame(), 28, 20), isBlack) << "below the threshold";

  square.GetTransform().SetAngles({0, 0, 20});
  const auto shades = [&] {
    const Picture frame = Frame();
    std::set<int> found;
    for (int x = 10; x < 30; ++x) found.insert(At(frame, x, 24)[1]);
    return found.size();
  };
  effects.SetSmoothsEdges(true);
  EXPECT_GT(shades(), 2u);
  DestroyNow(&effects);
  EXPECT_EQ(shades(), 2u);
}

TEST_F(DrawingTest, CombinedMeshesLookTheSameAndFollowTheirSources) {
  MeshRenderer &left = Show({-1, 0, 0}, red, "Lit"), &right = Show({1, 0, 0}, green, "Lit");
  MeshRenderer& top = Show({0, 1, 0}, red);
  top.SetSharedMaterial(left.SharedMaterial());
  left.GetTransform().SetAngles({30, 0, 0});
  right.GetTransform().SetLocalScale({-1, 2, 1});
  const Picture apart = Frame();

  MeshCombiner& combiner = SceneObject::New("Combined").Add<MeshCombiner>();
  combiner.GetTransform().SetPosition({4, 0, 0});
  for (MeshRenderer* source : {&left, &right, &top}) combiner.Add(*source);
  combiner.Apply();
  EXPECT_FALSE(left.Enabled());
  EXPECT_EQ(combiner.Get<MeshRenderer>()->GetMesh()->SubMeshCount(), 2);
  EXPECT_EQ(Frame().pixels, apart.pixels);

  top.GetTransform().SetPosition({0, -1, 0});
  EXPECT_EQ(At(Frame(), 20, 10), At(apart, 20, 30));
  DestroyNow(top.Owner());
  EXPECT_THAT(At(Frame(), 20, 10), isBlack);
  combiner.Remove(right);
  EXPECT_TRUE(right.Enabled());
  right.SetEnabled(false);
  EXPECT_THAT(At(Frame(), 30, 20), isBlack);
  DestroyNow(combiner.Owner());
  EXPECT_EQ(At(Frame(), 10, 20), At(apart, 10, 20));
}

TEST(Drawing, RenderersTellWhenTheyAreSeenEvenWithoutOpenGl) {
  struct Listener : Component, VisibilityListener {
    void OnBecameVisible() override { told += '+'; }
    void OnBecameInvisible() override { told += '-'; }
    std::string told;
  };
  App app;
  Screen screen(Screen::Kind::None, 20, 20);
  Camera &first = SceneObject::New("First").Add<Camera>(), &second = SceneObject::New("Second").Add<Camera>();
  second.CopyFrom(first);
  SceneObject& object = SceneObject::New("Sprite");
  const SpriteRenderer& renderer = object.Add<SpriteRenderer>();
  Listener& listener = object.Add<Listener>();
  const auto told = [&] {
    app.Step(0.1f);
    app.Step(0.1f);
    return std::exchange(listener.told, "");
  };
  object.GetTransform().SetPosition({0, 0, -5});
  EXPECT_EQ(told(), "");
  object.GetTransform().SetPosition({0, 0, 5});
  EXPECT_EQ(told(), "+");
  first.SetLayers(0);
  EXPECT_EQ(told(), "") << "the second camera still sees it";
  EXPECT_TRUE(renderer.IsVisible());
  object.SetActive(false);
  EXPECT_EQ(told(), "-");
}

TEST(Drawing, WithoutAScreenEverythingWorksAndNothingIsShown) {
  App app;
  Screen screen(Screen::Kind::None, 30, 20);
  Camera& camera = SceneObject::New("Camera").Add<Camera>();
  camera.SetTarget(MakeAsset<RenderTexture>(4, 4));
  camera.Render();
  SceneObject::New("Sprite").Add<SpriteRenderer>();
  MeshRenderer& square = SceneObject::New("Square").Add<MeshRenderer>();
  square.SetMesh(Square());
  square.SetSharedMaterial(MakeAsset<Material>("Lit"));
  Shader::Find("Lit")->WarmUp();
  app.Step(0.1f);
  EXPECT_EQ(screen.LastFrame().width, 30);
  EXPECT_EQ(screen.LastFrame().pixels.size(), 30 * 20 * 4u);
  EXPECT_EQ(camera.Target()->Pixels().pixels.size(), 4 * 4 * 4u);
}

}  // namespace
}  // namespace engine
