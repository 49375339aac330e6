#pragma once

#include "engine/scene/Behaviour.h"
#include "render/ILOD.h"

class LC_WorldDeco;
class LC_WorldEntryBase;

// Tells an object of the world map once a second whether it is near the point that the camera looks at.
class UT_LOD : public engine::Behaviour {
 public:
  // Half the side of the square that counts as near.
  static float LODRange();

  void StopLODAndSetEnableTrue();
  void StartLODAndResetEnable();  // checks at once

 private:
  friend void Describe(engine::Class<UT_LOD>& type);

  static constexpr float checkPeriod = 1;

  void OnCreated() override;
  void OnStep() override;
  void _check();

  // The target, unless it is on the same object.
  engine::Ref<LC_WorldEntryBase> m_kWorldEntry;
  engine::Ref<LC_WorldDeco> m_kWorldDeco;

  engine::Ref<ILOD> m_kInterface;
  float m_fCheckTimer = checkPeriod;
  bool m_bEnable = false;  // the result of the last check
};
