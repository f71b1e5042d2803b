/*
 * Runs a function beside a stream when it is subscribed to, fails, completes, is cancelled or
 * ends, while the values themselves pass unchanged. Subscribing is caught by a source that wraps
 * the other; the rest are stages put in the pipe. All but the two end stages call the function
 * before they pass the signal on.
 */
#include "engine/base/Log.h"
#include "engine/rx/Operators.h"
#include "engine/rx/Piped.h"

// What is done beside the values of a stream.
namespace Engine::Rx {
namespace {

class OnSubscribeSource : public Source {
 public:
  OnSubscribeSource(Source* source, Function function) : _source(source), _function(function) {}

  void Start(const Held<Stage>& below) override {
    const Unit now;
    // Comes before the source starts, so the function has run before the first value can arrive.
    _function(&now, *below);
    Rx::Start(_source.Get(), below);
  }

 private:
  const Held<Source> _source;
  const Callee _function;
};

class OnErrorStage : public PassingStage {
 public:
  OnErrorStage(Held<Stage> below, const Callee& function) : PassingStage(std::move(below)), _function(function) {}

 private:
  void OnFail(const std::exception_ptr& error) override {
    _function(&error, *this);
    // The error goes on below after the function has seen it; this doesn't handle it.
    Stage::OnFail(error);
  }

  const Callee _function;
};

class OnCompletedStage : public PassingStage {
 public:
  OnCompletedStage(Held<Stage> below, const Callee& function) : PassingStage(std::move(below)), _function(function) {}

 private:
  void OnComplete() override {
    const Unit now;
    _function(&now, *this);
    Stage::OnComplete();
  }

  const Callee _function;
};

// At its end it is too late for an error to reach anybody.
class FinallyStage : public Rooted {
 public:
  FinallyStage(Held<Stage> below, const Callee& function) : Rooted(std::move(below)), _function(function) {}

 protected:
  void OnEnd() override {
    Rooted::OnEnd();
    // The stage gives up the function before the call, so what it holds is released when this
    // returns.
    const Callee function = std::exchange(_function, {});
    const Unit now;
    try {
      function(&now, *this);
    } catch (...) {
      LogException(std::current_exception(), "At the end of a stream");
    }
  }

 private:
  Callee _function;
};

class OnCancelStage : public FinallyStage {
 public:
  using FinallyStage::FinallyStage;

 private:
  void OnEnd() override {
    // Closed from above, the stage ends without calling the function; otherwise it acts as Finally
    // does.
    if (ClosedFromAbove()) {
      Rooted::OnEnd();
    } else {
      FinallyStage::OnEnd();
    }
  }
};

}  // namespace

// Like the other four, it is noexcept: an exception while building ends the program.
Source* DoOnSubscribe(Source* source, Function function) noexcept {
  return New<OnSubscribeSource>(source, function).HandOver();
}

Source* DoOnError(Source* source, Function function) noexcept { return Pipe<OnErrorStage>(source, Callee(function)); }

Source* DoOnCompleted(Source* source, Function function) noexcept {
  return Pipe<OnCompletedStage>(source, Callee(function));
}

Source* DoOnCancel(Source* source, Function function) noexcept { return Pipe<OnCancelStage>(source, Callee(function)); }

Source* Finally(Source* source, Function function) noexcept { return Pipe<FinallyStage>(source, Callee(function)); }

}  // namespace Engine::Rx
