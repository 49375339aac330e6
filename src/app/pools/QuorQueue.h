#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

// A first-in, first-out queue in a ring that grows.
template <class T>
class QuorQueue {
 public:
  explicit QuorQueue(int capacity = 32, float growFactor = 2.0f) {
    if (capacity < 0) throw std::invalid_argument("capacity");
    if (!(growFactor >= 1.0f && growFactor <= 10.0f)) throw std::invalid_argument("growFactor");
    m_array.resize(capacity);
    m_growFactor = static_cast<size_t>(growFactor * 100);
  }

  int Count() const { return m_size; }

  void Enqueue(T element) {
    if (static_cast<size_t>(m_size) == m_array.size()) Grow();
    At(m_size++) = std::move(element);
  }
  T Dequeue() {
    if (m_size == 0) throw std::out_of_range("the queue is empty");
    T element = std::exchange(At(0), T());
    m_head = (m_head + 1) % m_array.size();
    --m_size;
    return element;
  }
  // Counted from the oldest.
  const T& GetElement(int i) const {
    if (i < 0 || i >= m_size) throw std::out_of_range("the queue has no such element");
    return const_cast<QuorQueue*>(this)->At(i);
  }
  void Clear() {
    std::ranges::fill(m_array, T());
    m_head = 0;
    m_size = 0;
  }

 private:
  T& At(int i) { return m_array[(m_head + i) % m_array.size()]; }
  void Grow() {
    std::ranges::rotate(m_array, m_array.begin() + m_head);
    m_head = 0;
    m_array.resize(std::max(m_array.size() * m_growFactor / 100, m_array.size() + 4));
  }

  std::vector<T> m_array;
  size_t m_growFactor;  // percent
  size_t m_head = 0;
  int m_size = 0;
};
