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
      .Field<&T::m_kClientVersion>("m_kClientVersion");
}

void RegisterHotUpdateClasses() {
  engine::Register<GS_CDNManager>("GS_CDNManager");
  engine::Register<UI_GameStartProgress>("UI_GameStartProgress");
}
