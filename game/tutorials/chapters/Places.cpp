// Where the first hub and the first route shall be: a continent, then one of its countries.
#include "engine/ui/Group.h"
#include "game/network/purchase/CountrySelection.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/chapters/TutoReturnableElement.h"

namespace {

// ---------------------------------------------------------------- Continents

class TutoContinents : public ATutoElement, public IContinentSelection {
 public:
  // The buttons are enabled here and again in StartAfterReset, because choosing a continent
  // disables them and the same object may be shown once more.
  void Init() override {
    ATutoElement::Init();
    EnableButtons(true);
  }
  void StartAfterReset() override {
    ATutoElement::StartAfterReset();
    EnableButtons(true);
  }
  // Virtual on purpose: GoToCountrySelection ends here, and the step for the hub replaces the way
  // on.
  void Advance() override { GoOn(); }
  void SetIlsabet() override {}

  FIELDS(TutoContinents, ATutoElement, _buttons)

 private:
  // The buttons go off first, so a second quick tap can't overwrite the choice. The slug is stored
  // before Advance because TutoCountries::Init reads it.
  void GoToCountrySelection(const std::string& continent) override {
    EnableButtons(false);
    _myManager->_selectedSlug = continent;
    Advance();
  }
  // Adds the gate on first use if the object has none.
  void EnableButtons(bool enable) { _buttons->GetOrAdd<Engine::TouchGate>()->SetEnabled(enable); }

  Ref<Engine::Object> _buttons;  // the map with them
};

class TutoContinentHub : public TutoContinents {
  FIELDS(TutoContinentHub, TutoContinents)

  void Advance() override {
    TrackingTools::TrackEvent("step8_continent_choice");
    // Goes to a step by its name instead of simply to the next one, so the name must match that of
    // the step with the countries.
    _myManager->SkipToPopup("Tuto Countries Hub");
  }
  void SetIlsabet() override { Say("Popup/Tuto/HubContinents/Ilsabet"); }
};
COMPONENT(TutoContinentHub)

class TutoContinentsLine : public TutoContinents {
  // Keeps the inherited Advance and so moves on in the ordinary order.
  FIELDS(TutoContinentsLine, TutoContinents)

  void SetIlsabet() override { Say("Popup/Tuto/LineContinents/Ilsabet"); }
};
COMPONENT(TutoContinentsLine)

// ---------------------------------------------------------------- Countries

class TutoCountries : public TutoReturnableElement {
 public:
  void Init() override {
    TutoReturnableElement::Init();
    // Needs the slug of the continent, which the step before has stored.
    _countrySelection->Initialize(nullptr, _myManager->_selectedSlug, nullptr);
    Listen();
  }
  // The choice made earlier has ended the subscription, so a player who returns needs a new one or
  // his taps would do nothing.
  void StartAfterReset() override {
    TutoReturnableElement::StartAfterReset();
    _countrySelection->StartAfterReset();
    Listen();
  }
  void Advance() override { GoOn(); }
  // Not overridden for the route, so both country steps use this text.
  void SetIlsabet() override { Say("Popup/Tuto/HubCountries/Ilsabet"); }

  FIELDS(TutoCountries, TutoReturnableElement, _countrySelection)

 protected:
  void Clean() override {
    TutoReturnableElement::Clean();
    _choice.Clear();
    // The reference may be empty at clean-up, hence the test.
    if (_countrySelection) _countrySelection->Unsubscribe();
  }

 private:
  // Whoever raises the signal must pass the country under this key and with exactly this pointer
  // type. The slot holds one subscription, so listening again doesn't lead to two calls.
  void Listen() {
    _choice.Set(_countrySelection->OnCountrySelected().Add([this](const Parameters& choice) {
      OnCountrySelected(*choice.Get<Ptr<CountrySelection::Territory>>("country"));
    }));
  }
  void OnCountrySelected(const CountrySelection::Territory& country) {
    // One choice per showing: further taps are ignored until Listen runs again.
    _choice.Clear();
    // All three are stored before the step is left. The hub list is asked for by code, the airport
    // list by id, and the flag goes onto the airport rows.
    _myManager->_countryCode = country.Code();
    _myManager->_countryFlag = country.FlagPath();
    _myManager->_countryId = country.id;
    Advance();
  }

  Ref<CountrySelection> _countrySelection;
  LifetimeSlot _choice;
};

class TutoCountryHub : public TutoCountries {
  FIELDS(TutoCountryHub, TutoCountries)

  // Whoever comes back for another country knows the categories of airports.
  void Advance() override {
    // The exchange returns the old value and sets the flag in one go. First visit: false, so the
    // event is sent and the explanation follows. Second visit: true, so it is skipped and no event
    // is sent.
    if (std::exchange(_myManager->_hasSeenExplanations, true)) return _myManager->SkipToPopup("Tuto Hub Selection");
    TrackingTools::TrackEvent("step9_country_choice");
    TutoCountries::Advance();
  }
};
COMPONENT(TutoCountryHub)

class TutoCountryLine : public TutoCountries {
  // Moves on through TutoCountries::Advance, without the skip that the hub's step has.
  FIELDS(TutoCountryLine, TutoCountries)

  void Init() override {
    TutoCountries::Init();
    TrackingTools::TrackEvent("step13_2_country");
  }
};
COMPONENT(TutoCountryLine)

}  // namespace
