#pragma once

#include "city/jobs/LC_LocalAction_Base.h"

// A job that counts down on one bar over its building while the city is shown. The small kinds have their
// bodies in JobKinds.cpp.
class BarJob : public LC_LocalAction_Base {
 public:
  bool UpdateAction() override;
  bool IsShowAction() const override { return m_kUI_Progress; }
  bool CanShowAction() const override { return _isCityShown(); }

 protected:
  static bool _isWorldMapScreenActive();
};
