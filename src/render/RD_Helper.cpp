/*
 * Offers scripts and the client static helpers for positions, terrain, meshes and a few
 * conversions. Positions pass between spaces by way of the screen: a 3D camera projects a world
 * point to it, and the 2D camera of the UI takes it from there. The helpers keep no state, but
 * those that use a camera need GameMain, the scene manager or the UI to be set up already.
 */
#include "render/RD_Helper.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Painter.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "render/animation/RD_Animation_AnimatorState.h"
#include "render/camera/CA_GameCamera.h"
#include "tutorial/chapter/Lc_Scene_Chapter.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "util/LC_Helper.h"
#include "util/UT_Shape.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

const engine::Camera& GameCamera() {
  return *GameMain::Instance()->m_kMainCamera->GetCurCamera();
}

// The depth from the first camera is replaced by 0, so how far away the point lies doesn't affect
// where the UI camera places it.
Vector3 ToUIPosition(const engine::Camera& camera, const Vector3& position) {
  const Vector3 onScreen = camera.WorldToScreen(position);
  return RD_Helper::ScreenPositionToUIPosition({onScreen.x, onScreen.y, 0});
}

}  // namespace

Vector3 RD_Helper::TransWorldPosToScreenPos(const Vector3& kWorldPos) {
  return GameCamera().WorldToScreen(kWorldPos);
}

Vector3 RD_Helper::TransWorldPosToViewportPos(const Vector3& kWorldPos) {
  return GameCamera().WorldToViewport(kWorldPos);
}

Vector3 RD_Helper::TransWorldPosToUIPos(const Vector3& kWorldPos) {
  return ToUIPosition(GameCamera(), kWorldPos);
}

Vector3 RD_Helper::UIPositionToViewportPos(const Vector3& kUIPos) {
  return UI_Helper::Camera2D()->WorldToViewport(kUIPos);
}

Vector3 RD_Helper::UIPositionToScreenPos(const Vector3& kUIPos) {
  return UI_Helper::Camera2D()->WorldToScreen(kUIPos);
}

Vector3 RD_Helper::ScreenPositionToUIPosition(const Vector3& kScreenPos) {
  return UI_Helper::Camera2D()->ScreenToWorld(kScreenPos);
}

Vector3 RD_Helper::Trans3DPushMapPosToUIPos(const Vector3& kChapterPos) {
  const LC_SceneManager& scenes = *LC_SceneManager::Instance();
  // The chapter has a camera of its own, usable only while its scene is shown; otherwise the zero
  // vector comes back, which a caller can't tell from a real position.
  if (scenes.GetCurrentShowSceneType() != SceneType::ST_3D_CHAPTER) return {};
  const auto chapters = scenes.GetScene<Lc_Scene_Chapter>(SceneType::ST_3D_CHAPTER);
  return chapters ? ToUIPosition(*chapters->m_kCamera, kChapterPos) : Vector3();
}

float RD_Helper::GetTerrainHeight(float fLocationX, float fLocationZ) {
  // The ray starts at height 500 and is 500 long, so it finds terrain between there and height 0.
  // Without a hit the answer is 0 as well.
  const engine::Ray down{{fLocationX, 500, fLocationZ}, {0, -1, 0}};
  const auto hit = engine::Physics::Cast(down, 500, 1u << int(LC_Helper::Layer::LY_TERRAIN));
  return hit ? hit->point.y : 0;
}

void RD_Helper::SetFollowTransform(SceneObject* kFollower, SceneObject* kTarget) {
  // Without a target the follower is left as it was, including a target set before. With one, the
  // follower must carry a UI_Utility_FollowTransform.
  if (!kTarget) return;
  UI_Utility_FollowTransform& follower = *kFollower->Get<UI_Utility_FollowTransform>();
  follower.followCamera = GameMain::Instance()->m_kMainCamera->GetWorldCamera();
  follower.SetTargetTransform(&kTarget->GetTransform());
}

Ref<engine::Collider> RD_Helper::FindGameObjectRootCollider(engine::Transform* kRoot, bool bRecursive) {
  return bRecursive ? kRoot->Owner()->GetBelow<engine::Collider>(true) : kRoot->Get<engine::Collider>();
}

