/*
 * Joins several sources into one stream, side by side or one after another. A Junction is the
 * stage of one subscription: Hear gives it a Leg for each source, and what a leg hears goes to
 * OnLegNext, OnLegFail or OnLegComplete, where the subclasses differ. Legs hold their junction,
 * which knows them by bare pointers, so the two don't keep each other alive. A source may speak or
 * complete inside Hear, so counters and flags are set before it. SharedSource goes the other way
 * and lets many subscribers hear one source.
 */
#include <algorithm>
#include <deque>

#include "engine/rx/Operators.h"
#include "engine/rx/Piped.h"

// What makes one stream of several.
namespace Engine {
namespace Rx {
namespace {

// A stage that hears several sources, each through a leg of its own.
class Junction : public Stage {
 public:
  class Leg : public Stage {
   public:
    // A leg has no stage below it, so it overrides each handler that would otherwise use Below().
    Leg(Held<Junction> junction, std::size_t number) : Stage(nullptr), number(number), _junction(std::move(junction)) {}
    ~Leg() override { _junction->Forget(this); }

    const std::size_t number;

   private:
    void OnNext(const void* value) override { _junction->OnLegNext(*this, value); }
    void OnFail(const std::exception_ptr& error) override {
      // Ended first, so the old source is done with before the junction reacts, perhaps by
      // subscribing again as Retry does.
      End();
      _junction->OnLegFail(*this, error);
    }
    void OnComplete() override {
      End();
      _junction->OnLegComplete(*this);
    }
    // Catches what the junction's own handlers throw, such as the callable of Catch, and makes it
    // the error of the whole stream.
    void OnThrown(const std::exception_ptr& error) override { _junction->Below()->Fail(error); }

    const Held<Junction> _junction;
  };

  using Stage::Stage;

 protected:
  void Hear(Source* source, std::size_t number = 0) {
    if (Ended() || Below()->Closed()) return;
    const auto leg = New<Leg>(Held<Junction>(this), number);
    // Listed before the start, since a source that speaks at once may cause EndLegs while Start is
    // still running.
    _legs.push_back(leg.Get());
    Rx::Start(source, leg);
  }
  // All but the given one.
  void EndLegs(const Leg* but = nullptr) {
    // Ending a leg may destroy it, and its destructor erases it from _legs. The holds gathered
    // here keep the legs alive and the loop off the changing list.
    std::vector<Held<Leg>> legs;
    for (Leg* leg : _legs) {
      if (leg != but) legs.emplace_back(leg);
    }
    for (const Held<Leg>& leg : legs) leg->End();
  }

  void OnNext(const void*) override {}
  void OnEnd() override {
    Stage::OnEnd();
    EndLegs();
  }
  // Unless a subclass says otherwise, values pass straight through and the first leg to fail or
  // complete closes the whole stream.
  virtual void OnLegNext(Leg&, const void* value) { Pass(value); }
  virtual void OnLegFail(Leg&, const std::exception_ptr& error) { Below()->Fail(error); }
  virtual void OnLegComplete(Leg&) { Below()->Complete(); }

 private:
  void Forget(Leg* leg) { std::erase(_legs, leg); }

  std::vector<Leg*> _legs;  // held by their sources
};

class Choice {
 public:
  explicit Choice(Chooser chooser) : _choose(chooser.choose), _callable(Held<Box>::Adopt(chooser.callable)) {}

  Held<Source> operator()(const void* value) const {
    // A hold of its own, so the callable outlasts the call even if this Choice doesn't.
    const Held<Box> callable = _callable;
    return Held<Source>::Adopt(_choose(ContentOf(callable), value));
  }

 private:
  Source* (*_choose)(void* callable, const void* value);
  Held<Box> _callable;
};

// Opens a source for each value, at most `limit` at a time. Example with a limit of 2: A and B
// open at once, C is copied and waits; when A completes, _running drops to 1 and C is opened.
class FlattenStage : public Junction {
 public:
  FlattenStage(Held<Stage> below, const Choice& choose, const ValueType* type, std::size_t limit)
      : Junction(std::move(below)), _choose(choose), _type(*type), _limit(limit) {}

 private:
  void OnNext(const void* value) override {
    // A value must also queue while others wait, even if there is room, or it would overtake them.
    if (_running < _limit && _waiting.empty()) {
      Open(value);
    } else {
      // The pointer is good for this call only, so what waits has to be a copy.
      _waiting.push_back(Held<Box>::Adopt(Box::MakeCopy(_type, value)));
    }
  }
  void OnComplete() override { FinishIfDone(); }
  void OnLegComplete(Leg&) override {
    --_running;
    RunWaiting();
  }
  void OnEnd() override {
    _waiting.clear();
    Junction::OnEnd();
  }

