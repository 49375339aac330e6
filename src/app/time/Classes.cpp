/*
 * Registers the time classes with the engine, including its own LocalTime, which UT_TimeManager
 * hands out.
 */
#include "app/time/Classes.h"

#include "app/time/UT_TextTimer.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"

void RegisterTimeClasses() {
  engine::Register<engine::LocalTime>();
  engine::Register<UT_TimeManager>();
  engine::Register<UT_TextTimer>();
}
