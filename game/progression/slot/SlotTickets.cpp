/*
 * Gets the player more tickets, for coins or for a watched advert, and hands over the gift of an
 * event. The buttons don't change the ticket count themselves: they call SlotCockpitData, and its
 * published replies then update what is on screen. An exchange goes from the offer in the rules,
 * through a check of the coins and a question to the player, to the request. An advert goes from
 * its button up to SlotCockpitAds, which has the reward validated and, once the reply is there,
 * closes the popup for missing tickets and tells the player.
 */
#include "game/progression/slot/SlotTickets.h"

#include "game/api/AircraftModelsContainer.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/slot/SlotMachine.h"
#include "game/services/OneSignalHelper.h"
#include "game/ui/adverts/AdsDisplayer.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/AirlineInfo.h"

COMPONENT(NotEnoughTickets)

void NotEnoughTickets::OpenNotEnoughTickets(int ticketsOfAdvert) {
  // The texts are filled in before Open shows the popup.
  UpdatePopupContentLabelWithKey("Popup/SlotCockpitPopup/NoTickets/Description");
  _ticketCount->SetText(Wording::Count(ticketsOfAdvert));
  Open("Popup/SlotCockpitPopup/NoTickets/Title");
}

namespace {

namespace SlotCockpitGame = APIJSON::SlotCockpitGame;

// ---------------------------------------------------------------- For coins

class SlotCockpitExchangeCVCForTicketsButton : public BasicButton {
 public:
  FIELDS(SlotCockpitExchangeCVCForTicketsButton, BasicButton)

 protected:
  struct Offer {
    int tickets = 0;
    int cost = 0;
  };
  // None: the rules don't have it.
  virtual std::optional<Offer> OfferOf(const SlotCockpitGame::Rules& rules) const = 0;
  // Called after the player has agreed to the question in OnButtonClicked. Each option sends its
  // own request here.
  virtual void OnExchangeConfirmed() = 0;

 private:
  void OnCreated() override {
    BasicButton::OnCreated();
    // Bound to the whole life of the button and not to the time it is enabled: a button that has
    // hidden itself must still hear the rules that bring its offer back.
    SlotDataOf(*this).RulesResultProperty() | NotNull() | Subscribe(Lifetime(), [this](const auto& reply) {
      const auto offer = OfferOf(reply->rules);
      Object()->SetActive(offer.has_value());
      // Without an offer both numbers go back to 0, so no old price is kept behind the hidden
      // button.
      _offer = offer.value_or(Offer());
    });
  }

  void OnButtonClicked() override {
    // True means that the player has too few coins and the overlay has opened in place of the
    // question. The price is the one from the latest rules.
    if (MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ZURedod, _offer.cost)) return;
    HomePopupManager::Ask(
        "Poup/SlotCockpitPopup/BuyTickets/Title",
        Wording::Sentence("Poup/SlotCockpitPopup/BuyTickets/Desc",
                          {{"#NBTICKETS", WriteNumber(_offer.tickets)}, {"#NBZUREDOD", WriteNumber(_offer.cost)}}),
        Action(this, &SlotCockpitExchangeCVCForTicketsButton::OnExchangeConfirmed));
  }

  Offer _offer;
};

class SlotCockpitExchangeCVCForTicketsOption1 : public SlotCockpitExchangeCVCForTicketsButton {
 public:
  FIELDS(SlotCockpitExchangeCVCForTicketsOption1, SlotCockpitExchangeCVCForTicketsButton)

 private:
  std::optional<Offer> OfferOf(const SlotCockpitGame::Rules& rules) const override {
    return Offer{rules.nbTicketsToWinWithZuRedod, rules.nbZuRedodToUseToWinTickets};
  }
  // The first offer is requested as no option at all; a number is sent only for the second.
  void OnExchangeConfirmed() override { SlotDataOf(*this).Exchange(std::nullopt); }
};
COMPONENT(SlotCockpitExchangeCVCForTicketsOption1)

class SlotCockpitExchangeCVCForTicketsOption2 : public SlotCockpitExchangeCVCForTicketsButton {
 public:
  FIELDS(SlotCockpitExchangeCVCForTicketsOption2, SlotCockpitExchangeCVCForTicketsButton)

 private:
  static constexpr int Option = 2;

  std::optional<Offer> OfferOf(const SlotCockpitGame::Rules& rules) const override {
    // Options count from 1 and the list from 0, so option 2 needs at least two entries and is read
    // at index 1. The same constant is sent with the request, which keeps the displayed offer and
    // the requested one together.
    if (rules.cvCoinExchangeOptions.size() < Option) return std::nullopt;
    const auto& offer = rules.cvCoinExchangeOptions[Option - 1];
    return Offer{offer.tickets, offer.cost};
  }
  void OnExchangeConfirmed() override { SlotDataOf(*this).Exchange(Option); }
};
COMPONENT(SlotCockpitExchangeCVCForTicketsOption2)

