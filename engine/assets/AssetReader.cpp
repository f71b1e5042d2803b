/*
 * Turns XML elements into data assets and template objects in two steps. Need looks a name up in
 * the store's entries or reads its file; reading makes the instances at once and queues most of
 * their fields in _fields as closures. Finish then runs that queue, where a reference may read
 * further files and so lengthen it, and at last tells the new objects and assets that their fields
 * are set. The closures hold nodes and file pointers, so the reader and its _files must live until
 * Finish has returned.
 */
#include "engine/assets/AssetReader.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Guard.h"

namespace Engine {
namespace {

// One map for each T, made on first use, so that registrations in other source files may run
// during static initialisation in whatever order. The keys are views: the characters of a name
// must outlive the map.
template <class T>
std::unordered_map<std::string_view, T>& Registered() {
  static std::unordered_map<std::string_view, T> all;
  return all;
}
template <class T>
T FindRegistered(std::string_view name) {
  const auto found = Registered<T>().find(name);
  return found == Registered<T>().end() ? nullptr : found->second;
}

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

// AddElement gives null when the list has no room; with index 3 the message then says that there
// is room for 3 only.
void* NextElement(const Type& type, void* list, std::size_t index) {
  if (void* element = AddElement(type, list, index)) return element;
  throw LayoutError("there is room for " + std::to_string(index) + " only");
}

bool IsObject(std::string_view element) { return element == "object" || FindRegistered<LayoutElement::Make>(element); }

}  // namespace

LayoutElement::LayoutElement(std::string_view name, Make make) { Registered<Make>()[name] = make; }
LayoutAttribute::LayoutAttribute(std::string_view name, Set set) { Registered<Set>()[name] = set; }

// Classes begin with a capital, fields and short elements don't.
bool AssetReader::PassesOver(std::string_view element, const std::string& name) {
  if (!_store._passesOverUnknownClasses || element.empty() || element[0] < 'A' || element[0] > 'Z') return false;
  // Both are noted for Resolve: an unknown Shop element on the object "panel" notes "#Shop" and
  // "#panel". A reference to either that finds nothing fitting is then dropped without a
  // complaint.
  _store._passedOver.insert({"#" + std::string(element), name});
  return true;
}

const XmlFile* AssetReader::Open(const std::string& name) {
  // A null is kept as well, so a reader looks only once for a file that isn't there. The pointers
  // handed out stay good while the map grows, because the files are held by unique_ptr and don't
  // move.
  if (const auto* file = _files.Find(name)) return file->get();
  return (_files[name] = _store.Open(name)).get();
}

Anchored* AssetReader::Need(const std::string& name) {
  // An entry without a target counts as known too: a name that failed before gives null and isn't
  // read again until the store forgets it.
  const auto known = _store._entries.find(name);
  return known != _store._entries.end() ? known->second.Target() : Read(name);
}

Anchored* AssetReader::Read(const std::string& name) {
  const XmlFile* file = Open(name);
  if (!file) {
    ReadShared(name);
    // The [] makes an empty entry when nothing was found, and by that Need knows the failed name
    // next time.
    return _store._entries[name].Target();
  }
  const Place place{file, file->Root()};
  const std::string_view element = place.node.name();
  if (FindAssetClass(element)) return ReadAsset(place, name, {});
  if (IsObject(element)) {
    // The name is on the stack while the object is built, so that Include notices a template that
    // leads back to it.
    _including.push_back(name);
    // "dialogs/quit" makes an object called "quit". Without a slash rfind gives npos, npos + 1 is
    // 0, and the whole name is kept.
    _roots.push_back(MakeObject(place, name.substr(name.rfind('/') + 1), nullptr));
    _including.pop_back();
    _store._entries[name].layout = _roots.back();
  } else if (place.node && !PassesOver(element, name)) {
    file->Complain(place.node, "<" + std::string(element) + "> is neither an object nor a class of data assets");
  }
  return _store._entries[name].Target();
}

// "dialogs/quit" may stand in the file "dialogs", with all that it holds.
void AssetReader::ReadShared(const std::string& name) {
  const std::size_t slash = name.rfind('/');
  // In "dialogs/quit" the slash is at 7: the file "dialogs" is opened, and each own name below
  // begins with "dialogs/".
  const XmlFile* file = slash == std::string::npos ? nullptr : Open(name.substr(0, slash));
  if (!file || file->Root().name() != std::string_view("assets")) return;
  for (const pugi::xml_node node : file->Root().children()) {
    const std::string own = name.substr(0, slash + 1) + node.attribute("name").value();
    // Of two elements with the same name the first wins, and what is loaded already isn't
    // replaced, so pointers to it stay good.
    if (node.type() != pugi::node_element || _store._entries.contains(own)) continue;
    if (FindAssetClass(node.name())) {
      ReadAsset({file, node}, own, "name");
    } else if (!PassesOver(node.name(), own)) {
      file->Complain(node, "<" + std::string(node.name()) + "> is no class of data assets");
    }
  }
}

Asset* AssetReader::ReadAsset(const Place& place, const std::string& name, std::string_view except) {
  const AssetClass& assetClass = *FindAssetClass(place.node.name());
  Asset* asset = assetClass.make();
  asset->_name = name;
  asset->_class = &assetClass;
  // The entry is there before any field is set, so assets that refer to each other in a circle
  // find each other. It owns the asset; the two lists after it hold plain pointers.
  _store._entries[name].asset.reset(asset);
  _store._assets.push_back(asset);
  _assets.push_back(asset);
  // The cast to void* gives the start of the whole object, whatever its bases are. The closure
  // keeps except as a view, so a caller must pass one that lasts until Finish, such as a literal.
  _fields.push_back(
      [=, this, &assetClass] { SetFields(place, *assetClass.table, dynamic_cast<void*>(asset), nullptr, except); });
  return asset;
}

void AssetReader::ReadObject(const XmlFile& file, pugi::xml_node node, Object& parent) {
  if (!IsObject(node.name())) return file.Complain(node, "<" + std::string(node.name()) + "> is no object");
  _roots.push_back(MakeObject({&file, node}, node.name(), &parent));
}

Object* AssetReader::MakeObject(const Place& place, const std::string& name, Object* parent) {
  Object* object = Object::NewTemplate(name);
  if (parent) object->SetParent(parent);
  Build({place.file, place.node, object});
  return object;
}

// An element's own side: what it includes, its components, attributes and children.
void AssetReader::Build(const Place& place) {
  ++_elementsRead;
  // The layout is built into this same object first, so that the element's own attributes and
  // children, which follow, win over it. The maker registered for this element is then not run;
  // that is left to the Build of the included root.
  if (const pugi::xml_attribute layout = place.node.attribute("template")) {
    Include(place, layout.value());
  } else if (const auto make = FindRegistered<LayoutElement::Make>(place.node.name())) {
    Try(place, [&] { make(*place.object); });
  }
  for (const pugi::xml_attribute attribute : place.node.attributes()) {
    ReadAttribute(place, attribute.name(), attribute.value());
  }
  // Taken before the children are read: these came with the template or the maker. ReadChild
  // strikes out those that a child element sets up, and never mistakes one that a child added for
  // a given one.
  std::vector<Component*> given = place.object->GetAll<Component>();
  for (const pugi::xml_node child : place.node.children()) {
    if (child.type() == pugi::node_element) ReadChild({place.file, child, place.object}, given);
  }
}

void AssetReader::Include(const Place& place, const std::string& layout) {
  const XmlFile* file = Open(layout);
  if (!file || !IsObject(file->Root().name())) {
    return place.file->Complain(place.node, "there is no layout " + Quoted(layout));
  }
  // When a includes b and b includes a, the second a is still on the stack and is left out, which
  // ends the recursion.
  if (std::find(_including.begin(), _including.end(), layout) != _including.end()) {
    return place.file->Complain(place.node, Quoted(layout) + " contains itself");
  }
  _including.push_back(layout);
  Build({file, file->Root(), place.object});
  _including.pop_back();
  // Noted before the including element's own attributes are read, which may rename the object.
  // FindNearest accepts either name.
  _ownNames.emplace(place.object, place.object->Name());
}

void AssetReader::ReadAttribute(const Place& place, std::string_view name, std::string_view text) {
  if (name == "template" || (name == "name" && place.node.name() == std::string_view("part"))) return;
  // Fields of the object itself are set at once, not queued, so they are in place before the
  // queued fields of its components.
  if (const FoundField field = FindField(TableOf<Object>(), place.object, name)) {
    return SetField(place, field, nullptr, name, text);
  }
  if (const auto set = FindRegistered<LayoutAttribute::Set>(name)) {
    // The setter may call the public SetField, which copies this place. It may do so only during
    // the call, as the pointer isn't kept valid for longer.
    _attributePlace = &place;
    return Try(place, [&] { set(*place.object, text, *this); });
  }
  SetOwnField(place, name, [=, this, text = std::string(text), name = std::string(name)](Component& component) {
    SetField(place, FindField(component, name), &component, name, text);
  });
}

// An object, a component, or what a component has.
void AssetReader::ReadChild(const Place& place, std::vector<Component*>& given) {
  const std::string_view element = place.node.name();
  if (IsObject(element)) {
    MakeObject(place, std::string(element), place.object);
  } else if (element == "part") {
    const std::string name = place.node.attribute("name").value();
    // A direct child wins over a deeper object of the same name.
    Object* part = place.object->FindChild(name);
    if (!part) part = place.object->FindBelow(name);
    if (!part) return place.file->Complain(place.node, "there is no part " + Quoted(name));
    Build({place.file, place.node, part});
  } else if (const ComponentClass* componentClass = FindComponentClass(element)) {
    // One that came with the element or its template is set up, others are added.
    const auto same =
        std::find_if(given.begin(), given.end(), [&](const Component* one) { return &one->Class() == componentClass; });
    // Each given component is set up once: if the template brings one Label, the first Label
    // element sets that one up and a second element adds another.
    Component* component = same != given.end() ? *same : place.object->Add(*componentClass);
    if (same != given.end()) given.erase(same);
    _fields.push_back(
        [=, this] { SetFields(place, *componentClass->table, dynamic_cast<void*>(component), component, {}); });
  } else if (PassesOver(element, "#" + place.object->Name())) {
    // The component that is absent might have had the fields that SetOwnField won't find here, so
    // it keeps quiet about this object.
    _incomplete.insert(place.object);
  } else {
    // What is left must be a field of one of the object's components, written as an element. The
    // closure needn't check the field it finds, since SetOwnField calls it only for a component
    // that has it.
    SetOwnField(place, element, [=, this](Component& component) {
      const FoundField field = FindField(component, place.node.name());
      SetFromNode(place, *field.type, field.value);
    });
  }
}

void AssetReader::SetOwnField(const Place& place, std::string_view name, std::function<void(Component&)> set) {
  // Queued because Build reads attributes before children: only later are the components there
  // that child elements add. The first component with such a field gets the value, the others
  // don't.
  _fields.push_back([=, this, name = std::string(name)] {
    for (const auto& component : place.object->Components()) {
      if (FindField(*component, name)) return set(*component);
    }
    if (_incomplete.contains(place.object)) return;
    place.file->Complain(place.node, Quoted(name) + " is unknown here");
  });
}

void AssetReader::SetField(Component& component, std::string_view field, std::string_view text) {
  // All is copied into the closure, since neither the views nor the attribute's place need last
  // until Finish.
  _fields.push_back([=, this, place = *_attributePlace, target = &component, name = std::string(field),
                     text = std::string(text)] { SetField(place, FindField(*target, name), target, name, text); });
}

void AssetReader::SetFields(const Place& place, const Table& table, void* record, Component* component,
                            std::string_view except) {
  // Attributes come first, so a child element for the same field overrides them.
  for (const pugi::xml_attribute attribute : place.node.attributes()) {
    if (attribute.name() == except) continue;
    SetField(place, FindField(table, record, attribute.name()), component, attribute.name(), attribute.value());
  }
  for (const pugi::xml_node child : place.node.children()) {
    if (child.type() != pugi::node_element) continue;
    if (const FoundField field = FindField(table, record, child.name())) {
      SetFromNode({place.file, child, place.object}, *field.type, field.value);
    } else {
      place.file->Complain(child, std::string(table.name) + " has no field " + Quoted(child.name()));
    }
  }
}

void AssetReader::SetField(const Place& place, FoundField field, Component* component, std::string_view name,
                           std::string_view text) {
  if (!field) return place.file->Complain(place.node, "there is no field " + Quoted(name));
  // Errors end here, so one bad field is reported and the others are still set.
  try {
    // The text of an event is a list of calls, not a value. Data assets and nested records pass no
    // component, and there the text is read like any other.
    if (field.type->event && component) {
      Bind(place, *component, name, text);
    } else {
      SetFromText(place, *field.type, field.value, text);
    }
  } catch (const PassedOver&) {
  } catch (const std::exception& error) {
    place.file->Complain(place.node, std::string(name) + ": " + error.what());
  }
}

void AssetReader::SetFromText(const Place& place, const Type& type, void* value, std::string_view text) {
  switch (type.kind) {
    case Kind::Reference:
      if (text.empty()) {
        type.reference->set(value, nullptr);
      } else {
        // The test is the assignment itself: set tells whether the target fits and stores it in
        // the same step, so nothing is left to do once Resolve returns.
        Resolve(place, text, [&](Anchored& target) { return type.reference->set(value, &target); });
      }
      break;
    case Kind::List:
      // Cleared first, so a later setting replaces the template's list instead of adding to it.
      // "Yes, No" gives two elements, "Yes" and "No", and a blank text an empty list.
      type.list->clear(value);
      if (IsBlank(text)) break;
      for (std::size_t i = 0; const std::string& piece : Split(text, ",")) {
        SetFromText(place, *type.element, NextElement(type, value, i++), Trim(piece));
      }
      break;
    case Kind::Optional: return SetFromText(place, *type.element, type.optional->make(value), text);
    default: ReadValue(text, type, value);
  }
}

void AssetReader::SetFromNode(const Place& place, const Type& type, void* value, std::string_view except) {
  const auto eachElement = [&](auto&& read) {
    for (const pugi::xml_node child : place.node.children()) {
      if (child.type() == pugi::node_element) read(Place{place.file, child, place.object});
    }
  };
  switch (type.kind) {
    case Kind::Record: return SetFields(place, type.table(), value, nullptr, except);
    case Kind::List:
      type.list->clear(value);
      return eachElement([&, i = std::size_t{0}](const Place& at) mutable {
        // Each element is tried on its own: a bad one is reported at its own place, and those
        // after it are still read.
        Try(at, [&] { SetFromNode(at, *type.element, NextElement(type, value, i++)); });
      });
    case Kind::Dictionary:
      type.dictionary->clear(value);
      return eachElement([&](const Place& at) {
        const std::string_view key = at.node.attribute("key").value();
        void* element = type.dictionary->add(value, key);
        if (!element) return at.file->Complain(at.node, Quoted(key) + " can be no key here");
        // The key is no field of the element, so SetFields must leave that attribute out when the
        // element is a record.
        SetFromNode(at, *type.element, element, "key");
      });
    case Kind::Optional: return SetFromNode(place, *type.element, type.optional->make(value), except);
    default: {
      // A plain value may stand in the attribute "value" or, without one, as the text between the
      // tags.
      const pugi::xml_attribute attribute = place.node.attribute("value");
      Try(place, [&] { SetFromText(place, type, value, attribute ? attribute.value() : place.node.text().get()); });
    }
  }
}

Anchored& AssetReader::Resolve(const Place& place, std::string_view text, const Fits& fits) {
  const std::string name(text);
  const auto fail = [&](const std::string& why) {
    if (_store._passedOver.contains(name)) throw PassedOver();
    return LayoutError(why);
  };
  if (text.starts_with('#')) {
    if (Anchored* found = FindNearest(place.object, text.substr(1), fits)) return *found;
    throw fail(Quoted(text) + " is nothing that fits here");
  }
  // This may read a file in the middle of Finish. The target exists then, but its own fields may
  // still wait in the queue, so fits can't count on them.
  Anchored* target = Need(name);
  if (!target) throw fail("there is no asset or layout " + Quoted(text));
  // From now on Release leaves the entry alone.
  _store._entries[name].isReferredTo = true;
  if (fits(*target)) return *target;
  if (const auto* object = dynamic_cast<Object*>(target)) {
    // A layout can stand for a component of its root object: the first one that fits is taken.
    for (const auto& component : object->Components()) {
      if (fits(*component)) return *component;
    }
    if (_store._passedOver.contains("#" + object->Name())) throw PassedOver();
  }
  throw LayoutError(Quoted(text) + " is of another class");
}

// Searches from itself outwards: for a button in a row in a dialog, first the button and all below
// it, then the row without the button, then the dialog without the row. In each object the object
// itself is tried first, then its components, then its children. Without an object, as in data
// assets, nothing is found.
Anchored* AssetReader::FindNearest(Object* from, std::string_view name, const Fits& fits) const {
  const Object* searched = nullptr;
  const auto findBelow = [&](const auto& self, Object& object) -> Anchored* {
    const auto [first, last] = _ownNames.equal_range(&object);
    const bool isCalledSo =
        object.Name() == name || std::any_of(first, last, [&](const auto& own) { return own.second == name; });
    if (isCalledSo && fits(object)) return &object;
    for (const auto& component : object.Components()) {
      // A component answers to its object's name and to the name of its own class.
      if ((isCalledSo || component->Class().name == name) && fits(*component)) return component.get();
    }
    for (Object* child : object.Children()) {
      if (child == searched) continue;
      if (Anchored* found = self(self, *child)) return found;
    }
    return nullptr;
  };
  for (Object* scope = from; scope; scope = scope->Parent()) {
    if (Anchored* found = findBelow(findBelow, *scope)) return found;
    searched = scope;
  }
  return nullptr;
}

void AssetReader::Bind(const Place& place, Component& component, std::string_view event, std::string_view text) {
  std::vector<EventCall> calls;
  for (const std::string& one : Split(text, ";")) {
    if (IsBlank(one)) continue;
    try {
      calls.push_back(ReadCall(place, Trim(one)));
    } catch (const PassedOver&) {
      continue;
    }
    calls.back().source = &component;
    calls.back().event = event;
  }
  // Reached only when no call was wrong: an error other than PassedOver leaves the method earlier,
  // and then none of the calls is bound.
  component.Object()->GetOrAdd<LayoutEvents>()->Set(component, event, std::move(calls));
}

// #Pages.Show(2)
EventCall AssetReader::ReadCall(const Place& place, std::string_view text) {
  // In "#Pages.Show(2)" the bracket is at 11 and the dot at 6, which gives the target "#Pages",
  // the operation "Show" of 4 characters and the constant "2". The dot is sought before the
  // bracket only, so one within a constant does no harm.
  const std::size_t bracket = text.find('(');
  const std::size_t dot = text.substr(0, bracket).rfind('.');
  const bool hasConstant = bracket != std::string_view::npos;
  if (!text.starts_with('#') || dot == std::string_view::npos || (hasConstant && !text.ends_with(')'))) {
    throw LayoutError(Quoted(text) + " should be like #Name.Operation or #Name.Operation(2)");
  }
  EventCall call;
  call.operation = text.substr(dot + 1, hasConstant ? bracket - dot - 1 : std::string_view::npos);
  // Only what has the operation fits, so the search goes on past an object of that name to its
  // components.
  call.target = &Resolve(place, text.substr(0, dot),
                         [&](Anchored& target) { return static_cast<bool>(FindOperation(target, call.operation)); });
  const Operation& operation = *FindOperation(*call.target, call.operation).operation;
  if (hasConstant != (operation.parameter != nullptr)) {
    throw LayoutError(call.operation + (hasConstant ? " takes no constant" : " needs a constant"));
  }
  if (!hasConstant) return call;
  call.constant = text.substr(bracket + 1, text.size() - bracket - 2);
  // The constant is read into a temporary argument, so a mistake in it shows on loading and not
  // when the event comes. The call keeps the text and, for a reference, what it points to.
  const std::shared_ptr<void> argument = operation.makeArgument();
  SetFromText(place, *operation.parameter, argument.get(), call.constant);
  if (const auto* reference = operation.parameter->reference) call.reference = reference->get(argument.get());
  return call;
}

void AssetReader::Finish() {
  // Counts by index and asks for the size each time, because a field may read another asset and
  // append to _fields. The closure is moved out before it runs, as the vector may move its
  // elements meanwhile.
  for (std::size_t i = 0; i < _fields.size(); ++i) std::exchange(_fields[i], nullptr)();
  _fields.clear();
  // Only now are the fields of all objects and assets set, so whoever is told may use the others.
  for (Object* root : std::exchange(_roots, {})) root->TellFieldsSet();
  for (Asset* asset : std::exchange(_assets, {})) {
    const auto enable = [&] { asset->OnEnabled(); };
    Guard(nullptr, enable, asset->Name());
  }
}

}  // namespace Engine
