/*
 * Registers the telemetry class with the engine in one call.
 */
#include "launcher/telemetry/Classes.h"

#include "engine/core/Class.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"

void RegisterTelemetryClasses() {
  engine::Register<UT_ReportManagerImpl>();
}
