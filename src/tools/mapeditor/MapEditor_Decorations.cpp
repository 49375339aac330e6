/*
 * Fills the blocks with randomly placed decorations, following the recipe text that each block
 * carries. ScatterDecorations measures the templates, parses the recipes and empties the folder,
 * then looks for a free spot for each piece in one quadtree that spans the world.
 * DecoPrefabBorderDic links the steps: RecordDecoBorder must fill it before FootprintOf can give
 * real sizes. CreateDecoByData also varies the looks and writes a record, while
 * coroCreateDecoByData only scatters.
 */
#include "engine/codecs/Json.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/DecoEditor.h"
#include "tools/mapeditor/DecoEntity.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"

namespace MapEditorNS {

using engine::Concat;
using engine::Log;
using engine::Random;
using engine::Rect;
using engine::Vector2;
using DecoTree = QuadTreeLib::MyQuadTree<DecoEntity>;

namespace {

// "Rock=3", or "Rock=3 ZoomMax=1.5 ZoomMin=0.8".
struct RecipeEntry {
  // The scale settings count only as a pair, in either order; with any other number of words the
  // defaults of 0.5 and 2 stay.
  explicit RecipeEntry(std::string_view text) {
    const auto words = engine::Split(text, ' ');
    const auto [key, value] = KeyAndValue(words[0]);
    name = key;
    count = engine::ParseNumber<int>(value);
    if (words.size() == 3)
      for (const std::string_view word : {words[1], words[2]}) {
        const auto [setting, number] = KeyAndValue(word);
        if (setting == "ZoomMin") minScale = engine::ParseNumber<float>(number);
        if (setting == "ZoomMax") maxScale = engine::ParseNumber<float>(number);
      }
    // Keeps the range positive and in order: ZoomMin=3 with ZoomMax=1.5 ends as 3 to 3.
    minScale = std::max(minScale, 0.1f);
    maxScale = std::max(maxScale, minScale);
  }

  static std::pair<std::string_view, std::string_view> KeyAndValue(std::string_view word) {
    const auto parts = engine::Split(word, '=');
    return {parts[0], parts.size() > 1 ? parts[1] : ""};
  }

