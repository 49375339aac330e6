// The decorations of the chunks around the view. They are drawn as meshes, without an object for each.
#include "app/GameMain.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "config/LC_DBManager.h"
#include "engine/graphics/MeshRenderer.h"
#include "render/camera/CA_GameCamera.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/data/StaticObjectEntryData.h"
#include "world/entries/LC_WorldEntry_WorldCity.h"
#include "world/scene/LC_Scene_World.h"

using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using Protocol::ST_DecoData_PB;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

constexpr int staticObjectLayer = 15;

Vector3 CornerOf(const StaticObjectEntryData& entry) {
  return {entry.Rectangle.x, 0, entry.Rectangle.y};
}

// Empty unless they share some area.
Rect Intersection(const Rect& a, const Rect& b) {
  const float left = std::max(a.Left(), b.Left()), right = std::min(a.Right(), b.Right());
  const float bottom = std::max(a.Bottom(), b.Bottom()), top = std::min(a.Top(), b.Top());
  return right > left && top > bottom ? Rect{left, bottom, right - left, top - bottom} : Rect();
}

// Four kinds alternate like the squares of a chessboard.
ST_DecoData_PB Bramble(uint32_t x, uint32_t y) {
  constexpr uint32_t unscaled = 10000;
  return {.decoName = "Wm_brambles_0" + std::to_string(y % 2 * 2 + x % 2 + 1),
          .px = x,
          .py = y,
          .lx = 1,
          .ly = 1,
          .sx = unscaled,
          .sy = unscaled,
          .sz = unscaled};
}

int32_t LoadCountPerFrame() {
  constexpr int32_t budgetRow = 90000001;
  const auto* row = LC_DBManager::Instance()->m_kCSVPhoneConfig->GetEntryPtr(budgetRow);
  return row ? UT_PerformanceSettings::Instance()->GetPhoneConfigInt(row) : 1;
}

}  // namespace

// ---------------------------------------------------------------- which there are

void LC_WorldStaticObjectManager::UpdateStaticObjectByChunks(const std::vector<int32_t>& kChunkIDs,
                                                             int32_t iCenterChunkID) {
  std::set<int32_t> window(kChunkIDs.begin(), kChunkIDs.end());
  if (window == curChunkIDHashSet) return;
  curChunkIDHashSet = std::move(window);
  if (iCenterChunkID != -1) m_iCenterChunkID = iCenterChunkID;
  RefreshOnTilesChange();
}

void LC_WorldStaticObjectManager::RefreshOnTilesChange() {
  if (!m_bAsyncLoadFinish) return;
  tobeCreateStaticObjects.clear();
  std::unordered_set<StaticObject> unwanted = existStaticObjectHashSet;
  for (const int32_t chunk : curChunkIDHashSet) {
    const auto [list, isNew] = blockIDDecoListDic.try_emplace(chunk);
    if (isNew) list->second = _initBlockIDDecoList(chunk);
    for (const StaticObject& entry : list->second) {
      const Rect& tiles = entry->Rectangle;
      const auto corner =
          static_cast<int32_t>(tiles.x) + static_cast<int32_t>(tiles.y) * LC_Helper::WORLD_MAP_MUL;
      if (LC_WorldManager::Instance()->CheckTileIsToken(corner, static_cast<int32_t>(tiles.width),
                                                        static_cast<int32_t>(tiles.height), false, true) ||
          unwanted.erase(entry))
        continue;
      if (chunk == m_iCenterChunkID)
        tobeCreateStaticObjects.push_front(entry);
      else
        tobeCreateStaticObjects.push_back(entry);
    }
  }
  tobeDeleteStaticObjects.assign(unwanted.begin(), unwanted.end());
}

