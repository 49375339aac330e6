#pragma once

#include <optional>

#include "city/jobs/LC_LocalAction_Base.h"

class UI_ProductionResoureProcess;

// A building produces a resource. It shows no bar, but a bubble once there is enough to collect.
class LC_LocalAction_ProduceResoure : public LC_LocalAction_Base {
 public:
  ~LC_LocalAction_ProduceResoure() override { LC_LocalAction_ProduceResoure::_hideUI_Progress(); }

  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override;
  bool UpdateAction() override;
  void ShowAction() override {}  // the updates bring the bubble
  bool IsShowAction() const override { return m_kUI_Bubble; }
  bool CanShowAction() const override;

  // The player has collected it: icons fly from its bubble, if it has one.
  void PlayAnimation();
  // The icons have arrived. The bubble may come back 3 seconds later.
  void OnPlayFinished();
  bool IsPlaying() const { return m_bPlaying; }

  // The seconds of production before the bubble shows.
  float GetCollectMinTime() const;
  static float collectMinValue();  // the setting "CollectMinValue"

  int32_t m_iCapacity = 0;  // what the building holds when it is full
  int32_t m_iCashType = 0;  // of the resource; 0 until the building is known

 private:
  void _showUI_Progress() override;
  void _hideUI_Progress() override;
  void _readCashType();

  engine::Ref<UI_ProductionResoureProcess> m_kUI_Bubble;
  bool m_bPlaying = false;
  bool m_bInWorldMapModel = false;               // the world map's screen was open at the last update
  std::optional<double> m_kLastPlayCollectTime;  // a process time
};
