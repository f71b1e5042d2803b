#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/reflect/Fields.h"
#include "engine/scene/Component.h"

namespace Engine {

struct AssetClass;

// Data that a designer sets in assets/ and that components share by reference. One instance a name, alive for the whole
// run, never written back. The file assets/dialogs/quit.xml is the asset "dialogs/quit":
//   <PopupModel title="Popup/Quit/Title" buttons="Yes, No"/>
// Small ones may share a file: "dialogs/quit" may also stand in assets/dialogs.xml:
//   <assets><PopupModel name="quit" .../>...</assets>
class Asset : public Anchored {
 public:
  const std::string& Name() const { return _name; }
  const AssetClass& Class() const { return *_class; }
  FIELDS_DECLARED(Asset)

 protected:
  virtual void OnEnabled() {}  // once it is loaded and all its fields are set

 private:
  friend class AssetReader;
  std::string _name;
  const AssetClass* _class = nullptr;
};

struct AssetClass {
  std::string_view name;
  const std::type_info* id;
  const Table* table;
  Asset* (*make)();
};

const AssetClass* FindAssetClass(std::string_view name);

struct AssetRegistration {
  explicit AssetRegistration(const AssetClass& assetClass);
};

Asset* FindAnyAsset(std::string_view name);
Asset* FindAssetOfClass(const std::type_info& wanted);
void LogWrongAsset(std::string_view name);

// By name ("dialogs/confirmation"); an unknown one, or one of another class, is logged and gives null.
template <class T>
T* FindAsset(std::string_view name) {
  Asset* asset = FindAnyAsset(name);
  T* found = dynamic_cast<T*>(asset);
  if (asset && !found) LogWrongAsset(name);
  return found;
}
// The loaded asset of that class, for classes of which there is one; when none is loaded yet, the first in assets/.
// None at all is logged and gives null.
template <class T>
T* TheAsset() {
  return static_cast<T*>(FindAssetOfClass(typeid(T)));
}

}  // namespace Engine

// In the source file of a data asset's class.
#define ASSET(Class)                                                                                               \
  static const ::Engine::AssetRegistration ENGINE_CAT(                                                             \
      assetRegistration_, __COUNTER__)({::Engine::ClassName<Class>(), &typeid(Class), &::Engine::TableOf<Class>(), \
                                        []() -> ::Engine::Asset* { return new Class; }});
