#pragma once

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

// Work that would hold up a frame, done beside it. Results come back on the thread that polls.
class Workers {
 public:
  explicit Workers(int threads = 2);
  // Waits for what is running. What hasn't begun, and results that nobody polled, are dropped.
  ~Workers();
  Workers(const Workers&) = delete;
  Workers& operator=(const Workers&) = delete;

  // Runs `work` on a worker, then one of the others during a later Poll: `done` with what the work returned, `failed`
  // with what it threw.
  template <class Work, class Done>
  void Run(Work work, Done done, std::function<void(std::exception_ptr)> failed) {
    Enqueue([work = std::move(work), done = std::move(done), failed = std::move(failed)]() mutable -> Reply {
      try {
        if constexpr (std::is_void_v<std::invoke_result_t<Work&>>) {
          work();
          return std::move(done);
        } else {
          auto result = std::make_shared<std::invoke_result_t<Work&>>(work());
          return [result, done = std::move(done)]() mutable { done(std::move(*result)); };
        }
      } catch (...) {
        return [error = std::current_exception(), failed = std::move(failed)] { failed(error); };
      }
    });
  }

  // Hands over what is finished, in the order in which it finished. Once a frame, always on the same thread.
  void Poll();
  // Nothing is queued, running or waiting to be polled.
  bool Idle() const;

 private:
  using Reply = std::function<void()>;
  using Job = std::function<Reply()>;

  void Enqueue(Job job);
  void Serve();

  mutable std::mutex _mutex;
  std::condition_variable _jobsWaiting;
  std::deque<Job> _jobs;
  std::deque<Reply> _replies;
  std::size_t _running = 0;
  bool _ending = false;
  std::vector<std::thread> _threads;
};

}  // namespace Engine
