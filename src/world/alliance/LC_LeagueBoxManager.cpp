#include "world/alliance/LC_LeagueBoxManager.h"

#include "app/lua/LC_LuaManager.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "chat/public/LC_ChatController.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "net/NW_Request.h"
#include "stores/economy/AS_Resource.h"
#include "stores/social/AS_LeagueBox.h"
#include "ui/core/UI_TipManager.h"
#include "util/UT_Helper.h"
#include "world/alliance/LC_LeagueBoxObject.h"

using engine::Concat;
using engine::Log;
using engine::Ref;
using engine::SceneObject;

static constexpr auto modelPool = UT_PrefabPoolManager::PrefabType::PT_ART_CITY;

// ---------------------------------------------------------------- the boxes

void LC_LeagueBoxManager::SetModelParent(engine::Transform* t) {
  m_kModelParent = t;
  RefreshBoxData();
}

void LC_LeagueBoxManager::RefreshBoxData() {
  const AS_LeagueBox::Boxes& boxes = Store<AS_LeagueBox>()->GetMyBoxList();
  m_kSeekingHelp.End();
  m_kLeagueBoxDataMap.Clear();
  for (const Box& box : boxes) m_kLeagueBoxDataMap[box->id] = box;
  for (const auto& [id, object] : Objects(*m_kLeagueBoxMap))
    if (!GetLeagueBox(id)) _removeBoxModel(id);
  if (!m_kModelParent) return;

  if (const auto city = LC_SceneManager::Instance()->GetMainCity()) city->SetLaeagueBoxMap(m_kLeagueBoxMap);
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  for (const Box& box : boxes) {
    const bool hasLapsed = box->endTime != 0 && box->endTime <= now && !box->isHelped;
    if (hasLapsed || box != GetLeagueBox(box->id)) continue;
    const auto* row =
        LC_DBManager::Instance()->m_kCSVLeagueBox->GetEntryPtr(static_cast<int32_t>(box->typeId));
    _loadBoxModel(*box, std::string(row ? row->BoxModel : ""));
  }
}

LC_LeagueBoxManager::Box LC_LeagueBoxManager::GetLeagueBox(uint64_t boxId) const {
  const Box* box = m_kLeagueBoxDataMap.Find(boxId);
  return box ? *box : nullptr;
}

uint64_t LC_LeagueBoxManager::GetBoxEndTime(uint64_t boxId) const {
  const Box box = GetLeagueBox(boxId);
  return box ? box->endTime : 0;
}

bool LC_LeagueBoxManager::IsBoxHelped(uint64_t boxId) const {
  const Box box = GetLeagueBox(boxId);
  return box && box->isHelped;
}

bool LC_LeagueBoxManager::IsBoxSeekedHelp(uint64_t boxId) const {
  const Box box = GetLeagueBox(boxId);
  return !box || box->isSendMsg;
}

int64_t LC_LeagueBoxManager::GetOpenBoxCost(uint64_t boxId) const {
  const auto isAnotherOpenOne = [boxId](const Box& box) { return box->endTime != 0 && box->id != boxId; };
  if (std::ranges::none_of(Store<AS_LeagueBox>()->GetMyBoxList(), isAnotherOpenOne)) return 0;
  const auto* price = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(164);
  return price ? price->ValueInt : 100;
}

// ---------------------------------------------------------------- what the player does

void LC_LeagueBoxManager::ActiveLeagueBox(uint64_t boxId) {
  if (boxId == 0) return Log::Error(" active box error !!! invalid box id: 0");
  if (m_kOpening) return;
  if (Store<AS_Resource>()->GetCash(100) < static_cast<uint64_t>(GetOpenBoxCost(boxId)))
    return UI_TipManager::Instance()->RegisterTipTask(11000128);
  const auto onAnswer = [this, watch = m_kOpening.Watch()](NW_Task* task) {
    return _onAcitveBoxCallback(task);
  };
  NW_Request::Send("openleaguebox", {NW_Param::ULong("boxid", boxId)}, {this, onAnswer});
}

bool LC_LeagueBoxManager::_onAcitveBoxCallback(NW_Task* task) {
  if (!task->m_kResponseData->HaveKey("status")) return false;
  const uint64_t boxId = task->kRequestCacheData()->GetUint64("boxid");
  if (const int32_t status = task->m_kResponseData->GetInt32("status"); status != 1) {
    Log::Error(Concat("active league box failed !! boxId:", boxId, " ,status: ", status));
    UI_TipManager::Instance()->RegisterTipTask(11000284);
  } else if (const auto object = _findObject(boxId)) {
    object->SetBoxState(LeagueBoxState::WaitingHelp);
  }
  return false;
}

