/*
 * Plays numbered atlas sprites in rounds: a pause, one run through the frames, then a pause again.
 * SetData arms it, and OnStep asks the timer of the current mode whether its time is up, then
 * either ends the pause or lets NextPic go on by one frame.
 */
#include "ui/anim/UI_Sequence_Image.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "ui/core/UI_SpriteManager.h"

void UI_Sequence_Image::SetData(float playTime, float stopTime, const std::string& atlasName,
                                const std::string& pathPrefix, uint32_t frameCount) {
  m_bInit = true;
  m_sAtlasName = atlasName;
  m_sImagePathpreFix = pathPrefix;
  m_uiCurFrame = 0;
  m_uiMaxFrame = frameCount;
  m_uPlayModel = 0;
  // The times of the first call hold for all.
  if (!m_tPlayTimer.isMade && frameCount > 0)
    m_tPlayTimer = {playTime / static_cast<float>(frameCount), 0, true};
  if (!m_tSwitchTimer.isMade) m_tSwitchTimer = {stopTime, 0, true};
}

void UI_Sequence_Image::OnStep() {
  if (!m_bInit) return;
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  Timer& timer = m_uPlayModel == 1 ? m_tPlayTimer : m_tSwitchTimer;
  if (!timer.IsOver(now)) return;
  if (m_uPlayModel == 1)
    NextPic(now);
  else
    m_uPlayModel = 1;
  // The reference was bound before the mode could change, so this stamps the timer that ran out,
  // not the next one.
  timer.lastCheckTime = now;
}

void UI_Sequence_Image::NextPic(double now) {
  if (++m_uiCurFrame > m_uiMaxFrame) {
    m_uPlayModel = 0;
    m_uiCurFrame = 0;
    // The pause counts from here, as OnStep stamps the play timer after this call.
    m_tSwitchTimer.lastCheckTime = now;
    return;
  }
  std::string number = std::to_string(m_uiCurFrame);
  // Frame 7 becomes "0007"; longer numbers stay as they are.
  if (number.size() < 4) number.insert(0, 4 - number.size(), '0');
  if (!m_kImage) m_kImage = Get<engine::Image>();
  m_kImage->SetSprite(
      UI_SpriteManager::Instance()->LoadAtlasSprite(m_sAtlasName, m_sImagePathpreFix + number).Get());
}

void Describe(engine::Class<UI_Sequence_Image>& type) {
  using T = UI_Sequence_Image;
  type.Base<engine::Behaviour>().Field<&T::m_kImage>().Method<&T::SetData>().Method<&T::StopSequence>();
}
