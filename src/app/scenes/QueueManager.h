#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Singletons.h"

struct QueueVO {
  // Does the work and calls back once it is done.
  engine::Callback<void(engine::Callback<void()>)> LoadFunc;
  float Priority = 0;  // the lowest first
  std::string Label;
};

// Jobs by priority, one at a time, for loading many things without a long frame. Nothing in the client uses
// it.
class QueueManager : public engine::Object {
 public:
  static QueueManager& GetInst() { return *engine::PerGame<QueueManager>(); }

  // One that waits already takes its new place; one that runs is left alone.
  void Add(std::shared_ptr<QueueVO> kEntry);
  void Cancel(const std::shared_ptr<QueueVO>& kEntry);  // while it waits

  bool RunningFlag() const { return m_bRunning; }
  void SetRunningFlag(bool bRunning);
  // The labels of what runs and what waits, in order.
  std::string ToString() const;

  engine::Event<> OnAllDone;

 private:
  void Fill();
  void Finish(const std::shared_ptr<QueueVO>& kEntry);

  static constexpr size_t m_iWindow = 1;
  bool m_bRunning = true;
  std::deque<std::shared_ptr<QueueVO>> m_kWaiting;
  std::vector<std::shared_ptr<QueueVO>> m_kWorking;
};
