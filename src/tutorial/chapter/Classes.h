/*
 * Declares the function that registers the chapter map's classes.
 */
#pragma once

void RegisterChapterClasses();
