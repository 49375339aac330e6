#include "render/effects/FxDelay.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "util/CommonUtil.h"
#include "util/UT_Helper.h"

void FxDelay::OnCreated() {
  SetAllChildActive(false);
  UT_Helper::DelayFunc({this, [this] { SetAllChildActive(true); }}, delayTime);
}

void FxDelay::SetAllChildActive(bool active) {
  CommonUtil::forAllChildren(Owner(), [&](engine::SceneObject& child) { child.SetActive(active); }, false);
}

void Describe(engine::Class<FxDelay>& type) {
  type.Base<engine::Behaviour>().Field<&FxDelay::delayTime>();
}
