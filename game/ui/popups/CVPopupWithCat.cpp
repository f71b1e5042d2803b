/*
 * Switches between the pages of one popup. SwitchCat reads the page's name from the parameters,
 * makes the match current and calls its Display, which shows it, closes pages of other names and
 * applies its header. When the popup returns or closes, the current page is asked again.
 */
#include "game/ui/popups/CVPopupWithCat.h"

#include <algorithm>

#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"

COMPONENT(CVPopupCat)

// ---------------------------------------------------------------- A page

CVPopupCat* CVPopupCat::Display(CVPopupWithCat* parent, const Parameters& /*catParams*/, bool /*withLoading*/) {
  // A null parent keeps the earlier one; DisplayCategory needs one to reach the other pages.
  if (parent) _parent = parent;
  _isActive = true;
  DisplayCategory();
  SetParams();
  return this;
}

void CVPopupCat::DisplayCategory() {
  _rootObject->SetActive(true);
  for (const Ref<CVPopupCat>& page : Parent().PopupCategories()) {
    // Closing also reaches pages that were never shown, so their Clean must cope with having
    // nothing to clean.
    if (page && page->_categoryName != _categoryName) page->CloseCategory();
  }
  ApplyHeader();
  AddListeners();
  CrashlyticsCustomKeys::SetScreenKey(Parent().Object()->Name() + "_Cat-" + Object()->Name());
}

void CVPopupCat::CloseCategory() {
  if (_rootObject) _rootObject->SetActive(false);
  _isActive = false;
  Clean();
}

void CVPopupCat::ApplyHeader() { _headerMenuInfo.ShowInMenuHeader(); }

void CVPopupCat::SetRetryAndUnregisterActions(Action retryCallback, Action unregisterCallback) {
  Parent().SetRetryAndUnregisterActions(std::move(retryCallback), std::move(unregisterCallback));
}

void CVPopupCat::DestroyObjectList(std::vector<Ref<Engine::Object>>& objectList) {
  // The list is emptied before anything is destroyed, so code that runs on destruction can't
  // disturb the loop.
  for (const Ref<Engine::Object>& object : std::exchange(objectList, {})) {
    if (object) object->DestroyNow();
  }
}

Engine::Object* CVPopupCat::GetCurrentGuidedTourScreen() const {
  return Doors::GuidedTourRunsOn(*Object()) ? Object() : nullptr;
}

// ---------------------------------------------------------------- The popup

void CVPopupWithCat::StartAfterReset() {
  CVPopup::StartAfterReset();
  if (_currentCategory) ApplyCurrentCatHeader();
}

void CVPopupWithCat::OnClose() {
  if (_currentCategory) _currentCategory->CloseCategory();
  CVPopup::OnClose();
}

CVPopupCat* CVPopupWithCat::SwitchCat(const Parameters& passedHash) {
  const auto* catName = passedHash.Find<std::string>("catName");
  // Without a catName the current page stays as it is.
  return catName ? SwitchCatExplicit(*catName, true, passedHash) : nullptr;
}

CVPopupCat* CVPopupWithCat::SwitchCatExplicit(std::string_view catName, bool withLoading, const Parameters& hash) {
  const auto page = std::find_if(_popupCategories.begin(), _popupCategories.end(), [catName](const auto& category) {
    return category && category->CategoryName() == catName;
  });
  if (page == _popupCategories.end()) return nullptr;
  _currentCategory = *page;
  return _currentCategory->Display(this, hash, withLoading);
}

CVPopupCat* CVPopupWithCat::GetCat(std::string_view catName) const {
  for (const Ref<CVPopupCat>& page : _popupCategories) {
    // Ignores case, unlike SwitchCatExplicit: "bank" finds a page "Bank" here but wouldn't switch
    // to it.
    if (page && EqualsIgnoringCase(page->CategoryName(), catName)) return page.Get();
  }
  return nullptr;
}

// Needs a current page; StartAfterReset tests for one first.
void CVPopupWithCat::ApplyCurrentCatHeader() { _currentCategory->ApplyHeader(); }

Engine::Object* CVPopupWithCat::GetCurrentGuidedTourScreen() const {
  Engine::Object* screen = _currentCategory ? _currentCategory->GetCurrentGuidedTourScreen() : nullptr;
  return screen ? screen : CVPopup::GetCurrentGuidedTourScreen();
}
