/*
 * Fills the application's machine with its launch, login, playing and cut scene states, launch
 * being the default.
 */
#include "app/SM_Machine_GameApp.h"

#include "app/SM_State_GameApp.h"
#include "engine/core/Class.h"

void SM_Machine_GameApp::InitStateMachine() {
  SM_Machine_Base::InitStateMachine();
  m_eDefaultStateType = SM_Define::StateType_GameApp_Launch;
  const auto add = [this](std::unique_ptr<SM_State_Base> kState) {
    // Init has to come first: it sets the type that serves as the map key. Without it all would be
    // filed under 0 and only the first kept.
    kState->Init();
    _addStateToMap(std::move(kState));
  };
  add(std::make_unique<SM_State_GameLaunch>());
  add(std::make_unique<SM_State_GameLogin>());
  add(std::make_unique<SM_State_GamePlaying>());
  add(std::make_unique<SM_State_GameCutScene>());
}

void Describe(engine::Class<SM_Machine_GameApp>& type) {
  type.Base<SM_Machine_Base>();
}
