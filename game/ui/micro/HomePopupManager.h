#pragma once

#include <concepts>

#include "game/foundation/settings/Connection.h"
#include "game/ui/adverts/ConsentPopup.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/micro/MicroPopup.h"

// Makes a small popup from its layout when it is first asked for, and keeps it. A field of a component that stands on
// the canvas where the popup belongs:
//   <HomePopupManager><confirmationFactory popupPrefab="ui/micro/confirmation"/></HomePopupManager>
// A feature keeps the factories and accessors of its own small popups in a component of its own floor, as
// MissingRessourcesPopupManager does.
template <class TPopup>
class HomePopupFactory {
 public:
  TPopup* PopupInstance(Engine::Object& parent) {
    if (_popup) return _popup.Get();
    _popup = Engine::Copy(*_popupPrefab, &parent);
    if (_destroyPopupOnClose) _popup->AddCloseAction([this] { DestroyPopup(); });
    if constexpr (std::derived_from<TPopup, MicroPopup>) {
      Connection::OnLogout() | Subscribe(_popup->Lifetime(), [this] { DestroyIfOpen(); });
    }
    return _popup.Get();
  }

  FIELDS(HomePopupFactory, void, _popupPrefab, _destroyPopupOnClose)

 private:
  // Whoever asks next gets a new one at once; this one fades out first.
  void DestroyPopup() {
    const Ref popup = std::exchange(_popup, nullptr);
    popup->Start(DestroyLater(*popup->Object()));
  }
  static Routine DestroyLater(Engine::Object& popup) {
    co_await Seconds(MicroPopup::FadeDuration);
    popup.Destroy();
  }
  // It would lie over the landing page. What it was to lead to isn't for the next player, so no close action runs.
  void DestroyIfOpen() {
    if (_popup && _popup->IsOpenProperty().Value()) std::exchange(_popup, nullptr)->Object()->Destroy();
  }

  Ref<TPopup> _popupPrefab;
  Ref<TPopup> _popup;
  bool _destroyPopupOnClose = false;
};

using HomeInformationPopupFactory = HomePopupFactory<MicroPopup>;
using HomeBigInformationPopupFactory = HomePopupFactory<MicroPopup>;
using ConfirmationPopupFactory = HomePopupFactory<ConfirmationPopup>;
using HomeErrorPopupFactory = HomePopupFactory<ErrorPopup>;
using HomeInformationWithCustomActionPopupFactory = HomePopupFactory<OneChoiceMicroPopup>;
using AppLovinConsentPopupFactory = HomePopupFactory<AppLovinConsentPopup>;

// The small popups that everybody uses. They are only handed out: fill one, then open it. They exist while the main
// scene does; without it each throws MissingReference.
class HomePopupManager : public Component {
 public:
  static MicroPopup* InformationPopup();
  static MicroPopup* BigInformationPopup();
  static ::ConfirmationPopup* ConfirmationPopup();
  static ::ConfirmationPopup* GraveConfirmationPopup();
  static ::ErrorPopup* ErrorPopup();
  static void Tell(const std::string& titleKey, std::string_view text);
  // The question whose answers are yes and no. At a yes it goes on, once the question is closed:
  //   HomePopupManager::Ask("Hub/Sell/Title", Translation("Hub/Sell/Content"), Action(this, &HubPage::Sell));
  static ::ConfirmationPopup& Ask(const std::string& titleKey, std::string_view question, Action goOn);
  // The same in red, for what can't be undone.
  static ::ConfirmationPopup& AskGravely(const std::string& titleKey, std::string_view question, Action goOn);
  static OneChoiceMicroPopup* InformationWithCustomActionPopup();
  static AppLovinConsentPopup* GDPRConfirmationPopup();

  FIELDS(HomePopupManager, Component, _informationFactory, _bigInformationFactory, _confirmationFactory,
         _graveConfirmationFactory, _errorPopupFactory, _informationWithCustomActionFactory, _appLovinGDPRPopupFactory)

 protected:
  void OnCreated() override;

 private:
  static HomePopupManager& Instance();

  HomeInformationPopupFactory _informationFactory;
  HomeBigInformationPopupFactory _bigInformationFactory;
  ConfirmationPopupFactory _confirmationFactory;
  ConfirmationPopupFactory _graveConfirmationFactory;
  HomeErrorPopupFactory _errorPopupFactory;
  HomeInformationWithCustomActionPopupFactory _informationWithCustomActionFactory;
  AppLovinConsentPopupFactory _appLovinGDPRPopupFactory;
};
