// What the sandbox's shows don't meet: loads whose screen goes, scenes, scripts as players, and rarer clips.
#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/platform/Preferences.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "tutorial/story/CutScenes.h"
#include "tutorial/story/LC_CutSceneManager.h"
#include "tutorial/story/LC_DrawCardDirector.h"
#include "tutorial/story/TimelineClips.h"
#include "ui/core/UI_Manager.h"
#include "walks/Walk.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Scenes;

constexpr char show[] = "World_Guide_01";

struct CutSceneTest : Walk {
  CutSceneTest() { LogIn(); }

  static LC_CutSceneManager& Manager() { return *LC_CutSceneManager::Instance(); }
  static size_t Copies() { return Scenes::FindAll<LC_CutScene_TimeLine>().size(); }
  static bool IsBundleOpen() {
    return AssetBundleManager::Instance()->GetLoadedAssetBundle(
        UT_PrefabPoolManager::PrefabType::PT_CUT_SCENE);
  }
  static void Run(const std::string& script) {
    LC_LuaManager::Instance()->LuaState()->RunText(script, "test");
  }
  static std::string Heard() {
    return LC_LuaManager::Instance()->LuaState()->Globals().Get<std::string>("heard");
  }
};

TEST_F(CutSceneTest, GivesBackAllThatItLoads) {
  Manager().LoadCutScene(show);
  Manager().LoadCutScene(show);
  WaitUntil([] { return Copies() == 2; });
  for (const char* name : {"Other", show}) Manager().UnloadCutScene(name);
  EXPECT_EQ(Copies(), 1);
  EXPECT_TRUE(IsBundleOpen());
  Manager().UnloadCutScene(show);
  EXPECT_FALSE(IsBundleOpen());
  ExpectError("There is no cut scene Other");
  Manager().LoadCutScene("Other");
  Run(R"(
    local scenes = LC_CutSceneManager.Instance
    for _, load in ipairs({"LoadCutScene", "LoadCutScenePrefab"}) do
      assert(not pcall(scenes[load], scenes, "World_Scene_01", scenes.Owner), load)
      assert(not pcall(scenes[load], scenes, "World_Scene_01", scenes.Owner, print), load)
    end)");
  EXPECT_FALSE(IsBundleOpen());

  AssetBundleManager::Instance()->LoadSceneAssetBundle("3dui.bd", false);
  SceneObject& screen = SceneObject::New("Screen");
  const auto never = [](engine::Object*) { ADD_FAILURE() << "nobody waits for it"; };
  Manager().LoadCutScene(show, &screen, never, never);
  Manager().RunTask(Manager().AsynloadScene("3DUI", &screen, never, never));
  engine::DestroyNow(&screen);
  Pass(2);
  EXPECT_EQ(Copies(), 0);
  EXPECT_FALSE(IsBundleOpen());
  EXPECT_FALSE(Scenes::Find("3DUI"));

  ExpectError("Load Scene Error 3DUI");  // it has no timeline
  Manager().RunTask(Manager().AsynloadScene("3DUI", Manager().Owner(), never, never));
  Pass(2);
}

TEST_F(CutSceneTest, LeavesNoFilmBehindAWindowThatHasClosed) {
  constexpr const char* window = "UI_SYSTEM_CUTSCENE_WINDOW_MINE";
  for (const int frames : {2, 3, 2, 3, 2, 3}) {  // the film comes in the third frame or the fourth
    UI_Manager::Instance()->LoadUISystem(window);
    Pass(frames * frameTime);
    UI_Manager::Instance()->UnLoadUISystem(window);
    Pass(0.5f);
    EXPECT_EQ(Copies(), 0) << "closed after " << frames << " frames";
  }
}

TEST_F(CutSceneTest, AHeroMayJoinInTheFrameInWhichTheCardShowComes) {
  const auto cards = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      UT_PrefabPoolManager::PrefabType::PT_MODEL, "DrawCard");
  cards->Get<LC_DrawCardDirector>()->OnPlayDrawCardHighPool();
  Pass(0.1f);
  EXPECT_TRUE(Scenes::FindObject("DrawHigh")->Get<engine::Sequence>()->IsPlaying());
}

TEST_F(CutSceneTest, PlaysOneAtATime) {
  Ref<LC_CutScene_TimeLine> timeLines;
  Manager().LoadCutScene(
      show, Manager().Owner(),
      [&](engine::Object* player) { timeLines = dynamic_cast<LC_CutScene_TimeLine*>(player); }, {});
  WaitUntil([&] { return bool(timeLines); });
  EXPECT_FALSE(engine::Camera::Main());
  const auto playing = [&] {
    std::string marks;
    for (const auto& each : timeLines->diretor) marks += each->IsPlaying() ? 'x' : '-';
    return marks;
  };
  Manager().StartCutScene(timeLines);
  timeLines->PlayNext();
  timeLines->Play(4);
  EXPECT_EQ(playing(), "-x--");
  timeLines->Play(3);
  timeLines->PlayNext();
  EXPECT_EQ(playing(), "----");

  timeLines->Play(0);
  LC_LuaComponent::AddLuaComponent(&SceneObject::New("Scripted"), "ui/text");  // any module will do
  Run(R"(
    heard = ""
    local module = SceneObject.Find("Scripted"):Get("LC_LuaComponent").LuaModule
    function module.StartCutScene() heard = heard .. "<" end
    function module.UpdateCutScene() heard = heard .. "." return #heard < 4 end
    function module.EndCutScene() heard = heard .. ">" end
    LC_CutSceneManager.Instance:StartCutScene(SceneObject.Find("Scripted"):Add("LC_CutScene_LuaScript")))");
  EXPECT_EQ(playing(), "----");
  Pass(1);
  EXPECT_EQ(Heard(), "<...>");
}

TEST_F(CutSceneTest, AMeshAnimationMayLeaveTheChildrenAlone) {
  Manager().LoadCutScene(show);
  WaitUntil([] { return Copies() == 1; });
  const Ref<SceneObject> stage = Scenes::FindFirst<LC_CutScene_TimeLine>()->Owner();
  const auto tank = stage->GetBelow<engine::BakedClipPlayer>(true);
  auto& sequence = SceneObject::New("Timeline").Add<engine::Sequence>();
  auto& clip = sequence.Owner()->Add<MeshAnimation>();
  const auto play = [&](SceneObject* figures, int32_t index) {
    clip.gameObject = figures;
    clip.animationIndex = index;
    sequence.Play();
    Pass(2);
    return tank->IsPlaying() ? tank->CurrentClip() : "";
  };
  clip.bChild = false;
  clip.wrapMode = MeshAnimation::Wrap::Once;
  EXPECT_EQ(play(stage, 1), "idle");
  EXPECT_EQ(play(tank->Owner(), 9), "idle");
  EXPECT_EQ(play(tank->Owner(), 1), "run");
  EXPECT_EQ(play(tank->Owner(), 1), "") << "the clip's wrap counts when the figure is playing it already";
}

TEST_F(CutSceneTest, CountsFirstTapsForEachPlayer) {
  Run(R"(
    local counters = LC_CutSceneManager.Instance
    counters.ClickActioMonster = 3
    counters.ClickActioMonster = -3
    heard = counters.ClickActioMonster .. " " .. counters.ClickActionMine)");
  EXPECT_EQ(Heard(), "3 0");
  EXPECT_EQ(engine::Preferences::Shared().GetInt(std::to_string(GameMain::Instance()->GetPlayerId() + 95) +
                                                 "ClickActionMonster"),
            3);
}

}  // namespace
