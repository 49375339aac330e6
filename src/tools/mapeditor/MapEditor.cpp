/*
 * Keeps the models near the view loaded and gives the editor's other commands their common ground:
 * folders that must be set, loops over tiles clipped to the world, and world maps read with
 * telling errors. RefreshMap takes the ground point in the middle of sceneCamera's picture and
 * compares blocks and decorations with two squares around it. OnStarted checks the sizes that the
 * scene sets, and the tile arithmetic relies on them afterwards. A ground position (x, y) is (x,
 * z) in the world, where y is the height.
 */
#include "tools/mapeditor/MapEditor.h"

#include <cmath>

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "protocol/WorldMapFile.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/CityEntity.h"
#include "tools/mapeditor/DecoEntity.h"
#include "tools/mapeditor/MapFiles.h"

namespace MapEditorNS {

using engine::Concat;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

// WorldWidth and WorldHeight multiply in int and BlockOf divides by BlockBorderL, so all three
// depend on this check.
void MapEditor::OnStarted() {
  constexpr int64_t mostTiles = 1000;  // a tile's id is its column + 1000 * its row
  // The 64-bit type keeps the product from overflowing on huge values. 66 blocks of 15 tiles make
  // 990 and pass; 67 make 1005 and throw, since column 1000 would share its id with column 0 of
  // the next row.
  for (const int64_t blocks : {WorldBorderX, WorldBorderY})
    if (BlockBorderL < 1 || blocks < 1 || blocks * BlockBorderL > mostTiles)
      throw std::runtime_error(Concat("the world must be 1 to ", mostTiles, " tiles wide and deep"));
}

Vector2 MapEditor::ViewPoint() const {
  if (!sceneCamera) throw std::runtime_error("the scene sets no sceneCamera");
  const engine::Rect pixels = sceneCamera->PixelArea();
  const engine::Ray ray =
      sceneCamera->ScreenRay({std::floor(pixels.width / 2), std::floor(pixels.height / 2)});
  // Follows the ray to height 0: from height 10 with direction.y -0.5 that is 20 steps along. The
  // camera must not look level, as direction.y is the divisor.
  return WorldPosToLogicPos(ray.At(-ray.origin.y / ray.direction.y));
}

void MapEditor::RefreshMap() {
  const Vector2 view = ViewPoint();
  // The gap between the squares keeps models from loading and unloading in turn while the view
  // moves slightly. With 100 and 50, models load up to 50 tiles away on both axes, unload beyond
  // 75 on either, and stay as they are in between.
  const auto isNear = [&](float x, float y) { return isRectIn(view.x, view.y, x, y, LoadTerrainDistance); };
  const auto isFar = [&](float x, float y) {
    return !isRectIn(view.x, view.y, x, y, LoadTerrainDistance + UnloadTerrainDelta);
  };

  for (const Transform* child : Required(BlockFolder, "BlockFolder").GetTransform().Children()) {
    const Ref<BlockEntity> block = child->Get<BlockEntity>();
    if (!block) {
      engine::Log::Warning("Wrong Object in BlockFoder!");
      continue;
    }
    // A block's position is its corner, so half a side is added: 7.5 for 15 tiles.
    const Vector3 centre = child->Position() + Vector3(0.5f, 0, 0.5f) * BlockBorderL;
    if (isNear(centre.x, centre.z)) {
      block->LoadModel();
    } else if (isFar(centre.x, centre.z)) {
      block->UnloadModel();
      if (DoCreateSlot) SaveAndRemoveSlotByBlock(*block);
    }
  }

  // Decorations are optional here, while a missing BlockFolder throws. They are measured by their
  // stored tile, not by their transform.
  if (!DecoFolder) return;
  for (const Transform* child : DecoFolder->GetTransform().Children()) {
    const Ref<DecoEntity> deco = child->Get<DecoEntity>();
    if (!deco) continue;
    if (isNear(deco->Px, deco->Py))
      deco->LoadModel();
    else if (isFar(deco->Px, deco->Py))
      deco->UnloadModel();
  }
}

void MapEditor::ResetGameCamera(std::optional<Vector3> tarPos) {
  if (!GameCamera) throw std::runtime_error("the scene sets no GameCamera");
  // sceneCamera is needed only when no place is given; the height of a given place is dropped.
  const Vector2 ground = tarPos ? WorldPosToLogicPos(*tarPos) : ViewPoint();
  GameCamera->GetTransform().SetPosition(LogicPosToWorldPos(ground.x, ground.y, 6.894401f));
  GameCamera->GetTransform().SetLocalAngles({50, 45, 0});
}

void MapEditor::clearShadow() {
  for (const Ref<CityEntity>& city : Cities())
    for (const auto& renderer : city->Owner()->GetAllBelow<engine::Renderer>()) {
      renderer->SetReceivesShadows(false);
      renderer->SetCastsShadows(false);
    }
}

void MapEditor::ClearBlock() {
  DestroyChildren(Required(BlockFolder, "BlockFolder"));
}

int MapEditor::TileOf(float coordinate) {
  // Written as a negation so that NaN fails too. The limit keeps the cast within int, and floor
  // sends -0.5 to tile -1 where a bare cast would give 0.
  if (!(std::abs(coordinate) < 1e6f)) throw std::runtime_error("it lies far outside the world");
  return static_cast<int>(std::floor(coordinate));
}

void MapEditor::ForeachPos(int minX, int minY, int maxX, int maxY,
                           const std::function<void(int, int)>& callback) {
  for (int x = minX; x <= maxX; ++x)
    for (int y = minY; y <= maxY; ++y) callback(x, y);
}

void MapEditor::ForeachTile(int64_t x, int64_t y, int64_t width, int64_t height,
                            const std::function<void(int, int)>& callback) const {
  // Start and end are clamped separately in 64 bits. In a world 990 wide, x = -3 with width 5
  // gives columns 0 to 1, and x = 1000 gives 990 to 989, for which ForeachPos does nothing.
  const auto within = [](int64_t place, int side) { return int(std::clamp<int64_t>(place, 0, side)); };
  ForeachPos(within(x, WorldWidth()), within(y, WorldHeight()), within(x + width, WorldWidth()) - 1,
             within(y + height, WorldHeight()) - 1, callback);
}

void MapEditor::ForeachResourceTile(const CityEntity& city,
                                    const std::function<void(int, int)>& callback) const {
  ForeachTile(int64_t{city.Px} + city.ResDeltaX, int64_t{city.Py} + city.ResDeltaY, city.ResAreaX,
              city.ResAreaY, callback);
}

MapEditor::Tile MapEditor::PosOf(const BlockEntity& block) {
  return {TileOf(block.Pos.x), TileOf(block.Pos.y)};
}

bool MapEditor::isRectIn(float px1, float py1, float px2, float py2, float dis) {
  return std::abs(px1 - px2) <= dis / 2 && std::abs(py1 - py2) <= dis / 2;
}

void MapEditor::MoveInto(SceneObject* folder, engine::Component& entity) {
  Transform& transform = entity.GetTransform();
  if (folder && transform.Parent() != &folder->GetTransform()) transform.SetParent(&folder->GetTransform());
}

SceneObject& MapEditor::Required(const Folder& folder, std::string_view name) {
  if (!folder) throw std::runtime_error(Concat("the scene sets no ", name));
  return *folder;
}

void MapEditor::DestroyChildren(const SceneObject& folder) {
  // A reference to the live list, which has to shrink with each object destroyed for the loop to
  // end. Destruction put off to a later time would make it endless.
  const std::vector<Transform*>& children = folder.GetTransform().Children();
  while (!children.empty()) DestroyRecursivelyImmediate(children.back());
}

std::vector<Ref<BlockEntity>> MapEditor::Blocks() const {
  return Required(BlockFolder, "BlockFolder").GetAllBelow<BlockEntity>();
}

std::vector<Ref<CityEntity>> MapEditor::Cities() const {
  return Required(CityFolder, "CityFolder").GetAllBelow<CityEntity>();
}

void MapEditor::FailCoding(std::string_view what, int typeKey, const std::exception& error) {
  // Stays a WireError so that ReadWorldMap can catch it and add the path.
  throw engine::WireError(Concat(what, GamePBSerializer::TypeName(typeKey), "-", error.what()));
}

// Overload resolution prefers this to the template in the header, so DeserializeProtocol<WorldMap>
// comes here and other types go to GamePBSerializer.
std::shared_ptr<MapEditor::WorldMap> MapEditor::Decode(std::string_view bytes, std::type_identity<WorldMap>) {
  return WorldMapFile::DecodeWithTiles(bytes);
}

std::shared_ptr<MapEditor::WorldMap> MapEditor::ReadWorldMap(const std::string& path) {
  try {
    return DeserializeProtocol<WorldMap>(MapFiles::Instance()->Read(path));
  } catch (const engine::WireError& error) {
    throw engine::WireError(Concat(error.what(), ": ", path));
  }
}

void Describe(engine::Class<MapEditor>& type) {
  using T = MapEditor;
  // DecoPrefabBorderDic and createDecoCoro are left out, being working state; RecordDecoBorder
  // refills the former.
  type.Base<engine::Behaviour>()
      .Field<&T::DoCreateSlot>()
      .Field<&T::SlotFolder>()
      .Field<&T::DecoFolder>()
      .Field<&T::BlockFolder>()
      .Field<&T::CityFolder>()
      .Field<&T::LoadTerrainDistance>()
      .Field<&T::UnloadTerrainDelta>()
      .Field<&T::BlockBorderL>()
      .Field<&T::WorldBorderX>()
      .Field<&T::WorldBorderY>()
      .Field<&T::MinResourceLevel>()
      .Field<&T::MaxResourceLevel>()
      .Field<&T::ResourceArea>()
      .Field<&T::sceneCamera>()
      .Field<&T::GameCamera>()
      .Field<&T::ResLevelOverlyingMatrix>()
      .Field<&T::MainCityBorderBorderX>()
      .Field<&T::MainCityBorderBorderY>();
}

void Describe(engine::Class<SelectParent>& type) {
  type.Base<engine::Behaviour>();
}

}  // namespace MapEditorNS