  void Open(const void* value) {
    // Counted before Hear, because a source that completes at once takes the count down again
    // inside it.
    ++_running;
    const Held<Source> source = _choose(value);
    Hear(source.Get());
  }
  // In a loop, not from inside each other: many may complete at once.
  void RunWaiting() {
    // A source opened by the loop below may complete at once and come back here. That inner call
    // returns, and the outer loop finds the lowered count and goes on, so the stack doesn't grow
    // with the queue.
    if (std::exchange(_runsWaiting, true)) return;
    while (_running < _limit && !_waiting.empty() && !Ended()) {
      const Held<Box> value = std::move(_waiting.front());
      _waiting.pop_front();
      Open(value->Content());
    }
    _runsWaiting = false;
    FinishIfDone();
  }
  // Three things must hold: nothing more comes from above, no source runs and no value waits. It
  // is asked both when the values complete and after a source has, since either may be last.
  void FinishIfDone() {
    if (ClosedFromAbove() && _running == 0 && _waiting.empty()) Below()->Complete();
  }

  const Choice _choose;
  const ValueType& _type;
  const std::size_t _limit;
  std::size_t _running = 0;
  std::deque<Held<Box>> _waiting;
  bool _runsWaiting = false;
};

class SwitchStage : public Junction {
 public:
  SwitchStage(Held<Stage> below, const Choice& choose) : Junction(std::move(below)), _choose(choose) {}

 private:
  void OnNext(const void* value) override {
    // Numbers the legs so that a late word from an old one can be told apart. Example: the second
    // value makes _latest 2, and a completion from leg 1 is then ignored.
    const std::size_t number = ++_latest;
    EndLegs();
    const Held<Source> source = _choose(value);
    if (number != _latest) return;  // a newer one came from inside the function
    _running = true;
    Hear(source.Get(), number);
  }
  // The last source may still be running when the values are over; then its completion closes the
  // stream.
  void OnComplete() override {
    if (!_running) Below()->Complete();
  }
  void OnLegComplete(Leg& leg) override {
    if (leg.number != _latest) return;
    _running = false;
    if (ClosedFromAbove()) Below()->Complete();
  }

  const Choice _choose;
  std::size_t _latest = 0;
  bool _running = false;
};

class CatchStage : public Junction {
 public:
  CatchStage(Held<Stage> below, const Choice& choose) : Junction(std::move(below)), _choose(choose) {}
  void Begin(Source* source) { Hear(source, First); }

 private:
  enum : std::size_t { First, Second };

  // The callable gets a pointer to the exception and names the source to go on with. That one is
  // heard as Second, and its error goes down as it is, so there is one rescue for each
  // subscription.
  void OnLegFail(Leg& leg, const std::exception_ptr& error) override {
    if (leg.number == Second) return Below()->Fail(error);
    const Held<Source> next = _choose(&error);
    Hear(next.Get(), Second);
  }

  const Choice _choose;
};

// The number counts all attempts, the first included. Example with 3: Begin leaves 2, two failures
// bring it to 1 and then 0, and the third failure is passed down. With 0 the source is still tried
// once.
class RetryStage : public Junction {
 public:
  RetryStage(Held<Stage> below, std::int64_t attempts) : Junction(std::move(below)), _attempts(attempts) {}
  void Begin(Source* source) {
    _source = Held<Source>(source);
    Try();
  }

 private:
  void Try() {
    --_attempts;
    // OnEnd clears _source and may run during Hear, so the source needs another hold here.
    const Held<Source> source = _source;
    Hear(source.Get());
  }
  void OnLegFail(Leg&, const std::exception_ptr& error) override {
    if (_attempts <= 0) return Below()->Fail(error);
    Try();
  }
  void OnEnd() override {
    _source = nullptr;
    Junction::OnEnd();
  }

  Held<Source> _source;
  std::int64_t _attempts;
};

// The values of several streams side by side.
class TogetherStage : public Junction {
 public:
  // A leg's number is the index of its source in _parts, _boxes and _values alike. A null in
  // _values means that this source has said nothing yet.
  TogetherStage(Held<Stage> below, const Parts& parts, Build build)
      : Junction(std::move(below)), _parts(parts), _boxes(parts.size()), _values(parts.size()), _build(build) {}

  void Begin(const std::vector<Held<Source>>& sources) {
    for (std::size_t i = 0; i < sources.size(); ++i) Hear(sources[i].Get(), i);
    // Without sources no leg will ever complete, so the end is announced here. WhenAll then builds
    // from zero values, while CombineLatest just completes.
    if (sources.empty()) OnAllCompleted();
  }

