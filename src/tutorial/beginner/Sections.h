#pragma once

#include <optional>

#include "tutorial/beginner/LC_BeginnerTutorialSectionBase.h"

// The steps of tutorials that point at nothing.

// Sends the city's camera to a building, the selected plot or the wall, and doesn't wait for it.
class LC_BeginnerTutorialSection_FoucsOn : public LC_BeginnerTutorialSectionBase {
 public:
  using LC_BeginnerTutorialSectionBase::LC_BeginnerTutorialSectionBase;
  void Start() override;
  bool UpdateLogic(double fProcessTime) override;

 private:
  std::optional<engine::Vector3> _findTarget();
};

// Presses a button of a screen for the player.
class LC_BeginnerTutorialSection_OpenUI : public LC_BeginnerTutorialSectionBase {
 public:
  using LC_BeginnerTutorialSectionBase::LC_BeginnerTutorialSectionBase;
  bool UpdateLogic(double fProcessTime) override;
};

// Opens a screen, and leaves it to the player until he closes it.
class LC_BeginnerTutorialSection_ShowUI : public LC_BeginnerTutorialSectionBase {
 public:
  using LC_BeginnerTutorialSectionBase::LC_BeginnerTutorialSectionBase;
  void Start() override;
  bool UpdateLogic(double fProcessTime) override;
  void End() override;

 private:
  bool m_bFindTarget = false;
  engine::Ref<engine::SceneObject> m_kTargetObject;
};

// Plays an effect on a building or on a part of a screen.
class LC_BeginnerTutorialSection_PlayGfx : public LC_BeginnerTutorialSectionBase {
 public:
  using LC_BeginnerTutorialSectionBase::LC_BeginnerTutorialSectionBase;
  bool UpdateLogic(double fProcessTime) override;

 private:
  void _playGfx(double fProcessTime);

  int32_t m_iGfxID = 0;
  std::optional<double> m_fEndTime;  // once its place was found
};

// Lasts while the row's sound plays.
class LC_BeginnerTutorialSection_PlayAudio : public LC_BeginnerTutorialSectionBase {
 public:
  using LC_BeginnerTutorialSectionBase::LC_BeginnerTutorialSectionBase;
  bool UpdateLogic(double fProcessTime) override;
};

// Begins the tutorial's battle, and doesn't wait for it.
class LC_BeginnerTutorialSection_Fighting : public LC_BeginnerTutorialSectionBase {
 public:
  using LC_BeginnerTutorialSectionBase::LC_BeginnerTutorialSectionBase;
  void Start() override;
  bool UpdateLogic(double /*fProcessTime*/) override { return false; }
};

// The radar warns until the player taps it.
class LC_BeginnerTutorialSection_RadarWarning : public LC_BeginnerTutorialSectionBase {
 public:
  using LC_BeginnerTutorialSectionBase::LC_BeginnerTutorialSectionBase;
  void Start() override;
  bool UpdateLogic(double fProcessTime) override { return !m_bComplete && !_hasLivedItsTime(fProcessTime); }
  void End() override;
};

// Holds a part of a screen in another pose for a while.
class LC_BeginnerTutorialSection_Transform : public LC_BeginnerTutorialSectionBase {
 public:
  explicit LC_BeginnerTutorialSection_Transform(const Row& kRow)
      : LC_BeginnerTutorialSectionBase(kRow), m_kPose(kRow), m_kOldPose(kRow) {}
  void Start() override;
  bool UpdateLogic(double fProcessTime) override;
  void End() override;

 private:
  void _transfer(const Offsets& kPose) const;

  Offsets m_kPose, m_kOldPose;
  engine::Ref<engine::Transform> m_kTarget;
};
