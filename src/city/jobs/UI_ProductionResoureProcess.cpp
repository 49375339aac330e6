#include "city/jobs/UI_ProductionResoureProcess.h"

#include "app/GameMain.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/JobProgress.h"
#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "net/NW_Request.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/city/AS_LocalAction.h"
#include "ui/anim/UT_AnimaManager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

static constexpr int32_t flyingIcons = 10;
// Of each currency.
static constexpr std::pair<int32_t, int32_t> m_kSoundDic[] = {{1, 247}, {2, 250}, {3, 248},
                                                              {4, 249}, {5, 309}, {100, 251}};

void UI_ProductionResoureProcess::InitData(uint32_t actionId, float total, float left, int32_t capacity,
                                           int32_t cashType) {
  m_uiActionID = actionId;
  m_iCashType = cashType;
  m_ullCurCount = static_cast<uint64_t>(JobProgress(total, left) * float(std::max(capacity, 0)));
  const std::string icon = UI_Helper::GetCashIconName(cashType);
  m_kCashIcon->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite(
      "UI3_2Atlas", icon.empty() ? UI_Helper::m_kInvalidTextureName : icon));
}

void UI_ProductionResoureProcess::FollowBuilding(LC_Building_Base* building) {
  if (!building) return;
  const engine::Ref<engine::SceneObject> anchor = building->m_kUITransform;
  m_kFollowTransform->followCamera = GameMain::Instance()->m_kMainCamera->GetCityCamera();
  m_kFollowTransform->m_kRelativeOffset = {};
  m_kFollowTransform->SetTargetTransform(anchor ? &anchor->GetTransform() : &building->GetTransform());
}

void UI_ProductionResoureProcess::UpdateAction(float total, float left, bool show) {
  m_fProgressValue = JobProgress(total, left);
  if (m_kCashIconBG) m_kCashIconBG->Owner()->SetActive(show);
}

void UI_ProductionResoureProcess::RefreshLocalPosition(float z) {
  const engine::Vector3 position = GetTransform().LocalPosition();
  GetTransform().SetLocalPosition({position.x, position.y, z});
}

void UI_ProductionResoureProcess::ClickHandler() {
  NW_Request::SendFrom(*this, "collectresource", {NW_Param::UInt("actionid", m_uiActionID)});
}

bool UI_ProductionResoureProcess::PlayAnimation() {
  const engine::LuaFunction counterPosition = UI_Helper::CallMainUIFunc("GetCashPos");
  if (!counterPosition) return false;
  counterPosition(m_iCashType);
  for (const auto& [currency, sound] : m_kSoundDic) {
    if (currency != m_iCashType) continue;
    AD_AudioManager::Instance()->StopSFX(sound, true);  // all mines of a kind are emptied at once
    AD_AudioManager::Instance()->PlaySFX(sound);
  }

  // By the time they arrive, this bubble may serve another job.
  const auto tellJob = [id = m_uiActionID] {
    LC_LocalAction_Base* job = Store<AS_LocalAction>()->FindAction(id);
    if (auto* production = dynamic_cast<LC_LocalAction_ProduceResoure*>(job)) production->OnPlayFinished();
  };
  UT_AnimaManager::Instance()->PlayGetAsset(m_iCashType, flyingIcons, GetTransform().Position(), tellJob);
  return true;
}

void Describe(engine::Class<UI_ProductionResoureProcess>& type) {
  using T = UI_ProductionResoureProcess;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kCashIconBG>()
      .Field<&T::m_kCashIcon>()
      .Field<&T::m_kFollowTransform>()
      .Method<&T::ClickHandler>();
}
