// Buttons of layouts that tell the analytics service of each press, beside whatever else they do.
#include "game/foundation/logging/Logs.h"
#include "game/services/TrackingTools.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/shared/SharedAssets.h"

namespace {

// Reads the variable at each press, so a value changed in between is sent as it stands then. Key
// has to be filled in, as the buttons dereference it without a test.
void Report(const StringVariable& key) {
  TrackingTools::TrackEvent(key.Value());
  Logs::Firebase.Write("Send event: <b>" + key.Value() + "</b>");
}

// The value goes out as the layout gives it, even when it is empty.
void ReportWithValue(const StringVariable& key, const std::string& value) {
  TrackingTools::TrackEvent(key.Value(), value);
  Logs::Firebase.Write("Send event: <b>" + key.Value() + "</b>, value: " + value);
}

class FirebaseEventButton : public BaseButton {
  Ref<StringVariable> Key;
  FIELDS(FirebaseEventButton, BaseButton, (Key, "key"))
  void OnClick() override { Report(*Key); }
};
COMPONENT(FirebaseEventButton)

class FirebaseEventAndValueButton : public BaseButton {
  Ref<StringVariable> Key;
  std::string _value;
  FIELDS(FirebaseEventAndValueButton, BaseButton, (Key, "key"), _value)
  void OnClick() override { ReportWithValue(*Key, _value); }
};
COMPONENT(FirebaseEventAndValueButton)

class FirebaseEventAndValueRazezurudButton : public RazezurudButton {
  // Does the same as the class above, but this base runs its action through ClickAction, so that
  // is the method to override.
  Ref<StringVariable> Key;
  std::string _value;
  FIELDS(FirebaseEventAndValueRazezurudButton, RazezurudButton, (Key, "key"), _value)
  void ClickAction() override { ReportWithValue(*Key, _value); }
};
COMPONENT(FirebaseEventAndValueRazezurudButton)

// ---------------------------------------------------------------- With parameters of their own

class FirebaseEventView : public BasicButton {
 public:
  // For a button whose own action has gone missing: this view's should never be its only one.
  void CheckThatButtonActionIsNotOverwritten() {
    // Looks the button up and counts anew each frame, which also catches listeners removed long
    // after the start.
    const auto listeners = [this] { return Object()->Require<Engine::Button>().Clicked().Count(); };
    // Distinct passes on changes of the count only, and Debounce waits until it has kept still for
    // a quarter of a second. Listeners that are added one after another while a screen is built
    // are thus judged once: 0, 1, 2 in quick succession arrives as 2 and gives no warning.
    EveryFrame() | Map(listeners) | Distinct() | Debounce(Seconds(0.25)) |
        Subscribe(Lifetime(), [this](std::size_t count) {
          // A count of 0 or 1 warns. Returning skips just this notice; the watch goes on, so a
          // later drop from 2 to 1 is still told.
          if (count > 1) return;
          Logs::Firebase.Warning().Write(
              Format("({0}) Only 1 delegate for Button.onClick. This is highly suspicious! There should be 2 at least.",
                     Object()->Name()));
        });
  }

  FIELDS(FirebaseEventView, BasicButton, (Key, "key"))
  OPERATIONS(FirebaseEventView, CheckThatButtonActionIsNotOverwritten)

 protected:
  // The step that subclasses replace: OnButtonClicked calls it for each press, so they change what
  // is sent and leave the handling of the press alone. They read Key for the event's name, which
  // is why it is protected.
  virtual void LogEvent() const { Report(*Key); }
  Ref<StringVariable> Key;

 private:
  void OnButtonClicked() override { LogEvent(); }
};
COMPONENT(FirebaseEventView)

template <class T>
struct FirebaseParamData : Engine::Asset {
  // The fields are declared here once, but each concrete struct below lists them in its own
  // FIELDS, with its own T. A new kind of parameter needs such a struct and an ASSET line too.
  std::string ParameterName;
  // The braces make an unset number 0 rather than an undefined value.
  T ParameterValue{};
};
struct FirebaseIntParamData : FirebaseParamData<int> {
  FIELDS(FirebaseIntParamData, Engine::Asset, (ParameterName, "parameterName"), (ParameterValue, "parameterValue"))
};
struct FirebaseStringParamData : FirebaseParamData<std::string> {
  FIELDS(FirebaseStringParamData, Engine::Asset, (ParameterName, "parameterName"), (ParameterValue, "parameterValue"))
};
ASSET(FirebaseIntParamData)
ASSET(FirebaseStringParamData)

class FirebaseEventIntParamView : public FirebaseEventView {
  Ref<FirebaseIntParamData> _parameters;
  FIELDS(FirebaseEventIntParamView, FirebaseEventView, _parameters)
  void LogEvent() const override {
    // Takes the place of Report, so the event carries the name and number from the asset, and no
    // line is written to the Firebase log here. Both Key and _parameters must be set.
    TrackingTools::TrackEvent(Key->Value(), _parameters->ParameterName, _parameters->ParameterValue);
  }
};
COMPONENT(FirebaseEventIntParamView)

class FirebaseEventStringParamView : public FirebaseEventView {
  Ref<FirebaseStringParamData> _parameters;
  FIELDS(FirebaseEventStringParamView, FirebaseEventView, _parameters)
  void LogEvent() const override {
    // Works as in the class above, with a text as the parameter's value.
    TrackingTools::TrackEvent(Key->Value(), _parameters->ParameterName, _parameters->ParameterValue);
  }
};
COMPONENT(FirebaseEventStringParamView)

}  // namespace
