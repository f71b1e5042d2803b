/*
 * Gives the home menus their pages and leads the pages' buttons on to the features. A popup
 * registers with CVPopupManager when it is created. When it is opened, its parameters, {"catName",
 * "Finances"} for example, go to SwitchCat and are kept, so that the page can be chosen again
 * after a reset. A displayed page plays its opening sound, if it has one, before the base class
 * shows it, and SetParams joins its buttons to their actions. Pages come back many times in the
 * life of the scene, so buttons and move listeners are set up in a way that bears repetition.
 */
#include "game/api/LiveryApp.h"
#include "game/services/AudioManager.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/HubBuyMicroPopup.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/popups/PopupOpener.h"

// The menus behind the buttons of the home page: popups that always stand in the scene, with a page for each section.
// The buttons of a page lead to the popups of the features.

namespace {

class TransitionPopup : public CVPopupWithCat {
 public:
  FIELDS(TransitionPopup, CVPopupWithCat, popupName)

  void InitWithParams(const Parameters& hash) override {
    CVPopupWithCat::InitWithParams(hash);
    SwitchCat(hash);
    // StartAfterReset gets no parameters, so the last ones are kept here for it.
    lastHash = hash;
  }
  void StartAfterReset() override {
    CVPopupWithCat::StartAfterReset();
    // Before the first opening nothing is stored, and the start made by the base class stands as
    // it is.
    if (!lastHash.Empty()) SwitchCat(lastHash);
  }

 protected:
  void OnCreated() override {
    CVPopupWithCat::OnCreated();
    // Puts the popup at the forward place as soon as it exists, before it has been opened for the
    // first time.
    PopupAnimation::JumpTo(*this, Position::Forward);
    Ref(CVPopupManager::Instance())->RegisterTransitionPopup(popupName, *Object());
  }

 private:
  // The key for the registration in OnCreated, so it must have its value by then.
  std::string popupName;
  Parameters lastHash;
};
COMPONENT(TransitionPopup)

class FinancesTransitionPopup : public TransitionPopup {
 public:
  // Behaves exactly as TransitionPopup does; what it adds is a component type of its own that can
  // be told from the others.
  FIELDS(FinancesTransitionPopup, TransitionPopup)
};
COMPONENT(FinancesTransitionPopup)

// ---------------------------------------------------------------- A page

class TransitionCVPopupCat : public CVPopupCat {
 public:
  FIELDS(TransitionCVPopupCat, CVPopupCat)

  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override {
    // Null means silence: LiveryManagerCat and PlanningCat keep the default of OpeningSound and
    // appear without one.
    if (const char* sound = OpeningSound()) AudioManager::Instance().PlayOneShot(sound);
    return CVPopupCat::Display(parent, catParams, withLoading);
  }

 protected:
  virtual const char* OpeningSound() const { return nullptr; }

  // A page is shown again and again. Other clicks that the button has, a lock say, stay alone.
  void Bind(const Ref<Engine::Button>& button, Action action) {
    // The listener lives as long as the page, not just for one display, so it is still there at
    // the next one. Without the count a second display would add it again, and one click would
    // open the popup twice. Since listeners from elsewhere count too, a button that has one
    // already gets no action from here.
    if (button->Clicked().Count() == 0) button->Clicked().Add(Lifetime(), std::move(action));
  }

  void AddListeners() override {
    CVPopupCat::AddListeners();
    _moves.End();  // a page is displayed again at each return
    // It is the popup around the page that moves; the page listens to the move script of its
    // parent.
    _moves = Parent().GetMoveScript().OnPositionChanged.Add([this](PopupPlace place) { OnPositionChanged(place); });
    Disposable().Add(_moves);
  }
  virtual void OnPositionChanged(PopupPlace position) {
    // The places matter only to the guided tour. At the forward place the tour lets go of its
    // button on this page, at the middle one it goes on; other places change nothing.
    if (!Doors::GuidedTourInProgress()) return;
    if (position == PopupPlace::Forward) Doors::LetGoOfGuidedButton(*Object());
    if (position == PopupPlace::Middle) Doors::ResumeGuidedTour(*Object());
  }

