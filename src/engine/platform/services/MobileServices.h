#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"

namespace engine {

// Services of a phone that this system doesn't have. Each stand-in remembers what it was asked, and answers
// inside the call as it is told to: with a failure, unless someone sets another answer.
class MobileService {
 public:
  enum class Answer { Failure, Success, Silence };
  struct Call {
    std::string operation;
    std::vector<std::string> arguments;
    bool operator==(const Call&) const = default;
  };
  using Done = Callback<void(bool success, std::string message)>;

  Answer answer = Answer::Failure;
  std::vector<Call> calls;

  // For calls without an answer: settings, reports.
  void Tell(std::string operation, std::vector<std::string> arguments = {});

 protected:
  // Whether what was asked succeeds.
  bool Ask(std::string operation, std::vector<std::string> arguments = {});
  void Reply(const Done& done) const;
};

// Google Play Games, Facebook, Twitter or Game Center.
class SignInService : public MobileService {
 public:
  struct Account {
    std::string userId;
    std::string userName;
    std::string token;
    std::string secret;
  };
  Account account;       // who signs in when it succeeds
  bool canStart = true;  // whatever it answers to signing in

  void Start(std::vector<std::string> requests, const Done& done = {});
  bool IsStarted() const { return started_; }
  void SignIn(std::vector<std::string> permissions, const Done& done);
  void SignOut();
  bool IsSignedIn() const { return signedIn_; }
  Account CurrentAccount() const { return signedIn_ ? account : Account(); }

 private:
  bool started_ = false;
  bool signedIn_ = false;
};

class PushService : public MobileService {
 public:
  enum class State { Ready, UpdateNeeded, InstallationNeeded };
  struct Message {
    std::string id;
    std::string sender;
    std::string title;
    std::string body;
    std::string error;
    bool opened = false;
  };
  State failure = State::InstallationNeeded;
  Event<std::string> onToken;
  Event<Message> onMessage;

  State Check();
};

class AttributionService : public MobileService {
 public:
  void SendEvent(const std::string& name, const OrderedMap<std::string, std::string>& values);
};

// Ids that only a phone has; none when it doesn't give them.
class PhoneIds : public MobileService {
 public:
  std::string advertisingId;
  std::optional<std::string> androidId = "";  // empty on other systems; none when it can't be read

  std::optional<std::string> AdvertisingId();
  std::optional<std::string> AndroidId();
};

// The package's expansion files. All that the main one would hold is installed here, so it counts as present.
class ExpansionFiles : public MobileService {
 public:
  bool available = true;
  std::optional<std::string> folder = "Android/obb";
  std::optional<std::string> mainFile = "Android/obb/main.obb";

  void Fetch() { Tell("Fetch"); }
};

class StorePage : public MobileService {
 public:
  // Throws std::runtime_error when it can't be shown.
  void Open(const std::string& application, const std::string& store);
};

struct MobileServices {
  SignInService googlePlay;
  SignInService facebook;
  SignInService twitter;
  SignInService gameCenter;
  PushService push;
  AttributionService attribution;
  MobileService crashReports;
  PhoneIds ids;
  ExpansionFiles expansionFiles;
  StorePage storePage;

  static MobileServices& Instance();
};

}  // namespace engine
