#pragma once

#include <functional>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Files.h"
#include "engine/reflect/Type.h"

class SqliteConnection;

namespace Local {

struct DamagedStore : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The store's rows in an SQLite file, each as its fields in JSON. Opening and reading throw DamagedStore, and
// SqliteException when the file may be sound.
class StoreFile {
 public:
  struct Change {
    const Engine::Type& type;
    int id;
    int end;
    const void* row;  // none: all from `id` to before `end` are removed
  };

  explicit StoreFile(const Engine::Path& file);
  ~StoreFile();

  void Read(std::string_view kind, const std::function<void(std::string_view fields)>& take) const;
  int LastId() const { return _lastId; }
  void Write(std::span<const Change> changes, int lastId);  // all or nothing

  void MakeCopy() const;
  // Of a file that isn't open.
  static void SetAside(const Engine::Path& file);
  static void BringBackCopy(const Engine::Path& file);

 private:
  Engine::Path _file;
  std::unique_ptr<SqliteConnection> _connection;
  int _lastId = 0;
};

}  // namespace Local
