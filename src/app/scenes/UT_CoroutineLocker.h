#pragma once

// Tells a waiting task whether it may go on. Nothing in the client uses it.
class UT_CoroutineLocker {
 public:
  void Lock() { m_bLock = true; }
  void UnLock() { m_bLock = false; }
  bool IsLock() const { return m_bLock; }

 private:
  bool m_bLock = false;
};
