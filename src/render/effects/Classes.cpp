#include "render/effects/Classes.h"

#include "render/animation/RD_Visible_Animator.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxLayers.h"
#include "render/models/RD_ModelBase.h"
#include "render/world/RD_WorldLineBase.h"

void Describe(engine::Class<RD_Gfx>& type) {
  using T = RD_Gfx;
  type.Base<engine::Behaviour>()
      .Method<&T::Init>("Init")
      .Method<&T::Active>("Active")
      .Method<&T::Deactive>("Deactive")
      .Method<&T::IsGfxPlaying>("IsGfxPlaying");
}

void Describe(engine::Class<RD_GfxLayer_Mesh>& type) {
  type.Base<engine::Behaviour>().Field<&RD_GfxLayer_Mesh::m_iOrderInLayer>("m_iOrderInLayer");
}

void Describe(engine::Class<RD_GfxLayer_DynamicPatch>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<RD_WorldLineBase>& type) {
  type.Base<engine::Behaviour>().Field<&RD_WorldLineBase::m_kTip>("m_kTip");
}

void Describe(engine::Class<RD_RigidRotation>& type) {
  using T = RD_RigidRotation;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kSpeedRpm>("m_kSpeedRpm")
      .Field<&T::fastSpeed>("fastSpeed")
      .Field<&T::slowSpeed>("slowSpeed");
}

void Describe(engine::Class<RD_Visible_Animator>& type) {
  using T = RD_Visible_Animator;
  type.Base<engine::Behaviour>().Method<&T::Init>("Init").Method<&T::PlayAnimation>("PlayAnimation");
}

void RegisterEffectsClasses() {
  engine::Register<RD_Gfx>("RD_Gfx");
  engine::Register<RD_GfxLayer_Mesh>("RD_GfxLayer_Mesh");
  engine::Register<RD_GfxLayer_DynamicPatch>("RD_GfxLayer_DynamicPatch");
  engine::Register<RD_WorldLineBase>("RD_WorldLineBase");
  engine::Register<RD_RigidRotation>("RD_RigidRotation");
  engine::Register<RD_Visible_Animator>("RD_Visible_Animator");
  engine::Register<RD_ModelBase>("RD_ModelBase");
}
