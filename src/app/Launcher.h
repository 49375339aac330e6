#pragma once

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

  engine::Task _launcherStep2();
  engine::Task _copyFirstFiles();
  engine::Task _copyFile(std::string kPersistPath, std::string kPackagePath);
  void _ssyncInitManager();
  engine::TaskHandle StartCast(engine::Task routine);

  bool m_bInitFinished = false;  // all is done but that the player or the network must act first
  bool m_bInitGame = false;
  float m_fLauncherStartTime = 0;
  bool m_bAllCopied = true;
  std::vector<engine::TaskHandle> m_kCoroutineList;
};
