#pragma once

namespace engine {

// Registers the readers of texts, object templates and data assets.
void RegisterBasicAssetKinds();

}  // namespace engine
