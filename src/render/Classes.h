#pragma once

// Those of this folder, of the sounds and of the shadows.
void RegisterRenderClasses();
