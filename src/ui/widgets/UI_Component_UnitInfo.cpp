#include "ui/widgets/UI_Component_UnitInfo.h"

#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "stores/army/AS_Unit.h"
#include "ui/core/UI_SpriteManager.h"

void UI_Component_Info_UnitDetail::SetData(int32_t iLevel, int32_t iUnitID, int32_t iCount) {
  m_kLevelText->SetContent(engine::Concat("LV ", iLevel));
  m_kCountText->SetContent(engine::ToText(iCount));
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(iUnitID);
  m_kUnitIcon->Owner()->SetActive(unit);
  if (unit)
    m_kUnitIcon->SetSprite(
        UI_SpriteManager::Instance()->LoadAtlasSprite("CommonAtlas", std::string(unit->IconName)));
}

void UI_Component_UnitInfo::SetData(int32_t level, Protocol::UnitType type) {
  const engine::Ref<AS_Unit> units = Store<AS_Unit>();
  if (!units) return;
  m_kCurLevelUnitDataMap.Clear();
  for (const auto& row : LC_DBManager::Instance()->m_kCSVUnitConfig->m_kDataEntryTable) {
    if (row.Type != static_cast<int32_t>(type) || row.UnitLevel != level) continue;
    const AS_Unit::DataEntry* owned = units->FindDataEntry(row.ID);
    if (owned && owned->m_iCount != 0) m_kCurLevelUnitDataMap.Set(row.ID, owned->m_iCount);
  }

  for (const auto& cell : m_kDetailInfoComponetList) cell->Owner()->SetActive(false);
  auto cell = m_kDetailInfoComponetList.begin();
  for (const auto& [id, count] : m_kCurLevelUnitDataMap) {
    if (cell == m_kDetailInfoComponetList.end()) break;
    (*cell)->Owner()->SetActive(true);
    (*cell++)->SetData(level, id, count);
  }
  m_iHeight = m_kCurLevelUnitDataMap.Size() > m_iDetailItemCountPerRow ? 723 : 382;
  m_kBg->GetRect().SetHeight(static_cast<float>(m_iHeight));
}

void Describe(engine::Class<UI_Component_Info_UnitDetail>& type) {
  using T = UI_Component_Info_UnitDetail;
  type.Base<UI_Base>().Field<&T::m_kLevelText>().Field<&T::m_kCountText>().Field<&T::m_kUnitIcon>();
}

void Describe(engine::Class<UI_Component_UnitInfo>& type) {
  using T = UI_Component_UnitInfo;
  type.Base<UI_Base>()
      .Field<&T::m_kDetailInfoComponetList>()
      .Field<&T::m_kBg>()
      .Property<&T::Height>()
      .Method<&T::SetData>();
}
