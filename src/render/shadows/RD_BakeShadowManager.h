#pragma once

#include <map>
#include <optional>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/scene/Scene.h"
#include "render/shadows/CityShadowData.h"

class RD_BakeShadowPlane;

// Draws the pre-drawn shadows of all buildings as one mesh, through the mesh renderer of its object. That
// object stays at the origin, unturned and unscaled.
class RD_BakeShadowManager : public engine::Behaviour {
 public:
  static engine::Ref<RD_BakeShadowManager> Instance() { return engine::Single<RD_BakeShadowManager>(); }

  // The mesh follows after this frame's steps.
  void AddPlane(RD_BakeShadowPlane* kPlane);
  void RemovePlane(RD_BakeShadowPlane* kPlane);
  // The four corners of that shadow on the sheet, or null.
  const std::vector<engine::Vector2>* FindShadowUV(const std::string& kTextureName) const;

  void GenerateTotalShadowPlane();
  void GetShadowUVDict();  // reads the sheet's data, unless it has been read
  void ClearAll();

  bool IsNeedUpdate = false;  // a plane has moved: the mesh follows at the next fixed step
  // The game camera and its view when the last scene was loaded.
  engine::Ref<engine::Camera> CurMainCamera;
  std::optional<engine::Frustum> Fplanes;

 private:
  friend void Describe(engine::Class<RD_BakeShadowManager>& type);

  void OnCreated() override;
  void OnLateStep() override;
  void OnFixedStep() override;
  void _onSceneLoaded(engine::Scene*);

  engine::Held<engine::Material> m_TotalShadow_material;
  engine::Held<CityShadowData> m_ShadowSheetData;

  std::map<std::string, std::vector<engine::Vector2>> m_ShadowUV;
  std::vector<engine::Ref<RD_BakeShadowPlane>> subShadowPlaneList;
  bool m_bListChanged = false;
  engine::Held<engine::Mesh> m_ShadowMesh = engine::MakeAsset<engine::Mesh>();
};
