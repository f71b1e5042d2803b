#pragma once

#include <cstddef>
#include <exception>
#include <initializer_list>
#include <optional>
#include <vector>

#include "engine/rx/Stage.h"

namespace Engine::Rx {

// Hands what it is given to everybody who listens, in order of subscription. A subject is one; properties and
// collections are built on it. Collections use several channels: one order for all that happens to them.
class Hub : public Source {
 public:
  struct Parcel {
    int channel;
    const void* value;
  };

  static Hub* Make();
  // Tells newcomers the latest values: at most `count`, none older than `window`.
  static Hub* MakeReplay(const ValueType& type, std::size_t count, std::optional<Wait> window);

  Hub();
  ~Hub() override;

  // First finishes the delivery that runs, if this is called from inside one. So everybody hears everything in the same
  // order, and all of it before this returns. Who joins meanwhile isn't served.
  virtual void Next(const void* value);
  void Fail(const std::exception_ptr& error);
  void Complete();
  bool Closed() const { return _closed; }
  bool Failed() const { return static_cast<bool>(_error); }

  // The two halves of Next, for those who change something in between.
  void FinishDelivery();
  void Send(std::initializer_list<Parcel> parcels);

  bool Listened() const { return _listeners > 0; }

  void Start(const Held<Stage>& below) override;
  Source* Channel(int channel);  // hears that one alone, and nothing of the past

  // Says what the source says, for as long as somebody holds this or listens to it; or ends that with the last
  // listener.
  void Feed(Source* source, bool endsWhenDeserted);
  bool Fed() const { return _feeder; }

 protected:
  void Join(const Held<Stage>& below, int channel);  // or hears at once how it has ended

 private:
  class Listener;
  class Feeder;
  class ChannelSource;
  struct Delivery;
  void Finish(Delivery& delivery);
  template <class Last>
  void Close(Last last, const std::exception_ptr& error);
  void Leave(Listener& listener);
  void ForgetThoseWhoLeft();
  void OnFeederGone();

  std::vector<Held<Listener>> _all;  // an empty one has left
  std::size_t _listeners = 0;
  Delivery* _delivery = nullptr;
  Feeder* _feeder = nullptr;
  Held<Hub> _self;  // while it is fed and listened to
  bool _endsWhenDeserted = false;
  bool _closed = false;
  std::exception_ptr _error;
};

// Keeps the latest value and hands it to each newcomer.
class Latest : public Hub {
 public:
  static Latest* Make();

  // Nothing happens when `equals` says so. Without it, the value is always stored and sent.
  void Set(const ValueType& type, Equality equals, const void* value);
  const void* Value() const { return ContentOf(_value); }

  void Start(const Held<Stage>& below) override;
  void Next(const void* value) override { Set(*_followedType, _followedEquality, value); }
  void Follow(Source* source, const ValueType& type, Equality equals);

 private:
  Held<Box> _value;
  const ValueType* _followedType = nullptr;
  Equality _followedEquality = nullptr;
};

}  // namespace Engine::Rx
