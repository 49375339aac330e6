#include "server/Tutorials.h"

#include "protocol/Battle.h"
#include "protocol/Hero.h"
#include "protocol/Player.h"
#include "protocol/Task.h"
#include "server/Alliances.h"
#include "server/city/City.h"

using namespace Protocol;

namespace {

constexpr char tutorialsKey[] = "as_beginner_tutorial", chaptersKey[] = "as_userchapters";
constexpr uint32_t lastFirstStep = 1018;

// ---------------------------------------------------------------- tutorials

// Holds the time when the player finished the first steps, unless he never had to take them.
std::vector<uint64_t>& EndOfFirstSteps(const Account& account, World& world) {
  return world.Shared<ST_Uint64List_PB>(engine::Concat("first steps of ", account.Uid())).list;
}

Status FinishTutorial(Request& request) {
  const auto id = request.Number("tutorialid");
  if (!request.world.Tables().Find("BeginnerTutorial", id)) return Status::Refused;
  const auto tutorials = request.account.Get<ST_BeginnerTutorialAsset_PB>(tutorialsKey);
  if (std::ranges::count(tutorials->FinishedTutorialList, id) > 0) return Status::Done;
  tutorials->FinishedTutorialList.push_back(id);
  request.account.Set(tutorialsKey, *tutorials);
  if (id == lastFirstStep)
    EndOfFirstSteps(request.account, request.world) = {static_cast<uint64_t>(request.now)};
  return Status::Done;
}

void CountFirstTime(City& city, Request& request) {
  auto& counts = city.Store<ST_BeginnerTutorialAsset_PB>(tutorialsKey).FirstTutorialTime;
  const auto type = request.Number("tutorialtype");
  const auto known = std::ranges::find(counts, type, &ST_FirstTutorialAsset_PB::tutorialType);
  ++(known == counts.end() ? Append(counts) = {type} : **known).tutorialTime;
}

// ---------------------------------------------------------------- missions

// Its kind, and for buildings their type, level and number. Without a level it is their number that counts.
struct Goal {
  Goal(City& city, const ST_ChapterTask_PB& task) {
    const auto cell = city.RowOf("BeginnerMissionTutorialTask", task.taskID).Lists("TaskObject").at(0);
    kind = static_cast<MissionKind>(cell.at(0));
    type = cell.at(1), level = cell.at(2), amount = level != 0 ? level : cell.at(3);
  }

