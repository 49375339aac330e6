#include "app/scenes/Classes.h"

#include "app/scenes/UT_CoroutineManager.h"

void Describe(engine::Class<UT_CoroutineManager>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterScenesClasses() {
  engine::Register<UT_CoroutineManager>("UT_CoroutineManager");
}
