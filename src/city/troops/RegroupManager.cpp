#include "city/troops/RegroupManager.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/troops/SoliderMove.h"
#include "city/troops/TableLength.h"
#include "config/LC_DBManager.h"
#include "protocol/Common.h"
#include "protocol/Unit.h"
#include "render/units/RD_SpriteManager.h"
#include "render/units/Rts_AnimationBase.h"
#include "util/UT_Helper.h"

using engine::Ref;
using engine::Vector3;
using Protocol::UnitType;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

using Unit = CF_UnitConfig::DataEntry;

const Unit* FindUnit(int32_t id) {
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(id);
}

// A formation consists of blocks, and a block of cells. Both fill across first, then down.
class Layout {
 public:
  explicit Layout(const Unit& unit) {
    const auto area = UT_Helper::ParseVectorInt4Parameter(unit.SquareCoordinate);
    const auto blocks = UT_Helper::ParseVectorInt2Parameter(unit.MatrixNumber);
    const auto cells = UT_Helper::ParseVectorInt2Parameter(unit.MiniMatrixNumber);
    const auto gap = UT_Helper::ParseVectorInt2Parameter(unit.MiniMatrixSpacing);
    across_ = {TableLength(area->Z), TableLength(gap->X), std::max(blocks->X, 1), std::max(cells->X, 1)};
    down_ = {TableLength(area->W), TableLength(gap->Y), std::max(blocks->Y, 1), std::max(cells->Y, 1)};
  }

  Vector3 indexToPos(int64_t index) const {
    const int64_t perBlock = across_.cells * down_.cells;
    const int64_t block = index / perBlock, cell = index % perBlock;
    return {across_.Offset(block % across_.blocks, cell % across_.cells), 0,
            down_.Offset(block / across_.blocks, cell / across_.cells)};
  }

 private:
  struct Axis {
    float Offset(int64_t block, int64_t cell) const {
      const float size = (length - gap * float(blocks - 1)) / float(blocks);
      return size / float(cells) * float(cell) + (size + gap) * float(block) - gap;
    }
    float length, gap;
    int64_t blocks, cells;
  };
  Axis across_, down_;
};

Ref<Rts_AnimationBase> addModelToScene(const Unit& unit, const Vector3& position) {
  const auto figure = RD_SpriteManager::Instance()->CreateSprite(unit.ID, SpriteColor::blue, true);
  if (!figure) return {};
  figure->InitRtsData(unit.ID, SpriteColor::blue, SpriteAnimation::idle, 0, 1, 1, false);
  engine::Transform& place = figure->GetTransform();
  place.SetParent(&LC_SceneManager::Instance()->GetMainCity()->m_kMainCityNode->GetTransform());
  place.SetPosition(position);
  place.SetLocalAngles({0, float(unit.SquarDirection), 0});
  place.SetLocalScale(Vector3::One() * TableLength(unit.SquareZoom));
  return figure;
}

void KeepFirst(std::vector<Ref<Rts_AnimationBase>>& figures, size_t count) {
  for (; figures.size() > count; figures.pop_back())
    if (figures.back()) figures.back()->RemoveFromScene();
}

}  // namespace

// ---------------------------------------------------------------- the formations

void RegroupManager::RefreshRegroupSprite() {
  if (!IsRegroupLocked) refreshNew();
}

void RegroupManager::RefreshAllSprite() {
  for (const auto& [kind, figures] : m_kSpriteListDic)
    for (const auto& figure : figures)
      if (figure) figure->PlayForce(0, SpriteAnimation::idle, WrapMode::Loop);
}

Vector3 RegroupManager::GetUnitMatrixStartPos(int32_t unitId) {
  const Unit* unit = FindUnit(unitId);
  if (!unit) return {};
  const auto area = UT_Helper::ParseVectorInt4Parameter(unit->SquareCoordinate);
  return {TableLength(area->X), TableLength(unit->SquareHight), TableLength(area->Y)};
}