 protected:
  void OnLegNext(Leg& leg, const void* value) override {
    // Each source's latest value is kept as a copy, since it is needed again when another source
    // speaks.
    Store(_boxes[leg.number], *_parts[leg.number].type, value);
    _values[leg.number] = _boxes[leg.number]->Content();
  }
  void OnLegComplete(Leg&) override {
    if (++_completed == _parts.size()) OnAllCompleted();
  }
  virtual void OnAllCompleted() { Below()->Complete(); }

  bool Has(std::size_t number) const { return _values[number]; }
  void PassIfComplete() {
    if (std::find(_values.begin(), _values.end(), nullptr) == _values.end()) {
      _build(_values.data(), _values.size(), *this);
    }
  }
  // For sources that completed without a value. Where missing() gives null the gap stays, and
  // PassIfComplete then builds nothing.
  void FillGaps() {
    for (std::size_t i = 0; i < _values.size(); ++i) {
      if (!_values[i]) _values[i] = _parts[i].missing();
    }
  }

 private:
  const Parts _parts;  // for their types: a running stage holds no sources
  std::vector<Held<Box>> _boxes;
  std::vector<const void*> _values;
  const Build _build;
  std::size_t _completed = 0;
};

class CombineLatestStage : public TogetherStage {
 public:
  using TogetherStage::TogetherStage;

 private:
  // Example: A says 1 and nothing is passed; B says x and (1, x) goes down; A says 2 and (2, x)
  // follows.
  void OnLegNext(Leg& leg, const void* value) override {
    TogetherStage::OnLegNext(leg, value);
    PassIfComplete();
  }
  void OnLegComplete(Leg& leg) override {
    if (!Has(leg.number)) return Below()->Complete();  // no combination can ever come
    TogetherStage::OnLegComplete(leg);
  }
};

class WhenAllStage : public TogetherStage {
 public:
  using TogetherStage::TogetherStage;

 private:
  void OnAllCompleted() override {
    FillGaps();
    PassIfComplete();
    Below()->Complete();
  }
};

template <class S>
class TogetherSource : public Source {
 public:
  TogetherSource(const Parts& parts, Build build) : _parts(parts), _build(build) {
    for (const Part& part : parts) _sources.emplace_back(part.source);
  }

  void Start(const Held<Stage>& below) override { New<S>(below, _parts, _build)->Begin(_sources); }

 private:
  const Parts _parts;
  const Build _build;
  std::vector<Held<Source>> _sources;
};

class FirstOfStage : public Junction {
 public:
  using Junction::Junction;

  void Begin(const std::vector<Held<Source>>& sources) {
    // Once a source has spoken inside Hear, those after it aren't subscribed to at all.
    for (std::size_t i = 0; i < sources.size() && !_chosen; ++i) Hear(sources[i].Get());
    if (sources.empty()) Below()->Complete();
  }

 private:
  void OnLegNext(Leg& leg, const void* value) override {
    Choose(leg);
    Pass(value);
  }
  void OnLegFail(Leg& leg, const std::exception_ptr& error) override {
    Choose(leg);
    Below()->Fail(error);
  }
  // A completion counts as a first word too: an empty source can win, and the stream is then
  // empty.
  void OnLegComplete(Leg& leg) override {
    Choose(leg);
    Below()->Complete();
  }
  void Choose(Leg& leg) {
    // The first to speak ends the others before its word goes down; later words of the same leg
    // change nothing.
    if (!std::exchange(_chosen, true)) EndLegs(&leg);
  }

  bool _chosen = false;
};

class FirstOfSource : public Source {
 public:
  explicit FirstOfSource(const Sources& sources) : _sources(sources.begin(), sources.end()) {}
  void Start(const Held<Stage>& below) override { New<FirstOfStage>(below)->Begin(_sources); }

 private:
  const std::vector<Held<Source>> _sources;
};

class TakeUntilStage : public Junction {
 public:
  TakeUntilStage(Held<Stage> below, const Held<Source>& end) : Junction(std::move(below)), _end(end) {}

  void Begin(Source* source) {
    // The end is heard first: if it speaks at once, this stage is closed and Rx::Start leaves the
    // source alone. The exchange lets go of the end source once it has been started.
    Hear(std::exchange(_end, nullptr).Get());
    // The source feeds the stage itself and not a leg, so its values come to OnNext and the legs
    // are left for the end.
    Rx::Start(source, Held<Stage>(this));
  }

 private:
  void OnNext(const void* value) override { Pass(value); }
  void OnLegNext(Leg&, const void*) override { Finish(); }
  // An end that completes without a value doesn't stop the stream. One that fails does, by the
  // OnLegFail of Junction.
  void OnLegComplete(Leg&) override {}

