/*
 * One function that registers six classes in turn, the nested Model::ClipSettings ahead of Model,
 * and then names Model::Read as the reader for the asset kind.
 */
#include "engine/models/Classes.h"

#include "engine/core/Class.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/models/BakedClips.h"
#include "engine/models/Model.h"
#include "engine/models/Skin.h"
#include "engine/models/SkinnedMeshRenderer.h"

namespace engine {

void RegisterModelClasses() {
  Register<Model::ClipSettings>();
  Register<Model>();
  Register<Skin>();
  Register<BakedClips>();
  Register<SkinnedMeshRenderer>();
  Register<BakedClipPlayer>();
  RegisterAssetKind("model", Model::Read);
}

}  // namespace engine
