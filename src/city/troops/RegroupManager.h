#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Singletons.h"
#include "stores/army/AS_Unit.h"

namespace Protocol {
enum class UnitType : int32_t;
struct ST_UnitAsset_PB;
}  // namespace Protocol
class Rts_AnimationBase;
class SoliderMove;

// The troops on the city's square: a formation for each kind, of figures of its strongest unit, and the files
// of new soldiers that walk there.
class RegroupManager {
 public:
  static RegroupManager* Instance() { return engine::PerGame<RegroupManager>(); }

  // Brings the formations in step with the store, unless they are locked.
  void RefreshRegroupSprite();
  // All figures begin to idle anew.
  void RefreshAllSprite();
  // The corner of that unit's formation.
  static engine::Vector3 GetUnitMatrixStartPos(int32_t unitId);

  // Units of one id walk in from a point of the city.
  void PlayMoveSolider(const engine::Vector3& startPoint, std::shared_ptr<Protocol::ST_UnitAsset_PB> unitPB);
  void OnSoliderMoveDone(SoliderMove* file);
  // Stops the files.
  void OnSceneHide();

  bool IsRegroupLocked = false;                       // until a file has arrived
  std::map<int32_t, engine::Vector3> UnitTypeEndPos;  // of each kind's last figure

 private:
  using Troop = AS_Unit::DataEntry;
  using Figures = std::vector<engine::Ref<Rts_AnimationBase>>;  // null where none could be made

  void refreshNew();
  void refreshByUnitType(Protocol::UnitType kind, const std::optional<Troop>& troop);
  void refreshRD_SPrite(const Troop& troop, Figures& figures);
  void _release(SoliderMove* file);

  std::vector<engine::Ref<SoliderMove>> movingSoliderList;
  std::map<Protocol::UnitType, std::optional<Troop>> m_kTypeConfigDic;  // what each formation shows
  std::map<Protocol::UnitType, Figures> m_kSpriteListDic;
};
