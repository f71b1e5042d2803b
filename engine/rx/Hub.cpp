/*
 * Passes values to listeners in the order they joined, each listener hearing one channel. A
 * delivery keeps its position in a record on the stack, so a nested call can finish the outer one
 * before it sends its own value. Listeners that leave become empty places, which are removed when
 * no delivery runs. A feeder connects a source to a hub, and the hub holds itself while it has
 * both feeder and listeners. Latest and Replay add what a newcomer hears of the past.
 */
#include "engine/rx/Hub.h"

#include <algorithm>
#include <deque>

namespace Engine::Rx {

class Hub::Listener : public Stage {
 public:
  Listener(Held<Stage> below, Hub& hub, int channel) : Stage(std::move(below)), channel(channel), _hub(&hub) {}

  void Forget() { _hub = nullptr; }

  const int channel;
  std::size_t place = 0;

 private:
  void OnNext(const void* value) override { Pass(value); }
  void OnEnd() override {
    if (_hub) std::exchange(_hub, nullptr)->Leave(*this);
  }

  Hub* _hub;
};

// Brings what a source says to a hub that lives without it.
class Hub::Feeder : public Stage {
 public:
  explicit Feeder(Hub& hub) : Stage(nullptr), _hub(&hub) {}
  ~Feeder() override { Detach(); }

  void Forget() { _hub = nullptr; }

 private:
  void OnNext(const void* value) override { Held<Hub>(_hub)->Next(value); }
  void OnFail(const std::exception_ptr& error) override {
    Held<Hub>(_hub)->Fail(error);
    End();
  }
  void OnComplete() override {
    Held<Hub>(_hub)->Complete();
    End();
  }
  void OnEnd() override {
    Stage::OnEnd();
    Detach();
  }
  void Detach() {
    if (_hub) std::exchange(_hub, nullptr)->OnFeederGone();
  }

  Hub* _hub;
};

class Hub::ChannelSource : public Source {
 public:
  ChannelSource(Hub& hub, int channel) : _hub(&hub), _channel(channel) {}
  void Start(const Held<Stage>& below) override { _hub->Join(below, _channel); }

