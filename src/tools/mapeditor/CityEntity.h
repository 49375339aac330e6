#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "protocol/Map.h"

namespace MapEditorNS {

// A city of the world map. Its object's position decides its tile, to whose middle it snaps in each frame.
class CityEntity : public engine::Behaviour {
 public:
  std::shared_ptr<Protocol::ST_WorldCityData_PB> ToPB() const;
  void ReadPB(const Protocol::ST_WorldCityData_PB& pb);
  // Moves the object to Px and Py.
  void SetPositionByData();
  void refreshQuadMat();

  int Px = 0, Py = 0;                // the lowest tile of the footprint
  int CityAreaX = 0, CityAreaY = 0;  // the footprint, which is blocked
  int ResAreaX = 0, ResAreaY = 0;    // the size of the resource area
  int ResDeltaX = 0, ResDeltaY = 0;  // its lowest tile, counted from the city's
  int CityID = 0;                    // of its world entry
  std::string CityName;              // finds it in the world entry table
  int CityLevel = 1;
  engine::Ref<engine::SceneObject> Quad;  // shows the resource area

 private:
  void OnStarted() override;
  void OnStep() override;
};
void Describe(engine::Class<CityEntity>& type);

}  // namespace MapEditorNS
