#pragma once

#include "game/ui/dialogs/PopupModel.h"

// Hands data assets to code that has no layout of its own to name them in.
class ReferencesHolderManager : public Component {
 public:
  static ReferencesHolderManager* Instance() { return SceneSingle<ReferencesHolderManager>::Get(); }  // may be null

  ::PopupModels& PopupModels() const { return *_popupModels; }

  FIELDS(ReferencesHolderManager, Component, _popupModels)

 private:
  Ref<::PopupModels> _popupModels;
};
