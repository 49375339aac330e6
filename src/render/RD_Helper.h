#pragma once

#include <string>
#include <vector>

#include "engine/core/Convert.h"
#include "render/animation/RD_AnimationBase.h"
#include "render/units/RD_ModelBase.h"

struct UT_Shape_Rect;
namespace engine {
class Collider;
class Mesh;
class RenderTexture;
}  // namespace engine

// Small services around the drawing, for the compiled code and for scripts.
struct RD_Helper {
  // Bits that say how an effect follows its node.
  enum class AttachMode : uint32_t { AM_NONE = 0, AM_BIND = 1, AM_TRANSLATE = 2, AM_ROTATE = 4 };

  static constexpr float INVALID_PARTICLE_EMIT_RATE = -1;

  // ---- Positions. Those of the world are seen by the game camera in use, those of the UI by its 2D camera.
  static engine::Vector3 TransWorldPosToScreenPos(const engine::Vector3& kWorldPos);
  static engine::Vector3 TransWorldPosToViewportPos(const engine::Vector3& kWorldPos);
  static engine::Vector3 TransWorldPosToUIPos(const engine::Vector3& kWorldPos);
  static engine::Vector3 UIPositionToViewportPos(const engine::Vector3& kUIPos);
  static engine::Vector3 UIPositionToScreenPos(const engine::Vector3& kUIPos);
  static engine::Vector3 ScreenPositionToUIPosition(const engine::Vector3& kScreenPos);
  // From the map of chapters; zero while that isn't shown.
  static engine::Vector3 Trans3DPushMapPosToUIPos(const engine::Vector3& kChapterPos);
  // 0 where there is no ground.
  static float GetTerrainHeight(float fLocationX, float fLocationZ);
  // Has the follower's UI_Utility_FollowTransform follow the target, as the world camera sees it.
  static void SetFollowTransform(engine::SceneObject* kFollower, engine::SceneObject* kTarget);
  // The transform's own collider, else with bRecursive the first one below it.
  static engine::Ref<engine::Collider> FindGameObjectRootCollider(engine::Transform* kRoot, bool bRecursive);

  // ---- Meshes
  // On the ground, centred on x and reaching from z = 0 to twice the half height.
  static engine::Held<engine::Mesh> CreateMesh_Rect(const UT_Shape_Rect& kRect);
  // A strip as separate triangles; every second one faces the other way.
  static std::vector<int> ConvertIndiceListToTriangleList(const std::vector<int>& kStrip);

  // ---- Animations
  // Null for every type but AT_ANIMATOR_STATE.
  static std::shared_ptr<RD_AnimationBase> CreateAnimation(RD_AnimationBase::AnimationType eType);

  // ---- Characters before the camera for models. Nothing happens to an object without an RD_ModelBase.
  static void LoadCharacterDetail(engine::SceneObject* kModel, int32_t iID,
                                  RD_ModelBase::ResourcesQuality eQuality, int32_t iLayer,
                                  int32_t iShowBackGround, int32_t iOverUI, engine::Rest args);
  static void UnLoadCharacterDetail(engine::SceneObject* kModel);
  static void SetMoelDefaultAnimationLua(engine::SceneObject* kModel, AnimationName eAnimation);

  // ---- Pictures and colours
  static void SaveRenderTextureToFile(engine::RenderTexture* kTexture, const std::string& kFullPath);  // PNG
  // "#RRGGBB"
  static std::string ConvertColorHx16(const engine::Color& kColor);
};
void Describe(engine::Class<RD_Helper>& type);
