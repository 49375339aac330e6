/*
 * Steps coroutines from frame to frame. Start lists a run and resumes it at once; each co_await
 * notes in the run what it waits for, and StepDue or StepEndOfFrame resumes it when that is over.
 * Finish destroys the coroutine, after its last step or through End, and the next StepDue drops
 * the run from the list.
 */
#include "engine/core/Task.h"

#include <utility>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace engine {

using detail::Run;

// In the order in which they were started.
static std::vector<std::shared_ptr<Run>> running;

static bool IsDue(const Run& run) {
  const int frame = Clock::Frame();
  if (frame <= run.since) return false;
  switch (run.wait) {
    case Run::Wait::Frame:
      return true;
    case Run::Wait::Time:
      return Clock::Now() >= run.until;
    case Run::Wait::Condition:
      return run.isOver(run.state);
    case Run::Wait::Other:
      // Whoever waits goes on in a later frame than the other ended in, wherever the two stand in
      // the list: ended in 10, resumed in 11 at the earliest.
      return run.other->isDone && frame > run.other->endedIn;
    case Run::Wait::EndOfFrame:
      return false;
  }
  return false;
}

// Whom the step would work on is gone.
static bool IsOrphan(const Run& run) {
  // A free function has no self from the start; isMember tells it from a member whose object is
  // gone.
  return !run.host || (run.isMember && !run.self);
}

static void Report(const Run& run, const std::exception& error) {
  const std::string place = run.host ? run.host->Label() + ": " : std::string();
  Log::Write(Log::Kind::Exception, place + error.what());
}

Task& Task::operator=(Task&& other) noexcept {
  // The run held so far passes to `other` and ends when that is destroyed.
  std::swap(run_, other.run_);
  return *this;
}

Task::~Task() {
  if (run_) Tasks::End(run_.get());
}

TaskHandle Tasks::Start(Object* host, Task task) {
  // Moved out, so that the destructor of `task` finds no run to end.
  const std::shared_ptr<Run> run = std::move(task.run_);
  if (run) Begin(run, host);
  return TaskHandle(run);
}

void Tasks::End(const TaskHandle& task) {
  End(task.run_.get());
}

void Tasks::EndAll(const Object* host) {
  for (size_t i = 0, count = running.size(); i < count; ++i) {
    const std::shared_ptr<Run> run = running[i];
    if (run->host == host) End(run.get());
  }
}

void Tasks::StepDue() {
  // Steps may append to the list, so it is read by index, with a copy of the pointer; what they
  // add waits for the next call.
  for (size_t i = 0, count = running.size(); i < count; ++i) {
    const std::shared_ptr<Run> run = running[i];
    if (run->isDone) continue;
    if (IsOrphan(*run)) {
      End(run.get());
      continue;
    }
    try {
      if (!IsDue(*run)) continue;
    } catch (const std::exception& error) {  // of a condition
      Report(*run, error);
      End(run.get());
      continue;
    }
    Resume(*run);
  }
  std::erase_if(running, [](const auto& run) { return run->isDone; });
}

void Tasks::StepEndOfFrame() {
  for (size_t i = 0, count = running.size(); i < count; ++i) {
    const std::shared_ptr<Run> run = running[i];
    if (!run->isDone && run->wait == Run::Wait::EndOfFrame) Resume(*run);
  }
}

void Tasks::Begin(std::shared_ptr<Run> run, Object* host) {
  if (run->host || run->isDone) return;  // awaited a second time
  run->host = host;
  // Listed before its first step, so that tasks started by that step come after it.
  running.push_back(run);
  Resume(*run);
}

void Tasks::Resume(Run& run) {
  if (IsOrphan(run)) return End(&run);
  run.isRunning = true;
  run.coroutine.resume();
  run.isRunning = false;
  if (run.coroutine.done()) run.isDone = true;
  // A step may have ended its own run, which End then only marked: a coroutine must be suspended
  // to be destroyed.
  if (run.isDone) Finish(run);
}

void Tasks::Finish(Run& run) {
  run.isDone = true;
  run.endedIn = Clock::Frame();
  run.other.reset();
  // This also destroys the coroutine's locals, and a Task among them ends its own run.
  std::exchange(run.coroutine, nullptr).destroy();
}

void Tasks::End(Run* run) {
  if (!run || run->isDone) return;
  run->isDone = true;
  if (!run->isRunning) Finish(*run);  // else when its step returns
}

void Tasks::Wait(Run& run, Run::Wait wait) {
  run.wait = wait;
  run.since = Clock::Frame();
}

void Task::promise_type::unhandled_exception() {
  try {
    throw;
  } catch (const std::exception& error) {
    Report(*run, error);
  }
}

detail::Pause Task::promise_type::await_transform(Seconds seconds) {
  // Seconds(0) still lasts until the next frame, since IsDue looks at the frame first.
  run->until = Clock::Now() + seconds.count;
  return Begin(Run::Wait::Time);
}

detail::Pause Task::promise_type::await_transform(Task& task) {
  // The first step of the awaited task runs here, on the same host, before the wait begins.
  if (task.run_) Tasks::Begin(task.run_, run->host);
  return await_transform(task.Handle());
}

detail::Pause Task::promise_type::await_transform(const TaskHandle& task) {
  if (!task.run_) return Begin(Run::Wait::Frame);
  run->other = task.run_;
  return Begin(Run::Wait::Other);
}

}  // namespace engine
