#include "city/BuildingsFixture.h"
#include "city/jobs/JobProgress.h"
#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "city/jobs/UI_BuildingEmptyProgress.h"
#include "city/jobs/UI_Main_AccelerationItem.h"
#include "city/jobs/UI_ProductionResoureProcess.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "render/effects/RD_Gfx.h"
#include "stores/city/AS_LocalAction.h"
#include "ui/anim/UT_AnimaManager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using Entry = Protocol::ST_LocalActionEntry_PB;
using Effect = LC_Building_Base::EnumBuildingEffect;
using enum UT_PrefabPoolManager::PrefabType;

constexpr const char* barName = "UI_BuildingEmptyProgress";
constexpr const char* bubbleName = "UI_ProductionResourceProcess";
constexpr uint64_t now = 5000;

template <class T>
T* AddPart(SceneObject& whole) {
  return &SceneObject::NewRect("part", &whole.GetTransform()).Add<T>();
}

struct JobsTest : BuildingsFixture {
  JobsTest() {
    SceneObject& bar = Template(PT_UI, barName);
    bar.Add<UI_Utility_FollowTransform>();
    auto& progress = bar.Add<UI_BuildingEmptyProgress>();
    for (auto* icon : {&progress.m_kUpgradeIcon, &progress.m_kRecruitIcon, &progress.m_kRescueIcon,
                       &progress.m_kScienceIcon})
      *icon = AddPart<engine::Image>(bar)->Owner();
    progress.m_kUISlider_Progress = AddPart<engine::Slider>(bar);
    progress.m_kTime = AddPart<engine::Text>(bar);

    SceneObject& bubble = Template(PT_UI, bubbleName);
    auto& process = bubble.Add<UI_ProductionResoureProcess>();
    process.m_kFollowTransform = &bubble.Add<UI_Utility_FollowTransform>();
    process.m_kCashIcon = AddPart<engine::Image>(bubble);

    Fill(LC_DBManager::Instance()->m_kCSVGameConfig,
         {{.ID = 1, .EnumName = "CollectTime", .ValueString = "0 2"}});
    time.SetServerTime(now);
    Store<AS_LocalAction>()->UpdateAsset();
  }

  static Entry Running(uint32_t id, uint32_t type, uint32_t building, uint64_t start = now - 600) {
    return {.actionid = id,
            .actiontype = type,
            .buildingID = building,
            .starttime = start,
            .remaintime = 3600,
            .totaltime = 3600};
  }
  static void Send(const std::vector<Entry>& jobs) {
    Protocol::ST_LocalActionAsset_PB value;
    for (const Entry& job : jobs) value.actionList.push_back(One(job));
    Tell("as_localaction", value);
  }
  static Ref<LC_LocalAction_Base> JobOf(uint32_t id) { return Store<AS_LocalAction>()->FindAction(id); }
  template <class T>
  Ref<T> Shown() const {
    return stage.low.Owner()->GetBelow<T>();
  }
  bool Follows(const Building& building) const {
    return Shown<UI_BuildingEmptyProgress>()->Get<UI_Utility_FollowTransform>()->TargetTransform() ==
           &building->GetTransform();
  }
};

TEST_F(JobsTest, CountByTheServersClock) {
  struct Case {
    uint64_t start, remain, left, spedUp;
  };
  for (const Case& each : {Case{now - 600, 3600, 3000, 0},
                           {now - 600, 1800, 1200, 1800},
                           {now - 600, 4000, 3000, 0},
                           {now - 600, 0x80000000, 3000, 0},
                           {now + 10, 3600, 3610, 0},
                           {now - 4000, 3600, 0, 0}}) {
    Entry job = Running(1, 206, 2, each.start);
    job.remaintime = each.remain;
    Send({job});
    EXPECT_EQ(JobOf(1)->GetActionLeftTime(), each.left);
    EXPECT_EQ(JobOf(1)->GetActionSpeedUpTime(), each.spedUp);
    EXPECT_EQ(JobOf(1)->UpdateAction(), each.left > 0);
  }
  EXPECT_EQ(InUse(PT_UI, barName), 0u) << "a plain job shows nothing";
  EXPECT_EQ(JobProgress(0, 0), 1);
  EXPECT_EQ(JobProgress(10, 20), 0);
}

TEST_F(JobsTest, OnlyConstructionAndResearchEndFree) {
  Send({Running(1, 2, 2, now - 3300), Running(2, 501, 1, now - 3299), Running(3, 201, 3, now - 3599)});
  EXPECT_FALSE(JobOf(1)->CanUseFreeAcceleration()) << "there is no such VIP level";
  Fill(LC_DBManager::Instance()->m_kCSVVIP, {{.ID = 0, .FreeTime = 300}});
  EXPECT_TRUE(JobOf(1)->CanUseFreeAcceleration());
  EXPECT_FALSE(JobOf(2)->CanUseFreeAcceleration());
  EXPECT_FALSE(JobOf(3)->CanUseFreeAcceleration());
}

