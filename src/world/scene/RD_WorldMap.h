#pragma once

#include <map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

class LC_Scene_World;

// The ground of the world map: a piece for each chunk of 15 by 15 tiles in a window around the view, and
// pieces of the border just outside the world. It stands on the scene's object.
class RD_WorldMap : public engine::Behaviour {
 public:
  struct ChunkPostion {
    int32_t x = 0, y = 0;  // column and row
    auto operator<=>(const ChunkPostion&) const = default;
  };

  void Init(engine::Vector2 kCenterTile);
  void UnInit();

 private:
  void OnStep() override;
  void _moveTo(ChunkPostion kCenter);
  engine::Task _updateWorldMap();
  void _computeSurroundChunkIDs();
  void _createChunk(ChunkPostion kChunk);
  void _destoryUnneeded();
  bool _isEdge(ChunkPostion kChunk) const;
  int32_t _rowOf(ChunkPostion kChunk) const;

  engine::Ref<LC_Scene_World> m_kSceneWorld;
  int32_t m_iWorldChunkCount_X = 0, m_iWorldChunkCount_Y = 0;
  ChunkPostion m_kCenterChunk;
  std::map<ChunkPostion, engine::Ref<engine::SceneObject>> m_kChunkMap;

  // The window.
  std::vector<ChunkPostion> kSurroundChunks;  // with the border
  std::vector<int32_t> kSurroundChunkIDs;     // without it
  int32_t kCenterChunkID = 0;
};
void Describe(engine::Class<RD_WorldMap>& type);
