#include "city/titles/UI_Component_BuildingIconEntry.h"

#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/UI_Utility_SelectedState.h"

void UI_Component_BuildingIconEntry::SetData(int32_t typeID, SelectHandler handler) {
  m_iBuildingID = typeID;
  m_kBuildingEntrySelectHandler = std::move(handler);
  const auto* row = LC_DBManager::Instance()->m_kCSVBuildingConfig->GetEntryPtr(typeID);
  if (!row) return;
  m_kBuildingName->SetContent(LC_DBHelper::GetString(row->Name));
  m_kBuildingImage->SetSprite(
      UI_SpriteManager::Instance()->LoadAtlasSprite("CommonAtlas", std::string(row->IconName)));
}

void UI_Component_BuildingIconEntry::SetSelectedState(bool isSelected) {
  if (m_kSelectedComponent) m_kSelectedComponent->SetSelectedState(isSelected);
}

void UI_Component_BuildingIconEntry::OnSelect() {
  if (!m_kBuildingEntrySelectHandler) return engine::Log::Error("SelectHandler is null");
  m_kBuildingEntrySelectHandler(m_iBuildingID);
}

void Describe(engine::Class<UI_Component_BuildingIconEntry>& type) {
  using T = UI_Component_BuildingIconEntry;
  type.Base<UI_Base>()
      .Field<&T::m_kBuildingName>()
      .Field<&T::m_kBuildingImage>()
      .Field<&T::m_kSelectedComponent>()
      .Method<&T::SetData>()
      .Method<&T::SetSelectedState>()
      .Method<&T::CheckSelected>()
      .Method<&T::OnSelect>();
}
