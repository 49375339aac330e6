#pragma once

#include <vector>

#include "config/Tables.h"

namespace cells {

// The sections of a beginner tutorial or of a guided tour, in order; ids without a row are left out.
std::vector<const CF_BeginnerTutorialSection::DataEntry*> Sections(
    const CF_BeginnerTutorial::DataEntry* tutorial);
std::vector<const CF_BeginnerMissionTutorialSection::DataEntry*> Sections(
    const CF_BeginnerMissionTutorial::DataEntry* tour);

// Mission chapters are numbered from 1. The main-city level at which one opens: 1 for number 0, 99 for others
// that don't exist.
int32_t ChapterLevel(int32_t chapter);
std::vector<int32_t> ChapterTasks(int32_t chapter);
// What the server's progress of a task must reach.
int32_t TaskGoal(const CF_BeginnerMissionTutorialTask::DataEntry* task);

}  // namespace cells
