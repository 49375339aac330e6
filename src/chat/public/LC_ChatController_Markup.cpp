#include "chat/public/ChatMarkup.h"
#include "chat/public/LC_ChatController.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "config/cells/Player.h"
#include "engine/codecs/Text.h"
#include "engine/ui/text/Text.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "util/UT_Math.h"

using engine::Concat;

namespace {

// These cells hold the id of a text.
std::string Named(std::string_view cell) {
  return LC_DBHelper::GetString(UT_Math::ParseInt(cell));
}

// None for an unknown kind, and where a row of the tables is missing.
std::optional<std::string> SystemText(const std::array<std::string_view, 4>& fields) {
  const LC_DBManager& tables = *LC_DBManager::Instance();
  const std::string a(fields[1]);
  const int32_t b = UT_Math::ParseInt(fields[2]), c = UT_Math::ParseInt(fields[3]);
  switch (const Protocol::SystemChatType kind{UT_Math::ParseInt(fields[0])}) {
    using enum Protocol::SystemChatType;
    case SCT_PERMISSION_UP:
    case SCT_PERMISSION_DOWN: {
      const auto* rank = b < INT32_MAX ? cells::LeagueRight(b) : nullptr;
      if (!rank) break;
      return LC_DBHelper::GetString(kind == SCT_PERMISSION_UP ? 11000310 : 11000311, {a, Named(rank->Name)});
    }
    case SCT_OCCUPY_LEAGUE_CITY:
      return LC_DBHelper::GetTipsString(11000307, {a}, {b});
    case SCT_OPEN_LEAGUE_GIFT: {
      const auto *gift = tables.m_kCSVItemList->GetEntryPtr(b),
                 *inside = tables.m_kCSVItemList->GetEntryPtr(c);
      if (!gift || !inside) break;
      return LC_DBHelper::GetString(
          11000312, {a, Concat("[", Named(gift->ItemName), "]"), Concat("[", Named(inside->ItemName), "]")});
    }
    case SCT_EXIT_LEAGUE:
      return LC_DBHelper::GetString(11000315, {a});
    case SCT_JION_LEAGUE:
      return LC_DBHelper::GetString(11000314, {a});
    case SCT_POWER:
      return LC_DBHelper::GetString(
          11000305, {a, UI_Helper::FormatText(std::string(fields[2]),
                                              UI_TextThousandsSeparator::ShowType::ST_THOUSANDS_SEPARATOR)});
    case SCT_TEXT:
      return a;
    case SCT_CREATE_LEAGUE: {
      const auto *low = tables.m_kCSVGameConfig->GetEntryPtr(169),
                 *high = tables.m_kCSVGameConfig->GetEntryPtr(170);
      if (!low || !high) break;
      return LC_DBHelper::GetString(10000329,
                                    {std::to_string(low->ValueInt), std::to_string(high->ValueInt + 1)});
    }
  }
  return std::nullopt;
}

// The id of a tile holds a few digits of each coordinate; one far beyond the map is not let overflow it.
int32_t TileId(int32_t x, int32_t y, int32_t server) {
  constexpr int32_t farthest = 99'999, lastServer = 1900;
  return LC_Helper::ComputeWorld3DTileID(std::min(x, farthest), std::min(y, farthest),
                                         std::min(server, lastServer));
}

bool HasLinkWith(std::string_view content, std::string_view firstParameter) {
  return content.find(Concat("[-1#<&", firstParameter, "=")) != std::string_view::npos;
}

}  // namespace

std::string LC_ChatController::ParseChatContent(std::string_view kContent, int32_t iSpriteAssetID) const {
  return markup::ToDisplayForm(kContent, iSpriteAssetID, {LC_DBHelper::GetString, TileId});
}

std::string LC_ChatController::ParseSystemMessage(std::string_view kContent) const {
  std::string result;
  for (const auto& fields : markup::SystemMessages(kContent))
    if (auto text = SystemText(fields)) result = std::move(*text);
  return result.empty() ? std::string(kContent) : result;
}

bool LC_ChatController::IsBattleReportShare(std::string_view kContent) {
  return HasLinkWith(kContent, MAIL_ID);
}
bool LC_ChatController::IsLeagueSecretChestShare(std::string_view kContent) {
  return HasLinkWith(kContent, LEAGUE_SECRET_CHEST);
}
bool LC_ChatController::IsLocationShare(std::string_view kContent) {
  return markup::HasLocation(kContent);
}

std::string LC_ChatController::SubStringShow(std::string_view kContent) {
  return markup::WithoutAddress(kContent, "[");
}
std::string LC_ChatController::SubStringHref(std::string_view kContent) {
  return markup::WithoutAddress(kContent, "[-1#");
}
std::optional<std::string> LC_ChatController::SubStringURL(std::string_view kContent) {
  return markup::AddressOf(kContent);
}

int32_t LC_ChatController::GetChatInputLength(std::string_view kContent) {
  return markup::Measure(kContent).counted;
}
int32_t LC_ChatController::GetChatInputLength(std::string_view kContent, int32_t& iExpressionCount,
                                              int32_t& iExpressionLength) {
  const markup::Length length = markup::Measure(kContent);
  iExpressionCount = length.faces;
  iExpressionLength = length.ofFaces;
  return length.counted;
}

void LC_ChatController::SetTextContentAlpha(engine::Text* kText, std::string_view kSource, int32_t iAlpha) {
  if (!kText) return;
  if (const auto faded = markup::WithAlpha(kSource, iAlpha)) kText->SetContent(*faded);
}
