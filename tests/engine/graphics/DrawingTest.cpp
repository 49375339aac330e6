#include <gmock/gmock.h>

#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

using testing::ElementsAre;

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, black{0, 0, 0, 1};

// Red, green and blue of a pixel.
std::vector<int> At(const Picture& picture, int x, int y) {
  const uint8_t* pixel = &picture.pixels.at((size_t(y) * picture.width + x) * 4);
  return {pixel[0], pixel[1], pixel[2]};
}

const auto isRed = ElementsAre(255, 0, 0), isGreen = ElementsAre(0, 255, 0), isBlue = ElementsAre(0, 0, 255);
const auto isBlack = ElementsAre(0, 0, 0);

// One unit wide, facing a camera that looks along +z.
Held<Mesh> Square() {
  Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions({{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}});
  mesh->SetTexturePoints({{0, 0}, {0, 1}, {1, 1}, {1, 0}});
  mesh->SetTriangles({0, 1, 2, 0, 2, 3});
  mesh->RecomputeNormals();
  return mesh;
}

// A flat camera on a black screen of 40 by 40 pixels: a unit is 10 of them, the origin lies in the middle.
struct DrawingTest : testing::Test {
  App app;
  Screen screen{Screen::Kind::OffScreen, 40, 40};
  Camera& camera = SceneObject::New("Camera").Add<Camera>();

  DrawingTest() {
    camera.SetOrthographic(true);
    camera.SetOrthographicSize(2);
    camera.SetClear(Camera::Clear::Color);
    camera.SetClearColor(black);
    camera.GetTransform().SetPosition({0, 0, -10});
  }
  void SetUp() override {
    if (!screen.Target()) GTEST_SKIP() << "OpenGL is missing here";
  }

  Picture Frame() {
    app.Step(0.1f);
    return screen.LastFrame();
  }
  MeshRenderer& Show(const Vector3& position, const Color& color, const char* shader = "Unlit") {
    MeshRenderer& renderer = SceneObject::New("Square").Add<MeshRenderer>();
    renderer.SetMesh(Square());
    renderer.SetSharedMaterial(MakeAsset<Material>(shader));
    renderer.SharedMaterial()->SetMainColor(color);
    renderer.GetTransform().SetPosition(position);
    return renderer;
  }
};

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
