#pragma once

#include "app/scenes/SceneType.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Scene.h"

class RD_Gfx;

// Runs one of the game's worlds: the city, the map, a battle. Sits on a root object of its scene;
// LC_SceneManager drives it.
class LC_SceneBase : public engine::Behaviour {
 public:
  using FinishCallback = engine::Callback<void(int32_t iTileId)>;

  // Once, when the scene has been loaded. From then on its type is known.
  virtual void OnInit() {}
  virtual void OnUnInit() {}
  virtual void ShowScene();
  virtual void HideScene() {}
  // The small map of the world that floats in the scene.
  virtual void ShowSmallMap() {}
  virtual void HideSmallMap() {}

  // Called once at the end of the next show, by scenes that know of tiles.
  void AddLoadFinishCallback(FinishCallback callback, int32_t iTileId);

  void LoadSmallWorldMapVisibleData();
  void UnLoadSmallWorldMapVisibleData();

  SceneType m_eSceneType = SceneType::ST_NONE;
  engine::Held<engine::Texture> m_kGlobalCubeMap;  // around this scene; shaders find it as _CubeLightMap
  engine::Ref<engine::SceneObject> m_kSmallWorldMapRoot;
  engine::Ref<engine::SceneObject> m_kSmallWorldMap;
  engine::Ref<engine::SceneObject> m_kSmallMapPlane;  // can be tapped
  engine::Ref<RD_Gfx> m_kSmallMapCurLocationGfx;
  // Two corners of the mapped area.
  engine::Ref<engine::Transform> m_kSmallMapRightTop, m_kSmallMapLeftBottom;
  FinishCallback m_kSceneLoadFinishCallback;
  int32_t m_iFinishCallbackTileId = 0;
  bool m_bSmallMapVisable = false;

 private:
  friend void Describe(engine::Class<LC_SceneBase>& type);
};
