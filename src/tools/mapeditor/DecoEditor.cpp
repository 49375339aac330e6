#include "tools/mapeditor/DecoEditor.h"

#include <cmath>

#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/DecoEntity.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"
#include "tools/mapeditor/TilePicture.h"

namespace MapEditorNS {

using engine::Concat;
using engine::Log;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using Protocol::ST_DecoData_PB;

namespace {

constexpr int worldSide = MapEditor::fullWorldSide;

std::string TemplateNameOf(const Transform& decoration) {
  const std::string& name = decoration.Owner()->Name();
  return name.substr(0, name.find(' '));
}

// The tiles that obstacles cover.
class BlockedTiles {
 public:
  // In one of the chunks that show the obstacle's terrain piece.
  void Add(const ST_DecoData_PB& obstacle, const MapEditor& editor, int chunkID) {
    const int64_t index = int64_t{chunkID} - 1;
    const int64_t left = index % editor.WorldBorderX * editor.BlockBorderL + obstacle.px;
    const int64_t bottom = index / editor.WorldBorderX * editor.BlockBorderL + obstacle.py;
    for (int64_t x = left; x < left + obstacle.lx; ++x)
      for (int64_t y = bottom; y < bottom + obstacle.ly; ++y) {
        picture_.Set(x, y, {0, 0, 0});  // reports those outside the world
        if (!IsInWorld(x, y)) continue;
        blocked_[x * worldSide + y] = true;
        ++count_;
      }
  }

  bool Has(int64_t x, int64_t y) const { return IsInWorld(x, y) && blocked_[x * worldSide + y]; }
  int Count() const { return count_; }  // a tile counts for each obstacle on it
  const TilePicture& Picture() const { return picture_; }

 private:
  static bool IsInWorld(int64_t x, int64_t y) { return x >= 0 && y >= 0 && x < worldSide && y < worldSide; }

