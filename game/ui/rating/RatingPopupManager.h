#pragma once

#include "game/ui/micro/HomePopupManager.h"

using RatingStep1PopupFactory = HomePopupFactory<TwoChoicesMicroPopup>;
using RatingStep2PopupFactory = HomePopupFactory<TwoChoicesMicroPopup>;
using RatingDontLikeAppPopupFactory = HomePopupFactory<TwoChoicesMicroPopup>;

// Asks at a happy moment whether the player likes the game: whoever does is shown the way to the store, whoever doesn't
// may write to us.
class RatingPopupManager : public Component {
 public:
  static constexpr int DaysNumberToAllowAnotherDisplay = 50;

  // At most once in that many days, and never again in a version in which the player has answered or declined.
  static void OpenRatingPopup();

  FIELDS(RatingPopupManager, Component, _ratingStep1Factory, _ratingStep2Factory, _dontLikeAppFactory)

 protected:
  void OnCreated() override;

 private:
  void OpenLikeAppPopup();
  void OpenRateAppPopup();
  void OpenDontLikeAppPopup();

  RatingStep1PopupFactory _ratingStep1Factory;
  RatingStep2PopupFactory _ratingStep2Factory;
  RatingDontLikeAppPopupFactory _dontLikeAppFactory;
};
