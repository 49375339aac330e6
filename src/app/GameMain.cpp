#include "app/GameMain.h"

void GameMain::OnCreated() {}
void GameMain::OnStarted() {
  m_bInitFinish = IsForUIView;
}
void GameMain::OnStep() {}
void GameMain::SetBloomOptimizedInvisible() {}
engine::RenderTexture* GameMain::Get3DRenderTextureWithoutReset() {
  return nullptr;
}
void GameMain::SetUIRenderTexture() {}