  std::vector<uint8_t> blocked_ = std::vector<uint8_t>(worldSide * worldSide);
  TilePicture picture_{worldSide, worldSide};
  int count_ = 0;
};

std::vector<std::shared_ptr<ST_DecoData_PB>> DecorationsOf(
    const Transform& piece, const std::map<std::string, DecoEditor::Template>& templates, int blockSide) {
  std::vector<std::shared_ptr<ST_DecoData_PB>> decorations;
  for (const Transform* child : piece.Children()) {
    const auto found = templates.find(TemplateNameOf(*child));
    if (found == templates.end()) continue;
    const float x = std::trunc(child->LocalPosition().x), y = std::trunc(child->LocalPosition().z);
    if (!(x >= 0 && y >= 0 && x < blockSide && y < blockSide)) {
      Log::Warning(
          Concat(child->Owner()->Name(), " lies outside of ", piece.Owner()->Name(), " and is left out"));
      continue;
    }
    ST_DecoData_PB& pb = *decorations.emplace_back(std::make_shared<ST_DecoData_PB>());
    pb.decoName = found->first;
    pb.px = static_cast<uint32_t>(x);
    pb.py = static_cast<uint32_t>(y);
    pb.lx = found->second.lx;
    pb.ly = found->second.ly;
    pb.sx = pb.sy = pb.sz = DecoEntity::fullScale;
    pb.isObstacle = found->second.isObstacle;
  }
  return decorations;
}

}  // namespace

std::map<std::string, DecoEditor::Template> DecoEditor::RecordDeco() {
  std::map<std::string, Template> templates;
  for (const std::string& file : engine::Files::List(MapFiles::Instance()->DecoTemplateFolder())) {
    if (!file.ends_with(".json")) continue;
    const std::string name = file.substr(0, file.rfind('.')), path = "MapEditor/DecoPrefab/" + name;
    const auto deco = engine::Resources::Load<DecoEntity>(path);
    if (!deco) throw std::runtime_error("the resources have no decoration " + path);
    deco->Lx = std::max(deco->Lx, 1);
    deco->Ly = std::max(deco->Ly, 1);
    templates[name] = {deco->Lx, deco->Ly, deco->IsObstacle};
  }
  Log::Info("记录完成");
  return templates;
}

void DecoEditor::recordAllDeco() {
  const MapFiles& files = *MapFiles::Instance();
  const MapEditor& editor = *MapEditor::Instance();
  // Before the first merge there is no server copy.
  const auto map =
      MapEditor::ReadWorldMap(files.Exists(files.ServerMap()) ? files.ServerMap() : files.CityPart());
  map->blockList.clear();

  std::map<std::string, std::vector<int>> chunksOfPiece;
  for (const WorldData& row : ReadChunkTable()) chunksOfPiece[row.ResName].push_back(row.ID);
  const auto templates = RecordDeco();

  BlockedTiles blocked;
  for (const Transform* piece : GetTransform().Children()) {
    constexpr std::string_view ending = "_Deco";
    const std::string& name = piece->Owner()->Name();
    if (!name.ends_with(ending)) continue;
    const std::string blockName = name.substr(0, name.size() - ending.size());
    Log::Info(Concat(name, ".childBlock.childCount=", piece->ChildCount()));
    const auto chunks = chunksOfPiece.find(blockName);
    if (chunks == chunksOfPiece.end()) {
      Log::Error("WorldMapConfig.lua配置中未找到:" + blockName);
      continue;
    }
    auto& block = *map->blockList.emplace_back(std::make_shared<Protocol::ST_BlockDecoList_PB>());
    block.blockName = blockName;
    block.decoList = DecorationsOf(*piece, templates, editor.BlockBorderL);
    for (const auto& decoration : block.decoList)
      if (decoration->isObstacle)
        for (const int chunkID : chunks->second) blocked.Add(*decoration, editor, chunkID);
  }

  blocked.Picture().Save(files.ObstaclePicture());
  for (const auto& tile : map->tileList) tile->isAvaliable = !blocked.Has(tile->px, tile->py);
  Log::Info(Concat("记录地块下装饰物内容完成, 准备写入(不可用地块数:", blocked.Count(), ")"));
  MapEditor::SaveDecoData(*map);
}

void DecoEditor::test() {
  const engine::Ref<Transform> samples = GetTransform().Child("Deco");
  if (!samples) throw std::runtime_error(Owner()->Name() + " has no child \"Deco\"");
  std::map<std::string, Vector3> offsets;
  for (const Transform* sample : samples->Children()) {
    if (sample->ChildCount() > 0) offsets[sample->Owner()->Name()] = sample->ChildAt(0)->LocalPosition();
    Log::Info(sample->Owner()->Name());
  }
  const auto templates = RecordDeco();
  const auto wholeTile = [](float place) { return std::max(0.0f, std::nearbyint(place)); };

  for (Transform* piece : GetTransform().Children()) {
    if (piece == samples.Get()) continue;
    for (const Transform* old : std::vector(piece->Children())) {  // a copy: new ones join the list
      const std::string key = engine::ReplaceAll(TemplateNameOf(*old), "|", "");
      const auto offset = offsets.find(key);
      if (offset == offsets.end()) {
        Log::Error(key);
        continue;
      }
      if (!templates.contains(key)) continue;
      const auto ornament = engine::Resources::Load<SceneObject>("Art/Scene/World/Prefab/Ornament/" + key);
      if (!ornament) continue;
      SceneObject& placed = SceneObject::Copy(*ornament, piece);
      placed.SetName(key);
      const Vector3 place = old->LocalPosition() - offset->second;
      placed.GetTransform().SetLocalPosition({wholeTile(place.x), 0, wholeTile(place.z)});
      old->Owner()->SetName(old->Owner()->Name() + "_ToDelete");
    }
  }
}

void DecoEditor::drawResLevelMap(const Protocol::ST_WorldMapData_PB& pb, const std::string& picName) {
  TilePicture picture(worldSide, worldSide);
  for (const auto& tile : pb.tileList)
    picture.Set(tile->px, tile->py, TilePicture::Pixel::OfLevel(tile->resourceLevel, 11));
  picture.Save(MapFiles::Instance()->NamedPicture(picName));
}

void Describe(engine::Class<DecoEditor>& type) {
  type.Base<engine::Behaviour>();
}

}  // namespace MapEditorNS
