#include "city/buildings/ActionRing.h"

#include "app/GameMain.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

static constexpr const char* screen = "UI_SYSTEM_BUILDING_ACTION_LIST";

void ActionRing::Open(engine::Transform* anchor) {
  const UI_Manager::LoadCallback follow{anchor, [anchor](engine::SceneObject* ring) {
                                          if (const auto follower = ring->Get<UI_Utility_FollowTransform>()) {
                                            follower->followCamera =
                                                GameMain::Instance()->m_kMainCamera->GetCityCamera();
                                            follower->SetTargetTransform(anchor);
                                          }
                                          ScreenScript::Call(*ring, "UpdatePos");
                                        }};
  UI_Manager::Instance()->LoadUISystem(screen, follow);
}

void ActionRing::Close() {
  UI_Manager::Instance()->UnLoadUISystem(screen);
}
