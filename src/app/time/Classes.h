/*
 * Declares the one call that registers the classes for time.
 */
#pragma once

void RegisterTimeClasses();
