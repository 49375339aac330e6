#include "engine/models/Classes.h"

#include "engine/core/Class.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/models/Model.h"
#include "engine/models/SkinnedMeshRenderer.h"

namespace engine {

void RegisterModelClasses() {
  Register<Model::ClipSettings>("Model.ClipSettings");
  Register<Model>("Model");
  Register<Skin>("Skin");
  Register<BakedClips>("BakedClips");
  Register<SkinnedMeshRenderer>("SkinnedMeshRenderer");
  Register<BakedClipPlayer>("BakedClipPlayer");
  RegisterAssetKind("model", Model::Read);
}

}  // namespace engine
