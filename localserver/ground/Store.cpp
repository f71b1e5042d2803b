/*
 * Keeps each kind of row in a table in memory, with indexes by field, and remembers how to undo
 * what was done since the last commit. PutRow and RemoveRow save a row's committed state at its
 * first touch; Commit writes what differs from that, RollBack puts it back. `_committedId` parts
 * the ids that may be in the file from those dealt out since, which need no saved state. Removed
 * rows wait in `_removed`, so that references to them hold until Commit, RollBack or FreeRemoved.
 */
#include "localserver/ground/Store.h"

#include <absl/container/btree_map.h>

#include <algorithm>
#include <deque>
#include <limits>
#include <set>
#include <stdexcept>

#include "engine/reflect/Json.h"
#include "localserver/ground/Refusal.h"
#include "localserver/ground/StoreFile.h"

namespace Local {

FIELDS_DEFINED(Row, void, id, airline)

// In B-trees, with memory of their own: else a large airline's week is spent waiting for it.
class Store::Table {
 public:
  template <class Id, class Value>
  using Tree = absl::btree_map<Id, Value, std::less<Id>, std::pmr::polymorphic_allocator<std::pair<const Id, Value>>>;

  // The id is part of the place, so rows with the same value stay apart and come in the order of
  // their ids.
  struct Index {
    using Place = std::pair<std::int64_t, int>;  // the field, the id

    Place PlaceOf(const Row& row) const {
      const void* field = reinterpret_cast<const char*>(&row) + key.offset;
      return {key.isWide ? *static_cast<const std::int64_t*>(field) : *static_cast<const int*>(field), row.id};
    }

    Key key;
    Tree<Place, const Row*> rows;
  };

  explicit Table(const Shape& rowShape) : shape(rowShape) {}

  std::string_view Name() const { return shape.type.table().name; }

  Row* Find(int id) const {
    const auto found = rows.find(id);
    return found == rows.end() ? nullptr : found->second.get();
  }

  // The first question about a field reads the whole table; after that Insert, Overwrite and Erase
  // keep the index up. So even a const question to the store may change the table. In a deque, an
  // index stays where it is when another is added.
  const Index& IndexOn(Key key) {
    for (const Index& index : _indexes) {
      if (index.key.offset == key.offset) return index;
    }
    Index& index = _indexes.emplace_back(Index{key, Tree<Index::Place, const Row*>(&memoryOfTrees)});
    for (const auto& [id, row] : rows) index.rows.emplace(index.PlaceOf(*row), row.get());
    return index;
  }

  std::shared_ptr<Row> Make() { return shape.make(&memory); }

  std::shared_ptr<Row> Copy(const Row& row) {
    std::shared_ptr<Row> copy = Make();
    shape.assign(*copy, row);
    return copy;
  }

  // New rows mostly belong at the end.
  Row& Insert(std::shared_ptr<Row> row) {
    // The end is only a hint: a row with a lower place still lands where it belongs. No row with
    // this id may be there yet.
    for (Index& index : _indexes) index.rows.try_emplace(index.rows.end(), index.PlaceOf(*row), row.get());
    const int id = row->id;
    return *rows.try_emplace(rows.end(), id, std::move(row))->second;
  }

  void Overwrite(Row& row, const Row& with) {
    // The old place can be told only from the old values, so the indexes come before the
    // assignment. That one keeps the row's address, and with it the references to the row.
    for (Index& index : _indexes) {
      if (index.PlaceOf(row) == index.PlaceOf(with)) continue;
      index.rows.erase(index.PlaceOf(row));
      index.rows.emplace(index.PlaceOf(with), &row);
    }
    shape.assign(row, with);
  }

  std::shared_ptr<Row> Erase(const Row& row) {
    for (Index& index : _indexes) index.rows.erase(index.PlaceOf(row));
    const auto place = rows.find(row.id);
    std::shared_ptr<Row> erased = std::move(place->second);
    rows.erase(place);
    return erased;
  }

  auto RowsAfter(int id) const { return std::ranges::subrange(rows.upper_bound(id), rows.end()); }

