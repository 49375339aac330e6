#pragma once

#include <memory>
#include <string>
#include <vector>

#include "city/buildings/GroundMark.h"
#include "city/scene/IMovableCityObject.h"
#include "city/scene/PlaceRequest.h"
#include "config/Tables.h"

namespace engine {
class Material;
class MeshRenderer;
}  // namespace engine
namespace Protocol {
enum class ActionType : int32_t;
struct ST_Statue_PB;
}  // namespace Protocol
class LC_Scene_MainCity;
class RD_Gfx;
class UI_StatueTitle;

// A statue that the player has made: a figure on a foundation, with a title that names its bonus.
class LC_StatueObject : public IMovableCityObject {
 public:
  // ---- The record and what is seen of it (LC_StatueObject.cpp)

  const std::shared_ptr<Protocol::ST_Statue_PB>& Data() const { return m_kStatuePB; }
  // Only models whose names change are replaced.
  void SetData(std::shared_ptr<Protocol::ST_Statue_PB> record);
  // Null when the table has no such row.
  const CF_Statue::DataEntry* StatueConfig() const { return m_kStatueConfig; }
  // Lets go of its record, title and models, for its pool.
  void Reuse();
  engine::Ref<engine::SceneObject> GetMeshObject() const override { return m_kMeshObject; }

  void EnableAllTitle();
  void DisableAllTitle();
  void ShowTitle();
  void HideTitle();

  // Shows an effect while it is enhanced.
  void Update();
  // Toggles that effect, so that the next update makes it anew.
  void ReShowRD() { _showEnhancement(m_GfxID == 0); }

  bool IsSelected() const override { return m_bIsSelected; }
  void SetIsSelected(bool value) override;
  void GetValidActionTypeList(std::vector<Protocol::ActionType>& list) const;
  void ChangeShaderToSelect() {}
  void ChangeShaderToNormal() {}

  // Of the template.
  engine::Ref<engine::Transform> m_kBuildingEffects;
  engine::Ref<engine::Component> m_kBuildingPlane;  // the plate on the ground; may be missing
  engine::Ref<engine::MeshRenderer> m_kPanelRender;

  // ---- Its place (LC_StatueObject_Moving.cpp)

  bool IsBuildNew() const override;
  engine::Rect GetPosRect() const override { return m_PosRect; }
  void SetPos(engine::Vector2 tile) override;
  bool CanDrag() const override { return m_bCanDrag; }
  void SetCanDrag(bool value) override;
  bool CanDrop() const override { return canDrop; }
  void SetCanDrop(bool value) override;
  void ShowMovingArrow() override;
  void HideMovingArrow() override { m_kGroundMark.Hide(); }
  bool TryConfirmPos() override;
  void CancelMove() override;

 private:
  friend void Describe(engine::Class<LC_StatueObject>& type);

  void OnStep() override;
  void OnDestroyed() override;
  void _loadModels();
  float _foundationHeight() const;
  void _releaseModel();
  void _showEnhancement(bool show);
  engine::Ref<RD_Gfx> _playEffect(std::string_view name, float playTime);

  std::shared_ptr<Protocol::ST_Statue_PB> m_kStatuePB;
  const CF_Statue::DataEntry* m_kStatueConfig = nullptr;
  engine::Ref<engine::SceneObject> m_kTitleUI;
  engine::Ref<UI_StatueTitle> m_kUI_BuildingTitle;
  engine::Ref<engine::SceneObject> m_kMeshObject, m_kFoundationObject;
  std::string m_kOldHeroResName, m_kOldFoundationResName;  // of those two
  engine::Ref<LC_Scene_MainCity> kMainCityScene;
  int32_t m_GfxID = 0;  // of the enhancement; -1 when the pool had no such effect
  bool m_bIsSelected = false;

  // ---- Its place
  engine::Vector2 _ownTile() const;  // where it belongs while nobody moves it
  void _setMovingState(bool moving);
  void _colorPlate(bool isGreen);
  void _sendPlace();
  void _undoPlace();
  void _resetMoving();  // for Reuse

  engine::Vector2 TilePos;
  engine::Rect m_PosRect;
  bool m_bCanDrag = false;
  bool canDrop = false;
  bool m_bIsMoving = false;
  engine::Held<engine::Material> m_kOriginalPlaneMat;  // while it is moved
  GroundMark m_kGroundMark;
  PlaceRequest m_kPlaceRequest;
};
