/*
 * Keeps the state of one square of the map, copies it to and from its protocol message and shows
 * it in the scene. Place and size are set anew at every step by RefreshView, so Px, Py, SlotW and
 * SlotH can be assigned directly. The colour is not: code that assigns ResourceLevel or
 * isAvaliable without a setter or ReadPB has to call RefreshColor itself.
 */
#include "tools/mapeditor/SlotEntity.h"

#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/graphics/Renderer.h"

namespace MapEditorNS {

void SlotEntity::SetIsAvaliable(bool available) {
  isAvaliable = available;
  RefreshColor();
}

void SlotEntity::SetIsUnreachable(bool unreachable) {
  isUnreachable = unreachable;
  RefreshColor();
}

std::shared_ptr<Protocol::ST_TileData_PB> SlotEntity::ToPB() const {
  auto tile = std::make_shared<Protocol::ST_TileData_PB>();
  tile->px = Px;
  tile->py = Py;
  tile->isAvaliable = isAvaliable;
  tile->resourceLevel = ResourceLevel;
  tile->belongCityList = BelongCityList;
  return tile;
}

void SlotEntity::ReadPB(const Protocol::ST_TileData_PB& tilePB) {
  Px = tilePB.px;
  Py = tilePB.py;
  isAvaliable = tilePB.isAvaliable;
  ResourceLevel = tilePB.resourceLevel;
  BelongCityList = tilePB.belongCityList;
  // The message carries no size, so a slot that is reused goes back to one tile. isUnreachable
  // isn't in it either and keeps its value.
  SlotW = SlotH = 1;
  RefreshColor();
}

void SlotEntity::RefreshColor() {
  const auto load = [](const std::string& path) { return engine::Resources::Load<engine::Material>(path); };
  const auto renderer = Get<engine::Renderer>();
  if (!renderer) return;
  // An obstacle hides the resource level. Otherwise a level that has no material of its own is
  // drawn as level 0.
  if (!isAvaliable) return renderer->SetSharedMaterial(load("MapEditor/Mat/MatObstacle"));
  const auto material = load(engine::Concat("MapEditor/Mat/ResourceLevel/RLV", ResourceLevel));
  renderer->SetSharedMaterial(material ? material : load("MapEditor/Mat/ResourceLevel/RLV0"));
}

void SlotEntity::RefreshView() {
  static const engine::Quaternion ConstRotation = engine::Quaternion::Euler({90, 0, 0});
  engine::Transform& transform = GetTransform();
  // The half puts the centre of the square in the middle of its cell, counted in squares of its
  // own size. With SlotW 2 and Px 3, x is 7 and the square covers 6 to 8.
  transform.SetPosition({SlotW * (Px + 0.5f), 10, SlotH * (Py + 0.5f)});
  transform.SetLocalRotation(ConstRotation);
  transform.SetLocalScale({float(SlotW), float(SlotH), 1});
}

void Describe(engine::Class<SlotEntity>& type) {
  using T = SlotEntity;
  type.Base<engine::Behaviour>()
      .Field<&T::isAvaliable>()
      .Field<&T::isUnreachable>()
      .Field<&T::SlotW>()
      .Field<&T::SlotH>()
      .Field<&T::Px>()
      .Field<&T::Py>()
      .Field<&T::ResourceLevel>()
      .Field<&T::BelongCityList>();
}

}  // namespace MapEditorNS
