#pragma once

#include "engine/animation/TweenAnimation.h"
#include "engine/core/Task.h"
#include "engine/ui/Images.h"

// An icon that flies in two legs: to the middle anchor, beside which it goes by the bias, then to the end.
class UI_GetAssetAnimation2 : public engine::Behaviour {
 public:
  virtual void PlayAnima(const engine::Vector3& bias, engine::RectTransform* p0, engine::RectTransform* p1,
                         engine::RectTransform* p2);
  void OnTween2Done() { OnDing(); }  // for layouts

  engine::Callback<void()> OnDing;                     // it has arrived
  engine::Ref<engine::TweenAnimation> Tween1, Tween2;  // the settings of the legs
  engine::Ref<engine::TextureImage> TarImage;          // what moves
  float Delay = 0.01f;                                 // before a throw, in seconds

 protected:
  void _begin(const engine::RectTransform& kStart);
  void _arrive();

 private:
  friend void Describe(engine::Class<UI_GetAssetAnimation2>& type);

  void _fly(engine::Vector2 kTo, const engine::TweenAnimation& kSettings, engine::Callback<void()> kThen);

  engine::Ref<engine::Tween> m_kLeg;
};

// One that is thrown up and then pulled to the end. Speeds are in units a frame.
class UI_GetAssetAnimation3 : public UI_GetAssetAnimation2 {
 public:
  void PlayAnima(const engine::Vector3& bias, engine::RectTransform* p0, engine::RectTransform* p1,
                 engine::RectTransform* p2) override;

 private:
  friend void Describe(engine::Class<UI_GetAssetAnimation3>& type);

  engine::Task _throw(engine::Vector2 kStart, engine::Vector2 kEnd);
  void _pull(engine::Vector2 kWay, bool bCollects);

  float m_kThrowAngle = 130;  // in degrees, around straight up
  float m_kThrowMaxVelocity = 30;
  float m_kThrowMinVelocity = 25;
  float m_kFriction = 0.02f;
  float m_kCollectWaitTime = 0.5f;  // before it is pulled
  float m_kCollectAcceleration = 0.03f;
  float m_kFinalDistance = 100;  // from here on it goes straight to the end

  engine::Vector2 Velocity;
  engine::TaskHandle m_kThrow;
};
