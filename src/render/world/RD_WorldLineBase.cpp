/*
 * Tells the engine's class system of the line's base and tip.
 */
#include "render/world/RD_WorldLineBase.h"

#include "engine/core/Class.h"

void Describe(engine::Class<RD_WorldLineBase>& type) {
  type.Base<engine::Behaviour>().Field<&RD_WorldLineBase::m_kTip>();
}
