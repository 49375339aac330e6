/*
 * Uploads one file at a time in two steps: the game server is asked for a token, then a hand-built
 * HTTP request goes to the storage host over a plain TCP connection. Update must be called
 * regularly, as it notices the answer and the deadline. Success, refusal and timeout all end in
 * _requestEnd, which clears the state and tells the caller. The upload's number and the
 * m_bUploading flag keep a late token from touching an upload that it wasn't meant for.
 */
#include "net/transfer/UT_CustomFileUploadManager.h"

#include <utility>

#include "app/log/GS_GameLog.h"
#include "app/time/UT_TimeManager.h"
#include "engine/assets/TextAsset.h"
#include "engine/codecs/Json.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Texture.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Folders.h"
#include "engine/platform/services/PicturePicker.h"
#include "engine/scene/SceneObject.h"
#include "net/NW_Request.h"
#include "net/PendingRequest.h"

using engine::Concat;

namespace {

constexpr std::string_view line = "\r\n";
// The header and the parts must use the same text, since the receiver splits the body by it.
constexpr std::string_view boundary = "71c334dd-5119-4436-b1ce-db1e936b5bcf";

// A missing member becomes an empty text, and an expire that is missing or no number becomes 0.
// The caller decides which empty members it can't do without.
UT_CustomFileUploadManager::Token ReadToken(const std::string& text) {
  const engine::Json json = engine::ReadJson(text);
  const auto member = [&](const char* name) {
    return json.contains(name) ? engine::TextOf(json.at(name)) : std::string();
  };
  return {.accessid = member("accessid"),
          .host = member("host"),
          .expire = engine::ReadNumber<int64_t>(member("expire")).value_or(0),
          .signature = member("signature"),
          .policy = member("policy"),
          .dir = member("dir")};
}

// Where the file is put; the service fills in its name.
std::string KeyIn(const std::string& dir) {
  // A slash is added only if the folder has none: "head" and "head/" both give "head/${filename}".
  return dir + (dir.find('/') == std::string::npos ? "/" : "") + "${filename}";
}

bool IsSuccess(std::string_view answer) {
  // Looks at the first line alone. In "HTTP/1.1 200 OK" the first space is at 8 and the rest
  // begins with " 200". An empty answer is no success.
  const std::string_view status = answer.substr(0, answer.find(line));
  const size_t code = status.find(' ');
  return status.starts_with("HTTP/") && code != status.npos && status.substr(code).starts_with(" 200");
}

}  // namespace

void UT_CustomFileUploadManager::Init() {
  m_kConnector.Init();
  Reset();
}

void UT_CustomFileUploadManager::Reset() {
  m_kSendBuffer.clear();
  m_kRequestCallBack = nullptr;
  m_bUploading = false;
  m_sCurFileName.clear();
  // Makes a token still on its way for an earlier upload fail the comparison of numbers.
  ++m_iUpload;
}

void UT_CustomFileUploadManager::Update() {
  if (!m_bUploading) return;
  m_kConnector.Update();
  // The answer is looked at before the deadline, so one that arrives in the last moment still
  // counts.
  if (m_kConnector.pro_ReceiveState())
    _requestEnd(IsSuccess(m_kConnector.pro_ReceiveBuffer()));
  else if (engine::Clock::Real() > m_fDeadline)
    _requestEnd(false);
}

void UT_CustomFileUploadManager::RequestPostUrlAndUpLoad(uint32_t uiCtrlType, const std::string& kFileName,
                                                         std::string kFileData, RequestCallBack callback) {
  if (m_bUploading) return;
  // Has to come before the fields are set, because it clears them. The new number it gives is the
  // one that the handler below captures.
  Reset();
  m_bUploading = true;
  m_kRequestCallBack = std::move(callback);
  m_sCurFileName = kFileName;
  // The request may be dropped or fail, and then nobody is told.
  m_fDeadline = engine::Clock::Real() + PendingRequest::patience;
  NW_Request::Send("handleUserUploadFile",
                   {NW_Param::UInt("ctrl_type", uiCtrlType), NW_Param::String("file_name", kFileName)},
                   [this, upload = m_iUpload, data = std::move(kFileData)](NW_Task* task) {
                     // Both tests are needed. The number turns away a token for an earlier upload
                     // once a new one has begun; the flag turns away one whose upload has timed
                     // out with none begun since, as _requestEnd leaves the number alone.
                     if (upload == m_iUpload && m_bUploading) _receiveToken(*task, data);
                     return true;
                   });
}

