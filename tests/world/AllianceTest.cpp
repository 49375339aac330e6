// The records and lists of alliances, and the globe of the servers.
#include "app/scenes/LC_SceneManager.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "world/AllianceFixture.h"
#include "world/alliance/LC_LeagueIndependDataManager.h"
#include "world/alliance/LC_LeagueInfoManager.h"
#include "world/data/LC_WorldManager.h"
#include "world/globe/EarthParam.h"
#include "world/globe/LC_Earth_Building_Base.h"
#include "world/globe/LC_Earth_Controller.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;

struct LeagueInfoTest : AllianceFixture {
  void AskFor(uint64_t id, bool force = false) {
    leagues.GetLeagueSimpleInfoDataEntry(id, force,
                                         [this](auto entry) { heard.push_back(entry->PB->shortName); });
  }

  LC_LeagueInfoManager& leagues = *LC_LeagueInfoManager::Instance();
  std::vector<std::string> heard;
};

TEST_F(LeagueInfoTest, QuestionsShareOneRequest) {
  leagues.PreloadBulkLeagueSimpleInfoDataEntry({7, 8, 7}, false);
  AskFor(8);
  AskFor(7, true);
  AskFor(8);
  ASSERT_TRUE(StepUntil([&] { return heard.size() == 3; }));
  EXPECT_THAT(heard, ElementsAre("T7", "T8", "T8"));

  AskFor(7);
  EXPECT_EQ(heard.size(), 4u) << "a fresh one is told at once";
  leagues.PreloadBulkLeagueSimpleInfoDataEntry({7, 8}, false);
  Settle();
  EXPECT_EQ(LeagueRequests(), 1u);
}

TEST_F(LeagueInfoTest, AnIdThatAnAnswerLeavesOutIsNotAskedForAgain) {
  network.m_eContentState = NetState::NS_NotContent;
  AskFor(7);
  network.m_eContentState = NetState::NS_Normal;
  AskFor(7);
  EXPECT_TRUE(StepUntil([&] { return heard.size() == 2; })) << "all who have waited are told";

  server.On(leagueRequest, {Plain({})});
  AskFor(8);
  Settle(2);
  for (int seconds = 0; seconds < 15; ++seconds) app.Step(1);
  AskFor(8);
  Settle(2);
  EXPECT_EQ(LeagueRequests(), 2u);
}

TEST_F(LeagueInfoTest, ALostAnswerIsAskedForAgain) {
  server.On(leagueRequest, LoopbackServer::Answer::HangUp());
  AskFor(7);
  ASSERT_TRUE(StepUntil([&] { return LeagueRequests() == 1 && network.GetUnFinishList() == 0; }));
  KnowAlliances();
  for (int seconds = 0; seconds < 15; ++seconds) app.Step(1);
  EXPECT_TRUE(StepUntil([&] { return heard.size() == 1; }));
  for (int seconds = 0; seconds < 30; ++seconds) app.Step(1);
  EXPECT_EQ(LeagueRequests(), 2u);
}

TEST_F(LeagueInfoTest, AListenerMayAskAnew) {
  leagues.GetLeagueSimpleInfoDataEntry(7, false, [this](auto) { AskFor(7, true); });
  EXPECT_TRUE(StepUntil([&] { return !heard.empty(); }));
  EXPECT_EQ(LeagueRequests(), 2u);
}

TEST_F(LeagueInfoTest, ScriptsGetTheBytes) {
  Run("LC_LeagueInfoManager.Instance:GetLeagueSimpleInfoDataEntry(7, false, nil, function(entry) "
      "bytes = entry:GetLeagueSimpleInfoPBBuffer() end)");
  ASSERT_TRUE(StepUntil([&] { return Run("return bytes").IsText(); }));
  EXPECT_EQ(GamePBSerializer::Decode<Protocol::ST_League_Simple_Info>(Run("return bytes").Text())->name,
            "Name 7");
}

TEST_F(LeagueInfoTest, LocalMessagesSortIntoTheBoardAndStayWhenDeleted) {
  auto& lists = *LC_LeagueIndependDataManager::Instance();
  for (const auto& [second, text] : {std::pair{20, "b"}, {30, "c"}, {10, "a"}}) {
    time.SetServerTime(second);
    lists.AddLocalMessage(text);
  }
  lists.DeleteLocalMessage(1);
  lists.DeleteLocalMessage(3);
  ASSERT_EQ(lists.LeagueMessageCount(), 3);
  EXPECT_EQ(lists.GetLeagueMessagePB(0)->message, "c");
  EXPECT_EQ(lists.GetLeagueMessagePB(1)->deleted, 1u);
  EXPECT_EQ(lists.GetLeagueMessagePB(2)->senderUID, 1u);
  EXPECT_FALSE(lists.GetLeagueMessageBuffer(-1));
  EXPECT_FALSE(lists.GetLeagueHelpBuffer(0));
}

struct GlobeTest : AllianceFixture {
  GlobeTest() { game.m_kUI3DRenderNode = &node.GetTransform(); }

  // The degrees that it turns in a frame.
  float Turn() {
    const engine::Quaternion before = globe.GetTransform().Rotation();
    app.Step(0.02f);
    return engine::Angle(before, globe.GetTransform().Rotation());
  }

  SceneObject& node = SceneObject::New("node");
  LC_Earth_Controller& globe = SceneObject::New("globe", &node.GetTransform()).Add<LC_Earth_Controller>();
};

TEST_F(GlobeTest, TiltsBackBeforeItSpinsOn) {
  const engine::Quaternion rest = globe.GetTransform().Rotation();
  globe.m_bPointDown = true;  // for one frame, as no button is held
  globe.m_kAxisY = 370 / globe.m_kDragSpeed;
  EXPECT_NEAR(Turn(), 10, 0.1f);
  for (int i = 0; i < 9; ++i) EXPECT_NEAR(Turn(), 1, 0.1f);
  EXPECT_LT(engine::Angle(rest, globe.GetTransform().Rotation()), 1.1f);
  for (int i = 0; i < 10; ++i) app.Step(0.02f);
  EXPECT_GT(engine::Angle(rest, globe.GetTransform().Rotation()), 8);
}

TEST_F(GlobeTest, ThePanelStartsWithItsPlaceholders) {
  auto& panel = SceneObject::New("panel").Add<EarthParam>();
  int speed = 0;
  for (auto* field :
       {&panel.m_kRotateSpeed, &panel.m_kDragSpeed, &panel.m_kXrecoverSpeed, &panel.m_kYrecoverSpeed}) {
    *field = &SceneObject::NewRect("field").Add<engine::InputField>();
    auto& placeholder = SceneObject::NewRect("placeholder").Add<engine::Text>();
    placeholder.SetContent(std::to_string(speed += 2));
    (*field)->SetPlaceholder(&placeholder);
  }
  app.Step(0);
  EXPECT_EQ(globe.m_kDragSpeed, 4);
  EXPECT_EQ(globe.m_kYrecoverSpeed, 8);

  panel.m_kDragSpeed->SetContent("9");
  panel.m_kRotateSpeed->SetContent("");
  panel.Confirm();
  EXPECT_EQ(globe.m_kDragSpeed, 4);
}

TEST_F(GlobeTest, ABuildingWithoutACityLeadsToThePickedServer) {
  SceneObject::New("scenes").Add<LC_SceneManager>();
  const auto& building = node.Add<LC_Earth_Building_Base>();
  for (const int32_t server : {3, 4}) {
    LC_WorldManager::Instance()->SetSelectServer(server);
    EXPECT_EQ(building.GetTileID() >> 20, server);
  }
}

}  // namespace
