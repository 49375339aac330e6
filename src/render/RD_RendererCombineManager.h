#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/MeshCombiner.h"
#include "engine/scene/Scene.h"

// Draws the city's buildings as a few merged meshes. It takes the renderers whose material is named
// "city_combine_mat". That saves draw calls only where few buildings are equal, see docs/performance.md; a
// city merges them if its scene has this component.
class RD_RendererCombineManager : public engine::Behaviour {
 public:
  using Renderers = std::vector<engine::Ref<engine::MeshRenderer>>;

  // One batch of renderers.
  struct CombineData {
    void Combine();
    void Delete(const Renderers& kRenderers);  // they draw by themselves again

    bool m_bCombined = false;
    float combineTime = 0;  // seconds until the first merge, so that the batches don't all merge in one frame
    engine::Ref<engine::MeshCombiner> meshCombiner;  // from the first merge on
    Renderers needToC;
  };
  using Batch = std::shared_ptr<CombineData>;

  static engine::Ref<RD_RendererCombineManager> Instance() {
    return engine::Single<RD_RendererCombineManager>();
  }

  void CombineBuilding(engine::SceneObject* kBuilding);
  // It draws by itself again, as a model that returns to its pool must at its next use.
  void DeleteBuilding(engine::SceneObject* kBuilding);

  // Further buildings go into a new batch.
  void CreateNewCombineData();
  void RemoveCombine(const Batch& kBatch);

 private:
  struct Record {
    engine::Ref<engine::SceneObject> building;
    Batch batch;
    Renderers renderers;
  };

  void OnStep() override;
  void OnDestroyed() override;
  Record* _findRecord(const engine::SceneObject* kBuilding);

  Batch m_kCombineData;  // the current one
  std::vector<Batch> m_kCombinesList;
  std::vector<Record> m_kRecords;
};
void Describe(engine::Class<RD_RendererCombineManager>& type);
