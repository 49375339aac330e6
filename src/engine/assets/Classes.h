#pragma once

namespace engine {

// Registers the classes of this module, and the kinds of assets that it reads: texts, object templates and
// data assets. Their scene classes are registered before.
void RegisterAssetClasses();

}  // namespace engine