 private:
  // Kept as a member as well as in Disposable(), so that AddListeners can end this one
  // subscription by itself.
  Subscription _moves;
};

class AcquisitionCat : public TransitionCVPopupCat {
  Ref<Engine::Button> AircraftLeaseButton;
  // Each pair couples a member with its field name, which begins with a small letter here.
  FIELDS(AcquisitionCat, TransitionCVPopupCat, (AircraftLeaseButton, "aircraftLeaseButton"))

  const char* OpeningSound() const override { return SoundConstants::Menus::Aircraft; }
  void SetParams() override {
    // Leasing shares the model choice with buying; the type "rental" tells them apart.
    Bind(AircraftLeaseButton, [] { PopupOpener::HashOpenAircraftPurchaseModelChoice({{"type", "rental"}}); });
  }
};
COMPONENT(AcquisitionCat)

class AdministrationCat : public TransitionCVPopupCat {
  Ref<Engine::Button> PersonnelButton;
  Ref<Engine::Button> RechercheButton;
  Ref<Engine::Button> ServicesButton;
  Ref<Engine::Button> FinanceButton;
  FIELDS(AdministrationCat, TransitionCVPopupCat, (PersonnelButton, "personnelButton"),
         (RechercheButton, "rechercheButton"), (ServicesButton, "servicesButton"), (FinanceButton, "financeButton"))

  const char* OpeningSound() const override { return SoundConstants::Menus::Administration; }
  void SetParams() override {
    Bind(PersonnelButton, PopupOpener::OpenStaffGeneralInformations);
    Bind(RechercheButton, PopupOpener::OpenResearchCenter);
    // Opens the popup first and then plays the confirming sound, which the other buttons of this
    // page don't do.
    Bind(ServicesButton, [] {
      PopupOpener::OpenServices();
      AudioManager::Instance().PlayOneShot(SoundConstants::Confirm);
    });
    // Leads to another menu instead of a feature, with the name of the category to show there.
    Bind(FinanceButton, [] { PopupOpener::HashOpenFinancesTransitionPopup({{"catName", "Finances"}}); });
  }
};
COMPONENT(AdministrationCat)

class AvionsCat : public TransitionCVPopupCat {
  static constexpr const char* AircraftAcquisitionName = "Acquisition";

  Ref<Engine::Button> MesAvionsButton;
  Ref<Engine::Button> AircraftAcquisition;
  Ref<Engine::Button> CarnetEntretienButton;
  Ref<Engine::Button> GestionLivreesButton;
  FIELDS(AvionsCat, TransitionCVPopupCat, (MesAvionsButton, "mesAvionsButton"),
         (AircraftAcquisition, "aircraftAcquisition"), (CarnetEntretienButton, "carnetEntretienButton"),
         (GestionLivreesButton, "gestionLivreesButton"))

  const char* OpeningSound() const override { return SoundConstants::Menus::Aircraft; }
  void SetParams() override {
    Bind(MesAvionsButton, PopupOpener::OpenAircraftsList);
    Bind(AircraftAcquisition, [] {
      // The name is a static constant, so the lambda captures nothing and keeps no pointer to the
      // page.
      PopupOpener::HashOpenTransitionPopupSecondLevel({{"catName", AircraftAcquisitionName}});
    });
    Bind(CarnetEntretienButton, PopupOpener::OpenCarnetMaintenance);
    // The category goes by its name, which has a space in it, not by the name of a class such as
    // LiveryManagerCat.
    Bind(GestionLivreesButton, [] { PopupOpener::HashOpenLiveryManagerTransition({{"catName", "Livery Manager"}}); });
  }
};
COMPONENT(AvionsCat)

class FinancesCat : public TransitionCVPopupCat {
  Ref<Engine::Button> BanquesButton;
  Ref<Engine::Button> LivreComptableButton;
  Ref<Engine::Button> TresorerieButton;
  Ref<Engine::Button> ResumeFinancierButton;
  FIELDS(FinancesCat, TransitionCVPopupCat, (BanquesButton, "banquesButton"),
         (LivreComptableButton, "livreComptableButton"), (TresorerieButton, "tresorerieButton"),
         (ResumeFinancierButton, "resumeFinancierButton"))

