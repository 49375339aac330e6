#include "engine/platform/Files.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/units/RD_ModelHero.h"
#include "render/units/RD_ModelUnit.h"
#include "render/units/UnitsFixture.h"
#include "support/WaitUntil.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;
using enum AnimationName;
constexpr auto quality = RD_ModelBase::ResourcesQuality::RQ_HIGHT_QUALITY;

struct ModelsTest : UnitsFixture {
  ModelsTest() {
    engine::Files::CreateFolder(folder / "package/Android");
    Package("pt_common_character.bd", {});
    Package("hr_marshal.bd", {"HR_Marshal", "HR_Marshal_L"});
    Package("tank_detail.bd", {"Tank_Detail"});
  }
  void Package(const std::string& bundle, const std::vector<std::string>& names) {
    engine::BundleWriter writer(bundle);
    for (const std::string& name : names) {
      writer.Add(name, "template", R"({"components": [{"$class": "Animator"},
        {"$class": "RD_Visible_Animator", "m_kAnimationList_ActorState": [
          {"m_eAnimationName": "IDLE_1", "m_fAnimationLength": 9}, {"m_eAnimationName": "BORN", "m_fAnimationLength": 1}]}]})");
      pools.AddPrefabPool(PrefabType::PT_ART_CHARACTER_SPLICE, name, true,
                          &UT_PrefabPoolManager::_loadResource);
    }
    writer.Save(folder / ("package/Android/" + bundle));
  }
  template <class T>
  T& Holder() {
    T& holder = SceneObject::New("holder").Add<T>();
    holder.m_kModelDummyNode = &holder.GetTransform();
    return holder;
  }
  bool Await(const std::function<bool()>& condition) {
    return WaitUntil([&] {
      app.Step(0.01f);
      UT_PrefabLoadingQueueManager::Instance()->OnUpdate();
      return condition();
    });
  }
  static bool IsOpen(const char* bundle) {
    return AssetBundleManager::Instance()->GetLoadedAssetBundle(bundle);
  }

  Ref<SceneObject> shown;
  const engine::Value onReady =
      engine::ToValue(RD_ModelBase::OnReady([this](auto* model) { shown = model; }));
};

TEST_F(ModelsTest, LoadsACommanderAndReleasesHimWithHisHolder) {
  auto& holder = Holder<RD_ModelHero>();
  holder.SetIsBattleModel(true);
  holder.Init(1, quality, 11, {"3", nullptr, onReady, true});
  ASSERT_TRUE(Await([&] { return bool(shown); }));
  EXPECT_EQ(shown->Name(), "HR_Marshal_L|");
  EXPECT_EQ(shown->Layer(), 11);
  EXPECT_EQ(shown->GetTransform().Parent(), &holder.GetTransform());

  holder.Init(77, quality, 11, {"3"});
  EXPECT_THAT(log, ElementsAre("Can't find hero data in csv,heroid = 77|HeroQuality = 3"));
  EXPECT_TRUE(shown);
  DestroyNow(holder.Owner());
  EXPECT_FALSE(shown);
  EXPECT_FALSE(IsOpen("hr_marshal.bd"));
  EXPECT_TRUE(IsOpen("pt_common_character.bd"));
}

TEST_F(ModelsTest, ReturnsToTheDefaultAnimation) {
  auto& holder = Holder<RD_ModelUnit>();
  holder.Init(tank, quality, 0, {BORN, nullptr, onReady});
  ASSERT_TRUE(Await([&] { return bool(shown); }));
  app.Step(0.9f);
  EXPECT_EQ(holder.GetCurrentAnimationName(), BORN);
  EXPECT_NEAR(holder.GetAnimationPhase(), 0.9f, 0.02f);
  app.Step(0.2f);
  const auto animator = shown->Get<RD_Visible_Animator>();
  EXPECT_EQ(animator->GetCurrentAnimaionName(), IDLE_1);
  EXPECT_TRUE(animator->m_kAnimationPlayConfig->m_bPlayLoop);
  for (int i = 0; i < 2; ++i) {
    holder.PlayAnimation(BORN, false, true);
    for (const float phase : {0.4f, 0.8f}) {
      app.Step(0.4f);
      EXPECT_NEAR(holder.GetAnimationPhase(), phase, 0.02f) << "it begins anew only once";
    }
  }
  holder.PlayAnimation(BORN, false, false);  // it goes on
  app.Step(0.3f);
  EXPECT_EQ(holder.GetCurrentAnimationName(), IDLE_1);
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(ModelsTest, KeepsEachModelMoving) {
  auto& holder = Holder<RD_ModelHero>();
  holder.SetDefaultAnimationType(BORN);
  for (const char* model : {"the first", "the second"}) {
    shown = nullptr;
    holder.Init(1, quality, 0, {"3", nullptr, onReady, true});
    ASSERT_TRUE(Await([&] { return bool(shown); }));
    for (int i = 0; i < 3; ++i) app.Step(0.9f);
    EXPECT_LT(holder.GetAnimationPhase(), 1) << model;
  }
}

TEST_F(ModelsTest, LoadsInSpiteOfAWrongArgument) {
  auto& holder = Holder<RD_ModelUnit>();
  holder.Init(tank, quality, 0, {BORN, "no function", onReady});
  ASSERT_TRUE(Await([&] { return holder.GetCurrentAnimationName() == BORN; }));
  EXPECT_FALSE(shown);
}

TEST_F(ModelsTest, LeavesNothingOfACancelledLoad) {
  const auto queue = UT_PrefabLoadingQueueManager::Instance();
  for (const bool isQueued : {false, true}) {
    auto& holder = Holder<RD_ModelUnit>();
    holder.Init(tank, quality, 0, {IDLE_1, nullptr, onReady});
    ASSERT_TRUE(!isQueued || Await([&] { return queue->QueueCount() > 0; }));
    DestroyNow(holder.Owner());
    ASSERT_TRUE(
        Await([&] { return !AssetBundleManager::Instance()->IsOpening() && queue->QueueCount() == 0; }));
    EXPECT_FALSE(engine::Scenes::FindFirst<RD_Visible_Animator>());
    EXPECT_FALSE(IsOpen("tank_detail.bd"));
  }
}

}  // namespace
