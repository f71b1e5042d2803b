/*
 * Takes jobs from a queue on a fixed set of threads and queues a reply for each, which Poll then
 * calls on the thread that polls. One mutex guards both queues, the count and the ending flag, and
 * it is released while a job or a reply runs.
 */
#include "engine/base/Threads.h"

namespace Engine {

Workers::Workers(int threads) {
  for (int i = 0; i < threads; ++i) _threads.emplace_back([this] { Serve(); });
}

Workers::~Workers() {
  {
    std::lock_guard lock(_mutex);
    _ending = true;
  }
  _jobsWaiting.notify_all();
  for (std::thread& thread : _threads) thread.join();
}

void Workers::Enqueue(Job job) {
  {
    std::lock_guard lock(_mutex);
    _jobs.push_back(std::move(job));
  }
  _jobsWaiting.notify_one();
}

void Workers::Serve() {
  std::unique_lock lock(_mutex);
  for (;;) {
    _jobsWaiting.wait(lock, [this] { return _ending || !_jobs.empty(); });
    if (_ending) return;
    Job job = std::move(_jobs.front());
    _jobs.pop_front();
    ++_running;
    lock.unlock();
    Reply reply = job();
    // Frees what the work had captured before the lock is taken again.
    job = nullptr;
    lock.lock();
    --_running;
    _replies.push_back(std::move(reply));
  }
}

void Workers::Poll() {
  std::deque<Reply> replies;
  {
    std::lock_guard lock(_mutex);
    replies.swap(_replies);
  }
  // Called without the lock, so a reply may queue new work.
  for (Reply& reply : replies) reply();
}

bool Workers::Idle() const {
  std::lock_guard lock(_mutex);
  return _jobs.empty() && _replies.empty() && _running == 0;
}

}  // namespace Engine
