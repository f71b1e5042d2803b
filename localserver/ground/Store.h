#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <memory_resource>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Files.h"
#include "game/foundation/Engine.h"

namespace Local {

// One thing that the server remembers. A class derived from this, with its fields named, is a table: nobody has to
// list it. It is stored under its name and those of its fields, so a field may be added at any time.
struct Row {
  int id = 0;       // no two things have the same, whatever their class
  int airline = 0;  // whose it is; 0: everybody's

  FIELDS_DECLARED(Row)
};

// As they were when asked for, so a loop over them may add and remove rows.
template <class T>
using Rows = std::vector<std::reference_wrapper<const T>>;

class StoreFile;

// All rows, in memory and in a file. They are read through references, which hold until the request ends, and changed
// only through the store, which can take every change back.
class Store {
 public:
  // Without a file nothing outlives it. A damaged file is set aside, and its copy from the last start is used.
  explicit Store(const Engine::Path& file = {});
  ~Store();

  template <class T>
  const T* Find(int id) const {
    return static_cast<const T*>(FindRow(Number<T>, id));
  }
  // One that must be there.
  template <class T>
  const T& Get(int id) const {
    return static_cast<const T&>(GetRow(Number<T>, id));
  }
  // What a room knows besides of an airline, a hub, a route: a row with that thing's id, a fresh one until it is put.
  template <class T>
  T About(const Row& thing) const {
    if (const T* found = Find<T>(thing.id)) return *found;
    T fresh;
    static_cast<Row&>(fresh) = thing;
    return fresh;
  }

  // Oldest first. An index is made for each field that is asked for, so none of these reads the other rows.
  template <class T>
  Rows<T> All() const {
    return As<T>(AllRows(Number<T>));
  }
  template <class T>
  Rows<T> AllOf(const Row& owner) const {
    return As<T>(RowsBetween(Number<T>, KeyOf<T, int>(&T::airline), owner.id, std::int64_t{owner.id} + 1));
  }
  template <class T>
  Rows<T> Where(int T::*field, int value) const {
    return As<T>(RowsBetween(Number<T>, KeyOf(field), value, std::int64_t{value} + 1));
  }
  // The first of the owner's with that value; null when he has none.
  template <class T>
  const T* FindOf(const Row& owner, int T::*field, int value) const {
    for (const T& row : Where(field, value)) {
      if (row.airline == owner.id) return &row;
    }
    return nullptr;
  }
  // In the order of that field; `end` is not included.
  template <class T>
  Rows<T> Between(std::int64_t T::*field, std::int64_t first, std::int64_t end) const {
    return As<T>(RowsBetween(Number<T>, KeyOf(field), first, end));
  }
  template <class T>
  const T* Lowest(std::int64_t T::*field) const {
    return static_cast<const T*>(LowestRow(Number<T>, KeyOf(field)));
  }

  // It gets a new id, unless it has one.
  template <class T>
  const T& Add(const Row& owner, T row) {
    row.airline = owner.id;
    row.id = TakeId(Number<T>, row.id);
    return Put(row);
  }
  // In the place of the row with its id, if there is one.
  template <class T>
  const T& Put(const T& row) {
    return static_cast<const T&>(PutRow(Number<T>, row));
  }
  template <class T, class Edit>
  void Change(const T& row, Edit edit) {
    T changed = row;
    edit(changed);
    Put(changed);
  }
  template <class T>
  void Remove(const T& row) {
    RemoveRow(Number<T>, row.id);
  }
  void RemoveAllOf(const Row& owner);
  void Clear();
  int NewId() { return ++_lastId; }

  bool HasChanges() const;
  // What was changed since the last of these two stays, or goes. A row that is as it was isn't written.
  void Commit();
  void RollBack();
  // Ends the references to removed rows early: a long run of changes would else keep them all.
  void FreeRemoved();
  template <class T>
  int Added() const {  // since then
    return AddedRows(Number<T>);
  }
  std::int64_t RowsWritten() const { return _rowsWritten; }

 private:
  class Table;
  struct Shape {
    const Engine::Type& type;
    std::shared_ptr<Row> (*make)(std::pmr::polymorphic_allocator<> memory);
    void (*assign)(Row& to, const Row& from);
  };
  struct Key {
    std::ptrdiff_t offset;
    bool isWide;
  };

  static std::vector<Shape>& Shapes();
  static int Register(const Shape& shape);
  template <class T>
  static inline const int Number = Register(
      {Engine::TypeOf<T>(),
       [](std::pmr::polymorphic_allocator<> memory) -> std::shared_ptr<Row> { return std::allocate_shared<T>(memory); },
       [](Row& to, const Row& from) { static_cast<T&>(to) = static_cast<const T&>(from); }});

  template <class T, class Field>
  static Key KeyOf(Field T::*field) {
    static const T any{};
    const auto place = [](const void* part) { return static_cast<const char*>(part); };
    return {place(&(any.*field)) - place(static_cast<const Row*>(&any)), std::is_same_v<Field, std::int64_t>};
  }
  template <class T>
  static Rows<T> As(const std::vector<const Row*>& rows) {
    Rows<T> typed;
    typed.reserve(rows.size());
    for (const Row* row : rows) typed.emplace_back(*static_cast<const T*>(row));
    return typed;
  }

  const Row* FindRow(int table, int id) const;
  const Row& GetRow(int table, int id) const;
  std::vector<const Row*> AllRows(int table) const;
  std::vector<const Row*> RowsBetween(int table, Key key, std::int64_t first, std::int64_t end) const;
  const Row* LowestRow(int table, Key key) const;
  int AddedRows(int table) const;
  int TakeId(int table, int wanted);
  const Row& PutRow(int table, const Row& row);
  void RemoveRow(int table, int id);
  void MakeTables();
  void Read(const Engine::Path& file);

  static constexpr int IdsOfWrittenStates = 1000;

  std::vector<std::unique_ptr<Table>> _tables;
  std::vector<std::shared_ptr<Row>> _removed;
  std::unique_ptr<StoreFile> _file;
  int _lastId = IdsOfWrittenStates;
  int _committedId = IdsOfWrittenStates;
  std::int64_t _rowsWritten = 0;
};

}  // namespace Local
