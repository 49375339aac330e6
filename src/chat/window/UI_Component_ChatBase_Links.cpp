// The links in a message: to a tile, a report, a march and the alliance's chest.
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "chat/ChatWidgets.h"
#include "chat/public/ChatMarkup.h"
#include "chat/window/UI_Component_ChatBase.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "protocol/Mail.h"
#include "ui/anim/UT_AnimaManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

using chat_ui::Names;
using chat_ui::ValueOf;
using Chat = LC_ChatController;

void UI_Component_ChatBase::_parseChatHref(std::string_view kShown) {
  const auto take = [](auto& field, auto value) {
    if (value != 0) field = value;
  };
  for (const std::string& parameters : markup::LinkParameters(kShown)) {
    if (Names(parameters, Chat::TILE_ID)) {
      take(m_kLinks.m_iPositionTileID, UT_Math::ParseInt(ValueOf(parameters)));
    } else if (Names(parameters, Chat::MAIL_ID)) {
      for (const auto& [key, value] : UT_Helper::ParseParameterDic(parameters)) {
        if (key == Chat::MAIL_ID) take(m_kLinks.m_ulReportMailID, UT_Math::ParseULong(value));
        if (key == Chat::MAIL_TYPE) m_kLinks.m_iShareMailType = UT_Math::ParseInt(value);
        if (key == Chat::TARGET_NAME) m_kLinks.m_sTargetName = value;
        if (key == Chat::BE_TARGET_LAN_ID) m_kLinks.m_sIsTargetLanID = value;
      }
    } else if (Names(parameters, Chat::MARCH_ID)) {
      take(m_kLinks.m_ulMarchActionID, UT_Math::ParseULong(ValueOf(parameters)));
    } else if (Names(parameters, Chat::LEAGUE_SECRET_CHEST)) {
      const auto first = engine::Split(engine::Split(parameters, '|').front(), '=');
      if (first.size() > 1) m_kLinks.m_kLeagueSecretChestUI = first[1];
    }
  }
}

void UI_Component_ChatBase::_followLink(const InlineText::HrefInfo& kLink) {
  for (const std::string& parameters : kLink.hreParams) {
    if (Names(parameters, Chat::TILE_ID) && m_kLinks.m_iPositionTileID != 0)
      return _transferTilePosition(m_kLinks.m_iPositionTileID);
    if (Names(parameters, Chat::MAIL_ID) && m_kLinks.m_ulReportMailID != 0 && m_kLinks.m_iShareMailType > 0)
      return _transferMailData(m_kLinks.m_iShareMailType, m_kLinks.m_ulReportMailID);
    if (Names(parameters, Chat::MARCH_ID) && m_kLinks.m_ulMarchActionID != 0) return _transferMarch();
    if (Names(parameters, Chat::LEAGUE_SECRET_CHEST) && !m_kLinks.m_kLeagueSecretChestUI.empty())
      return _transferChest();
  }
}

void UI_Component_ChatBase::_transferTilePosition(int32_t iTileID) {
  if (UI_Helper::ShowChangeNameFirst()) return;
  if (LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_WORLD) {
    LC_Helper::GoToPos(iTileID);
  } else {
    const auto onCover = [iTileID] {
      LC_SceneManager::Instance()->ShowScene(SceneType::ST_WORLD, iTileID);
      UT_AnimaManager::Instance()->ShowCurtain(false, {}, {});
    };
    UT_AnimaManager::Instance()->ShowCurtain(true, onCover, {});
  }
  UI_Manager::Instance()->UnLoadAllTopUI();
}

void UI_Component_ChatBase::_transferMailData(int32_t iMailType, uint64_t ulMailID) {
  constexpr std::string_view table = "lua_UT_Helper.CreateBattleReportTable";
  using enum Protocol::MailType;
  const Protocol::MailType type{iMailType};
  const char* screen = type == MT_MONSTER  ? "UI_SYSTEM_MAIL_HUNT_REPORT"
                       : type == MT_DETECT ? "UI_SYSTEM_MAIL_SPY_REPORT"
                       : type == MT_BATTLE ? "UI_SYSTEM_NEW_BATTLE_REPORT"
                                           : nullptr;
  if (screen) {
    ScreenScript::Open(screen, table, ulMailID);
  } else if (LC_LuaManager::Instance()->GetFunction(table)) {
    const engine::EnumInfo* types = engine::enumOf<Protocol::MailType>;
    const std::string* name = types ? types->NameOf(iMailType) : nullptr;
    engine::Log::Error(engine::Concat("Error!!! Unknow Mail Type:", name ? *name : std::to_string(iMailType),
                                      "|Mail ID=", ulMailID));
  }
}

void UI_Component_ChatBase::_transferMarch() {
  chat_ui::ShowMarch(
      {this, [this] { return m_bPageOpen ? std::optional(m_kLinks.m_ulMarchActionID) : std::nullopt; }});
}

// The sender names the screen, so only that of the chest is let through.
void UI_Component_ChatBase::_transferChest() const {
  const std::string screen = "UI_SYSTEM_LEAGUE_TREASURE_BOX";
  if (m_kLinks.m_kLeagueSecretChestUI == screen &&
      ScreenScript::Open(screen, "lua_UT_Helper.CreateBuildingTable", 2))
    UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_CHAT");
}
