/*
 * Declares the single call that registers the telemetry class with the engine.
 */
#pragma once

void RegisterTelemetryClasses();
