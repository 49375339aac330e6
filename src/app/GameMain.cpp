#include "app/GameMain.h"

#include "net/NW_Param.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/AS_UserInfo.h"

void GameMain::OnCreated() {}
void GameMain::OnStarted() {
  m_bInitFinish = IsForUIView;
}
void GameMain::OnStep() {}

std::shared_ptr<NW_Param_ULong> GameMain::GetUidParam() const {
  return std::make_shared<NW_Param_ULong>("uid", GetPlayerId());
}

uint64_t GameMain::GetPlayerId() const {
  return m_kAS_UserInfo ? m_kAS_UserInfo->UserID() : 0;
}

engine::Ref<CA_Controller_Base> GameMain::GetMainCameraCtrl() const {
  return m_kMainCamera->GetCameraController();
}
