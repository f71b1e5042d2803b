#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"

// How the guide says something.
struct IlsabetSpeech {
  Action action = {};         // of the button under the text; without one there is no button
  float effectDuration = 0;   // letters a second; 0 shows the whole text at once
  bool cutIlsabet = false;    // her head only
  bool displayClose = false;  // in a guided tour: the player may quit it
  bool onHomePage = false;    // whose balances reach further to the right
};

// The guide speaks to the player, from one of several boxes.
//
//   IlsabetHelp::Display(IlsabetHelp::DialogType::Top, Translation(key), {.effectDuration = IlsabetHelp::TypingSpeed});
class IlsabetHelp : public Component {
 public:
  enum class DialogType { Top = 0, BottomBig = 1, BottomSmall = 2, GuidedTour = 3, TopBig = 4 };
  friend ENUM_NAMES(DialogType, Top, BottomBig, BottomSmall, GuidedTour, TopBig);
  static constexpr float TypingSpeed = 80;  // of most texts

  // A box with a TypeWriterEffect, and perhaps a button, somewhere in it. It is there only while it says something.
  struct IlsabetDialog {
    DialogType type = DialogType::Top;
    Ref<Engine::Object> root;
    Ref<Engine::Object> corner;  // where the cross of a guided tour stands; only those that speak in one have it

    void SetText(const std::string& text, float effectDuration) const;
    void SetAction(const Action& action) const;

    FIELDS(IlsabetDialog, void, type, root, corner)
  };

  static IlsabetHelp* Instance() { return SceneSingle<IlsabetHelp>::Registered(); }

  // Without a guide in the scene these do nothing. An empty text hides every box and leaves her standing there.
  static void Display(DialogType type, const std::string& text, const IlsabetSpeech& speech = {});
  static void Hide();

  FIELDS(IlsabetHelp, Component, possibleDialogues, panel, closeGuidedTourButton, ilsabetFull, ilsabetHead,
         guidedTourAnchor)

 protected:
  void OnStart() override;

 private:
  void Say(DialogType type, const std::string& text, const IlsabetSpeech& speech);

  std::vector<IlsabetDialog> possibleDialogues;
  Ref<Engine::Group> panel;
  Ref<Engine::Button> closeGuidedTourButton;
  Ref<Engine::Object> ilsabetFull;
  Ref<Engine::Object> ilsabetHead;
  Ref<Engine::Object> guidedTourAnchor;  // in which her head stands during a tour
  Ref<Engine::Object> _headPlace;        // and otherwise
};
