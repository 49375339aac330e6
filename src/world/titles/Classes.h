/*
 * Declares the one call that makes the title classes known to the engine.
 */
#pragma once

void RegisterTitleClasses();
