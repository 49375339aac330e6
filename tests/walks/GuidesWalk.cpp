// A player lets the guides lead him. They are started as scripts start them.
#include "app/GameMain.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/graphics/Screen.h"
#include "render/animation/RD_Visible_Animator.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_LocalAction.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "tutorial/recommended/UI_System_RecommendTutorial.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "walks/Walk.h"

namespace {

constexpr const char* guide = "UI_SYSTEM_RECOMMEND_TUTORIAL";
constexpr int32_t energyTower = 1190000;

void Call(const std::string& operation) {
  LC_LuaManager::Instance()->LuaState()->RunText("LC_RecTutorialManager.Instance:" + operation, "walk");
}
void GoFor(const std::string& goal) {
  Call("StartMissionConditionTutorial(UT_Helper.ParseVectorInt4Parameter('" + goal + "'))");
}
bool Runs(Protocol::ActionType job) {
  return Store<AS_LocalAction>()->GetActionCount(job) > 0;
}

TEST_F(Walk, Guides) {
  // The frame lies on the target, and takes the tap for it.
  const auto middle = [](const engine::Ref<engine::SceneObject>& object) {
    const auto corners = object->GetRect()->Corners();
    return (corners[0] + corners[2]) / 2;
  };
  const auto follow = [&](const Target& target, const std::string& picture) {
    const auto wanted = See(target);
    Picture(picture, 1);
    const auto frame = See({guide, "Target"});
    EXPECT_LT(Distance(middle(frame), middle(wanted)), 10) << picture;
    Tap({guide, "Target"});
  };
  LogIn();

  UI_Manager::Instance()->LoadUISystem(guide);
  const auto overlay = UI_System_RecommendTutorial::Find();
  overlay->SetMainNodeEnable(false, true, false);
  overlay->SetTalkTutorial(*LC_StoryTalkSection::ReadTalk("20006001", "Hero=4500016|64000003|#4490c0|0|0|81"),
                           {}, {}, true, false, true);
  for (const AnimationName name : {AnimationName::Hero_Welcome, AnimationName::IDLE_1})
    WaitUntil([&] {
      const auto hero = GameMain::Instance()->m_kUI3DRenderNode->Owner()->GetBelow<RD_Visible_Animator>();
      return hero && hero->GetCurrentAnimaionName() == name && hero->GetCurrentAnimation()->GetPhase() > 0.4f;
    });
  overlay->OnBgButtonClick();

  Call("StartMissionTutorial(1)");
  See({guide, "TalkModel"});
  SeeText({guide, "TalkName"}, "Bolt");
  Picture("greeting", 1);
  TapTwice({guide, "Talk"});  // completes the line, and leaves it there to be read
  Picture("talk");
  Tap({guide, "Talk"});
  SeeNo({guide, "Talk"});  // he has no missions to be pointed at; the next guide takes over

  GoFor("1 1190000 0 2");
  follow({mainScreen, "BuildButton"}, "build");
  follow({"UI_SYSTEM_FREE_STYLE_BUILD", "UIComponent_FreedomBuild|1190000/BtnSelf"}, "list");
  follow({"UI_SYSTEM_BUILDING_CONFIRM", "ConfirmButton"}, "confirm");
  SeeNoScreen(guide);
  WaitUntil([] { return Runs(Protocol::ActionType::AT_BUILD_EMPTY); });
  Skip(25);
  EXPECT_EQ(Store<AS_Building>()->GetBuildingCount(energyTower), 2);

  GoFor("1 1020000 2 1");
  follow({"UI_SYSTEM_BUILDING_ACTION_LIST", "Btn_Action_Upgrade"}, "upgrade");
  SeeNoScreen(guide);
  ConfirmOrder();
  WaitUntil([] { return Runs(Protocol::ActionType::AT_BUILD_LEVELUP); });

  GoFor("5 0 0 1");
  See({guide, "Arrow"});
  Picture("laboratory", 1);
  const engine::Vector2 arrow = Target(guide, "Arrow").Find()->pixel,
                        screen = engine::Screen::Current().Size();
  Tap(engine::Vector2{arrow.x / screen.x, arrow.y / screen.y});
  follow({"UI_SYSTEM_BUILDING_ACTION_LIST", "Btn_Action_Research"}, "research");
  SeeNoScreen(guide);
  Tap({"UI_SYSTEM_ORDER", "Close"});

  GoFor("25 0 0 1");
  See({guide, "Arrow"});
  Picture("bag", 1);
  const auto ignore = [](engine::Value::List) {};
  UI_TipManager::Instance()->ShowCommonTips(11000409, ignore, ignore);
  Tap({"UI_SYSTEM_COMMON_TIPS_CSHARPE", "No"});
  Pass(0.5f);
  SeeScreen(guide);
  Tap("Troops");  // beside it
  SeeNoScreen(guide);
  EXPECT_FALSE(LC_RecTutorialManager::Instance()->HaveTutorial());
  Tap({"UI_SYSTEM_UNITS", "Close"});

  GoFor("2 0 0 1");
  follow({mainScreen, "MapButton"}, "world");
}

}  // namespace
