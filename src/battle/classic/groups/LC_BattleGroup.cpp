#include "battle/classic/groups/LC_BattleGroup.h"

#include <set>

#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "battle/classic/groups/GroupPanels.h"
#include "battle/classic/groups/LC_BattleMatrix.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/states/SM_Machine_BattleGroup.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/models/BakedClipPlayer.h"
#include "protocol/Common.h"
#include "render/units/RD_SpriteManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using enum UT_Helper::UnitType;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

const CF_UnitConfig::DataEntry* RowOf(uint32_t id) {
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(id));
}

std::string IconOf(uint32_t id) {
  const auto* row = RowOf(id);
  return row ? std::string(row->IconName) : std::string();
}

std::string IconOfHighest(const std::vector<LC_BattleGroup::Troops>& units) {
  return IconOf(std::ranges::max(units, {}, [](const auto& unit) { return unit->unitid; })->unitid);
}

int32_t ModelCount(uint32_t id, uint64_t troops) {
  return UT_Helper::GetUnitDisplayNum(static_cast<int32_t>(id), troops, "BattleUnitNum");
}

}  // namespace

// Already here, so that the scene's manager can fill it as soon as the scene is loaded.
void LC_BattleGroup::OnCreated() {
  _readConfig();
  mStateMachine = GroupType == ePlane ? &Owner()->Add<SM_Machine_BattleGroup_Plane>()
                                      : &Owner()->Add<SM_Machine_BattleGroup>();
  mStateMachine->SetHost(this);
  mStateMachine->InitStateMachine();
}

void LC_BattleGroup::_readConfig() {
  constexpr int32_t rowOfTanks = 188;
  constexpr const char* names[] = {"eTank",  "eInfantry", "eArmor", "ePlane",
                                   "eTrap1", "eTrap2",    "eTrap3", "eTrap4"};
  if (!_isUnit() && !_isTrap()) return;
  const int32_t index = static_cast<int32_t>(GroupType) - static_cast<int32_t>(eTank);
  const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(rowOfTanks + index);
  const std::vector<float> numbers =
      row ? UT_Helper::ParseFloatList(row->ValueString, ' ') : std::vector<float>();
  if (numbers.size() < 4) return engine::Log::Error(engine::Concat(names[index], "兵种编队配置表错误"));
  Speed = numbers[0];
  MatrixDistance = numbers[1];
  FireDistance = numbers[2];
  FireCDTime = numbers[3];
}

bool LC_BattleGroup::_isUnit() const {
  return GroupType >= eTank && GroupType <= ePlane;
}

bool LC_BattleGroup::_isTrap() const {
  return GroupType >= eTrap1 && GroupType <= eTrap4;
}

void LC_BattleGroup::StartMachine() {
  mStateMachine->StartMachine(engine::Clock::Now());
}

void LC_BattleGroup::SetPause(bool pause) {
  for (const auto& clips : Owner()->GetAllBelow<engine::BakedClipPlayer>()) clips->SetEnabled(!pause);
  const double now = engine::Clock::Now();
  if (pause) {
    m_fPauseStart = now;
    return;
  }
  for (const auto& model : mModelList)  // no cooldown has passed meanwhile
    if (model->LastFireTime > 0) model->LastFireTime += now - m_fPauseStart;
}

void LC_BattleGroup::OnStep() {
  _buryDying();
  const Ref<LC_RTSBattleManager> battle = LC_RTSBattleManager::IfShown();
  if (battle && battle->Pause()) return mStateMachine->Pause(true);
  mStateMachine->UpdateMachine(engine::Clock::Now());
  mStateMachine->Pause(false);
}

void LC_BattleGroup::OnDestroyed() {
  engine::Tweens::Kill(&GetTransform());
}

// ---- Troops and their models

void LC_BattleGroup::CreateGroupAllUnit() {
  for (const Troops& unit : mUnitList) _enlist(*unit, ModelCount(unit->unitid, unit->unitnum));
  if (!mUnitList.empty()) m_sIcon = IconOfHighest(mUnitList);
  _shareTroops();
}

void LC_BattleGroup::CreateTrapModel() {
  for (const Troops& unit : mUnitList) _enlist(*unit, 2);
  if (!mUnitList.empty()) m_sIcon = IconOf(mUnitList.back()->unitid);
}

