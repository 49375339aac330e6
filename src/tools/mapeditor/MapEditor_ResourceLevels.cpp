/*
 * Sets the resource levels of tiles, from overlapping cities or from the colours of a picture, and
 * exports levels as pictures. Levels that stand for colours count from 1: the first colour of
 * getColorLevels is level 1. Changes to blocks go through the slot files: read the block's data,
 * change it, write it, then refresh the slots in the scene from it. The functions for the server
 * project's map work on that one file and leave the blocks alone.
 */
#include <cmath>

#include "engine/assets/Resources.h"
#include "engine/codecs/ColorText.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/CityEntity.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"
#include "tools/mapeditor/TilePicture.h"

namespace MapEditorNS {

using engine::Color;
using engine::Concat;
using engine::Log;
using engine::Ref;

namespace {

// A picture whose colours stand for resource levels.
class LevelPicture {
 public:
  LevelPicture(const std::string& path, const std::vector<Color>& colorLevels) : colorLevels_(colorLevels) {
    auto picture = engine::Picture::Decode(MapFiles::Instance()->Read(path));
    if (!picture) throw std::runtime_error(path + " is no picture");
    picture_ = std::move(*picture);
  }

  // The level of the tile's pixel, if there is one.
  uint32_t LevelOf(const Protocol::ST_TileData_PB& tile, uint32_t otherwise) {
    // Tiles beyond the picture's edge get the caller's value.
    if (tile.px >= uint32_t(picture_.width) || tile.py >= uint32_t(picture_.height)) return otherwise;
    // Pixels take four bytes each, row by row: in a picture 100 wide, tile (3, 2) starts at byte
    // (2 * 100 + 3) * 4 = 812.
    const uint8_t* pixel = &picture_.pixels[(size_t{tile.py} * picture_.width + tile.px) * 4];
    // Alpha is left out, so pixels that differ in nothing else count as the same colour.
    const int color = pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    // The search runs only when the colour changes. A packed colour is never negative, so the
    // initial -1 makes the first pixel search too.
    if (std::exchange(lastColor_, color) != color)
      lastLevel_ = 1 + MapEditor::checkColorLevelIndex(
                           colorLevels_, {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f});
    return lastLevel_;
  }