// Brambles grow on every free tile of their area, in place of whatever is no obstacle.
std::vector<LC_WorldStaticObjectManager::StaticObject> LC_WorldStaticObjectManager::_initBlockIDDecoList(
    int32_t iChunkID) {
  constexpr int32_t side = WorldMapFile::kBlockSide;
  const engine::Vector2 origin = LC_Helper::GetChunkPos(iChunkID);
  Rect brambles;
  for (const Rect& area : bramblesAreaSet)
    if (brambles == Rect()) brambles = Intersection(area, {origin.x, origin.y, side, side});

  std::vector<StaticObject> entries;
  const auto add = [&](ST_DecoData_PB decoration) {
    entries.push_back(
        std::make_shared<StaticObjectEntryData>(std::make_shared<ST_DecoData_PB>(std::move(decoration))));
  };
  const WorldMapFile::Obstacles& obstacles = GetObstacleMap(iChunkID);
  for (int32_t x = 0; x < side; ++x) {
    for (int32_t y = 0; y < side; ++y) {
      const engine::Vector2 tile = origin + engine::Vector2{static_cast<float>(x), static_cast<float>(y)};
      if (brambles.Contains(tile) && !obstacles.At(x, y))
        add(Bramble(static_cast<uint32_t>(tile.x), static_cast<uint32_t>(tile.y)));
    }
  }
  for (const WorldMapFile::Placed& placed : GetDecorations(iChunkID)) {
    ST_DecoData_PB decoration = *placed.decoration;
    decoration.px = static_cast<uint32_t>(placed.x);
    decoration.py = static_cast<uint32_t>(placed.y);
    if (decoration.isObstacle ||
        !brambles.Contains({static_cast<float>(placed.x), static_cast<float>(placed.y)}))
      add(std::move(decoration));
  }
  return entries;
}

// ---------------------------------------------------------------- a few in each frame

void LC_WorldStaticObjectManager::DoUpdate() {
  bool hasChanged = false;
  for (int32_t budget = LoadCountPerFrame(); budget > 0; --budget) {
    if (tobeDeleteStaticObjects.empty() && tobeCreateStaticObjects.empty()) break;
    hasChanged = true;
    if (!tobeDeleteStaticObjects.empty()) {
      RemoveStaticObject(tobeDeleteStaticObjects.front());
      tobeDeleteStaticObjects.pop_front();
    }
    if (!tobeCreateStaticObjects.empty()) {
      CreateStaticObject(tobeCreateStaticObjects.front());
      tobeCreateStaticObjects.pop_front();
    }
  }
  _updateDrawList(hasChanged);
  Draw();
}

// The list reaches beyond the picture, so it holds until the camera has moved some way.
void LC_WorldStaticObjectManager::_updateDrawList(bool bHasChanged) {
  constexpr float slack = 2, height = 3;
  const Ref<engine::Camera> camera = GameMain::Instance()->m_kMainCamera->GetWorldCamera();
  if (!camera) return mDrawDecoList.clear();
  const Vector3 eye = camera->GetTransform().Position();
  if (!bHasChanged && Distance(eye, m_kDrawListEye) < slack / 2) return;
  m_kDrawListEye = eye;

  mDrawDecoList.clear();
  const engine::Frustum view = camera->GetFrustum();
  for (const StaticObject& entry : existStaticObjectHashSet) {
    const Rect& tiles = entry->Rectangle;
    const auto room = engine::Bounds::Around({tiles.Left() - slack, 0, tiles.Bottom() - slack},
                                             {tiles.Right() + slack, height, tiles.Top() + slack});
    if (entry->DecoPB && view.Sees(room)) mDrawDecoList.push_back(entry);
  }
}

void LC_WorldStaticObjectManager::CreateStaticObject(const StaticObject& kEntry) {
  existStaticObjectHashSet.insert(kEntry);
  if (!kEntry->CityPB) return;
  const auto object = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      PT_MODEL, "WorldEntry_OldCity", &StaticObjectsFolder()->GetTransform());
  if (!object) return;
  if (const auto city = object->Get<LC_WorldEntry_WorldCity>()) city->SetWorldCityEntryData(kEntry);
  object->GetTransform().SetLocalPosition(CornerOf(*kEntry));
  object->SetLayer(staticObjectLayer);
  entryGODic[kEntry] = object;
}

