/*
 * Subscribes a view to the nearest model at the moment its bound names, then looks up the entry in
 * the models that arrive and passes it to the subclass.
 */
#include "game/ui/views/View.h"

#include "game/foundation/logging/Logs.h"

void View::OnCreated() {
  // The three hooks test for different bounds, so a single one of them subscribes.
  if (_bound == Bound::FromCreation) Follow(Lifetime());
}
void View::OnEnabled() {
  if (_bound == Bound::WhileEnabled) Follow(EnabledLifetime());
}
void View::OnStart() {
  if (_bound == Bound::FromStart) Follow(Lifetime());
}

void View::Follow(Engine::Lifetime& lifetime) {
  GetModelHolder(this).ModelObservable() | Subscribe(lifetime, [this](const AnyModel& model) { ShowModel(model); });
}

void View::ShowModel(const AnyModel& model) {
  if (!model) return ShowNone();
  bool done = false;
  // Names are tried from left to right until one is shown; an absent entry or an unsuitable type
  // moves on to the next. "PriceText, Price" is cut at the comma, leaving " Price", which Trim
  // tidies.
  for (std::string_view names = _entry; !names.empty() && !done;) {
    const std::size_t comma = names.find(',');
    model.Read(Trim(names.substr(0, comma)),
               [&](const Engine::Type& type, const void* value) { done = ShowEntry(type, value); });
    names.remove_prefix(comma == std::string_view::npos ? names.size() : comma + 1);
  }
  if (done) return;
  Logs::View.Error().Write(Format("Suspected missing {0} into your DataHolder: {1}", _entry, Object()->Path()));
  ShowNone();
}

bool View::ShowEntry(const Engine::Type& type, const void* value) {
  if (!type.optional) return Show(type, value);
  if (const void* held = type.optional->get(value)) return Show(*type.element, held);
  // An empty optional counts as handled, so neither the next name nor the error log follows.
  ShowMissing();
  return true;
}
