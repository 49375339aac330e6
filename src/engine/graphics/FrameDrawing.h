#pragma once

namespace engine {

class Camera;
class RenderTexture;

// Draws what a camera sees onto its target or the screen. Without OpenGL it only finds out what is seen.
void DrawCamera(Camera& camera);

// All cameras in order, then what lies over the whole screen; last it sends the renderers' visibility
// notices. Without a screen nothing is drawn, but the notices are sent all the same.
void DrawFrame(RenderTexture* screen);

}  // namespace engine
