/*
 * Drives a model through its animator: named states, the effects and sounds attached to it, and
 * the tints of its materials. The state list is set first; Init then builds the name map from it,
 * connects each state to the model and forgets what earlier use left behind. Tints go to copies of
 * the shared materials, which are made at first need and swapped out again by the next Init.
 */
#include "render/animation/RD_Visible_Animator.h"

#include "app/time/UT_TimeManager.h"
#include "engine/animation/Animator.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Obstacle.h"
#include "render/RD_Helper.h"
#include "render/effects/RD_Gfx.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/data/LC_WorldManager.h"

using engine::Color;
using engine::Held;
using engine::Material;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;

void RD_Visible_Animator::SetAnimationList(const States& kStates) {
  // Each state is copied, so that models given the same list don't share running state. Null
  // entries are dropped, which lets the loops below use each pointer unchecked. The name map takes
  // up a new list only at the next Init.
  States copies;
  for (const auto& state : kStates)
    if (state) copies.push_back(std::make_shared<RD_Animation_AnimatorState>(*state));
  m_kAnimationList_ActorState = std::move(copies);
}

void RD_Visible_Animator::Init() {
  RD_VisibleBase::Init();
  m_kAnimatorComponent = Get<engine::Animator>();
  if (!m_kAnimatorComponent) return engine::Log::Error("Can't Init Animation");

  m_kAnimationMap.clear();
  for (const auto& state : m_kAnimationList_ActorState) {
    // emplace refuses a second state of the same name. The whole map is then emptied, so the first
    // of the two isn't kept either.
    if (m_kAnimationMap.emplace(state->m_eAnimationName, state).second) continue;
    m_kAnimationMap.clear();
    return engine::Log::Error(engine::Concat(Owner()->Name(), " has two animations with the name ",
                                             static_cast<int32_t>(state->m_eAnimationName)));
  }
  // Only after all names have proved unique, so a duplicate leaves no state half connected.
  for (const auto& state : m_kAnimationList_ActorState) state->Init(&GetTransform());
  m_kDummyNode.clear();
  m_kRunTimeParameterMap.clear();
  m_fBaseScale = 1;

  // Comes before _isTinted, which must see the authored materials and not copies tinted in earlier
  // use. Only a model authored with a tint gets copies here; the others go on sharing.
  _shareMaterials();
  if (_isTinted()) {
    DisableAdditiveColor();
    SetSaturate(1);
  }
  m_bInAdditiveColorAnim = false;
  m_kAdditiveColorAnim = {};
  m_fStartAdditiveColorTime = m_fAdditiveColorLifeTime = 0;
  m_iAdditiveColorLoopCount = 0;
}

void RD_Visible_Animator::UnInit() {
  // Goes through the list and not the map, which is empty after a duplicate name. Material copies
  // stay in place until the next Init.
  for (const auto& state : m_kAnimationList_ActorState) state->UnInit();
}

// ---------------------------------------------------------------- playing

float RD_Visible_Animator::GetAnimationLength(AnimationName eAnimationName) const {
  const Animation animation = GetAnimation(eAnimationName);
  return animation ? animation->m_fAnimationLength : 0;
}

void RD_Visible_Animator::PlayAnimation(AnimationName eAnimationName, bool bForce, bool bLoop) {
  // The base would end the current animation before it finds the new name unknown; the check
  // leaves it running and the loop flag unchanged.
  if (HaveAnimation(eAnimationName)) RD_VisibleBase::PlayAnimation(eAnimationName, bForce, bLoop);
}

void RD_Visible_Animator::PlayAnimation(AnimationName eAnimationName, bool bForce) {
  if (HaveAnimation(eAnimationName)) RD_VisibleBase::PlayAnimation(eAnimationName, bForce);
}

void RD_Visible_Animator::PlayAnimationECS() {
  if (m_kAnimatorComponent && !m_kAnimatorComponent->State().empty())
    m_kAnimatorComponent->Play(std::string(m_kAnimatorComponent->State()));
}

void RD_Visible_Animator::SetParameter_Float(const std::string& kParameter, float fValue) {
  // Kept even without an animator. GetParameter_Float reads only this map, so it gives 0 for a
  // parameter not set here since Init.
  m_kRunTimeParameterMap[kParameter] = fValue;
  if (m_kAnimatorComponent) m_kAnimatorComponent->SetNumber(kParameter, fValue);
}

float RD_Visible_Animator::GetParameter_Float(const std::string& kParameter) const {
  const auto found = m_kRunTimeParameterMap.find(kParameter);
  return found == m_kRunTimeParameterMap.end() ? 0 : found->second;
}

// ---------------------------------------------------------------- effects and sounds