  std::string name;
  int count = 0;
  float minScale = 0.5f, maxScale = 2;
};

// Empty entries are skipped, so "Rock=3||Tree=2|" gives two. An error is thrown again with the
// block's Descript, as the parser's own text doesn't know the block.
std::vector<RecipeEntry> RecipeOf(const BlockEntity& block) {
  std::vector<RecipeEntry> recipe;
  try {
    for (const std::string_view entry : engine::Split(block.AreaContent, '|'))
      if (!entry.empty()) recipe.emplace_back(entry);
  } catch (const std::exception& error) {
    throw std::runtime_error(Concat("the recipe of ", block.Descript, ": ", error.what()));
  }
  return recipe;
}

// A random tile of the block, but for its last row and column, where the footprint overlaps nothing.
std::optional<MapEditor::Tile> FindRoom(const DecoTree& tree, MapEditor::Tile corner, int side,
                                        Vector2 footprint) {
  constexpr int attempts = 11;
  for (int attempt = 0; attempt < attempts; ++attempt) {
    // The upper bound is left out, so a side of 15 gives offsets 0 to 13.
    const int x = corner.first + Random::Range(0, side - 1);
    const int y = corner.second + Random::Range(0, side - 1);
    // Only the corner tile is bound to the block. The footprint may reach into the next one, which
    // is why all blocks share one tree.
    if (tree.Query({float(x), float(y), footprint.x, footprint.y}).empty()) return MapEditor::Tile(x, y);
  }
  Log::Warning("try more than 10 times but fail!");
  return std::nullopt;
}

std::string PairText(Vector2 pair) {
  return Concat('(', pair.x, ", ", pair.y, ')');
}

}  // namespace

std::vector<DecoEntity*> MapEditor::ScatterDecorations(bool variesLooks) {
  RecordDecoBorder();
  std::vector<std::pair<const BlockEntity*, std::vector<RecipeEntry>>> recipes;
  // All recipes are parsed before ClearDecoFolder, so a malformed one throws while the old
  // decorations still stand.
  for (const auto& block : Blocks()) recipes.emplace_back(block, RecipeOf(*block));
  ClearDecoFolder();

  // The tree stores only what ends before its own edge, and pieces may reach the world's edge or beyond.
  float margin = 1;
  // The largest side of any footprint, and at least the 1 that FootprintOf assumes for unknown
  // names. With a world of 990 and a largest side of 8 the tree spans 998, and a piece at tile 988
  // ends at 996, inside it.
  for (const auto& [name, footprint] : DecoPrefabBorderDic)
    margin = std::max({margin, footprint.x, footprint.y});
  DecoTree tree(Rect{0, 0, WorldWidth() + margin, WorldHeight() + margin});

  std::vector<DecoEntity*> placed;
  for (const auto& [block, recipe] : recipes) {
    Log::Info(Concat("开始地块:", block->Pos.x, ',', block->Pos.y));
    // Pos counts blocks from 1: block (3, 2) with 15 tiles a side begins at tile (30, 15).
    const Tile corner(TileOf((block->Pos.x - 1) * BlockBorderL), TileOf((block->Pos.y - 1) * BlockBorderL));
    for (const RecipeEntry& entry : recipe) {
      const Vector2 footprint = FootprintOf(entry.name);
      Log::Info(Concat("Block:", PairText(block->Pos), '(', corner.first, ',', corner.second, ") ",
                       entry.name, " X ", entry.count, ", border:", PairText(footprint)));
      for (int piece = 0; piece < entry.count; ++piece) {
        const std::optional<Tile> tile = FindRoom(tree, corner, BlockBorderL, footprint);
        // A piece without room is left out, so fewer than count may be placed; the next one still
        // gets its own attempts.
        if (!tile) continue;
        DecoEntity& deco = addNewDeco(tile->first, tile->second, entry.name);
        if (variesLooks) {
          // One draw serves all three axes and so keeps the proportions; a factor of 1 is stored
          // as fullScale. The cap keeps the cast within int. FindRoom goes by the template's
          // footprint, whatever the scale.
          const float scale = Random::Range(entry.minScale, entry.maxScale) * DecoEntity::fullScale;
          deco.Sx = deco.Sy = deco.Sz = static_cast<int>(std::min(scale, 1e9f));
          deco.Rotate = Random::Range(0, 360);
          // Needed again, because addNewDeco called it before the scale and rotation were set.
          deco.SetPositionByData();
        }
        placed.push_back(&deco);
        // From here on FindRoom avoids this piece, for later blocks too.
        tree.Insert(&deco);
      }
      Log::Info(Concat("插入decoNum: ", entry.count));
    }
  }
  return placed;
}

void MapEditor::CreateDecoByData() {
  const std::vector<DecoEntity*> placed = ScatterDecorations(true);
  MapFiles& files = *MapFiles::Instance();
  files.Write(files.PlacementRecord(),
              engine::WriteJson(JsonUtils::ToJsonDataList({placed.begin(), placed.end()})));
}

engine::Task MapEditor::coroCreateDecoByData() {
  // Scatters everything in one go; the wait comes afterwards and only moves the task's end to a
  // later frame.
  ScatterDecorations(false);
  co_await engine::NextFrame();
}

Vector2 MapEditor::FootprintOf(const std::string& decoName) const {
  const auto found = DecoPrefabBorderDic.find(decoName);
  // A template without a record counts as one tile, as does every template until RecordDecoBorder
  // has run.
  return found != DecoPrefabBorderDic.end() ? found->second : Vector2{1, 1};
}

DecoEntity& MapEditor::addNewDeco(int tarX, int tarY, const std::string& decoName) {
  DecoEntity& deco = engine::SceneObject::New(decoName).Add<DecoEntity>();
  const Vector2 footprint = FootprintOf(decoName);
  deco.Px = tarX;
  deco.Py = tarY;
  deco.Lx = static_cast<int>(footprint.x);
  deco.Ly = static_cast<int>(footprint.y);
  deco.DecoName = decoName;
  // Comes last because it works from the fields set above.
  deco.SetPositionByData();
  return deco;
}

void MapEditor::ClearDecoFolder() {
  EndTask(createDecoCoro);
  // Throws without a DecoFolder, unlike RefreshMap, so scattering can't run without one.
  DestroyChildren(Required(DecoFolder, "DecoFolder"));
}

void MapEditor::RecordDecoBorder() {
  // Cleared first, so that a template that is gone doesn't keep its old footprint.
  DecoPrefabBorderDic.clear();
  Log::Info("记录装饰物长宽..." + MapFiles::Instance()->DecoTemplateFolder());
  for (const auto& [name, each] : DecoEditor::RecordDeco())
    DecoPrefabBorderDic[name] = {float(each.lx), float(each.ly)};
}

void MapEditor::testQuadTree() {
  // Declared before the tree, which is given its address. The query results are dropped, so this
  // only shows that the calls run through.
  testD item(1, 1, 2, 2);
  QuadTreeLib::MyQuadTree<testD> tree(Rect{0, 0, 3, 3});
  tree.Insert(&item);
  for (const Rect& area : {Rect{0, 0, 1, 1}, Rect{1, 1, 1, 1}, Rect{2, 2, 1, 1}, Rect{0, 0, 3, 3}})
    tree.Query(area);
}

}  // namespace MapEditorNS
