/*
 * Declares the one call that registers the launcher's classes.
 */
#pragma once

void RegisterLauncherClasses();
