#include "util/Classes.h"

#include "engine/core/Class.h"
#include "util/UT_ClipboardTools.h"
#include "util/UT_Dummy.h"
#include "util/UT_Math.h"
#include "util/UT_Shape.h"

void RegisterUtilClasses() {
  engine::Register<UT_Math>();
  engine::Register<UT_Shape_Circle>();
  engine::Register<UT_Shape_Fan>();
  engine::Register<UT_Shape_Rect>();
  engine::Register<UT_Line>();
  engine::Register<UT_ClipboardTools>();
  engine::Register<UT_DummyNode>();
  engine::Register<UT_DummyPoint>();
}
