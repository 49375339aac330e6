#pragma once

#include "app/pools/UT_PrefabPoolManager.h"

class RD_Gfx;

// The bullets and blasts of one square of troops. However many fire, blasts keep some time apart.
class TroopFire : public engine::Object {
 public:
  struct Style {
    UT_PrefabPoolManager::PrefabType pool;
    float leastGap, greatestGap;  // in seconds between two blasts
    bool isHeard;
  };

  explicit TroopFire(const Style& style) : m_kStyle(style) {}

  // One effect for a whole row; the blast follows a moment later.
  void Volley(int32_t iUnitID, const std::string& kEffect, const engine::Vector3& kFrom,
              const engine::Vector3& kForward, const engine::Vector3& kTarget);
  // A single shot that flies, straight or in an arc.
  void Fire(int32_t iUnitID, const engine::Vector3& kFrom, const engine::Vector3& kTarget);
  void UpdateEffect();  // plays the shots in flight
  void Clear();         // takes them away

 private:
  engine::Ref<RD_Gfx> _take(const std::string& kName, const engine::Vector3& kPosition) const;
  void _letPlay(RD_Gfx& kEffect) const;  // to its end, after which the manager gives it back
  void _land(engine::Ref<RD_Gfx> kBullet);
  void PlayBlast(int32_t iUnitID, const engine::Vector3& kPoint);

  Style m_kStyle;
  std::vector<engine::Ref<RD_Gfx>> m_fBulletList;
  int32_t m_iClearCount = 0;  // tells a volley whether its blast is still wanted
  double m_fBlastTick = 0;    // game time of the last blast
};
