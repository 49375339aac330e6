#pragma once

#include "ui/core/UI_Base.h"

class UI_Utility_FollowTransform;
namespace engine {
class Image;
}

enum class LocationIconType { Loc_Cur = 0, Loc_MyBase = 1, Loc_Captain = 2, Loc_TeamMember = 3 };

// The pin that floats over a marker of the small map. A tap on it shows its tile of the world.
class UI_Component_WorldMap_Location : public UI_Base {
 public:
  void SetData(int32_t tileId, LocationIconType icon);
  static std::string GetIconName(LocationIconType icon);
  void OnClick();

  engine::Ref<UI_Utility_FollowTransform> m_kUIFollow;

 private:
  friend void Describe(engine::Class<UI_Component_WorldMap_Location>& type);

  engine::Ref<engine::Image> m_kIcon;
  int32_t m_nTileId = 0;
};
