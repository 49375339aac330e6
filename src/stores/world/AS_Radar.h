/*
 * Keeps the present warnings by the id of their march, and offers an event for the moment when an
 * answer has replaced them.
 */
#pragma once

#include <memory>

#include "engine/core/OrderedMap.h"
#include "protocol/Spy.h"
#include "stores/AS_Base.h"

// Warnings of marches that come at the player.
class AS_Radar : public AS_Base {
 public:
  // Leaves warningType as it was and raises no event.
  void ReUse() override { WarningReprotDic.Clear(); }

  bool HaveRadarList() const { return !WarningReprotDic.Empty(); }
  bool HaveRadarAttackList() const { return HaveRadarList(); }

  engine::OrderedMap<uint64_t, std::shared_ptr<Protocol::ST_BaseEarlyWarningReport_PB>> WarningReprotDic;
  int32_t warningType = 0;  // an EarlyWarningType
  engine::Event<> OnDataChange;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
