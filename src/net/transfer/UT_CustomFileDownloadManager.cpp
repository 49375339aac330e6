/*
 * Puts pictures from the web into widgets, going through three stores: textures in memory, files
 * on disk and the server. A request that memory can't answer joins one of two queues, each emptied
 * by its own coroutine, which runs only while there is something in it. Both decode on a worker,
 * put the texture into the shared cache and hand it to the widgets that still wait. A downloaded
 * picture is also written to disk under a hash of its address, which is how a later run finds it.
 */
#include "net/transfer/UT_CustomFileDownloadManager.h"

#include <algorithm>
#include <utility>

#include "app/scenes/UT_CoroutineManager.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/ui/Images.h"

using engine::HttpRequest;
using engine::Log;

namespace {

// 8 MiB, the limit given to the request for the body of one answer.
constexpr size_t largestFile = 8 << 20;
constexpr int longestSide = 2048;
constexpr int shownSide = 300;  // no screen shows an avatar larger
constexpr size_t maxCachedPictures = 128;

// The picture in a finished request's answer, decoded and scaled down on a worker. A stranger chose it, so
// the end of the game doesn't wait for it.
class Decoding {
 public:
  // A failed request schedules no job and leaves the picture empty. The loops that wait for
  // Finished() rely on such a job counting as finished.
  explicit Decoding(const HttpRequest& request) {
    if (!request.Succeeded()) return;
    // The job holds its own shared pointer to the result, so it can still write there after this
    // object is gone.
    job_ = engine::Job::Schedule([picture = picture_, response = request.Response()] {
      if (const auto whole = engine::Picture::Decode(response->body, longestSide))
        *picture = whole->Downscaled(shownSide);
    });
  }
  ~Decoding() { job_.Detach(); }

  bool Finished() const { return job_.Finished(); }
  // Call it only after Finished() is true: the worker fills the same slot without a lock. It moves
  // the picture out, so it serves once.
  std::optional<engine::Picture> Take() { return std::move(*picture_); }

 private:
  std::shared_ptr<std::optional<engine::Picture>> picture_ =
      std::make_shared<std::optional<engine::Picture>>();
  engine::Job job_;
};

// Other players choose the addresses.
bool IsWebAddress(const std::string& address) {
  const std::string start = engine::LowerCase(address.substr(0, 8));
  return start.starts_with("http://") || start == "https://";
}

// Names the kept files, so it stays as it is.
int32_t HashOf(const std::string& address) {
  // Even UTF-16 units go into the first sum and odd ones into the second, with unsigned
  // wrap-around. For "a" the first becomes 5381 * 33 ^ 97 = 177604 and the second stays 5381. The
  // result is signed, so a file name can begin with a minus. Any change here would orphan the
  // files already on disk.
  uint32_t sums[] = {5381, 5381};
  size_t index = 0;
  for (const char16_t unit : engine::ToUtf16(address)) {
    if (!unit) break;
    uint32_t& sum = sums[index++ % 2];
    sum = (sum * 33) ^ unit;
  }
  return static_cast<int32_t>(sums[0] + sums[1] * 1566083941u);
}

}  // namespace

void UT_CustomFileDownloadManager::Clear() {
  engine::Singletons::Drop<UT_CustomFileDownloadManager>();
}

UT_CustomFileDownloadManager::UT_CustomFileDownloadManager()
    : m_sCustomHeadMemoryPath(engine::Folders::Current().Persistent() + "/Resources/CustomHead") {
  engine::Files::CreateFolder(m_sCustomHeadMemoryPath);
}

void UT_CustomFileDownloadManager::DownLoadTextureForHead(engine::TextureImage* kImage,
                                                          const std::string& kUrl) {
  if (!kImage || kUrl.empty()) return;
  // Forgets what the widget asked for before, so that an older picture arriving late can't replace
  // the newer one. An entry left without widgets stays queued, and its picture still reaches the
  // cache.
  for (Queue* queue : {&m_kLocalLoadQueue, &m_kDownLoadQueue})
    for (DownloadQueue& entry : *queue)
      std::erase_if(entry.m_kRawimageList, [&](const auto& waiting) { return waiting.image == kImage; });

  if (const auto* known = m_kCacheImage.Find(kUrl)) {
    // Holds the texture before Remove, which ends the map's own hold and the entry that known
    // points to. Adding it again puts it at the end, as the most recently used.
    const engine::Held<engine::Texture> texture = *known;
    m_kCacheImage.Remove(kUrl);
    m_kCacheImage.Add(kUrl, texture);
    return kImage->SetTexture(texture);
  }
  if (!IsWebAddress(kUrl)) return Log::Warning("no picture's address: " + kUrl);
  const auto routines = UT_CoroutineManager::Instance();
  if (engine::Files::Exists(_cacheFile(kUrl))) {
    _insert(m_kLocalLoadQueue, kImage, kUrl);
    // A coroutine that is running tests its queue again after each picture and so finds the new
    // entry by itself.
    if (!m_kLoading.IsRunning()) m_kLoading = routines->StartCast(_loadFiles());
  } else {
    _insert(m_kDownLoadQueue, kImage, kUrl);
    if (!m_kDownloading.IsRunning()) m_kDownloading = routines->StartCast(_download());
  }
}

