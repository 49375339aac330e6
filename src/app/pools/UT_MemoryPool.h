#pragma once

#include "app/pools/QuorQueue.h"
#include "engine/core/Callback.h"

// Records that are used again and again. T is a handle, such as a std::shared_ptr.
template <class T>
class UT_MemoryPool {
 public:
  using MemAlloc = engine::Callback<T()>;

  UT_MemoryPool() = default;
  UT_MemoryPool(MemAlloc kMemAllocCallBack, int iInitAllocCount, int iStepAllocCount) {
    Init(std::move(kMemAllocCallBack), iInitAllocCount, iStepAllocCount);
  }
  // Reserves room for that many elements without creating any.
  void Init(MemAlloc kMemAllocCallBack, int iInitAllocCount, int /*iStepAllocCount*/) {
    m_kMemAllocCallBack = std::move(kMemAllocCallBack);
    m_kPoolList = QuorQueue<T>(iInitAllocCount);
  }

  // The oldest free one as it was left, or a new one.
  T Alloc() { return m_kPoolList.Count() > 0 ? m_kPoolList.Dequeue() : m_kMemAllocCallBack(); }
  void Dealloc(T kInstance) { m_kPoolList.Enqueue(std::move(kInstance)); }

  // Of the free ones, the oldest first.
  int Count() const { return m_kPoolList.Count(); }
  const T& GetElement(int i) const { return m_kPoolList.GetElement(i); }
  void Clear() { m_kPoolList.Clear(); }

 private:
  QuorQueue<T> m_kPoolList;
  MemAlloc m_kMemAllocCallBack;
};
