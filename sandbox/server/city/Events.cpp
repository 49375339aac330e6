#include "server/city/City.h"
#include "server/city/CityRules.h"

using namespace Protocol;
using Event = ST_MainCityEvent_PB;

namespace {

// Those that are open from the start, and those that a cleared one names.
bool IsOpen(City& city, const Event& plot, const City::Row& row) {
  const auto names = [&](uint64_t cleared) {
    const auto next =
        engine::Split(city.RowOf("Initialization", static_cast<int64_t>(cleared)).Text("Tapable"), ',');
    return std::ranges::find(next, engine::ToText(plot.eventID)) != next.end();
  };
  return row.Number("Visible") || std::ranges::any_of(city.Events().unlockLandIDList, names);
}

void Begin(City& city, Event& plot, const City::Row& row) {
  const auto level = engine::ParseNumber<uint32_t>(engine::Split(row.Text("EXCUTE_REQUIRE"), '=').at(1));
  Require(plot.eventExecuteStartTime == 0 && IsOpen(city, plot, row) &&
          city.HighestLevel(City::mainBaseType) >= level);
  city.Pay(row.Lists("EXCUTE_COST"));
  plot.eventExecuteStartTime = city.Now();
  plot.eventExecuteTotalTime = static_cast<uint64_t>(row.Number("EXCUTE_TIME"));
}

void Reward(City& city, const Event& event, const City::Row& row) {
  Require(event.eventExecuteStartTime != 0 &&
          event.eventExecuteStartTime + event.eventExecuteTotalTime <= city.Now());
  city.Gain(row.Lists("REWARDS"));
  const auto isIt = [id = event.id](const auto& each) { return each->id == id; };
  std::erase_if(city.Events().randomEventList, isIt);
  if (std::erase_if(city.Events().staticEventList, isIt))
    city.Events().unlockLandIDList.push_back(event.eventID);
}

void Control(City& city, Request& request) {
  constexpr uint32_t begin = 1, reward = 2;
  auto all = city.Events().staticEventList;
  std::ranges::copy(city.Events().randomEventList, std::back_inserter(all));
  Event& event = Required(all, &Event::id, request.Number<uint64_t>("event_id"));
  const City::Row& row = city.RowOf("Initialization", static_cast<int64_t>(event.eventID));
  const uint32_t wish = request.Number("ctrl_type");
  Require(wish == begin || wish == reward);
  wish == begin ? Begin(city, event, row) : Reward(city, event, row);
}

}  // namespace

void AddEventRules(Rules& rules) {
  rules.On("maincityevent", City::Transaction(Control));
}
