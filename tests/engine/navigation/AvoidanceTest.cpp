#include <gtest/gtest.h>

#include "engine/navigation/Avoidance.h"
#include "engine/navigation/Plane.h"

namespace engine {
namespace {

struct AvoidanceTest : testing::Test {
  int Add(Vector2 from, Vector2 to) {
    goals.push_back(to);
    return crowd.AddAgent(from);
  }

  // True when everybody arrived in time. Calls `watch` after each step.
  template <class F>
  bool Walk(float seconds, F watch) {
    crowd.SetTimeStep(0.2f);
    for (float time = 0; time < seconds; time += 0.2f) {
      bool arrived = true;
      for (int agent = 0; agent < crowd.AgentCount(); ++agent) {
        const Vector2 way = goals[agent] - crowd.Position(agent);
        crowd.SetPreferredVelocity(agent, way / std::max(1.0f, way.Length()));
        arrived &= way.Length() < 0.5f;
      }
      if (arrived) return true;
      crowd.Step();
      watch();
    }
    return false;
  }

  float LeastDistance() const {
    float least = INFINITY;
    for (int a = 0; a < crowd.AgentCount(); ++a)
      for (int b = 0; b < a; ++b) least = std::min(least, (crowd.Position(a) - crowd.Position(b)).Length());
    return least;
  }

  Avoidance crowd;
  std::vector<Vector2> goals;
};

TEST_F(AvoidanceTest, ALoneAgentMovesAsItPrefersUpToItsSpeed) {
  const int agent = crowd.AddAgent({1, 1});
  crowd.SetPreferredVelocity(agent, {0.5f, -1});
  crowd.SetTimeStep(0.125f);
  crowd.Step();
  EXPECT_EQ(crowd.Position(agent), (Vector2{1.0625f, 0.875f}));

  crowd.SetPreferredVelocity(agent, {0, 8});
  crowd.SetTimeStep(0);
  crowd.Step();
  crowd.SetTimeStep(1);
  crowd.Step();
  EXPECT_NEAR(crowd.Position(agent).y, 2.875f, 1e-5f);
  EXPECT_LT(crowd.AddAgent({NAN, 0}), 0);
}

TEST_F(AvoidanceTest, AgentsThatCrossInACircleArriveAndHardlyOverlap) {
  for (const int count : {2, 24}) {
    crowd.Clear();
    goals.clear();
    for (int i = 0; i < count; ++i) {
      const float angle = 360 * degreesToRadians * static_cast<float>(i) / static_cast<float>(count);
      const Vector2 start = Vector2{std::cos(angle), std::sin(angle)} * 20;
      Add(start, -start);
    }
    float least = INFINITY;
    EXPECT_TRUE(Walk(150, [&] { least = std::min(least, LeastDistance()); })) << count;
    EXPECT_GT(least, 1.85f) << count;
  }
}

TEST_F(AvoidanceTest, AgentsOnOneSpotPartUnlessTheyTakeNoRoom) {
  for (int i = 0; i < 4; ++i) crowd.AddAgent({3, 3});
  const int ghost = crowd.AddAgent({3, 3});
  crowd.SetRadius(ghost, 0);
  crowd.SetTimeStep(3);
  crowd.Step();
  EXPECT_EQ(crowd.Position(ghost), (Vector2{3, 3}));
  crowd.SetPosition(ghost, {100, 100});
  EXPECT_GT(LeastDistance(), 1.9f);
}

TEST_F(AvoidanceTest, AgentsWalkAroundAWallOnceItIsProcessed) {
  const std::vector<Vector2> wall = {{-8, -1}, {-8, 1}, {8, 1}, {8, -1}};
  EXPECT_LT(crowd.AddObstacle({{0, 0}}), 0);
  crowd.AddObstacle(wall);
  for (const float x : {-3.0f, 0.0f, 3.0f}) Add({x, -15}, {x, 15});
  float least = INFINITY;
  const auto measure = [&] {
    for (int agent = 0; agent < crowd.AgentCount(); ++agent) {
      const Vector2 at = crowd.Position(agent);
      for (size_t i = 0; i < wall.size(); ++i)
        least = std::min(least, (at - NearestOnSegment(at, wall[i], wall[(i + 1) % wall.size()])).Length());
    }
  };
  EXPECT_TRUE(Walk(40, measure));
  EXPECT_LT(least, 0.5f);

  crowd.ProcessObstacles();
  for (Vector2& goal : goals) goal.y = -15;
  least = INFINITY;
  EXPECT_TRUE(Walk(80, measure));
  EXPECT_GT(least, 0.99f);
}

}  // namespace
}  // namespace engine
