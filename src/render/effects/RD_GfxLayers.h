#pragma once

#include "engine/scene/Behaviour.h"

// A model within an effect.
class RD_GfxLayer_Mesh : public engine::Behaviour {
 public:
  // Applies the sorting order.
  void Init();

  int32_t m_iOrderInLayer = 0;

 private:
  friend void Describe(engine::Class<RD_GfxLayer_Mesh>& type);
};

// A number within an effect, put together out of pictures of its digits. Until those are shown it only knows
// the number.
class RD_GfxLayer_DynamicPatch : public engine::Behaviour {
 public:
  void SetExtParam(int64_t iParam, int32_t iHexHumber, int32_t iParam2);
  int64_t Number() const { return m_iParam; }

 private:
  friend void Describe(engine::Class<RD_GfxLayer_DynamicPatch>& type);

  int64_t m_iParam = 0;
  int32_t m_iHexNumber = 10;  // the base of its digits
  int32_t m_iParam2 = 0;
};
