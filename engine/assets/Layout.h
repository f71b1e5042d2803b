#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/reflect/Type.h"
#include "engine/scene/Object.h"

namespace Engine {

// A layout is a file of assets/ that describes a tree of objects; it is read once and copied from then on.
//
//   <object name="Row" size="880 96" sprite="card">
//     <text at="left 24 0" style="title" bind="FullName"/>               a short element: an object with components
//     <HubPurchaseAdapter searchInputField="#Search">                    a component, with its fields as attributes
//       <columns><item title="Name" width="200"/></columns>              a list or a record among its fields
//     </HubPurchaseAdapter>
//     <button onPress="#Grid.MoveToAddFlightMode" onClick="#Pages.Show(2); #Tabs.Close"/>
//     <object template="rows/badge" name="New" active="false">           what another layout describes,
//       <part name="Label" text="New"/>                                  with one of its objects set up differently
//     </object>
//   </object>
//
// Every object has the attributes name, active, layer, tag and template, and the registered short ones. Any other goes
// to the first of its components that has such a field. A component that came with the element or the template is set
// up by its element, else that adds one. Values:
//   #Name                 the nearest object of that name that fits, or its component: searched below this object,
//                         then below each of its parents. The name of a component's class does as well.
//   #Name.Operation(2)    for events (Signal): an operation that its class lists in OPERATIONS, with at most one
//                         constant
//   dialogs/confirmation  for references: a data asset, or another layout as a template
//   a, b, c               for lists
//   Left|Right            for flags
// In a list each element is one item: <item>5</item> or <item value="5"/>, records with their fields as attributes; in
// a dictionary it has a key as well.
//
// A scene is a file of assets/scenes/: <scene> with objects in it. A mistake is logged with file and line, and the rest
// still shows; Single<AssetStore>().LoadAll() finds them all.

// The template that the file assets/NAME.xml describes; an unknown one is logged and gives null.
Object* FindLayout(std::string_view name);
// A copy of it, shown under `parent` (or in the active scene).
Object* ShowLayout(std::string_view name, Object* parent = nullptr);
// Shows "app/residents", the components that live as long as the game does. Whoever starts a game calls it first.
void StartResidents();

// What is wrong with a value. Thrown by whoever reads it; the reader adds file and line.
class LayoutError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A value from its text. Throws LayoutError when it is none.
void ReadValue(std::string_view text, const Type& type, void* value);
template <class T>
T ReadValue(std::string_view text) {
  T value{};
  ReadValue(text, TypeOf<T>(), &value);
  return value;
}

// The layout that is being read, as short attributes see it.
class LayoutContext {
 public:
  // As an attribute of the component's own element would: "#Search" is looked up once the whole layout stands.
  virtual void SetField(Component& component, std::string_view field, std::string_view text) = 0;

 protected:
  ~LayoutContext() = default;
};

// In the source file of what it makes.
//   const LayoutElement text("text", [](Object& object) { object.Add<Text>(); });
struct LayoutElement {
  using Make = void (*)(Object& object);
  LayoutElement(std::string_view name, Make make);
};

// An attribute that every object understands. Short attributes come before fields of the same name.
//   const LayoutAttribute size("size", [](Object& object, std::string_view text, LayoutContext&) {
//     Rect::Of(object).SetSize(ReadValue<Vector2>(text));
//   });
struct LayoutAttribute {
  using Set = void (*)(Object& object, std::string_view text, LayoutContext& context);
  LayoutAttribute(std::string_view name, Set set);
};

}  // namespace Engine
