/*
 * Turns the frame loop's clock into calls to waiting tasks. BeginFrame stores the frame number and
 * both times. MomentAfter adds a wait to them, and Add puts the task on the heap of its unit,
 * where RunDue finds it once the moment is reached. Tasks that repeat sit in plain lists that
 * RunAll walks. Slow jobs go to worker threads and come back through FinishJobs at the start of
 * the frame timers. Ending a task doesn't take it out of its container: it is skipped there and
 * dropped later.
 */
#include "engine/rx/Scheduler.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Threads.h"

namespace Engine {
namespace {

Scheduler* current = nullptr;

class Repeated : public Rx::Task {
 public:
  explicit Repeated(Rx::Callback callback) : _callback(std::move(callback)) {}
  void Run() override { _callback(); }

 private:
  void OnEnd() override {
    _callback = [] {};
  }

  Rx::Callback _callback;
};

class Once : public Rx::Task {
 public:
  explicit Once(Rx::Callback callback) : _callback(std::move(callback)) {}
  void Run() override {
    // A copy, because End() replaces _callback through OnEnd. Ending first means that the task
    // already counts as ended while the callback runs, even if that throws.
    const Rx::Callback callback = _callback;
    End();
    callback();
  }

 private:
  void OnEnd() override {
    _callback = [] {};
  }

