#pragma once

#include <concepts>
#include <coroutine>
#include <memory>
#include <type_traits>

#include "engine/core/Object.h"

// Work over several frames:
//
//   Task LC_SceneManager::Show(int type) {
//     co_await NextFrame();
//     Task load = Load(type);     // tasks are named first
//     co_await load;              // a co_await is a statement of its own
//     co_await Until([this] { return m_bReady; });
//   }
//
// Starting a task runs its first step inside the call; a wait is never over in the frame it began in.
// A task ends with its host, and a member's task with its own object, too.
namespace engine {

class Task;

namespace detail {

// One run of a coroutine.
struct Run {
  enum class Wait { Frame, EndOfFrame, Time, Condition, Other };

  std::coroutine_handle<> coroutine;
  Ref<Object> self;  // the object of a member coroutine
  bool isMember = false;
  Ref<Object> host;

  Wait wait = Wait::Frame;
  int since = 0;                                // the frame in which the wait began
  double until = 0;                             // Time
  bool (*isOver)(const void* state) = nullptr;  // Condition; the state lives in the coroutine's frame
  const void* state = nullptr;
  std::shared_ptr<Run> other;

  bool isRunning = false;  // inside a step
  bool isDone = false;
  int endedIn = 0;  // the frame
};

struct Pause {
  bool await_ready() const noexcept { return false; }
  void await_suspend(std::coroutine_handle<>) const noexcept {}
  void await_resume() const noexcept {}
};

template <class T>
concept Pollable = requires(const T& request) {
  { request->Done() } -> std::convertible_to<bool>;
};

}  // namespace detail

struct NextFrame {};
struct EndOfFrame {};  // after drawing
struct Seconds {       // of game time
  explicit Seconds(float count) : count(count) {}
  float count;
};

// Waits for a condition, checked once a frame: a named lambda, or a temporary one that captures only
// trivially copyable values.
template <class F>
struct Until {
  explicit Until(F condition) : condition(condition) {
    static_assert(std::is_trivially_copyable_v<F>, "name the condition first, then pass the variable");
  }
  F condition;
};
template <class F>
struct Until<F&> {
  explicit Until(F& condition) : condition(condition) {}
  F& condition;
};
template <class F>
Until(F&) -> Until<F&>;
template <class F>
requires(!std::is_lvalue_reference_v<F>)
Until(F&&) -> Until<F>;

// To stop a running task or to wait for it. May be kept for as long as one likes.
class TaskHandle {
 public:
  TaskHandle() = default;
  bool IsRunning() const { return run_ && !run_->isDone; }
  bool operator==(const TaskHandle&) const = default;

 private:
  friend class Task;
  friend class Tasks;
  explicit TaskHandle(std::shared_ptr<detail::Run> run) : run_(std::move(run)) {}
  std::shared_ptr<detail::Run> run_;
};

class [[nodiscard]] Task {
 public:
  struct promise_type;

  Task() = default;
  Task(Task&& other) noexcept = default;
  Task& operator=(Task&& other) noexcept;
  ~Task();

  TaskHandle Handle() const { return TaskHandle(run_); }

 private:
  friend class Tasks;
  explicit Task(std::shared_ptr<detail::Run> run) : run_(std::move(run)) {}
  std::shared_ptr<detail::Run> run_;
};

// All running tasks.
class Tasks {
 public:
  // Runs the first step; the handle may have ended already.
  static TaskHandle Start(Object* host, Task task);
  // Nothing happens for one that has ended. A step in progress runs on to its next wait.
  static void End(const TaskHandle& task);
  static void EndAll(const Object* host);

 private:
  friend class App;
  friend struct Task::promise_type;
  friend class Task;

  static void StepDue();         // in the order in which they were started
  static void StepEndOfFrame();  // those that wait for it
  static void Begin(std::shared_ptr<detail::Run> run, Object* host);
  static void Resume(detail::Run& run);
  static void Finish(detail::Run& run);
  static void End(detail::Run* run);
  static void Wait(detail::Run& run, detail::Run::Wait wait);
};

struct Task::promise_type {
  promise_type() = default;
  template <class... A>
  promise_type(const A&...) {}
  template <class T, class... A>
  requires std::derived_from<std::remove_cvref_t<T>, Object>  // g++ 12 deduces a reference
  promise_type(T& self, const A&...) {
    run->self = const_cast<std::remove_cvref_t<T>*>(&self);
    run->isMember = true;
  }

  Task get_return_object() {
    run->coroutine = std::coroutine_handle<promise_type>::from_promise(*this);
    return Task(run);
  }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();  // ends this task only

  detail::Pause await_transform(NextFrame) { return Begin(detail::Run::Wait::Frame); }
  detail::Pause await_transform(EndOfFrame) { return Begin(detail::Run::Wait::EndOfFrame); }
  detail::Pause await_transform(Seconds seconds);
  detail::Pause await_transform(Task& task);
  detail::Pause await_transform(const TaskHandle& task);
  void await_transform(Task&&) = delete;  // name the task first

  template <class F>
  struct Condition : detail::Pause {
    Condition(detail::Run& run, F condition) : run(run), condition(condition) {}
    void await_suspend(std::coroutine_handle<>) noexcept {
      run.state = this;
      run.isOver = [](const void* self) -> bool {
        return const_cast<Condition*>(static_cast<const Condition*>(self))->condition();
      };
    }
    detail::Run& run;
    F condition;
  };
  template <class F>
  Condition<F> await_transform(Until<F> until) {
    Begin(detail::Run::Wait::Condition);
    return {*run, until.condition};
  }

  // A request or load; one that is gone counts as done.
  template <class T>
  struct Polled {
    const T* request;
    bool operator()() const { return !*request || (*request)->Done(); }
  };
  template <detail::Pollable T>
  Condition<Polled<T>> await_transform(const T& request) {
    Begin(detail::Run::Wait::Condition);
    return {*run, {&request}};
  }
  template <detail::Pollable T>
  void await_transform(const T&& request) = delete;  // name the request first

  std::shared_ptr<detail::Run> run = std::make_shared<detail::Run>();

 private:
  detail::Pause Begin(detail::Run::Wait wait) {
    Tasks::Wait(*run, wait);
    return {};
  }
};

}  // namespace engine

// Arguments are taken by value; only a member's own object is a reference. So a lambda is no task.
template <class First, class... A>
struct std::coroutine_traits<engine::Task, First, A...> {
  static_assert(!std::is_reference_v<First> || std::is_base_of_v<engine::Object, std::remove_cvref_t<First>>,
                "a task is a free function or a member of an Object, and takes its arguments by value");
  static_assert((!std::is_reference_v<A> && ...), "a task takes its arguments by value");
  using promise_type = engine::Task::promise_type;
};
