#include "ui/widgets/Classes.h"

#include "engine/core/Class.h"
#include "ui/widgets/FW_Manager.h"
#include "ui/widgets/GesturesManager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

void Describe(engine::Class<FW_Manager>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterWidgetsClasses() {
  engine::Register<FW_Manager>("FW_Manager");
  engine::Register<GesturesManager>("GesturesManager");
  engine::Register<UI_Utility_FollowTransform>("UI_Utility_FollowTransform");
}
