#pragma once

#include "battle/classic/scenes/ClassicBattleScene.h"
#include "engine/scene/Scene.h"

class NW_Task;
class UnitHealth;
namespace engine {
class BehaviourTree;
}
namespace Protocol {
struct ST_BattleInfo_PB;
struct ST_MailData_PB;
}  // namespace Protocol

// The scene that replays the battle of a mail with the classic groups. It only holds what that takes: a
// script fills the sides and runs the replay.
class LC_BattleManager : public ClassicBattleScene {
 public:
  enum class BehaviorSelectionType {
    Attack = 0,
    Charge = 1,
    MarchingFire = 2,
    Flank = 3,
    Ambush = 4,
    ShootAndScoot = 5,
    Leapfrog = 6,
    Surround = 7,
    Defend = 8,
    Hold = 9,
    Retreat = 10,
    Reinforcements = 11,
    Last = 12
  };
  using TreesByTactic = std::map<BehaviorSelectionType, std::vector<engine::Ref<engine::BehaviourTree>>>;

  static engine::Ref<LC_BattleManager> Instance() { return engine::Single<LC_BattleManager>(); }
  // Kept for scripts, from one replay to the next.
  static int32_t HeroID();
  static void SetHeroID(int32_t id);
  static int32_t DefenceHeroID();
  static void SetDefenceHeroID(int32_t id);

  void OnInit() override;
  void OnUnInit() override;
  void ShowScene() override;  // asks the server for a mail that isn't here yet
  void RePlay();
  void Exit();
  int32_t GenerateID() { return UID++; }

  // All units become one record of that id in the first group, unless it is the id of a world entry.
  void CreateMultiMonterGroup(int32_t iWorldEntryID, const Protocol::ST_UnitAsset_PB& groupUnit,
                              const Objects& unitGroup) const;
  bool _HandleMailInfo(NW_Task* task);
  bool _HandleBattleInfo(NW_Task* task);
  void BeginRequestBattleInfo() {}

  // ---- The screen
  void OnCreateUI() const;  // hands it the mail
  void InitUIHeader();
  void OnShowSkillHeroIcon(bool bDenfense) const { _screenFunction("OnUseSkill")(bDenfense); }
  void UpdateCurrentBattleForce(SpriteColor color, int32_t num);  // tells it the change
  void PlayEnd(bool b) const { _screenFunction("PlayEnd")(b); }

  // ---- The city's wall, for the scene's animations and controls
  bool IsWallActive() const;
  void BrokeCityWall() const;
  void HideCityWall() const;  // with all traps

  // ---- A demonstration of tactics: the trees of selectionType take over from those of prevSelectionType.
  void SelectionChanged();
  static std::string SplitCamelCase(std::string_view s);  // a tactic's label

  engine::Ref<engine::SceneObject> mkCityWall;
  engine::Ref<engine::SceneObject> testAgentGroup, testEnemyGroup;
  std::vector<engine::Ref<UnitHealth>> enemyHealth;
  TreesByTactic agentBehaviorTreeGroup, enemyBehaviorTreeGroup;
  BehaviorSelectionType selectionType{}, prevSelectionType{};
  bool TestInEditor = false;
  int32_t UID = 0;
  std::shared_ptr<Protocol::ST_MailData_PB> m_kMailInfoPB;
  std::shared_ptr<Protocol::ST_BattleInfo_PB> m_kBattleInfoPB;

 private:
  friend void Describe(engine::Class<LC_BattleManager>& type);

  void OnCreated() override { m_eSceneType = SceneType::ST_FIGHT_REPLAY; }
  void OnStep() override;
  float _distance(const engine::Vector3& a, const engine::Vector3& b) const override {
    return Distance(a, b);
  }
  void _breakWall(const std::string& state, const std::string& smoke, float seconds) const;
  engine::Task EnableBehavior();

  engine::TaskHandle m_kEnableBehavior;
};
