#include "ui/widgets/FW_Manager.h"

#include <algorithm>
#include <mutex>
#include <stdexcept>

#include "config/LC_DBManager.h"
#include "config/cells/Settings.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "ui/widgets/FilterKeyWordsNode.h"

static const FilterKeyWordsNode noWords;

static void ReadWords() {
  FW_Manager::InitWords(cells::FilterWords());
}

void FW_Manager::OnCreated() {
  if (!LC_DBManager::m_kOnTablesLoaded) LC_DBManager::m_kOnTablesLoaded = ReadWords;
}

void FW_Manager::Init() {
  if (!IsReady() && LC_DBManager::Instance()->IsAsyncLoadFinish()) ReadWords();
}

void FW_Manager::InitWords(const std::vector<std::string>& words) {
  static std::mutex LockObj;
  const std::lock_guard lock(LockObj);
  if (IsReady() && _root != &noWords) return;
  if (words.empty()) {
    _root = &noWords;
    return;
  }
  auto root = std::make_unique<FilterKeyWordsNode>();
  for (const std::string& word : words) root->Insert(engine::ToUtf16(word));
  _root = root.release();
}

static std::map<int32_t, int32_t> FindIn(const FilterKeyWordsNode* root, std::u16string_view units) {
  if (!root) throw std::logic_error("未初始化");
  return root->Find(units);
}

std::map<int32_t, int32_t> FW_Manager::Find(const std::string& text) const {
  return FindIn(_root, engine::ToUtf16(text));
}

bool FW_Manager::Find(const std::string& text, std::vector<std::string>& keyWords) const {
  keyWords.clear();
  const std::u16string units = engine::ToUtf16(text);
  for (const auto& [start, length] : FindIn(_root, units)) {
    std::string word = engine::ToUtf8(units.substr(start, length));
    if (std::ranges::find(keyWords, word) == keyWords.end()) keyWords.push_back(std::move(word));
  }
  return !keyWords.empty();
}

std::string FW_Manager::Replace(const std::string& text) const {
  std::u16string units = engine::ToUtf16(text);
  const std::map<int32_t, int32_t> found = FindIn(_root, units);
  if (found.empty()) return text;
  for (const auto& [start, length] : found) std::fill_n(units.begin() + start, length, u'*');
  return engine::ToUtf8(units);
}

std::string FW_Manager::Replace(const std::string& text, const ReplaceDelegate& replaceAction) const {
  const std::u16string units = engine::ToUtf16(text);
  std::string replaced;
  size_t from = 0;
  for (const auto& [start, length] : FindIn(_root, units)) {
    replaced += engine::ToUtf8(units.substr(from, start - from));
    replaced += replaceAction(engine::ToUtf8(units.substr(start, length)), start, length);
    from = start + length;
  }
  return from == 0 ? text : replaced + engine::ToUtf8(units.substr(from));
}

void Describe(engine::Class<FW_Manager>& type) {
  using T = FW_Manager;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<[](T&, const std::vector<std::string>& words) { T::InitWords(words); }>("InitWords")
      .Method<engine::Overload<const std::string&, std::vector<std::string>&>(&T::Find)>()
      .Method<engine::Overload<const std::string&>(&T::Replace)>()
      .Method<engine::Overload<const std::string&, const T::ReplaceDelegate&>(&T::Replace)>();
}
