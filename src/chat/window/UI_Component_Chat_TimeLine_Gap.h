#pragma once

#include "chat/public/LC_ChatController.h"
#include "engine/ui/text/Text.h"
#include "ui/core/UI_Base.h"

// The row for a pause in a stream. It tells how long ago the message before it was written.
class UI_Component_Chat_TimeLine_Gap : public UI_Base {
 public:
  void ReUse();
  void SetChatData(int32_t iDataIndex, LC_ChatController::Title kGap);
  void OnClose() override;

  int32_t m_iDataIndex = -1;
  LC_ChatController::Title m_kChataTitle;

 private:
  friend void Describe(engine::Class<UI_Component_Chat_TimeLine_Gap>& type);

  engine::Ref<engine::Text> m_kTimeGap;
};
