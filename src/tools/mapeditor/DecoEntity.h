#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "protocol/Map.h"
#include "tools/mapeditor/JsonUtils.h"
#include "tools/mapeditor/MyQuadTree.h"

namespace MapEditorNS {

// A decoration on the world's tiles. Its object stands on the middle tile of the footprint, and snaps to
// whole tiles in each frame.
class DecoEntity : public engine::Behaviour, public IJsonData, public QuadTreeLib::IHasRect {
 public:
  static constexpr float fullScale = 10000;

  engine::Json ToJsonData() override;
  IJsonData* ReadJsonData(const engine::Json& jd) override;
  std::vector<JsonField> JsonFields() override;
  engine::Rect Rectangle() const override { return {float(Px), float(Py), float(Lx), float(Ly)}; }

  // Moves, turns and scales the object as the fields say.
  void SetPositionByData();
  void LoadModel();
  void UnloadModel() { engine::DestroyNow(ModelContent); }

  // Scale and rotation go between the message and the object, past the fields.
  std::shared_ptr<Protocol::ST_DecoData_PB> ToPB() const;
  void ReadPB(const Protocol::ST_DecoData_PB& pb);
  static std::shared_ptr<Protocol::ST_DecoData_PB> JsonToPB(const engine::Json& jd);

  int Px = -1, Py = -1;  // the lowest tile of the footprint
  int Lx = -1, Ly = -1;  // the footprint
  int Sx = fullScale, Sy = fullScale, Sz = fullScale;
  int Rotate = 0;  // degrees about the vertical axis
  std::string DecoName;
  bool IsObstacle = false;
  engine::Ref<engine::SceneObject> ModelContent;

 private:
  void OnStarted() override;
  void OnStep() override;
};
void Describe(engine::Class<DecoEntity>& type);

}  // namespace MapEditorNS
