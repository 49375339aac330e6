#include "city/jobs/UI_ProductionUnitProgress.h"

#include "city/jobs/JobProgress.h"
#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/helpers/UI_Helper.h"

void UI_ProductionUnitProgress::SetData(float total, float left) {
  m_kUISlider_Progress->SetValue(JobProgress(total, left));
  m_kTime->SetContent(UI_Helper::GetTimeString(left));
}

void Describe(engine::Class<UI_ProductionUnitProgress>& type) {
  using T = UI_ProductionUnitProgress;
  type.Base<engine::Behaviour>().Field<&T::m_kUISlider_Progress>().Field<&T::m_kTime>();
}
