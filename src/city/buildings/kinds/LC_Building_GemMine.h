#pragma once

#include "city/buildings/kinds/ActivatedKind.h"

// Members of an alliance may activate it. From then on it asks for production whenever it has been idle.
class LC_Building_GemMine : public ActivatedKind {
 public:
  LC_Building_GemMine();

  void GetValidActionTypeList(ActionTypes& list) override;

 private:
  void _refreshAction() override;

  static constexpr float m_fUpdateDuration = 5;  // it asks once it has been idle for longer
  float m_flastUpdateTime = 0;                   // while it is idle each refresh adds the length of one frame
};
