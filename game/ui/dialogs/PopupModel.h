#pragma once

#include <vector>

#include "game/foundation/utils/Components.h"
#include "game/ui/navigation/ScreenStack.h"

class Popup;

class PopupPixelSize : public Engine::Asset {
 public:
  Vector2 size;
  FIELDS(PopupPixelSize, Engine::Asset, size)
};

// What a dialog is made of: a frame, the body inside it, and its place in the screen stack.
class PopupModel : public ScreenElement {
 public:
  Ref<Popup> BaseModel;
  Ref<Engine::Object> ContentModel;
  Ref<PopupPixelSize> PixelSize;  // may be none

  FIELDS_DECLARED(PopupModel)

 private:
  friend class Popup;
  std::vector<Ref<Popup>> _dialogs;  // the first one has the place, the others wait for it
};

// Those that everybody uses. Screens that need another look refer to a model of their own.
class PopupModels : public DataAssetSingleton<PopupModels> {
 public:
  static constexpr const char* AssetPath = "ui/dialogs/models";

  PopupModel& ErrorModel() const { return *_errorModel; }
  PopupModel& ConfirmationModel() const { return *_confirmationModel; }
  PopupModel& GraveConfirmationModel() const { return *_graveConfirmationModel; }  // red, for what can't be undone
  PopupModel& ChoiceHubModel() const { return *_choiceHubModel; }
  PopupModel& AdsFestivitiesConfirmation() const { return *_adsFestivitiesConfirmationPopupModel; }

  FIELDS(PopupModels, Engine::Asset, _errorModel, _confirmationModel, _choiceHubModel,
         _adsFestivitiesConfirmationPopupModel, _graveConfirmationModel)

 private:
  Ref<PopupModel> _errorModel;
  Ref<PopupModel> _confirmationModel;
  Ref<PopupModel> _choiceHubModel;
  Ref<PopupModel> _adsFestivitiesConfirmationPopupModel;
  Ref<PopupModel> _graveConfirmationModel;
};
