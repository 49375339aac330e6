/*
 * Keeps terrain pieces standing for a window of chunks around the point the camera looks at.
 * OnStep turns that point into a chunk and, when it differs from m_kCenterChunk, calls _moveTo,
 * which starts _updateWorldMap as a task. The task rebuilds the window, creates the pieces that
 * m_kChunkMap lacks, waits a frame, then returns those outside the window to the pool and hands
 * the chunk ids to the static objects. Init has to find the scene first, as OnStep does nothing
 * without it.
 */
#include "world/scene/RD_WorldMap.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "render/camera/CA_GameCamera.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/scene/LC_Scene_World.h"

using enum UT_PrefabPoolManager::PrefabType;

namespace {

constexpr int32_t ChunkSize = WorldMapFile::kBlockSide;

// The cast drops the fraction toward zero before the division: with a side of 15, x = 44.9 gives
// 44 / 15 = 2. Points slightly below zero, such as -0.5, still land in chunk 0.
RD_WorldMap::ChunkPostion ChunkAt(float x, float z) {
  return {static_cast<int32_t>(x) / ChunkSize, static_cast<int32_t>(z) / ChunkSize};
}

// How many chunks the window reaches to the sides and back, and how many ahead.
std::pair<int32_t, int32_t> SurroundChunkRange() {
  constexpr int32_t rangeRow = 105;
  const std::string text = LC_Helper::GetGameConfigStringValue(rangeRow);
  if (const auto parts = engine::Split(text, '|'); parts.size() >= 2) {
    const auto around = engine::ReadNumber<int32_t>(parts[0]), ahead = engine::ReadNumber<int32_t>(parts[1]);
    if (around && ahead) return {*around, *ahead};
  }
  engine::Log::Error("Can't read the range of the world's chunks: " + text);
  return {0, 0};
}

}  // namespace

void RD_WorldMap::Init(engine::Vector2 kCenterTile) {
  m_kSceneWorld = Get<LC_Scene_World>();
  if (!m_kSceneWorld) return engine::Log::Error("failed to find LC_Scene_World component");
  // Called without a comparison, since a centre of (0, 0) equals the initial m_kCenterChunk and
  // OnStep would see no change.
  _moveTo(ChunkAt(kCenterTile.x, kCenterTile.y));
}

void RD_WorldMap::UnInit() {
  if (!std::exchange(m_kSceneWorld, nullptr)) return;
  EndTasks();
  // With an empty window no piece is needed, so the next call releases them all. The tasks end
  // first so that none resumes after the unloading.
  kSurroundChunks.clear();
  _destoryUnneeded();
  LC_WorldStaticObjectManager::Instance()->UnLoad();
}

void RD_WorldMap::OnStep() {
  if (!m_kSceneWorld || LC_SceneManager::Instance()->GetCurrentShowSceneType() != SceneType::ST_WORLD) return;
  const auto camera =
      GameMain::Instance()->m_kMainCamera->GetCameraController(CA_GameCamera::ControllerType::CT_WORLD);
  if (!camera) return;
  const engine::Vector3 point = camera->GetLookAtPoint();
  if (const ChunkPostion center = ChunkAt(point.x, point.z); center != m_kCenterChunk) _moveTo(center);
}

void RD_WorldMap::_moveTo(ChunkPostion kCenter) {
  m_kCenterChunk = kCenter;
  m_iWorldChunkCount_X = LC_Helper::WORLD_MAP_WIDTH / ChunkSize;
  m_iWorldChunkCount_Y = LC_Helper::WORLD_MAP_HEIGHT / ChunkSize;
  RunTask(_updateWorldMap());
}

// New pieces come a frame before the old ones go. The window may have moved on by then.
engine::Task RD_WorldMap::_updateWorldMap() {
  _computeSurroundChunkIDs();
  for (const ChunkPostion chunk : kSurroundChunks)
    if (!m_kChunkMap.contains(chunk)) _createChunk(chunk);
  // Another _moveTo during this wait refills kSurroundChunks, so this task then cleans up by the
  // newer window and leaves the newer pieces alone.
  co_await engine::NextFrame();
  _destoryUnneeded();
  LC_WorldStaticObjectManager::Instance()->UpdateStaticObjectByChunks(kSurroundChunkIDs, kCenterChunkID);
}