TEST_F(JobsTest, AnUpgradeShowsItsBarWhileTheCityIsShown) {
  const Building camp = city->FindBuilding(2);
  Send({Running(1, 2, 2)});
  const auto bar = Shown<UI_BuildingEmptyProgress>();
  ASSERT_TRUE(bar);
  EXPECT_TRUE(Follows(camp));
  EXPECT_EQ(camp->CurBuildingEffect(), Effect::Upgrading);
  EXPECT_TRUE(bar->m_kUpgradeIcon->ActiveSelf() && !bar->m_kRecruitIcon->ActiveSelf());
  EXPECT_EQ(bar->m_kTime->Content(), "00:50:00");
  Pass(0.5f);
  EXPECT_NEAR(bar->m_kUISlider_Progress->Value() * 3600, 600.5f, 0.3f) << "it glides between two seconds";
  Pass(1);
  EXPECT_EQ(bar->m_kTime->Content(), "00:49:59");

  city->HideScene();
  EXPECT_EQ(InUse(PT_UI, barName), 0u);
  EXPECT_EQ(camp->CurBuildingEffect(), Effect::None);
  city->ShowScene();
  EXPECT_EQ(InUse(PT_UI, barName), 1u);
  city->ShowSmallMap();
  Pass(0.5f);
  EXPECT_EQ(InUse(PT_UI, barName), 0u);
  EXPECT_EQ(camp->CurBuildingEffect(), Effect::None);
  city->HideSmallMap();
  EXPECT_EQ(InUse(PT_UI, barName), 1u);
  Send({});
  EXPECT_EQ(InUse(PT_UI, barName), 0u);
  EXPECT_EQ(camp->CurBuildingEffect(), Effect::None);
}

TEST_F(JobsTest, OnlyTheServerEndsAJob) {
  Send({Running(7, 2, 2)});
  JobOf(7)->RequestEndAction();
  EXPECT_THAT(Sent("actionend", 1), testing::ElementsAre(testing::StartsWith("actionid=7")));
  EXPECT_TRUE(JobOf(7)->IsShowAction());
}

TEST_F(JobsTest, ConstructionFindsABuildingThatComesAfterIt) {
  Send({Running(1, 1, 4)});
  Receive(Start({{4, mineType, 40, 40, 0}}));
  Pass(0.5f);
  EXPECT_TRUE(Follows(city->FindBuilding(4)));
  EXPECT_EQ(city->FindBuilding(4)->CurBuildingEffect(), Effect::BuildEmpty);

  Store<AS_LocalAction>()->ReUse();
  Pass(0.5f);
  EXPECT_EQ(InUse(PT_UI, barName), 0u) << "a forgotten job leaves no bar";
}

TEST_F(JobsTest, MinesOfferTheirResourceAgainAfterEachCollection) {
  object.Add<UT_AnimaManager>();
  Receive(Start({{4, mineType, 40, 40}}));
  Send({Running(1, 350, 3), Running(2, 350, 4, now)});
  Pass(0.5f);
  ASSERT_EQ(InUse(PT_UI, bubbleName), 1u) << "the second one has only just begun";

  server.On("/collectresource", {.body = Plain({{"actionid", NW_Helper::SerializeUint32(1)}})});
  Shown<UI_ProductionResoureProcess>()->ClickHandler();
  EXPECT_THAT(Sent("collectresource", 1), testing::ElementsAre(testing::StartsWith("actionid=1")));
  Pass(2.5f);
  EXPECT_EQ(InUse(PT_UI, bubbleName), 0u);
  Pass(1.5f);
  EXPECT_EQ(InUse(PT_UI, bubbleName), 2u) << "although no icons could fly";

  Send({Running(1, 350, 3), Running(2, 350, 4), Running(3, 2, 3)});
  Pass(0.5f);
  EXPECT_EQ(InUse(PT_UI, bubbleName), 1u) << "the first one is being upgraded";
}

TEST_F(JobsTest, ARowOffersToSpeedAJobUpUntilThatIsFree) {
  SceneObject& root = SceneObject::NewRect("row");
  auto& row = root.Add<UI_Main_AccelerationItem>();
  for (auto* text : {&row.m_kDes, &row.m_kTimeText, &row.m_kAccelerationButtonText})
    *text = AddPart<engine::Text>(root);
  row.m_kProcessbar = AddPart<engine::Slider>(root);
  row.m_kAccelerationButton = row.m_kAccelerationButtonText->Owner();

  row.SetData(7, "Training", 44, 44);
  row.UpdateData(11);
  EXPECT_EQ(row.m_kProcessbar->Value(), 0.75f);
  EXPECT_EQ(row.m_kAccelerationButtonText->Content(), "Acceleration");
  row.UpdateData(10);
  EXPECT_EQ(row.m_kAccelerationButtonText->Content(), "Free");
  EXPECT_TRUE(row.m_kAccelerationButton->ActiveSelf());
  row.SetData(7, "Idle", 0, 0);
  EXPECT_FALSE(row.m_kAccelerationButton->ActiveSelf() || row.m_kProcessbar->Owner()->ActiveSelf());
}

}  // namespace