  Rx::Callback _callback;
};

void RunGuarded(Rx::Task& task) {
  if (task.Ended()) return;
  try {
    task.Run();
  } catch (...) {
    LogException(std::current_exception(), "In a scheduled call");
  }
}

// Standard heaps keep the greatest element in front, so this compares backwards: the earliest
// moment comes out first, and of equal moments the lowest order.
constexpr auto Later = [](const auto& a, const auto& b) { return a.at != b.at ? a.at > b.at : a.order > b.order; };

}  // namespace

Scheduler& Scheduler::Current() {
  if (!current) throw std::logic_error("Nothing can wait: no scheduler runs");
  return *current;
}

void Scheduler::SetCurrent(Scheduler* scheduler) { current = scheduler; }

void Scheduler::CountLiving(int more) noexcept {
  if (current) current->_living += more;
}

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

Scheduler::Moment Scheduler::MomentAfter(Wait wait) const {
  switch (wait.unit) {
    case Wait::Unit::Seconds: return {wait.unit, _time + wait.amount};
    case Wait::Unit::RealSeconds: return {wait.unit, _realTime + wait.amount};
    // Frames and EndOfFrames both count in frames: in frame 5, Frames(1) gives 6, and Frames(0)
    // gives 5, which is still reached in frame 6 if this frame's timers are over.
    default: return {wait.unit, static_cast<double>(_frame) + wait.amount};
  }
}

bool Scheduler::Reached(Moment moment) const {
  // Sums of frame times miss round figures by a hair: three frames of 1/30 s are 0.1 s.
  constexpr double hair = 1e-6;
  return moment.at <= Now(moment.unit).at + hair;
}

void Scheduler::Add(Moment moment, Rx::Held<Rx::Task> task) {
  std::vector<Waiting>& waiting = _waiting[static_cast<int>(moment.unit)];
  if (waiting.size() == waiting.capacity()) {
    // Long waits that were ended would pile up: they go before more room is taken.
    const auto left = static_cast<std::size_t>(
        std::count_if(waiting.begin(), waiting.end(), [](const Waiting& one) { return !one.task->Ended(); }));
    std::vector<Waiting> alive;
    // Leaves room for as many again as are alive: 16 entries with 3 alive get a capacity of 16, 16
    // alive get 32. So this cleanup doesn't come back at the next Add.
    alive.reserve(std::max<std::size_t>(16, left * 2));
    for (Waiting& one : waiting) {
      if (!one.task->Ended()) alive.push_back(std::move(one));
    }
    std::make_heap(alive.begin(), alive.end(), Later);
    waiting.swap(alive);
  }
  waiting.push_back({moment.at, ++_order, std::move(task)});
  std::push_heap(waiting.begin(), waiting.end(), Later);
}

void Scheduler::AddEveryFrame(Rx::Held<Rx::Task> task) { _everyFrame.push_back(std::move(task)); }
void Scheduler::AddEveryFixedStep(Rx::Held<Rx::Task> task) { _everyFixedStep.push_back(std::move(task)); }

Subscription Scheduler::After(Wait wait, Rx::Callback callback) {
  const Rx::Held<Rx::Task> task = Rx::New<Once>(std::move(callback));
  Add(MomentAfter(wait), task);
  return Subscription(task);
}

Subscription Scheduler::EveryFrame(Rx::Callback callback) {
  AddEveryFrame(Rx::New<Repeated>(std::move(callback)));
  return Subscription(_everyFrame.back());
}

Subscription Scheduler::EveryFixedStep(Rx::Callback callback) {
  AddEveryFixedStep(Rx::New<Repeated>(std::move(callback)));
  return Subscription(_everyFixedStep.back());
}

void Scheduler::RunBesideFrames(Rx::Held<Job> job) {
  if (!_workers) _workers = std::make_unique<Workers>();
  // The worker's lambdas carry only this bare pointer. The entry in _jobs keeps the job alive
  // until FinishJobs sees _finished.
  Job* const running = job.Get();
  _jobs.push_back(std::move(job));
  const auto finish = [running](std::exception_ptr error) {
    running->_error = std::move(error);
    running->_finished = true;
  };
  _workers->Run([running] { running->Work(); }, [finish] { finish(nullptr); }, finish);
}

void Scheduler::FinishJobs() {
  if (_jobs.empty()) return;
  const auto finished = [](const Rx::Held<Job>& job) { return job->_finished; };
  _workers->Poll();
  while (_waitsForJobs && !std::all_of(_jobs.begin(), _jobs.end(), finished)) {
    std::this_thread::sleep_for(std::chrono::microseconds(100));
    _workers->Poll();
  }
  // Finished jobs leave _jobs before any Done is called, since Done may begin another job and so
  // change that list.
  std::vector<Rx::Held<Job>> done;
  std::copy_if(_jobs.begin(), _jobs.end(), std::back_inserter(done), finished);
  std::erase_if(_jobs, finished);
  for (const Rx::Held<Job>& job : done) job->Done(job->_error);
}

void Scheduler::BeginFrame(double time, double realTime) {
  ++_frame;
  _time = time;
  _realTime = realTime;
}

void Scheduler::RunFixedStep() { RunAll(_everyFixedStep); }

void Scheduler::RunFrameTimers() {
  // Taken before anything runs: what jobs or tasks register from here on has a higher order and
  // waits for a later pass, even with Frames(0).
  const std::uint64_t last = _order;
  FinishJobs();
  RunAll(_everyFrame);
  RunDue(Wait::Unit::Frames, last);
  RunDue(Wait::Unit::Seconds, last);
  RunDue(Wait::Unit::RealSeconds, last);
}

void Scheduler::RunEndOfFrame() { RunDue(Wait::Unit::EndOfFrames, _order); }

void Scheduler::RunDue(Wait::Unit unit, std::uint64_t last) {
  std::vector<Waiting>& waiting = _waiting[static_cast<int>(unit)];
  std::vector<Waiting> registeredMeanwhile;
  while (!waiting.empty() && Reached({unit, waiting.front().at})) {
    std::pop_heap(waiting.begin(), waiting.end(), Later);
    Waiting due = std::move(waiting.back());
    waiting.pop_back();
    if (due.order > last) {
      // Set aside until the loop is over. Back on the heap at once, it would be in front again and
      // the loop would never end.
      registeredMeanwhile.push_back(std::move(due));
    } else {
      RunGuarded(*due.task);
    }
  }
  for (Waiting& one : registeredMeanwhile) {
    waiting.push_back(std::move(one));
    std::push_heap(waiting.begin(), waiting.end(), Later);
  }
}

// Those that join meanwhile are not called yet.
void Scheduler::RunAll(Tasks& tasks) {
  // By index and with a fixed count, because a task may append to this list and move its storage.
  for (std::size_t i = 0, count = tasks.size(); i < count; ++i) {
    const Rx::Held<Rx::Task> task = tasks[i];
    RunGuarded(*task);
  }
  std::erase_if(tasks, [](const Rx::Held<Rx::Task>& task) { return task->Ended(); });
}

ManualScheduler::ManualScheduler() {
  SetCurrent(this);
  SetWaitsForJobs(true);
}

ManualScheduler::~ManualScheduler() { SetCurrent(nullptr); }

void ManualScheduler::RunFrames(int count, double secondsEach) {
  for (int i = 0; i < count; ++i) {
    BeginFrame(Time() + secondsEach, RealTime() + secondsEach);
    RunFixedStep();
    RunFrameTimers();
    RunEndOfFrame();
  }
}

}  // namespace Engine
