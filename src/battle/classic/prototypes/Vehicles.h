#pragma once

#include "battle/classic/prototypes/LC_Unit_Base.h"

// What the kinds share: they remember where they aim, and fire without an animation.
class AimingVehicle : public LC_Unit_Base {
 public:
  void AnimTo(const engine::Vector3& position) override { m_kAimPosition = position; }
  void DoSkill(int32_t index, engine::Transform* target, const engine::Vector3& position) override;

 protected:
  engine::Vector3 m_kAimPosition;
};

// Told to move, it only counts as moving.
class LC_Unit_AirCraft_Drone : public AimingVehicle {
 public:
  void MoveTo(const engine::Vector3& /*position*/) override { m_bIsMoving = true; }
  bool IsStop() const override { return !m_bIsMoving; }
  void _onFlyComplete() { m_bIsMoving = false; }
  void _updateMovingState();  // by the way since the last call

 private:
  bool m_bIsMoving = false;
  engine::Vector3 m_kPreLocation;
};
void Describe(engine::Class<LC_Unit_AirCraft_Drone>& type);

// A vehicle on the ground, with a turret. Angles are degrees; a positive elevation points down.
class TurretVehicle : public AimingVehicle {
 public:
  void MoveTo(const engine::Vector3& position) override;
  bool IsStop() const override;

  float m_fTurretMinHeadingAngle = -60, m_fTurretMaxHeadingAngle = 60;
  float m_fTurretMinElevationAngle = -40, m_fTurretMaxElevationAngle = 30;

 protected:
  // Towards the aim as seen from that point, within the limits.
  float _heading(const engine::Vector3& from) const;
  float _elevation(const engine::Vector3& from, const engine::Transform& turret) const;

  engine::Vector3 m_kMovePosition, m_kMoveForward;
};
void Describe(engine::Class<TurretVehicle>& type);

class TankVehicle : public TurretVehicle {
 public:
  // One frame of driving without a Steering: it turns to its way first.
  void DriveItself();

  float m_fRotateSpeed = 30, m_fMoveSpeed = 10;
};
void Describe(engine::Class<TankVehicle>& type);

class LC_Unit_Tank_Laser : public TankVehicle {
 public:
  engine::Ref<engine::Transform> m_kTurret_HeadingRotNode, m_kTurret_ElevationRotNode;

 private:
  void OnStep() override;
};
void Describe(engine::Class<LC_Unit_Tank_Laser>& type);

// Its launcher follows the aim only through TurnTurret.
class LC_Unit_Tank_Missile : public TankVehicle {
 public:
  void MoveTo(const engine::Vector3& position) override;
  void StopMove() override { m_kMovePosition = GetTransform().Position(); }
  bool IsStop() const override;
  void TurnTurret();

  engine::Ref<engine::Transform> m_kNode_Turret;
};
void Describe(engine::Class<LC_Unit_Tank_Missile>& type);

// Its heading node lies on its side: turned by 90 degrees about z.
class LC_Unit_Vehicle_MachineGun : public TurretVehicle {
 public:
  LC_Unit_Vehicle_MachineGun() { m_fTurretMinElevationAngle = -80; }

  engine::Ref<engine::Transform> m_kTurret_HeadingRotNode, m_kTurret_ElevationRotNode;
  // The front wheels steer about y and roll about x.
  std::vector<engine::Ref<engine::Transform>> m_kFrontWheelsYRotNode, m_kFrontWheelsXRotNode, m_kBackWheels;

 private:
  void OnStep() override;
  void _turnWheels();
};
void Describe(engine::Class<LC_Unit_Vehicle_MachineGun>& type);
