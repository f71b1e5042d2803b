#pragma once

#include "game/foundation/Engine.h"

template <class T>
class ModelHolderOf;

// Hands one model to the views below it: a row, a card or a dialog sets it once, each view finds the nearest holder
// above itself.
class ModelHolder : public Component {
 public:
  // The current model, then each new one.
  const ReadOnlyProperty<AnyModel>& ModelObservable() const { return _untypedModel; }
  const AnyModel& Model() const { return _untypedModel.Value(); }
  void SetModel(const AnyModel& model);
  // Tells also of the model that it holds already, which may have been changed in place.
  void ShowModel(const AnyModel& model) { _untypedModel.ForceSet(model); }

  // The same holder for records of class T.
  template <class T>
  ModelHolderOf<T> Cast() {
    return ModelHolderOf<T>(*this);
  }

  FIELDS(ModelHolder, Component, _forceNotify)

 private:
  bool _forceNotify = false;  // tells also of a model that it holds already
  Property<AnyModel> _untypedModel;
};

// The model as a T. One of another class is logged and reads as none.
template <class T>
Ptr<T> ModelAs(const AnyModel& model) {
  Ptr<T> record = model.As<T>();
  if (model && !record)
    LogWarning(Format("A view wants the model {0}, its holder has another", Engine::ClassName<T>()));
  return record;
}

template <class T>
class ModelHolderOf {
 public:
  explicit ModelHolderOf(ModelHolder& holder) : _holder(&holder) {}

  Observable<Ptr<T>> ModelObservable() const { return _holder->ModelObservable() | Map(&ModelAs<T>); }
  Ptr<T> Model() const { return ModelAs<T>(_holder->Model()); }
  void SetModel(const Ptr<T>& model) const { _holder->SetModel(model); }

 private:
  Ref<ModelHolder> _holder;
};

// The nearest holder, upward from the object itself. Throws MissingReference when there is none.
ModelHolder& GetModelHolder(const Engine::Object* object);
inline ModelHolder& GetModelHolder(const Component* component) { return GetModelHolder(component->Object()); }

enum class OnlyOncePerFrame { No, Yes };  // Yes: the last one of each frame, at its end

Observable<AnyModel> GetModelObservable(const Component* component,
                                        OnlyOncePerFrame onlyOncePerFrame = OnlyOncePerFrame::No);

template <class T>
Observable<Ptr<T>> GetModelObservable(const Component* component,
                                      OnlyOncePerFrame onlyOncePerFrame = OnlyOncePerFrame::No) {
  return GetModelObservable(component, onlyOncePerFrame) | Map(&ModelAs<T>);
}
template <class T>
Observable<Ptr<T>> GetModelObservableNotNull(const Component* component,
                                             OnlyOncePerFrame onlyOncePerFrame = OnlyOncePerFrame::No) {
  return GetModelObservable<T>(component, onlyOncePerFrame) | NotNull();
}