  const Shape shape;
  // Declared before the trees, as members are destroyed in reverse and the rows still give their
  // memory back here.
  std::pmr::unsynchronized_pool_resource memory;
  // Apart from the rows': in the checked build a tree marks its empty places as forbidden, also once it has left them.
  std::pmr::unsynchronized_pool_resource memoryOfTrees;
  // A B-tree moves its entries about; the row behind the pointer stays where it is.
  Tree<int, std::shared_ptr<Row>> rows{&memoryOfTrees};
  // Of the rows touched since, up to the last id of then; empty for one that is new. Those with later ids all are.
  Tree<int, std::shared_ptr<Row>> committed{&memoryOfTrees};

 private:
  std::deque<Index> _indexes;
};

// ---------------------------------------------------------------- Opening

std::vector<Store::Shape>& Store::Shapes() {
  // Within the function, so that it is there for whichever Number is registered first.
  static std::vector<Shape> shapes;
  return shapes;
}

int Store::Register(const Shape& shape) {
  Shapes().push_back(shape);
  return static_cast<int>(Shapes().size()) - 1;
}

Store::Store(const Engine::Path& file) {
  MakeTables();
  if (file.empty()) return;
  const auto reads = [&] {
    try {
      Read(file);
      return true;
    } catch (const DamagedStore& error) {
      LogError(Format("The server's store is damaged and is set aside: {0}: {1}", file.string(), error.what()));
      MakeTables();
      StoreFile::SetAside(file);
      return false;
    }
  };
  if (!reads()) {
    StoreFile::BringBackCopy(file);
    // The copy was damaged as well and is set aside too, so this starts an empty store.
    if (!reads()) Read(file);
  }
  // Only after a whole read, so that a damaged file doesn't take the copy's place.
  _file->MakeCopy();
}

Store::~Store() = default;

void Store::MakeTables() {
  _tables.clear();
  std::set<std::string_view> names;
  for (const Shape& shape : Shapes()) {
    const std::string_view name = _tables.emplace_back(std::make_unique<Table>(shape))->Name();
    // The file tells kinds apart by name alone, so two with one name would mix their rows.
    if (!names.insert(name).second) throw std::logic_error(Format("Two kinds of rows are called {0}", name));
  }
}

void Store::Read(const Engine::Path& file) {
  auto opened = std::make_unique<StoreFile>(file);
  for (const auto& table : _tables) {
    opened->Read(table->Name(), [&](std::string_view fields) {
      std::shared_ptr<Row> row = table->Make();
      Engine::ReadJson(fields, table->shape.type, row.get());
      table->Insert(std::move(row));
    });
  }
  // The ids up to 1000 count as taken from the start: a row with a fixed id, such as Beginning's
  // 1, can be put without TakeId, and the first new id is 1001.
  _lastId = _committedId = std::max(opened->LastId(), IdsOfWrittenStates);
  _file = std::move(opened);
}

// ---------------------------------------------------------------- Reading

const Row* Store::FindRow(int table, int id) const { return _tables[table]->Find(id); }

const Row& Store::GetRow(int table, int id) const {
  if (const Row* row = FindRow(table, id)) return *row;
  throw std::logic_error(Format("There is no {0} {1}", _tables[table]->Name(), id));
}

std::vector<const Row*> Store::AllRows(int table) const {
  std::vector<const Row*> rows;
  for (const auto& [id, row] : _tables[table]->rows) rows.push_back(row.get());
  return rows;
}

std::vector<const Row*> Store::RowsBetween(int table, Key key, std::int64_t first, std::int64_t end) const {
  const auto& index = _tables[table]->IndexOn(key).rows;
  std::vector<const Row*> rows;
  // The lowest int as the id puts the start before the rows whose value is `first`. To find a
  // field that equals 7, the range is 7 to 8.
  auto entry = index.lower_bound({first, std::numeric_limits<int>::min()});
  for (; entry != index.end() && entry->first.first < end; ++entry) rows.push_back(entry->second);
  return rows;
}

const Row* Store::LowestRow(int table, Key key) const {
  const auto& index = _tables[table]->IndexOn(key).rows;
  return index.empty() ? nullptr : index.begin()->second;
}

// ---------------------------------------------------------------- Changing

int Store::TakeId(int table, int wanted) {
  if (wanted == 0) return NewId();
  if (FindRow(table, wanted)) throw Refusal(Format("The id {0} is taken", wanted));
  // With a last id of 1200, a wanted 1500 makes the next new one 1501.
  _lastId = std::max(_lastId, wanted);
  return wanted;
}

const Row& Store::PutRow(int number, const Row& row) {
  Table& table = *_tables[number];
  if (row.id == 0 || row.id > _lastId) {
    throw std::logic_error(Format("Nobody has taken the id {0}, with which a {1} is put", row.id, table.Name()));
  }
  Row* const old = table.Find(row.id);
  if (row.id <= _committedId) {
    // An empty entry says that the row wasn't there at the last commit. A second touch leaves the
    // entry alone, else RollBack would return to a state halfway.
    const auto [entry, isFirstTouch] = table.committed.try_emplace(row.id);
    if (old && isFirstTouch) entry->second = table.Copy(*old);
  }
  if (!old) return table.Insert(table.Copy(row));
  table.Overwrite(*old, row);
  return *old;
}

void Store::RemoveRow(int number, int id) {
  Table& table = *_tables[number];
  const Row* const row = table.Find(id);
  if (!row) return;
  _removed.push_back(table.Erase(*row));
  if (id > _committedId) return;
  // At the first touch the removed row itself is the committed state and needs no copy.
  const auto entry = table.committed.try_emplace(id, _removed.back()).first;
  if (!entry->second) table.committed.erase(entry);  // the file has never seen it
}

void Store::RemoveAllOf(const Row& owner) {
  for (int table = 0; table < std::ssize(_tables); ++table) {
    // `owner` may be among the removed; `_removed` keeps it readable to the end.
    for (const Row* row : AllRows(table)) {
      if (row->airline == owner.id) RemoveRow(table, row->id);
    }
  }
}

void Store::Clear() {
  for (int table = 0; table < std::ssize(_tables); ++table) {
    for (const Row* row : AllRows(table)) RemoveRow(table, row->id);
  }
  // `_committedId` stays, so new rows that take old ids again, from 1001 on, still count as
  // touched and not as later ones.
  _lastId = IdsOfWrittenStates;
}

int Store::AddedRows(int table) const {
  const auto& touched = _tables[table]->committed;
  const auto added = std::count_if(touched.begin(), touched.end(), [](const auto& row) { return !row.second; });
  return static_cast<int>(added + std::ranges::distance(_tables[table]->RowsAfter(_committedId)));
}

// A row that was changed and changed back counts here, though Commit won't write it.
bool Store::HasChanges() const {
  return std::ranges::any_of(
      _tables, [&](const auto& table) { return !table->committed.empty() || !table->RowsAfter(_committedId).empty(); });
}

void Store::FreeRemoved() { _removed.clear(); }

void Store::Commit() {
  std::vector<StoreFile::Change> changes;
  for (const auto& table : _tables) {
    const Engine::Type& type = table->shape.type;
    int nextAlive = 0;
    for (const auto& [id, before] : table->committed) {
      if (id < nextAlive) continue;
      const auto next = table->rows.lower_bound(id);
      // One change removes a whole gap: with 5, 6 and 7 gone and 9 alive, 5 gives the range from 5
      // up to but without 9, and 6 and 7 are skipped.
      nextAlive = next == table->rows.end() ? std::numeric_limits<int>::max() : next->first;
      if (id < nextAlive) {
        changes.push_back({type, id, nextAlive, nullptr});
      } else if (!before || !Engine::Equal(type, next->second.get(), before.get())) {
        changes.push_back({type, id, id + 1, next->second.get()});
      }
    }
    for (const auto& [id, row] : table->RowsAfter(_committedId)) changes.push_back({type, id, id + 1, row.get()});
  }
  // If this throws, the saved states are still there for RollBack. Ids that were taken without any
  // row changing aren't written.
  if (_file && !changes.empty()) _file->Write(changes, _lastId);
  _rowsWritten += std::ssize(changes);
  for (const auto& table : _tables) table->committed.clear();
  _committedId = _lastId;
  FreeRemoved();
}

void Store::RollBack() {
  // New rows go first, from the highest id down; what is left to undo is in `committed`.
  for (const auto& table : _tables) {
    while (!table->RowsAfter(_committedId).empty()) table->Erase(*table->rows.rbegin()->second);
    for (auto& [id, before] : table->committed) {
      Row* const row = table->Find(id);
      if (row && before) {
        table->Overwrite(*row, *before);
      } else if (row) {
        table->Erase(*row);
      } else {
        table->Insert(std::move(before));
      }
    }
    table->committed.clear();
  }
  // The ids dealt out since will be dealt out again.
  _lastId = _committedId;
  FreeRemoved();
}

}  // namespace Local
