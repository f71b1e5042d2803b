#pragma once

#include "game/foundation/Engine.h"

// Base of the containers that hold the game's shared state.
//
//   class ServerInfoContainer : public ReactiveSingleton {
//    public:
//     ServerInfoContainer() : ReactiveSingleton(true) {}
//     void Drop() override {
//       ReactiveSingleton::Drop();
//       _servers.SetValue({});
//     }
//   ...
//   Single<ServerInfoContainer>()
class ReactiveSingleton {
 public:
  // With `autoDropOnLogout` it is dropped at each logout.
  explicit ReactiveSingleton(bool autoDropOnLogout = false);
  virtual ~ReactiveSingleton() = default;
  ReactiveSingleton(const ReactiveSingleton&) = delete;
  ReactiveSingleton& operator=(const ReactiveSingleton&) = delete;

  // Forgets everything. Subclasses call this one first, then clear their own state.
  virtual void Drop() { Dispose(); }
  void Dispose() { _disposables.Clear(); }

 protected:
  // Its subscriptions until the next drop.
  Lifetime& Disposables() { return _disposables; }

 private:
  Lifetime _disposables;
  Lifetime _wholeLife;
};
