/*
 * Sorts the curves of an animation by their names and samples them by phase. The constructor
 * splits each name into group and channel and stores the curve in its slot, where Position,
 * Rotation, Scale and Parameters find it. The composite's editing calls only log an error.
 */
#include "render/animation/RD_AnimationData.h"

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

RD_AnimationChannels::RD_AnimationChannels(const std::vector<Curve>& kCurves) {
  for (const Curve& curve : kCurves) {
    if (!curve) continue;
    const auto parts = engine::Split(curve->m_kDataName, '|');
    if (parts.size() != 2) {
      engine::Log::Error("AnimationData Have Error Name " + curve->m_kDataName);
    } else if (parts[0] == "1DParameter") {
      m_kAnimationDataMap_1DParameter.Set(std::string(parts[1]), curve);
    } else if (parts[0] == "Transform") {
      // FindTransformChannel returns the slot itself, so that a curve can be stored through it, or
      // null for a name it doesn't know.
      if (Curve* channel = FindTransformChannel(parts[1])) *channel = curve;
    }
  }
}

RD_AnimationChannels::Curve* RD_AnimationChannels::FindTransformChannel(std::string_view kChannel) {
  // Must be tested before the axis letter, which this name lacks.
  if (kChannel == "ScaleUniform") return &m_kAnimationData_ScaleUniform;
  if (kChannel.empty() || kChannel.back() < 'X' || kChannel.back() > 'Z') return nullptr;
  // "PosY" gives axis 1 and leaves "Pos".
  const size_t axis = kChannel.back() - 'X';
  kChannel.remove_suffix(1);
  if (kChannel == "Pos") return &m_akAnimationData_Pos[axis];
  if (kChannel == "Rot") return &m_akAnimationData_Rot[axis];
  return kChannel == "Scale" ? &m_akAnimationData_Scale[axis] : nullptr;
}

engine::Vector3 RD_AnimationChannels::Sample(const Axes& akAxes, float fPhase) {
  const auto at = [&](size_t axis) { return akAxes[axis] ? akAxes[axis]->SampleData(fPhase) : 0; };
  return {at(0), at(1), at(2)};
}

engine::Vector3 RD_AnimationChannels::Scale(float fPhase) const {
  // The uniform curve hides the curves of single axes. With no scale curve at all the result is
  // zero, not one, which _updateScaleAnim takes as nothing to do.
  return m_kAnimationData_ScaleUniform ? engine::Vector3::One() * UniformScale(fPhase)
                                       : Sample(m_akAnimationData_Scale, fPhase);
}

std::shared_ptr<RD_AnimationDataBase> RD_AnimationDataComposite::GetAnimationData(const std::string&) const {
  RefuseAuthoring();
  // As a result HaveAnimationData is false for every name.
  return nullptr;
}

void RD_AnimationDataComposite::RefuseAuthoring() {
  engine::Log::Error("Don't Use This API in runtime");
}

void Describe(engine::Class<RD_AnimationDataBase>& type) {
  using T = RD_AnimationDataBase;
  using enum T::DataType;
  type.Enum<DT_1D, DT_2D, DT_MAX_COUNT>().Field<&T::m_eDataType>().Field<&T::m_kDataName>();
}

void Describe(engine::Class<RD_AnimationData_1DCurve>& type) {
  using T = RD_AnimationData_1DCurve;
  type.Base<RD_AnimationDataBase>().Field<&T::m_k1DCurveData>().Method<&T::SampleData>();
}
