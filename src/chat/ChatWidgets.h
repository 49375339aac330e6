#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "chat/public/LC_ChatController.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Images.h"
#include "net/PendingRequest.h"
#include "stores/LC_SemaphoreManager.h"

class NW_Task;
namespace engine {
class InputField;
}

// What the screens of the public and the private chat share.
namespace chat_ui {

using Images = std::vector<engine::Ref<engine::Image>>;
using Nodes = std::vector<engine::Ref<engine::SceneObject>>;

constexpr int32_t textNothingTyped = 11000401, textTooSoon = 11000284;
constexpr const char* defaultFrame = "default_headbox";

bool IsPlayer(uint64_t uid);
// It tells of the changes from now on.
LC_Semaphore Watch(LC_SemaphoreManager::SemaphoreTag tag, uint64_t id1 = 0, uint64_t id2 = 0);

// ---- Looks
void SetSprite(engine::Image* image, const std::string& atlas, const std::string& name);
void ShowAutoTranslate(engine::Image* toggle);  // whether the public chat translates by itself
std::string HeadTexture(int32_t headId);        // empty for an id without a row
std::string FrameTexture(uint32_t frameId);     // the default frame's
// The uploaded picture, or else that texture, or else the system's head.
void ShowHead(engine::TextureImage* head, const std::string& url, const std::string& texture);
// In private chats: with neither a picture nor a portrait the system's head shows in the default frame.
void ShowPartner(engine::TextureImage* head, engine::TextureImage* frame, const std::string& url,
                 int32_t headId, uint32_t frameId);
std::string NameWithLeague(const std::string& name, const std::string& league);  // "[League]Name"
float HeightOfPointer();                                                         // for what opens there

// A text that was sent from a field. The field keeps it until the server has accepted it, and loses it then
// unless the player has changed it. What he has typed behind it stays. When the answer is lost, the message
// itself tells.
class SentText {
 public:
  using Place = LC_ChatController::Place;

  // The callback for its request. onAccepted is called if that leaves the field empty.
  engine::Callback<bool(NW_Task*)> Send(engine::InputField* field, const Place& place,
                                        engine::Callback<void()> onAccepted = {});
  // Whether the field still holds a text that may yet be accepted, so that nothing can be sent. Whoever has
  // typed more is told so.
  bool MustWait() const;

 private:
  void _onAccepted(const Place& place, const std::string& text);

  engine::Ref<engine::InputField> m_kField;
  engine::Callback<void()> m_kOnAccepted;
  Place m_kPlace;
  std::string m_kText;  // the field's beginning; empty once it was accepted or changed
  uint64_t m_ulTime = 0;
  PendingRequest m_kRequest;
};

// Puts the text into the field, for the player to go on typing at its end.
void ContinueTyping(engine::InputField* input, const std::string& text);

// ---- Panels of faces
int32_t NumberInName(const engine::SceneObject& button);  // "Page_1"
std::string FaceTag(const engine::SceneObject& picture);  // "<#smile>"; empty without a sprite
void ShowPage(const Nodes& pages, const Images& buttonBackgrounds, int32_t page);
void ShowPointers(const Images& pointers, size_t count);
void MarkPointer(const Images& pointers, int32_t index);

// ---- Screens of scripts
void OpenPlayerInfo(uint64_t uid);
void OpenReport(uint64_t sender, const std::string& content);

// ---- Links
bool Names(std::string_view parameter, std::string_view key);
std::string_view ValueOf(std::string_view parameter);  // of "key=value"; empty for any other form
// Shows the details of a march of the player's alliance, or tells why not. It takes two answers of the
// server, and asks for the march again after each: none, once whoever wanted it is closed.
void ShowMarch(const engine::Callback<std::optional<uint64_t>()>& march);

}  // namespace chat_ui
