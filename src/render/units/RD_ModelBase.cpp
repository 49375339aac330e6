#include "render/units/RD_ModelBase.h"

#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/physics/Obstacle.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "render/animation/RD_Visible_Animator.h"
#include "util/LC_Helper.h"

namespace {

constexpr auto pool = UT_PrefabPoolManager::PrefabType::PT_ART_CHARACTER_SPLICE;
constexpr char commonBundle[] = "pt_common_character.bd";

std::string BundleOf(const std::string& resName) {
  return engine::Concat(engine::LowerCase(resName), AssetBundleManager::m_kBundleExtension);
}

}  // namespace

// ---------------------------------------------------------------- loading

void RD_ModelBase::Init(int32_t iID, ResourcesQuality eQuality, int32_t iLayer,
                        const engine::Value::List& args) {
  m_bInit = false;
  m_eResourcesQuality = eQuality;
  try {
    _readArguments(args);
  } catch (const engine::ValueError& error) {
    engine::Log::Warning(engine::Concat("An argument for the model ", iID, ": ", error.what()));
  }
  LoadDetailModel(iID, iLayer);
}

void RD_ModelBase::LoadDetailModel(int32_t iID, int32_t iLayer) {
  m_iID = iID;
  m_iLayer = iLayer;
}

void RD_ModelBase::_load(const std::string& kResName) {
  DestroyModel();
  m_ResName = kResName;
  const auto bundles = AssetBundleManager::Instance();
  if (!bundles->GetLoadedAssetBundle(commonBundle)) bundles->LoadAssetBundle(commonBundle, false);
  const std::string bundle = BundleOf(kResName);
  m_kLoadRoutine = RunTask(_loadRoutine(bundles->LoadHeroAssetBundle(bundle, false).value_or(bundle)));
}

engine::Task RD_ModelBase::_loadRoutine(std::string kBundleName) {
  // The template may refer into the common bundle, so that must not be the slower one.
  const auto bundles = AssetBundleManager::Instance();
  while (!bundles->GetLoadedAssetBundle(kBundleName) ||
         (!bundles->GetLoadedAssetBundle(commonBundle) && bundles->IsOpening())) {
    co_await engine::NextFrame();
  }
  m_iAsyncTaskID = UT_PrefabPoolManager::Instance()->CreateAsyncLoadingTask(
      pool, _templateName(), engine::Bind<&RD_ModelBase::_onLoaded>(this));
}

void RD_ModelBase::_onLoaded(engine::Object* kObject) {
  m_iAsyncTaskID = 0;
  m_kDetailModel = dynamic_cast<engine::SceneObject*>(kObject);
  if (!m_kDetailModel) return;
  OnEnabled();  // it plays nothing that the former model played
  LC_Helper::SetGameObjectLayer(m_kDetailModel, m_iLayer, true);
  engine::Transform& place = m_kDetailModel->GetTransform();
  place.SetParent(m_kModelDummyNode, false);
  place.SetLocalPosition({});
  place.SetLocalRotation({});
  place.SetLocalScale(engine::Vector3::One());

  m_kAnimator = m_kDetailModel->GetBelow<RD_Visible_Animator>(true);
  m_bInit = bool(m_kAnimator);
  if (m_kAnimator)
    m_kAnimator->Init();
  else
    engine::Log::Error("Can't find 'RD_Visible_Animator' script in " + m_kDetailModel->Name());
  _onModelReady();
}

void RD_ModelBase::DestroyModel() {
  m_bInit = false;
  EndTask(m_kLoadRoutine);
  if (const auto animator = std::exchange(m_kAnimator, nullptr)) animator->UnInit();

  // At the end of the game the managers may go first.
  if (const auto pools = UT_PrefabPoolManager::Instance()) {
    if (m_iAsyncTaskID != 0) pools->ReleaseAsyncLoadingTask(std::exchange(m_iAsyncTaskID, 0));
    pools->Dealloc(pool, std::exchange(m_kDetailModel, nullptr));
  }
  if (m_ResName.empty()) return;
  if (const auto bundles = AssetBundleManager::Instance())
    bundles->UnloadAssetBundle(BundleOf(m_ResName), false);
  m_ResName.clear();
}

void RD_ModelBase::OnEnabled() {
  m_eCurAnimationName = AnimationName::IDLE_1;
  m_fCurAnimationLength = m_fPlayAnimationTime = 0;
}

void RD_ModelBase::OnDisabled() {
  if (m_kDetailModel) DestroyModel();
}

// ---------------------------------------------------------------- playing

void RD_ModelBase::PlayAnimation(AnimationName eType, bool bLoop, bool bForce) {
  if (!m_bInit || !m_kAnimator) return;
  m_eCurAnimationName = eType;
  m_kAnimator->m_kAnimationPlayConfig->m_bPlayLoop = bLoop;
  m_kAnimator->PlayAnimation(eType, bForce);
  m_fCurAnimationLength = m_kAnimator->GetAnimationLength(eType);
  // Without force it goes on where it is.
  m_fPlayAnimationTime =
      UT_TimeManager::Instance()->GetProcessTime() - GetAnimationPhase() * m_fCurAnimationLength;
}

void RD_ModelBase::OnStep() {
  if (m_bInit && m_kAnimator) _updateLogic(UT_TimeManager::Instance()->GetProcessTime());
}

void RD_ModelBase::_updateLogic(double fCurrentTime) {
  if (m_eCurAnimationName != m_eDefAnimationName &&
      fCurrentTime > m_fPlayAnimationTime + m_fCurAnimationLength) {
    m_eCurAnimationName = m_eDefAnimationName;
    m_kAnimator->m_kAnimationPlayConfig->m_bPlayLoop = true;
  }
  m_kAnimator->PlayAnimation(m_eCurAnimationName, false);
}

AnimationName RD_ModelBase::GetResponseAnimationName(ResponseAnimationType eType) const {
  switch (eType) {
    case ResponseAnimationType::RAT_HEAD:
      return AnimationName::Hero_Head;
    case ResponseAnimationType::RAT_CHEST:
      return AnimationName::Hero_Chest;
    case ResponseAnimationType::RAT_LEFT_FOREARM:
      return AnimationName::Hero_LeftHand;
    case ResponseAnimationType::RAT_RIGHT_FOREARM:
      return AnimationName::Hero_RightHand;
    case ResponseAnimationType::RAT_TUMMY:
      return AnimationName::Hero_Stomach;
    default:
      return m_eDefAnimationName;
  }
}

float RD_ModelBase::GetAnimationPhase() const {
  const auto animation = m_kAnimator ? m_kAnimator->GetCurrentAnimation() : nullptr;
  return animation ? animation->GetPhase() : 0;
}

engine::Ref<engine::Obstacle> RD_ModelBase::GetDynamicObstacle() const {
  return m_kDetailModel ? m_kDetailModel->Get<engine::Obstacle>() : nullptr;
}

void Describe(engine::Class<RD_ModelBase>& type) {
  using T = RD_ModelBase;
  using enum T::ResourcesQuality;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Enum<RQ_LOW_QUALITY, RQ_HIGHT_QUALITY>()
      .Field<&T::m_kModelDummyNode>()
      .Field<&T::m_eDefAnimationName>();
}
