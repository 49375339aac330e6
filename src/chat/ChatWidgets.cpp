#include "chat/ChatWidgets.h"

#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "chat/public/LC_ChatController.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/ui/widgets/InputField.h"
#include "net/NW_Request.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"
#include "util/UT_Math.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace chat_ui {

using engine::Concat;

bool IsPlayer(uint64_t uid) {
  return uid == Store<AS_UserInfo>()->UserID();
}

LC_Semaphore Watch(LC_SemaphoreManager::SemaphoreTag tag, uint64_t id1, uint64_t id2) {
  LC_Semaphore signal(tag, id1, id2);
  signal.Init();
  return signal;
}

// ---------------------------------------------------------------- looks

void SetSprite(engine::Image* image, const std::string& atlas, const std::string& name) {
  if (image) image->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite(atlas, name));
}

void ShowAutoTranslate(engine::Image* toggle) {
  SetSprite(toggle, "UI3Atlas",
            LC_ChatController::Instance()->pro_AutoTranslate() ? "translate_button_3" : "translate_button");
}

std::string HeadTexture(int32_t headId) {
  const auto* row = LC_DBManager::Instance()->m_kCSVCommanderHead->GetEntryPtr(headId);
  return row ? std::string(row->ResourceName) : std::string();
}

std::string FrameTexture(uint32_t frameId) {
  const auto* row = LC_DBManager::Instance()->m_kCSVHeadBox->GetEntryPtr(static_cast<int32_t>(frameId));
  return row ? std::string(row->TextureName) : defaultFrame;
}

void ShowHead(engine::TextureImage* head, const std::string& url, const std::string& texture) {
  // Also while a picture is on its way, or a reused row would show its former sender.
  UI_Helper::SetTexture(head, texture.empty() ? LC_ChatController::SYSTEM_HEAD_ICON() : texture, false);
  if (!url.empty()) UI_Helper::DownLoadPlayerHeadTexture(head, url);
}

void ShowPartner(engine::TextureImage* head, engine::TextureImage* frame, const std::string& url,
                 int32_t headId, uint32_t frameId) {
  const std::string portrait = headId < 1 ? std::string() : HeadTexture(headId);
  ShowHead(head, url, portrait);
  UI_Helper::SetTexture(frame, url.empty() && portrait.empty() ? defaultFrame : FrameTexture(frameId), false);
}

std::string NameWithLeague(const std::string& name, const std::string& league) {
  return league.empty() ? name : Concat("[", league, "]", name);
}

float HeightOfPointer() {
  const engine::Vector3 pointer(engine::Input::Current().Pointer());
  return GameMain::Instance()->m_kUI2DRenderCamera->ScreenToWorld(pointer).y;
}

engine::Callback<bool(NW_Task*)> SentText::Send(engine::InputField* field, const Place& place,
                                                engine::Callback<void()> onAccepted) {
  if (!std::exchange(m_kField, field)) {
    const auto onChange = [this](const std::string& content) {
      if (!content.starts_with(m_kText)) m_kText.clear();
    };
    const auto onOwnMessage = [this](const Place& where, const std::string& text, uint64_t time) {
      if (time + 1 >= m_ulTime) _onAccepted(where, text);  // the clocks may differ a little
    };
    field->Changed.Add({field, onChange});
    LC_ChatController::Instance()->OwnMessageCame.Add({field, onOwnMessage});
  }
  m_kOnAccepted = std::move(onAccepted);
  m_kPlace = place;
  m_kText = field->Content();
  m_ulTime = UT_TimeManager::Instance()->GetServerTime();
  return {field, [this, place, text = m_kText, exchange = m_kRequest.Watch()](NW_Task* task) {
            if (NW_Request::IsAccepted(*task))
              _onAccepted(place, text);
            else if (place == m_kPlace && text == m_kText)
              m_kText.clear();  // he may try again at once
            return true;
          }};
}

bool SentText::MustWait() const {
  // An answer may be lost at once, while the message is yet to come.
  const bool isFresh = UT_TimeManager::Instance()->GetServerTime() < m_ulTime + 2;
  if (m_kText.empty() || (!m_kRequest && !isFresh)) return false;
  if (m_kField->Content() != m_kText) UI_TipManager::Instance()->RegisterTipTask(textTooSoon);
  return true;
}

