#pragma once
// A sequence that waits, written as one function: co_await frames(n), ms(n), until(condition, limit) or another
// Routine. The main thread resumes it once a tick inside the TAB that started it (tabs/tab.h: start); it ends with that
// TAB's session. Write it as a named function that takes its arguments by value. Hold no scope (TAB, clip) over a
// co_await, and build no capturing lambda but [&] inside one: the compiler copies anything else wrongly.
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

  // Resumes it when what it waits for has come. Throws what the routine threw.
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

  // co_await another routine: runs it to its end first.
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

// Without a result, so that it can't stand in a condition: g++ 12 corrupts memory there.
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
  bool await_resume() { return ready(); }  // whether the condition came true in time
};
template <class F>
Until until(F f, std::int64_t limitMs) {
  static_assert(std::is_trivially_copyable_v<F>, "capture by reference only");
  return {steadyMs() + limitMs, std::function<bool()>(f)};
}

// The running routines of one owner. A routine may start others, or clear the very list it runs in: its frame is freed
// only after it has returned.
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
