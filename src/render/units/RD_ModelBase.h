#pragma once

#include "engine/scene/SceneObject.h"
#include "render/animation/AnimationName.h"

namespace engine {
class Obstacle;
}
class RD_Visible_Animator;

// A light holder for the detailed model of a hero, a commander or a unit, which it loads from a bundle of its
// own. After an animation has run its length, the model returns to its default one.
class RD_ModelBase : public engine::Behaviour {
 public:
  enum class ResourcesQuality { RQ_LOW_QUALITY = 0, RQ_HIGHT_QUALITY = 1 };
  // Which part of the model was touched.
  enum class ResponseAnimationType {
    RAT_NONE = 0,
    RAT_HEAD = 1,
    RAT_CHEST = 2,
    RAT_LEFT_FOREARM = 3,
    RAT_RIGHT_FOREARM = 4,
    RAT_TUMMY = 5
  };
  // Among the arguments of Init: engine::ToValue(RD_ModelBase::OnReady(this, [this](auto* model) { ... })).
  using OnReady = engine::Callback<void(engine::SceneObject* kDetailModel)>;

  // The kinds tell their arguments. One of the wrong type ends the reading, and the model loads all the same.
  virtual void Init(int32_t iID, ResourcesQuality eQuality, int32_t iLayer, const engine::Value::List& args);
  // Without a row of that id in the table, an earlier model stays.
  virtual void LoadDetailModel(int32_t iID, int32_t iLayer);
  // Also cancels a load.
  virtual void DestroyModel();

  // Ignored until the model is ready. A forced animation starts anew.
  virtual void PlayAnimation(AnimationName eType, bool bLoop, bool bForce);
  void SetDefaultAnimationType(AnimationName eType) { m_eDefAnimationName = eType; }
  AnimationName GetCurrentAnimationName() const { return m_eCurAnimationName; }
  float GetCurrentAnimationLength() const { return m_fCurAnimationLength; }
  AnimationName GetResponseAnimationName(ResponseAnimationType eType) const;
  // 1 once the animation has run to its end, 0 without one.
  float GetAnimationPhase() const;
  engine::Ref<engine::Obstacle> GetDynamicObstacle() const;

  engine::Ref<engine::Transform> m_kModelDummyNode;  // the model stands below it

 protected:
  // Releases the present model and starts to load this one.
  void _load(const std::string& kResName);
  virtual void _updateLogic(double fCurrentTime);

  std::string m_ResName;  // while its bundle is held
  engine::Ref<engine::SceneObject> m_kDetailModel;

 private:
  friend void Describe(engine::Class<RD_ModelBase>& type);

  virtual void _readArguments(const engine::Value::List&) {}
  virtual std::string _templateName() const { return m_ResName; }
  virtual void _onModelReady() {}

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { DestroyModel(); }
  void OnStep() override;
  engine::Task _loadRoutine(std::string kBundleName);
  void _onLoaded(engine::Object* kObject);

  int32_t m_iID = 0;
  int32_t m_iLayer = 0;
  ResourcesQuality m_eResourcesQuality = ResourcesQuality::RQ_HIGHT_QUALITY;
  engine::TaskHandle m_kLoadRoutine;
  int32_t m_iAsyncTaskID = 0;  // of the pools

  bool m_bInit = false;  // a model with an animator is ready
  engine::Ref<RD_Visible_Animator> m_kAnimator;
  AnimationName m_eCurAnimationName = AnimationName::IDLE_1;
  AnimationName m_eDefAnimationName = AnimationName::IDLE_1;
  float m_fCurAnimationLength = 0;
  double m_fPlayAnimationTime = 0;
};
