#include "game/ui/views/View.h"

#include <typeindex>
#include <unordered_map>
#include <vector>

#include "game/foundation/logging/Logs.h"

namespace {

using EntriesByModel = std::unordered_map<std::type_index, std::vector<ModelEntry>>;
EntriesByModel& RegisteredEntries() {
  static EntriesByModel entries;
  return entries;
}

}  // namespace

ModelEntries::ModelEntries(const std::type_info& model, std::initializer_list<ModelEntry> entries) {
  RegisteredEntries()[model] = entries;
}

bool ReadEntry(const AnyModel& model, std::string_view name, ReceiveEntry receive, void* context) {
  if (!model) return false;
  if (model.Read(name, [=](const Engine::Type& type, const void* value) { receive(context, type, value); }))
    return true;
  const auto entries = RegisteredEntries().find(model.TheType()->id());
  if (entries == RegisteredEntries().end()) return false;
  for (const ModelEntry& entry : entries->second) {
    if (entry.name != name) continue;
    entry.read(model.Address(), receive, context);
    return true;
  }
  return false;
}

void View::OnEnabled() { Follow(EnabledLifetime()); }

void View::Follow(Engine::Lifetime& lifetime) {
  GetModelHolder(this).ModelObservable() | Subscribe(lifetime, [this](const AnyModel& model) { OnModel(model); });
}

void View::OnModel(const AnyModel& model) {
  if (!model) return ShowNone();
  struct Showing {
    View& view;
    bool done = false;
  } showing{*this};
  const auto show = [](void* context, const Engine::Type& type, const void* value) {
    auto& to = *static_cast<Showing*>(context);
    to.done = to.view.Show(type, value);
  };
  std::string_view names = _entry;
  while (!names.empty() && !showing.done) {
    const std::size_t comma = names.find(',');
    ReadEntry(model, Trim(names.substr(0, comma)), show, &showing);
    names.remove_prefix(comma == std::string_view::npos ? names.size() : comma + 1);
  }
  if (showing.done) return;
  Logs::View.Error().Write(Format("Suspected missing {0} into your DataHolder: {1}", _entry, Object()->Path()));
  ShowNone();
}