void LC_BattleGroup::_enlist(const Protocol::ST_Unit_PB& unit, int32_t modelCount) {
  lTotalUnitNum += static_cast<int32_t>(unit.unitnum);
  iCurrentUnitNum += static_cast<int32_t>(unit.unitnum);
  if (mDeadList.empty())
    CreateUnitModel(static_cast<int32_t>(unit.unitid), modelCount);
  else
    ReUseModelFromDeadList();
}

void LC_BattleGroup::_shareTroops() {
  if (!mModelList.empty()) iPerDamageUnit = lTotalUnitNum / std::ssize(mModelList);
}

void LC_BattleGroup::AddReinforce(Troops unit) {
  mRainforceTotalNum += static_cast<int32_t>(unit->unitnum);
  mRainforceUnitList.push_back(std::move(unit));
}

void LC_BattleGroup::CreateAllRainForceUnit() {
  if (mRainforceUnitList.empty() || mRainforceTotalNum < 1) return;
  _buryDying();
  const std::vector<Troops> arrived = std::exchange(mRainforceUnitList, {});
  lTotalUnitNum = iCurrentUnitNum += std::exchange(mRainforceTotalNum, 0);
  if (mModelList.empty()) {
    m_sIcon = IconOfHighest(arrived);
    for (const Troops& unit : arrived)
      CreateUnitModel(static_cast<int32_t>(unit->unitid), ModelCount(unit->unitid, unit->unitnum));
  } else {
    const uint32_t id = arrived.front()->unitid;
    m_sIcon = IconOf(id);
    CreateUnitModel(static_cast<int32_t>(id), ModelCount(id, static_cast<uint64_t>(lTotalUnitNum)) -
                                                  static_cast<int32_t>(mModelList.size()));
  }
  if (!mUIInfo) CreateUIInfo();
  _updatePanels();
  if (!mModelList.empty()) iCurDamageUnit = 0;
  _shareTroops();
}

void LC_BattleGroup::CreateUnitModel(int32_t unitid, int32_t unitDisplayNum) {
  const SceneType scene = LC_SceneManager::Instance()->GetCurrentShowSceneType();
  const Ref<LC_RTSBattleManager> battle = LC_RTSBattleManager::Instance();
  for (int32_t made = 0; made < unitDisplayNum; ++made) {
    engine::Transform* place = PopTransform();
    if (!place) return;
    const Ref<Rts_AnimationBase> figure = RD_SpriteManager::Instance()->CreateSprite(unitid, UnitColor, true);
    if (!figure) return;
    figure->InitRtsData(unitid, UnitColor, SpriteAnimation::idle, 0, 1, 1, true);
    LC_BattleUnitBase& model = figure->Owner()->Add<LC_BattleUnitBase>();
    mModelList.emplace_back(&model);

    const CF_UnitConfig::DataEntry& row = *RowOf(static_cast<uint32_t>(unitid));
    engine::Transform& pose = model.GetTransform();
    pose.SetParent(place, false);
    pose.SetLocalRotation({});
    pose.SetLocalPosition({});
    if (scene == SceneType::ST_FIGHT_REPLAY) pose.SetLocalScale(Vector3::One());
    if (scene == SceneType::ST_FIGHT_SAND)
      pose.SetLocalScale(Vector3::One() * (static_cast<float>(row.RTS3DScaling) / 10000));
    if (battle && row.UnitPosType != static_cast<int32_t>(ePlane)) battle->AddAgent(model.Owner(), this);
    model.Init(0, unitid, 0, this);
  }
}

void LC_BattleGroup::ReUseModelFromDeadList() {
  mModelList.insert(mModelList.begin(), mDeadList.begin(), mDeadList.end());
  mDeadList.clear();
  for (const auto& model : mModelList) {
    model->Owner()->SetActive(true);
    model->GetTransform().SetLocalRotation({});
    model->ReUse();
  }
}

engine::Transform* LC_BattleGroup::PopTransform() {
  std::set<const engine::Transform*> taken;
  for (const auto& model : mModelList) taken.insert(model->GetTransform().Parent());
  // When all have been filled, it begins anew: those of the dead are free again.
  for (const bool isAgain : {false, true})
    for (const auto& matrix : matrices) {
      if (isAgain) matrix->ReUse();
      while (engine::Transform* place = matrix->PopTransform())
        if (!taken.contains(place)) return place;
    }
  return nullptr;
}

