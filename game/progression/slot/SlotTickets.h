#pragma once

#include "game/ui/micro/MicroPopup.h"

// Offers the ways to more tickets when the player has none.
class NotEnoughTickets : public MicroPopup {
 public:
  void OpenNotEnoughTickets(int ticketsOfAdvert);

  FIELDS(NotEnoughTickets, MicroPopup, _ticketCount)

 private:
  Ref<Engine::Label> _ticketCount;
};
