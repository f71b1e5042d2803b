#pragma once

#include <string>
#include <vector>

#include "engine/scene/Object.h"

namespace Engine {

// An event of a component with the operation that a layout binds to it.
struct EventCall {
  Ref<Component> source;
  std::string event;
  Ref<Anchored> target;  // an object or a component
  std::string operation;
  std::string constant;
  Ref<Anchored> reference;  // what the constant names, where the operation takes a reference
  FIELDS(EventCall, void, source, event, target, operation, constant, reference)

  void Connect() const;
};

// Keeps an object's bindings, so that each copy of a layout has its own.
class LayoutEvents final : public Component {
 public:
  // In place of what was bound to that event.
  void Set(const Component& source, std::string_view event, std::vector<EventCall> calls);

 protected:
  void OnFieldsSet() override {
    for (const EventCall& call : _calls) call.Connect();
  }

 private:
  std::vector<EventCall> _calls;
  FIELDS(LayoutEvents, Component, _calls)
};

// Of an object or a component.
FoundField FindField(Component& component, std::string_view name);
FoundOperation FindOperation(Anchored& target, std::string_view name);

}  // namespace Engine