// The rectangle lies flat, facing up, and begins at the origin instead of being centred on it:
// half width 2 and half height 5 span x from -2 to 2 and z from 0 to 10.
engine::Held<engine::Mesh> RD_Helper::CreateMesh_Rect(const UT_Shape_Rect& kRect) {
  const float w = kRect.fHalfWidth, length = 2 * kRect.fHalfHeight;
  auto mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetPositions({{-w, 0, 0}, {-w, 0, length}, {w, 0, length}, {w, 0, 0}});
  mesh->SetNormals(std::vector(4, Vector3::Up()));
  mesh->SetColors(std::vector(4, engine::Color::Clear()));
  mesh->SetTexturePoints(std::vector<engine::Vector2>(4));
  // Both triangles share the diagonal from corner 0 to corner 2.
  mesh->SetTriangles({0, 1, 2, 0, 2, 3});
  return mesh;
}

std::vector<int> RD_Helper::ConvertIndiceListToTriangleList(const std::vector<int>& kStrip) {
  std::vector<int> triangles;
  // Each index with two after it starts a triangle: 0, 1, 2, 3 becomes 0, 1, 2, 1, 2, 3. Adding 2
  // to i, not subtracting it from the unsigned size, keeps lists shorter than two from wrapping.
  for (size_t i = 0; i + 2 < kStrip.size(); ++i)
    triangles.insert(triangles.end(), {kStrip[i], kStrip[i + 1], kStrip[i + 2]});
  return triangles;
}

std::shared_ptr<RD_AnimationBase> RD_Helper::CreateAnimation(RD_AnimationBase::AnimationType eType) {
  // Other kinds give null, so callers have to check.
  if (eType != RD_AnimationBase::AnimationType::AT_ANIMATOR_STATE) return nullptr;
  return std::make_shared<RD_Animation_AnimatorState>();
}

void RD_Helper::SaveRenderTextureToFile(engine::RenderTexture* kTexture, const std::string& kFullPath) {
  // Scripts can call this with a path of their own, so the path is checked before anything is
  // written.
  if (!engine::Files::LiesIn(engine::Folders::Current().Persistent(), kFullPath))
    throw std::invalid_argument("not among the client's files: " + kFullPath);
  engine::Files::Write(kFullPath, kTexture->Pixels().EncodePng());
}

std::string RD_Helper::ConvertColorHx16(const engine::Color& kColor) {
  constexpr char digits[] = "0123456789ABCDEF";
  std::string text = "#";
  uint32_t bytes = engine::PaintColor(kColor);
  // Takes the lowest byte first and leaves out the fourth: bytes FF, 80, 00 from the lowest up
  // give "#FF8000".
  for (int part = 0; part < 3; ++part, bytes >>= 8) text += {digits[bytes >> 4 & 15], digits[bytes & 15]};
  return text;
}

void Describe(engine::Class<RD_Helper>& type) {
  using T = RD_Helper;
  type.Scriptable()
      .Constant("INVALID_PARTICLE_EMIT_RATE", T::INVALID_PARTICLE_EMIT_RATE)
      .Static<&T::TransWorldPosToScreenPos>()
      .Static<&T::TransWorldPosToViewportPos>()
      .Static<&T::TransWorldPosToUIPos>()
      .Static<&T::UIPositionToViewportPos>()
      .Static<&T::UIPositionToScreenPos>()
      .Static<&T::ScreenPositionToUIPosition>()
      .Static<&T::Trans3DPushMapPosToUIPos>()
      .Static<&T::GetTerrainHeight>()
      .Static<&T::SetFollowTransform>()
      .AllowNil(2)
      .Static<&T::FindGameObjectRootCollider>()
      .Static<&T::CreateMesh_Rect>()
      .Static<&T::ConvertIndiceListToTriangleList>()
      .Static<&T::CreateAnimation>()
      .Static<&T::LoadCharacterDetail>()
      .Static<&T::UnLoadCharacterDetail>()
      .Static<&T::SetMoelDefaultAnimationLua>()
      .Static<&T::SaveRenderTextureToFile>()
      .Static<&T::ConvertColorHx16>();
}
