#pragma once

#include <benchmark/benchmark.h>

#include "Yardstick.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/App.h"

// What every scene of this program starts from: the game's upright screen, a camera that looks down on a
// ground, and a sun. A scene is a file in this folder: it puts the same things into the engine and into the
// yardstick, and calls Compare.
struct Stage {
  // The camera sees all of the ground within this distance of the origin, along x and z.
  static constexpr float reach = 20;

  // With a scale the ground, the reach and the camera's distance are so many times larger.
  explicit Stage(int shadowSamples = 0, float scale = 1);

  // Mesh renderers for the engine, and one batch for the yardstick.
  std::vector<engine::Transform*> AddMeshes(engine::Mesh& mesh, std::span<const engine::Vector3> positions);
  // For the yardstick only: squares that face the camera, in place of particles or sprites.
  void AddQuads(std::span<const engine::Vector3> positions, float side, const engine::Texture& texture);
  // Particles of 16 pixels a side that move, turn, fade and are replaced; for the yardstick, as many squares.
  void AddParticles(int systems, int each);
  // The length in the world of so many pixels at the origin.
  float LengthOf(float pixels) const;

  // Alternates the yardstick's frames with the engine's, and reports the medians of processor time:
  //   frame     the engine's over the yardstick's, of all threads
  //   own_work  the main thread's with the draw calls turned into nothing, over the yardstick's main thread
  //   pixels    those that the engine fills over the yardstick's; far from 1, the comparison is unfair
  void Compare(benchmark::State& state);

  const float scale;
  engine::App app;
  engine::Screen screen{engine::Screen::Kind::OffScreen, 720, 1280};
  engine::Camera& camera;
  Yardstick yardstick{screen.Width(), screen.Height()};
  const Yardstick::Look lit;
  const engine::Held<engine::Material> material = engine::MakeAsset<engine::Material>("Lit");
};

// A ball with 2 * rings * segments triangles.
engine::Held<engine::Mesh> Ball(float radius, int rings, int segments);
// Evenly spread in a box; the same in every run.
std::vector<engine::Vector3> Scatter(int count, const engine::Bounds& box);
