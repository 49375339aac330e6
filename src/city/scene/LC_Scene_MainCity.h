#pragma once

#include "app/scenes/LC_SceneBase.h"
#include "stores/city/AS_Building.h"

class LC_Building_Base;

// The player's city.
class LC_Scene_MainCity : public LC_SceneBase {
 public:
  void OnInit() override;
  void ShowScene() override;
  void HideScene() override;
  void ShowSmallMap() override;
  void HideSmallMap() override;

  // Below it is all that stands in the city.
  engine::Transform* pro_SceneRoot() const { return m_SceneRoot ? &m_SceneRoot->GetTransform() : nullptr; }

  // Null, with an error in the log, when there is none.
  engine::Ref<LC_Building_Base> GetBuildingBase(int32_t iBuildingID) const;
  void LookAtBuilding(int32_t buildID) const;

  engine::Ref<LC_Building_Base> CurSelectCityObject() const { return m_kSelected; }
  void SetCurSelectCityObject(LC_Building_Base* kObject);
  // Takes the plate away on which an object is being placed.
  void CancelPlane(LC_Building_Base* kObject);
  // Of the selected building, or null.
  std::shared_ptr<AS_Building::DataEntry> GetCurBuildingData() const;

  // How the city looks.
  enum class Season { Summer, Winter, Desert };
  Season GetSeason() const { return m_eSeason; }
  void SummerIsComing() { m_eSeason = Season::Summer; }
  void WinterIsComing() { m_eSeason = Season::Winter; }
  void DesertIsComing() { m_eSeason = Season::Desert; }

 private:
  friend void Describe(engine::Class<LC_Scene_MainCity>& type);

  engine::Ref<engine::SceneObject> m_SceneRoot;
  engine::Ref<LC_Building_Base> m_kSelected;
  Season m_eSeason = Season::Summer;
};
