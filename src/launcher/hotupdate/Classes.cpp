#include "launcher/hotupdate/Classes.h"

#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/UI_GameStartProgress.h"

void Describe(engine::Class<GS_CDNManager>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<UI_GameStartProgress>& type) {
  using T = UI_GameStartProgress;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainProgressText>("m_kMainProgressText")
      .Field<&T::m_kCurrentStepSlider>("m_kCurrentStepSlider")
      .Field<&T::m_kTipsText>("m_kTipsText")
      .Field<&T::m_kClientVersion>("m_kClientVersion")
      .Field<&T::m_kHotUpdatePopup>("m_kHotUpdatePopup")
      .Field<&T::m_kForceUpdatePopup>("m_kForceUpdatePopup")
      .Field<&T::m_kConnectErrorPopup>("m_kConnectErrorPopup");
}

void Describe(engine::Class<UI_HotUpdatePopup>& type) {
  using T = UI_HotUpdatePopup;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kTopTitle>("m_kTopTitle")
      .Field<&T::m_kTipsText>("m_kTipsText")
      .Field<&T::m_kUpdateNow>("m_kUpdateNow")
      .Method<&T::OnButtonUpdate>("OnButtonUpdate")
      .Method<&T::OnButtonNotUpdate>("OnButtonNotUpdate");
}

void Describe(engine::Class<UI_ForceUpdatePopup>& type) {
  using T = UI_ForceUpdatePopup;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kTopTitle>("m_kTopTitle")
      .Field<&T::m_kContent>("m_kContent")
      .Field<&T::m_kUpdateNow>("m_kUpdateNow")
      .Method<&T::OnButtonUpdate>("OnButtonUpdate")
      .Method<&T::OnButtonQuit>("OnButtonQuit");
}

void Describe(engine::Class<UI_ConnectErrorPopup>& type) {
  type.Base<engine::Behaviour>().Method<&UI_ConnectErrorPopup::OnButtonQuit>("OnButtonQuit");
}

void RegisterHotUpdateClasses() {
  engine::Register<GS_CDNManager>("GS_CDNManager");
  engine::Register<UI_GameStartProgress>("UI_GameStartProgress");
  engine::Register<UI_HotUpdatePopup>("UI_HotUpdatePopup");
  engine::Register<UI_ForceUpdatePopup>("UI_ForceUpdatePopup");
  engine::Register<UI_ConnectErrorPopup>("UI_ConnectErrorPopup");
}
