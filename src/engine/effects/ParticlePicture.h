#pragma once

namespace engine {

class Texture;

// White pictures that come with the program, so that common effects need no texture of their own.
enum class ParticlePicture { Glow, Puff, Ring, Square };

const Texture* TextureOf(ParticlePicture picture);

}  // namespace engine
