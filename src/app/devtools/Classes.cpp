#include "app/devtools/Classes.h"

#include "app/devtools/FullScreenOption.h"
#include "app/devtools/GameDebug.h"
#include "app/devtools/UT_HUDFPS.h"
#include "engine/ui/text/Text.h"

void Describe(engine::Class<UT_HUDFPS>& type) {
  using T = UT_HUDFPS;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kDebugNode>("m_kDebugNode")
      .Field<&T::m_kFPSLabel>("m_kFPSLabel")
      .Field<&T::m_kSystemMemoryLabel>("m_kSystemMemoryLabel")
      .Field<&T::m_kGraphicsMemoryLabel>("m_kGraphicsMemoryLabel")
      .Field<&T::m_kClientInfo>("m_kClientInfo")
      .Field<&T::updateInterval>("updateInterval");
}

void Describe(engine::Class<GameDebug>& type) {
  type.Base<engine::Behaviour>().Field<&GameDebug::showLog>("showLog").Field<&GameDebug::te>("te");
}

void Describe(engine::Class<FullScreenOption>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterDevtoolsClasses() {
  engine::Register<UT_HUDFPS>("UT_HUDFPS");
  engine::Register<GameDebug>("GameDebug");
  engine::Register<FullScreenOption>("FullScreenOption");
}
