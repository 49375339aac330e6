/*
 * Ties a city's data to its object in the map editor and to the protocol message. In each step the
 * object's position is what counts: Px and Py are taken from it, the object snaps to the middle of
 * that tile, and the quad is laid over the resource area. A change of Px or Py alone is thus lost
 * unless SetPositionByData follows it.
 */
#include "tools/mapeditor/CityEntity.h"

#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/graphics/Renderer.h"
#include "tools/mapeditor/MapEditor.h"

namespace MapEditorNS {

std::shared_ptr<Protocol::ST_WorldCityData_PB> CityEntity::ToPB() const {
  auto pb = std::make_shared<Protocol::ST_WorldCityData_PB>();
  pb->cityID = CityID;
  pb->cityLevel = CityLevel;
  pb->px = Px;
  pb->py = Py;
  // The resource area is written as the territory too. ReadPB takes just the resource fields, so a
  // territory that differs doesn't survive reading and writing.
  pb->territoryAreaX = pb->resAreaX = ResAreaX;
  pb->territoryAreaY = pb->resAreaY = ResAreaY;
  pb->territoryDeltaX = pb->resDeltaX = ResDeltaX;
  pb->territoryDeltaY = pb->resDeltaY = ResDeltaY;
  return pb;
}

void CityEntity::ReadPB(const Protocol::ST_WorldCityData_PB& pb) {
  CityID = pb.cityID;
  CityLevel = pb.cityLevel;
  Px = pb.px;
  Py = pb.py;
  ResAreaX = pb.resAreaX;
  ResAreaY = pb.resAreaY;
  ResDeltaX = pb.resDeltaX;
  ResDeltaY = pb.resDeltaY;
  // Without this the next OnStep would take Px and Py from the old position again.
  SetPositionByData();
}

void CityEntity::SetPositionByData() {
  GetTransform().SetPosition({Px + 0.5f, 20, Py + 0.5f});
}

void CityEntity::refreshQuadMat() {
  if (const auto renderer = Quad ? Quad->Get<engine::Renderer>() : engine::Ref<engine::Renderer>())
    renderer->SetSharedMaterial(
        engine::Resources::Load<engine::Material>("MapEditor/Mat/ResourceLevel/RLV10"));
}

void CityEntity::OnStarted() {
  if (const auto editor = MapEditor::Instance()) MapEditor::MoveInto(editor->CityFolder, *this);
  refreshQuadMat();
}

void CityEntity::OnStep() {
  const engine::Vector3 position = GetTransform().Position();
  Px = MapEditor::TileOf(position.x);
  Py = MapEditor::TileOf(position.z);
  SetPositionByData();
  if (Quad) {
    engine::Transform& quad = Quad->GetTransform();
    // The object stands in the middle of its tile, hence the half tile less. A size of 3 with a
    // delta of -1 gives 0, so the quad reaches from tile -1 to tile 1.
    quad.SetLocalPosition({ResAreaX * 0.5f - 0.5f + ResDeltaX, 0, ResAreaY * 0.5f - 0.5f + ResDeltaY});
    quad.SetLocalScale({float(ResAreaX), float(ResAreaY), 0});
  }
  Owner()->SetName("CityEntity_" + CityName);
}

void Describe(engine::Class<CityEntity>& type) {
  using T = CityEntity;
  type.Base<engine::Behaviour>()
      .Field<&T::Px>()
      .Field<&T::Py>()
      .Field<&T::CityAreaX>()
      .Field<&T::CityAreaY>()
      .Field<&T::ResAreaX>()
      .Field<&T::ResAreaY>()
      .Field<&T::ResDeltaX>()
      .Field<&T::ResDeltaY>()
      .Field<&T::CityID>()
      .Field<&T::CityName>()
      .Field<&T::CityLevel>()
      .Field<&T::Quad>();
}

}  // namespace MapEditorNS
