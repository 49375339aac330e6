#include "tools/mapeditor/DecoEntity.h"

#include "engine/assets/Resources.h"
#include "engine/codecs/Json.h"
#include "engine/core/Class.h"
#include "tools/mapeditor/MapEditor.h"

namespace MapEditorNS {

using engine::Json;
using engine::SceneObject;
using engine::Vector3;
using Protocol::ST_DecoData_PB;

Json DecoEntity::ToJsonData() {
  return JsonUtils::AutoToJsonData(*this);
}

IJsonData* DecoEntity::ReadJsonData(const Json& jd) {
  JsonUtils::AutoReadJsonData(*this, jd);
  SetPositionByData();
  return this;
}

std::vector<JsonField> DecoEntity::JsonFields() {
  return {{"Px", &Px},
          {"Py", &Py},
          {"Lx", &Lx},
          {"Ly", &Ly},
          {"Sx", &Sx},
          {"Sy", &Sy},
          {"Sz", &Sz},
          {"Rotate", &Rotate},
          {"DecoName", &DecoName},
          {"IsObstacle", &IsObstacle}};
}

void DecoEntity::SetPositionByData() {
  engine::Transform& transform = GetTransform();
  transform.SetPosition({float(Px) + Lx / 2, 0, float(Py) + Ly / 2});
  transform.SetLocalScale(Vector3(Sx, Sy, Sz) / fullScale);
  transform.SetLocalAngles({0, float(Rotate), 0});
}

void DecoEntity::LoadModel() {
  if (ModelContent) return;
  const auto model = engine::Resources::Load<SceneObject>("Art/Scene/World/Prefab" + DecoName);
  if (!model) return;
  ModelContent = &SceneObject::Copy(*model, &GetTransform());
  ModelContent->SetName(DecoName);
  engine::Transform& transform = ModelContent->GetTransform();
  transform.SetLocalPosition({});
  transform.SetLocalRotation({});
  transform.SetLocalScale(Vector3::One());
}

std::shared_ptr<ST_DecoData_PB> DecoEntity::ToPB() const {
  auto pb = std::make_shared<ST_DecoData_PB>();
  pb->px = Px;
  pb->py = Py;
  pb->lx = Lx;
  pb->ly = Ly;
  pb->decoName = DecoName;
  // In single precision: in double, 0.7f would give 6999.
  const Vector3 scale = GetTransform().LocalScale() * fullScale;
  pb->sx = static_cast<int64_t>(scale.x);
  pb->sy = static_cast<int64_t>(scale.y);
  pb->sz = static_cast<int64_t>(scale.z);
  constexpr float roundingError = 0.001f;  // of an angle that went through a quaternion
  pb->rotation = static_cast<uint32_t>(GetTransform().LocalAngles().y + roundingError) % 360;
  return pb;
}

void DecoEntity::ReadPB(const ST_DecoData_PB& pb) {
  Px = pb.px;
  Py = pb.py;
  Lx = pb.lx;
  Ly = pb.ly;
  DecoName = pb.decoName.value_or("");
  GetTransform().SetLocalScale(Vector3(pb.sx, pb.sy, pb.sz) / fullScale);
  GetTransform().SetLocalAngles({0, float(pb.rotation), 0});
}

std::shared_ptr<ST_DecoData_PB> DecoEntity::JsonToPB(const Json& jd) {
  auto pb = std::make_shared<ST_DecoData_PB>();
  pb->px = JsonUtils::ReadInt(jd, "Px");
  pb->py = JsonUtils::ReadInt(jd, "Py");
  pb->lx = JsonUtils::ReadInt(jd, "Lx");
  pb->ly = JsonUtils::ReadInt(jd, "Ly");
  pb->sx = JsonUtils::ReadInt(jd, "Sx");
  pb->sy = JsonUtils::ReadInt(jd, "Sy");
  pb->sz = JsonUtils::ReadInt(jd, "Sz");
  pb->rotation = JsonUtils::ReadInt(jd, "Rotate");
  if (!JsonUtils::ReadJsonData(jd, "DecoName").is_null())
    pb->decoName = JsonUtils::ReadString(jd, "DecoName");
  return pb;
}

void DecoEntity::OnStarted() {
  if (const auto editor = MapEditor::Instance()) MapEditor::MoveInto(editor->DecoFolder, *this);
  LoadModel();
}

void DecoEntity::OnStep() {
  const Vector3 position = GetTransform().Position();
  Px = MapEditor::TileOf(position.x - Lx / 2);
  Py = MapEditor::TileOf(position.z - Ly / 2);
  SetPositionByData();
}

void Describe(engine::Class<DecoEntity>& type) {
  using T = DecoEntity;
  type.Base<engine::Behaviour>()
      .Field<&T::Px>()
      .Field<&T::Py>()
      .Field<&T::Lx>()
      .Field<&T::Ly>()
      .Field<&T::Sx>()
      .Field<&T::Sy>()
      .Field<&T::Sz>()
      .Field<&T::Rotate>()
      .Field<&T::DecoName>()
      .Field<&T::IsObstacle>()
      .Field<&T::ModelContent>();
}

}  // namespace MapEditorNS
