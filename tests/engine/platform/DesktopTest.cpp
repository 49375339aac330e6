#include <gmock/gmock.h>

#include <chrono>
#include <thread>

#include "engine/platform/Desktop.h"
#include "support/FakeProgram.h"

namespace engine {
namespace {

TEST(Desktop, HandsWebAddressesToTheOpenerAsTheyAre) {
  const TemporaryFolder folder;
  const std::string opened = folder / "opened";
  const FakeProgram opener(
      "xdg-open", "printf '%s' \"$1\" > '" + opened + ".part'\nmv '" + opened + ".part' '" + opened + "'");

  for (const char* refused : {"file:///etc/passwd", "javascript:alert(1)", "http:/x", "--help", ""})
    EXPECT_FALSE(Desktop::Current().OpenAddress(refused)) << refused;
  const std::string address = "HTTPS://example.org/?a=1&b='$(touch x)';`id`";
  EXPECT_TRUE(Desktop::Current().OpenAddress(address));
  const auto start = std::chrono::steady_clock::now();
  while (!Files::Exists(opened) && std::chrono::steady_clock::now() - start < std::chrono::seconds(10))
    std::this_thread::yield();
  EXPECT_EQ(Files::Read(opened), address);
}

TEST(Desktop, ClipboardWorksWithoutAWindow) {
  Desktop::Current().SetClipboard("copied");
  EXPECT_EQ(Desktop::Current().Clipboard(), "copied");
}

}  // namespace
}  // namespace engine