void UT_CustomFileUploadManager::_receiveToken(const NW_Task& task, const std::string& kFileData) {
  const NW_DataForm& answer = *task.m_kResponseData;
  if (!answer.HaveKey("status")) return _requestEnd(false);
  if (!NW_Request::IsAccepted(task)) {
    GS_GameLog::LogError("请求上传url失败");
    return _requestEnd(false);
  }
  if (!answer.HaveKey("token")) return _requestEnd(false);
  Token token;
  try {
    token = ReadToken(answer.GetString("token"));
  } catch (const std::exception&) {  // its text would tell a part of the token
    return _requestEnd(false);
  }
  if (token.host.empty() || token.dir.empty() || token.signature.empty() || token.policy.empty() ||
      token.accessid.empty())
    return _requestEnd(false);

  // Filled before the connection is opened, because the connected callback sends this buffer.
  m_kSendBuffer = BuildMultipartFormData(token.host, KeyIn(token.dir), token.policy, token.accessid,
                                         token.signature, kFileData, m_sCurFileName);
  if (m_kSendBuffer.empty()) {
    GS_GameLog::LogSys("upload m_kSendBuffer error, filename:" + m_sCurFileName);
    return _requestEnd(false);
  }
  // Replaces the deadline of the first step with one that grows with the size: a request of 1 MiB
  // gets 30 + 1048576 / 16384 = 94 seconds.
  m_fDeadline =
      engine::Clock::Real() + m_fPatience + static_cast<float>(m_kSendBuffer.size()) / m_fSlowestUpload;
  // A storage with a port of its own tells it behind its name.
  const size_t colon = token.host.find(':');
  // "store:8080" connects to "store" at port 8080. Without a colon, or with no readable number
  // after it, port 80 is used. The Host header keeps the whole text.
  const auto port =
      colon == token.host.npos ? std::nullopt : engine::ReadNumber<int32_t>(token.host.substr(colon + 1));
  m_kConnector.ConnectServer(token.host.substr(0, colon), port.value_or(80),
                             [this] { _socketConnectedCallback(); });
}

void UT_CustomFileUploadManager::_requestEnd(bool bSuccess) {
  m_kConnector.CloseSocket();
  m_kConnector.ResetReceiveState();
  // Callback and name are moved out and the flag is cleared before the call, so the callback can
  // start the next upload at once without its state being wiped afterwards. The socket is closed
  // before the buffer is emptied.
  const RequestCallBack callback = std::exchange(m_kRequestCallBack, nullptr);
  const std::string fileName = std::exchange(m_sCurFileName, {});
  m_kSendBuffer.clear();
  m_bUploading = false;
  callback(bSuccess, fileName);
}

std::string UT_CustomFileUploadManager::BuildMultipartFormData(
    const std::string& host, const std::string& key, const std::string& policy, const std::string& accessId,
    const std::string& signature, std::string_view fileData, const std::string& fileName) {
  // A line break or a quote in one of these would end its header line or quoted name early and
  // change the form. The file's bytes aren't checked, as they stand in a part with a stated
  // length.
  for (const std::string* text : {&host, &key, &policy, &accessId, &signature, &fileName})
    if (text->find_first_of("\r\n\"") != std::string::npos) return {};

  // The body is put together first, because the header has to state its length.
  std::string body;
  for (const auto& [name, value] : {std::pair<std::string_view, std::string_view>("name", fileName),
                                    {"key", key},
                                    {"policy", policy},
                                    {"OSSAccessKeyId", accessId},
                                    {"success_action_status", "200"},
                                    {"signature", signature}})
    body += Concat("--", boundary, line, "Content-Disposition: form-data; name=\"", name, "\"", line,
                   "Content-Length: ", value.size(), line, line, value, line);
  // The service takes every file for a picture.
  body += Concat("--", boundary, line, "Content-Disposition: form-data; name=\"file\"; filename=\"", fileName,
                 "\"", line, "Content-Type: image/png", line, "Content-Length: ", fileData.size(), line, line,
                 fileData, line, "--", boundary, "--", line);
  // An empty line ends the header, so the two line breaks before the body belong together.
  return Concat("POST / HTTP/1.0", line, "Content-Type: multipart/form-data; boundary=", boundary, line,
                "Content-Length: ", body.size(), line, "Host: ", host, line, "Connection: Keep-Alive", line,
                "Accept-Encoding: gzip", line, "User-Agent: okhttp/3.10.0", line, line, body);
}

// Takes its arguments by value: they then live in the coroutine while it waits, whatever the
// caller does with its own.
engine::Task UT_CustomFileUploadManager::_formUpLoad(Token token, std::string fileName,
                                                     std::string fileData) {
  const auto form = std::make_shared<engine::HttpForm>();
  form->Add("name", fileName);
  form->Add("key", token.dir + "/${filename}");
  form->Add("policy", token.policy);
  form->Add("OSSAccessKeyId", token.accessid);
  form->Add("success_action_status", "200");
  form->Add("signature", token.signature);
  form->AddFile("file", fileName, std::move(fileData));
  const auto request = engine::HttpRequest::Post(token.host, form);
  request->Send();
  co_await request;
}

void UT_CustomFileUploadManager::SetCustomHeadUploadStartTime() {
  m_ulCustomHeadUploadStartTime = UT_TimeManager::Instance()->GetServerTime();
}

std::optional<std::string> UT_CustomFileUploadManager::GetPngBytesFormTexture(
    const engine::Texture* kTexture) {
  if (!kTexture) return std::nullopt;
  // Quality 75, whatever format the name suggests.
  return kTexture->Pixels().EncodeJpeg(75);
}

std::optional<std::string> UT_CustomFileUploadManager::GetTxtBytesFormText(const engine::TextAsset* kText) {
  if (!kText) return std::nullopt;
  return kText->Text();
}

void UT_CustomFileUploadManager::TakeRectClipPhoto(engine::SceneObject& kObject,
                                                   const std::string& kMethodName) {
  // Returns at once; the choice goes on as a task started on the object. Each call passes the same
  // path, tmp.png.
  engine::Tasks::Start(&kObject, engine::PickPicture(&kObject, kMethodName,
                                                     engine::Folders::Current().Persistent() + "/tmp.png"));
}