void UT_CustomFileDownloadManager::_insert(Queue& queue, engine::TextureImage* kImage,
                                           const std::string& kUrl) {
  auto entry = std::ranges::find(queue, kUrl, &DownloadQueue::m_Url);
  // One entry for each address: a second widget joins the first, even when the picture is already
  // on its way. The texture version noted here later tells whether the widget was given something
  // else.
  if (entry == queue.end()) entry = queue.insert(entry, {.m_Url = kUrl});
  entry->m_kRawimageList.push_back({kImage, kImage->TextureVersion()});
}

UT_CustomFileDownloadManager::DownloadQueue UT_CustomFileDownloadManager::_takeFirst(Queue& queue) {
  // The queue must not be empty. The entry is moved out before its place is removed.
  DownloadQueue first = std::move(queue.front());
  queue.pop_front();
  return first;
}

std::string UT_CustomFileDownloadManager::_cacheFile(const std::string& kUrl) const {
  return m_sCustomHeadMemoryPath + "/" + std::to_string(HashOf(kUrl));
}

engine::Texture* UT_CustomFileDownloadManager::_keep(const std::string& kUrl,
                                                     std::optional<engine::Picture> kPicture) {
  if (!kPicture) return nullptr;
  // A widget that shows the picture holds it on.
  if (m_kCacheImage.Size() >= maxCachedPictures) m_kCacheImage.Remove(m_kCacheImage.begin()->first);
  // An address that already has a texture keeps it and the new picture is dropped. The cache holds
  // the texture, and the caller gets a plain pointer.
  engine::Held<engine::Texture>& texture = m_kCacheImage[kUrl];
  if (!texture) texture = engine::MakeAsset<engine::Texture>(std::move(*kPicture));
  return texture;
}

engine::Task UT_CustomFileDownloadManager::_loadFiles() {
  while (!m_kLocalLoadQueue.empty()) {
    const auto file = engine::StartWebRequest("file://" + _cacheFile(m_kLocalLoadQueue.front().m_Url));
    co_await file;
    Decoding decoding(*file);
    while (!decoding.Finished()) co_await engine::NextFrame();
    // Taken out only now, after the waiting, so that widgets which asked in the meantime are
    // served too. If the file can't be read they keep what they show.
    DownloadQueue entry = _takeFirst(m_kLocalLoadQueue);
    if (file->Succeeded()) entry.SetTexture(_keep(entry.m_Url, decoding.Take()));
  }
}

engine::Task UT_CustomFileDownloadManager::_download() {
  while (!m_kDownLoadQueue.empty()) {
    const auto request = HttpRequest::Get(m_kDownLoadQueue.front().m_Url);
    request->options.cache = false;
    request->options.keepAlive = false;
    request->options.timeout = std::chrono::seconds(20);
    request->options.largestBody = largestFile;
    Log::Info("DownLoadTextureFromServer " + request->Address());
    request->Send();
    co_await request;
    Decoding decoding(*request);
    while (!decoding.Finished()) co_await engine::NextFrame();
    _downloaded(*request, decoding.Take());
  }
}

void UT_CustomFileDownloadManager::_downloaded(const HttpRequest& request,
                                               std::optional<engine::Picture> kPicture) {
  const auto report = [&](std::string_view pattern) {
    Log::Info(engine::Format(pattern, engine::NameOf(request.GetState()), !request.Response(),
                             request.Succeeded(), request.Address()));
  };
  DownloadQueue entry = _takeFirst(m_kDownLoadQueue);
  report("file download:state{0},request.Response == null:{1},request.Response.IsSuccess{2},url:{3}:");
  if (!request.Succeeded()) {
    report(
        "time out or error:state{0},request.Response == null:{1},request.Response.IsSuccess{2},url:{3}; "
        "try download again:");
    constexpr int32_t retries = 5;
    // The count is compared before it grows, so 0 to 4 pass: five retries after the first attempt,
    // six in all. The entry goes to the back with its widgets, which lets the other addresses have
    // their turn.
    if (entry.m_iRetryTimes++ < retries) m_kDownLoadQueue.push_back(std::move(entry));
    return;
  }

  engine::Texture* texture = _keep(entry.m_Url, std::move(kPicture));
  // An answer that came but is no picture isn't asked for again, and nothing is written to disk.
  if (!texture) return Log::Info("download texture id null:" + entry.m_Url);
  entry.SetTexture(texture);
  Log::Info(engine::Concat("DownLoadTexture : ", texture->Height(), " ", texture->Width()));
  const std::string file = _cacheFile(entry.m_Url);
  try {
    // Writes the scaled-down picture rather than the bytes received, so later runs decode the
    // small one.
    if (!engine::Files::Exists(file)) engine::Files::Write(file, texture->Pixels().EncodeJpeg(100));
  } catch (const std::exception& error) {  // it is shown all the same
    Log::Error(error.what());
  }
}

void UT_CustomFileDownloadManager::DownloadQueue::SetTexture(engine::Texture* kTexture) {
  if (!kTexture) return Log::Error("Error : SetTexture tex is null");
  // Skips widgets that are gone and those whose version has moved on since they asked.
  for (const auto& [image, timesSet] : m_kRawimageList)
    if (image && image->TextureVersion() == timesSet) image->SetTexture(kTexture);
}
