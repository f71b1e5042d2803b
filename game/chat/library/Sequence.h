#pragma once

#include <optional>
#include <utility>

#include "game/foundation/Engine.h"

namespace Murmurat {

// `next()` follows once the first has completed, whether or not it has said anything.
template <class T, class F>
auto Afterwards(const Observable<T>& first, F next) {
  using Result = Engine::Rx::ElementOf<decltype(next())>;
  return Concat(first | FlatMap([] { return Empty<Result>(); }), Defer(next));
}

// Page after page: `step` gets where to go on and says where the next one begins, or none behind the last. A step that
// says nothing at all ends it without a value.
template <class T, class F>
Observable<Unit> EachPage(T start, F step) {
  return Create<Unit>([=](const Observer<Unit>& observer, Lifetime& lifetime) {
    struct Answer {
      bool isThere = false;
      std::optional<T> next = {};
    };
    const Subject<T> turns;
    turns |
        FlatMap(
            [=](const T& turn) {
              return Concat(step(turn) | Map([](const std::optional<T>& next) {
                              return Answer{true, next};
                            }),
                            Just(Answer())) |
                     First();
            },
            1) |
        Subscribe(
            lifetime,
            [=](const Answer& answer) {
              if (answer.next) return turns.Next(*answer.next);
              if (answer.isThere) observer.Next();
              observer.Complete();
            },
            [=](const std::exception_ptr& error) { observer.Fail(error); });
    turns.Next(start);
  });
}

}  // namespace Murmurat
