#pragma once

#include <vector>

#include "stores/AS_Base.h"

namespace Protocol {
struct ST_DefenseAsset_PB;
}

// The state of the city's wall, and who defends it.
class AS_Defense : public AS_Base {
 public:
  // Whether the city burns, and how much of the wall is left, 0 to 1.
  using DefenseStateEvent = engine::Callback<void(bool, float)>;

  // A listener that is added twice is called twice.
  void AddDefenseStateListener(const DefenseStateEvent& callback);
  void RemoveDefenseStateListener(const DefenseStateEvent& callback);

  bool IsBurning() const;
  // As it was when the server last told of the wall.
  float GetDefensePercent() const { return m_fDefensePercent; }
  int32_t GetDefenseHeroCount() const;
  // Null before the first value.
  std::shared_ptr<const Protocol::ST_DefenseAsset_PB> GetDefenseAsset() const { return m_kDefense; }

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  std::shared_ptr<const Protocol::ST_DefenseAsset_PB> m_kDefense;
  float m_fDefensePercent = 1;
  std::vector<DefenseStateEvent> m_kFuncDefenseStateNotifyList;
};
