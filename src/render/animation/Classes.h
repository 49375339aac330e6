/*
 * Declares the one call that registers the model animation classes.
 */
#pragma once

void RegisterModelAnimationClasses();
