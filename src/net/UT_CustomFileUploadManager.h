#pragma once

// Sends the player's own pictures to the file server.
class UT_CustomFileUploadManager {
 public:
  static UT_CustomFileUploadManager* Instance() {
    static UT_CustomFileUploadManager instance;
    return &instance;
  }

  void Init() {}
  void Update() {}
};
