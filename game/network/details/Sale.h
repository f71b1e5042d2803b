#pragma once

#include "game/ui/home/AndroidExit.h"

// The back key is off while a sale is under way, and on again however that ends.
inline auto WithoutBackKey() {
  return []<class T>(const Observable<T>& sale) {
    return Create<T>([sale](const Observer<T>& observer, Lifetime& lifetime) {
      AndroidExit::SetBackButtonDisabled(true);
      lifetime.OnEnd([] { AndroidExit::SetBackButtonDisabled(false); });
      sale.Subscribe(lifetime, observer);
    });
  };
}
