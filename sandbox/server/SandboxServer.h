#pragma once

#include <functional>
#include <memory>
#include <string>

#include "server/GameServer.h"

// Content server, login server, game server and storage on one port of this machine: files below /content/
// and /uploads/, requests by their names. It runs beside its program, on threads of its own.
class SandboxServer {
 public:
  static constexpr int usualPort = 8360;  // the package's ClientConfig.txt names it

  struct Options {
    int port = 0;          // 0: any that is free
    std::string package;   // the client's, for the tables and the map
    std::string content;   // folder of the content server; none: it has no files
    std::string accounts;  // file that keeps the accounts; none: they are gone in the end
    bool maintenance = false;
    bool tutorials = false;  // new players have yet to take them

    // Misbehaviour: milliseconds before each answer; of so many answers one is lost, or damaged.
    int lag = 0;
    int drop = 0;
    int corrupt = 0;

    // Told of each request as it comes, on any thread.
    std::function<void(const std::string& path, const Fields& fields)> heard;
  };

  explicit SandboxServer(Options options);
  ~SandboxServer();

  // Throws when the port is taken. After a stop it starts anew, on the same port.
  void Start();
  void Stop();
  int Port() const;

  // ---- While it runs
  GameServer& Game();
  void LoseNextAnswer(const std::string& path);  // such as "/useitem"
  // Decides about each request to the game server before it is read, on any thread. One that is lost changes
  // nothing.
  enum class Reception { Read, Refused, Lost };
  using Receiver = std::function<Reception(const std::string& path)>;
  void SetReceiver(Receiver receiver);
  // Gets each answer before it is sent, on any thread, and may keep it waiting or change it. False loses it.
  using Tamperer = std::function<bool(const std::string& path, std::string& answer)>;
  void SetTamperer(Tamperer tamperer);

 private:
  struct Listener;

  Options options_;
  std::unique_ptr<Listener> listener_;
};
