#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Behaviour.h"

// What comes before the game itself: configurations, the content server's check, and the files that the game
// wants outside of its package.
class Launcher : public engine::Behaviour {
 public:
  engine::Task Init();
  // Ends all that it has started.
  void ClearCoroutine();
  void UnInit() { m_bInitFinished = m_bInitGame = false; }

 private:
  friend void Describe(engine::Class<Launcher>& type);

  void OnStep() override;

  engine::Task _checkBuild();
  engine::Task _launcherStep2();
  engine::Task _copyFiles();
  engine::Task _copyFile(std::string kTarget, std::string kSource);
  void _ssyncInitManager();
  engine::TaskHandle StartCast(engine::Task routine);

  bool m_bInitFinished = false;  // the player, or the network, must act before it goes on
  bool m_bInitGame = false;
  bool m_bAllCopied = true;
  bool m_bNoRoom = false;           // for a copy
  std::optional<bool> m_kTryAgain;  // the player's answer
  double m_fLauncherStartTime = 0;
  std::vector<engine::TaskHandle> m_kCoroutineList;
};
