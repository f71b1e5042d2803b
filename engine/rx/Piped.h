#pragma once

#include <tuple>
#include <utility>

#include "engine/rx/Core.h"
#include "engine/rx/Stage.h"

// For the source files of operators.
namespace Engine::Rx {

// A function with its callable, which stays alive through a call that lets go of it.
class Callee {
 public:
  Callee() = default;
  Callee(Function function) : _call(function.call), _callable(Held<Box>::Adopt(function.callable)) {}

  explicit operator bool() const { return _call; }
  void* Content() const { return ContentOf(_callable); }
  void operator()(const void* value, Stage& stage) const {
    const Held<Box> callable = _callable;
    _call(ContentOf(callable), value, stage);
  }

 private:
  Function::Call _call = nullptr;
  Held<Box> _callable;
};

// An operator with one source: puts a stage S above each subscriber and asks the source for the rest.
template <class S, class... Settings>
class Piped : public Source {
 public:
  explicit Piped(Source* source, Settings... settings) : _source(source), _settings(std::move(settings)...) {}

  void Start(const Held<Stage>& below) override {
    const auto stage = std::apply([&](const Settings&... settings) { return New<S>(below, settings...); }, _settings);
    Rx::Start(_source.Get(), stage);
  }

 private:
  const Held<Source> _source;
  const std::tuple<Settings...> _settings;
};

template <class S, class... Settings>
Source* Pipe(Source* source, Settings... settings) {
  return New<Piped<S, Settings...>>(source, std::move(settings)...).HandOver();
}

// Passes on what it is told.
class PassingStage : public Stage {
 public:
  using Stage::Stage;

 protected:
  void OnNext(const void* value) override { Pass(value); }
};

// A stage with something to do at its end: it stays until then, though nothing above may hold it.
class Rooted : public PassingStage {
 public:
  explicit Rooted(Held<Stage> below) : PassingStage(std::move(below)), _self(this) {}

 protected:
  void OnFail(const std::exception_ptr& error) override {
    Stage::OnFail(error);
    End();
  }
  void OnComplete() override {
    Stage::OnComplete();
    End();
  }
  void OnAbandoned() override { End(); }
  void OnEnd() override {
    Stage::OnEnd();
    _self = nullptr;
  }

 private:
  Held<Stage> _self;
};

}  // namespace Engine::Rx
