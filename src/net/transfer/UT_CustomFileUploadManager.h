#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "net/transfer/NW_TCPConnector.h"

class NW_Task;
namespace engine {
class SceneObject;
class TextAsset;
class Texture;
}  // namespace engine

// Sends the player's own pictures, and the log, to the storage service: one file at a time. The game server
// gives the permission for each.
class UT_CustomFileUploadManager {
 public:
  enum class UploadType : uint32_t { UT_IMAGE = 1, UT_TEXT = 3 };
  using RequestCallBack = engine::Callback<void(bool bSuccess, std::string kFileName)>;

  // The permission to upload, as the game server sends it.
  struct Token {
    std::string accessid;
    std::string host;
    int64_t expire = 0;
    std::string signature;
    std::string policy;
    std::string dir;
  };

  static UT_CustomFileUploadManager* Instance() { return engine::PerGame<UT_CustomFileUploadManager>(); }

  void Init();
  void Update();

  // The callback comes once, when the upload has ended. While another one runs the call does nothing at all.
  void RequestPostUrlAndUpLoad(uint32_t uiCtrlType, const std::string& kFileName, std::string kFileData,
                               RequestCallBack callback);
  void RequestUpLoad(UploadType eType, const std::string& kFileName, std::string kFileData,
                     RequestCallBack callback) {
    RequestPostUrlAndUpLoad(static_cast<uint32_t>(eType), kFileName, std::move(kFileData),
                            std::move(callback));
  }
  bool pro_Uplading() const { return m_bUploading; }

  // ---- For the screen that changes the player's picture: its own upload outlives it.
  void SetCustomHeadUploadState(bool bUploading) { m_bCustomHeadUploading = bUploading; }
  bool pro_CustomHeadUploading() const { return m_bCustomHeadUploading; }
  void SetCustomHeadUploadStartTime();
  uint64_t pro_CustomHeadUploadStartTime() const { return m_ulCustomHeadUploadStartTime; }  // by the server

  // None for no asset. The picture comes as JPEG.
  static std::optional<std::string> GetPngBytesFormTexture(const engine::Texture* kTexture);
  static std::optional<std::string> GetTxtBytesFormText(const engine::TextAsset* kText);

  // Let the player choose a picture. The method of the object is then told the path of a square copy.
  static void TakeRectClipPhoto(engine::SceneObject& kObject, const std::string& kMethodName);
  static void TakeRectClipPotolFromAlbum(engine::SceneObject& kObject, const std::string& kMethodName) {
    TakeRectClipPhoto(kObject, kMethodName);
  }

  // The whole request to the storage service; empty when a text could break out of its line.
  static std::string BuildMultipartFormData(const std::string& host, const std::string& key,
                                            const std::string& policy, const std::string& accessId,
                                            const std::string& signature, std::string_view fileData,
                                            const std::string& fileName);
  // The same upload as a usual form, whose end isn't reported.
  static engine::Task _formUpLoad(Token token, std::string fileName, std::string fileData);

 private:
  void Reset();
  void _receiveToken(const NW_Task& task, const std::string& kFileData);
  void _socketConnectedCallback() { m_kConnector.Send(m_kSendBuffer); }
  void _requestEnd(bool bSuccess);

  static constexpr float m_fPatience = 30;  // seconds that the storage has, besides those of the upload
  static constexpr float m_fSlowestUpload = 16 * 1024;  // bytes a second

  RequestCallBack m_kRequestCallBack;
  bool m_bUploading = false;
  int m_iUpload = 0;  // counts them, to know a late permission
  double m_fDeadline = 0;
  std::string m_kSendBuffer;  // stays as it is while the connection is open
  std::string m_sCurFileName;
  bool m_bCustomHeadUploading = false;
  uint64_t m_ulCustomHeadUploadStartTime = 0;
  NW_TCPConnector m_kConnector;
};
