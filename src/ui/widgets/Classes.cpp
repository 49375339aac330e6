#include "ui/widgets/Classes.h"

#include "engine/core/Class.h"
#include "ui/widgets/GesturesManager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

void RegisterWidgetsClasses() {
  engine::Register<GesturesManager>("GesturesManager");
  engine::Register<UI_Utility_FollowTransform>("UI_Utility_FollowTransform");
}
