#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "protocol/Map.h"

namespace MapEditorNS {

// A tile of a block or a cell of the main city, drawn as a coloured square.
class SlotEntity : public engine::Behaviour {
 public:
  bool IsAvaliable() const { return isAvaliable; }
  void SetIsAvaliable(bool available);
  bool IsUnreachable() const { return isUnreachable; }
  void SetIsUnreachable(bool unreachable);
  engine::Rect Rectangle() const { return {float(Px), float(Py), 1, 1}; }

  std::shared_ptr<Protocol::ST_TileData_PB> ToPB() const;
  void ReadPB(const Protocol::ST_TileData_PB& tilePB);
  void RefreshColor();
  void RefreshView();

  bool isAvaliable = true;
  bool isUnreachable = false;  // only in the main city
  int SlotW = 1, SlotH = 1;    // the size of the square
  int Px = -1, Py = -1;
  int ResourceLevel = 0;
  std::vector<uint32_t> BelongCityList;  // the cities whose resource areas hold the tile

 private:
  void OnStep() override { RefreshView(); }
};
void Describe(engine::Class<SlotEntity>& type);

}  // namespace MapEditorNS
