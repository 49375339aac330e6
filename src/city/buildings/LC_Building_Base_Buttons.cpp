// A building's titles, and what their buttons do.
#include "app/pools/UT_PrefabPoolManager.h"
#include "city/buildings/BuildingBubble.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/titles/Bubbles.h"
#include "city/titles/UI_BuildingTitle.h"
#include "city/titles/UI_BuildingTitleName_3D.h"
#include "city/troops/RegroupManager.h"
#include "config/BuildingTypes.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/ui/widgets/Button.h"
#include "net/NW_Request.h"
#include "protocol/Common.h"
#include "protocol/March.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/city/AS_LocalAction.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"

using engine::Ref;
using engine::SceneObject;
using enum Protocol::ActionType;

namespace {

constexpr int32_t repairSound = 314, airPlaneSound = 391, gemMineSound = 392;
constexpr int32_t lastSoldierType = 199;  // traps follow

void GiveBack(Ref<SceneObject>& title) {
  SceneObject* object = std::exchange(title, {});
  if (object && UI_Manager::Instance() && UT_PrefabPoolManager::Instance())
    UI_Manager::Instance()->UnLoadUIComponent(object);
}

void ReportNoJob(int32_t buildingID) {
  engine::Log::Error(engine::Concat("Can't find action in building,BuildingSlotID=", buildingID));
}

}  // namespace

// ---------------------------------------------------------------- the titles

void LC_Building_Base::_createTitles() {
  _releaseTitles();
  if ((m_kTitleUI = UI_Manager::Instance()->LoadCityBuildingTitle()))
    m_kUI_BuildingTitle = m_kTitleUI->Get<UI_BuildingTitle>();
  if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->Init(this);
  if ((m_kTitleNameUI = UI_Manager::Instance()->LoadCityBuildingTitleName()))
    m_kUI_BuildingTitleName = m_kTitleNameUI->Get<UI_BuildingTitleName_3D>();
  if (m_kUI_BuildingTitleName) m_kUI_BuildingTitleName->Init(this);
  if (!Owner()->ActiveInHierarchy()) DisableAllTitle();  // the city is hidden
}

void LC_Building_Base::_releaseTitles() {
  for (BuildingBubble* bubble : m_kBubbles) bubble->Hide();
  if (const auto title = std::exchange(m_kUI_BuildingTitle, {})) title->UnInit();
  m_kUI_BuildingTitleName = nullptr;
  GiveBack(m_kTitleUI);
  GiveBack(m_kTitleNameUI);
}

void LC_Building_Base::EnableAllTitle() {
  if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->Enable();
  if (m_kUI_BuildingTitleName) m_kUI_BuildingTitleName->Enable();
  for (const BuildingBubble* bubble : m_kBubbles) bubble->SetActive(true);
}

void LC_Building_Base::DisableAllTitle() {
  if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->Disable();
  if (m_kUI_BuildingTitleName) m_kUI_BuildingTitleName->Disable();
  for (const BuildingBubble* bubble : m_kBubbles) bubble->SetActive(false);
}

void LC_Building_Base::ShowTitle() {
  if (m_kUI_BuildingTitleName) m_kUI_BuildingTitleName->ShowTitle();
}

void LC_Building_Base::HideTitle() {
  if (m_kUI_BuildingTitleName) m_kUI_BuildingTitleName->HideTitle();
}

// ---------------------------------------------------------------- its jobs

// The button over the building shows that it was pressed until the answer comes.
static void Command(const Ref<engine::Button>& button, NW_Params fields) {
  if (button)
    NW_Request::SendFrom(*button, "actioncommand", std::move(fields));
  else
    NW_Request::Send("actioncommand", std::move(fields));
}

void LC_Building_Base::OnButtonAcceleration() {
  const uint32_t job = _findJobToHasten();
  if (job == 0) return ReportNoJob(m_iBuildingID);
  Command(m_kUI_BuildingTitle ? m_kUI_BuildingTitle->m_kFreeButton : nullptr,
          {NW_Param::ULong("actionid", job), NW_Param::UInt("actiontype", AT_MISC_SPEEDUP_FREE)});
}

void LC_Building_Base::OnButtonHelper() {
  const uint32_t job = _findJobToHasten();
  if (job == 0) return ReportNoJob(m_iBuildingID);
  Command(m_kUI_BuildingTitle ? m_kUI_BuildingTitle->m_kHelperButton : nullptr,
          {NW_Param::UInt("actiontype", AT_MISC_REQUEST_HELP), NW_Param::ULong("actionid", job)});
}

