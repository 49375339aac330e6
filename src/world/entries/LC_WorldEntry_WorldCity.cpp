#include "world/entries/LC_WorldEntry_WorldCity.h"

#include "app/lua/LC_LuaHelper.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"
#include "protocol/WorldEntries.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "world/scene/LC_Scene_World.h"

using enum Protocol::ActionType;
using enum Protocol::WorldDataStatus;
using enum Protocol::WorldEntryType;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

struct Look {
  float fireScale = 1, shieldScale = 1;
  const char* plane = "";
};

Look LookOf(const CF_WorldEntryConfig::DataEntry& row) {
  switch (static_cast<Protocol::WorldEntryType>(row.EntryType)) {
    case WET_CITY:
      return {1, 0.5f, "Wm_Shadow_6X8"};
    case WET_CAPITAL_CITY:
      return {5, 1, "Wm_Shadow_6X8"};
    case WET_SMALL_MIRACLE:
      return {11, 1, "Wm_Shadow_8X10"};
    default:
      return {};
  }
}

}  // namespace

bool LC_WorldEntry_WorldCity::pro_InProtect() const {
  return m_kSimpleData && Has(*m_kSimpleData, WDS_Bootcap);
}

void LC_WorldEntry_WorldCity::RefreshSimpleData(const SimpleInfo& kSimple) {
  LC_WorldEntryBase::RefreshSimpleData(kSimple);
  if (!m_kSimpleData || !m_kWorldEntryConfig) return;
  const Look look = LookOf(*m_kWorldEntryConfig);
  _showEffect(m_iBurningGfxID, Has(*m_kSimpleData, WDS_Burning), "FX_Base_burning_big", 0, look.fireScale);
  _showEffect(m_iProtectiveCoverGfxID, pro_InProtect(), "FX_xiaoqiji_lmcs_01", 0.1f, look.shieldScale);

  if (m_kCityWarPlane || !LC_WorldManager::Instance()->IsCityWarArea(m_kSimpleData->tileId)) return;
  m_kCityWarPlane =
      UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(PT_ART_WORLD, look.plane, m_kMainRoot);
  if (!m_kCityWarPlane) return;
  m_kCityWarPlane->GetTransform().SetLocalScale({1.05f, 1.05f, 1});
  m_kCityWarPlane->GetTransform().SetLocalAngles({-90, 0, 0});
}

void LC_WorldEntry_WorldCity::_showEffect(int32_t& iGfxID, bool bShow, const char* kName, float fHeight,
                                          float fScale) const {
  if (!bShow)
    UI_Helper::UnAttachGfx(std::exchange(iGfxID, 0));
  else if (iGfxID < 1)
    iGfxID = UI_Helper::AttachGfx(kName, m_kMainRoot, {0, fHeight, 0}, engine::Vector3::One() * fScale, {},
                                  false, 0, static_cast<int32_t>(LC_Helper::Layer::LY_STATIC_OBSTACLE), 1);
}

void LC_WorldEntry_WorldCity::UnInit() {
  LC_WorldEntryBase::UnInit();
  UI_Helper::UnAttachGfx(std::exchange(m_iBurningGfxID, 0));
  UI_Helper::UnAttachGfx(std::exchange(m_iProtectiveCoverGfxID, 0));
  UT_PrefabPoolManager::Instance()->Dealloc(PT_ART_WORLD, std::exchange(m_kCityWarPlane, nullptr));
}

void LC_WorldEntry_WorldCity::OnTap(const engine::TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  if (!_currentInfo()) return;
  if (_showGuide(Guide::City)) return HideUI();
  if (LC_WorldManager::Instance()->IsInMyServer()) {
    constexpr uint64_t cityItself = 1;
    const uint64_t centerCount = pro_InProtect() ? 3 : 5;
    LC_LuaHelper::OpenScreenWith("UI_SYSTEM_BIGMAP_CITY_WAR", {m_ullID, cityItself, 0, 0, 0, centerCount});
    LC_SceneManager::Instance()->GetWorldScene()->ClearFollowID();
  } else {
    _openMenu({AT_WORLDMAP_CHECK_MY_FORT});
  }
  HideUI();
}

void LC_WorldEntry_WorldCity::_noOneCheck() const {
  _openMenu({AT_WORLDMAP_CHECK_MY_FORT, AT_WORLDMAP_SPY, AT_WORLDMAP_ATTCK, AT_WORLDMAP_MASS});
}

void LC_WorldEntry_WorldCity::_myLeagueCheck() const {
  _openMenu(
      {AT_WORLDMAP_CHECK_MY_FORT, AT_WORLDMAP_LEAGUE_CITY_DEFENCE_FORCE, AT_WORLDMAP_LEAGUE_CITY_REINFORCE});
}

void Describe(engine::Class<LC_WorldEntry_WorldCity>& type) {
  type.Base<LC_WorldEntryBase>();
}
