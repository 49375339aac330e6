#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "engine/graphics/Texture.h"

namespace engine {
class HttpRequest;
class TextureImage;
}  // namespace engine

// Shows the pictures that players have uploaded. Each is fetched once and then kept, also from run to run.
class UT_CustomFileDownloadManager : public engine::Object {
 public:
  static UT_CustomFileDownloadManager* Instance() { return engine::PerGame<UT_CustomFileDownloadManager>(); }
  // Drops the manager; the next one starts from the cache on disk.
  static void Clear();

  UT_CustomFileDownloadManager();

  // Now or later. A widget that has asked for several pictures shows the last one. One that was given another
  // texture meanwhile keeps that: it is in use for somebody else.
  void DownLoadTextureForHead(engine::TextureImage* kImage, const std::string& kUrl);

  // Pictures are never replaced, so there is nothing to do.
  void DeleteLocalBuffer() {}
  void DownLoadHDTextureForHead(engine::TextureImage*, const std::string&) {}

 private:
  // A picture and the widgets that wait for it.
  struct DownloadQueue {
    struct Waiting {
      engine::Ref<engine::TextureImage> image;
      unsigned timesSet;  // when it asked
    };
    void SetTexture(engine::Texture* kTexture);

    std::string m_Url;
    std::vector<Waiting> m_kRawimageList = {};
    int32_t m_iRetryTimes = 0;
  };
  using Queue = std::deque<DownloadQueue>;

  static void _insert(Queue& queue, engine::TextureImage* kImage, const std::string& kUrl);
  static DownloadQueue _takeFirst(Queue& queue);
  std::string _cacheFile(const std::string& kUrl) const;
  engine::Texture* _keep(const std::string& kUrl, std::optional<engine::Picture> kPicture);  // null for none

  // One picture at a time each. The first of the queue is the one that is on its way, so that others can
  // join.
  engine::Task _loadFiles();
  engine::Task _download();
  void _downloaded(const engine::HttpRequest& request, std::optional<engine::Picture> kPicture);

  const std::string m_sCustomHeadMemoryPath;
  Queue m_kLocalLoadQueue;
  Queue m_kDownLoadQueue;
  engine::TaskHandle m_kLoading;
  engine::TaskHandle m_kDownloading;
  // By address, the least recently used first.
  engine::OrderedMap<std::string, engine::Held<engine::Texture>> m_kCacheImage;
};
