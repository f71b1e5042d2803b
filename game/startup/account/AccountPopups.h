/*
 * Declares the popups that edit an account and the component through which other code gets them.
 * EditAccountInfoPopup does the work for both kinds of edit; its two subclasses add no behaviour,
 * but give each kind a type of its own, and so a factory of its own.
 */
#pragma once

#include "game/startup/account/AccountInputs.h"
#include "game/startup/account/SubscriptionPopup.h"
#include "game/ui/micro/HomePopupManager.h"

// Changes the account's e-mail or password.
class EditAccountInfoPopup : public MicroPopup {
 public:
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;

  FIELDS_DECLARED(EditAccountInfoPopup)

 private:
  void OnSuccessfullyChanged();

  // Held by its base type, so one Open serves e-mail and password alike.
  Ref<EditAccountInfoView> _view;
};

class EditEmailPopup : public EditAccountInfoPopup {
 public:
  FIELDS(EditEmailPopup, EditAccountInfoPopup)
};
class EditPasswordPopup : public EditAccountInfoPopup {
 public:
  FIELDS(EditPasswordPopup, EditAccountInfoPopup)
};

using HomeSubscriptionPopupFactory = HomePopupFactory<SubscriptionPopup>;
using EditEmailPopupFactory = HomePopupFactory<EditEmailPopup>;
using EditPasswordPopupFactory = HomePopupFactory<EditPasswordPopup>;

// The account's small popups, handed out as HomePopupManager does its own.
class AccountPopupManager : public Component {
 public:
  // The leading :: is needed because inside the class the getter's name hides the type of the same
  // name.
  static ::SubscriptionPopup* SubscriptionPopup();
  static ::EditEmailPopup* EditEmailPopup();
  static ::EditPasswordPopup* EditPasswordPopup();

  FIELDS(AccountPopupManager, Component, _subscriptionFactory, _editEmailFactory, _editPasswordFactory)

 protected:
  void OnCreated() override;

 private:
  static AccountPopupManager& Instance();

  HomeSubscriptionPopupFactory _subscriptionFactory;
  EditEmailPopupFactory _editEmailFactory;
  EditPasswordPopupFactory _editPasswordFactory;
};
