#pragma once

#include "walks/WorldMapWalk.h"

// For walks through the chat.
struct ChatScreens : WorldMapWalk {
  static constexpr const char* chat = "UI_SYSTEM_CHAT";
  static constexpr const char* tools = "UI_SYSTEM_CHAT_TOOLS";
  static constexpr const char* conversations = "UI_SYSTEM_SINGLE_CHAT_PLAYER_INFO";
  static constexpr const char* conversation = "UI_SYSTEM_SINGLE_CHAT";
  static constexpr const char* neighboursAnswer = "Well said!";
  static constexpr engine::Vector2 high{0.93f, 0.75f}, low{0.93f, 0.2f};  // beside the rows, to drag them

  // Something in the row that shows the text.
  engine::Ref<engine::SceneObject> InRowOf(const std::string& text, const std::string& name) {
    engine::Transform* row = nullptr;
    WaitUntil([&] {
      row = &See(text)->GetTransform();
      while (row->Parent() && row->Parent()->Owner()->Name() != "Rows") row = row->Parent();
      return row->Parent() != nullptr;
    });
    engine::Ref<engine::SceneObject> found;
    row->Owner()->Walk(false, [&](engine::SceneObject& each) {
      if (each.Name() == name) found = &each;
      return !found;
    });
    return found;
  }

  void OpenChat(const std::string& tab) {
    Tap({mainScreen, "Chat/Words"});
    Tap({chat, tab + "Tab"});
  }
};
