/*
 * Looks into a record of a class unknown here, either as one of its bases or at one named entry or
 * field; an empty model gives nothing.
 */
#include "engine/reflect/AnyModel.h"

namespace Engine {

const void* AnyModel::Seen(const std::type_info& wanted) const {
  if (!_record) return nullptr;
  if (_type->id() == wanted) return _record.get();
  return _type->table ? SeenAs(_type->table(), _record.get(), wanted) : nullptr;
}

bool AnyModel::ReadEntry(std::string_view name, ReceiveEntry receive, void* context) const {
  if (!_record) return false;
  // An entry wins over a field of the same name.
  if (const Entry* entry = _findEntry(name, {})) {
    entry->read(_record.get(), receive, context);
    return true;
  }
  const FoundField field = _type->table ? FindField(_type->table(), _record.get(), name) : FoundField();
  if (field) receive(context, *field.type, field.value);
  return static_cast<bool>(field);
}

}  // namespace Engine
