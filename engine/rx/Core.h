#pragma once

#include <cstddef>
#include <cstdint>
#include <exception>
#include <vector>

#include "engine/rx/Lifetime.h"
#include "engine/rx/Stage.h"

// What the typed operators of Operators.h are made of. Nothing here knows a type, and all of it is compiled once.
// A returned source is new, and its first hold belongs to the caller. A source that is given stays the caller's; a
// packed callable (a Box*) is taken over.
namespace Engine::Rx {

// Calls the function for each value; it passes on what it likes.
Source* Through(Source* source, Function function) noexcept;
// The same, with a copy of `state` for every subscription: the function finds it in Stage::State.
Source* ThroughWithState(Source* source, Function function, const ValueType& type, Box* state) noexcept;
Source* Distinct(Source* source, const ValueType& type, Equality equals) noexcept;

// Makes a source of a value.
struct Chooser {
  Source* (*choose)(void* callable, const void* value);
  Box* callable;
};
Source* Flatten(Source* source, Chooser chooser, const ValueType& type, std::size_t limit) noexcept;
Source* Switch(Source* source, Chooser chooser) noexcept;
Source* Catch(Source* source, Chooser chooser) noexcept;  // of the exception_ptr; what that throws is passed on
Source* Defer(Chooser chooser) noexcept;                  // of nothing

// One value of several sources, taken together.
struct Part {
  Source* source;
  const ValueType* type;
  const void* (*missing)();  // stands for the value of a source that completes without one
};
using Parts = std::vector<Part>;
using Build = void (*)(const void* const* values, std::size_t count, Stage& stage);
Source* CombineLatest(const Parts& parts, Build build) noexcept;
Source* WhenAll(const Parts& parts, Build build) noexcept;

using Sources = std::vector<Source*>;
Source* Merge(const Sources& sources, std::size_t limit) noexcept;  // a limit of 1: one after the other
Source* FirstOf(const Sources& sources) noexcept;
Source* TakeUntil(Source* source, Source* end) noexcept;

// Says what `pass` passes on, then goes on with `source`.
Source* StartWith(Source* source, Box* values, void (*pass)(void* values, Stage& below)) noexcept;
Source* Never() noexcept;
Source* Fail(std::exception_ptr error) noexcept;
Source* Create(Box* callable, void (*call)(void* callable, Held<Stage> observer, Lifetime& lifetime)) noexcept;
Source* OnWorker(Box* callable, Box* (*work)(void* callable)) noexcept;

// Lists of what came in `wait`.
Source* Batch(Source* source, Wait wait, Box* (*makeList)(), void (*add)(void* list, const void* value)) noexcept;

// What happens to one subscription beside its values.
Source* DoOnSubscribe(Source* source, Function function) noexcept;
Source* DoOnError(Source* source, Function function) noexcept;
Source* DoOnCompleted(Source* source, Function function) noexcept;
Source* DoOnCancel(Source* source, Function function) noexcept;
Source* Finally(Source* source, Function function) noexcept;

}  // namespace Engine::Rx
