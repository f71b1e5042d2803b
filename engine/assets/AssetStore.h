#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/XmlFile.h"
#include "engine/base/Files.h"
#include "engine/scene/Object.h"

namespace Engine {

// The data assets and layouts of the folder assets/, read when they are first asked for: Single<AssetStore>(). Most
// code uses FindAsset (Asset.h) and FindLayout (Layout.h).
class AssetStore {
 public:
  // "assets" at first. What is loaded already stays.
  void SetFolder(Path folder) { _folders = {std::move(folder)}; }
  // Its files join the others, and win over those of the same name.
  void LayOver(Path folder) { _folders.insert(_folders.begin(), std::move(folder)); }
  // For a program that holds only the lower floors: a class that it doesn't have is no mistake, nor what refers to it.
  void SetPassesOverUnknownClasses(bool passes) { _passesOverUnknownClasses = passes; }

  // The data asset or the template of that name; null, and one line in the log, when there is none.
  Anchored* Find(std::string_view name);
  // By its class or one of its bases: a loaded one, or else the first in the folder.
  Asset* FindOfClass(const std::type_info& wanted);

  // Every file, so that all mistakes are in the log.
  void LoadAll();
  // All files below a folder of it, by their names, in order.
  std::vector<std::string> FilesBelow(std::string_view folder) const;
  std::string ContentOf(std::string_view name) const;
  // References to it read as empty, and the next one who asks reads it anew. Copies of a layout live on.
  void Forget(std::string_view name);
  // Forgets a layout, unless another file refers to it: copies of that one may still make copies of this one. Data
  // assets hold state, and stay.
  void Release(std::string_view name);

  bool Exists(std::string_view name) const;                    // as a file
  std::unique_ptr<XmlFile> Open(std::string_view name) const;  // null when there is no such file

 private:
  friend class AssetReader;
  struct Entry {
    std::unique_ptr<Asset> asset;
    Ref<Object> layout;
    bool isReferredTo = false;
    Anchored* Target() const { return asset ? static_cast<Anchored*>(asset.get()) : layout.Get(); }
  };

  std::optional<Path> PathOf(std::string_view name) const;
  void LoadScene(const XmlFile& file);

  std::vector<Path> _folders{"assets"};  // the uppermost first
  bool _passesOverUnknownClasses = false;
  std::unordered_set<std::string> _passedOver;      // those classes, their objects after a "#", and their assets
  std::unordered_map<std::string, Entry> _entries;  // those that can't be had, too
  std::vector<Asset*> _assets;                      // in the order in which they came
  std::unordered_set<std::type_index> _missing;     // classes of which there is none
};

}  // namespace Engine
