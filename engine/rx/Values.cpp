/*
 * Filters, changes or counts the values of one stream as they come, without waiting. ThroughStage
 * leaves the decision to a function such as those in Typed.h, and StatefulStage adds the memory
 * that such a function reads through State. The other stages do their own work and need at most a
 * type to copy values with. The functions at the end wrap the stages into sources or operations.
 */
#include "engine/rx/Operators.h"
#include "engine/rx/Piped.h"

// What happens to the values of one stream.
namespace Engine {
namespace Rx {
namespace {

class ThroughStage : public Stage {
 public:
  ThroughStage(Held<Stage> below, const Callee& function) : Stage(std::move(below)), _function(function) {}

 private:
  // The function gets the stage itself and decides whether to pass something, finish or do
  // nothing.
  void OnNext(const void* value) override { _function(value, *this); }
  void OnEnd() override {
    Stage::OnEnd();
    _function = {};
  }

  Callee _function;
};

// Copies the starting state, so stages made from the same box don't disturb each other.
class StatefulStage : public ThroughStage {
 public:
  StatefulStage(Held<Stage> below, const Callee& function, const ValueType* type, const Held<Box>& state)
      : ThroughStage(std::move(below), function), _state(Held<Box>::Adopt(Box::MakeCopy(*type, state->Content()))) {}

  void* State() override { return _state->Content(); }

 private:
  const Held<Box> _state;
};

// Compares with the previous value alone, not with all earlier ones: 1, 1, 2, 1 gives 1, 2, 1.
class DistinctStage : public Stage {
 public:
  DistinctStage(Held<Stage> below, const ValueType* type, Equality equals)
      : Stage(std::move(below)), _type(*type), _equals(equals) {}

 private:
  void OnNext(const void* value) override {
    if (_previous && _equals(_previous->Content(), value)) return;
    // Kept before Pass, so a nested value is compared with this one.
    Store(_previous, _type, value);
    Pass(value);
  }

  const ValueType& _type;
  const Equality _equals;
  Held<Box> _previous;
};

class TakeStage : public Stage {
 public:
  TakeStage(Held<Stage> below, std::int64_t count) : Stage(std::move(below)), _left(count) {}

 private:
  // Counts before it delivers: what comes from inside the last delivery is one too many.
  void OnNext(const void* value) override {
    if (_left == 0) return;
    // With a count of 1, the first value brings _left to 0 and is delivered; a value sent from
    // inside that delivery returns above, and then the stream finishes.
    const bool last = --_left == 0;
    Pass(value);
    if (last) Finish();
  }

  std::int64_t _left;
};

// A count of zero or less skips nothing.
class SkipStage : public Stage {
 public:
  SkipStage(Held<Stage> below, std::int64_t count) : Stage(std::move(below)), _left(count) {}

 private:
  void OnNext(const void* value) override {
    if (_left > 0) {
      --_left;
    } else {
      Pass(value);
    }
  }

  std::int64_t _left;
};

// Nothing goes out before the completion. A stream without values just completes.
class LastStage : public Stage {
 public:
  LastStage(Held<Stage> below, const ValueType* type) : Stage(std::move(below)), _type(*type) {}

 private:
  void OnNext(const void* value) override { Store(_last, _type, value); }
  void OnComplete() override {
    if (_last) Pass(_last->Content());
    Stage::OnComplete();
  }

  const ValueType& _type;
  Held<Box> _last;
};

}  // namespace

Source* Through(Source* source, Function function) noexcept { return Pipe<ThroughStage>(source, Callee(function)); }

// Takes over the caller's reference to the state.
Source* ThroughWithState(Source* source, Function function, const ValueType& type, Box* state) noexcept {
  return Pipe<StatefulStage>(source, Callee(function), &type, Held<Box>::Adopt(state));
}

Source* Distinct(Source* source, const ValueType& type, Equality equals) noexcept {
  return Pipe<DistinctStage>(source, &type, equals);
}

}  // namespace Rx

Rx::Operation Take(int count) {
  return {.make = [](Rx::Source* source, const Rx::Operation& take, const Rx::ValueType&) -> Rx::Source* {
            // TakeStage needs a positive count: from 0 it would drop values without finishing, and
            // from -1 it would count down past zero and pass on everything.
            if (take.count <= 0) return nullptr;
            return Rx::Pipe<Rx::TakeStage>(source, take.count);
          },
          .count = count};
}

Rx::Operation Skip(int count) {
  return {.make = [](Rx::Source* source, const Rx::Operation& skip,
                     const Rx::ValueType&) { return Rx::Pipe<Rx::SkipStage>(source, skip.count); },
          .count = count};
}

Rx::Operation Last() {
  return {.make = [](Rx::Source* source, const Rx::Operation&, const Rx::ValueType& type) {
    return Rx::Pipe<Rx::LastStage>(source, &type);
  }};
}

}  // namespace Engine
