/*
 * Declares the single call that registers the network classes with the engine.
 */
#pragma once

void RegisterNetClasses();
