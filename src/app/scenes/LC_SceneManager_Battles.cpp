#include "app/GameMain.h"
#include "app/scenes/BattleScenes.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/front/BattleScripts.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/codecs/Text.h"
#include "net/NW_DataForm.h"
#include "net/NW_Request.h"
#include "protocol/Battle.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_Mail.h"
#include "ui/core/UI_Manager.h"
#include "util/UT_Helper.h"
#include "world/overview/LC_SmallWorldMapController.h"

void LC_SceneManager::StartFight(uint64_t mailid, uint32_t targetcityid, bool bUseAR) {
  m_iBattleMailID = mailid;
  m_iTargetCityID = targetcityid;
  m_bUserAR = bUseAR;
  if (!bUseAR) ShowScene(SceneType::ST_FIGHT_REPLAY);
}

void LC_SceneManager::TryGetBattleInfoIfNotExist(uint64_t mailID) {
  Store<AS_Mail>()->GetBattleInfo(mailID);
}

void LC_SceneManager::LoadScene_ECS_Battle(uint64_t mailid, uint32_t atkId, bool defIsCommander,
                                           uint32_t id) {
  m_iBattleMailID = mailid;
  m_iAtkUID = atkId;
  m_bDefIsCommander = defIsCommander;
  m_iTargetCityID = defIsCommander ? 0 : id;
  m_iTargetUid = defIsCommander ? id : 0;

  LC_ECSBattleManager::Instance()->EndScriptedMode();
  const engine::Ref<GameMain> game = GameMain::Instance();
  BattleController::Instance()->RevertUnitColor = atkId != game->GetPlayerId();
  ECSBattleData* battle = ECSBattleData::Instance();
  battle->IsPvE = false;
  const std::shared_ptr<Protocol::ST_BattleInfo_PB> report = Store<AS_Mail>()->GetBattleInfo(mailid);
  if (report) battle->IsAtkWin = report->isAtkWin;
  if (!battle->UpdateAssetData(report)) {
    UT_Helper::Log(UT_Helper::LogLevel::LL_ERROR,
                   engine::Concat("不存在战斗数据,请重新加载 -- 邮件ID:", mailid));
    return;
  }
  LoadScene_ECS();
}

void LC_SceneManager::LoadScene_ECS_PvE(int32_t mapID, bool isWin,
                                        std::shared_ptr<Protocol::ST_BattleInfo_PB> battleInfo,
                                        std::shared_ptr<Protocol::ST_Vector4IntList_PB> rewards,
                                        int32_t star) {
  m_iBattleMailID = 0;
  m_iAtkUID = static_cast<uint32_t>(GameMain::Instance()->GetPlayerId());
  m_bDefIsCommander = false;
  m_iTargetCityID = m_iTargetUid = 0;

  LC_ECSBattleManager::Instance()->EndScriptedMode();
  BattleController::Instance()->RevertUnitColor = false;  // the player attacks
  ECSBattleData* battle = ECSBattleData::Instance();
  battle->SavePvEData(static_cast<uint32_t>(mapID), isWin, std::move(rewards), static_cast<uint32_t>(star));
  battle->IsAtkWin = mapID != 0 ? star != 0 : isWin;
  if (battle->UpdateAssetData(battleInfo))
    LoadScene_ECS();
  else
    UT_Helper::Log(UT_Helper::LogLevel::LL_ERROR, "战斗数据异常");
}

void LC_SceneManager::LoadScene_ECS(SceneType eSceneType) {
  LC_SmallWorldMapController::CloseOverview();  // now, since it shows the main screen again
  UI_Manager::Instance()->HideAllSystemUI();
  BattleController::InitAndLoadUI();
  if (eSceneType == SceneType::ST_NONE)
    eSceneType = ECSBattleData::Instance()->HasWallInThisBattle ? SceneType::ST_ECS_PLAIN_BATTLE
                                                                : SceneType::ST_ECS_DESERT_BATTLE;
  NotifySceneStartChange(eSceneType);
  _leaveFor(eSceneType);
  _showOrLoad(eSceneType);
}

void GiveUpBattleScreen(SceneType lost, SceneType instead) {
  if (!IsECSBattle(lost) || IsBattle(instead)) return;
  LC_ECSBattleManager::Instance()->EndScriptedMode();
  BattleScripts::Close(BattleScripts::battleScreen);
  UI_Manager::Instance()->ReshowAllSystemUI();
}

void LC_SceneManager::ReplayECSBattle() {
  const engine::Ref<BattleController> battle = BattleController::Instance();
  battle->ResetAllData();
  battle->CreateAllBattleAssets();
  battle->ReInitUIData();
}

void LC_SceneManager::UnloadECSBattleScene(bool onlyUnload) {
  BattleController::SetScreenOrientation(false);
  UI_Manager::Instance()->ReshowAllSystemUI();
  // The battle may have been left already, or may never have come: then this is the city or the world.
  if (!IsBattle(m_kWantedLevel ? m_kWantedLevel->type : m_eCurrentShowScene)) return;
  OnUnLoadScene(m_eCurrentShowScene);
  if (const std::string* name = m_kSceneResConfigMap.Find(m_eCurrentShowScene))
    Pv_SceneLoader::UnloadLevel(*name);
  if (!onlyUnload) ShowScene(m_eLastShowScene);
}

bool LC_SceneManager::ReplayBattle(NW_Task* data) {
  const auto answer = data->m_kResponseData->GetProtocolBuff<Protocol::ST_AirShipChanllangeRet_PB>("ret");
  if (answer)
    LoadScene_ECS_PvE(static_cast<int32_t>(answer->AirShipCfgid), answer->IsWin, answer->Replay,
                      answer->Rewards, static_cast<int32_t>(answer->Star));
  return true;
}

bool LC_SceneManager::PlayBattle(NW_Task* /*data*/) {
  ReplayECSBattle();
  return true;
}

bool LC_SceneManager::ReplayCityEventBattle(NW_Task* data) {
  if (!NW_Request::IsAccepted(*data)) return true;
  const NW_DataForm& answer = *data->m_kResponseData;
  const auto report = answer.GetProtocolBuff<Protocol::ST_BattleInfo_PB>("battle_info");
  const auto rewards = answer.GetProtocolBuff<Protocol::ST_Vector4IntList_PB>("battle_reward");
  LoadScene_ECS_PvE(0, answer.GetInt32("battle_result") == 1, report, rewards, 0);
  return true;
}

void LC_SceneManager::LoadBattleScene(const std::string& kSceneResName, bool unLoadCurScene) {
  NotifySceneStartChange(SceneType::ST_FIGHT_SAND);
  if (!m_kWantedLevel && !IsBattle(m_eCurrentShowScene)) m_eLastShowScene = m_eCurrentShowScene;
  if (!_find(SceneType::ST_FIGHT_SAND)) m_bMapLoading = true;
  if (unLoadCurScene)
    OnUnLoadScene(m_eCurrentShowScene);
  else
    _hideScene(m_eCurrentShowScene);
  _loadLevel(SceneType::ST_FIGHT_SAND, kSceneResName);
}
