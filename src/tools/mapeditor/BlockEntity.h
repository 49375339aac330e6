#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace MapEditorNS {

// What the chunk table says about a block.
struct WorldData {
  int ID = 0;
  std::string Descript;  // two characters, then the row, "_" and the column
  std::string ResName;   // the terrain piece
  float RotAngle = 0;
  std::string AreaContent;  // the recipe of its scattered decorations
  engine::Vector2 Pos;      // column and row, from 1
};

// The rows of the package's chunk table, without those of the border and without their `Pos`.
std::vector<WorldData> ReadChunkTable();
// Column and row; none for a description without them. Throws when they are no numbers.
std::optional<engine::Vector2> PosOfDescript(std::string_view descript);

// A block of 15 by 15 tiles: a chunk of the game's world map. Its child "Slots" holds the tiles that are
// open.
class BlockEntity : public engine::Behaviour, public WorldData {
 public:
  void ReadWorldData(WorldData data) { WorldData::operator=(std::move(data)); }
  void LoadModel();
  void UnloadModel() { engine::DestroyNow(ModelContent); }

  engine::Ref<engine::SceneObject> ModelContent;
};
void Describe(engine::Class<BlockEntity>& type);

}  // namespace MapEditorNS
