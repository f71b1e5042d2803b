#pragma once

#include "engine/ui/Graphic.h"
#include "game/notifications/BadgeNotificationsDataModel.h"
#include "game/ui/home/ElementResizer.h"
#include "game/ui/rewards/TCWheelMultiplier.h"
#include "game/world/records/Airline.h"

// What an airline has done while its player was away: flights, profit and rank side by side, and the day's wheel.
class ReconnectionSummary : public Component {
 public:
  using Profile = APIJSON::AIRLINE::Profile;
  using Wheel = LoadingNotifications::BadgeNotificationsDataModel::BadgeNotificationsWheelTravelCardGame;

  void Show(const Profile& profile);        // with the sounds that it deserves
  void WriteTexts(const Profile& profile);  // in the player's language
  void ShowWheel(const Wheel& wheel);
  void HideWheel() { _wheelObject->SetActive(false); }

  FIELDS(ReconnectionSummary, Component, _tcWheelMultiplier, _flightsLabel, _passengersLabel, _cargoLabel,
         _incidentsLabel, _incomeLabel, _turnoverLabel, _rankingLabel, _structuralFundsLabel, _incidentsObject,
         _wheelObject, _tcWheelMultipliersObject, _tcWheelAlreadyPlayedObject, _elementResizer)

 private:
  Ref<TCWheelMultiplier> _tcWheelMultiplier;
  Ref<Engine::Label> _flightsLabel;
  Ref<Engine::Label> _passengersLabel;
  Ref<Engine::Label> _cargoLabel;
  Ref<Engine::Label> _incidentsLabel;
  Ref<Engine::Label> _incomeLabel;
  Ref<Engine::Label> _turnoverLabel;
  Ref<Engine::Label> _rankingLabel;
  Ref<Engine::Label> _structuralFundsLabel;
  Ref<Engine::Object> _incidentsObject;
  Ref<Engine::Object> _wheelObject;  // both of these and their title
  Ref<Engine::Object> _tcWheelMultipliersObject;
  Ref<Engine::Object> _tcWheelAlreadyPlayedObject;
  Ref<ElementResizer> _elementResizer;
};
