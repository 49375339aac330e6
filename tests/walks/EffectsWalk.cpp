// What the game is drawn with: the developers' screen of effects, and the effects on the main screen.
#include "app/GameMain.h"
#include "engine/effects/Ribbons.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "walks/Walk.h"

namespace {

TEST_F(Walk, Effects) {
  constexpr const char* screen = "UI_SYSTEM_EFFECTS";
  LogIn();
  const engine::SceneObject& stage = *GameMain::Instance()->m_kUI3DRenderNode->Owner();
  for (int visit = 0; visit < 2; ++visit) {
    Console(std::string("ui ") + screen);
    SeeScreen(screen);
    WaitUntil([&] { return stage.GetBelow<engine::SpriteRenderer>(); });
    Picture("every-kind", 0.45f);

    EXPECT_NEAR(stage.GetBelow<engine::LineRenderer>()->Points().back().Length(), 2.7f, 0.2f)
        << "the beam ends at the tank";

    const auto sprite = stage.GetBelow<engine::SpriteRenderer>();
    WaitUntil([&] { return sprite->GetSprite()->Name().find("Angle090") != std::string::npos; });
    WaitUntil([] { return engine::Scenes::FindObject("FX_Showcase_Hit(Clone)"); });
    Picture("shell-hits", 0.2f);
    Tap({screen, "Close"});
    SeeNoScreen(screen);
    EXPECT_EQ(stage.GetTransform().ChildCount(), 0);
  }

  for (const auto& [effect, step] : {std::pair{"FX_UI_Metal", "money-bursts"},
                                     {"FX_model_mine_Gas_01", "money-flies"},
                                     {"FX_cloud_Spread_04_sankai", "clouds"}}) {
    engine::Transform* overlay = UI_Manager::Instance()->m_kOverlayScreenUIRoot;
    UI_Helper::SetAboveUI(UI_Helper::AllocGFX(effect, overlay, 1, true), overlay);
    Picture(step, 0.35f);
    Pass(1);
  }
}

}  // namespace
