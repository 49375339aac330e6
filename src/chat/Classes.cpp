#include "chat/Classes.h"

#include "chat/public/LC_ChatController.h"
#include "engine/core/Class.h"

void RegisterChatClasses() {
  engine::Register<LC_ChatTitle>();
  engine::Register<LC_ChatController>();
}
