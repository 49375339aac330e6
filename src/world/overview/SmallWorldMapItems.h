#pragma once

#include <string>

#include "engine/gestures/Gestures.h"
#include "engine/scene/Behaviour.h"

class RD_Gfx;
class UI_Component_WorldMap_Location;
namespace engine {
class SpriteRenderer;
class WorldText;
}  // namespace engine
namespace Protocol {
struct ST_SC_CityWarInfo_PB;
}

// Stands for a tile on the small map of the world.
class LC_SmallWorldMapItemBase : public engine::Behaviour {
 public:
  // Puts it on the small map of the scene that is shown.
  void SetData(int32_t tileId);
  void OnTap(const engine::TapGesture& gesture) const;

 private:
  friend void Describe(engine::Class<LC_SmallWorldMapItemBase>& type);

  int32_t m_nTileId = 0;
  engine::Ref<engine::SceneObject> m_kWorldPlane;
  // The corners of the mapped area, in the plane.
  engine::Vector3 m_kPosLeftBottom{-4.5f, -0.12f, 6.5f}, m_kposRightTop{4.5f, -0.12f, -6.5f};
};

// A city that is fought over: its icon and name, and a cover while it is protected.
class LC_SmallWorldMapItemCity : public LC_SmallWorldMapItemBase {
 public:
  void SetData(int32_t tileId, int32_t cityID, int32_t cityLevel);
  void ShowStateInfo(const Protocol::ST_SC_CityWarInfo_PB& info);
  void ShowName(bool show) const;

 private:
  friend void Describe(engine::Class<LC_SmallWorldMapItemCity>& type);

  void OnDestroyed() override;

  static std::string _getCityIconName(int32_t cityID, int32_t cityLevel);
  void LoadCityIcon(int32_t cityLevel);
  void _loadName(int32_t cityLevel);
  void _loadCover();
  void _showCover(bool show);

  engine::Ref<engine::SpriteRenderer> m_kCityIcon, m_kProtectCover;
  engine::Ref<engine::WorldText> m_kName;
  engine::Ref<RD_Gfx> m_kCityFx;  // of a miracle
  bool m_bMiracle = false;
  std::string m_sIconName, m_sCityName;
};

// A marker. What is seen of it is the part of the screen that floats over it, unless it is given an icon.
class LC_SmallWorldMapItemIcon : public LC_SmallWorldMapItemBase {
 public:
  void SetIcon(const std::string& atlasName, const std::string& spriteName);

  engine::Ref<UI_Component_WorldMap_Location> m_kFollowUI;

 private:
  friend void Describe(engine::Class<LC_SmallWorldMapItemIcon>& type);

  engine::Ref<engine::SpriteRenderer> m_kIcon;
};
