#pragma once

namespace engine {

class Camera;
class RenderTexture;

// Draws what a camera sees onto its target or the screen.
void DrawCamera(const Camera& camera);

// All cameras in order, then what lies over the whole screen.
void DrawFrame(RenderTexture& screen);

}  // namespace engine
