/*
 * Registers this module's two classes with the class registry, then its readers for asset kinds.
 */
#include "engine/assets/Classes.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Class.h"

namespace engine {

void RegisterAssetClasses() {
  Register<TextAsset>();
  Register<Bundle>();
  RegisterBasicAssetKinds();
}

}  // namespace engine