int64_t LC_BattleGroup::PerUnitNum() const {
  if (mModelList.empty()) return 0;
  return static_cast<int64_t>(
      std::ceil(static_cast<float>(CurrentUnitNum()) / static_cast<float>(mModelList.size())));
}

int32_t LC_BattleGroup::MaxShowModelNum() const {
  size_t places = 0;
  for (const auto& matrix : matrices) places += matrix ? matrix->objs.size() : 0;
  return static_cast<int32_t>(places);
}

void LC_BattleGroup::Reset() {
  iCurDamageUnit = iPerDamageUnit = lTotalUnitNum = iCurrentUnitNum = 0;
  if (mUIInfo) engine::Destroy(mUIInfo->Owner());
  if (mUIInfoText) engine::Destroy(mUIInfoText->Owner());
  mUIInfo = nullptr;
  mUIInfoText = nullptr;
  mUnitList.clear();
  mDyingList.clear();
  mDeadList.insert(mDeadList.begin(), mModelList.begin(), mModelList.end());
  mModelList.clear();
  for (const auto& model : mDeadList) model->Owner()->SetActive(true);
  for (const auto& matrix : matrices)
    if (matrix) matrix->ReUse();
  mStateMachine->ReUse();
}

void LC_BattleGroup::ForceClearModel() {
  for (Models* list : {&mDeadList, &mModelList})
    for (const auto& model : std::exchange(*list, {})) engine::Destroy(model->Owner());
}

// ---- Panels

void LC_BattleGroup::CreateUIInfo() {
  if (lTotalUnitNum == 0) return;
  if (mUIInfo) {
    iCurrentUnitNum = lTotalUnitNum;
  } else {
    const std::string name =
        UnitColor == SpriteColor::blue ? "UI_BattleGroupInfoBule" : "UI_BattleGroupInfoRed";
    const Ref<UT_PrefabPoolManager> pools = UT_PrefabPoolManager::Instance();
    const Ref<SceneObject> bar = pools->Alloc<SceneObject>(PT_UI, name);
    const Ref<SceneObject> text = pools->Alloc<SceneObject>(PT_UI, name + "_Text");
    mUIInfoText = text->Get<LC_BattleGroupInfoText>();
    mUIInfo = bar->Get<LC_BattleGroupInfo>();
    ClassicBattleScene::Loaded()->AddGroupInfo(bar, text, UnitColor);
  }
  mUIInfo->InitInfo(Owner()->Name(), iCurrentUnitNum, lTotalUnitNum, m_sIcon);
  mUIInfoText->InitInfo(Owner()->Name(), iCurrentUnitNum, lTotalUnitNum, m_sIcon);
}

void LC_BattleGroup::_updatePanels() {
  if (mUIInfo) mUIInfo->UpdateInfo(iCurrentUnitNum);
  if (mUIInfoText) mUIInfoText->UpdateInfo(iCurrentUnitNum);
}

void LC_BattleGroup::DeallocUIInfo() {
  const Ref<UT_PrefabPoolManager> pools = UT_PrefabPoolManager::Instance();
  if (mUIInfo) pools->Dealloc(PT_UI, std::exchange(mUIInfo, nullptr)->Owner());
  if (mUIInfoText) pools->Dealloc(PT_UI, std::exchange(mUIInfoText, nullptr)->Owner());
}

void LC_BattleGroup::ShowUIGroupInfo(bool b) {
  if (!b || !mUIInfo || !mUIInfoText) return;
  mUIInfo->Owner()->SetActive(true);
  mUIInfoText->Owner()->SetActive(true);
}

void Describe(engine::Class<LC_BattleGroup>& type) {
  using T = LC_BattleGroup;
  type.Base<engine::Behaviour>()
      .Enum<eNone, eTank, eInfantry, eArmor, ePlane, eTrap1, eTrap2, eTrap3, eTrap4, eMonster>()
      .Enum<SpriteColor::blue, SpriteColor::red>()
      .Field<&T::Speed>()
      .Field<&T::MatrixDistance>()
      .Field<&T::FireDistance>()
      .Field<&T::FireCDTime>()
      .Field<&T::IsDefense>()
      .Field<&T::matrices>()
      .Field<&T::GroupType>()
      .Field<&T::UnitColor>()
      .Method<&T::CurrentUnitNum>()
      .Method<[](T& group, LC_BattleGroup* target, int32_t damage) {
        FireCommand order(target, damage);
        group.Execute(order);
      }>("FireAt");
}
