#include "city/jobs/LC_LocalAction_Base.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "protocol/Times.h"

void LC_LocalAction_Base::SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) {
  m_uiActionID = kEntry.actionid;
  m_eActionType = static_cast<Protocol::ActionType>(kEntry.actiontype);
  m_iBuildingID = static_cast<int32_t>(kEntry.buildingID);
  m_bIsHelped = kEntry.isHelped;
  m_ullActionStartServerTime = kEntry.starttime;
  m_ulActionTotalTime = kEntry.totaltime;
  m_iActionRemainTime = static_cast<int32_t>(kEntry.remaintime);
  LC_LocalAction_Base::UpdateAction();
}

uint64_t LC_LocalAction_Base::GetActionLeftTime() const {
  const uint64_t duration = std::min(static_cast<uint64_t>(m_iActionRemainTime), m_ulActionTotalTime);
  return Protocol::SecondsUntil(Protocol::Later(m_ullActionStartServerTime, duration),
                                UT_TimeManager::Instance()->GetServerTime());
}

bool LC_LocalAction_Base::UpdateAction() {
  m_iActionLeftTime = static_cast<int32_t>(GetActionLeftTime());
  return m_iActionLeftTime > 0;
}

void Describe(engine::Class<LC_LocalAction_Base>& type) {
  using T = LC_LocalAction_Base;
  type.Field<&T::m_uiActionID>()
      .Field<&T::m_eActionType>()
      .Field<&T::m_iBuildingID>()
      .Field<&T::m_bIsHelped>()
      .Method<&T::GetActionLeftTime>();
}
