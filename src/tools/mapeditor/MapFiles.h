#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/core/Singletons.h"

namespace MapEditorNS {

// Where the editor's files lie, and what it has written to them. Writes stay in memory, where later reads
// find them, until Commit: so a run that fails leaves every file as it was.
class MapFiles {
 public:
  struct Settings {
    std::string data;     // the project's data folder; several files lie up to two folders above it
    std::string package;  // the folder of the package's assets
    // Files on a developer's machine. The commands that need one fail without it.
    std::string serverProjectMap;
    std::string otherMap;
    std::string levelPictureIn;
    std::string levelPictureOut;
  };

  static MapFiles* Instance() { return engine::PerApp<MapFiles>(); }

  void Configure(Settings settings) { settings_ = std::move(settings); }

  std::string ClientMap() const { return Data("/GameProject/Bundle/WorldMapData/WorldMapDataPB.bytes"); }
  std::string ServerMap() const { return Data("/../../Tools/MapEditor/WorldMapDataPB.bytes"); }
  std::string DecoPart() const { return Data("/../WorldMapDecoDataPB.bytes"); }
  std::string CityPart() const { return Data("/../WorldMapCityDataPB.bytes"); }
  std::string WorldEntryTable() const { return Data("/../../Tools/CSV/CSV/WorldEntryConfig.csv"); }
  std::string LevelPicture() const { return Data("/../../Tools/MapEditor/res.jpg"); }
  std::string ExportedLevelPicture() const { return Data("/MapEditor/Mat/res.jpg"); }
  std::string NamedPicture(const std::string& name) const;
  std::string DecoTemplateFolder() const { return Data("/GameProject/Bundle/MapEditor/DecoPrefab"); }

  std::string SlotFile(engine::Vector2 block) const;
  std::string WholeMapSlotFile() const { return Package("/SlotData/SlotData.bin"); }
  std::string MainCityFile() const { return Package("/MainCityMapData/MainCityMapDataPB.bin"); }
  std::string MainCityBackup() const;   // named after the present time
  std::string PlacementRecord() const;  // the same
  std::string BlockText() const { return Package("/WorldMapData/WorldMapConfig.txt"); }
  std::string ObstaclePicture() const { return Package("/xx.jpg"); }
  std::string Tables() const { return Package("/GameData/GameLogicData.db3"); }

  // Each throws when it isn't set.
  std::string ServerProjectMap() const;
  std::string OtherMap() const;
  std::string LevelPictureIn() const;
  std::string LevelPictureOut() const;

  bool Exists(const std::string& path) const;
  std::string Read(const std::string& path) const;
  void Write(const std::string& path, std::string bytes);
  // Writes every file beside its place, making folders as needed, and renames them once all are written.
  void Commit();

 private:
  std::string Data(std::string_view path) const;
  std::string Package(std::string_view path) const { return settings_.package + std::string(path); }

  Settings settings_;
  std::map<std::string, std::string> written_;
};

}  // namespace MapEditorNS
