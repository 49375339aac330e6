#pragma once

#include "stores/AS_Base.h"

namespace Protocol {
struct ST_CharBasic_PB;
}

// All that the server tells of the player, for the commander.
class AS_CharBasic : public AS_Base {
 public:
  // False while the commander is dead or held prisoner, or before anything is known.
  bool IsCommanderAvailable() const;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  std::shared_ptr<const Protocol::ST_CharBasic_PB> m_kPB;
};
