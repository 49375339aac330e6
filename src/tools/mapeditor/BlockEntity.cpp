/*
 * Reads the rows of the chunk table, finds a block's column and row in its description, and places
 * the terrain model under the block. LoadModel uses ResName and RotAngle, so ReadWorldData has to
 * fill them before it.
 */
#include "tools/mapeditor/BlockEntity.h"

#include "config/Database.h"
#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "tools/mapeditor/MapFiles.h"

namespace MapEditorNS {

using engine::SceneObject;

std::vector<WorldData> ReadChunkTable() {
  constexpr int lastChunkID = 10000;
  const std::string path = MapFiles::Instance()->Tables();
  if (!MapFiles::Instance()->Exists(path)) throw std::runtime_error("there is no database " + path);
  const Database database(path);
  const auto reader = database.Query("SELECT ID, Descript, ResName, RotAngle, DecoArr FROM WorldMapConfig");
  // A missing file or table throws, while a table without rows gives an empty result.
  if (!reader) throw std::runtime_error("there is no table WorldMapConfig in " + path);
  std::vector<WorldData> rows;
  while (reader->Read()) {
    // The row with the id 10000 itself is still kept.
    if (reader->GetInt32(0) > lastChunkID) continue;
    rows.push_back({reader->GetInt32(0), std::string(reader->GetText(1)), std::string(reader->GetText(2)),
                    reader->GetFloat(3), std::string(reader->GetText(4))});
  }
  return rows;
}

std::optional<engine::Vector2> PosOfDescript(std::string_view descript) {
  for (int i = 0; i < 2 && !descript.empty(); ++i) engine::TakeCharacter(descript);
  const auto parts = engine::Split(descript, '_');
  if (parts.size() < 2) return std::nullopt;
  // The text has the row first, the vector the column: "ab3_7" gives x 7 and y 3.
  return engine::Vector2{float(engine::ParseNumber<int>(parts[1])),
                         float(engine::ParseNumber<int>(parts[0]))};
}

void BlockEntity::LoadModel() {
  // A model that is there stays, so a changed ResName or RotAngle shows only after UnloadModel.
  if (ModelContent) return;
  const auto terrain = engine::Resources::Load<SceneObject>("MapEditor/Terrain/" + ResName);
  // ModelContent stays null for a missing piece, so a later call tries again.
  if (!terrain) return;
  ModelContent = &SceneObject::Copy(*terrain, &GetTransform());
  ModelContent->GetTransform().SetLocalAngles({0, RotAngle, 0});
}

void Describe(engine::Class<BlockEntity>& type) {
  using T = BlockEntity;
  type.Base<engine::Behaviour>()
      .Field<&T::ModelContent>()
      .Field<&T::ID>()
      .Field<&T::Descript>()
      .Field<&T::ResName>()
      .Field<&T::RotAngle>()
      .Field<&T::AreaContent>()
      .Field<&T::Pos>();
}

}  // namespace MapEditorNS