void LC_LeagueBoxManager::SeekHelp(uint64_t boxId) {
  const Box box = boxId != 0 ? GetLeagueBox(boxId) : nullptr;
  if (!box) return Log::Error(Concat(" seek help error !!! invalid box id: ", boxId));
  if (box->isSendMsg || m_kSeekingHelp) return;
  m_kSeekingHelp.Begin();
  LC_ChatController::Instance()->ShareLeagueSecretChest();
  LC_LuaManager::Instance()->GetFunction("lua_league_box.SendSeekHelpRecordToServer")(boxId);
}

void LC_LeagueBoxManager::GetBoxReward(uint64_t boxId) const {
  const Box box = boxId != 0 ? GetLeagueBox(boxId) : nullptr;
  if (!box) return Log::Error(" get box reward error !!! invalid box id: 0");
  LC_LuaManager::Instance()->GetFunction("lua_league_box.GetReward")(box->uid, boxId, box->typeId);
}

void LC_LeagueBoxManager::GetBoxRewardCallback(uint64_t boxId) const {
  if (const auto object = _findObject(boxId)) object->SetBoxState(LeagueBoxState::End);
}

void LC_LeagueBoxManager::RemoveLeagueBox(uint64_t boxId) {
  _removeBoxModel(boxId);
  m_kLeagueBoxDataMap.Remove(boxId);
}

// ---------------------------------------------------------------- models

Ref<LC_LeagueBoxObject> LC_LeagueBoxManager::_findObject(uint64_t boxId) const {
  const auto* object = m_kLeagueBoxMap->Find(boxId);
  return object ? *object : nullptr;
}

void LC_LeagueBoxManager::_loadBoxModel(const Protocol::ST_LeagueBox_Item_PB& box,
                                        const std::string& boxModelResName) {
  Ref<LC_LeagueBoxObject> object = _findObject(box.id);
  if (!object) {
    if (boxModelResName.empty()) return Log::Error("invalid boxResName!!");
    const auto pools = UT_PrefabPoolManager::Instance();
    const auto model = pools->Alloc<SceneObject>(modelPool, boxModelResName, m_kModelParent);
    if (!model) return Log::Error("Can't alloc PT_MODEL:" + boxModelResName);
    object = model->Get<LC_LeagueBoxObject>();
    if (!object) {
      Log::Error("can't get component of type <LC_LeagueBoxObject> on league box object!!!");
      return pools->Dealloc(modelPool, model);
    }
    (*m_kLeagueBoxMap)[box.id] = object;
  }
  engine::Transform& model = object->GetTransform();
  model.SetPosition(UT_Helper::CityTileToPos({static_cast<float>(box.posX), static_cast<float>(box.posY)}));
  model.SetLocalScale(engine::Vector3::One());
  model.SetLocalRotation({});
  object->Init(box.id);
}

void LC_LeagueBoxManager::_removeBoxModel(uint64_t boxId) {
  const Ref<LC_LeagueBoxObject> object = _findObject(boxId);
  m_kLeagueBoxMap->Remove(boxId);
  if (!object) return;
  const auto city = LC_SceneManager::Instance()->GetMainCity();
  if (city && city->CurSelectCityObject() == object) city->SetCurSelectCityObject(nullptr);
  object->RemoveTitleUI();
  UT_PrefabPoolManager::Instance()->Dealloc(modelPool, object->Owner());
}

void LC_LeagueBoxManager::_removeAllLeagueBoxModel() {
  for (const auto& [id, object] : Objects(*m_kLeagueBoxMap)) _removeBoxModel(id);
}

void Describe(engine::Class<LC_LeagueBoxManager>& type) {
  using T = LC_LeagueBoxManager;
  type.Base<engine::Object>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Field<&T::m_kModelParent>()
      .Property<[](T& boxes) { return *boxes.m_kLeagueBoxMap; },
                [](T& boxes, T::Objects objects) { *boxes.m_kLeagueBoxMap = std::move(objects); }>(
          "m_kLeagueBoxMap")
      .Field<&T::m_kLeagueBoxDataMap>()
      .Method<&T::RemoveLeagueBox>("EndLeagueBox")
      .Method<&T::Init>()
      .Method<&T::SetModelParent>()
      .Method<&T::RefreshBoxData>()
      .Method<&T::GetLeagueBox>()
      .Method<&T::GetBoxEndTime>()
      .Method<&T::IsBoxHelped>()
      .Method<&T::IsBoxSeekedHelp>()
      .Method<&T::GetOpenBoxCost>()
      .Method<&T::ActiveLeagueBox>()
      .Method<&T::SeekHelp>()
      .Method<&T::GetBoxReward>()
      .Method<&T::GetBoxRewardCallback>()
      .Method<&T::RemoveLeagueBox>();
}
