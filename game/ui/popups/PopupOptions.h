#pragma once

struct PopupOpening {
  bool closeAllBefore = false;
  bool skipToBackward = false;  // it waits aside, for the popup that is opened next
};

struct PopupClosing {
  bool withLoading = false;
  bool withAnimation = false;
};