  Held<Source> _end;
};

// Puts a stage S above each subscriber, which asks for the source in its own way.
template <class S, class... Settings>
class Joined : public Source {
 public:
  explicit Joined(Source* source, Settings... settings) : _source(source), _settings(std::move(settings)...) {}

  void Start(const Held<Stage>& below) override {
    std::apply([&](const Settings&... settings) { New<S>(below, settings...)->Begin(_source.Get()); }, _settings);
  }

 private:
  const Held<Source> _source;
  const std::tuple<Settings...> _settings;
};

template <class S, class... Settings>
Source* Join(Source* source, Settings... settings) {
  return New<Joined<S, Settings...>>(source, std::move(settings)...).HandOver();
}

class SharedSource : public Source {
 public:
  SharedSource(Source* source, const ValueType& type, std::int64_t replayed)
      : _source(source), _type(type), _replayed(replayed) {}

  // Joins the running hub if there is one, else makes another. A closed hub still serves
  // latecomers if it replays and hasn't failed; an open one must still be fed. So a shared stream
  // without replay starts its source again for whoever comes after its completion.
  void Start(const Held<Stage>& below) override {
    // Who comes from inside the error, as Retry does, begins anew.
    const bool runs = _hub && (_hub->Closed() ? _replayed > 0 && !_hub->Failed() : _hub->Fed());
    if (!runs) _hub = Held<Hub>::Adopt(MakeHub());
    // A subscriber that comes during the calls below may put another hub into _hub, so this one is
    // held apart.
    const Held<Hub> hub = _hub;
    // The subscriber joins before the source is started, or it would miss what comes at once.
    hub->Start(below);
    if (!runs) hub->Feed(_source.Get(), true);
  }

 private:
  Hub* MakeHub() const {
    return _replayed > 0 ? Hub::MakeReplay(_type, static_cast<std::size_t>(_replayed), {}) : Hub::Make();
  }

  const Held<Source> _source;
  const ValueType& _type;
  const std::int64_t _replayed;
  Held<Hub> _hub;
};

}  // namespace

Source* Flatten(Source* source, Chooser chooser, const ValueType& type, std::size_t limit) noexcept {
  return Pipe<FlattenStage>(source, Choice(chooser), &type, limit);
}

Source* Switch(Source* source, Chooser chooser) noexcept { return Pipe<SwitchStage>(source, Choice(chooser)); }

Source* Catch(Source* source, Chooser chooser) noexcept { return Join<CatchStage>(source, Choice(chooser)); }

Source* CombineLatest(const Parts& parts, Build build) noexcept {
  return New<TogetherSource<CombineLatestStage>>(parts, build).HandOver();
}

Source* WhenAll(const Parts& parts, Build build) noexcept {
  return New<TogetherSource<WhenAllStage>>(parts, build).HandOver();
}

// Makes a stream whose values are the sources themselves and flattens it: passEach sends them down
// one by one, `itself` returns each unchanged, and `limit` says how many run at a time. With a
// limit of 1 they follow each other in the order of the list.
Source* Merge(const Sources& sources, std::size_t limit) noexcept {
  using List = std::vector<Held<Source>>;
  const auto passEach = [](void* values, Stage& below) {
    for (const Held<Source>& source : *static_cast<const List*>(values)) below.Next(&source);
  };
  const auto itself = [](void*, const void* value) {
    // The chooser's result is adopted by Choice, so it must come with a hold of its own while the
    // list keeps the other.
    return Held<Source>(*static_cast<const Held<Source>*>(value)).HandOver();
  };
  const auto each = Held<Source>::Adopt(StartWith(nullptr, Box::Make(List(sources.begin(), sources.end())), passEach));
  return Flatten(each.Get(), {itself, nullptr}, ValueTypeOf<Held<Source>>, limit);
}

Source* FirstOf(const Sources& sources) noexcept { return New<FirstOfSource>(sources).HandOver(); }

Source* TakeUntil(Source* source, Source* end) noexcept { return Join<TakeUntilStage>(source, Held<Source>(end)); }

}  // namespace Rx

// With a count of 0 the hub is a plain one: latecomers hear what comes after they have joined.
Rx::Operation Share() { return Replay(0); }

// `make` is a plain function pointer and can't capture, so the number travels in the operation's
// count.
Rx::Operation Replay(int count) {
  return {.make =
              [](Rx::Source* source, const Rx::Operation& replay, const Rx::ValueType& type) {
                return static_cast<Rx::Source*>(Rx::New<Rx::SharedSource>(source, type, replay.count).HandOver());
              },
          .count = count};
}

Rx::Operation Retry(int attempts) {
  return {.make = [](Rx::Source* source, const Rx::Operation& retry,
                     const Rx::ValueType&) { return Rx::Join<Rx::RetryStage>(source, retry.count); },
          .count = attempts};
}

}  // namespace Engine
