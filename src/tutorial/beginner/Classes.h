/*
 * Declares the call that registers the beginner tutorial's classes.
 */
#pragma once

void RegisterBeginnerTutorialClasses();
