#include "engine/reflect/AnyModel.h"

namespace Engine {
namespace {

using Receive = void (*)(void*, const Type&, const void*);

struct Receiver {
  Receive receive;
  void* context;
  const Type* type;
};

bool ReadEntryOf(const Table& table, const void* record, std::string_view name, Receive receive, void* context) {
  for (const Computed& entry : table.computed) {
    if (entry.name != name) continue;
    Receiver receiver{receive, context, entry.type};
    entry.read(
        record,
        [](void* to, const void* value) {
          const Receiver& receiver = *static_cast<Receiver*>(to);
          receiver.receive(receiver.context, *receiver.type, value);
        },
        &receiver);
    return true;
  }
  for (const Field& field : table.fields) {
    if (field.name != name) continue;
    receive(context, *field.type, static_cast<const char*>(record) + field.offset);
    return true;
  }
  if (!table.base) return false;
  return ReadEntryOf(*table.base, static_cast<const char*>(record) + table.baseOffset, name, receive, context);
}

}  // namespace

const void* AnyModel::Seen(const std::type_info& wanted) const {
  if (!_record) return nullptr;
  if (_type->id() == wanted) return _record.get();
  return _type->table ? SeenAs(_type->table(), _record.get(), wanted) : nullptr;
}

bool AnyModel::ReadEntry(std::string_view name, Receive receive, void* context) const {
  return _record && _type->table && ReadEntryOf(_type->table(), _record.get(), name, receive, context);
}

}  // namespace Engine