Transform& RD_Visible_Animator::_findDummyNode(const std::string& kName) {
  // A reference into the cache, so each assignment below is stored, the fallback to the model
  // itself included: a node added later under a missing name isn't found before the next Init.
  Ref<Transform>& node = m_kDummyNode[kName];
  if (!node && kName == "root") node = GetTransform().Parent();
  if (!node && kName != "root") node = UT_Helper::FindChildRecursive(&GetTransform(), kName);
  if (!node) node = &GetTransform();
  return *node;
}

// With kGfx the caller's own effect is only placed, and the result is 0. Otherwise an effect is
// taken from the pool, placed, started and registered under the id that is returned, or 0 comes
// back if the pool gives none.
int32_t RD_Visible_Animator::AttachGfx(const RD_GfxManager::RD_GfxAttachedConfig& kConfig, RD_Gfx* kGfx) {
  using enum UT_PrefabPoolManager::PrefabType;
  Ref<RD_Gfx> gfx = kGfx;
  if (!gfx) {
    const auto pools = UT_PrefabPoolManager::Instance();
    const Ref<SceneObject> object = pools->Alloc<SceneObject>(PT_GFX, kConfig.m_kGfxResName);
    if (object) gfx = object->Get<RD_Gfx>();
    if (!gfx) {
      pools->Dealloc(PT_GFX, object);
      return 0;
    }
  }

  Transform& node = _findDummyNode(kConfig.m_kDummyNodeName);
  Transform& place = gfx->GetTransform();
  LC_Helper::SetGameObjectLayer(gfx->Owner(), node.Owner()->Layer(), true);
  if (kConfig.HaveAttachMode(RD_Helper::AttachMode::AM_BIND)) {
    place.SetParent(&node, false);
    place.SetLocalPosition(kConfig.m_kTranslate);
    place.SetLocalRotation(kConfig.m_kRotate);
  } else {
    // It stays where the node is now.
    const Ref<SceneObject> effects = LC_WorldManager::Instance()->m_kGFXNode;
    Transform& anchor =
        SceneObject::New("Parent_" + gfx->Owner()->Name(), effects ? &effects->GetTransform() : nullptr)
            .GetTransform();
    anchor.SetPosition(node.Position());
    anchor.SetRotation(node.Rotation());
    anchor.SetLocalScale(node.LocalScale());
    place.SetParent(&anchor, false);
    // The effect keeps hold of its anchor, which was made for it alone.
    gfx->m_kTempParent = anchor.Owner();
  }
  place.SetLocalScale(engine::Vector3::One() * kConfig.m_fScale);
  if (kGfx) return 0;

  const double now = UT_TimeManager::Instance()->GetProcessTime();
  // A life of 0.001 or less means no end. At time 10 a life of 2 gives the end time 12.
  const bool ends = kConfig.m_fGfxLifeTime > 0.001f;
  gfx->Init();
  gfx->Active(now, 1);
  return RD_GfxManager::Instance()->RegisterActiveGfx(gfx, ends, ends ? now + kConfig.m_fGfxLifeTime : 0,
                                                      kConfig.m_fPlaySpeed, true, PT_GFX);
}

void RD_Visible_Animator::AttachSound(AD_AudioManager::AudioChannelType eChannelType,
                                      const std::string& kResName, float fVolume, int32_t iLoop,
                                      int32_t iMaxPlayingCount) {
  // fVolume goes on as it is: m_fSoundVolumnScale isn't applied here.
  constexpr float fadeTime = 0, minDistance = 1, maxDistance = 25;
  AD_AudioManager::Instance()->Play3D(eChannelType, kResName, fVolume, iLoop, iMaxPlayingCount, fadeTime,
                                      nullptr, GetTransform().Position(), minDistance, maxDistance);
}

// ---------------------------------------------------------------- tints

template <class F>
void RD_Visible_Animator::_replaceMaterials(const F& replacementOf) {
  for (const auto& renderer : Owner()->GetAllBelow<engine::MeshRenderer>(true)) {
    // The list is edited as a copy and has to be set back as a whole. Empty slots stay, so the
    // order of the materials holds.
    std::vector<Held<Material>> materials = renderer->SharedMaterials();
    for (Held<Material>& material : materials)
      if (material) material = replacementOf(material);
    renderer->SetSharedMaterials(std::move(materials));
  }
}

// What shared a material shares its copy.
const std::vector<RD_Visible_Animator::OwnMaterial>& RD_Visible_Animator::_ownMaterials() {
  // An empty list means that no copies are in place. Two renderers with the same material get one
  // copy, made for the first and found again for the second. Materials without "_AdditiveColor"
  // stay shared, so no tint reaches them.
  if (m_kOwnMaterials.empty())
    _replaceMaterials([this](const Held<Material>& material) {
      if (!material->Has("_AdditiveColor")) return material;
      const auto known = std::ranges::find(m_kOwnMaterials, material, &OwnMaterial::original);
      if (known != m_kOwnMaterials.end()) return known->copy;
      return m_kOwnMaterials.emplace_back(material, engine::MakeAsset<Material>(*material)).copy;
    });
  return m_kOwnMaterials;
}

