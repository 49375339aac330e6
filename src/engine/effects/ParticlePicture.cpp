/*
 * Paints the particle textures in code instead of loading them. Painted calls a function for each
 * pixel with a point from -1 to 1 and turns its brightness and alpha into bytes. TextureOf paints
 * all three pictures on its first call and keeps them.
 */
#include "engine/effects/ParticlePicture.h"

#include "engine/core/Math.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

struct Pixel {
  float brightness, alpha;
};

float SmoothStep(float from, float to, float value) {
  // The bounds may be given in falling order but must differ: from 1 to 0.6, a value of 0.8 gives
  // 0.5, and 1 or more gives 0.
  const float t = Clamp01((value - from) / (to - from));
  return t * t * (3 - 2 * t);
}

// Smooth value noise from 0 to 1, with a feature for each unit.
float Noise(Vector2 point) {
  const int left = std::floor(point.x), bottom = std::floor(point.y);
  const auto corner = [](uint32_t x, uint32_t y) {
    // Unsigned numbers wrap around, so negative corners work too. Neighbouring cells get the same
    // value for a shared corner, which keeps the noise free of seams.
    uint32_t hash = x * 374'761'393u + y * 668'265'263u;
    hash = (hash ^ hash >> 13) * 1'274'126'177u;
    return (hash >> 16) / 65535.0f;
  };
  const float across = SmoothStep(0, 1, point.x - left), up = SmoothStep(0, 1, point.y - bottom);
  return Lerp(Lerp(corner(left, bottom), corner(left + 1, bottom), across),
              Lerp(corner(left, bottom + 1), corner(left + 1, bottom + 1), across), up);
}

// Each takes a point from -1 to 1.
Pixel Glow(Vector2 point) {
  const float radius = point.Length();
  // At radius 1 the exponential alone is still about 0.03, which would leave a faint edge; the
  // second factor takes it down to 0.
  return {1, std::exp(-3.5f * radius * radius) * SmoothStep(1, 0.6f, radius)};
}

Pixel Puff(Vector2 point) {
  // The weights add up to 1, so billows stays from 0 to 1 and shifts the radius below by at most
  // 0.35 either way, which makes the outline ragged.
  const float billows = 0.55f * Noise(point * 2.5f) + 0.3f * Noise(point * 5.3f) + 0.15f * Noise(point * 11);
  const float radius = point.Length();
  return {0.72f + 0.4f * billows, SmoothStep(0.8f, 0.2f, radius + 0.7f * (0.5f - billows)) *
                                      SmoothStep(1, 0.75f, radius) * (0.65f + 0.45f * billows)};
}

Pixel Ring(Vector2 point) {
  const float radius = point.Length(), inside = SmoothStep(0.45f, 0.9f, radius);
  return {1, inside * inside * SmoothStep(0.98f, 0.88f, radius)};
}

Held<Texture> Painted(Pixel (*paint)(Vector2)) {
  constexpr int side = 64;
  Picture picture{side, side, {}};
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      // Samples pixel centres: columns 0 and 63 lie at about -0.984 and 0.984, so the picture is
      // symmetric.
      const Pixel pixel = paint(Vector2{x + 0.5f, y + 0.5f} * (2.0f / side) - Vector2{1, 1});
      // Puff can exceed 1, and a float beyond the range of a byte must not be converted, hence the
      // clamping.
      const uint8_t grey = Clamp01(pixel.brightness) * 255, alpha = Clamp01(pixel.alpha) * 255;
      picture.pixels.insert(picture.pixels.end(), {grey, grey, grey, alpha});
    }
  return MakeAsset<Texture>(std::move(picture));
}

}  // namespace

const Texture* TextureOf(ParticlePicture picture) {
  static const Held<Texture> glow = Painted(Glow), puff = Painted(Puff), ring = Painted(Ring);
  switch (picture) {
    case ParticlePicture::Glow:
      return glow;
    case ParticlePicture::Puff:
      return puff;
    case ParticlePicture::Ring:
      return ring;
    default:
      return Texture::White();
  }
}

}  // namespace engine