// ---------------------------------------------------------------- For an advert

class SlotCockpitAds : public Component {
 public:
  void ShowAdMobile() {
    // The result says whether the advert was watched to its end, and nothing is asked of the
    // server otherwise. The information popup is closed first on both ways out, so it doesn't stay
    // open behind the reward or the error message.
    Object()->Require<AdsDisplayer>().ShowForReward() | Subscribe(
                                                            Lifetime(),
                                                            [this](bool wasFullyWatched) {
                                                              HomePopupManager::InformationPopup()->Close();
                                                              if (wasFullyWatched) SlotDataOf(*this).ValidateAds();
                                                            },
                                                            [](const std::exception_ptr& error) {
                                                              HomePopupManager::InformationPopup()->Close();
                                                              AdsErrorHandler::DisplayErrorPopup(error);
                                                            });
  }

  void AddTicketFromAds() { SlotDataOf(*this).ValidateAds(); }

  FIELDS(SlotCockpitAds, Component, _notEnoughTicketsPopup)
  OPERATIONS(SlotCockpitAds, AddTicketFromAds)

 private:
  void OnCreated() override {
    SlotCockpitData& data = SlotDataOf(*this);
    // Reacts to the server's reply and not to the end of the advert, so the player is told of
    // tickets only once they have been granted.
    data.ValidateAdsProperty() | NotNull() | Subscribe(Lifetime(), [this, &data] {
      if (_notEnoughTicketsPopup->IsOpen()) _notEnoughTicketsPopup->Close();
      // Forced, because the machine may be Idle already and its subscribers must hear of it all
      // the same.
      SlotStatesOf(*this).SetState(SlotCockpitStates::State::Idle, true);
      // The reply holds the player's whole count, so the size of the reward is taken from the
      // rules. They may not have arrived yet, and the text then says 0.
      const auto& rules = data.RulesResultProperty().Value();
      HomePopupManager::Tell(
          "Popup/SlotCockpitPopup/Reward/Title",
          Wording::Sentence("Popup/SlotCockpitPopup/Reward/Description",
                            {{"#NBTICKET", Wording::Count(rules ? rules->rules.nbTicketsToWinWithVideo : 0)}}));
    });
  }

  Ref<NotEnoughTickets> _notEnoughTicketsPopup;
};
COMPONENT(SlotCockpitAds)

class SlotCockpitValidateAdsForTicketsButton : public BasicButton {
 public:
  FIELDS(SlotCockpitValidateAdsForTicketsButton, BasicButton)

 private:
  void OnButtonClicked() override { Object()->RequireUpward<SlotCockpitAds>().ShowAdMobile(); }
};
COMPONENT(SlotCockpitValidateAdsForTicketsButton)

// ---------------------------------------------------------------- From an event

// An aircraft that a game has won is handed over when the reels have stopped.
class SlotCockpitSpecialEventGift : public Component {
  Ref<AircraftModelsContainer> _modelsContainer;
  FIELDS(SlotCockpitSpecialEventGift, Component, _modelsContainer)

  void OnCreated() override {
    SlotDataOf(*this).PlayResultsProperty() | NotNull() | Subscribe(Lifetime(), [this](const auto& reply) {
      const auto isEnd = [](SlotCockpitStates::State state) { return state == SlotCockpitStates::State::EndRolling; };
      // First ends the wait after one EndRolling; without it, each later game would hand over the
      // same gift again. The callback keeps the reply, so the gift is still there when the reels
      // stop.
      _waiting.Set(SlotStatesOf(*this).PlayingState() | Where(isEnd) | First() |
                   Subscribe([this, reply] { OnSpecialEventChanged(reply->result.gift); }));
    });
  }

  void OnSpecialEventChanged(const Nested<SlotCockpitGame::SlotCockpitBonus>& gift) {
    // Most games bring no gift, which shows as an empty one or as id 0.
    if (!gift || gift->id == 0) return;
    OneSignalHelper::SendTag(OneSignalTags::SlotCockpitGiftRedeemed,
                             DateTimeExtensions::ToStringJapaneseIntegerFormat(Game::Current().Clock().UtcNow()));
    RewardPopupManager::ShowSlotCockpitGiftReward(*gift);
    const auto& fleet = gift->fleet;
    // A gift without an aircraft ends with the reward popup. Otherwise the aircraft joins the
    // fleet and its model is added, so that it is there without reloading the airline.
    if (fleet.model.empty()) return;
    Single<AirlineInfo>().AddAircraftToFleet(APIJSON::AIRLINE::AircraftProfile(fleet));
    _modelsContainer->AddAircraftModel(fleet.model);
  }

  LifetimeSlot _waiting;
};
COMPONENT(SlotCockpitSpecialEventGift)

}  // namespace
