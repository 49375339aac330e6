#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"

// The developers' console: a command line (DebugCommands.cpp has the commands), the engine's log, and the
// timelines of screens that run.
class UISystem_DebugConsole : public engine::Behaviour {
 public:
  struct UI_SeqData {
    int32_t TimeLineCount = 0;
    int32_t ReferenceCount = 0;
    std::string name;
  };

  // Signs in as that user, unless empty.
  static inline std::string CHANGED_USERID_DEBUG;
  // Of the contents of both scroll views, at least.
  static constexpr float MIN_HEIGHT = 940;
  static constexpr float MIN_WIDTH = 700;

  // ---- Bound in the layout
  void SendGMCode();  // runs the command line
  void ClearConsole();
  void OnButtonCloseHandler();
  void OnShow() {}
  void ShowOrHide() {}

  // The part of the screen on which screens are drawn, as a fraction of it.
  static void SetUICameraViewport(float x, float y, float w, float h);
  // In pixels of a phone of 1152 by 2436.
  static void SetUICameraViewportForIphoneX(float x, float y, float w, float h);
  static void ShowIphoneXBorder(const std::string& text);  // "true" or "false"

  // ---- The timelines that run, by name
  static void AddTimeLine(const std::string& name, int32_t count);
  static void RemoveTimeLine(const std::string& name, int32_t count);
  static inline engine::OrderedMap<std::string, UI_SeqData> m_RunningSequence;
  static inline std::vector<UI_SeqData> m_OrderSequence;  // the same
  static inline int32_t curTimeLineCount = 0;

 private:
  friend void Describe(engine::Class<UISystem_DebugConsole>& type);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateStep() override;

  void _onLog(const engine::Log::Entry& kEntry);
  void _addLine(const std::string& kLine);
  void _showTimeLines();
  static void _rebuildOrder();

  static constexpr size_t m_iMaxLength = 16250;  // the log's text is emptied then

  engine::Ref<engine::SceneObject> m_kMainNode;
  engine::Ref<engine::InputField> m_kInput;
  engine::Ref<engine::ScrollView> m_kScrollRect, m_kScrollRectUISeq;
  engine::Ref<engine::RectTransform> m_kContent, m_kUISeqContent;
  engine::Ref<engine::Text> m_kUISeqContentOutputText, m_kOutputText;
  std::shared_ptr<void> m_kLogMessages;
};
