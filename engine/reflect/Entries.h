#pragma once

#include "engine/reflect/Type.h"

namespace Engine {

// `value` lasts as long as the call.
using ReceiveEntry = void (*)(void* context, const Type& type, const void* value);

// What views may read of a model beside its fields: see ENTRIES in Fields.h.
struct Entry {
  std::string_view name;
  void (*read)(const void* model, ReceiveEntry receive, void* context);
};

// Only this may look at what ENTRIES writes into a class. `Self` is the class of the whole model.
struct EntryAccess {
  template <class Self, auto member>
  static constexpr Entry Of(std::string_view name) {
    return {name, [](const void* model, ReceiveEntry receive, void* context) {
              const auto& value = std::invoke(member, *static_cast<const Self*>(model));
              receive(context, TypeOf<std::remove_cvref_t<decltype(value)>>(), &value);
            }};
  }

  // Among `first`, then among those of T and its bases.
  template <class T, class Self = T>
  static const Entry* Find(std::string_view name, std::span<const Entry> first) {
    for (const Entry& entry : first) {
      if (entry.name == name) return &entry;
    }
    if constexpr (requires { T::template FindEntry_<Self>(name); }) return T::template FindEntry_<Self>(name);
    return nullptr;
  }
};

}  // namespace Engine
