#pragma once

#include <atomic>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/scene/Scene.h"

struct FilterKeyWordsNode;

// Finds and masks forbidden words in what players write. Positions and lengths count 16-bit units.
class FW_Manager : public engine::Behaviour {
 public:
  // Gets the words found, where they start and how long they are; what it returns takes their place.
  using ReplaceDelegate = engine::Callback<std::string(std::string, int32_t, int32_t)>;

  static engine::Ref<FW_Manager> Instance() { return engine::Single<FW_Manager>(); }

  // Reads the list from the tables, unless that has happened; they have it read as soon as they are loaded,
  // and nothing happens before.
  void Init();
  // The first list that isn't empty holds until the program ends.
  static void InitWords(const std::vector<std::string>& words);
  static bool IsReady() { return _root; }

  // These throw while there is no list.
  std::map<int32_t, int32_t> Find(const std::string& text) const;  // from start to length
  bool Find(const std::string& text, std::vector<std::string>& keyWords) const;
  std::string Replace(const std::string& text) const;  // with a star for each unit
  std::string Replace(const std::string& text, const ReplaceDelegate& replaceAction) const;

 private:
  friend void Describe(engine::Class<FW_Manager>& type);

  void OnCreated() override;

  static inline std::atomic<const FilterKeyWordsNode*> _root;  // never changes once it is there
};
