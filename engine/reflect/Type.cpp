/*
 * Compares, copies and searches objects through untyped pointers and the type descriptions that go
 * with them. Equal and Assign choose by kind and recurse into elements, fields and base classes
 * until they reach a plain value or a type with its own function. Containers are handled through
 * the operations their type carries. The lookups go from a class's table to its base's, shifting
 * the record pointer so that offsets fit the table in use.
 */
#include "engine/reflect/Type.h"

#include <cstring>

namespace Engine {
namespace {

const void* At(const void* record, std::ptrdiff_t offset) { return static_cast<const char*>(record) + offset; }
void* At(void* record, std::ptrdiff_t offset) { return static_cast<char*>(record) + offset; }

bool EqualLists(const Type& type, const void* a, const void* b) {
  const std::size_t count = type.list->count(a);
  if (count != type.list->count(b)) return false;
  for (std::size_t i = 0; i < count; ++i) {
    if (!Equal(*type.element, type.list->at(a, i), type.list->at(b, i))) return false;
  }
  return true;
}

// Dictionaries are equal when they hold the same entries in the same order.
bool EqualDictionaries(const Type& type, const void* a, const void* b) {
  using Entry = std::pair<std::string_view, const void*>;
  // The entries are views and pointers into the dictionary, not copies, so it must not change
  // while they are in use.
  const auto entries = [&](const void* dictionary) {
    std::vector<Entry> all;
    type.dictionary->each(
        dictionary,
        [](void* list, std::string_view key, const void* value) {
          static_cast<std::vector<Entry>*>(list)->emplace_back(key, value);
        },
        &all);
    return all;
  };
  // Equal counts let the loop below index both lists by the size of the left one.
  if (type.dictionary->count(a) != type.dictionary->count(b)) return false;
  const std::vector<Entry> left = entries(a);
  const std::vector<Entry> right = entries(b);
  for (std::size_t i = 0; i < left.size(); ++i) {
    if (left[i].first != right[i].first || !Equal(*type.element, left[i].second, right[i].second)) return false;
  }
  return true;
}

void AssignDictionary(const Type& type, void* to, const void* from) {
  // The callback captures nothing, so the type and the target reach it through the context
  // pointer.
  struct Copy {
    const Type& type;
    void* to;
  } copy{type, to};
  type.dictionary->clear(to);
  type.dictionary->each(
      from,
      [](void* context, std::string_view key, const void* value) {
        const Copy& copy = *static_cast<Copy*>(context);
        Assign(*copy.type.element, copy.type.dictionary->add(copy.to, key), value);
      },
      &copy);
}

}  // namespace

bool Equal(const Type& type, const void* a, const void* b) {
  // A type's own function goes before its kind, here and in Assign.
  if (type.equal) return type.equal(a, b);
  switch (type.kind) {
    // Compared as numbers, not bytes: 0.0 equals -0.0, and NaN differs even from itself.
    case Kind::Float: return *static_cast<const float*>(a) == *static_cast<const float*>(b);
    case Kind::Double: return *static_cast<const double*>(a) == *static_cast<const double*>(b);
    case Kind::Record: return Equal(type.table(), a, b);
    case Kind::List: return EqualLists(type, a, b);
    case Kind::Dictionary: return EqualDictionaries(type, a, b);
    case Kind::Optional: {
      const void* left = type.optional->get(a);
      const void* right = type.optional->get(b);
      // Two absent values are equal, an absent and a present one are not.
      return left && right ? Equal(*type.element, left, right) : !left && !right;
    }
    case Kind::None: return true;
    default: return std::memcmp(a, b, type.size) == 0;
  }
}

bool Equal(const Table& table, const void* a, const void* b) {
  if (table.base && !Equal(*table.base, At(a, table.baseOffset), At(b, table.baseOffset))) return false;
  for (const Field& field : table.fields) {
    if (!Equal(*field.type, At(a, field.offset), At(b, field.offset))) return false;
  }
  return true;
}

void Assign(const Type& type, void* to, const void* from) {
  // Without this, clearing the target of a list or dictionary would empty the source too.
  if (to == from) return;
  if (type.assign) return type.assign(to, from);
  switch (type.kind) {
    case Kind::Record: return Assign(type.table(), to, from);
    case Kind::List: {
      type.list->clear(to);
      const std::size_t count = type.list->count(from);
      type.list->reserve(to, count);
      for (std::size_t i = 0; i < count; ++i) Assign(*type.element, AddElement(type, to, i), type.list->at(from, i));
      return;
    }
    case Kind::Dictionary: return AssignDictionary(type, to, from);
    case Kind::Optional:
      if (const void* value = type.optional->get(from)) {
        Assign(*type.element, type.optional->make(to), value);
      } else {
        type.optional->reset(to);
      }
      return;
    case Kind::None: return;
    default: std::memcpy(to, from, type.size);
  }
}

void Assign(const Table& table, void* to, const void* from) {
  if (table.base) Assign(*table.base, At(to, table.baseOffset), At(from, table.baseOffset));
  for (const Field& field : table.fields) Assign(*field.type, At(to, field.offset), At(from, field.offset));
}

// A fixedCount of 0 marks a list that grows, and index is then ignored. With a fixedCount of 3,
// index 2 gives the last element in place and index 3 gives null.
void* AddElement(const Type& type, void* list, std::size_t index) {
  const ListOperations& operations = *type.list;
  if (operations.fixedCount == 0) return operations.add(list);
  return index < operations.fixedCount ? const_cast<void*>(operations.at(list, index)) : nullptr;
}

// A class's own field hides one of the same name in its base. With a baseOffset of 8, a base field
// at offset 4 is found at record + 12.
FoundField FindField(const Table& table, void* record, std::string_view name) {
  for (const Field& field : table.fields) {
    if (field.name == name) return {field.type, At(record, field.offset)};
  }
  if (table.base) return FindField(*table.base, At(record, table.baseOffset), name);
  return {};
}

// The record returned is the part whose table holds the operation, which may be a base within the
// one passed in.
FoundOperation FindOperation(const Table& table, void* record, std::string_view name) {
  for (const Operation& operation : table.operations) {
    if (operation.name == name) return {&operation, record};
  }
  if (table.base) return FindOperation(*table.base, At(record, table.baseOffset), name);
  return {};
}

// Gives the address of the wanted class's part within the record, or null when neither the class
// nor a base of it matches.
const void* SeenAs(const Table& table, const void* record, const std::type_info& wanted) {
  if (*table.id == wanted) return record;
  return table.base ? SeenAs(*table.base, At(record, table.baseOffset), wanted) : nullptr;
}

}  // namespace Engine
