#pragma once

#include <cstdint>
#include <deque>
#include <memory>

#include "chat/public/LC_ChatTitle.h"

// The rows of a flat channel: its messages by ascending id, each once, and a gap row for each long pause
// between two of them. Adding at either end costs the same however many rows there are.
class ChatStream {
 public:
  using Title = std::shared_ptr<LC_ChatTitle>;

  size_t Size() const { return rows_.size(); }
  const Title& operator[](size_t index) const { return rows_[index].title; }
  Title Find(uint64_t id) const;  // null when it isn't there

  // False when its id is there already.
  bool Add(Title message);
  // The shortest pause that gets a row, in seconds.
  void SetInterval(uint64_t interval);
  void Clear() { rows_.clear(); }

 private:
  struct Row {
    uint64_t id;  // a gap row has that of the message before it
    Title title;
  };

  size_t LowerBound(uint64_t id) const;
  void AddGapBefore(size_t index);  // if the pause is long enough

  std::deque<Row> rows_;
  uint64_t interval_ = 0;
};
