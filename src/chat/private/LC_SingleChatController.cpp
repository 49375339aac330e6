#include "chat/private/LC_SingleChatController.h"

#include "protocol/Chat.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

using Protocol::ST_TranslateResult_PB;

static void Keep(LC_SingleChatController::Translations& translations, const ST_TranslateResult_PB& result,
                 int32_t change) {
  translations[{result.titleID, result.chatEntryIndex}] = result.transResult;
  LC_Helper::MarkSemaphore(change, result.titleID, result.chatEntryIndex);
}

void LC_SingleChatController::OnReceiveTranslateCallback(const ST_TranslateResult_PB& kResult) {
  Keep(m_kTranslateDataMap, kResult, LC_SemaphoreManager::ST_PRIVATE_CHAT_TRANSLATE);
}
void LC_SingleChatController::OnReceiveMultiMailTranslateCallback(const ST_TranslateResult_PB& kResult) {
  Keep(m_kTranslateMultiMailMap, kResult, LC_SemaphoreManager::ST_MULTI_MAIL_TRANSLATE);
}