void RD_Visible_Animator::_shareMaterials() {
  if (m_kOwnMaterials.empty()) return;
  // A material that isn't among the copies, such as one set since then, stays. The list is cleared
  // only afterwards, as the lookup needs it.
  _replaceMaterials([this](const Held<Material>& material) {
    const auto own = std::ranges::find(m_kOwnMaterials, material, &OwnMaterial::copy);
    return own == m_kOwnMaterials.end() ? material : own->original;
  });
  m_kOwnMaterials.clear();
}

// As authored: own materials have no say in it.
bool RD_Visible_Animator::_isTinted() const {
  return std::ranges::any_of(Owner()->GetAllBelow<engine::MeshRenderer>(true), [](const auto& renderer) {
    return std::ranges::any_of(renderer->SharedMaterials(), [](const Held<Material>& material) {
      if (!material || !material->Has("_AdditiveColor")) return false;
      const Color added = material->GetColor("_AdditiveColor");
      // Alpha doesn't count. Saturation is neutral at 1 and matters only beside "_AdditiveColor",
      // as other materials get no copy.
      return added.r != 0 || added.g != 0 || added.b != 0 ||
             (material->Has("_Saturate") && material->GetNumber("_Saturate") != 1);
    });
  });
}

void RD_Visible_Animator::_setColor(const std::string& kProperty, const Color& kColor) {
  for (const auto& [original, copy] : _ownMaterials()) copy->SetColor(kProperty, kColor);
}

void RD_Visible_Animator::DisableAdditiveColor() {
  // Without this the next update would write the animation's colour again.
  m_bInAdditiveColorAnim = false;
  SetAdditiveColor(Color::Black());
}

void RD_Visible_Animator::ResetSelfIlluminateColor() {
  SetSelfIlluminateColor(Color::Black());
  for (const auto& [original, copy] : _ownMaterials()) copy->SetNumber("_SelfIlluminateIntensity", 0);
}

void RD_Visible_Animator::SetSaturate(float fSaturate) {
  for (const auto& [original, copy] : _ownMaterials())
    if (copy->Has("_Saturate")) copy->SetNumber("_Saturate", fSaturate);
}

void RD_Visible_Animator::_updateAdditiveColor(double fCurrentTime) {
  if (!m_bInAdditiveColorAnim) return SetAdditiveColor(Color::Black());
  const auto passed = static_cast<float>(fCurrentTime - m_fStartAdditiveColorTime);
  // For a start at 10 and a life of 2, time 10.5 reads the colours at 0.25. A life of 0 fails the
  // test, which avoids dividing by it.
  if (m_fAdditiveColorLifeTime > 0 && passed >= 0 && passed <= m_fAdditiveColorLifeTime) {
    SetAdditiveColor(m_kAdditiveColorAnim.At(passed / m_fAdditiveColorLifeTime));
  } else if (m_iAdditiveColorLoopCount >= 1) {
    // The count is of extra passes: 2 gives three in all. This call sets no colour, so the last
    // one stays until the next update.
    --m_iAdditiveColorLoopCount;
    m_fStartAdditiveColorTime = fCurrentTime;
  } else {
    m_bInAdditiveColorAnim = false;
    m_iAdditiveColorLoopCount = 0;
  }
}

void RD_Visible_Animator::EnableObstacle(bool bEnable) {
  if (!m_kObstacleNode) return;
  // The node and the obstacles below it have separate switches, so both are set.
  m_kObstacleNode->SetActive(bEnable);
  for (const auto& obstacle : m_kObstacleNode->GetAllBelow<engine::Obstacle>(true))
    obstacle->SetEnabled(bEnable);
}

void Describe(engine::Class<RD_Visible_Animator>& type) {
  using T = RD_Visible_Animator;
  // The list is written through SetAnimationList, so states set by way of this description are
  // copied too.
  type.Base<RD_VisibleBase>()
      .Scriptable()
      .Field<&T::GetAnimationList, &T::SetAnimationList>("m_kAnimationList_ActorState")
      .Field<&T::m_kObstacleNode>()
      .Field<&T::m_fBaseScale>()
      .Field<&T::m_fSoundVolumnScale>()
      .Method<&T::PlayAnimationECS>()
      .Method<&T::t1>()
      .Method<&T::t2>()
      .Method<&T::SetParameter_Float>()
      .Method<&T::GetParameter_Float>()
      .Method<&T::AttachSound>()
      .Method<&T::SetAdditiveColor>()
      .Method<&T::DisableAdditiveColor>()
      .Method<&T::SetSelfIlluminateColor>()
      .Method<&T::ResetSelfIlluminateColor>()
      .Method<&T::SetSaturate>()
      .Method<&T::EnableObstacle>();
}
