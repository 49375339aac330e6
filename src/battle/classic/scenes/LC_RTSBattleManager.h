#pragma once

#include "battle/classic/scenes/ClassicBattleScene.h"
#include "battle/classic/skills/RunningSkills.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/scene/Scene.h"

// The battle of a stage that the client plays by itself; the server hears nothing of it. A script calls
// StartBattle, Play once the screen is there, and Exit in the end. The groups act only on commands: the
// battle is over as soon as all damage that they were told to deal has landed.
class LC_RTSBattleManager : public ClassicBattleScene {
 public:
  enum class BattleState { BS_None = 0, BS_Begin = 1, BS_Process = 2, BS_End = 3 };
  using Troops = std::vector<std::shared_ptr<Protocol::ST_Unit_PB>>;

  static engine::Ref<LC_RTSBattleManager> Instance() { return engine::Single<LC_RTSBattleManager>(); }
  static engine::Ref<LC_RTSBattleManager> IfShown();

  // ---- Before the scene is there. False for a stage that the table lacks; else a former battle ends.
  // The tables are {7, 9} and {units = {{unitid = 3101001, unitnum = 50}}}.
  static bool StartBattle(const engine::LuaTable& heros, const engine::LuaTable& attackUnit, int32_t mapId);
  // The hero is added to those of former starts. Always in the default scene.
  static bool StartBattle(int32_t heroID, Troops attackUnit, int32_t mapId);
  static int32_t MapID();
  static int32_t HeroID();
  static int32_t DefenceHeroID();
  static engine::LuaTable AttackUnitTable();
  static void SetAttackUnitTable(const engine::LuaTable& table);

  void OnInit() override;
  void OnUnInit() override;
  void ShowScene() override;

  // ---- Its course
  void Play(float speed);
  void RePlay();  // ends all rounds, skills and effects; the groups keep their losses
  void PlayEnd(int32_t starNum);
  // The function is called once the scene is gone.
  void Exit(const engine::LuaFunction& onUnloaded);
  BattleState GetBattleState() const { return m_eCurrentState; }
  bool CheckBattleState() const;  // whether the game's clock runs
  bool BattleIsProcess() const { return m_eCurrentState == BattleState::BS_Process && !mIsPause; }
  // Holds the groups and their shots; the rest of the game goes on.
  bool Pause() const { return mIsPause; }
  void SetPause(bool pause);
  int32_t CurrentRound() const { return 0; }  // it counts none
  uint64_t AttackUID() const;
  uint64_t DefenseUID() const { return 0; }
  bool IsWin() const { return false; }

  // Its number in the simulation; negative when that refuses it.
  int32_t AddAgent(engine::SceneObject* model, const LC_BattleGroup* group);

  // ---- The screen
  void PauseBattle() const { _screenFunction("PauseBattle")(); }
  void PlayBattle() const { _screenFunction("PlayBattle")(); }
  void OnShowSkillHeroIcon() const { _screenFunction("OnUseSkill")(); }
  void UpdateUIBarHP(SpriteColor color, int32_t num) const override;
  void UpdateCurrentBattleForce(SpriteColor color, int32_t num);  // tells it the force of both sides

  // ---- Skills of the attacker's hero. One begins when the screen has cleared bAnimation.
  void StartHeroSkill(int32_t skillID, const engine::Vector3& position, const engine::Quaternion& rotation);
  void AddSkill(LC_BattleSkill_Base* skill);
  void _RemoveSkill(const LC_BattleSkill_Base* skill);

  // ---- The camera
  static void EnableRtsCamera(bool enable);  // false dims the picture
  engine::Ref<engine::ClipPlayer> AnimationComponent() const { return CameraAnim; }
  void PlayCameraAnimation(const std::string& name);
  void StopShakeAnimation();
  void RevertShakeToInitState() {}
  void UpdateMousePosition();

  engine::Ref<engine::ClipPlayer> CameraAnim;  // has the shakes
  bool m_bInSmoothChange = false;              // for scripts; a shake clears it
  engine::Vector2 mousePosition;               // the ground under the pointer: x and z
  std::shared_ptr<Protocol::ST_UnitAsset_PB> attack, defence;

 private:
  friend void Describe(engine::Class<LC_RTSBattleManager>& type);

  void OnCreated() override;
  void OnStep() override;
  float _distance(const engine::Vector3& a, const engine::Vector3& b) const override;

  void _createMonsters() const;
  void InitBattleSystem(engine::SceneObject* screen);
  engine::Task BeginBattle();
  bool _isAttackFinish() const;
  engine::Task _castAfterAnimation(int32_t skillID, engine::Vector3 position, engine::Quaternion rotation);
  void _stepShake(float seconds);

  BattleState m_eCurrentState = BattleState::BS_None;
  bool mIsPause = false;
  engine::TaskHandle m_kBattleTask;
  RunningSkills m_RunningSkill;  // by running number
  double m_fLastUpdateTime = 0;
  std::shared_ptr<engine::ClipPlayer::State> m_kShakeAnimationState;  // while one plays
  float m_fShakeAnimationPlayedTime = 0;
};
