#include <algorithm>

#include "render/RD_Helper.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

using engine::Vector2;
using engine::Vector3;

namespace {

constexpr int32_t serverShift = 20, chunkSize = 15;

// Half of so many tiles, or of one.
float Half(int32_t tiles) {
  return tiles == 0 ? 0.5f : static_cast<float>(tiles) * 0.5f;
}

Vector3 OnGround(float x, float z) {
  return {x, RD_Helper::GetTerrainHeight(x, z), z};
}

}  // namespace

int32_t LC_Helper::ComputeWorld3DTileID(int32_t iX, int32_t iY, int32_t iS) {
  if (iS < 1) iS = LC_WorldManager::Instance()->GetSelectServerID();
  return static_cast<int32_t>(static_cast<uint32_t>(iX) + static_cast<uint32_t>(iY) * WORLD_MAP_MUL +
                              (static_cast<uint32_t>(iS) << serverShift));
}

Vector3 LC_Helper::ComputeWorldTile2DPos(int32_t iTileID) {
  const int32_t tile = iTileID & ((1 << serverShift) - 1);
  return {float(tile % WORLD_MAP_MUL), float(iTileID >> serverShift), float(tile / WORLD_MAP_MUL)};
}

void LC_Helper::ComputeWorldTile2DPos(int32_t iTileID, Vector3& kResult) {
  kResult = ComputeWorldTile2DPos(iTileID);
}

Vector3 LC_Helper::ComputeWorldTile2DPos(int32_t iTileID, int32_t iScope) {
  return ComputeWorldTile2DPos(iTileID) + Vector3(Half(iScope), 0, Half(iScope));
}

Vector3 LC_Helper::ComputeWorldTile2DPos(int32_t iTileID, const Protocol::ST_Vector2Int_PB& iScope) {
  return ComputeWorldTile2DPos(iTileID) + Vector3(Half(iScope.X), 0, Half(iScope.Y));
}

Vector2 LC_Helper::ComputeWorldTile2DPos2(int32_t iTileID) {
  const Vector3 tile = ComputeWorldTile2DPos(iTileID);
  return {tile.x, tile.z};
}

Vector3 LC_Helper::GetWorldTilePosition(int32_t iTileID) {
  const Vector2 tile = ComputeWorldTile2DPos2(iTileID);
  return OnGround(tile.x, tile.y);
}

Vector3 LC_Helper::GetWorldTilePosition(int32_t iTileID, int32_t scope) {
  const Vector3 middle = ComputeWorldTile2DPos(iTileID, scope);
  return {middle.x, 0, middle.z};
}

Vector3 LC_Helper::GetWorldTilePosition(int32_t iTileID, const Protocol::ST_Vector2Int_PB& iScope) {
  const Vector3 middle = ComputeWorldTile2DPos(iTileID, iScope);
  return OnGround(middle.x, middle.z);
}

Vector2 LC_Helper::GetChunkPos(int32_t chunkID) {
  const int32_t inRow = std::max(WORLD_MAP_WIDTH / chunkSize, 1);
  const int32_t index = std::max(chunkID, 1) - 1;
  return {float(index % inRow * chunkSize), float(index / inRow) * chunkSize};
}
