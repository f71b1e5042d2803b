#pragma once

#include "engine/reflect/Entries.h"

namespace Engine {

// A shared record of any class, whose entries views read by name.
class AnyModel {
 public:
  AnyModel() = default;
  AnyModel(std::nullptr_t) {}
  template <class T>
  AnyModel(const Ptr<T>& record) : _record(std::const_pointer_cast<std::remove_const_t<T>>(record.Shared())) {
    if (!_record) return;
    _type = &TypeOf<std::remove_const_t<T>>();
    _findEntry = &EntryAccess::Find<std::remove_const_t<T>>;
  }
  template <class T>
  requires(!std::is_convertible_v<T, AnyModel>) static AnyModel Of(T value) {
    return AnyModel(Make<T>(std::move(value)));
  }

  explicit operator bool() const { return _record != nullptr; }
  const Type* TheType() const { return _type; }
  const void* Address() const { return _record.get(); }

  // The record as a T, when it is one or derives from one; else empty.
  template <class T>
  Ptr<T> As() const {
    const void* seen = Seen(typeid(T));
    return seen ? Ptr<T>(std::shared_ptr<T>(_record, static_cast<T*>(const_cast<void*>(seen)))) : nullptr;
  }

  // Hands the named entry or field to `receive(type, value)`; false when the model has none of that name.
  template <class Receive>
  bool Read(std::string_view name, Receive&& receive) const {
    return ReadEntry(
        name,
        [](void* context, const Type& type, const void* value) {
          (*static_cast<std::remove_reference_t<Receive>*>(context))(type, value);
        },
        &receive);
  }

  friend bool operator==(const AnyModel& a, const AnyModel& b) { return a._record == b._record; }

 private:
  const void* Seen(const std::type_info& wanted) const;
  bool ReadEntry(std::string_view name, ReceiveEntry receive, void* context) const;

  std::shared_ptr<void> _record;
  const Type* _type = nullptr;
  const Entry* (*_findEntry)(std::string_view name, std::span<const Entry> first) = nullptr;
};

}  // namespace Engine
