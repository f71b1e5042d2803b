#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/ui/views/View.h"

// Views that need more of their model than one entry. Without a model they stay as they are.
template <class T>
class ModelView : public Component {
 public:
  explicit ModelView(View::Bound bound = View::Bound::WhileEnabled) : _bound(bound) {}
  FIELDS(ModelView, Component)

 protected:
  // Whoever overrides one of these calls it.
  void OnCreated() override { FollowIf(View::Bound::FromCreation, Lifetime()); }
  void OnEnabled() override { FollowIf(View::Bound::WhileEnabled, EnabledLifetime()); }
  void OnStart() override { FollowIf(View::Bound::FromStart, Lifetime()); }

  // What else it shows: each value shows the model again, and nothing is shown before the first.
  virtual Observable<Unit> Besides() { return Just(Unit()); }
  virtual void Show(const T& model) = 0;

  Engine::Label& Label() const { return Object()->template Require<Engine::Label>(); }

 private:
  void FollowIf(View::Bound moment, Engine::Lifetime& lifetime) {
    if (moment != _bound) return;
    CombineLatest(GetModelObservableNotNull<T>(this), Besides()) |
        Subscribe(lifetime, [this](const Ptr<T>& model, const Unit&) { Show(*model); });
  }

  View::Bound _bound;
};

//   VIEW("AlliancesVoteTitleTextView", ModelText<Vote>, &TitleOf)
template <class T>
class ModelText : public ModelView<T> {
 public:
  using Write = std::string (*)(const T& model);
  explicit ModelText(Write write = nullptr) : _write(write) {}
  FIELDS(ModelText, Component)

 private:
  void Show(const T& model) override { this->Label().SetText(_write(model)); }

  Write _write;
};

// Its object is there for the models that pass.
template <class T>
class ModelActivator : public ModelView<T> {
 public:
  using Passes = bool (*)(const T& model);
  explicit ModelActivator(Passes passes = nullptr) : ModelView<T>(View::Bound::FromCreation), _passes(passes) {}
  FIELDS(ModelActivator, Component)

 private:
  void Show(const T& model) override { this->Object()->SetActive(_passes(model)); }

  Passes _passes;
};

// Of a gauge. A whole of nothing leaves it empty.
template <class Number>
float FillOf(Number part, Number whole) {
  return whole == 0 ? 0 : static_cast<float>(part) / static_cast<float>(whole);
}
