/*
 * Finds skills by id or by prefab name, and describes the skill's fields to the engine's class
 * system. Both lookups walk the same list from the front and pass over null entries. The list
 * isn't indexed, so a miss costs a full walk.
 */
#include "render/units/Rts_SkillData.h"

#include "engine/core/Class.h"

// Duplicates are allowed, and the earlier one wins: with the ids 7, 9, 7 a call for 7 gives the
// first entry.
std::shared_ptr<RtsSkill> Rts_SkillData::GetSkill(int32_t id) const {
  for (const auto& skill : allSkills)
    if (skill && skill->Id == id) return skill;
  return nullptr;
}

// The name has to match exactly, upper and lower case included.
std::shared_ptr<RtsSkill> Rts_SkillData::GetSkill(const std::string& resName) const {
  for (const auto& skill : allSkills)
    if (skill && skill->prefabName == resName) return skill;
  return nullptr;
}

void Describe(engine::Class<RtsSkill>& type) {
  using T = RtsSkill;
  // This chain is a list kept by hand: an enumerator or a field that is added to the struct has to
  // be added here as well, or the class system isn't told of it.
  type.Enum<Rts_UnitType::Arms, Rts_UnitType::Monsters>()
      .Enum<Rts_MoveType::Line, Rts_MoveType::Parabola, Rts_MoveType::Custom>()
      .Enum<Rts_DataType::Const, Rts_DataType::Random>()
      .Enum<Rts_BulletType::Single, Rts_BulletType::Multiple>()
      .Field<&T::Id>()
      .Field<&T::prefabName>()
      .Field<&T::fireGfxName>()
      .Field<&T::fireSoundName>()
      .Field<&T::fireSoundVolume>()
      .Field<&T::bulletGfxName>()
      .Field<&T::bulletNumType>()
      .Field<&T::singleUseBulletDelay>()
      .Field<&T::singleBulletDelay>()
      .Field<&T::bulletNum>()
      .Field<&T::hitGfxName>()
      .Field<&T::hitScaleDataType>()
      .Field<&T::hitScale>()
      .Field<&T::hitSoundName>()
      .Field<&T::hitSoundVolume>()
      .Field<&T::useSubHitGfx>()
      .Field<&T::subHitGfxName>()
      .Field<&T::subHitGfxRadius>()
      .Field<&T::subHitNumRange>()
      .Field<&T::subHitPlayPercent>()
      .Field<&T::subHitDelayRange>()
      .Field<&T::m_eMoveType>()
      .Field<&T::m_eDurationType>()
      .Field<&T::speedRange>()
      .Field<&T::parabolaHeightScale>()
      .Field<&T::updateRotation>()
      .Field<&T::ease>()
      .Field<&T::customPathXRange>()
      .Field<&T::customPathYRange>()
      .Field<&T::customPathZRange>()
      .Field<&T::customCurve>()
      .Field<&T::useTargetRange>()
      .Field<&T::targetRange>()
      .Field<&T::unitType>()
      .Field<&T::rtsMeshAnim>()
      .Field<&T::fireGfx>()
      .Field<&T::bulletGfx>()
      .Field<&T::hitGfx>()
      .Field<&T::subHitGfx>()
      .Field<&T::rtsEffect>()
      .Field<&T::prefabEffectNode>();
}

void Describe(engine::Class<Rts_SkillData>& type) {
  // The list is all that the asset describes; the entries' own fields come from the description of
  // RtsSkill.
  type.Field<&Rts_SkillData::allSkills>();
}
