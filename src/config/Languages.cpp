/*
 * Finds the table and the column that hold the texts of a language, by its id. The entries keep no
 * table pointers: their functions read the manager's field at each call, so they stay right after
 * the tables are replaced.
 */
#include "config/Languages.h"

#include <algorithm>

#include "config/LC_DBManager.h"

namespace {

// Texts is the manager's field and Text the column in its rows. A text id without a row gives an
// empty view.
template <auto Texts, auto Text>
constexpr LanguageTexts Language(int32_t id) {
  return {id, [](const LC_DBManager& manager) -> ConfigTable& { return *(manager.*Texts); },
          [](const LC_DBManager& manager, int32_t textId) -> std::string_view {
            const auto* row = (manager.*Texts)->GetEntryPtr(textId);
            return row ? row->*Text : std::string_view();
          }};
}

using M = LC_DBManager;
// English must stay first, as TextsOf falls back on the first entry; otherwise the order is free.
constexpr LanguageTexts languages[] = {
    Language<&M::m_kCSVLanguage_en, &CF_Language_en::DataEntry::EnText>(3),
    Language<&M::m_kCSVLanguage_zh, &CF_Language_zh::DataEntry::Text>(1),
    Language<&M::m_kCSVLanguage_cht, &CF_Language_cht::DataEntry::TWText>(2),
    Language<&M::m_kCSVLanguage_kor, &CF_Language_kor::DataEntry::KoText>(4),
    Language<&M::m_kCSVLanguage_jp, &CF_Language_jp::DataEntry::JaText>(5),
    Language<&M::m_kCSVLanguage_pt, &CF_Language_pt::DataEntry::PtText>(6),
    Language<&M::m_kCSVLanguage_fra, &CF_Language_fra::DataEntry::FrText>(7),
    Language<&M::m_kCSVLanguage_spa, &CF_Language_spa::DataEntry::EsText>(8),
    Language<&M::m_kCSVLanguage_de, &CF_Language_de::DataEntry::DeText>(9),
    Language<&M::m_kCSVLanguage_ru, &CF_Language_ru::DataEntry::RuText>(10),
    Language<&M::m_kCSVLanguage_vie, &CF_Language_vie::DataEntry::ViText>(12),
    Language<&M::m_kCSVLanguage_ind, &CF_Language_ind::DataEntry::IdText>(13),
    Language<&M::m_kCSVLanguage_th, &CF_Language_th::DataEntry::ThText>(14),
};

const LanguageTexts* Find(int32_t id) {
  const auto* found = std::ranges::find(languages, id, &LanguageTexts::id);
  return found == std::end(languages) ? nullptr : found;
}

}  // namespace

bool HasLanguage(int32_t id) {
  return Find(id);
}

// Always gives a usable entry: 5 finds Japanese, while 11, which isn't listed, gives English.
const LanguageTexts& TextsOf(int32_t id) {
  const LanguageTexts* found = Find(id);
  return found ? *found : languages[0];
}
