/*
 * Declares the function that registers the recommended guides' classes.
 */
#pragma once

void RegisterRecommendedTutorialClasses();
