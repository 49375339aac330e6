#include <gmock/gmock.h>

#include "config/TableFixture.h"
#include "engine/platform/Preferences.h"
#include "util/CommonUtil.h"
#include "util/LC_Helper.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Helper : public TableFixture {};

TEST_F(Helper, TypedCommandsSendTheClientToOtherServers) {
  using enum LC_Helper::ServerType;
  const auto address = [](auto type) {
    return LC_Helper::GetServerAdressIP(type) + ":" + LC_Helper::GetServerAdressPort(type);
  };
  EXPECT_TRUE(LC_Helper::SetServerCommand("setgameserver 10.0.0.7 : 8080"));
  EXPECT_TRUE(LC_Helper::SetServerCommand("setpayserver10.1.2.3:65535"));
  EXPECT_EQ(address(ST_GAME), "10.0.0.7:8080");
  EXPECT_EQ(address(ST_PAY), "10.1.2.3:65535");
  EXPECT_THAT(errors, IsEmpty());

  const std::string format =
      "error,please check the input format, you may missed the server port or something else";
  for (const auto& [input, error] : std::initializer_list<std::pair<const char*, std::string>>{
           {"setloginserver 10.0.0.256:80", "invalid ip adress: 10.0.0.256"},
           {"setloginserver 10.0.0:80", "invalid ip adress: 10.0.0"},
           {"setloginserver 10.0.0.7", format},
           {"setloginserver 10.0.0.7:5:6", format},
           {"setloginserver 10.0.0.7:", ""}}) {
    EXPECT_TRUE(LC_Helper::SetServerCommand(input)) << input;
    errors.clear();
    EXPECT_FALSE(LC_Helper::RunServerCommand(input)) << input;
    if (error.empty())
      EXPECT_THAT(errors, IsEmpty());
    else
      EXPECT_THAT(errors, ElementsAre(error));
    EXPECT_EQ(address(ST_LOGIN), ":");
  }
  for (const char* other : {"", "hello", "SETGAMESERVER 10.1.2.3:5", "deleteserverconfig "})
    EXPECT_FALSE(LC_Helper::SetServerCommand(other)) << other;

  EXPECT_TRUE(LC_Helper::SetServerCommand("deleteserverconfig"));
  EXPECT_EQ(address(ST_GAME), ":");
  EXPECT_EQ(LC_Helper::GetServerAdressIP(LC_Helper::ServerType(4)), "");
}

TEST_F(Helper, ReadsGameConfigWhetherOrNotThereIsARow) {
  Load(
      "CREATE TABLE GameConfig(ID, EnumName, ValueInt, ValueString, _kDesc, Param1);"
      "INSERT INTO GameConfig VALUES (43, '', 5, 'map', '', 6);");
  EXPECT_EQ(LC_Helper::GetGameConfigIntValue(43), 5);
  EXPECT_EQ(LC_Helper::GetGameConfigStringValue(43), "map");
  EXPECT_EQ(LC_Helper::GetGameConfigParamValue(43), 6);
  EXPECT_THAT(errors, IsEmpty());
  EXPECT_EQ(LC_Helper::GetGameConfigIntValue(44), 0);
  EXPECT_EQ(LC_Helper::GetGameConfigStringValue(44), "");
  EXPECT_EQ(errors.at(0), "Error Cant find ID:44 in GameConfig");
}

TEST_F(Helper, RemembersWhetherSoundIsOff) {
  EXPECT_EQ(LC_Helper::ReadAudioFromLocal(true), 0);
  LC_Helper::SaveAudioToLocal(true, false);
  EXPECT_EQ(LC_Helper::ReadAudioFromLocal(true), 1);
  EXPECT_EQ(LC_Helper::ReadAudioFromLocal(false), 0);
}

TEST_F(Helper, WritesDumpsForDevelopers) {
  CommonUtil::SaveTemp("SaveDeco", "dump");
  const auto names = engine::Files::List(folder + "/SaveData");
  ASSERT_EQ(names.size(), 1u);
  EXPECT_THAT(names[0], testing::MatchesRegex("SaveDeco_[0-9]{4}(-[0-9]{2}){5}.txt"));
}

}  // namespace
