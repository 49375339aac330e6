#include "world/entries/LC_WorldEntry_MainCity.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "engine/graphics/MeshRenderer.h"
#include "protocol/WorldEntries.h"
#include "render/effects/RD_Gfx.h"
#include "stores/city/AS_MainCitySkin.h"
#include "stores/social/AS_League.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

using enum Protocol::ActionType;
using enum Protocol::WorldDataStatus;

std::string LC_WorldEntry_MainCity::ModelOf(const CF_WorldEntryConfig::DataEntry& kRow, uint32_t uiSkinID) {
  const AS_MainCitySkin::Row* skin = nullptr;
  const bool hasModel =
      Store<AS_MainCitySkin>()->ShouldShowOtherSkin(uiSkinID, skin) && skin && !skin->MapCityModel.empty();
  return std::string(hasModel ? skin->MapCityModel : kRow.ResName);
}

void LC_WorldEntry_MainCity::_refreshMesh() {
  const bool isMine = GameMain::Instance()->IsMyID(m_kSimpleData->uid);
  _useMesh(ModelOf(*m_kWorldEntryConfig,
                   isMine ? Store<AS_MainCitySkin>()->GetCurrentActiveSkinId() : m_kSimpleData->skinId));
}

void LC_WorldEntry_MainCity::RefreshSimpleData(const SimpleInfo& kSimple) {
  LC_WorldEntryBase::RefreshSimpleData(kSimple);
  if (m_kPanel) m_kPanel->Owner()->SetActive(false);
  RefreshEffect();
}

void LC_WorldEntry_MainCity::RefreshEffect() {
  if (!m_kSimpleData) return;
  _showEffect(bootcapGfx, Has(*m_kSimpleData, WDS_Bootcap), "FX_Shield_02", true);
  _showEffect(burningGfx, Has(*m_kSimpleData, WDS_Burning), "FX_Base_burning_big", false);
  _showEffect(blackOutGfx, Has(*m_kSimpleData, WDS_Blackout), "FX_Shield_03", true);
}

void LC_WorldEntry_MainCity::_showEffect(engine::Ref<RD_Gfx>& kGfx, bool bShow, const char* kName,
                                         bool bLiesFlat) const {
  if (!bShow) return UI_Helper::DeallocGFX(std::exchange(kGfx, nullptr));
  if (!kGfx) kGfx = UI_Helper::AllocGFX(kName, m_kMainRoot, 0, true);
  if (kGfx && bLiesFlat) kGfx->GetTransform().SetLocalAngles({270, 0, 0});
  LC_Helper::StartGfxEffect(kGfx);
}

void LC_WorldEntry_MainCity::HideEffect() {
  for (engine::Ref<RD_Gfx>* gfx : {&bootcapGfx, &burningGfx, &blackOutGfx})
    UI_Helper::DeallocGFX(std::exchange(*gfx, nullptr));
}

void LC_WorldEntry_MainCity::SetCanDrop(bool bCanDrop) {
  canDrop = bCanDrop;
  if (const auto plane = m_kMainRoot->Child("Plane"); plane && m_kWorldEntryConfig)
    plane->Get<engine::MeshRenderer>()->SetSharedMaterial(
        LC_Helper::GetBuildingPlaneMat(m_kWorldEntryConfig->Width, canDrop));
}

void LC_WorldEntry_MainCity::OnTap(const engine::TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  const SimpleInfo info = _currentInfo();
  if (!info) return;
  const auto offer = [&](const Actions& actions) { _openMenu(actions, info->uid, info->prisonCount != 0); };
  if (!LC_WorldManager::Instance()->IsInMyServer())
    offer({AT_WORLDMAP_PLAYERINFO});
  else if (GameMain::Instance()->IsMyID(info->uid))
    offer({AT_WORLDMAP_ADDBUF, AT_WORLDMAP_ENTERCITY, AT_MAINCITY_SKIN});
  else if (Store<AS_League>()->IsMyFriend(info->uid))
    offer({AT_WORLDMAP_PLAYERINFO, AT_WORLDMAP_GARRISON, AT_WORLDMAP_TRANSPORT});
  else if (!_showGuide(Guide::Enemy))
    offer({AT_WORLDMAP_PLAYERINFO, AT_WORLDMAP_SPY, AT_WORLDMAP_ATTCK, AT_WORLDMAP_MASS});
  HideUI();
}

void LC_WorldEntry_MainCity::GetValidActionTypeList(Actions& kActions) const {
  if (m_kSimpleData && GameMain::Instance()->IsMyID(m_kSimpleData->uid))
    kActions.push_back(AT_WORLDMAP_ENTERCITY);
  else
    kActions.insert(kActions.end(), {AT_WORLDMAP_PLAYERINFO, AT_WORLDMAP_ATTCK, AT_WORLDMAP_SPY});
}

void Describe(engine::Class<LC_WorldEntry_MainCity>& type) {
  type.Base<LC_WorldEntryBase>().Field<&LC_WorldEntry_MainCity::m_kPanel>();
}
