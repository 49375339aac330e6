#pragma once

#include <cstdint>

// How far the player is with one task of a chapter.
struct MissionTaskData {
  MissionTaskData(uint32_t taskID, uint32_t reward, uint32_t progress)
      : TaskID(taskID), Reward(reward), Progress(progress) {}

  uint32_t TaskID;
  uint32_t Reward;  // 0 = not done yet, 1 = waits to be collected, 2 = collected
  uint32_t Progress;
};
