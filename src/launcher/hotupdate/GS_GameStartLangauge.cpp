#include "launcher/hotupdate/GS_GameStartLangauge.h"

#include "app/device/UT_SystemInformation.h"
#include "app/log/GS_GameLog.h"
#include "engine/codecs/Json.h"
#include "engine/core/Class.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Preferences.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

namespace {

std::string PlayersLanguage() {
  const int32_t chosen = engine::Preferences::Shared().GetInt(LC_Helper::LANGUAGE);
  if (chosen < 1) return UT_SystemInformation::GetCountryCode();
  const std::string* code = engine::enumOf<UT_Helper::LanguageType>->NameOf(chosen);
  return code ? *code : engine::ToText(chosen);
}

}  // namespace

engine::Task GS_GameStartLangauge::Init() {
  return _loadJsonConfig(this);
}

engine::Task GS_GameStartLangauge::_loadJsonConfig(GS_GameStartLangauge* self) {
  self->m_kMap.Clear();
  const std::shared_ptr<engine::HttpRequest> request = engine::StartWebRequest(pro_LanguageConfigPath());
  co_await request;
  if (request->Succeeded() && !request->Response()->body.empty()) self->_parseFile(request->Response()->body);
}

void GS_GameStartLangauge::_parseFile(std::string_view kText) {
  const engine::Json file = engine::ReadJson(kText);
  for (const engine::Json& item : file.at("config")) {
    LanguageEntry entry;
    entry.m_iID = UT_Math::ParseInt(item.at("id").get_ref<const std::string&>());
    for (const engine::Json& text : item.at("language"))
      entry.m_kLanguageMap.Add(text.at("type").get<std::string>(), text.at("content").get<std::string>());
    m_kMap.Add(entry.m_iID, std::move(entry));
  }
}

std::string GS_GameStartLangauge::GetString(int32_t iID, const std::vector<std::string>& args) {
  m_kLanguageType = PlayersLanguage();
  const LanguageEntry* entry = m_kMap.Find(iID);
  return entry ? entry->GetContent(m_kLanguageType, args) : "";
}

std::string GS_GameStartLangauge::pro_LanguageConfigPath() {
  return engine::Folders::Current().PackageAddress("GameStartLanguage.json");
}

std::string GS_GameStartLangauge::LanguageEntry::GetContent(std::string_view kType,
                                                            const std::vector<std::string>& args) const {
  const std::string* text = m_kLanguageMap.Find(kType);
  if (!text) text = m_kLanguageMap.Find(kType = DEFAULT_LANGUAGE_STRING);
  if (!text) {
    GS_GameLog::LogError(engine::Concat(
        "[LanguageEntry::GetContent],Can not found language type,type=", kType, "|Language ID=", m_iID));
    return "";
  }
  return args.empty() ? *text : engine::Format(*text, args);
}
