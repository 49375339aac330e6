#pragma once

#include "app/SM_State_Base.h"

// The states of the application. Each lasts until another is asked for.
class SM_State_GameApp : public SM_State_Base {
 public:
  explicit SM_State_GameApp(int32_t eType) : m_eType(eType) {}
  void Init() override { m_iStateType = m_eType; }
  StateProcessResult StateProcess(SM_Machine_Base&, double, float, double) override {
    return PROCESS_CANFINISH;
  }

 private:
  const int32_t m_eType;
};

class SM_State_GameLaunch : public SM_State_GameApp {
 public:
  SM_State_GameLaunch();
  void StateStart(SM_Machine_Base& kMachine, double fCurrentTime, float fDeltaTime) override;
};

class SM_State_GameLogin : public SM_State_GameApp {
 public:
  SM_State_GameLogin();
  void StateStart(SM_Machine_Base& kMachine, double fCurrentTime, float fDeltaTime) override;
  void StateEnd(SM_Machine_Base& kMachine, double fCurrentTime, float fDeltaTime) override;

  static constexpr const char* CG_PLAYED = "CG_PLAYED";  // preference: the opening video was shown
};

class SM_State_GamePlaying : public SM_State_GameApp {
 public:
  SM_State_GamePlaying();
  void StateStart(SM_Machine_Base& kMachine, double fCurrentTime, float fDeltaTime) override;
};

class SM_State_GameCutScene : public SM_State_GameApp {
 public:
  SM_State_GameCutScene();
  void StateStart(SM_Machine_Base& kMachine, double fCurrentTime, float fDeltaTime) override;

  // Above 0 once the opening cut scene has played on this device.
  static int32_t FirstEnterGamePlayCutScene();
  static void SetFirstEnterGamePlayCutScene(int32_t iValue);
  static constexpr const char* FIRST_ENTER_GAME_PLAY_CUTSCENE = "FirstEnterGamePlayCutScene";
};

// The machine of the application doesn't know this one: the video plays when the login state starts.
class SM_State_GamePlayVideo : public SM_State_GameApp {
 public:
  SM_State_GamePlayVideo();
  void StateStart(SM_Machine_Base& kMachine, double fCurrentTime, float fDeltaTime) override;
  void StateEnd(SM_Machine_Base& kMachine, double fCurrentTime, float fDeltaTime) override;
};