 private:
  // Only a reference, so the list must outlive this object; getColorLevels hands out the editor's
  // own list.
  const std::vector<Color>& colorLevels_;
  engine::Picture picture_;
  int lastColor_ = -1;  // neighbours mostly have the same
  uint32_t lastLevel_ = 0;
};

std::string ChannelsText(const Color& color) {
  return Concat('(', color.r, ", ", color.g, ", ", color.b, ", ", color.a, ')');
}

}  // namespace

void MapEditor::RefreshCityResourceLevel() {
  // The slot files are read, rewritten and shown again below; edits that exist only in the scene
  // would be overwritten if they weren't saved first.
  SaveAllSlot();
  std::map<Tile, std::map<Tile, std::vector<int>>> cityLevels;  // by block, then by tile
  for (const Ref<CityEntity>& city : Cities()) {
    Log::Info(city->CityName);
    // The city's level serves as a row index in GetResLevelOverlying, so valid levels run from 0
    // to the matrix size minus 1.
    if (city->CityLevel < 0 || city->CityLevel >= std::ssize(ResLevelOverlyingMatrix)) {
      Log::Warning(Concat("ResLevelOverlyingMatrix has no level ", city->CityLevel, " for ", city->CityName));
      continue;
    }
    ForeachResourceTile(
        *city, [&](int x, int y) { cityLevels[BlockOf({x, y})][{x, y}].push_back(city->CityLevel); });
  }

  for (const Ref<BlockEntity>& block : Blocks()) {
    // Blocks that no city reaches are skipped, and their files stay unchanged.
    auto covered = cityLevels.extract(PosOf(*block));
    if (!covered) continue;
    const auto data = readBlockSlotData(*block);
    // Each handled tile is taken out of the map, so what remains after the loop are tiles without
    // a record in the block's data.
    for (const auto& tile : data->tileList)
      if (const auto levels = covered.mapped().extract(Tile(tile->px, tile->py)))
        tile->resourceLevel = GetResLevelOverlying(levels.mapped());
    for (const auto& [missing, levels] : covered.mapped())
      Log::Warning(Concat("tarTilePB == null (", missing.first, ", ", missing.second, ')'));
    writeBlockSlotData(*block, *data);
    refreshSlotByBlock(*block);
  }
  RefreshMap();
}

// Looks up the two lowest levels. {5, 2, 4} becomes {2, 4} and gives the entry [2][4]. A single
// level is padded with 0, so {3} gives [3][0], and column 0 therefore serves tiles with one city.
// The list is passed by value because it is sorted and cut here.
int MapEditor::GetResLevelOverlying(std::vector<int> overlyingList) const {
  std::ranges::sort(overlyingList);
  overlyingList.resize(2);
  // As size_t a negative level becomes huge and fails the check below.
  const size_t lowest = overlyingList[0], second = overlyingList[1];
  if (lowest >= ResLevelOverlyingMatrix.size() || second >= ResLevelOverlyingMatrix[lowest].size())
    throw std::runtime_error(
        Concat("ResLevelOverlyingMatrix has no entry ", overlyingList[0], ", ", overlyingList[1]));
  return ResLevelOverlyingMatrix[lowest][second];
}

void MapEditor::readResMap() {
  LevelPicture picture(MapFiles::Instance()->LevelPicture(), getColorLevels());
  for (const Ref<BlockEntity>& block : Blocks()) {
    const auto data = readBlockSlotData(*block);
    // Tiles outside the picture fall back to level 1, unlike in replaceResMapData, where they keep
    // their level.
    for (const auto& tile : data->tileList) tile->resourceLevel = picture.LevelOf(*tile, 1);
    writeBlockSlotData(*block, *data);
    refreshSlotByBlock(*block);
  }
}

void MapEditor::saveResMap(const std::vector<std::shared_ptr<Protocol::ST_TileData_PB>>& tileData) const {
  const int pixels = WorldWidth() * WorldHeight();
  // A wrong number of tiles is only reported; the picture is still made from those there are.
  if (pixels != std::ssize(tileData))
    Log::Warning(Concat(pixels, "*********************数量不一", tileData.size()));
  TilePicture picture(WorldWidth(), WorldHeight());
  for (const auto& tile : tileData)
    picture.Set(tile->px, tile->py, TilePicture::Pixel::OfLevel(tile->resourceLevel, 6));
  const std::string path = MapFiles::Instance()->ExportedLevelPicture();
  picture.Save(path);
  Log::Info("当前资源带图片已导出到" + path);
}

void MapEditor::TestServerResMap() const {
  // Goes to the same picture file as the export in saveWorldMap and so replaces it.
  saveResMap(ReadWorldMap(MapFiles::Instance()->ServerMap())->tileList);
}

void MapEditor::replaceResMapData() {
  MapFiles& files = *MapFiles::Instance();
  LevelPicture picture(files.LevelPictureIn(), getColorLevels());
  const auto map = ReadWorldMap(files.ServerProjectMap());
  for (const auto& tile : map->tileList) tile->resourceLevel = picture.LevelOf(*tile, tile->resourceLevel);
  // Reads and writes the same path; MapFiles holds the new bytes back until Commit.
  files.Write(files.ServerProjectMap(), SerializeProtocol(*map));
}

void MapEditor::saveResMapFromMapData() {
  const std::string path = MapFiles::Instance()->LevelPictureOut();
  const auto map = ReadWorldMap(MapFiles::Instance()->ServerProjectMap());
  const std::vector<Color>& colors = getColorLevels();
  TilePicture picture(WorldWidth(), WorldHeight());
  int withoutColor = 0;
  for (const auto& tile : map->tileList) {
    // Level 1 uses colors[0], so 0 and levels above the list have no entry. They are counted and
    // reported in one line instead of one for each tile.
    if (tile->resourceLevel < 1 || tile->resourceLevel > colors.size())
      ++withoutColor;
    else
      picture.Set(tile->px, tile->py, TilePicture::Pixel::Of(colors[tile->resourceLevel - 1]));
  }
  if (withoutColor) Log::Warning(Concat(withoutColor, " tiles have a level without a colour"));
  picture.Save(path);
}

void MapEditor::TestCreateMat() const {
  for (int level = MinResourceLevel; level <= MaxResourceLevel; ++level) {
    const std::string path = Concat("Mat/ResourceLevel/RLV", level);
    const auto material = engine::Resources::Load<engine::Material>(path);
    if (!material) throw std::runtime_error("the resources have no material " + path);
    // With levels 1 to 6, level 3 gives 3 / 6 = 0.5 and level 6 gives 1. If the lowest level were
    // 2, level 6 would give 6 / 5, which Clamp01 brings back to 1.
    const float fraction = float(level) / (MaxResourceLevel - MinResourceLevel + 1);
    const Color tint = Lerp(Color{0, 255, 0, 30}, Color{204, 255, 204, 30}, engine::Clamp01(fraction));
    Log::Info(Concat(material->Label(), ", ", ChannelsText(tint), ", ", fraction));
    Log::Info(ChannelsText(material->MainColor()));
    material->SetMainColor(tint);
    Log::Info(ChannelsText(material->MainColor()));
  }
}

// Filled on the first call. The order is the meaning: a colour's place plus 1 is its level, so
// inserting one shifts all levels after it.
const std::vector<Color>& MapEditor::getColorLevels() {
  if (_colorLevels.empty())
    for (const char* text : {"#C0FFE0", "#76FF71", "#EAFE44", "#FFBE00", "#FF7800", "#8C3C00"})
      _colorLevels.push_back(*engine::ReadColor(text));
  return _colorLevels;
}

int MapEditor::checkColorLevelIndex(const std::vector<Color>& colorLevels, const Color& tarColor) {
  // With channels from 0 to 1, 3 is the largest possible difference, as between black and white.
  // If nothing is closer, or the list is empty, index 0 is returned.
  float best = 3;
  int index = 0;
  for (int i = 0; i < std::ssize(colorLevels); ++i) {
    const float delta = getColorDelta(colorLevels[i], tarColor);
    // On a tie the earlier colour stays.
    if (delta >= best) continue;
    best = delta;
    index = i;
  }
  return index;
}

// Sums the differences of the three channels without alpha. #FF8000 differs from #FF7800 by 8 /
// 255 and from #FFBE00 by 62 / 255, so it counts as the former, which is index 4 and level 5.
float MapEditor::getColorDelta(const Color& c1, const Color& c2) {
  return std::abs(c1.r - c2.r) + std::abs(c1.g - c2.g) + std::abs(c1.b - c2.b);
}

}  // namespace MapEditorNS