  const char* OpeningSound() const override { return SoundConstants::Menus::Finances; }
  void SetParams() override {
    // None of these four needs parameters, so the functions serve as actions without a lambda
    // around them.
    Bind(BanquesButton, PopupOpener::OpenBank);
    Bind(LivreComptableButton, PopupOpener::OpenAccountBook);
    Bind(TresorerieButton, PopupOpener::OpenFinanceStatement);
    Bind(ResumeFinancierButton, PopupOpener::OpenFinancialSummary);
  }
};
COMPONENT(FinancesCat)

class LiveryManagerCat : public TransitionCVPopupCat {
  Ref<Engine::Button> MyLiveriesButton;
  Ref<Engine::Button> LiveryMarketButton;
  Ref<Engine::Button> SalesHistoryButton;
  // May be null, unlike the three above, which SetParams uses without a test. Bind reaches through
  // the reference for the listeners, so the test has to come before the call.
  Ref<Engine::Button> VazirudozButton;
  FIELDS(LiveryManagerCat, TransitionCVPopupCat, (MyLiveriesButton, "myLiveriesButton"),
         (LiveryMarketButton, "liveryMarketButton"), (SalesHistoryButton, "salesHistoryButton"),
         (VazirudozButton, "vazirudozButton"))

  void SetParams() override {
    Bind(MyLiveriesButton, PopupOpener::OpenMyLiveries);
    Bind(LiveryMarketButton, PopupOpener::OpenLiveryMarket);
    Bind(SalesHistoryButton, PopupOpener::OpenLiverySalesHistory);
    // Without the app it has gone.
    if (VazirudozButton) Bind(VazirudozButton, ExternalAppDeepLinkingManager::OpenVazirudoz);
  }
};
COMPONENT(LiveryManagerCat)

class PlanningCat : public TransitionCVPopupCat {
  Ref<Engine::Button> PlanningJourButton;
  Ref<Engine::Button> PlannifierVolsButton;
  FIELDS(PlanningCat, TransitionCVPopupCat, (PlanningJourButton, "planningJourButton"),
         (PlannifierVolsButton, "plannifierVolsButton"))

  void SetParams() override {
    Bind(PlanningJourButton, PopupOpener::OpenDailyFlights);
    // The event is sent at each press, after the hub selection has been opened, and not when the
    // page is displayed.
    Bind(PlannifierVolsButton, [] {
      PopupOpener::OpenPlanningHubSelection();
      TrackingTools::TrackEvent(FirebaseConstants::EventNames::PlanningAccess, "homeScheduleFlight");
    });
  }
};
COMPONENT(PlanningCat)

class ReseauCat : public TransitionCVPopupCat {
  Ref<Engine::Button> GestionReseauButton;
  Ref<Engine::Button> AchatHubButton;
  Ref<Engine::Button> CreationLigneButton;
  FIELDS(ReseauCat, TransitionCVPopupCat, (GestionReseauButton, "gestionReseauButton"),
         (AchatHubButton, "achatHubButton"), (CreationLigneButton, "creationLigneButton"))

  const char* OpeningSound() const override { return SoundConstants::Menus::Network; }
  void SetParams() override {
    Bind(GestionReseauButton, PopupOpener::OpenNetworkHubList);
    // Buying a hub is opened by its own popup class, not by PopupOpener as with the two
    // neighbours.
    Bind(AchatHubButton, HubBuyMicroPopup::OpenBuyHub);
    Bind(CreationLigneButton, PopupOpener::OpenLineCreationHubSelection);
  }
};
COMPONENT(ReseauCat)

}  // namespace
