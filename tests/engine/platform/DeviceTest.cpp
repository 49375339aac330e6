#include <SDL_stdinc.h>
#include <gmock/gmock.h>

#include "engine/platform/Device.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

TEST(Device, KnowsItsMachineAndKeepsItsId) {
  std::string id;
  {
    const TemporaryInstallation installation;
    const Device device = Device::Detect();
    id = device.id;
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Device::Detect().id, id) << "the next run is the same device";
    EXPECT_FALSE(device.name.empty());
    EXPECT_FALSE(device.model.empty());
    EXPECT_FALSE(device.system.empty());
    EXPECT_FALSE(device.processor.empty());
    EXPECT_GT(device.processorCount, 0);
    EXPECT_GT(device.memory, 0);
  }
  const TemporaryInstallation another;
  EXPECT_NE(Device::Detect().id, id);
}

TEST(Device, NamesTheChosenLanguage) {
  SDL_setenv("LANGUAGE", "", 1);  // SDL may have a copy of the environment
  for (const auto& [setting, language] :
       {std::pair{"zh_TW.UTF-8", "zh-TW"}, std::pair{"de", "de"}, std::pair{"C.UTF-8", ""}}) {
    SDL_setenv("LANG", setting, 1);
    EXPECT_EQ(Device::Detect().language, language);
  }
}

}  // namespace
}  // namespace engine
