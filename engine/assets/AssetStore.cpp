/*
 * Keeps what was read from the asset folders under its name, and finds it by name or by class.
 * Find gives each request its own AssetReader, which fills _entries and _assets; later requests
 * are answered from there until Forget removes the entry. The search by class goes through the
 * loaded assets first and then looks into the files, of which it loads only the one that fits.
 * Layouts are kept as templates, and ShowLayout hands out copies.
 */
#include "engine/assets/AssetStore.h"

#include <algorithm>

#include "engine/assets/AssetReader.h"
#include "engine/base/Log.h"
#include "engine/scene/Game.h"

namespace Engine {
namespace {

// Made on first use, since registrations run during static initialisation, in no fixed order
// between source files. Pointers to its elements stay good as it grows, and assets keep such
// pointers as their class.
std::unordered_map<std::string_view, AssetClass>& Classes() {
  static std::unordered_map<std::string_view, AssetClass> classes;
  return classes;
}

bool DerivesFrom(const Table& table, const std::type_info& wanted) {
  return *table.id == wanted || (table.base && DerivesFrom(*table.base, wanted));
}

}  // namespace

FIELDS_DEFINED(Asset, void, _name)

AssetRegistration::AssetRegistration(const AssetClass& assetClass) { Classes().emplace(assetClass.name, assetClass); }

const AssetClass* FindAssetClass(std::string_view name) {
  const auto found = Classes().find(name);
  return found == Classes().end() ? nullptr : &found->second;
}

Asset* FindAnyAsset(std::string_view name) {
  Anchored* found = Single<AssetStore>().Find(name);
  auto* asset = dynamic_cast<Asset*>(found);
  // For a layout this gives null after logging, so FindAsset doesn't log the same name again.
  if (found && !asset) LogWrongAsset(name);
  return asset;
}

Asset* FindAssetOfClass(const std::type_info& wanted) { return Single<AssetStore>().FindOfClass(wanted); }

void LogWrongAsset(std::string_view name) { LogError("assets/" + std::string(name) + " is of another class"); }

Object* FindLayout(std::string_view name) {
  Anchored* found = Single<AssetStore>().Find(name);
  auto* layout = dynamic_cast<Object*>(found);
  if (found && !layout) LogWrongAsset(name);
  return layout;
}

Object* ShowLayout(std::string_view name, Object* parent) {
  const Object* layout = FindLayout(name);
  return layout ? layout->Copy(parent) : nullptr;
}

void StartResidents() { Ref(ShowLayout("app/residents"))->KeepAcrossScenes(); }

// Names may come from links: none leads out of the folder.
std::optional<Path> AssetStore::PathOf(std::string_view name) const {
  // The first folder that has the file wins; LayOver puts its folder in front.
  for (const Path& folder : _folders) {
    std::optional<Path> path = PathInside(folder, std::string(name) + ".xml");
    if (path && std::filesystem::is_regular_file(*path)) return path;
  }
  return std::nullopt;
}

bool AssetStore::Exists(std::string_view name) const { return PathOf(name).has_value(); }

std::string AssetStore::ContentOf(std::string_view name) const {
  const std::optional<Path> path = PathOf(name);
  return path ? ReadFile(*path).value_or("") : "";
}

std::unique_ptr<XmlFile> AssetStore::Open(std::string_view name) const {
  return Exists(name) ? std::make_unique<XmlFile>(*PathOf(name), ContentOf(name)) : nullptr;
}

Anchored* AssetStore::Find(std::string_view name) {
  AssetReader reader(*this);
  const std::string key(name);
  // Asked before Need, which makes an entry even for a name that isn't found. So the line below is
  // logged on the first request only, and not for a file that exists but holds nothing usable.
  const bool isNew = !_entries.contains(key);
  Anchored* found = reader.Need(key);
  reader.Finish();
  if (isNew && !found && !Exists(key) && !_passedOver.contains(key))
    LogError("There is no asset or layout \"" + key + "\"");
  return found;
}

Asset* AssetStore::FindOfClass(const std::type_info& wanted) {
  // A class that wasn't found is remembered, which spares a second walk through all files and a
  // second line in the log.
  if (_missing.contains(wanted)) return nullptr;
  const auto isWanted = [&](std::string_view name) {
    const AssetClass* assetClass = FindAssetClass(name);
    return assetClass && DerivesFrom(*assetClass->table, wanted);
  };
  for (Asset* asset : _assets) {
    if (DerivesFrom(*asset->Class().table, wanted)) return asset;
  }
  for (const std::string& name : FilesBelow("")) {
    const std::unique_ptr<XmlFile> file = Open(name);
    if (!file) continue;
    const pugi::xml_node root = file->Root();
    // Only the name of the root was looked at so far; Find now loads the asset properly, with its
    // fields.
    if (isWanted(root.name())) return dynamic_cast<Asset*>(Find(name));
    if (root.name() != std::string_view("assets")) continue;
    for (const pugi::xml_node node : root.children()) {
      // In dialogs.xml an element named "quit" is asked for as "dialogs/quit", which leads the
      // reader back to this shared file.
      if (isWanted(node.name())) return dynamic_cast<Asset*>(Find(name + "/" + node.attribute("name").value()));
    }
  }
  _missing.insert(wanted);
  LogError(std::string(MissingReference(wanted).what()) + ": there is none in assets/");
  return nullptr;
}

std::vector<std::string> AssetStore::FilesBelow(std::string_view folder) const {
  std::vector<std::string> names;
  for (const Path& root : _folders) {
    std::error_code error;
    // With the error code, a folder that one of the roots lacks gives an empty walk instead of an
    // exception.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder, error)) {
      if (entry.path().extension() != ".xml") continue;
      // The file dialogs/quit.xml below a root becomes "dialogs/quit", with forward slashes on
      // every platform.
      names.push_back(entry.path().lexically_relative(root).replace_extension().generic_string());
    }
  }
  // The walk has no fixed order, and a file that is laid over another gives its name twice.
  // Sorting settles the first and lets unique remove the second.
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

void AssetStore::LoadAll() {
  for (const std::string& name : FilesBelow("")) {
    const std::unique_ptr<XmlFile> file = Open(name);
    const std::string_view root = file->Root().name();
    if (root == "scene") {
      LoadScene(*file);
    } else if (root == "assets") {
      for (const pugi::xml_node node : file->Root().children()) {
        if (node.type() == pugi::node_element) Find(name + "/" + node.attribute("name").value());
      }
    } else if (!root.empty() &&
               root != name.substr(0, name.find('/'))) {  // others read the <look> files of assets/look
      Find(name);
    }
  }
}

// For its mistakes only.
void AssetStore::LoadScene(const XmlFile& file) {
  Object* objects = Object::NewTemplate("scene");
  AssetReader reader(*this);
  for (const pugi::xml_node node : file.Root().children()) {
    if (node.type() == pugi::node_element) reader.ReadObject(file, node, *objects);
  }
  reader.Finish();
  // Not before Finish, as the queued fields point into these objects.
  objects->Destroy();
}

void AssetStore::Release(std::string_view name) {
  const auto found = _entries.find(std::string(name));
  if (found != _entries.end() && !found->second.asset && !found->second.isReferredTo) Forget(name);
}

void AssetStore::Forget(std::string_view name) {
  const auto found = _entries.find(std::string(name));
  if (found == _entries.end()) return;
  if (found->second.layout) found->second.layout->Destroy();
  // The plain pointer goes first, while the entry still owns the asset; erasing the entry deletes
  // it.
  std::erase(_assets, found->second.asset.get());
  _entries.erase(found);
}

}  // namespace Engine
