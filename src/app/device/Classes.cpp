#include "app/device/Classes.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/device/UT_SystemInformation.h"
#include "engine/core/Class.h"

void RegisterDeviceClasses() {
  engine::Register<UT_SystemInformation>();
  engine::Register<UT_PerformanceSettings::QualityRunTimeConfig>();
  engine::Register<UT_PerformanceSettings>();
}
