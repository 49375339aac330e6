#include "app/scenes/LC_SceneBase.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Shader.h"
#include "engine/physics/Collider.h"
#include "render/effects/RD_Gfx.h"
#include "ui/helpers/UI_Helper.h"
#include "world/overview/LC_SmallWorldMapController.h"

using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using PrefabType = UT_PrefabPoolManager::PrefabType;

void LC_SceneBase::ShowScene() {
  if (m_kGlobalCubeMap) engine::Shader::SetGlobalTexture("_CubeLightMap", m_kGlobalCubeMap);
}

void LC_SceneBase::AddLoadFinishCallback(FinishCallback callback, int32_t iTileId) {
  m_kSceneLoadFinishCallback = std::move(callback);
  m_iFinishCallbackTileId = iTileId;
}

void LC_SceneBase::LoadSmallWorldMapVisibleData() {
  if (m_kSmallWorldMapRoot) return;
  SceneObject& root = SceneObject::New("SmallWorldMapRoot", &GetTransform());
  root.GetTransform().SetLocalPosition({0, 1, 0});
  root.Add<LC_SmallWorldMapController>();
  m_kSmallWorldMapRoot = &root;

  m_kSmallWorldMap = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      PrefabType::PT_MODEL, "Index_Map_01", &root.GetTransform());
  if (!m_kSmallWorldMap) return engine::Log::Error("failed to load small world map!");
  Transform& map = m_kSmallWorldMap->GetTransform();
  map.SetLocalPosition({});
  map.SetAngles({0, -90, 0});

  Transform& plane = *map.Child("Plane");
  m_kSmallMapPlane = plane.Owner();
  m_kSmallMapRightTop = plane.Child("CubeRightTop");
  m_kSmallMapLeftBottom = plane.Child("CubeLeftBottom");

  m_kSmallMapCurLocationGfx = UI_Helper::AllocGFX("FX_arrow_glow_01", &plane, 0, false);
  if (m_kSmallMapCurLocationGfx) {
    m_kSmallMapCurLocationGfx->GetTransform().SetLocalAngles({});
    m_kSmallMapCurLocationGfx->GetTransform().SetLocalPosition({});
  }

  const Vector3 size = m_kSmallMapRightTop->LocalPosition() - m_kSmallMapLeftBottom->LocalPosition();
  plane.Get<engine::BoxCollider>()->SetSize({std::abs(size.x), 0.05f, std::abs(size.z)});
}

void LC_SceneBase::UnLoadSmallWorldMapVisibleData() {
  // The marker and the glow of wonders go first: they lie in the map, which is used again or destroyed.
  if (m_kSmallWorldMap)
    for (const auto& effect : m_kSmallWorldMap->GetAllBelow<RD_Gfx>(true)) UI_Helper::DeallocGFX(effect);
  if (m_kSmallWorldMap) UT_PrefabPoolManager::Instance()->Dealloc(PrefabType::PT_MODEL, m_kSmallWorldMap);
  if (m_kSmallWorldMapRoot) engine::Destroy(m_kSmallWorldMapRoot);
  m_kSmallWorldMap = m_kSmallMapPlane = m_kSmallWorldMapRoot = nullptr;
  m_kSmallMapRightTop = m_kSmallMapLeftBottom = nullptr;
  m_kSmallMapCurLocationGfx = nullptr;
}

void Describe(engine::Class<LC_SceneBase>& type) {
  using T = LC_SceneBase;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_eSceneType>()
      .Field<&T::m_kGlobalCubeMap>()
      .Field<&T::m_kSmallWorldMapRoot>()
      .Field<&T::m_kSmallWorldMap>()
      .Field<&T::m_kSmallMapPlane>()
      .Field<&T::m_kSmallMapCurLocationGfx>()
      .Field<&T::m_kSmallMapRightTop>()
      .Field<&T::m_kSmallMapLeftBottom>()
      .Field<&T::m_kSceneLoadFinishCallback>()
      .Field<&T::m_iFinishCallbackTileId>()
      .Field<&T::m_bSmallMapVisable>()
      .Method<&T::OnInit>()
      .Method<&T::OnUnInit>()
      .Method<&T::ShowScene>()
      .Method<&T::HideScene>()
      .Method<&T::ShowSmallMap>()
      .Method<&T::HideSmallMap>()
      .Method<&T::AddLoadFinishCallback>()
      .Method<&T::LoadSmallWorldMapVisibleData>()
      .Method<&T::UnLoadSmallWorldMapVisibleData>();
}
