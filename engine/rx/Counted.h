#pragma once

#include <cstddef>
#include <cstdint>
#include <new>
#include <type_traits>
#include <utility>

// The untyped ground of the library. Stages, subscriptions and callables are counted here, without atomics: all of it
// lives on the main thread.
namespace Engine::Rx {

// What is called from thousands of pipelines stands out of line and never throws: that halves what they cost to
// compile.
class Counted {
 public:
  Counted() = default;
  Counted(const Counted&) = delete;
  Counted& operator=(const Counted&) = delete;

  static void Hold(Counted* target) noexcept;  // both take none as well
  static void Release(Counted* target) noexcept;

 protected:
  virtual ~Counted() = default;

 private:
  std::uint32_t _holders = 0;
};

// Keeps a counted object alive.
template <class T>
class Held {
 public:
  Held() = default;
  Held(std::nullptr_t) {}
  explicit Held(T* target) : _target(target) { T::Hold(_target); }
  Held(const Held& other) : Held(other._target) {}
  Held(Held&& other) noexcept : _target(std::exchange(other._target, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Held(const Held<U>& other) : Held(other.Get()) {}
  ~Held() { T::Release(_target); }
  Held& operator=(Held other) noexcept {
    std::swap(_target, other._target);
    return *this;
  }

  // Takes over a hold that somebody else had.
  static Held Adopt(T* target) {
    Held held;
    held._target = target;
    return held;
  }

  // Leaves its hold to the caller.
  T* HandOver() { return std::exchange(_target, nullptr); }

  T* Get() const { return _target; }
  T* operator->() const { return _target; }
  T& operator*() const { return *_target; }
  explicit operator bool() const { return _target; }
  bool operator==(const Held&) const = default;

 private:
  T* _target = nullptr;
};

template <class T, class... Arguments>
Held<T> New(Arguments&&... arguments) {
  return Held<T>(new T(std::forward<Arguments>(arguments)...));
}

// Something that can be ended once.
class Endable : public Counted {
 public:
  void End();
  bool Ended() const { return _ended; }

 protected:
  virtual void OnEnd() = 0;

 private:
  bool _ended = false;
};

// How values of a type are kept by code that doesn't know it.
struct ValueType {
  std::size_t size;
  void (*copy)(void* to, const void* from);
  void (*destroy)(void* value);  // null: nothing to do
};

template <class T>
void CopyValue(void* to, const void* from) {
  ::new (to) T(*static_cast<const T*>(from));
}
template <class T>
void DestroyValue(void* value) {
  static_cast<T*>(value)->~T();
}
template <class T>
constexpr void (*DestroyerOf())(void*) {
  if constexpr (std::is_trivially_destructible_v<T>) {
    return nullptr;
  } else {
    return &DestroyValue<T>;
  }
}
template <class T>
inline constexpr ValueType ValueTypeOf{sizeof(T), &CopyValue<T>, DestroyerOf<T>()};

// One value or callable of any type in a counted piece of memory. Whoever reads it knows the type.
class alignas(std::max_align_t) Box {
 public:
  // Both give a box whose first hold belongs to the caller: Held::Adopt takes it over.
  template <class T>
  static Box* Make(T&& value) {
    using Content = std::decay_t<T>;
    static_assert(alignof(Content) <= alignof(std::max_align_t));
    Box* box = Allocate(sizeof(Content), DestroyerOf<Content>());
    ::new (box->Content()) Content(std::forward<T>(value));
    return box;
  }
  static Box* MakeCopy(const ValueType& type, const void* value);

  void* Content() { return this + 1; }
  bool Shared() const { return _holders > 1; }
  static void Hold(Box* box) noexcept;
  static void Release(Box* box) noexcept;

 private:
  explicit Box(void (*destroy)(void*)) : _destroy(destroy) {}
  static Box* Allocate(std::size_t size, void (*destroy)(void*)) noexcept;

  void (*_destroy)(void*);
  std::uint32_t _holders = 1;
};

// Lambdas without captures need no memory: their box is null.
template <class F>
inline constexpr bool IsStateless = std::is_empty_v<F>&& std::is_default_constructible_v<F>;

template <class F>
Box* Pack(F&& callable) {
  if constexpr (IsStateless<std::decay_t<F>>) {
    return nullptr;
  } else {
    return Box::Make(std::forward<F>(callable));
  }
}

// The callable that Pack has put away, given the content of its box.
template <class F>
decltype(auto) Unpack(void* content) {
  if constexpr (IsStateless<F>) {
    return F();
  } else {
    return static_cast<F&>(*static_cast<F*>(content));
  }
}

// Puts a copy of the value into the box: into a new one while somebody still reads what is in the old.
void Store(Held<Box>& box, const ValueType& type, const void* value);

inline void* ContentOf(const Held<Box>& box) { return box ? box->Content() : nullptr; }

// A callable without parameters behind a function pointer: a fraction of what a std::function costs to compile.
class Callback {
 public:
  template <class F>
  requires(!std::is_same_v<std::decay_t<F>, Callback>) Callback(F&& callable)
      : _callable(Held<Box>::Adopt(Pack(std::forward<F>(callable)))), _call(&CallPacked<std::decay_t<F>>) {}

  void operator()() const {
    const Held<Box> callable = _callable;  // this may be gone before the call returns
    _call(ContentOf(callable));
  }

 private:
  template <class F>
  static void CallPacked(void* content) {
    Unpack<F>(content)();
  }

  Held<Box> _callable;
  void (*_call)(void*);
};

}  // namespace Engine::Rx
