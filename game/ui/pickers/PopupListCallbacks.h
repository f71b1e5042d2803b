/*
 * Passes one Action to SetCallBack for a popup list's click or change signal, so callers needn't
 * name the signal.
 */
#pragma once

#include <utility>

#include "game/foundation/utils/Callbacks.h"
#include "game/ui/pickers/UIPopupListCustom.h"

namespace Razezuruds {

inline void SetOnClick(UIPopupListCustom& popupList, Action callback) {
  SetCallBack(popupList.onClick, std::move(callback));
}
inline void SetOnChange(UIPopupListCustom& popupList, Action callback) {
  SetCallBack(popupList.onChange, std::move(callback));
}

}  // namespace Razezuruds