  MissionKind kind;
  int64_t type, level, amount;
};

template <class Visit>
void ForEachMission(City& city, Visit visit) {
  for (const auto& chapter : city.Store<ST_Asset_Chapters_PB>(chaptersKey).chapters)
    for (const auto& task : chapter->tasks) visit(*task, Goal(city, *task));
}

// How far the player's stores show him to be. The other kinds are counted.
int64_t Reached(City& city, const Goal& goal) {
  switch (goal.kind) {
    case MissionKind::Buildings:
      if (goal.level != 0) return city.HighestLevel(goal.type);
      return std::ranges::count_if(city.Buildings(), [&](const auto& building) {
        return building->buildingtype == goal.type && building->buildinglevel > 0;
      });
    case MissionKind::Stages: {
      int64_t won = 0;
      for (const auto& list : city.Store<ST_Asset_MapList_PB>("as_maplist").mapLists)
        for (const auto& chapter : list->chapters)
          won += std::ranges::count_if(chapter->mapInfos, [](const auto& stage) { return stage->star > 0; });
      return won;
    }
    case MissionKind::Heroes:
      return std::ssize(city.Store<ST_HeroAsset_PB>("as_hero").heroList);
    case MissionKind::Hands:  // he may have lent them before
      return static_cast<int64_t>(city.Store<ST_CashAsset_PB>("as_resource").cash6 / prestigePerHand);
    case MissionKind::Monsters:  // or have slain one
      return city.Store<ST_Statistics_PB>("as_sta").killedMonsterLevel > 0;
    case MissionKind::Statues:
      return std::ranges::count(city.Statues(), static_cast<uint32_t>(StatueStatus::SS_BUILD_PLACED),
                                &ST_Statue_PB::statueStatus);
    default:
      return 0;
  }
}

void MeasureMissions(City& city) {
  ForEachMission(city, [&](ST_ChapterTask_PB& task, const Goal& goal) {
    task.progress = std::max(task.progress, static_cast<uint32_t>(Reached(city, goal)));
  });
}

void BeginChapter(GameTables& tables, ST_Asset_Chapters_PB& missions, uint32_t id) {
  missions.curChapter = id;
  ST_ChapterInfo_PB& chapter = Append(missions.chapters) = {.chapterID = id};
  for (const auto& task : tables.Table("BeginnerMissionTutorialChapter").at(id).Lists("TaskList"))
    Append(chapter.tasks) = {static_cast<uint32_t>(task.at(0))};
}

// The last one brings the chapter's reward and the next chapter, too.
void PayMission(City& city, Request& request) {
  constexpr uint32_t paid = 2;
  auto& missions = city.Store<ST_Asset_Chapters_PB>(chaptersKey);
  auto& chapter = Required(missions.chapters, &ST_ChapterInfo_PB::chapterID, request.Number("cid"));
  auto& task = Required(chapter.tasks, &ST_ChapterTask_PB::taskID, request.Number("tid"));
  Require(task.progress >= Goal(city, task).amount && std::exchange(task.reward, paid) != paid);
  city.Gain(city.RowOf("BeginnerMissionTutorialTask", task.taskID).Lists("ItemReward"));
  if (std::ranges::any_of(chapter.tasks, [](const auto& each) { return each->reward != paid; })) return;
  chapter.reward = paid;
  const City::Row& row = city.RowOf("BeginnerMissionTutorialChapter", chapter.chapterID);
  city.Gain(row.Lists("ChapterReward"));
  if (const int64_t next = row.Number("NextChapter"))
    BeginChapter(request.world.Tables(), missions, static_cast<uint32_t>(next));
}

// ---------------------------------------------------------------- new players

void BeginTutorials(Account& account, World& world) {
  account.Set(tutorialsKey, ST_BeginnerTutorialAsset_PB());
  ST_Asset_Chapters_PB missions;
  BeginChapter(world.Tables(), missions, 1);
  account.Set(chaptersKey, missions);
}

// He keeps his name, and has no missions.
void SkipTutorials(Account& account, World& world) {
  ST_BeginnerTutorialAsset_PB tutorials;
  for (const auto& [id, row] : world.Tables().Table("BeginnerTutorial"))
    tutorials.FinishedTutorialList.push_back(static_cast<uint32_t>(id));
  Append(tutorials.FirstTutorialTime) = {static_cast<uint32_t>(FirstTutorialType::FTT_TUTORIAL_COMPLETION),
                                         1};
  account.Set(tutorialsKey, tutorials);
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  player->changeName = true;
  account.Set("as_charbasic", *player);
}

}  // namespace

std::optional<int64_t> FirstStepsEnd(const Account& account, World& world) {
  if (std::ranges::count(account.Get<ST_BeginnerTutorialAsset_PB>(tutorialsKey)->FinishedTutorialList,
                         lastFirstStep) == 0)
    return {};
  const std::vector<uint64_t>& end = EndOfFirstSteps(account, world);
  return end.empty() ? account.Get<ST_CharBasic_PB>("as_charbasic")->createTime : end.front();
}

void CountForMissions(Account& account, World& world, int64_t now, MissionKind kind) {
  City city(account, world, now);
  ForEachMission(city,
                 [&](ST_ChapterTask_PB& task, const Goal& goal) { task.progress += goal.kind == kind; });
  city.Commit();
}

void AddTutorialRules(Rules& rules) {
  rules.OnNewAccount([](Account& account, World& world, int64_t /*now*/) {
    world.hasTutorials ? BeginTutorials(account, world) : SkipTutorials(account, world);
  });
  rules.On("finishtutorial", FinishTutorial);
  rules.On("addfirsttutorialtimes", City::Transaction(CountFirstTime));
  rules.On("chaptertaskreward", City::Transaction(PayMission));
  rules.OnTimePassed(City::InEachCity(MeasureMissions));
}
