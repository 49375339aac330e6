#include "city/titles/UI_BuildingTitleName_3D.h"

#include "city/buildings/LC_Building_Base.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/ui/text/WorldText.h"

void UI_BuildingTitleName_3D::Init(LC_Building_Base* building) {
  const auto* row = building->pro_BuildingConfig();
  m_kTitleTxt->SetContent(row ? LC_DBHelper::GetString(row->Name) : std::string());
  engine::Transform& place = GetTransform();
  place.SetParent(&building->GetTransform());
  place.SetLocalPosition({});
  place.SetAngles({40, 45, 0});  // as the city's camera looks
  place.SetLocalScale(engine::Vector3::One());
  HideTitle();
}

void UI_BuildingTitleName_3D::ShowTitle() {
  m_kTitleBg->SetLocalPosition({0, 4.5f, 0});
  showState = true;
}

void UI_BuildingTitleName_3D::HideTitle() {
  if (std::exchange(showState, false)) m_kTitleBg->SetLocalPosition({10000, 0, 0});
}

void UI_BuildingTitleName_3D::Enable() {
  Owner()->SetActive(true);
}

void UI_BuildingTitleName_3D::Disable() {
  Owner()->SetActive(false);
}

void Describe(engine::Class<UI_BuildingTitleName_3D>& type) {
  using T = UI_BuildingTitleName_3D;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainTrans>()
      .Field<&T::m_kTitleBg>()
      .Field<&T::m_kTitleBgImage>()
      .Field<&T::m_kTitleTxt>();
}
