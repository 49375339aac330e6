#pragma once

#include "city/jobs/LC_LocalAction_Base.h"

// A building produces a resource.
class LC_LocalAction_ProduceResoure : public LC_LocalAction_Base {
 public:
  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override;

  // Over the building, when the player has collected it.
  void PlayAnimation() { m_bIsPlaying = true; }
  // The icons have arrived. The next ones may fly 3 seconds later.
  void OnPlayFinished();
  bool IsPlaying() const { return m_bIsPlaying; }

  int32_t m_iCashType = 0;  // of the resource; 0 until the building is known

 private:
  bool m_bIsPlaying = false;
};
