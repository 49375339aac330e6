#pragma once

#include <gmock/gmock.h>

#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"

namespace engine {

using testing::ElementsAre;

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, black{0, 0, 0, 1};

// Red, green and blue of a pixel.
inline std::vector<int> At(const Picture& picture, int x, int y) {
  const uint8_t* pixel = &picture.pixels.at((size_t(y) * picture.width + x) * 4);
  return {pixel[0], pixel[1], pixel[2]};
}

const auto isRed = ElementsAre(255, 0, 0), isGreen = ElementsAre(0, 255, 0), isBlue = ElementsAre(0, 0, 255);
const auto isBlack = ElementsAre(0, 0, 0);

// One unit wide, facing a camera that looks along +z.
inline Held<Mesh> Square() {
  Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions({{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}});
  mesh->SetTexturePoints({{0, 0}, {0, 1}, {1, 1}, {1, 0}});
  mesh->SetTriangles({0, 1, 2, 0, 2, 3});
  mesh->RecomputeNormals();
  return mesh;
}

// An orthographic camera on a black screen of 40 by 40 pixels: a unit is 10 of them, the origin lies in the
// middle.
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

}  // namespace engine