 private:
  const Held<Hub> _hub;
  const int _channel;
};

// How far a delivery has come. One that starts inside it brings it to its end first.
struct Hub::Delivery {
  const Parcel* parcel;
  const Parcel* const parcelsEnd;
  std::size_t next;
  const std::size_t end;
};

Hub* Hub::Make() { return New<Hub>().HandOver(); }

Hub::Hub() = default;

Hub::~Hub() {
  if (_feeder) {
    // Forgotten first, or ending it would call OnFeederGone on a hub that is being destroyed.
    _feeder->Forget();
    _feeder->End();
  }
  for (const Held<Listener>& listener : _all) {
    if (listener) listener->Forget();
  }
}

void Hub::Next(const void* value) {
  const Held<Hub> alive(this);
  FinishDelivery();
  Send({{0, value}});
}

void Hub::FinishDelivery() {
  if (_delivery) Finish(*_delivery);
}

void Hub::Send(std::initializer_list<Parcel> parcels) {
  if (_closed || _listeners == 0) return;
  const Held<Hub> alive(this);
  Delivery delivery{parcels.begin(), parcels.end(), 0, _all.size()};
  Delivery* const outer = std::exchange(_delivery, &delivery);
  Finish(delivery);
  _delivery = outer;
  if (!outer) ForgetThoseWhoLeft();
}

// With listeners A, B and C, say B answers 1 by sending 2. The cursor already points at C, so the
// nested Finish gives C the 1, and then 2 goes to A, B and C. Back in the outer loop nothing is
// left to do.
void Hub::Finish(Delivery& delivery) {
  while (delivery.parcel != delivery.parcelsEnd) {
    if (delivery.next >= std::min(delivery.end, _all.size())) {
      ++delivery.parcel;
      delivery.next = 0;
      continue;
    }
    // The cursor moves before the call, so a nested Finish goes on with the next listener. The
    // hold keeps this one if it leaves meanwhile.
    const Held<Listener> listener = _all[delivery.next++];
    if (listener && listener->channel == delivery.parcel->channel) listener->Next(delivery.parcel->value);
  }
}

void Hub::Fail(const std::exception_ptr& error) {
  Close([&](Listener& listener) { listener.Fail(error); }, error);
}

void Hub::Complete() {
  Close([](Listener& listener) { listener.Complete(); }, nullptr);
}

template <class Last>
void Hub::Close(Last last, const std::exception_ptr& error) {
  const Held<Hub> alive(this);
  // Values under way arrive before the end. A listener may close the hub during this, so the flag
  // is looked at afterwards.
  FinishDelivery();
  if (std::exchange(_closed, true)) return;
  _error = error;
  const std::vector<Held<Listener>> all = std::exchange(_all, {});
  _listeners = 0;
  // All are cut off before the first is told, because ending would look up a place in a list that
  // is empty now.
  for (const Held<Listener>& listener : all) {
    if (listener) listener->Forget();
  }
  for (const Held<Listener>& listener : all) {
    if (listener) last(*listener);
  }
  _self = nullptr;
}

void Hub::Start(const Held<Stage>& below) { Join(below, 0); }

void Hub::Join(const Held<Stage>& below, int channel) {
  if (_error) return below->Fail(_error);
  if (_closed) return below->Complete();
  const auto listener = New<Listener>(below, *this, channel);
  listener->place = _all.size();
  _all.push_back(listener);
  ++_listeners;
  if (_feeder) _self = Held<Hub>(this);
}

void Hub::Leave(Listener& listener) {
  const Held<Hub> alive(this);
  // The place is emptied, not erased, so the cursor of a running delivery stays right. Outside a
  // delivery the list shrinks once more than half is empty: 10 places with 5 listeners stay, with
  // 4 they don't.
  const Held<Listener> left = std::exchange(_all[listener.place], nullptr);
  --_listeners;
  if (!_delivery && _all.size() > 2 * _listeners) ForgetThoseWhoLeft();
  if (_listeners > 0) return;
  _self = nullptr;
  if (_feeder && _endsWhenDeserted) _feeder->End();
}

void Hub::ForgetThoseWhoLeft() {
  if (_all.size() == _listeners) return;
  std::erase(_all, nullptr);
  for (std::size_t place = 0; place < _all.size(); ++place) _all[place]->place = place;
}

void Hub::Feed(Source* source, bool endsWhenDeserted) {
  const auto feeder = New<Feeder>(*this);
  // Set before the start, because the source may speak or finish at once.
  _feeder = feeder.Get();
  _endsWhenDeserted = endsWhenDeserted;
  if (_listeners > 0) _self = Held<Hub>(this);
  Rx::Start(source, feeder);
}

void Hub::OnFeederGone() {
  _feeder = nullptr;
  _self = nullptr;
}

Source* Hub::Channel(int channel) { return New<ChannelSource>(*this, channel).HandOver(); }

Latest* Latest::Make() { return New<Latest>().HandOver(); }

void Latest::Set(const ValueType& type, Equality equals, const void* value) {
  const auto unchanged = [&] { return equals && _value && equals(_value->Content(), value); };
  if (Closed() || unchanged()) return;
  const Held<Hub> alive(this);
  // The value before reaches the remaining listeners while Value() still returns it.
  FinishDelivery();
  if (Closed() || unchanged()) return;  // whoever heard the value before may have set one too
  Store(_value, type, value);
  // This second hold makes the box shared, so a Set from inside the delivery stores into a new box
  // and leaves this content intact.
  const Held<Box> sent = _value;
  Send({{0, sent->Content()}});
}

void Latest::Start(const Held<Stage>& below) {
  const Held<Box> current = Failed() ? nullptr : _value;
  if (!Closed()) Join(below, 0);  // first, so that a change from inside the next line arrives as well
  if (current) below->Next(current->Content());
  if (Closed()) Join(below, 0);
}

void Latest::Follow(Source* source, const ValueType& type, Equality equals) {
  // Next reads both, and the source may call it from inside Feed.
  _followedType = &type;
  _followedEquality = equals;
  Feed(source, false);
}

namespace {

class Replay : public Hub {
 public:
  Replay(const ValueType& type, std::size_t count, std::optional<Wait> window)
      : _type(type), _count(count), _window(window) {}

  void Next(const void* value) override {
    if (Closed()) return;
    const Held<Hub> alive(this);
    _past.push_back({Held<Box>::Adopt(Box::MakeCopy(_type, value)), Now()});
    ++_said;
    Trim();
    Hub::Next(value);
  }

  // What is said while a newcomer hears of the past comes to it in its turn.
  void Start(const Held<Stage>& below) override {
    Trim();
    for (std::size_t next = 0; !below->Closed(); ++next) {
      // Values are numbered by _said. With 10 said and 3 kept, the oldest is number 7, and number
      // 8 is at 3 - (10 - 8) = 1. A number trimmed away during the last call is skipped.
      next = std::max(next, _said - _past.size());
      if (next == _said) return Join(below, 0);
      const Held<Box> value = _past[_past.size() - (_said - next)].value;
      below->Next(value->Content());
    }
  }

 private:
  struct Past {
    Held<Box> value;
    double at;
  };

  double Now() const { return _window ? Scheduler::Current().Now(_window->unit).at : 0; }
  // A value said at 10 with a window of 5 is gone at 15. Start trims too, as time passes without
  // new values.
  void Trim() {
    while (_past.size() > _count) _past.pop_front();
    while (!_past.empty() && _window && Now() - _past.front().at >= _window->amount) _past.pop_front();
  }

  const ValueType& _type;
  const std::size_t _count;
  const std::optional<Wait> _window;
  std::deque<Past> _past;
  std::size_t _said = 0;
};

}  // namespace

Hub* Hub::MakeReplay(const ValueType& type, std::size_t count, std::optional<Wait> window) {
  return New<Replay>(type, count, window).HandOver();
}

}  // namespace Engine::Rx