void SentText::_onAccepted(const Place& place, const std::string& text) {
  if (place != m_kPlace || text != m_kText) return;
  m_kText.clear();
  const int caret = m_kField->Caret() - static_cast<int>(engine::Utf16Length(text));
  m_kField->SetContent(m_kField->Content().substr(text.size()));
  m_kField->SetCaret(caret);
  if (m_kField->Content().empty()) m_kOnAccepted();
}

void ContinueTyping(engine::InputField* input, const std::string& text) {
  input->SetContent(text);
  input->Focus();
  input->SetCaret(static_cast<int>(engine::Utf16Length(input->Content())));
}

// ---------------------------------------------------------------- panels of faces

int32_t NumberInName(const engine::SceneObject& button) {
  const auto parts = engine::Split(button.Name(), '_');
  return parts.size() > 1 ? UT_Math::ParseInt(parts[1]) : 0;
}

std::string FaceTag(const engine::SceneObject& picture) {
  const auto image = picture.Get<engine::Image>();
  return image && image->GetSprite() ? Concat("<#", image->GetSprite()->Label(), ">") : std::string();
}

void ShowPage(const Nodes& pages, const Images& buttonBackgrounds, int32_t page) {
  constexpr float grey = 230 / 255.0f;
  for (size_t i = 0; i < pages.size(); ++i) {
    const bool isShown = std::cmp_equal(i, page);
    UI_Helper::SetActive(pages[i], isShown);
    if (i < buttonBackgrounds.size())
      buttonBackgrounds[i]->SetColor(isShown ? engine::Color{grey, grey, grey, 1} : engine::Color::White());
  }
}

void ShowPointers(const Images& pointers, size_t count) {
  for (size_t i = 0; i < pointers.size(); ++i) pointers[i]->Owner()->SetActive(i < count);
}

void MarkPointer(const Images& pointers, int32_t index) {
  for (size_t i = 0; i < pointers.size(); ++i) {
    SetSprite(pointers[i], "UI3Atlas", std::cmp_equal(i, index) ? "Flip" : "Flip_2");
    pointers[i]->SetNativeSize();
  }
}

// ---------------------------------------------------------------- screens of scripts

void OpenPlayerInfo(uint64_t uid) {
  ScreenScript::Open("UI_SYSTEM_PLAYERINFO", "lua_UT_Helper.CreateUserInfoTable", 2, uid);
}

void OpenReport(uint64_t sender, const std::string& content) {
  ScreenScript::Open("UI_SYSTEM_REPORT", "lua_UT_Helper.CreateReportData", sender, content);
}

// ---------------------------------------------------------------- links

bool Names(std::string_view parameter, std::string_view key) {
  return parameter.find(key) != parameter.npos;
}

std::string_view ValueOf(std::string_view parameter) {
  const auto parts = engine::Split(parameter, '=');
  return parts.size() == 2 ? parts[1] : std::string_view();
}

void ShowMarch(const engine::Callback<std::optional<uint64_t>()>& march) {
  constexpr int32_t textNoAlliance = 11000056, textMarchIsOver = 11000302, textOtherAlliance = 11000303;
  if (!Store<AS_League>()->InLeague()) return UI_TipManager::Instance()->RegisterTipTask(textNoAlliance);

  const auto onOwner = [march](const LC_UserInfoManager::Info& owner) {
    const std::optional<uint64_t> id = march();
    if (!id || !owner) return;
    if (owner->leagueID != Store<AS_League>()->GetLeagueID())
      return UI_TipManager::Instance()->RegisterTipTask(textOtherAlliance);
    LC_LuaManager::Instance()->GetFunction("lua_UT_Helper.ShowWarDetail")(*id);
  };
  const auto onMarches = [march, onOwner](NW_Task* task) {
    const std::optional<uint64_t> id = march();
    if (!id) return true;
    LC_GlobalActionManager& marches = *LC_GlobalActionManager::Instance();
    marches.ParseResponData(*task->m_kResponseData);
    if (const auto found = marches.FindAction(*id))
      LC_UserInfoManager::Instance()->RequestUserInfo(found->m_ullUserID, false, onOwner, {});
    else
      UI_TipManager::Instance()->RegisterTipTask(textMarchIsOver);
    return true;
  };
  NW_Request::SendIdLast("globalaction", {NW_Param::Numbers("actionlist", {march().value_or(0)})}, onMarches);
}

}  // namespace chat_ui
