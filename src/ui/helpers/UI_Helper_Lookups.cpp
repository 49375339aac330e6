// Icons, names and qualities of currencies, rewards and attributes.
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Screen.h"
#include "protocol/Common.h"
#include "ui/helpers/UI_Helper.h"

using engine::Concat;
using Protocol::CashType;
using Protocol::VectorType;

namespace {

struct Currency {
  std::string icon, name;
  int32_t quality = 0;
};
engine::OrderedMap<int32_t, Currency> currencies;

// Each is shown like an item.
constexpr std::pair<CashType, int32_t> currencyItems[]{
    {CashType::CASH_TYPE_1, 5180001},   {CashType::CASH_TYPE_2, 5180002},
    {CashType::CASH_TYPE_3, 5180003},   {CashType::CASH_TYPE_4, 5180004},
    {CashType::CASH_TYPE_5, 5180005},   {CashType::CASH_TYPE_6, 5180007},
    {CashType::CASH_TYPE_STA, 5180009}, {CashType::CASH_TYPE_ERG, 5180008},
    {CashType::CASH_TYPE_100, 5180006}};

// What buildings do, and the texts that say it.
constexpr std::pair<std::string_view, int32_t> buildingTitles[]{
    {"ResourceCS", 20000094},     {"BubingSpeed", 20000109},
    {"JijiaSpeed", 20000110},     {"FeijiSpeed", 20000111},
    {"TankSpeed", 20000112},      {"CureSpeed", 20000786},
    {"trapcapability", 20000785}, {"Durable", 20000119},
    {"TrapSpeed", 20000123},      {"Tax", 20000118},
    {"maxtransport", 20000097},   {"StatueNumber", 20000789},
    {"heldtime", 20000088},       {"BuHelpNumber", 20001046},
    {"UnitSpeed", 21000001},      {"buff", 21000158},
    {"EquipMakeSpeed", 20002134}};

constexpr const char* rankColors[]{"#ffffff", "#fffe86", "#ffe324", "#ffb243", "#ff8625", "#bb5151"};

std::string NameOf(const CF_ItemList::DataEntry& item) {
  return LC_DBHelper::GetString(engine::ReadNumber<int32_t>(item.ItemName).value_or(0));
}

const Currency& CurrencyOf(int32_t type) {
  static const Currency none;
  const Currency* found = currencies.Find(type);
  return found ? *found : none;
}

}  // namespace

engine::Held<engine::Material> UI_Helper::m_kUIGrey;

void UI_Helper::InitStatic() {
  for (const auto& [type, id] : currencyItems) {
    const auto* item = LC_DBManager::Instance()->m_kCSVItemList->GetEntryPtr(id);
    if (item)
      currencies.Set(static_cast<int32_t>(type),
                     {std::string(item->ItemIcon), NameOf(*item), item->ArticleQuality});
    else
      engine::Log::Error(Concat("The item of a currency is missing: ", id));
  }
  m_kUIGrey = engine::Resources::Load<engine::Material>("Material/UIGrey");
  ScreenCenter = engine::Screen::Current().Size() * 0.5f;
}

std::string UI_Helper::GetCashIconName(int32_t cashType) {
  return CurrencyOf(cashType).icon;
}
std::string UI_Helper::GetCashName(int32_t cashType) {
  return CurrencyOf(cashType).name;
}
int32_t UI_Helper::GetCashQuality(int32_t iCashType) {
  return CurrencyOf(iCashType).quality;
}

bool UI_Helper::ContainsBuildingFuncTitle(const std::string& kKey) {
  return GetBuildingFuncKeyID(kKey) != 0;
}
int32_t UI_Helper::GetBuildingFuncKeyID(const std::string& kKey) {
  for (const auto& [key, id] : buildingTitles)
    if (key == kKey) return id;
  return 0;
}
std::optional<std::string> UI_Helper::GetBuildingFuncDesc(const std::string& kKey) {
  const int32_t id = GetBuildingFuncKeyID(kKey);
  return id ? std::optional(LC_DBHelper::GetString(id)) : std::nullopt;
}

std::string UI_Helper::GetIconByVector4(const Reward& kVector4) {
  const LC_DBManager& tables = *LC_DBManager::Instance();
  const auto iconOf = [](const auto* row) { return row ? std::string(row->IconName) : std::string(); };
  switch (static_cast<VectorType>(kVector4.X)) {
    case VectorType::VT_CASH:
      return GetCashIconName(kVector4.Y);
    case VectorType::VT_ITEM: {
      const auto* item = tables.m_kCSVItemList->GetEntryPtr(kVector4.Y);
      return item ? std::string(item->ItemIcon) : std::string();
    }
    case VectorType::VT_BUILDING:
      return iconOf(tables.m_kCSVBuildingConfig->GetEntryPtr(kVector4.Y));
    case VectorType::VT_UNIT:
      return iconOf(tables.m_kCSVUnitConfig->GetEntryPtr(kVector4.Y));
    default:
      return {};
  }
}

std::string UI_Helper::GetNameByVector4(const Reward& kVector4) {
  const LC_DBManager& tables = *LC_DBManager::Instance();
  switch (static_cast<VectorType>(kVector4.X)) {
    case VectorType::VT_CASH:
      return GetCashName(kVector4.Y);
    case VectorType::VT_ITEM: {
      const auto* item = tables.m_kCSVItemList->GetEntryPtr(kVector4.Y);
      return item ? NameOf(*item) : std::string();
    }
    case VectorType::VT_BUILDING: {
      const auto* building = tables.m_kCSVBuildingConfig->GetEntryPtr(kVector4.Y);
      return building ? LC_DBHelper::GetString(building->Name) : std::string();
    }
    default:
      return "Unknown Name:Protocol.ST_Vector4Int_PB";
  }
}

std::string UI_Helper::FomartQualityColorText(const std::string& kText, int32_t iRank) {
  if (iRank < 1 || iRank > static_cast<int32_t>(std::size(rankColors))) return kText;
  return Concat("<color=", rankColors[iRank - 1], ">", kText, "</color>");
}
