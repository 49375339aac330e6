#include "app/time/Classes.h"

#include "app/time/UT_TextTimer.h"
#include "app/time/UT_TimeManager.h"
#include "engine/ui/text/Text.h"

using engine::Overload;

namespace engine {
void Describe(Class<LocalTime>& type) {
  using T = LocalTime;
  type.Field<&T::year>("year")
      .Field<&T::month>("month")
      .Field<&T::day>("day")
      .Field<&T::hour>("hour")
      .Field<&T::minute>("minute")
      .Field<&T::second>("second")
      .Field<&T::weekday>("weekday");
}
}  // namespace engine

void Describe(engine::Class<UT_TimeManager>& type) {
  using T = UT_TimeManager;
  type.Base<engine::Behaviour>()
      .StaticProperty<&T::Instance>("Instance")
      .Method<&T::GetProcessTime>("GetProcessTime")
      .Method<&T::GetRealTimeSinceStartUp>("GetRealTimeSinceStartUp")
      .Method<&T::AddProcessDebugTime>("AddProcessDebugTime")
      .Method<&T::SetServerTime>("SetServerTime")
      .Method<&T::GetServerTime>("GetServerTime")
      .Method<&T::GetServerTimeLua>("GetServerTimeLua")
      .Static<&T::GetLocalTotalSeconds>("GetLocalTotalSeconds")
      .Static<&T::ParseGMTTimeToLocalTime>("ParseGMTTimeToLocalTime")
      .Static<&T::GetLocalGMTOffset>("GetLocalGMTOffset")
      .Static<Overload<double, std::string_view>(&T::ParseTimeToString)>("ParseTimeToString")
      .Static<Overload<uint64_t, std::string_view>(&T::ParseTimeToString)>("ParseTimeToString")
      .Static<Overload<std::string_view, std::string_view>(&T::ParseTimeToString)>("ParseTimeToString")
      .Static<&T::GetLocalTimeString>("GetLocalTimeString")
      .Static<&T::GetDateBySeconds>("GetDateBySeconds")
      .Static<&T::SecondsToString>("SecondsToString")
      .Static<Overload<uint64_t>(&T::ParseTimeOffset)>("ParseTimeOffset")
      .Static<Overload<std::string_view>(&T::ParseTimeOffset)>("ParseTimeOffset")
      .Static<&T::ParseTimeDeltaWithState>("ParseTimeDeltaWithState")
      .Method<&T::ParseTimeOffsetWithState>("ParseTimeOffsetWithState");
}

void Describe(engine::Class<UT_TextTimer>& type) {
  using T = UT_TextTimer;
  type.Base<engine::Behaviour>()
      .Field<&T::m_bDefalutServerTime>("m_bDefalutServerTime")
      .Field<&T::m_fUpdateFrequency>("m_fUpdateFrequency")
      .Property<&T::pro_AttackText>("pro_AttackText")
      .Method<&T::SetReminingTime>("SetReminingTime")
      .Method<&T::Reset>("Reset");
}

void RegisterTimeClasses() {
  engine::Register<engine::LocalTime>("LocalTime");
  engine::Register<UT_TimeManager>("UT_TimeManager");
  engine::Register<UT_TextTimer>("UT_TextTimer");
}
