#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/assets/LayoutEvents.h"
#include "engine/base/OrderedMap.h"

namespace Engine {

// Makes objects and data assets of files. First everything is made that the files describe; then, in Finish, the fields
// are set, which may refer to any of it, also in circles.
class AssetReader final : public LayoutContext {
 public:
  explicit AssetReader(AssetStore& store) : _store(store) {}

  Anchored* Need(const std::string& name);  // null when there is no such asset or layout
  // Below one that is there already: so the objects of a scene see each other.
  void ReadObject(const XmlFile& file, pugi::xml_node node, Object& parent);
  void Finish();

  void SetField(Component& component, std::string_view field, std::string_view text) override;

  int ElementsRead() const { return _elementsRead; }

 private:
  // Where a value stands, for messages and for names that are looked up from there.
  struct Place {
    const XmlFile* file;
    pugi::xml_node node;
    Object* object = nullptr;  // none in data assets
  };
  using Fits = std::function<bool(Anchored&)>;

  struct PassedOver {};  // ends the setting of a field that refers to what was passed over

  bool PassesOver(std::string_view element, const std::string& name);
  const XmlFile* Open(const std::string& name);
  Anchored* Read(const std::string& name);
  void ReadShared(const std::string& name);
  Asset* ReadAsset(const Place& place, const std::string& name, std::string_view except);

  Object* MakeObject(const Place& place, const std::string& name, Object* parent);
  void Build(const Place& place);
  void Include(const Place& place, const std::string& layout);
  void ReadAttribute(const Place& place, std::string_view name, std::string_view text);
  void ReadChild(const Place& place, std::vector<Component*>& given);
  void SetOwnField(const Place& place, std::string_view name, std::function<void(Component&)> set);

  void SetFields(const Place& place, const Table& table, void* record, Component* component, std::string_view except);
  void SetField(const Place& place, FoundField field, Component* component, std::string_view name,
                std::string_view text);
  void SetFromText(const Place& place, const Type& type, void* value, std::string_view text);
  void SetFromNode(const Place& place, const Type& type, void* value, std::string_view except = {});

  // Finds what a text refers to; throws LayoutError when nothing fits.
  Anchored& Resolve(const Place& place, std::string_view text, const Fits& fits);
  Anchored* FindNearest(Object* from, std::string_view name, const Fits& fits) const;
  void Bind(const Place& place, Component& component, std::string_view event, std::string_view text);
  EventCall ReadCall(const Place& place, std::string_view text);

  template <class F>
  static void Try(const Place& place, F&& read) {
    try {
      read();
    } catch (const PassedOver&) {
    } catch (const std::exception& error) {
      place.file->Complain(place.node, error.what());
    }
  }

  AssetStore& _store;
  OrderedMap<std::string, std::unique_ptr<XmlFile>> _files;
  std::vector<std::string> _including;
  std::unordered_multimap<const Object*, std::string> _ownNames;  // what an included layout calls itself
  std::unordered_set<const Object*> _incomplete;                  // a component of theirs was passed over
  std::vector<Object*> _roots;
  std::vector<Asset*> _assets;
  std::vector<std::function<void()>> _fields;  // still to be set, in order
  const Place* _attributePlace = nullptr;      // while a short attribute is read
  int _elementsRead = 0;
};

}  // namespace Engine
