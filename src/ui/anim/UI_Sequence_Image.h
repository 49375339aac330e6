#pragma once

#include <string>

#include "engine/ui/Images.h"

// Shows frames of an atlas one after the other, with a pause after each run.
class UI_Sequence_Image : public engine::Behaviour {
 public:
  // The frames are named by the prefix and their numbers from 1 on, in four digits.
  void SetData(float playTime, float stopTime, const std::string& atlasName, const std::string& pathPrefix,
               uint32_t frameCount);
  void StopSequence() { m_bInit = false; }  // the picture stays

  engine::Ref<engine::Image> m_kImage;  // unless set, the one on the same object

 private:
  friend void Describe(engine::Class<UI_Sequence_Image>& type);

  struct Timer {
    float tickTime = 0;
    double lastCheckTime = 0;
    bool isMade = false;
    bool IsOver(double now) const { return now > lastCheckTime + tickTime; }
  };

  void OnStep() override;
  void NextPic(double now);

  bool m_bInit = false;
  std::string m_sAtlasName, m_sImagePathpreFix;
  uint32_t m_uiCurFrame = 0, m_uiMaxFrame = 0;
  uint32_t m_uPlayModel = 0;  // 1: it shows frames, 0: it pauses
  Timer m_tPlayTimer, m_tSwitchTimer;
};
