/*
 * Follows the id lists and limits in tutorial rows. Both Sections overloads pass their list to
 * RowsOf with a different table, and the chapter readers share one lookup that may return null.
 * The row pointers handed out still belong to the tables of LC_DBManager, so callers must neither
 * delete them nor use them after their table is gone.
 */
#include "config/cells/Tutorial.h"

#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "util/UT_Helper.h"

namespace cells {
namespace {

// Keeps the order of the ids, and an id listed twice gives its row twice.
template <class T>
auto RowsOf(const T& table, std::string_view ids) {
  std::vector<const typename T::DataEntry*> rows;
  for (const int32_t id : UT_Helper::ParseIntList(engine::Trim(ids), '|'))
    if (const auto* row = table.GetEntryPtr(id)) rows.push_back(row);
  return rows;
}

const CF_BeginnerMissionTutorialChapter::DataEntry* Chapter(int32_t number) {
  return LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialChapter->GetEntryPtr(number);
}

}  // namespace

std::vector<const CF_BeginnerTutorialSection::DataEntry*> Sections(
    const CF_BeginnerTutorial::DataEntry* tutorial) {
  if (!tutorial) return {};
  return RowsOf(*LC_DBManager::Instance()->m_kCSVTutorialSection, tutorial->SectionList);
}

std::vector<const CF_BeginnerMissionTutorialSection::DataEntry*> Sections(
    const CF_BeginnerMissionTutorial::DataEntry* tour) {
  if (!tour) return {};
  return RowsOf(*LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialSection, tour->SectionList);
}

int32_t ChapterLevel(int32_t chapter) {
  // Number 0 is answered before the lookup, or it would get the 99 of a missing chapter.
  if (chapter == 0) return 1;
  const auto* row = Chapter(chapter);
  return row ? row->ChapterLimit : 99;
}

std::vector<int32_t> ChapterTasks(int32_t chapter) {
  const auto* row = Chapter(chapter);
  return row && !row->TaskList.empty() ? UT_Helper::ParseIntList(row->TaskList, '|') : std::vector<int32_t>();
}

int32_t TaskGoal(const CF_BeginnerMissionTutorialTask::DataEntry* task) {
  if (!task) return 0;
  std::vector<int32_t> object = UT_Helper::ParseIntList(task->TaskObject, ' ');
  // Pads a short list with zeros, so that indexes 2 and 3 exist below.
  object.resize(4);
  // For type 1, "5 0 8 3" gives 8, but "5 0 0 3" falls back to 3. Type 4 takes the third number
  // even when it is 0.
  return task->TaskType == 4 || (task->TaskType == 1 && object[2] != 0) ? object[2] : object[3];
}

}  // namespace cells
