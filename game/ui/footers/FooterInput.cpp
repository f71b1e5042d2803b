#include "game/ui/footers/FooterInput.h"

COMPONENT(FooterInput)
COMPONENT(FooterSearchButton)

void FooterInput::OnCreated() {
  if (!_input) _input = &Object()->Require<Engine::InputField>();
  _input->Changed().Add(Lifetime(), [this] { InputChanged(); });
  // A field that goes with its footer has nothing to tell the next screen.
  _input->Ended().Add(Lifetime(), [this] {
    if (_input->ActiveAndEnabled()) InputSubmitted();
  });
}

void FooterInput::Reset() {
  Enable(true);
  _input->SetText("", false);
  InputChanged();
}

namespace {

struct FooterSearchEvents {
  Signal<std::string> changed;
  Signal<std::string> submitted;
};

}  // namespace

Signal<std::string>& FooterSearchButton::OnSearchChanged() { return Single<FooterSearchEvents>().changed; }
Signal<std::string>& FooterSearchButton::OnSearchSubmitted() { return Single<FooterSearchEvents>().submitted; }

void FooterSearchButton::InputChanged() {
  OnSearchChanged()(Input().Text());
  FooterInput::InputChanged();
}

void FooterSearchButton::InputSubmitted() {
  OnSearchSubmitted()(Input().Text());
  FooterInput::InputSubmitted();
}
