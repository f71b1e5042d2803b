/*
 * Stores a holder's model and finds the nearest holder upward for those who watch it.
 */
#include "game/foundation/reactive/ModelHolder.h"

COMPONENT(ModelHolder)

void ModelHolder::SetModel(const AnyModel& model) {
  // A forced set reaches the watchers even when the same model comes again.
  if (_forceNotify) {
    _untypedModel.ForceSet(model);
  } else {
    _untypedModel.SetValue(model);
  }
}

ModelHolder& GetModelHolder(const Engine::Object* object) { return object->RequireUpward<ModelHolder>(true); }

Observable<AnyModel> GetModelObservable(const Component* component, OnlyOncePerFrame onlyOncePerFrame) {
  const Observable<AnyModel>& models = GetModelHolder(component).ModelObservable();
  return onlyOncePerFrame == OnlyOncePerFrame::Yes ? models | LastOfFrame() : models;
}
