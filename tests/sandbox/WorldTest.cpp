#include <gmock/gmock.h>

#include "protocol/Common.h"
#include "server/Rules.h"
#include "server/World.h"
#include "support/BuildPaths.h"

namespace {

using Protocol::ST_Uint64List_PB;
using testing::ElementsAre;

TEST(SandboxWorld, KeepsWhatIsSharedEvenIfNobodyLooksAtItForAWhile) {
  World first(BuildPaths::Package()), second(BuildPaths::Package()), third(BuildPaths::Package());
  const uint64_t uid = Rules::All().Enter(first, "Ann", 1'700'000'000).Uid();
  const uint64_t id = first.NextId();
  first.Shared<ST_Uint64List_PB>("numbers").list = {id};
  second.Load(first.Save());
  third.Load(second.Save());

  EXPECT_THAT(third.Shared<ST_Uint64List_PB>("numbers").list, ElementsAre(id));
  EXPECT_GT(third.NextId(), id);
  EXPECT_EQ(third.FindAccount(uid), &third.Accounts().at("Ann"));
}

TEST(SandboxWorld, ReadsTheGamesTables) {
  World world(BuildPaths::Package());
  const GameTables::Row* tank = world.Tables().Find("UnitConfig", 3101001);
  ASSERT_TRUE(tank);
  EXPECT_EQ(tank->Number("UnitLevel"), 1);
  EXPECT_THAT(tank->Lists("AssetsRequire").at(0), ElementsAre(1, 1, 0, testing::Gt(0)));
  EXPECT_FALSE(world.Tables().Find("UnitConfig", 1));
  EXPECT_THROW(world.Tables().Table("Nothing"), std::runtime_error);
}

}  // namespace
