#pragma once

namespace engine {

// Registers curves, gradients, tweens and the components that animate.
void RegisterAnimationClasses();

}  // namespace engine
