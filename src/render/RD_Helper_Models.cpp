/*
 * Sets up and tears down a model for a detail view and switches GameMain's bloom along with it.
 * Load and unload belong together, as only UnLoadCharacterDetail calls SetBloomOptimizedInvisible.
 * Both return before they touch the bloom if the object has no RD_ModelBase.
 */
#include "app/GameMain.h"
#include "render/RD_Helper.h"
#include "render/units/RD_ModelBase.h"

void RD_Helper::LoadCharacterDetail(engine::SceneObject* kModel, int32_t iID,
                                    RD_ModelBase::ResourcesQuality eQuality, int32_t iLayer,
                                    int32_t iShowBackGround, int32_t iOverUI, engine::Rest args) {
  const auto model = kModel->Get<RD_ModelBase>();
  if (!model) return;
  GameMain::Instance()->SetBloomOptimizedVisible(iShowBackGround, iOverUI);
  model->Init(iID, eQuality, iLayer, args);
}

void RD_Helper::UnLoadCharacterDetail(engine::SceneObject* kModel) {
  const auto model = kModel->Get<RD_ModelBase>();
  if (!model) return;
  model->DestroyModel();
  GameMain::Instance()->SetBloomOptimizedInvisible();
}

void RD_Helper::SetMoelDefaultAnimationLua(engine::SceneObject* kModel, AnimationName eAnimation) {
  if (const auto model = kModel->Get<RD_ModelBase>()) model->SetDefaultAnimationType(eAnimation);
}
