#pragma once

#include "chat/window/UI_Page_Chat_Expression.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "protocol/Chat.h"

// Where the player writes a new topic.
class UI_Page_Chat_World_Editor : public UI_PageBase {
 public:
  void Init() override;
  void Show(const engine::Value::List& args) override;  // with the sub-channel that it goes to
  void Hide() override;
  void UnInit() override;

  void SetDefaultText(const std::string& kText) { m_kInput->SetContent(kText); }

  // ---- Bound in the layout
  void OnButtonCancel() { Hide(); }
  void OnButtonPublish();
  void OnButtonExpression();
  void OnInputValueChange(std::string kText);

 private:
  friend void Describe(engine::Class<UI_Page_Chat_World_Editor>& type);

  void _onExpression(const std::string& kTag);
  void _lowerInput();

  engine::Ref<engine::InputField> m_kInput;
  chat_ui::SentText m_kSentText;
  engine::Ref<engine::Text> m_kTextLimit;  // how much more may be typed
  engine::Ref<UI_Page_Chat_Expression> m_kExpressionPanel;
  engine::Ref<engine::SceneObject> m_kExitExpreButton;
  engine::Ref<engine::RectTransform> m_kBottomNode;  // rises over the faces
  engine::Vector2 m_kDefaultPos;
  Protocol::WorldChannelType m_eSubChannel{};
};
