/*
 * Declares the call that registers the march classes with the engine.
 */
#pragma once

void RegisterMarchClasses();
