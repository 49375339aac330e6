// What the manager does in each frame: the back key, pressed buttons, and the marks of the network and the
// radar.
#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderUtils.h"
#include "app/time/UT_TimeManager.h"
#include "engine/input/Input.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Toggle.h"
#include "net/NW_NetworkManager.h"
#include "stores/world/AS_Radar.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/anim/UI_Sequence_Image.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"
#include "ui/widgets/Buttons.h"
#include "ui/widgets/UI_PressEffect.h"

using engine::Input;
using engine::Ref;
using engine::SceneObject;

void UI_Manager::OnStep() {
  const Ref<GameMain> root = GameMain::Instance();
  if (!root || !root->InitFinish()) return;
  if (Input::Current().IsReleased(engine::Key::Back) && !_onBackKey(*root)) return;
  TryScaleButton();

  const double now = engine::Clock::Now();
  if (now - m_fLastTickTime <= 0.05f) return;
  if (m_kNetIcon) {
    m_fLastTickTime = now;
    UI_Helper::SetActive(m_kNetIcon, NW_NetworkManager::Instance()->IsNetBusy());
  }
  if (m_kRadarWarn) _checkRadar(*root);
}

// ---------------------------------------------------------------- the back key

bool UI_Manager::_onBackKey(const GameMain& root) {
  if (!root.m_kStateMachine_GameAPP ||
      root.m_kStateMachine_GameAPP->CurrentStateType() != SM_Define::StateType_GameApp_Playing)
    return false;
  const Ref<Pv_SceneLoader> loader = Pv_SceneLoaderUtils::GetLoader();
  if (loader && !loader->pro_FinishedLoad()) return false;

  if (m_kUIStack.size() <= 1) {
    _askToQuit();
    return true;
  }
  const SceneType scene = LC_SceneManager::Instance()->GetCurrentShowSceneType();
  if (scene == SceneType::ST_FIGHT_REPLAY || scene == SceneType::ST_ECS_DESERT_BATTLE ||
      scene == SceneType::ST_ECS_PLAIN_BATTLE) {
    const Entry battle = _findEntry("UI_SYSTEM_BattleECS");
    if (battle && battle->m_kUIRoot) ScreenScript::Call(*battle->m_kUIRoot, "OnExitBattle");
  } else if (!LC_BeginnerTutorialManager::Instance()->InTutorial()) {
    UnLoadTopUI();
  }
  return true;
}

void UI_Manager::_askToQuit() {
  constexpr int32_t quitText = 11000409;
  UI_TipManager::Instance()->ShowCommonTips(
      quitText, {this, [](engine::Value::List) { GameMain::Instance()->QuitGame(); }},
      {this, [this](engine::Value::List) { UnLoadUISystem("UI_SYSTEM_COMMON_TIPS_CSHARPE"); }});
}

// ---------------------------------------------------------------- pressed buttons

void UI_Manager::TryScaleButton() {
  const std::vector<engine::Touch>& touches = Input::Current().Touches();
  if (touches.empty()) return;
  if (touches.front().phase == engine::Touch::Phase::Began && engine::Ui::HasTakenPress(touches.front().id))
    _scaleUp(touches.front().position);
  if (touches.front().IsOver()) _scaleBack();
}

void UI_Manager::_scaleUp(engine::Vector2 point) {
  const auto hits = engine::Ui::Pick(point);
  if (hits.empty()) return;
  SceneObject* button = hits.front()->Owner();
  if (button->Name().starts_with("NoUIEffect_")) return;
  if (button->Get<engine::Text>() && button->GetTransform().Parent())
    button = button->GetTransform().Parent()->Owner();

  const Ref<ButtonFilter> filter = button->Get<ButtonFilter>();
  if (filter && !filter->m_bPlayScaleAnimation) return;
  const Ref<engine::Button> pressed = button->Get<engine::Button>();
  if (!(pressed && pressed->Enabled()) && !button->Get<engine::Toggle>()) return;

  _scaleBack();
  Ref<UI_PressEffect> effect = button->Get<UI_PressEffect>();
  if (!effect) effect = &button->Add<UI_PressEffect>();
  effect->Press(filter ? filter->m_bScaleOffset : 1.2f);
  m_kLastClickButton = button;
}

void UI_Manager::_scaleBack() {
  if (const Ref<SceneObject> button = std::exchange(m_kLastClickButton, nullptr))
    button->Get<UI_PressEffect>()->Release();
}

// ---------------------------------------------------------------- the radar's warning

void UI_Manager::_checkRadar(const GameMain& root) {
  const auto* tutorial = LC_BeginnerTutorialManager::Instance();
  const Ref<AS_Radar> radar = Store<AS_Radar>();
  const bool isAttacked = radar && radar->warningType >= 1 && radar->HaveRadarAttackList();
  const bool isShown = m_kRadarWarn->Owner()->ActiveSelf();
  if (!isAttacked && !tutorial->InRadarWaringTutorial()) {
    if (!isShown) return;
    SetRadarWarningEnable(false, {});
    m_iCurWarningType = 0;
    return;
  }

  if (root.m_ShowSceneTime == 0 || root.m_ShowSceneTime >= UT_TimeManager::Instance()->GetServerTime() ||
      tutorial->IsInBeginnerTutorial())
    return;
  if (radar && m_iCurWarningType != radar->warningType) {
    m_iCurWarningType = radar->warningType;
    ResetWarningEffect();
  }
  if (!isShown) SetRadarWarningEnable(true, engine::Bind<&UI_Manager::_openRadar>(this));
}

void UI_Manager::_openRadar() {
  LoadUISystem("UI_SYSTEM_RADAR");
}

bool UI_Manager::SetRadarWarningEnable(bool bEnable, engine::Event<>::Listener kRadarClickCallback) {
  if (!m_kRadarWarn || !m_kRadarBtn) {
    GS_GameLog::Log("m_kRadarWarn or m_kRadarBtn == null !! ");
    return false;
  }
  SceneObject* warning = m_kRadarWarn->Owner();
  UI_Helper::SetActive(warning, bEnable);
  if (bEnable) {
    if (m_kRadarMask && !m_kRadarMask->GetSprite())
      m_kRadarMask->SetSprite(
          UI_SpriteManager::Instance()->LoadAtlasSprite("UI3_1Atlas", "bg_radar_warning"));
    if (kRadarClickCallback) m_kRadarBtn->Clicked.Add(std::move(kRadarClickCallback));
    UI_Helper::PlayChildSequence(warning, 0);
  } else {
    m_kRadarBtn->Clicked.RemoveAll();
    if (const auto frames = m_kRadarBtn->Get<UI_Sequence_Image>()) frames->StopSequence();
    UI_Helper::StopChildSequence(warning);
  }
  return true;
}

void UI_Manager::_playRadar(bool isAttack) {
  const auto frames = m_kRadarBtn ? m_kRadarBtn->Get<UI_Sequence_Image>() : nullptr;
  if (!frames) return;
  if (isAttack)
    frames->SetData(0.2f, 0.1f, "UI3_1Atlas", "radar_", 2);
  else
    frames->SetData(0.2f, 0.1f, "UI3_2Atlas", "reinForceRadar_", 2);
}

void UI_Manager::ResetWarningEffect() {
  const bool isAttack = m_iCurWarningType == 1;
  if (m_kRadarMask) m_kRadarMask->SetEnabled(isAttack);
  _playRadar(isAttack);
}

void UI_Manager::SetBeginnerWarningEffect() {
  if (m_kRadarMask) m_kRadarMask->SetEnabled(true);
  _playRadar(true);
}
