#pragma once
// A coroutine on the main thread that can wait: co_await frames(n), ms(n), until(condition, limit) or another Routine.
// Begin it with start() of tabs/tab.h. It then continues at the first tick after its wait is over, for the account that
// has started it. It is dropped when the states of that account are reset (Moment::TabReset), but not when only the
// connection is lost.
// Write it as a named function that takes its arguments by value. Don't hold a ClientManager::Inside or a ClipScope
// across a co_await. Inside a routine, lambdas may capture only with [&]: g++ 12 copies other captures wrongly.
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/environment.h"

class [[nodiscard]] Routine {
 public:
  struct promise_type {
    promise_type() = default;  // without it, g++ 12 sets `ticks` to the first argument of the routine
    int ticks = 0;
    std::int64_t wake = 0;
    std::function<bool()> ready;
    std::coroutine_handle<> parent, top;
    promise_type* root = this;
    std::exception_ptr error;

    Routine get_return_object() {
      auto h = std::coroutine_handle<promise_type>::from_promise(*this);
      top = h;
      return Routine(h);
    }
    struct Final {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> h) noexcept {
        auto& p = h.promise();
        if (!p.parent) return std::noop_coroutine();
        p.root->top = p.parent;
        return p.parent;
      }
      void await_resume() noexcept {}
    };
    std::suspend_always initial_suspend() noexcept { return {}; }
    Final final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
  };
  using Handle = std::coroutine_handle<promise_type>;

  explicit Routine(Handle h) : h_(h) {}
  Routine(Routine&& o) noexcept : h_(std::exchange(o.h_, {})) {}
  Routine& operator=(Routine&& o) noexcept {
    std::swap(h_, o.h_);
    return *this;
  }
  ~Routine() {
    if (h_) h_.destroy();
  }

  bool done() const { return !h_ || h_.done(); }

  // Continues the routine if its wait is over. Throws what the routine has thrown.
  void step() {
    auto& p = h_.promise();
    if (p.ticks > 0 && --p.ticks > 0) return;
    const bool isReady = p.ready && p.ready();
    if (!isReady && (p.wake > steadyMs() || (p.ready && p.wake == 0))) return;
    p.ready = nullptr;
    p.wake = 0;
    p.top.resume();
    if (h_.done() && p.error) std::rethrow_exception(p.error);
  }

  // Makes co_await wait until the other routine has ended.
  auto operator co_await() && {
    struct Inner {
      Handle h;
      bool await_ready() { return false; }
      std::coroutine_handle<> await_suspend(Handle me) {
        auto* root = me.promise().root;
        h.promise().parent = me;
        h.promise().root = root;
        root->top = h;
        return h;
      }
      void await_resume() {
        if (h.promise().error) std::rethrow_exception(h.promise().error);
      }
    };
    return Inner{h_};
  }

 private:
  Handle h_;
};

// The result of frames() and ms(). A co_await of it has no value, so that nobody can write it in a condition: g++ 12
// miscompiles some conditions with a co_await.
struct Wait {
  int ticks = 0;
  std::int64_t wake = 0;
  bool await_ready() { return false; }
  void await_suspend(Routine::Handle h) {
    auto* root = h.promise().root;
    root->ticks = ticks;
    root->wake = wake;
  }
  void await_resume() {}
};
inline Wait frames(int n) { return {n, 0}; }
inline Wait ms(std::int64_t n) { return {0, steadyMs() + n}; }

struct Until {
  std::int64_t wake = 0;
  std::function<bool()> ready;
  bool await_ready() { return false; }
  void await_suspend(Routine::Handle h) {
    auto* root = h.promise().root;
    root->wake = wake;
    root->ready = ready;
  }
  bool await_resume() { return ready(); }  // false after a timeout
};
template <class F>
Until until(F f, std::int64_t limitMs) {
  static_assert(std::is_trivially_copyable_v<F>, "capture by reference only");
  return {steadyMs() + limitMs, std::function<bool()>(f)};
}

// A list of running routines. A routine may start others or clear the list: step() deletes a routine only after it has
// paused or ended.
class Routines {
 public:
  void start(Routine r) { list_.push_back(std::move(r)); }
  void step();
  void clear() {
    generation_++;
    list_.clear();
  }
  bool isEmpty() const { return list_.empty(); }

 private:
  std::vector<Routine> list_;
  int generation_ = 0;
};