void LC_WorldStaticObjectManager::RemoveStaticObject(const StaticObject& kEntry) {
  if (const auto made = entryGODic.extract(kEntry))
    UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, made.mapped());
  existStaticObjectHashSet.erase(kEntry);
}

Ref<SceneObject> LC_WorldStaticObjectManager::StaticObjectsFolder() {
  if (_staticObjectsFolder) return _staticObjectsFolder;
  const Ref<LC_Scene_World> scene = LC_SceneManager::Instance()->GetWorldScene();
  const Ref<engine::Transform> authored = scene->GetTransform().Child("StaticObjects");
  _staticObjectsFolder = authored
                             ? authored->Owner()
                             : &SceneObject::New("StaticObjects", &scene->m_kBigWorldMapRoot->GetTransform());
  return _staticObjectsFolder;
}

void LC_WorldStaticObjectManager::UnLoad() {
  for (const StaticObject& entry : std::exchange(existStaticObjectHashSet, {})) RemoveStaticObject(entry);
  tobeCreateStaticObjects.clear();
  tobeDeleteStaticObjects.clear();
  curChunkIDHashSet.clear();  // so that the same window is filled again
}

// ---------------------------------------------------------------- drawing

bool LC_WorldStaticObjectManager::IsInView(const Vector3& kPosition) const {
  const auto controller =
      GameMain::Instance()->m_kMainCamera->GetCameraController(CA_GameCamera::ControllerType::CT_WORLD);
  if (!controller || !controller->CachedCamera()) return false;
  const Vector3 seen = controller->CachedCamera()->WorldToViewport(kPosition);
  return seen.z > 0 && seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
}

void LC_WorldStaticObjectManager::Draw() const {
  for (const StaticObject& entry : mDrawDecoList) {
    const auto model = mWorldMapModelDic.find(entry->DecoPB->decoName.value_or(""));
    if (model == mWorldMapModelDic.end()) continue;
    const engine::Matrix4 place = engine::Matrix4::Pose(CornerOf(*entry), {}, Vector3::One());
    for (const auto& [look, pose] : model->second) engine::FrameMeshes::Draw(look, place * pose);
  }
}

void LC_WorldStaticObjectManager::GetChildMatrix(std::vector<engine::Matrix4>& kMatrices,
                                                 const engine::Transform& kParent) {
  for (const engine::Transform* child : kParent.Children()) {
    kMatrices.push_back(child->ToWorld());
    GetChildMatrix(kMatrices, *child);
  }
}

void LC_WorldStaticObjectManager::InitPrefab() {
  UT_PrefabPoolManager& pools = *UT_PrefabPoolManager::Instance();
  const Ref<engine::Camera> camera = GameMain::Instance()->m_kMainCamera->GetWorldCamera();
  for (const auto& config : *pools.FindPoolConfig(PT_DECO)) {
    const auto object = pools.Alloc<SceneObject>(PT_DECO, config.m_kResName);
    if (!object) continue;
    ST_MapModelInfo& parts = mWorldMapModelDic[config.m_kResName] = {};
    for (const auto& renderer : object->GetAllBelow<engine::MeshRenderer>()) {
      int subMesh = 0;
      for (const engine::Held<engine::Material>& material : renderer->SharedMaterials())
        parts.push_back({{.mesh = renderer->GetMesh(),
                          .material = material,
                          .subMesh = subMesh++,
                          .layer = staticObjectLayer,
                          .camera = camera,
                          .castsShadows = renderer->CastsShadows(),
                          .receivesShadows = renderer->ReceivesShadows()},
                         renderer->GetTransform().ToWorld()});
    }
    pools.Dealloc(PT_DECO, object);
  }
}

void LC_WorldStaticObjectManager::ClearPrefab() {
  mWorldMapModelDic.clear();
  UT_PrefabPoolManager::Instance()->ReleaseMemory(PT_DECO, false, false);
}
