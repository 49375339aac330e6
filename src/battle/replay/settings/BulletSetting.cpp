#include "battle/replay/settings/BulletSetting.h"

#include "engine/core/Class.h"

void Describe(engine::Class<BulletData>& type) {
  using T = BulletData;
  using enum BulletType;
  type.Enum<Armor_ToSky, Armor_ToLand, Infantry, Plane_ToLand, Tank, Trap_Armor, Trap_Infantry, Trap_Plane,
            Trap_Tank, Plane_ToSky, MAX>()
      .Field<&T::bulletType>()
      .Field<&T::bulletScaleFix>()
      .Field<&T::hitDetalPos>()
      .Field<&T::hitScaleFix>()
      .Field<&T::BulletSpeed>()
      .Field<&T::bulletSpeedFix>()
      .Field<&T::remainTime>()
      .Field<&T::useEcsFireEffect>()
      .Field<&T::fireEffectName>()
      .Field<&T::fireEffectExistTime>()
      .Field<&T::fireFaceToCamera>()
      .Field<&T::fireEffectScale>()
      .Field<&T::useEcsBullet>()
      .Field<&T::bulletName>()
      .Field<&T::bulletScale>()
      .Field<&T::useEcsHitEffect>()
      .Field<&T::hitEffectName>()
      .Field<&T::hitEffectExistTime>()
      .Field<&T::hitFaceToCamera>()
      .Field<&T::hitEffectScale>();
}

void Describe(engine::Class<BulletSetting>& type) {
  using T = BulletSetting;
  type.Field<&T::laserBaseWidth>().Field<&T::laserSizeOverTime>().Field<&T::bulletDatas>();
}
