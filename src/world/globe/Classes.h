/*
 * Declares the call that registers the globe's classes with the engine.
 */
#pragma once

void RegisterGlobeClasses();
