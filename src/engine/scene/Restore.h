#pragma once

namespace engine {

class SceneObject;

// Makes a copy like its original again, but for its name and whether it is active. What was added to it
// stays. False, and nothing changes, when a part of it is missing or has another name.
bool Restore(SceneObject& copy, const SceneObject& original);

}  // namespace engine
