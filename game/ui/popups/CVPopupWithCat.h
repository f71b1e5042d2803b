#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/ui/popups/CVPopup.h"
#include "game/ui/popups/HeaderInfo.h"

class CVPopupWithCat;

// One page of such a popup.
class CVPopupCat : public Component {
 public:
  const std::string& CategoryName() const { return _categoryName; }
  bool IsActive() const { return _isActive; }
  HeaderMenuInfo& HeaderInfo() { return _headerMenuInfo; }

  // Overriding ones read the parameters, then call this.
  virtual CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading);
  virtual void CloseCategory();
  void ApplyHeader();

  // What lives as long as the page is shown.
  Engine::Lifetime& Disposable() { return _disposable; }
  void SetRetryAndUnregisterActions(Action retryCallback, Action unregisterCallback);
  static void DestroyObjectList(std::vector<Ref<Engine::Object>>& objectList);
  Engine::Object* GetCurrentGuidedTourScreen() const;

  FIELDS(CVPopupCat, Component, _categoryName, _rootObject, _headerMenuInfo)

 protected:
  void OnDestroyed() override { Clean(); }

  virtual void SetParams() {}     // fill the page
  virtual void AddListeners() {}  // subscribe, with Disposable()
  virtual void Clean() { _disposable.Clear(); }
  CVPopupWithCat& Parent() const { return *_parent; }

 private:
  void DisplayCategory();

  std::string _categoryName;
  Ref<Engine::Object> _rootObject;
  HeaderMenuInfo _headerMenuInfo;

  Ref<CVPopupWithCat> _parent;
  bool _isActive = false;
  Engine::Lifetime _disposable;
};

// A popup made of pages, of which one is shown: the one that the parameter "catName" names.
class CVPopupWithCat : public CVPopup {
 public:
  void StartAfterReset() override;
  void OnClose() override;
  Engine::Object* GetCurrentGuidedTourScreen() const override;

  // Null, and nothing changes, when there is no such page.
  virtual CVPopupCat* SwitchCat(const Parameters& passedHash);
  virtual CVPopupCat* SwitchCatExplicit(std::string_view catName, bool withLoading, const Parameters& hash);
  CVPopupCat* GetCat(std::string_view catName) const;  // in any case
  CVPopupCat* CurrentCategory() const { return _currentCategory.Get(); }
  const std::vector<Ref<CVPopupCat>>& PopupCategories() const { return _popupCategories; }
  void ApplyCurrentCatHeader();

  FIELDS(CVPopupWithCat, CVPopup, _popupCategories)

 private:
  std::vector<Ref<CVPopupCat>> _popupCategories;
  Ref<CVPopupCat> _currentCategory;
};
