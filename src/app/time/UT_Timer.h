#pragma once

// For work that is done only every so often, in process time.
class UT_Timer {
 public:
  void Init(float fExpireTime);
  // True once in each interval; the next one then begins.
  bool IsExpire();

 private:
  float m_fExpireTime = 0.2f;
  double m_fLastExpireTime = 0;
};
