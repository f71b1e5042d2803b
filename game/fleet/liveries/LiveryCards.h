#pragma once

#include <string>

#include "game/foundation/utils/ListElement.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/world/records/LiveryMarket.h"

// What the livery shop lists, and what it asks.

std::string ModelNameOf(const APIJSON::SKINSSHOP::Skin& skin);  // empty for a model that the world doesn't have
bool PlayerIsArtist();
void ExplainThatOnlyArtistsSell();

// A model to choose, or all of them.
class LiveryModel : public Component {
 public:
  static constexpr int AllModels = -1;

  void Init(const APIJSON::SKINSSHOP::Aircraft& model, Action onSelect);
  void ShowSelection(int selectedId) { _selectedContour->SetActive(_id == selectedId); }

  FIELDS(LiveryModel, Component, _texture, _name, _button, _selectedContour)

 private:
  Ref<Engine::RawImage> _texture;  // with the name, missing in the one for all models
  Ref<Engine::Label> _name;
  Ref<Engine::Button> _button;
  Ref<Engine::Object> _selectedContour;
  int _id = AllModels;
};

class LiverySkin : public ListElement {
 public:
  using Skin = APIJSON::SKINSSHOP::Skin;
  struct Actions {
    Action purchase;
    Action apply;
  };

  void Init(const Skin& skin, const Actions& actions, bool isFree);

  FIELDS(LiverySkin, ListElement, _texture, _name, _backgroundStyleApplier, _purchasedStyle, _purchaseButton,
         _applyButton, _priceLabel, _purchased)

 private:
  Ref<Engine::RawImage> _texture;
  Ref<Engine::Label> _name;
  Ref<UISpriteStyleApplier> _backgroundStyleApplier;
  Ref<UISpriteStyleData> _purchasedStyle;
  Ref<Engine::Button> _purchaseButton;
  Ref<Engine::Button> _applyButton;
  Ref<Engine::Label> _priceLabel;
  Ref<Engine::Object> _purchased;
};

// One of the player's own, which can also be sold and deleted.
class MyLiveriesSkin : public LiverySkin {
 public:
  void InitMarket(const Skin& skin, Action onSell, Action onDelete);
  const ReadOnlyProperty<bool>& SellButtonIsActive() const { return _sellButtonIsActive; }

  FIELDS(MyLiveriesSkin, LiverySkin, _sellOnMarketButton, _sellOnMarketPrice, _soldOnMarket, _notAnArtistButton,
         _notAnArtistPrice, _deleteButton)

 private:
  Ref<Engine::Button> _sellOnMarketButton;
  Ref<Engine::Label> _sellOnMarketPrice;
  Ref<Engine::Object> _soldOnMarket;
  Ref<Engine::Object> _notAnArtistButton;
  Ref<Engine::Label> _notAnArtistPrice;
  Ref<Engine::Button> _deleteButton;
  Property<bool> _sellButtonIsActive{true};
};

// A question under the picture and the name of a livery. The second answer closes it.
class LiveryConfirmation : public ConfirmationPopup {
 public:
  using Skin = APIJSON::SKINSSHOP::Skin;

  FIELDS(LiveryConfirmation, ConfirmationPopup, _liveryName, _liveryTexture)

 protected:
  void Show(const Skin& skin, Action onYes);

 private:
  Ref<Engine::Label> _liveryName;
  Ref<Engine::RawImage> _liveryTexture;
};

// To buy one, or to put it on sale. Each action runs once it has closed.
class BuyLiveryConfirmation : public LiveryConfirmation {
 public:
  struct Offer {
    bool isFree = false;
    bool sendToMarket = false;
    Action purchaseAction = {};
    Action marketAction = {};
  };
  void InitBuy(const Skin& skin, const Offer& offer);
  void InitSendToMarket(const Skin& skin, Action sendAction);

  FIELDS(BuyLiveryConfirmation, LiveryConfirmation, _marketButton, _marketLabel)

 private:
  Ref<Engine::Button> _marketButton;
  Ref<Engine::Label> _marketLabel;
};

class DeleteLiveryConfirmationPopup : public LiveryConfirmation {
 public:
  void Init(const Skin& skin, Action deleteCallback) { Show(skin, std::move(deleteCallback)); }

  FIELDS(DeleteLiveryConfirmationPopup, LiveryConfirmation)
};

using BuyLiveryPopupFactory = HomePopupFactory<BuyLiveryConfirmation>;
using DeleteLiveryPopupFactory = HomePopupFactory<DeleteLiveryConfirmationPopup>;

// Stands among the small popups of the main scene.
class LiveryPopupManager : public Component {
 public:
  static BuyLiveryConfirmation& BuyConfirmation();
  static DeleteLiveryConfirmationPopup& DeleteLiveryConfirmation();

  FIELDS(LiveryPopupManager, Component, _buyLiveryPopupFactory, _deleteLiveryPopupFactory)

 protected:
  void OnCreated() override;

 private:
  BuyLiveryPopupFactory _buyLiveryPopupFactory;
  DeleteLiveryPopupFactory _deleteLiveryPopupFactory;
};
