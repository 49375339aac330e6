/*
 * Loads a local file into memory and has libcurl store it over encrypted FTP, on the calling
 * thread. libcurl pulls the data: while curl_easy_perform runs, it calls NextBlock again and
 * again, which reports progress and copies the next piece out of the Upload. The Upload stays on
 * the caller's stack and holds the callback by reference, which is enough because the transfer
 * ends before the function returns.
 */
#include "engine/net/FtpUpload.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string_view>

#include "engine/codecs/Text.h"
#include "engine/net/HttpForm.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

struct Upload {
  std::string bytes;
  const std::function<void(float)>& onBlock;
  size_t sent = 0;

  static size_t NextBlock(char* buffer, size_t, size_t room, void* self) {
    auto& upload = *static_cast<Upload*>(self);
    // A count of 0 tells libcurl that the data is at an end. With room enough, 5000 bytes go as
    // 2048, 2048 and 904, and the callback hears 0, 0.41 and 0.82.
    const size_t count = std::min({room, size_t{2048}, upload.bytes.size() - upload.sent});
    // An empty file has a count of 0 at once, so the division by its size isn't reached.
    if (count > 0 && upload.onBlock)
      upload.onBlock(static_cast<float>(upload.sent) / static_cast<float>(upload.bytes.size()));
    upload.bytes.copy(buffer, count, upload.sent);
    upload.sent += count;
    return count;
  }
};

std::string AddressOf(const FtpTarget& target) {
  std::string address = "ftp://" + target.server;
  // Encoded part by part, so that the slashes between them stay separators: "a b/c" ends the
  // address as "/a%20b/c".
  for (const std::string_view part : Split(target.path, '/')) address += "/" + PercentEncode(part);
  return address;
}

}  // namespace

void UploadByFtp(const std::string& file, const FtpTarget& target,
                 const std::function<void(float)>& onBlock) {
  Upload upload{Files::Read(file), onBlock};
  const std::unique_ptr<CURL, void (*)(CURL*)> easy(curl_easy_init(), curl_easy_cleanup);
  // libcurl copies the strings it gets here, so the temporary address may go right after its call.
  const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(easy.get(), option, value); };
  char error[CURL_ERROR_SIZE] = "";
  set(CURLOPT_ERRORBUFFER, error);
  set(CURLOPT_URL, AddressOf(target).c_str());
  set(CURLOPT_PROTOCOLS_STR, "ftp");
  set(CURLOPT_USE_SSL, CURLUSESSL_ALL);
  if (!target.authorities.empty()) set(CURLOPT_CAINFO, target.authorities.c_str());
  set(CURLOPT_USERNAME, target.user.c_str());
  set(CURLOPT_PASSWORD, target.password.c_str());
  set(CURLOPT_FTP_FILEMETHOD, CURLFTPMETHOD_NOCWD);
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_CONNECTTIMEOUT, 10L);
  set(CURLOPT_LOW_SPEED_LIMIT, 1L);  // less than a byte a second ...
  set(CURLOPT_LOW_SPEED_TIME, 30L);  // ... for so long is a failure
  set(CURLOPT_UPLOAD, 1L);
  set(CURLOPT_INFILESIZE_LARGE, static_cast<curl_off_t>(upload.bytes.size()));
  set(CURLOPT_READDATA, &upload);
  set(CURLOPT_READFUNCTION, &Upload::NextBlock);
  const CURLcode result = curl_easy_perform(easy.get());
  // The buffer stays empty when libcurl has no details to tell; then its general text for the code
  // serves.
  if (result != CURLE_OK) throw std::runtime_error(*error ? error : curl_easy_strerror(result));
}

}  // namespace engine
