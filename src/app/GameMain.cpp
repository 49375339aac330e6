#include "app/GameMain.h"

void GameMain::OnCreated() {}
void GameMain::OnStarted() {
  m_bInitFinish = IsForUIView;
}
void GameMain::OnStep() {}
void GameMain::SetBloomOptimizedInvisible() {}
