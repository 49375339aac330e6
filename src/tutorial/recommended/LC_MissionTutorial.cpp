#include "tutorial/recommended/LC_MissionTutorial.h"

#include "app/log/GS_GameLog.h"
#include "config/LC_DBManager.h"
#include "config/cells/Tutorial.h"
#include "engine/codecs/Text.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/recommended/Actions.h"

namespace {

enum SectionType {
  Talk = 1,
  Unused = 2,
  FocusOn = 3,
  Click = 4,
  Click_3D = 5,
  OpenUI = 7,
  OpenNewUI = 15,
  ClickUnmarked = 16
};

template <class T>
T Number(std::string_view text) {
  if (const std::optional<T> number = engine::ReadNumber<T>(text)) return *number;
  throw std::invalid_argument(engine::Concat("'", text, "' in a mission tutorial's section is no number"));
}

engine::Vector2 Offset(std::string_view cell) {
  const auto parts = engine::Split(cell, ' ');
  return parts.size() < 2 ? targets::lower
                          : engine::Vector2{Number<float>(parts[0]), Number<float>(parts[1])};
}

}  // namespace

void LC_MissionTutorial::_addActions() {
  if (m_iMissionTutorialID == 0) return GS_GameLog::Log("Load Action Failed :0");
  std::vector<std::pair<LC_RecTutorialActionBase*, int32_t>> steps;  // none starts unless all can be read
  for (const auto* row : cells::Sections(
           LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorial->GetEntryPtr(m_iMissionTutorialID)))
    if (LC_RecTutorialActionBase* action = LoadActionDetail(*row)) steps.emplace_back(action, row->ID);
  for (const auto& [action, section] : steps)
    action->Start(0, false, {}, m_iMissionTutorialID, section, TutorialType::TT_BEGINNER_MISSION);
}

LC_RecTutorialActionBase* LC_MissionTutorial::LoadActionDetail(
    const CF_BeginnerMissionTutorialSection::DataEntry& kRow) {
  const std::string screen(kRow.UIType), path(kRow.TargetNode);
  switch (kRow.SectionType) {
    case Talk: {
      auto& talk = _add<LC_RecTutorialAction_Talk>(
          TutorialScreens::mainScreen, Number<int32_t>(kRow.TalkContent), std::string(kRow.TalkModelInfo));
      talk.m_bLight = true;
      return &talk;
    }
    case FocusOn:
      return &_add<LC_RecTutorialAction_FocusOn>(kRow.TargetBuildingTypeID);
    case Click:
      return &_add<LC_RecTutorialAction_Click>(targets::Target{screen, path, Offset(kRow.LocationOffset)});
    case ClickUnmarked: {
      auto& click = _add<LC_RecTutorialAction_Click>(targets::Target{screen, path, targets::lower});
      click.m_bShowClickUI = false;
      return &click;
    }
    case Click_3D:
      return &_add<LC_RecTutorialAction_3DClick>(kRow.TargetBuildingTypeID);
    case OpenUI:
    case OpenNewUI:
      return &_add<LC_RecTutorialAction_OpenNewUI>(
          screen, TutorialType::TT_BEGINNER_MISSION,
          Goal{.X = kRow.OtherParam.empty() ? 0 : Number<int32_t>(kRow.OtherParam)});
    default:
      if (kRow.SectionType != Unused) GS_GameLog::Log(engine::Concat("该Action暂未支持:", kRow.SectionType));
      return nullptr;
  }
}
