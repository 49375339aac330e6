#include "chat/window/UI_System_Chat.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "chat/window/UI_Page_Chat_Stream.h"
#include "chat/window/UI_Page_Chat_World.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "protocol/World.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"
#include "util/UT_Math.h"
#include "world/scene/LC_Scene_World.h"

using Channel = Protocol::ChatChannelType;
using enum Protocol::ChatChannelType;

namespace {

std::vector<int32_t> Numbers(const engine::Value::List& args) {
  std::vector<int32_t> numbers;
  if (args.empty()) return numbers;
  for (const engine::Value& each : args[0].Items())
    numbers.push_back(each.IsNumber() ? static_cast<int32_t>(each.Integer())
                      : each.IsText() ? UT_Math::ParseInt(each.Text())
                                      : 0);
  return numbers;
}

Channel LastChannel() {
  const Channel last = LC_ChatController::Instance()->GetLastChannelType();
  return last == CT_BEGIN || (last == CT_ALLIANCE && !Store<AS_League>()->InLeague()) ? CT_WORLD_WX : last;
}

std::string LocationTag(int32_t tile, int32_t entryType, int32_t level) {
  constexpr int32_t textEmptyLand = 20000771;
  const auto* entry = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntry(entryType, level);
  const std::string name = entry ? LC_DBHelper::GetString(entry->Name, {std::to_string(level)})
                                 : LC_DBHelper::GetString(textEmptyLand, {std::string()});
  const engine::Vector3 place = LC_Helper::ComputeWorldTile2DPos(tile);
  return engine::Concat("[", name, ":(S:", int32_t(place.y), ",X:", int32_t(place.x), ",Y:", int32_t(place.z),
                        ")]");
}

std::optional<std::string> SelectedLocationTag() {
  const auto world = LC_SceneManager::Instance()->GetWorldScene();
  if (!world) return std::nullopt;
  const auto entry = LC_WorldManager::Instance()->GetWorldEntryData(world->SelectWorldEntryID());
  const auto what = entry && entry->m_kSimpleDataInfo ? entry->m_kSimpleDataInfo->dataEntry : nullptr;
  return LocationTag(world->SelectWorldTileID(), what ? what->Y : 0, what ? what->Z : 0);
}

std::optional<std::string> DefaultText(const std::vector<int32_t>& numbers) {
  using enum LC_ChatController::DefaultType;
  constexpr int32_t textGreeting = 38005;
  const LC_ChatController::DefaultType type{numbers.size() >= 2 ? numbers[1] : 0};
  if (type == DT_WELCOME)
    return LC_DBHelper::GetString(textGreeting, {GameMain::Instance()->GetPlayerName()});
  if (type != DT_SHARE) return std::nullopt;
  return numbers.size() >= 5 ? LocationTag(numbers[2], numbers[3], numbers[4]) : SelectedLocationTag();
}

void ShowTab(const engine::Button& tab, bool isSelected) {
  constexpr float grey = 130 / 255.0f;
  chat_ui::SetSprite(tab.Get<engine::Image>(), "UI3Atlas",
                     isSelected ? "UI_global_tabbtn_1" : "UI_global_tabbtn_2");
  if (const auto label = tab.Owner()->GetBelow<engine::Text>())
    label->SetColor(isSelected ? engine::Color::White() : engine::Color{grey, grey, grey, 1});
}

}  // namespace

template <class Visitor>
void UI_System_Chat::_forEachPage(const Visitor& visit) {
  visit(CT_WORLD, *m_kWorldChannelNode, *m_kWorldChannelButton);
  visit(CT_ALLIANCE, *m_kLeagueChannelNode, *m_kLeagueChannelButton);
  visit(CT_WORLD_WX, *m_kWorldWeinXinChannelNode, *m_kWorldWeiXinChannelButton);
}

void UI_System_Chat::OnShow(const engine::Value::List& args) {
  constexpr int32_t textTitle = 10000150;
  UI_Base::OnShow(args);
  m_kTopText->SetContent(LC_DBHelper::GetString(textTitle));
  LC_ChatController::Instance()->ReUse();
  _forEachPage([](Channel, auto& page, auto&) { page.Init(); });
  m_eCurrentChannel = CT_BEGIN;  // they are all hidden now

  const std::vector<int32_t> numbers = Numbers(args);
  const Channel wanted = numbers.size() >= 2 ? Channel{numbers[0]} : LastChannel();
  if (wanted == CT_WORLD || wanted == CT_ALLIANCE || wanted == CT_WORLD_WX) _showChannel(wanted);
  if (const auto text = DefaultText(numbers))
    _forEachPage([&](Channel channel, auto& page, auto&) {
      if (channel == wanted) page.ShowDefaultText(*text);
    });
  chat_ui::ShowAutoTranslate(m_kAutoTranslateButton);
}

void UI_System_Chat::OnClose() {
  UI_Base::OnClose();
  LC_ChatController::Instance()->Rest();
}

void UI_System_Chat::_showChannel(Channel eChannel) {
  if (eChannel == m_eCurrentChannel) return;
  if (eChannel == CT_ALLIANCE && !Store<AS_League>()->InLeague())
    return UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_LEAGUE_LIST");
  m_eCurrentChannel = eChannel;
  _forEachPage([&](Channel channel, auto& page, const engine::Button& tab) {
    ShowTab(tab, channel == eChannel);
    if (channel != eChannel) page.Hide();
  });
  _forEachPage([&](Channel channel, auto& page, auto&) {
    if (channel == eChannel) page.Show({});
  });
}

void UI_System_Chat::RefreshTranslateButton() {
  chat_ui::ShowAutoTranslate(m_kAutoTranslateButton);
  _forEachPage([](Channel, auto& page, auto&) {
    if (page.pro_Visable()) page.OnAutoTranstate();
  });
}

void UI_System_Chat::OnButtonTranslate() {
  LC_ChatController& chat = *LC_ChatController::Instance();
  chat.Setpro_AutoTranslate(!chat.pro_AutoTranslate());
  RefreshTranslateButton();
}

void UI_System_Chat::OnButtonExit() {
  _forEachPage([](Channel, auto& page, auto&) { page.UnInit(); });
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_CHAT");
}

void Describe(engine::Class<UI_System_Chat>& type) {
  using T = UI_System_Chat;
  type.Base<UI_Base>()
      .Field<&T::m_kTopText>()
      .Field<&T::m_kAutoTranslateButton>()
      .Field<&T::m_kWorldChannelButton>()
      .Field<&T::m_kLeagueChannelButton>()
      .Field<&T::m_kWorldWeiXinChannelButton>()
      .Field<&T::m_kWorldChannelNode>()
      .Field<&T::m_kLeagueChannelNode>()
      .Field<&T::m_kWorldWeinXinChannelNode>()
      .Method<&T::OnButtonExit>()
      .Method<&T::OnButtonTranslate>()
      .Method<&T::RefreshTranslateButton>()
      .Method<&T::OnButtonWorldChannel>()
      .Method<&T::OnButtonLeagueChannel>()
      .Method<&T::OnButtonWorldWeiXinChannel>();
}
