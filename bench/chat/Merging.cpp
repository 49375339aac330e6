// A page of ten messages is merged into a stream of 100 and one of 10,000, as news and as older messages.
#include <benchmark/benchmark.h>

#include <chrono>

#include "chat/public/ChatStream.h"

namespace {

constexpr uint64_t pageSize = 10, pages = 5, firstId = 1000;

// Every eighth one comes after a pause.
void Add(ChatStream& stream, uint64_t id) {
  const auto message = std::make_shared<LC_ChatTitle>();
  message->m_ulTitleID = id;
  message->m_ulSendTime = id * 10 + id / 8 * 600;
  message->m_kChatContent = "Raiders were seen at the river last night.";
  stream.Add(message);
}

void MergePage(benchmark::State& state) {
  const auto known = static_cast<uint64_t>(state.range(0));
  const bool isOlder = state.range(1);
  ChatStream stream;
  stream.SetInterval(300);
  for (auto _ : state) {
    stream.Clear();
    for (uint64_t i = 0; i < known; ++i) Add(stream, firstId + i);
    const auto start = std::chrono::steady_clock::now();
    for (uint64_t page = 1; page <= pages; ++page) {
      const uint64_t end = isOlder ? firstId - (page - 1) * pageSize : firstId + known + page * pageSize;
      for (uint64_t i = 1; i <= pageSize; ++i)
        Add(stream, end - i);  // newest first, as the server sends them
    }
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() /
                           pages);
  }
}
BENCHMARK(MergePage)
    ->ArgNames({"known", "older"})
    ->ArgsProduct({{100, 10'000}, {0, 1}})
    ->UseManualTime()
    ->Iterations(300)
    ->Unit(benchmark::kMicrosecond);

}  // namespace
