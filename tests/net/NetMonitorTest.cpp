#include "net/GameServerFixture.h"
#include "net/NW_NetMonitor.h"

namespace {

using testing::ElementsAre;

struct NetMonitorTest : GameServerFixture {
  NetMonitorTest() { monitor.Init(); }
  ~NetMonitorTest() override { monitor.ReUse(); }

  std::vector<std::string> Order() {
    std::vector<std::string> order;
    for (const NW_NetMonitor::MsgRecord* record : monitor.DownLoad().m_kMsgRecordSortList)
      order.push_back(record->m_url);
    return order;
  }

  NW_NetMonitor& monitor = *NW_NetMonitor::Instance();
};

TEST_F(NetMonitorTest, CountsWhatGoesToTheServerAndComesBack) {
  server.On("/ask", {.body = Plain({})});
  Ask("ask");
  EXPECT_EQ(monitor.UpLoad().m_iTotalMsgCount, 0) << "it wasn't started";
  monitor.StartMonitor();
  Ask("ask");
  EXPECT_EQ(monitor.UpLoad().m_kMsgRecordMap.Find(server.Address("/ask"))->m_iMsgTotalSize,
            static_cast<int32_t>(LastBody("ask").size()));
  EXPECT_EQ(monitor.DownLoad().m_iTotalMsgSize, 4);
  monitor.StopMonitor();
  Ask("ask");
  EXPECT_EQ(monitor.DownLoad().m_iTotalMsgCount, 1) << "what was counted stays";
  monitor.StartMonitor();
  EXPECT_EQ(monitor.DownLoad().m_iTotalMsgCount, 0);
}

TEST_F(NetMonitorTest, SortsAddressesAndKeepsTheHighestRates) {
  monitor.StartMonitor();
  for (const auto& [size, delay] : {std::pair(100, 10.f), {200, 20.f}, {300, 60.f}})
    monitor.RecordMsg_Download("a", size, delay);
  const NW_NetMonitor::MsgRecord& record = *monitor.DownLoad().m_kMsgRecordMap.Find("a");
  EXPECT_THAT((std::vector{record.m_fLastDelay, record.m_fTotalDelay, record.m_fAvgDelay}),
              ElementsAre(60, 90, 30));
  for (int i = 0; i < 4; ++i) monitor.RecordMsg_Download("small", 1, 0);
  monitor.RecordMsg_Download("b", 200, 0);
  monitor.RecordMsg_Download("c", 200, 0);
  EXPECT_THAT(Order(), ElementsAre("small", "a", "b", "c"));
  monitor.SetSortType(NW_NetMonitor::ST_SIZE);
  EXPECT_THAT(Order(), ElementsAre("small", "a", "b", "c")) << "until the next message";
  monitor.RecordMsg_Download("c", 0, 0);
  EXPECT_THAT(Order(), ElementsAre("a", "b", "c", "small"));

  const float start = monitor.BeginMonitorTime();
  monitor.Update(start + 0.9f);
  EXPECT_EQ(monitor.DownLoad().m_iMaxMsgCountInPerSec, 0);
  monitor.Update(start + 1);
  monitor.RecordMsg_Download("a", 1, 0);
  monitor.Update(start + 2);
  EXPECT_EQ(monitor.DownLoad().m_iMaxMsgCountInPerSec, 10);
  EXPECT_EQ(monitor.DownLoad().m_iMaxMsgSizeInPerSec, 1004);
}

}  // namespace
