#include "ui/core/UI_TipManager.h"

#include "app/lua/LC_LuaManager.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "net/NW_Helper.h"
#include "protocol/Chat.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_System_Tips_Animation.h"

using engine::LuaTable;
using engine::Overload;
using engine::Ref;
using engine::SceneObject;
using engine::Value;

static constexpr const char* floatingTips = "UI_SYSTEM_TIPS_ANIMATION";
static constexpr const char* dialog = "UI_SYSTEM_COMMON_TIPS_CSHARPE";
static constexpr const char* itemGain = "UI_SYSTEM_ANIMATOR_ITEM";

void UI_TipManager::Init() {
  m_kSystemTipsQueue.clear();
  m_kAnimatorDataQueue = {};
}

// ---------------------------------------------------------------- floating tips

bool UI_TipManager::TakesTips() {
  return !LC_ECSBattleManager::Instance()->GetIsLoadingPushmapBattleScene();
}

void UI_TipManager::RegisterTipTask(const std::string& kTips, const std::string& kGfxName) {
  if (kTips.empty() || !TakesTips()) return;
  m_kSystemTipsQueue.push_back({kTips, kGfxName});
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  const Ref<SceneObject> root = screens->GetUISystem(floatingTips);
  if (!root) return screens->LoadUISystem(floatingTips, engine::Bind<&UI_TipManager::_handOver>(this));
  if (!root->ActiveSelf()) screens->ShowSystemUI(floatingTips);  // a battle hides all screens
  _handOver(root);
}

void UI_TipManager::RegisterTipTask(int32_t iTipsLanguageID) {
  RegisterTipTask(LC_DBHelper::GetString(iTipsLanguageID));
}

void UI_TipManager::_handOver(SceneObject* kRoot) {
  const Ref<UI_System_Tips_Animation> screen = kRoot ? kRoot->Get<UI_System_Tips_Animation>() : nullptr;
  if (!screen) return;
  if (!screen->Full()) screen->AddTipsList(m_kSystemTipsQueue);
  m_kSystemTipsQueue.clear();
}

// ---------------------------------------------------------------- questions

static bool IsDialogOpen() {
  const Ref<SceneObject> root = UI_Manager::Instance()->GetUISystem(dialog);
  return root && root->ActiveSelf();
}

void UI_TipManager::_openDialog(bool bModal, const std::string& kTipsContent, TipsCallBack kConfirm,
                                TipsCallBack kCancle, CloseBtnCallBack kClose, Value::List data) {
  const UI_Manager::LoadCallback fill = [=](SceneObject* root) {
    const Ref<UI_System_CommonTips> screen = root->Get<UI_System_CommonTips>();
    if (bModal)
      screen->SetModalTipsContent(kTipsContent, kConfirm, kCancle, data);
    else
      screen->SetTipsContent(kTipsContent, kConfirm, kCancle, data);
    screen->SetcCloseCallback(kClose);
  };
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  // A hidden one would be shown again with the former question.
  if (const Ref<SceneObject> hidden = screens->GetUISystem(dialog)) fill(hidden);
  screens->LoadUISystem(dialog, fill);
}

void UI_TipManager::ShowCommonTips(const std::string& kTipsContent, TipsCallBack kConfirm,
                                   TipsCallBack kCancle, Value::List data) {
  if (!IsDialogOpen())
    _openDialog(false, kTipsContent, std::move(kConfirm), std::move(kCancle), {}, std::move(data));
}
void UI_TipManager::ShowCommonTips(int32_t iTipsID, TipsCallBack kConfirm, TipsCallBack kCancle,
                                   Value::List data) {
  ShowCommonTips(LC_DBHelper::GetString(iTipsID), std::move(kConfirm), std::move(kCancle), std::move(data));
}

void UI_TipManager::ShowModalTips(const std::string& kTipsContent, TipsCallBack kConfirm,
                                  TipsCallBack kCancle, Value::List data) {
  ShowModalTpsWithCloseBtnCallback(kTipsContent, std::move(kConfirm), std::move(kCancle), {},
                                   std::move(data));
}
void UI_TipManager::ShowModalTips(int32_t iTipsID, TipsCallBack kConfirm, TipsCallBack kCancle,
                                  Value::List data) {
  ShowModalTips(LC_DBHelper::GetString(iTipsID), std::move(kConfirm), std::move(kCancle), std::move(data));
}

void UI_TipManager::ShowModalTpsWithCloseBtnCallback(const std::string& kTipsContent, TipsCallBack kConfirm,
                                                     TipsCallBack kCancle, CloseBtnCallBack kClose,
                                                     Value::List data) {
  if (IsDialogOpen()) return engine::Log::Error("UI_SYSTEM_COMMON_TIPS_CSHARPE is alive.");
  _openDialog(true, kTipsContent, std::move(kConfirm), std::move(kCancle), std::move(kClose),
              std::move(data));
}

// ---------------------------------------------------------------- for scripts

void UI_TipManager::ShowBroadcastTips(
    const std::shared_ptr<Protocol::ST_GlobalMessageList_PB>& kBroadcastPB) {
  const engine::LuaFunction show =
      LC_LuaManager::Instance()->GetFunction("lua_ui_tipsmanager.ShowTipsBroadcast");
  if (!show || !kBroadcastPB) return;
  if (const auto bytes = NW_Helper::SerializeProtocol(*kBroadcastPB)) show(*bytes);
}

void UI_TipManager::AddAnimatorData(const LuaTable& data) {
  if (!data) return;
  m_kAnimatorDataQueue.push(data);
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  if (!screens->GetUISystem(itemGain)) screens->LoadUISystemLua(itemGain, GetAnimatorData());
}

LuaTable UI_TipManager::GetAnimatorData() {
  if (m_kAnimatorDataQueue.empty()) return {};
  LuaTable data = m_kAnimatorDataQueue.front();
  m_kAnimatorDataQueue.pop();
  return data;
}

void Describe(engine::Class<UI_TipManager>& type) {
  using T = UI_TipManager;
  using Confirm = T::TipsCallBack;
  using Text = const std::string&;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<Overload<Text, Text>(&T::RegisterTipTask)>()
      .Method<Overload<int32_t>(&T::RegisterTipTask)>()
      .Method<Overload<Text, Confirm, Confirm, Value::List>(&T::ShowCommonTips)>()
      .Method<Overload<int32_t, Confirm, Confirm, Value::List>(&T::ShowCommonTips)>()
      .Method<Overload<Text, Confirm, Confirm, Value::List>(&T::ShowModalTips)>()
      .Method<Overload<int32_t, Confirm, Confirm, Value::List>(&T::ShowModalTips)>()
      .Method<&T::ShowModalTpsWithCloseBtnCallback>()
      .Method<&T::ShowBroadcastTips>()
      .AllowNil()
      .Method<&T::AddAnimatorData>()
      .Method<&T::GetAnimatorData>();
}
