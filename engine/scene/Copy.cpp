/*
 * Copies an object with its components and children as a template. A first walk builds the bare
 * tree and notes in Counterparts which new object or component stands for which old one. A second
 * pass assigns the components' fields, and Redirect then turns references that point into the
 * original towards the copy. Copy takes the finished template and gives it a place in a scene.
 */
#include <unordered_map>

#include "engine/scene/Object.h"

namespace Engine {
namespace {

// Objects and components of the original, with those of the copy that stand for them.
using Counterparts = std::unordered_map<const Anchored*, Anchored*>;

// References inside the original become references inside the copy; others stay.
void Redirect(const Type& type, void* value, const Counterparts& counterparts);

void Redirect(const Table& table, void* record, const Counterparts& counterparts) {
  if (table.base) Redirect(*table.base, static_cast<char*>(record) + table.baseOffset, counterparts);
  for (const Field& field : table.fields) {
    Redirect(*field.type, static_cast<char*>(record) + field.offset, counterparts);
  }
}

void Redirect(const Type& type, void* value, const Counterparts& counterparts) {
  switch (type.kind) {
    case Kind::Reference: {
      // A null reference, or one to something outside the original, has no entry and keeps the
      // value that Assign gave it.
      const auto counterpart = counterparts.find(type.reference->get(value));
      if (counterpart != counterparts.end()) type.reference->set(value, counterpart->second);
      break;
    }
    case Kind::Record: return Redirect(type.table(), value, counterparts);
    case Kind::List:
      for (std::size_t i = 0, count = type.list->count(value); i < count; ++i) {
        Redirect(*type.element, const_cast<void*>(type.list->at(value, i)), counterparts);
      }
      break;
    case Kind::Dictionary: {
      const auto visit = [&](const void* element) {
        Redirect(*type.element, const_cast<void*>(element), counterparts);
      };
      // The callback is a plain function and can't capture, so the lambda travels through the
      // void* context and is called from there.
      type.dictionary->each(
          value,
          [](void* context, std::string_view, const void* element) {
            (*static_cast<decltype(visit)*>(context))(element);
          },
          const_cast<void*>(static_cast<const void*>(&visit)));
      break;
    }
    case Kind::Optional:
      if (type.assign) break;  // a shared record is the original's, too
      if (const void* element = type.optional->get(value)) {
        Redirect(*type.element, const_cast<void*>(element), counterparts);
      }
      break;
    default: break;
  }
}

}  // namespace

Object* Object::CopyAsTemplate() const {
  Counterparts counterparts;
  std::vector<std::pair<const Component*, Component*>> components;

  const auto build = [&](const auto& self, const Object& original, Object* parent) -> Object* {
    Object* copy = NewTemplate(original._name);
    if (parent) {
      // NewTemplate has put the object among the templates' roots. It must leave while _parent is
      // still null, because Leave finds the list through _parent.
      copy->Leave();
      copy->Enter(parent, *parent->_scene);
    }
    // An object's own fields are copied by hand, unlike those of components, which go through
    // their Table: a new field of Object needs a line here.
    copy->_active = original._active;
    copy->layer = original.layer;
    copy->tag = original.tag;
    counterparts.emplace(&original, copy);
    for (const auto& component : original._components) {
      Component* made = copy->Add(*component->_class);
      counterparts.emplace(component.get(), made);
      components.emplace_back(component.get(), made);
    }
    for (const Object* child : original._children) self(self, *child, copy);
    return copy;
  };
  Object* copy = build(build, *this, nullptr);

  // Only now does every counterpart exist: a component at the top may refer to one far below that
  // was built after it.
  for (const auto& [from, to] : components) {
    const Table& table = *from->_class->table;
    // The offsets in the table are applied to the start of the whole component, which dynamic_cast
    // to void* finds.
    void* record = dynamic_cast<void*>(to);
    Assign(table, record, dynamic_cast<const void*>(from));
    Redirect(table, record, counterparts);
  }
  copy->TellFieldsSet();
  return copy;
}

Object* Object::Copy(Object* parent, bool keepPlace) const {
  Object* copy = CopyAsTemplate();
  if (!keepPlace || !_parent) {
    copy->SetParent(parent);
    return copy;
  }
  // Unseen, it stands beside the original first: from there it can keep its place.
  const bool active = std::exchange(copy->_active, false);
  copy->SetParent(_parent);
  // If `parent` is the original's own parent, the copy is already placed and this call returns at
  // once.
  copy->SetParent(parent, true);
  copy->SetActive(active);
  return copy;
}

}  // namespace Engine
