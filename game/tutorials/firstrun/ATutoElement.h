#pragma once

#include <string>

#include "game/tutorials/firstrun/IlsabetHelp.h"
#include "game/tutorials/firstrun/TutoManager.h"
#include "game/ui/popups/CVPopup.h"

// The base of every step of the tutorial: a full-screen popup that TutoManager opens. It says what to do when it is
// first drawn, and ends in Advance.
//
//   class TutoContinents : public ATutoElement {
//     void SetIlsabet() override { Say("Popup/Tuto/HubContinents/Ilsabet"); }
//     void Advance() override { GoOn(); }
//   };
class ATutoElement : public CVPopup {
 public:
  static constexpr const char* NoFooterStyle = "none";

  void Init() override;
  void StartAfterReset() override;
  void ReturnButtonUse() override {}  // the back key leaves a step only where the step says so

  virtual void Advance() = 0;
  virtual void SetIlsabet() = 0;
  void SetManager(TutoManager& manager) { _myManager = &manager; }

  FIELDS(ATutoElement, CVPopup, CanDestroyPreviousPopups)
  OPERATIONS(ATutoElement, Advance)

 protected:
  void OnStart() override;
  void SetFooter() override;

  // To the next step; nothing when this one is over: a tap may come twice.
  void GoOn();
  bool IsCurrentStep() const;

  // In the guide's upper box, as most steps do.
  static void Say(std::string_view textKey);

  Ref<TutoManager> _myManager;
  std::string tutoFooterStyle = NoFooterStyle;  // with another one the steps below stay, for the way back

 private:
  bool CanDestroyPreviousPopups = true;
};

// A step that is a text over the map.
class TutoMapDisplay : public ATutoElement {
 public:
  void Init() override;
  void Advance() override;
  void SetIlsabet() override;

  virtual bool NextPopupShouldDisplayBackground() const { return true; }
  virtual bool DisplayTransparentBackground() const { return false; }

  FIELDS(TutoMapDisplay, ATutoElement, _localizationKey, dialogType)

 protected:
  std::string _localizationKey;
  IlsabetHelp::DialogType dialogType = IlsabetHelp::DialogType::Top;
};
