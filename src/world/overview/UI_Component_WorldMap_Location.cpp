#include "world/overview/UI_Component_WorldMap_Location.h"

#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "world/overview/LC_SmallWorldMapController.h"

void UI_Component_WorldMap_Location::SetData(int32_t tileId, LocationIconType icon) {
  m_nTileId = tileId;
  m_kIcon->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite("UI3_1Atlas", GetIconName(icon)));
  m_kIcon->GetRect().SetSizeDelta({56.7f, 40.7f});
}

std::string UI_Component_WorldMap_Location::GetIconName(LocationIconType icon) {
  switch (icon) {
    case LocationIconType::Loc_Cur:
      return "worldmap_mark_current";
    case LocationIconType::Loc_MyBase:
      return "worldmap_mark_me";
    case LocationIconType::Loc_Captain:
      return "worldmap_mark_leader";
    case LocationIconType::Loc_TeamMember:
      return "worldmap_mark_ally";
  }
  return "";
}

void UI_Component_WorldMap_Location::OnClick() {
  // Closing the overview puts the small map away and brings the main screen back.
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_WORLDMAP");
  LC_SmallWorldMapController::ShowWorldAt(m_nTileId);
}

void Describe(engine::Class<UI_Component_WorldMap_Location>& type) {
  using T = UI_Component_WorldMap_Location;
  type.Base<UI_Base>().Field<&T::m_kIcon>().Field<&T::m_kUIFollow>().Method<&T::OnClick>();
}
