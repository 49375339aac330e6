#pragma once

#include <memory>
#include <queue>
#include <string>
#include <vector>

#include "engine/lua/LuaTable.h"
#include "engine/scene/Scene.h"
#include "ui/core/UI_System_CommonTips.h"

namespace Protocol {
struct ST_GlobalMessageList_PB;
}

// Short messages that float by, and questions that the player answers.
class UI_TipManager : public engine::Behaviour {
 public:
  using TipsCallBack = UI_System_CommonTips::TipsCallBack;
  using CloseBtnCallBack = UI_System_CommonTips::CloseBtnCallBack;
  struct TipsData {
    std::string m_kTipsContent;
    std::string m_kGfxName;  // of an effect, or empty
  };

  static engine::Ref<UI_TipManager> Instance() { return engine::Single<UI_TipManager>(); }

  void Init();

  // ---- Floating tips. At most three are seen; more are dropped, and all while a campaign's battle loads.
  static bool TakesTips();
  void RegisterTipTask(const std::string& kTips, const std::string& kGfxName = {});
  void RegisterTipTask(int32_t iTipsLanguageID);

  // ---- Questions, one at a time: a further one is dropped. Without a callback there is no such button. The
  // callbacks get the data. A modal one isn't closed by a tap beside it.
  void ShowCommonTips(const std::string& kTipsContent, TipsCallBack kConfirm, TipsCallBack kCancle,
                      engine::Value::List data = {});
  void ShowCommonTips(int32_t iTipsID, TipsCallBack kConfirm, TipsCallBack kCancle,
                      engine::Value::List data = {});
  void ShowModalTips(const std::string& kTipsContent, TipsCallBack kConfirm, TipsCallBack kCancle,
                     engine::Value::List data = {});
  void ShowModalTips(int32_t iTipsID, TipsCallBack kConfirm, TipsCallBack kCancle,
                     engine::Value::List data = {});
  void ShowModalTpsWithCloseBtnCallback(const std::string& kTipsContent, TipsCallBack kConfirm,
                                        TipsCallBack kCancle, CloseBtnCallBack kClose,
                                        engine::Value::List data = {});

  // ---- For scripts
  void ShowBroadcastTips(const std::shared_ptr<Protocol::ST_GlobalMessageList_PB>& kBroadcastPB);
  // What the player was given, for the screen that shows it; that screen fetches further ones.
  void AddAnimatorData(const engine::LuaTable& data);
  engine::LuaTable GetAnimatorData();  // none when all were fetched

 private:
  friend void Describe(engine::Class<UI_TipManager>& type);

  void _handOver(engine::SceneObject* kRoot);
  void _openDialog(bool bModal, const std::string& kTipsContent, TipsCallBack kConfirm, TipsCallBack kCancle,
                   CloseBtnCallBack kClose, engine::Value::List data);

  std::vector<TipsData> m_kSystemTipsQueue;
  std::queue<engine::LuaTable> m_kAnimatorDataQueue;
};
