#include "game/ui/footers/FooterInput.h"

COMPONENT(FooterInput)
COMPONENT(FooterSearchButton)

void FooterInput::OnCreated() {
  if (!_input) _input = &Object()->Require<Engine::InputField>();
  _input->Changed().Add(Lifetime(), [this] { InputChanged(); });
  _input->Ended().Add(Lifetime(), [this] { Start(Submit()); });
}

// A tap elsewhere does what it says first: what is found may cover it, or take its place.
Routine FooterInput::Submit() {
  co_await Until([] { return Single<Engine::Pointers>().All().empty(); });
  // A field that goes with its footer has nothing to tell the next screen.
  if (_input->ActiveAndEnabled()) InputSubmitted();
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
