#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/Files.h"

struct sqlite3;

namespace Engine {

// Small values that outlive the run. Each is safe from a crash of this program as soon as it is set, and from a cut of
// power after Save. Reading costs a look-up.
class Preferences {
 public:
  // A file that can't be read is put aside under the same name with ".broken", and an error logged. Without a file
  // that can be written, the values live as long as this object.
  explicit Preferences(const Path& file);
  ~Preferences();
  Preferences(const Preferences&) = delete;
  Preferences& operator=(const Preferences&) = delete;

  // `otherwise` when the key is missing or was stored as another type.
  std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0) const;
  float GetFloat(std::string_view key, float otherwise = 0) const;
  std::string GetText(std::string_view key, std::string_view otherwise = "") const;
  bool Has(std::string_view key) const;

  void SetInt(const std::string& key, std::int32_t value);
  void SetFloat(const std::string& key, float value);
  void SetText(const std::string& key, std::string_view value);
  void Delete(const std::string& key);
  // Also tries again what a full disk refused.
  void Save();

 private:
  using Value = std::variant<std::int32_t, float, std::string>;

  void Open();
  int MakeTable();
  bool ReadAll();
  void Close();
  void Set(const std::string& key, Value value);
  void Store(const std::string& key);
  bool Write(const std::string& key);

  Path _file;
  sqlite3* _database = nullptr;
  std::map<std::string, Value, std::less<>> _values;
  std::set<std::string> _refused;  // by a full disk, say
};

}  // namespace Engine
