/*
 * Collects the mergeable renderers of buildings in batches and merges each batch into one mesh
 * after a delay. CombineBuilding adds a building's renderers to a batch and clears its
 * m_bCombined; OnStep then counts the batch's delay down and calls Combine. DeleteBuilding takes
 * the renderers out again and drops a batch left empty. A record ties a building to its batch for
 * as long as the building exists.
 */
#include "render/RD_RendererCombineManager.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"

using engine::MeshRenderer;
using engine::Ref;
using engine::SceneObject;

namespace {

constexpr size_t fullBatchSize = 11;
constexpr float longestFirstDelay = 5;

bool IsMergeable(const MeshRenderer& renderer) {
  const engine::Material* material = renderer.SharedMaterial();
  return material && material->Name() == "city_combine_mat" && renderer.GetMesh();
}

engine::Transform* CityRoot() {
  const auto scenes = LC_SceneManager::Instance();
  const auto city = scenes ? scenes->GetMainCity() : nullptr;
  return city ? &city->GetTransform() : nullptr;
}

}  // namespace

void RD_RendererCombineManager::CombineData::Combine() {
  // Set even if there turns out to be too little to merge, or else OnStep would try again each
  // step. CombineBuilding clears it when a renderer is added.
  m_bCombined = true;
  std::erase(needToC, nullptr);
  // Comes before the size check, so that a batch shrunk to one renderer gives up its old merged
  // mesh.
  if (meshCombiner) meshCombiner->Clear();
  if (needToC.size() <= 1) return;

  if (!meshCombiner) meshCombiner = &SceneObject::New("CombinedMesh", CityRoot()).Add<engine::MeshCombiner>();
  // One merged object has one layer: that of the batch's first renderer.
  meshCombiner->Owner()->SetLayer(needToC.front()->Owner()->Layer());
  for (const Ref<MeshRenderer>& renderer : needToC) meshCombiner->Add(*renderer);
  meshCombiner->Apply();
}

void RD_RendererCombineManager::CombineData::Delete(const Renderers& kRenderers) {
  std::erase(needToC, nullptr);
  for (const Ref<MeshRenderer>& renderer : kRenderers)
    if (std::erase(needToC, renderer) && meshCombiner) meshCombiner->Remove(*renderer);
}

RD_RendererCombineManager::Record* RD_RendererCombineManager::_findRecord(const SceneObject* kBuilding) {
  // Records of buildings that are gone are dropped first, so a null kBuilding finds nothing. The
  // result points into m_kRecords and holds only until that vector changes.
  std::erase_if(m_kRecords, [](const Record& record) { return !record.building; });
  const auto found =
      std::ranges::find_if(m_kRecords, [&](const Record& record) { return record.building == kBuilding; });
  return found == m_kRecords.end() ? nullptr : &*found;
}

void RD_RendererCombineManager::CombineBuilding(SceneObject* kBuilding) {
  if (!kBuilding) return;
  if (!m_kCombineData) CreateNewCombineData();
  Record* record = _findRecord(kBuilding);
  // A known building goes back to the batch it had, even if that isn't the current one.
  if (!record) record = &m_kRecords.emplace_back(Record{kBuilding, m_kCombineData});
  if (record->renderers.empty())
    for (const Ref<MeshRenderer>& renderer : kBuilding->GetAllBelow<MeshRenderer>())
      if (IsMergeable(*renderer)) record->renderers.push_back(renderer);

  CombineData& batch = *record->batch;
  for (const Ref<MeshRenderer>& renderer : record->renderers) {
    if (!renderer || std::ranges::count(batch.needToC, renderer)) continue;
    batch.needToC.push_back(renderer);
    batch.m_bCombined = false;
  }
  // A batch that had been emptied is in use again.
  if (!std::ranges::count(m_kCombinesList, record->batch)) m_kCombinesList.push_back(record->batch);
  // Checked after the whole building is in, so a building is never split: 10 renderers and a
  // building of 5 make a batch of 15.
  if (m_kCombineData->needToC.size() >= fullBatchSize) CreateNewCombineData();
}

void RD_RendererCombineManager::DeleteBuilding(SceneObject* kBuilding) {
  Record* record = _findRecord(kBuilding);
  if (!record) return;
  record->batch->Delete(std::exchange(record->renderers, {}));  // it may come back with another model
  if (record->batch->needToC.empty()) RemoveCombine(record->batch);
}

void RD_RendererCombineManager::CreateNewCombineData() {
  m_kCombineData = std::make_shared<CombineData>();
  m_kCombineData->combineTime = engine::Random::Range(0.0f, longestFirstDelay);
  m_kCombinesList.push_back(m_kCombineData);
}

void RD_RendererCombineManager::RemoveCombine(const Batch& kBatch) {
  if (kBatch->meshCombiner) engine::DestroyNow(kBatch->meshCombiner->Owner());
  // The copy keeps the value steady while the list shifts, should kBatch be one of the list's own
  // elements.
  std::erase(m_kCombinesList, Batch(kBatch));
}

void RD_RendererCombineManager::OnStep() {
  for (const Batch& batch : m_kCombinesList) {
    if (batch->m_bCombined) continue;
    // Once run down, the delay isn't set again, so later changes to the batch are merged at the
    // next step.
    if (batch->combineTime > 0)
      batch->combineTime -= engine::Clock::Delta();
    else
      batch->Combine();
  }
}

void RD_RendererCombineManager::OnDestroyed() {
  for (const Batch& batch : m_kCombinesList)
    if (batch->meshCombiner) engine::Destroy(batch->meshCombiner->Owner());
}

void Describe(engine::Class<RD_RendererCombineManager>& type) {
  type.Base<engine::Behaviour>();
}
