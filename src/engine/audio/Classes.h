#pragma once

namespace engine {

// Registers sounds, their sources and films, and the reader of "sound" assets.
void RegisterAudioClasses();

}  // namespace engine
