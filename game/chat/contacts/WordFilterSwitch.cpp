/*
 * Ties an options checkbox to the profanity filter: its state comes from the manager's property
 * and a change goes back to the manager, with no copy here.
 */
#include "game/chat/text/ProfanityFilter.h"
#include "game/ui/controls/Checkboxes.h"

namespace {

// In the options.
class ForbiddenWordsCheckboxView : public ReactiveCheckbox {
 public:
  FIELDS(ForbiddenWordsCheckboxView, ReactiveCheckbox)

  ReadOnlyProperty<bool> ToggleProperty() const override {
    return Single<ProfanityFilterManager>().ProfanityFilterEnableProperty();
  }
  void SetEnabled(bool isEnabled) override { Single<ProfanityFilterManager>().SetFilterEnabled(isEnabled, true); }
};
COMPONENT(ForbiddenWordsCheckboxView)

}  // namespace
