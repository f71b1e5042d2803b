/*
 * Offers two kinds of pointer: Ref owns nothing and notices when its target is gone, Ptr shares
 * ownership through std::shared_ptr. A Ref keeps the plain pointer beside a counted Anchor, which
 * the target makes and cuts, and asks that anchor at each read. The anchor is deleted with its
 * last holder, be that the target or a Ref. Following an empty pointer of either kind throws
 * MissingReference. The holder count isn't atomic, so Refs to one target belong on one thread.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace Engine {

class MissingReference : public std::runtime_error {
 public:
  explicit MissingReference(const std::type_info& type, const std::string& where = "");
};
[[noreturn]] void ThrowMissingReference(const std::type_info& type);

class Anchored;

// Outlives what it stands for, so that references can ask whether that is still there.
class Anchor {
 public:
  explicit Anchor(Anchored* target) : _target(target) {}
  Anchored* Target() const { return _target; }
  void Cut() { _target = nullptr; }
  void Hold() { ++_holders; }
  void Release() {
    if (--_holders == 0) delete this;
  }

 private:
  Anchored* _target;
  // Starts at 0, so an anchor has to be held before anyone releases it.
  std::uint32_t _holders = 0;
};

// What a Ref can point at: scene objects, components, data assets.
class Anchored {
 public:
  Anchored() = default;
  // A copied _anchor would be released twice, and references to one object would depend on the
  // life of the other.
  Anchored(const Anchored&) = delete;
  Anchored& operator=(const Anchored&) = delete;
  virtual ~Anchored();

  Anchor* TheAnchor() const;

 protected:
  // From now on every reference to this reads as empty.
  void CutReferences() { TheAnchor()->Cut(); }

 private:
  // Mutable because TheAnchor fills it on first use, for const objects too.
  mutable Anchor* _anchor = nullptr;
};

// A reference that owns nothing and reads as empty once its target was destroyed. T may be an interface that the
// target implements beside being Anchored.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : _target(target), _anchor(AnchorOf(target)) { Hold(); }
  Ref(const Ref& other) : _target(other._target), _anchor(other._anchor) { Hold(); }
  Ref(Ref&& other) noexcept
      : _target(std::exchange(other._target, nullptr)), _anchor(std::exchange(other._anchor, nullptr)) {}
  // Goes through Get, so a reference whose target is gone converts to an empty one and no dead
  // pointer is cast.
  template <class U>
  requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other)
      : Ref(static_cast<T*>(other.Get())) {}
  ~Ref() {
    if (_anchor) _anchor->Release();
  }
  // The argument is a copy: after the swap it carries the old anchor away and releases it, which
  // also makes assigning to itself work.
  Ref& operator=(Ref other) noexcept {
    std::swap(_target, other._target);
    std::swap(_anchor, other._anchor);
    return *this;
  }

  // _target keeps its address after the target is gone, so the anchor must be asked first.
  T* Get() const { return _anchor && _anchor->Target() ? _target : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const {
    if (T* target = Get()) return target;
    ThrowMissingReference(typeid(T));
  }
  T& operator*() const { return *operator->(); }

  // Compares what can be read: two references whose targets are gone are equal, whatever they
  // pointed at.
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

 private:
  static Anchor* AnchorOf(T* target) {
    if (!target) return nullptr;
    if constexpr (std::is_base_of_v<Anchored, T>) {
      return target->TheAnchor();
    } else {
      // T doesn't derive from Anchored here, so the object itself is asked, for which T needs a
      // virtual method. An object that isn't Anchored throws as soon as the Ref is made.
      const auto* anchored = dynamic_cast<const Anchored*>(target);
      if (!anchored) ThrowMissingReference(typeid(T));
      return anchored->TheAnchor();
    }
  }
  void Hold() {
    if (_anchor) _anchor->Hold();
  }

  T* _target = nullptr;
  Anchor* _anchor = nullptr;
};

// A record with several owners. Two are equal when they are the same record.
template <class T>
class Ptr {
 public:
  using Element = T;

  Ptr() = default;
  Ptr(std::nullptr_t) {}
  Ptr(std::shared_ptr<T> record) : _record(std::move(record)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ptr(const Ptr<U>& other) : _record(other.Shared()) {}

  T* Get() const { return _record.get(); }
  const std::shared_ptr<T>& Shared() const { return _record; }
  explicit operator bool() const { return _record != nullptr; }
  T* operator->() const {
    if (_record) return _record.get();
    ThrowMissingReference(typeid(T));
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Ptr& a, const Ptr& b) { return a._record == b._record; }
  friend bool operator==(const Ptr& a, std::nullptr_t) { return a._record == nullptr; }

 private:
  std::shared_ptr<T> _record;
};

template <class T, class... Arguments>
Ptr<T> Make(Arguments&&... arguments) {
  return Ptr<T>(std::make_shared<T>(std::forward<Arguments>(arguments)...));
}

template <class T, class U>
Ptr<T> Cast(const Ptr<U>& from) {
  // Empty when the record isn't a T; otherwise both pointers share the ownership.
  return Ptr<T>(std::dynamic_pointer_cast<T>(from.Shared()));
}

}  // namespace Engine

template <class T>
struct std::hash<Engine::Ref<T>> {
  // Agrees with ==, so the hash changes once the target is gone: take a key out of its container
  // before that.
  std::size_t operator()(const Engine::Ref<T>& reference) const { return std::hash<T*>()(reference.Get()); }
};
template <class T>
struct std::hash<Engine::Ptr<T>> {
  std::size_t operator()(const Engine::Ptr<T>& record) const { return std::hash<T*>()(record.Get()); }
};
