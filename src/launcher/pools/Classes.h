/*
 * Declares the single call that registers the pool classes with the engine.
 */
#pragma once

void RegisterPoolsClasses();
