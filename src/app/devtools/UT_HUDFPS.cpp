#include "app/devtools/UT_HUDFPS.h"

#include <cmath>

#include "app/BuildVersion.h"
#include "app/GameMain.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/text/Text.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "net/NW_NetworkManager.h"
#include "util/UT_Helper.h"

using engine::Clock;
using engine::Color;

bool UT_HUDFPS::IsShown() {
  return GameMain::Instance()->IsGMConsole && !UT_Helper::ForceCloseMiniInfo();
}

void UT_HUDFPS::OnStarted() {
  const bool isShown = IsShown();
  m_kDebugNode->SetActive(isShown);
  if (!isShown) return;
  const auto network = NW_NetworkManager::Instance();
  m_kClientInfo->SetContent(
      engine::Concat("LoginServer:", network->LoginServerUrl(), "\nGameServer:", network->GameServerUrl(),
                     "\nClient Version:", GS_BuildConfigManager::Instance()->pro_LocalVersion(),
                     " Build:", BuildVersion::pro_BundleVersionCode()));
  if (!m_kFPSLabel) return SetEnabled(false);
  timeleft = updateInterval;
}

void UT_HUDFPS::OnStep() {
  const float passed = Clock::Delta();
  if (!IsShown() || passed <= 0) return;
  timeleft -= passed;
  accum += Clock::Scale() / passed;
  ++frames;
  if (timeleft > 0) return;
  const float average = accum / static_cast<float>(frames);
  m_kFPSLabel->SetContent(engine::Concat(std::trunc(average * 100) * 0.01f, " FPS"));
  m_kFPSLabel->SetColor(average >= 30   ? Color{0, 1, 0, 1}
                        : average >= 15 ? Color{1, 1, 0, 1}
                                        : Color{1, 0, 0, 1});
  accum = 0;
  frames = 0;
  timeleft = updateInterval;
}

void Describe(engine::Class<UT_HUDFPS>& type) {
  using T = UT_HUDFPS;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kDebugNode>()
      .Field<&T::m_kFPSLabel>()
      .Field<&T::m_kSystemMemoryLabel>()
      .Field<&T::m_kGraphicsMemoryLabel>()
      .Field<&T::m_kClientInfo>()
      .Field<&T::updateInterval>();
}
