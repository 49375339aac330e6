#pragma once

#include <string_view>

#include "engine/scene/Scene.h"

// Starts the game once the package's expansion file is there, or was asked for.
class OBBDownloader : public engine::Behaviour {
 public:
  using Action = engine::Callback<void()>;
  using TextAction = engine::Callback<void(std::string_view)>;

  void SetGameStartListner(Action kStartGame) { m_kStartGame = std::move(kStartGame); }
  void CheckGoogleOBB();
  // Whether the game was started.
  bool pro_DownloadCompleted() const { return m_bDownloadCompleted; }

  void AddOBBStateListener(TextAction kSpeed, TextAction kTime, TextAction kProcess,
                           engine::Callback<void(bool)> kComplete);
  void RemoveAllListener();
  // What the platform tells while it fetches the file.
  void OBBDownloadSpeed(std::string_view text) { m_kDownloadOBBSpeed(text); }
  void OBBDownloadTime(std::string_view text) { m_kDownloadOBBTime(text); }
  void OBBDownloadProcess(std::string_view text) { m_kDownloadOBBProcess(text); }
  void OBBDownloadComplete(std::string_view text) { m_kDownloadOBBComplete(text == "success"); }

 private:
  friend void Describe(engine::Class<OBBDownloader>& type);

  void _refuse(std::string_view kReason);  // to start the game, and tells the player

  engine::Ref<engine::SceneObject> m_kMissingFiles;  // the message for that; set by the scene
  Action m_kStartGame;
  bool m_bIsDownloading = false;
  bool m_bDownloadCompleted = false;
  TextAction m_kDownloadOBBSpeed, m_kDownloadOBBTime, m_kDownloadOBBProcess;
  engine::Callback<void(bool)> m_kDownloadOBBComplete;
};
