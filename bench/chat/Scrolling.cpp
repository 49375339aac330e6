// The whole client, with the chat's window open on 10,000 messages, which are scrolled through. The times are
// the main thread's own, without drawing.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "Timings.h"
#include "chat/public/LC_ChatController.h"
#include "engine/ui/widgets/RowList.h"
#include "stores/LC_SemaphoreManager.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"
#include "walks/Walk.h"

namespace {

void FillStream() {
  constexpr const char* talk[] = {
      "Thank you! <#smile>", "Who has metal to spare?", "We meet here: [Old mill:(S:1,X:320,Y:310)]",
      "Raiders were seen at the river last night, and they had more tanks than last time."};
  Protocol::ST_Chat_TitleList_PB page;
  page.channle = int32_t(Protocol::ChatChannelType::CT_WORLD_WX);
  for (uint64_t i = 0; i < 10'000; ++i) {
    auto& message = *page.titleList.emplace_back(std::make_shared<Protocol::ST_Chat_Title_PB>());
    message.titleID = 1000 + i;
    message.senderID = 100 + i % 5;
    // Messages are 10 apart, with 600 more at each eighth: number 7 gets 70, number 8 gets 680.
    message.sendTime = i * 10 + i / 8 * 600;
    message.chatContent = talk[i % std::size(talk)];
  }
  LC_ChatController::Instance()->ReceiveChatTitleList(page);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE);
}

void ScrollStream(benchmark::State& state) {
  struct Game : Walk {
    void TestBody() override {}
  } game;
  game.LogIn();
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_CHAT");
  game.Tap("World");
  game.Pass(2);
  // The chat is already open on the world channel when all the messages arrive in one page.
  FillStream();
  game.Pass(2);
  engine::RowList& list = *game.SeeScreen("UI_SYSTEM_CHAT")->GetBelow<engine::RowList>();

  std::vector<double> times;
  size_t mostRows = 0;
  for (auto _ : state) {
    // Scrolls until the first row is reached. Nothing moves the list back, so a second iteration
    // would find no frames to measure.
    while (list.FirstIndex() > 0) {
      // Set anew before each frame, so that each starts at the same speed. At 10,000 units a
      // second, a frame of 1/60 s covers about 167 units.
      list.SetVelocity({0, -float(state.range(0))});
      const double start = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
      game.Step(1 / 60.0f);
      times.push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - start);
      mostRows = std::max(mostRows, list.Rows().size());
    }
  }
  std::ranges::sort(times);
  state.counters["frames"] = double(times.size());
  state.counters["most_rows"] = double(mostRows);
  state.counters["median_ms"] = times[times.size() / 2];
  // Of 2,000 sorted frames this is index 1998, the second longest; with 1,000 or fewer it is the
  // longest itself.
  state.counters["p99.9_ms"] = times[times.size() * 999 / 1000];
  state.counters["worst_ms"] = times.back();
}
// A hard fling: about a row a frame.
BENCHMARK(ScrollStream)->ArgName("units_a_second")->Arg(10'000)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
