// The bytes are to be a .glb file. One that loads is also built, played and baked.

#include <cstddef>
#include <cstdint>

#include "engine/core/Log.h"
#include "engine/models/BakedClips.h"
#include "engine/models/Model.h"
#include "engine/models/SkinnedMeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Log::SetTerminal(false);
  App app;
  try {
    const Held<Model> model =
        MakeAsset<Model>(ModelFile::Read({reinterpret_cast<const char*>(data), size}), Model::Settings());
    SceneObject& object = SceneObject::New("model");
    model->BuildBelow(object);
    app.Step(0.3f);
    for (const Ref<SkinnedMeshRenderer>& renderer : object.GetAllBelow<SkinnedMeshRenderer>())
      renderer->Bend();
    model->Baked();
  } catch (const std::exception&) {
    // A damaged file may be refused.
  }
  return 0;
}
