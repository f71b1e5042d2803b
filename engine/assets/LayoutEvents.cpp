#include "engine/assets/LayoutEvents.h"

#include "engine/assets/Layout.h"
#include "engine/scene/Guard.h"

namespace Engine {

FoundField FindField(Component& component, std::string_view name) {
  return FindField(*component.Class().table, dynamic_cast<void*>(&component), name);
}

FoundOperation FindOperation(Anchored& target, std::string_view name) {
  if (auto* component = dynamic_cast<Component*>(&target)) {
    return FindOperation(*component->Class().table, dynamic_cast<void*>(component), name);
  }
  return FindOperation(TableOf<Object>(), dynamic_cast<Object*>(&target), name);
}

void LayoutEvents::Set(const Component& source, std::string_view event, std::vector<EventCall> calls) {
  std::erase_if(_calls, [&](const EventCall& call) { return call.source.Get() == &source && call.event == event; });
  _calls.insert(_calls.end(), calls.begin(), calls.end());
}

void EventCall::Connect() const {
  const FoundField signal = FindField(*source, event);
  const FoundOperation found = FindOperation(*target, operation);
  std::shared_ptr<void> argument;
  if (const Type* parameter = found.operation->parameter) {
    argument = found.operation->makeArgument();
    if (parameter->reference) {
      parameter->reference->set(argument.get(), reference.Get());
    } else {
      ReadValue(constant, *parameter, argument.get());
    }
  }
  signal.type->event->add(signal.value, [target = target, found, argument] {
    if (!target) return;
    const auto* component = dynamic_cast<const Component*>(target.Get());
    const Object* object = component ? component->Object() : dynamic_cast<const Object*>(target.Get());
    Guard(
        object, [&] { found.operation->call(found.record, argument.get()); }, found.operation->name);
  });
}

}  // namespace Engine
