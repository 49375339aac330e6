// The commander on the player's page.
#include "app/GameMain.h"
#include "engine/graphics/Camera.h"
#include "engine/physics/Collider.h"
#include "render/units/RD_ModelBase.h"
#include "walks/Walk.h"

namespace {

TEST_F(Walk, Commander) {
  constexpr const char* page = "UI_SYSTEM_PLAYERINFO";
  LogIn();
  const auto game = GameMain::Instance();
  for (int visit = 0; visit < 2; ++visit) {
    Tap({mainScreen, "Player"});
    SeeScreen(page);
    const auto model = game->m_kUI3DRenderNode->Owner()->GetBelow<RD_ModelBase>();
    const auto plays = [&](AnimationName name) {
      return [=] { return model->GetCurrentAnimationName() == name; };
    };
    WaitUntil(plays(AnimationName::Hero_Idle));
    Picture("at-ease");

    for (const auto& part : model->Owner()->GetAllBelow<engine::BoxCollider>()) {
      if (part->Surface() != (visit == 0 ? "Head" : "Right_Forearm")) continue;
      const engine::Vector3 middle = part->GetTransform().ToWorld(part->Center());
      Tap(engine::Vector2(game->m_kUI3DRenderCamera->WorldToViewport(middle)));
    }
    WaitUntil(plays(visit == 0 ? AnimationName::Hero_Head : AnimationName::Hero_RightHand));
    Picture("tapped", 0.7f);
    WaitUntil(plays(AnimationName::Hero_Idle));

    Back();
    SeeNoScreen(page);
    WaitUntil([&] { return !model; });
  }

  Tap({mainScreen, "Player"});
  Tap({page, "Rename"});
  engine::Input::Current().Type("Rowan");  // takes the place of the former name
  PressKey(engine::Key::Enter);
  Tap({page, "Close"});
  SeeText({mainScreen, "Player/Name"}, "Rowan");
}

}  // namespace