void RD_WorldMap::_computeSurroundChunkIDs() {
  kSurroundChunks.clear();
  kSurroundChunkIDs.clear();
  const auto [around, ahead] = SurroundChunkRange();
  for (int32_t x = m_kCenterChunk.x - around; x <= m_kCenterChunk.x + around; ++x) {
    for (int32_t y = m_kCenterChunk.y - around; y <= m_kCenterChunk.y + ahead; ++y) {
      const ChunkPostion chunk{x, y};
      const bool isInside = x >= 0 && x < m_iWorldChunkCount_X && y >= 0 && y < m_iWorldChunkCount_Y;
      // With the centre at (0, 5) on a large map and 2 to each side, the columns run from -2 to 2:
      // -1 is kept as border, -2 is dropped, and only 0 to 2 get ids.
      if (isInside || _isEdge(chunk)) kSurroundChunks.push_back(chunk);
      if (!isInside) continue;
      kSurroundChunkIDs.push_back(LC_WorldStaticObjectManager::ChunkID(x, y));
      if (chunk == m_kCenterChunk) kCenterChunkID = kSurroundChunkIDs.back();
    }
  }
}

bool RD_WorldMap::_isEdge(ChunkPostion kChunk) const {
  return kChunk.x == -1 || kChunk.x == m_iWorldChunkCount_X || kChunk.y == -1 ||
         kChunk.y == m_iWorldChunkCount_Y;
}

// The id of its row in CF_WorldMapConfig.
int32_t RD_WorldMap::_rowOf(ChunkPostion kChunk) const {
  // The four corners share one row. With 80 columns and rows, (-1, 80) is both left and upper and
  // so gives corner, (-1, 5) gives left, and (5, 6) gets its own id from ChunkID.
  constexpr int32_t corner = 9999995, right = 9999996, left = 9999997, lower = 9999998, upper = 9999999;
  const int32_t side = kChunk.x == -1 ? left : kChunk.x == m_iWorldChunkCount_X ? right : 0;
  const int32_t end = kChunk.y == -1 ? lower : kChunk.y == m_iWorldChunkCount_Y ? upper : 0;
  if (side != 0) return end != 0 ? corner : side;
  return end != 0 ? end : LC_WorldStaticObjectManager::ChunkID(kChunk.x, kChunk.y);
}

void RD_WorldMap::_createChunk(ChunkPostion kChunk) {
  const auto* row = LC_DBManager::Instance()->m_kCSVWorldMapConfig->GetEntryPtr(_rowOf(kChunk));
  if (!row) return;
  const auto piece = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(
      PT_TERRAIN, std::string(row->ResName), &m_kSceneWorld->m_kBigWorldMapRoot->GetTransform());
  if (!piece) return;
  piece->GetTransform().SetLocalPosition(
      {static_cast<float>(kChunk.x * ChunkSize), 0, static_cast<float>(kChunk.y * ChunkSize)});
  piece->GetTransform().SetLocalAngles({0, static_cast<float>(row->RotAngle), 0});
  if (_isEdge(kChunk)) LC_Helper::StartAllEffect(piece, true);
  // Entered only once the piece exists, so a chunk without a row or a piece is tried again at the
  // next move.
  m_kChunkMap[kChunk] = piece;
}

void RD_WorldMap::_destoryUnneeded() {
  std::erase_if(m_kChunkMap, [this](const auto& entry) {
    const auto& [chunk, piece] = entry;
    if (std::ranges::find(kSurroundChunks, chunk) != kSurroundChunks.end()) return false;
    if (_isEdge(chunk)) LC_Helper::StopAllEffect(piece, true);
    UT_PrefabPoolManager::Instance()->Dealloc(PT_TERRAIN, piece);
    return true;
  });
}

void Describe(engine::Class<RD_WorldMap>& type) {
  type.Base<engine::Behaviour>();
}