void RegroupManager::refreshNew() {
  std::map<UnitType, std::optional<Troop>> troops;
  for (const auto& [id, owned] : Store<AS_Unit>()->GetUnitDic()) {
    const Unit* unit = FindUnit(owned.m_iUnitTypeID);
    if (!unit) continue;
    std::optional<Troop>& troop = troops[UnitType(unit->Type)];
    if (!troop) troop = Troop{owned.m_iUnitTypeID, 0};
    if (unit->UnitLevel > FindUnit(troop->m_iUnitTypeID)->UnitLevel)
      troop->m_iUnitTypeID = owned.m_iUnitTypeID;
    troop->m_iCount = int32_t(std::min<int64_t>(int64_t{troop->m_iCount} + owned.m_iCount, INT32_MAX));
  }
  using enum Protocol::UnitType;
  for (const UnitType kind : {UT_NORMAL_BUBING, UT_NORMAL_TANK, UT_NORMAL_FEIJI, UT_NORMAL_JIJIA})
    refreshByUnitType(kind, troops[kind]);
}

void RegroupManager::refreshByUnitType(UnitType kind, const std::optional<Troop>& troop) {
  Figures& figures = m_kSpriteListDic[kind];
  const std::optional<Troop> shown = std::exchange(m_kTypeConfigDic[kind], troop);
  if (!shown || !troop || shown->m_iUnitTypeID != troop->m_iUnitTypeID) KeepFirst(figures, 0);
  if (troop) refreshRD_SPrite(*troop, figures);
}

void RegroupManager::refreshRD_SPrite(const Troop& troop, Figures& figures) {
  const Unit& unit = *FindUnit(troop.m_iUnitTypeID);
  const int32_t count = std::max(
      UT_Helper::GetUnitDisplayNum(unit.ID, static_cast<uint64_t>(troop.m_iCount), "DisplayNumber"), 0);
  const Vector3 origin = GetUnitMatrixStartPos(unit.ID);
  const Layout layout(unit);
  UnitTypeEndPos[unit.Type] = origin + layout.indexToPos(count - 1);
  KeepFirst(figures, static_cast<size_t>(count));
  while (std::ssize(figures) < count)
    figures.push_back(addModelToScene(unit, origin + layout.indexToPos(std::ssize(figures))));
}

// ---------------------------------------------------------------- the files

void RegroupManager::PlayMoveSolider(const Vector3& startPoint,
                                     std::shared_ptr<Protocol::ST_UnitAsset_PB> unitPB) {
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  if (!unitPB || scenes->GetCurrentShowSceneType() != SceneType::ST_MAIN_CITY) return;
  const auto pools = UT_PrefabPoolManager::Instance();
  const auto object =
      pools->Alloc<engine::SceneObject>(PT_LOGIC, "SoliderMover", &scenes->GetMainCity()->GetTransform());
  const Ref<SoliderMove> file = object ? object->Get<SoliderMove>() : nullptr;
  if (!file) return pools->Dealloc(PT_LOGIC, object);

  movingSoliderList.push_back(file);
  file->Reuse();
  if (!file->MoveTo(startPoint, *unitPB)) return _release(file);
  if (file && file->IsWalking()) IsRegroupLocked = true;
}

void RegroupManager::OnSoliderMoveDone(SoliderMove* file) {
  _release(file);
  IsRegroupLocked = false;
  refreshNew();
}

void RegroupManager::OnSceneHide() {
  for (const Ref<SoliderMove>& file : std::exchange(movingSoliderList, {}))
    if (file) _release(file);
  IsRegroupLocked = false;
}

void RegroupManager::_release(SoliderMove* file) {
  std::erase(movingSoliderList, Ref<SoliderMove>(file));
  file->Reuse();
  UT_PrefabPoolManager::Instance()->Dealloc(PT_LOGIC, file->Owner());
}
