/*
 * Copies four speeds from input fields into the shown globe. The first step that finds a globe
 * fills the fields from their placeholders and confirms them at once, so the placeholders replace
 * the globe's own values.
 */
#include "world/globe/EarthParam.h"

#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "util/UT_Math.h"
#include "world/globe/LC_Earth_Controller.h"

void EarthParam::OnStep() {
  // Tried again in each step until a globe is shown, then done once.
  if (m_bInit || !LC_Earth_Controller::Find()) return;
  m_bInit = true;
  for (const auto& field : {m_kRotateSpeed, m_kDragSpeed, m_kXrecoverSpeed, m_kYrecoverSpeed})
    if (const auto* placeholder = dynamic_cast<engine::Text*>(field->Placeholder()))
      field->SetContent(placeholder->Content());
  Confirm();
}

void EarthParam::Confirm() {
  const auto globe = LC_Earth_Controller::Find();
  if (!globe) return;
  // All four are checked before the first is written, so the globe never gets half a set.
  for (const auto& field : {m_kRotateSpeed, m_kDragSpeed, m_kXrecoverSpeed, m_kYrecoverSpeed})
    if (field->Content().empty()) return;
  globe->m_kRotateSpeed = UT_Math::ParseFloat(m_kRotateSpeed->Content());
  globe->m_kDragSpeed = UT_Math::ParseFloat(m_kDragSpeed->Content());
  globe->m_kXrecoverSpeed = UT_Math::ParseFloat(m_kXrecoverSpeed->Content());
  globe->m_kYrecoverSpeed = UT_Math::ParseFloat(m_kYrecoverSpeed->Content());
}

void Describe(engine::Class<EarthParam>& type) {
  using T = EarthParam;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kRotateSpeed>()
      .Field<&T::m_kDragSpeed>()
      .Field<&T::m_kXrecoverSpeed>()
      .Field<&T::m_kYrecoverSpeed>()
      .Method<&T::Confirm>();
}
