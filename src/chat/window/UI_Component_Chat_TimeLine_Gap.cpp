#include "chat/window/UI_Component_Chat_TimeLine_Gap.h"

#include <algorithm>

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"

void UI_Component_Chat_TimeLine_Gap::ReUse() {
  m_kChataTitle = nullptr;
  m_iDataIndex = -1;
}

void UI_Component_Chat_TimeLine_Gap::OnClose() {
  UI_Base::OnClose();
  ReUse();
}

void UI_Component_Chat_TimeLine_Gap::SetChatData(int32_t iDataIndex, LC_ChatController::Title kGap) {
  m_iDataIndex = iDataIndex;
  m_kChataTitle = std::move(kGap);
  const uint64_t written = m_kChataTitle->m_ulSendTime - 1, now = UT_TimeManager::Instance()->GetServerTime();
  const uint64_t elapsed = now > written ? now - written : 0;
  m_kTimeGap->SetContent(UT_TimeManager::ParseTimeDeltaWithState(
      std::max(elapsed, LC_ChatController::Instance()->pro_LeagueMsgTimeInterval())));
}

void Describe(engine::Class<UI_Component_Chat_TimeLine_Gap>& type) {
  type.Base<UI_Base>().Field<&UI_Component_Chat_TimeLine_Gap::m_kTimeGap>();
}
