/*
 * Turns a popup's name into the 1-based position of its first match, or -1.
 */
#include "game/tutorials/firstrun/TutoList.h"

#include <algorithm>

ASSET(TutoList)

int TutoList::GetPopupStep(std::string_view popupName) const {
  const auto found = std::ranges::find(_tutoList, popupName, &TutoData::PopupName);
  return found == _tutoList.end() ? -1 : static_cast<int>(found - _tutoList.begin()) + 1;
}
