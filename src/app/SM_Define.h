#pragma once

struct SM_Define {
  // The application's; other machines count their own from 100, too.
  enum StateType {
    StateType_NONE = 0,
    StateType_GameApp_Launch = 100,
    StateType_GameApp_PlayVideo = 101,
    StateType_GameApp_InGameCutScene = 102,
    StateType_GameApp_Login = 103,
    StateType_GameApp_Playing = 104
  };
};