void LC_Building_Base::OnButtonCollectResource() {
  Jobs jobs;
  Store<AS_LocalAction>()->GetActionBySlotIDAndActionType(m_iBuildingID, AT_PRODUCTION_RESOURCE, jobs);
  if (!jobs.empty())
    NW_Request::Send("collectresource", {NW_Param::UInt("actionid", jobs.front()->m_uiActionID)});
}

// ---------------------------------------------------------------- what waits to be fetched

void LC_Building_Base::OnButtonMarketReceive() {
  UI_BuildingMarketReceive::ReceiveAll();
}

void LC_Building_Base::OnButtonReceiveUnit(bool /*IsPlaySfx*/) {
  const int32_t holder = _findBuildingWithUnits();
  if (holder < 1) return;
  const auto onAnswer = [this, watch = m_bReceiveUnitNow.Watch(PendingRequest::untilNews)](NW_Task* task) {
    return _onUnitsAnswer(task);
  };
  _refreshUnitsButton();
  NW_Request::Send(
      "actioncommand",
      {NW_Param::UInt("actiontype", AT_MISC_RECEIVE_UNITS), NW_Param::UInt("buildingid", holder)},
      {this, onAnswer});
}

bool LC_Building_Base::_onUnitsAnswer(NW_Task* task) {
  m_bReceiveUnitNow.End();
  const NW_DataForm& answer = *task->m_kResponseData;
  const auto troops =
      answer.HaveKey("unit") ? answer.GetProtocolBuff<Protocol::ST_UnitAsset_PB>("unit") : nullptr;
  if (!troops || troops->units.empty()) {
    _refreshUnitsButton();  // the store may have nothing new to tell
    return false;
  }
  const auto* row =
      LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(int32_t(troops->units[0]->unitid));
  if (!row) return false;
  if (row->Type <= lastSoldierType) {
    const Ref<engine::Transform> door = GetTransform().Child("Dummy_UnitMoveStart");
    RegroupManager::Instance()->PlayMoveSolider((door ? *door : GetTransform()).Position(), troops);
  }
  AD_AudioManager::Instance()->PlaySFX(row->GetSound);
  return false;
}

void LC_Building_Base::OnButtonReceiveEquip(bool /*IsPlaySfx*/) {
  const auto onAnswer = [this, watch = m_bReceiveEquipmentNow.Watch(PendingRequest::untilNews)](
                            NW_Task* task) { return _onEquipmentAnswer(task); };
  NW_Request::Send(
      "actioncommand",
      {NW_Param::UInt("actiontype", AT_MISC_FACTORY_RECEIVE), NW_Param::UInt("buildingid", m_iBuildingID)},
      {this, onAnswer});
}

bool LC_Building_Base::_onEquipmentAnswer(NW_Task* task) {
  m_bReceiveEquipmentNow.End();
  const NW_DataForm& answer = *task->m_kResponseData;
  if (!NW_Request::IsAccepted(*task) || !answer.HaveKey("equipcsvid")) return false;
  const auto piece = std::make_shared<Protocol::ST_Vector4Int_PB>();
  piece->X = int32_t(Protocol::VectorType::VT_COMMANDER_ITEM);
  piece->Y = int32_t(answer.GetUint32("equipcsvid"));
  piece->W = 1;
  UI_Helper::ShowGetItemWindow({piece}, true);
  return false;
}

// ---------------------------------------------------------------- screens

void LC_Building_Base::OnButtonFixCityDurable() {
  AD_AudioManager::Instance()->PlaySFX(repairSound);
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_LEAGUE_CAPITALCITY_FIX");
}

void LC_Building_Base::OnButtonOpenStatuePage() {
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_STATUE");
}

void LC_Building_Base::OnButtonActive() {
  if (m_iBuildingTypeID == BuildingTypes::AirPlane) AD_AudioManager::Instance()->PlaySFX(airPlaneSound);
  if (m_iBuildingTypeID == BuildingTypes::GemMine) AD_AudioManager::Instance()->PlaySFX(gemMineSound);
  ScreenScript::Open("UI_SYSTEM_ACTIVE_TIP", "GetLuaTable", std::vector{m_iBuildingID});
}
