#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Curve.h"

// A channel of an animation, named "<group>|<channel>": "Transform|PosX", "1DParameter|Speed".
struct RD_AnimationDataBase {
  enum class DataType { DT_1D = 0, DT_2D = 1, DT_MAX_COUNT = 2 };

  DataType m_eDataType = DataType::DT_MAX_COUNT;
  std::string m_kDataName;
};
void Describe(engine::Class<RD_AnimationDataBase>& type);

struct RD_AnimationData_1DCurve : RD_AnimationDataBase {
  RD_AnimationData_1DCurve() { m_eDataType = DataType::DT_1D; }

  float SampleData(float fPhase) const { return m_k1DCurveData.At(fPhase); }

  engine::Curve m_k1DCurveData{std::vector<engine::Curve::Key>()};
};
void Describe(engine::Class<RD_AnimationData_1DCurve>& type);

// The curves of an animation or an event, by what they drive. All copies of a model share the curves.
class RD_AnimationChannels {
 public:
  using Curve = std::shared_ptr<RD_AnimationData_1DCurve>;

  RD_AnimationChannels() = default;
  // Of two curves for a channel the later one counts. A malformed name is logged, an unknown one ignored.
  explicit RD_AnimationChannels(const std::vector<Curve>& kCurves);

  // An axis without a curve reads 0.
  engine::Vector3 Position(float fPhase) const { return Sample(m_akAnimationData_Pos, fPhase); }
  engine::Vector3 Rotation(float fPhase) const { return Sample(m_akAnimationData_Rot, fPhase); }
  engine::Vector3 Scale(float fPhase) const;  // the uniform one, if there is one
  float UniformScale(float fPhase) const {
    return m_kAnimationData_ScaleUniform ? m_kAnimationData_ScaleUniform->SampleData(fPhase) : 1;
  }
  // By the names of the animator's parameters.
  const engine::OrderedMap<std::string, Curve>& Parameters() const { return m_kAnimationDataMap_1DParameter; }

 private:
  using Axes = std::array<Curve, 3>;

  static engine::Vector3 Sample(const Axes& akAxes, float fPhase);
  Curve* FindTransformChannel(std::string_view kChannel);

  Axes m_akAnimationData_Pos, m_akAnimationData_Rot, m_akAnimationData_Scale;
  Curve m_kAnimationData_ScaleUniform;
  engine::OrderedMap<std::string, Curve> m_kAnimationDataMap_1DParameter;
};

// What holds named channels. Only an authoring tool may edit them: the game logs an error and does nothing.
class RD_AnimationDataComposite {
 public:
  virtual ~RD_AnimationDataComposite() = default;

  bool HaveAnimationData(const std::string& kName) const { return GetAnimationData(kName) != nullptr; }
  std::shared_ptr<RD_AnimationDataBase> GetAnimationData(const std::string& kName) const;
  void AddAnimationData(const std::shared_ptr<RD_AnimationDataBase>&) { RefuseAuthoring(); }
  void RemoveAnimationData(const std::string&) { RefuseAuthoring(); }

  static void RefuseAuthoring();
};
