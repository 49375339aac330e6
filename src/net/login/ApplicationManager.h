#pragma once

#include <string>

#include "engine/core/Singletons.h"
#include "engine/core/Task.h"

class NW_DataForm;

// What scripts may do with the running program.
class ApplicationManager : public engine::Object {
 public:
  static ApplicationManager* Instance() { return engine::PerGame<ApplicationManager>(); }

  std::string GetCurSceneName() const;
  void LoadScene(const std::string& sceneName);
  void ChangeLanguageAndLoad(int32_t languageNameId);  // ends the program; the next start has it
  void QuitGame();

  // A login without a screen, once.
  engine::Task _processLogin();

 private:
  friend void Describe(engine::Class<ApplicationManager>& type);

  bool _parsePlayerData(const NW_DataForm& kForm);

  bool m_bInLoginState = false;
};
