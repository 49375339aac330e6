#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <set>
#include <vector>

#include "chat/public/LC_ChatTitle.h"

// The rows of a flat channel: its messages by ascending id, each once, and a gap row for each long pause
// between two of them. It knows where messages may be missing. Adding at either end costs the same however
// many rows there are.
class ChatStream {
 public:
  using Title = std::shared_ptr<LC_ChatTitle>;

  size_t Size() const { return rows_.size(); }
  const Title& operator[](size_t index) const { return rows_[index].title; }
  Title Find(uint64_t id) const;       // null when it isn't there
  int32_t IndexOf(uint64_t id) const;  // -1 when it isn't there
  uint64_t NewestId() const { return rows_.empty() ? 0 : rows_.back().id; }
  // Whether there may be others between this message and the row before it; for the first row, before it.
  bool MayMissBefore(size_t index) const;

  // One that came alone. False when its id is there already.
  bool Add(Title message);
  // Messages between which none is missing: the newest, or with an id those right before that message.
  // Without any, there are none.
  void AddPage(const std::vector<Title>& page, uint64_t before);
  // The shortest pause that gets a row, in seconds.
  void SetInterval(uint64_t interval);
  void Clear();

 private:
  struct Row {
    uint64_t id;  // a gap row has that of the message before it
    Title title;
  };

  size_t LowerBound(uint64_t id) const;
  void AddGapBefore(size_t index);  // if the pause is long enough

  std::deque<Row> rows_;
  std::set<uint64_t> holes_;  // the ids of the messages before which others may be missing
  uint64_t interval_ = 0;
};
