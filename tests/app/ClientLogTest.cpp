#include <filesystem>
#include <regex>
#include <thread>

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "launcher/LauncherTest.h"

namespace {

using engine::Files;
using testing::ElementsAre;
using testing::HasSubstr;

struct ClientLogTest : LauncherTest {
  ClientLogTest() { GS_GameLog::RegisterLogHandler(); }
  ~ClientLogTest() override { GS_GameLog::CloseLogStream(); }

  // With ">" in place of the times.
  std::string Content() const {
    static const std::regex time(R"(\[\d{4}-\d\d-\d\d \d\d:\d\d:\d\d\] )");
    return std::regex_replace(Files::Read(path), time, ">");
  }
  void Grow(uint64_t length) const {
    GS_GameLog::CloseLogStream();
    std::filesystem::resize_file(path, length);
  }

  const std::string path = GS_GameLog::ClientLogPath();
};

TEST_F(ClientLogTest, WritesEachTextOnce) {
  GS_GameLog::LogError("first", GS_GameLog::S_ALL_OPEN);
  GS_GameLog::LogError("for editors", GS_GameLog::S_ONLY_EDITOR);
  GS_GameLog::LogWarning("for nobody", GS_GameLog::S_ALL_CLOSE);
  GS_GameLog::Log("a note");
  GS_GameLog::LogWarning("second", GS_GameLog::S_ONLY_DEVICE);
  GS_GameLog::LogError("first");
  GS_GameLog::CloseLogStream();
  GS_GameLog::CloseLogStream();
  engine::Log::Write(engine::Log::Kind::Exception, "first", "at Start");
  GS_GameLog::LogSys("third");
  EXPECT_THAT(lines, ElementsAre("first", "second", "first", "first", "third"));
  EXPECT_EQ(Content(), ">first  \n\n>second  \n\n>first  \nat Start\n>third  \n\n");
}

TEST_F(ClientLogTest, StartsAgainWhenItHasGrownTooLong) {
  GS_GameLog::LogError("old");
  Grow(GS_GameLog::MAX_LOG_SIZE - 1);
  GS_GameLog::LogError("last");
  EXPECT_GT(Files::Length(path), GS_GameLog::MAX_LOG_SIZE);
  GS_GameLog::LogError("old");
  EXPECT_EQ(Content(), ">old  \n\n") << "what was written before may come again";
  Grow(GS_GameLog::MAX_LOG_SIZE);
  GS_GameLog::LogError("new");
  EXPECT_EQ(Content(), ">new  \n\n");
}

TEST_F(ClientLogTest, TriesAgainAfterAFailure) {
  GS_GameLog::CloseLogStream();
  Files::Delete(path);
  Files::CreateFolder(path);
  GS_GameLog::LogError("unlucky");
  EXPECT_THAT(lines, testing::Contains(HasSubstr("Hand client log error:")).Times(1));
  Files::Delete(path);
  GS_GameLog::LogError("unlucky");
  EXPECT_EQ(Content(), ">unlucky  \n\n");
}

TEST_F(ClientLogTest, TakesWholeMessagesFromAnyThread) {
  std::vector<std::thread> threads;
  for (int thread = 0; thread < 4; ++thread)
    threads.emplace_back([thread] {
      for (int i = 0; i < 50; ++i) engine::Log::Info(engine::Concat("from ", thread, ": ", i));
    });
  for (std::thread& thread : threads) thread.join();
  const std::string content = Content();
  for (int i = 0; i < 200; ++i)
    EXPECT_THAT(content, HasSubstr(engine::Concat(">from ", i / 50, ": ", i % 50, "  \n\n")));
}

}  // namespace
