#include "chat/public/ChatStream.h"

#include <algorithm>
#include <utility>

size_t ChatStream::LowerBound(uint64_t id) const {
  if (rows_.empty() || id <= rows_.front().id) return 0;
  if (id > rows_.back().id) return rows_.size();
  return static_cast<size_t>(std::ranges::lower_bound(rows_, id, {}, &Row::id) - rows_.begin());
}

ChatStream::Title ChatStream::Find(uint64_t id) const {
  const size_t index = LowerBound(id);
  return index < rows_.size() && rows_[index].id == id ? rows_[index].title : nullptr;
}

int32_t ChatStream::IndexOf(uint64_t id) const {
  const size_t index = LowerBound(id);
  return index < rows_.size() && rows_[index].id == id ? static_cast<int32_t>(index) : -1;
}

bool ChatStream::MayMissBefore(size_t index) const {
  return index < rows_.size() && holes_.contains(rows_[index].title->m_ulTitleID);
}

bool ChatStream::Add(Title message) {
  const uint64_t id = message->m_ulTitleID;
  size_t index = LowerBound(id);
  if (index < rows_.size() && rows_[index].id == id) return false;
  const bool followsGap = index >= 2 && rows_[index - 1].id == rows_[index - 2].id;
  if (followsGap)
    rows_[--index] = {id, std::move(message)};
  else
    rows_.insert(rows_.begin() + static_cast<ptrdiff_t>(index), Row{id, std::move(message)});
  // Nothing fits between two ids that follow each other.
  if (index == 0 || rows_[index - 1].id + 1 != id) holes_.insert(id);
  holes_.erase(id + 1);
  AddGapBefore(index + 1);
  AddGapBefore(index);
  return true;
}

void ChatStream::AddPage(const std::vector<Title>& page, uint64_t before) {
  uint64_t first = before, last = before;
  for (const Title& message : page) {
    Add(message);
    first = first == 0 ? message->m_ulTitleID : std::min(first, message->m_ulTitleID);
    last = std::max(last, message->m_ulTitleID);
  }
  holes_.erase(page.empty() ? holes_.begin() : holes_.upper_bound(first), holes_.upper_bound(last));
}

void ChatStream::AddGapBefore(size_t index) {
  if (index == 0 || index >= rows_.size()) return;
  const LC_ChatTitle &front = *rows_[index - 1].title, &next = *rows_[index].title;
  if (front.m_ulTitleID == 0 || next.m_ulSendTime < front.m_ulSendTime ||
      next.m_ulSendTime - front.m_ulSendTime < interval_)
    return;
  const auto gap = std::make_shared<LC_ChatTitle>();
  gap->m_ulSendTime = front.m_ulSendTime + 1;
  gap->m_eChatContentType = Protocol::ChatContentType::CCT_TIME_LINE_GAP;
  rows_.insert(rows_.begin() + static_cast<ptrdiff_t>(index), Row{front.m_ulTitleID, gap});
}

void ChatStream::SetInterval(uint64_t interval) {
  if (std::exchange(interval_, interval) == interval) return;
  const std::set<uint64_t> holes = holes_;
  for (const Row& row : std::exchange(rows_, {}))
    if (row.id == row.title->m_ulTitleID) Add(row.title);
  holes_ = holes;
}

void ChatStream::Clear() {
  rows_.clear();
  holes_.clear();
}
