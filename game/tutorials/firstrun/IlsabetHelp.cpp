/*
 * Lets the scene's one guide speak through the box of the type asked for and empties the boxes of
 * other types. Display and Hide are static and find the registered guide themselves, so callers
 * hold no reference to it. Each speech sets the figure, the text and the button anew, rather than
 * building on the one before. During a guided tour her head stands elsewhere and the cross may be
 * offered.
 */
#include "game/tutorials/firstrun/IlsabetHelp.h"

#include "engine/ui/UICanvas.h"
#include "game/ui/Doors.h"
#include "game/ui/navigation/TypeWriterEffect.h"

COMPONENT(IlsabetHelp)

// ---------------------------------------------------------------- A box

void IlsabetHelp::IlsabetDialog::SetText(const std::string& text, float effectDuration) const {
  root->SetActive(!text.empty());
  if (text.empty()) return;
  auto& writer = root->RequireDownward<TypeWriterEffect>();
  // Fractions are cut off: 80 stays 80, while 0.5 becomes 0 and counts as no typing, so the text
  // is finished at once.
  const int charactersPerSecond = static_cast<int>(effectDuration);
  if (charactersPerSecond > 0) writer.SetCharactersPerSecond(charactersPerSecond);
  writer.StartTextPlay(text);
  if (charactersPerSecond <= 0) writer.Finish();
}

void IlsabetHelp::IlsabetDialog::SetAction(const Action& action) const {
  const Ref button = root->GetDownward<Engine::Button>(true);
  // A box may have no button; an action given to it is then dropped.
  if (!button) return;
  // Boxes are used again, and without this the action of an earlier speech would run along with
  // the new one.
  button->Clicked().Clear();
  button->Object()->SetActive(static_cast<bool>(action));
  if (!action) return;
  button->Clicked().Add([action, button] {
    button->Clicked().Clear();  // a tap may come twice
    action();
  });
}

// ---------------------------------------------------------------- The guide

namespace {

// The home page has fewer buttons beside its balances than the header that the layout was made for.
void EndWithBalances(Engine::Rect& header, bool onHomePage) {
  // Only the right edge moves; the other three offsets are written back as they were.
  header.SetOffsets(header.OffsetMin(), {onHomePage ? 68.f : 0, header.OffsetMax().y});
}

}  // namespace

void IlsabetHelp::OnStart() {
  // A second guide in the scene goes away before it binds anything, so the first alone answers the
  // door and the cross.
  if (!SceneSingle<IlsabetHelp>::Register(this, Wins::First)) return Object()->Destroy();
  panel->SetShown(false);
  // Noted before any speech can move the head to the tour's anchor; Say needs it to bring her
  // back.
  _headPlace = ilsabetHead->Parent();
  closeGuidedTourButton->Clicked().Add(Lifetime(), [] { Doors::ConfirmEndOfGuidedTour(); });
  Doors::ShowGuideText.Open(Lifetime(), [](const std::string& text) { Display(DialogType::BottomBig, text); });
}

void IlsabetHelp::Display(DialogType type, const std::string& text, const IlsabetSpeech& speech) {
  if (IlsabetHelp* guide = Instance()) guide->Say(type, text, speech);
}

void IlsabetHelp::Hide() {
  if (IlsabetHelp* guide = Instance()) guide->panel->SetShown(false);
}

void IlsabetHelp::Say(DialogType type, const std::string& text, const IlsabetSpeech& speech) {
  panel->SetShown(true);
  ilsabetFull->SetActive(!speech.cutIlsabet);
  ilsabetHead->SetActive(speech.cutIlsabet);
  const bool inTour = Doors::GuidedTourInProgress();
  // The tutorial's pages leave room for her; on a tour she stands before the page.
  ilsabetFull->RequireUpward<Engine::UICanvas>().SetOwnOrder(!inTour);
  ilsabetHead->SetParent(inTour ? guidedTourAnchor.Get() : _headPlace.Get());
  if (inTour) closeGuidedTourButton->Object()->SetActive(speech.displayClose);
  for (const IlsabetDialog& dialog : possibleDialogues) {
    if (dialog.type == type) {
      // The one cross is shared and moves to the box that speaks. A box without a corner leaves it
      // where it is.
      if (dialog.corner) closeGuidedTourButton->Object()->SetParent(dialog.corner.Get());
      if (type == DialogType::GuidedTour) EndWithBalances(Engine::Rect::Of(*dialog.root->Parent()), speech.onHomePage);
      dialog.SetText(text, speech.effectDuration);
      dialog.SetAction(speech.action);
    } else {
      dialog.SetText("", 0);
    }
  }
}
