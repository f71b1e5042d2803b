// The lines of the order while it is put together: how many, what they are called, where they are based.
#include <algorithm>

#include "engine/ui/InputField.h"
#include "game/alliances/state/NoData.h"
#include "game/fleet/order/Configuration.h"
#include "game/foundation/reactive/Collections.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/shared/CustomInputValidator.h"
#include "game/ui/views/Pictures.h"

namespace {

using Vudide::LocalizedString;

// ---------------------------------------------------------------- The list

// The lines, then the row that adds one.
class AircraftPurchaseConfigurationAdapter : public RidiridoRV::MultiViewTypeAdapter {
  // The order being edited. Other components in this file refer to the same kind of variable, so a
  // change made through a row comes back here as a collection change.
  Ref<AircraftPurchasePayloadVariable> _payloadVariable;
  // Holds the layout for an order line. Its view type, like that of the holder below, is what ties
  // an item in Show to the right layout, so both must be among _itemViewHolders.
  Ref<RidiridoRV::ViewHolder> _aircraftElementViewHolder;
  Ref<RidiridoRV::ViewHolder> _addModelViewHolder;
  FIELDS(AircraftPurchaseConfigurationAdapter, Adapter, _payloadVariable, _aircraftElementViewHolder,
         _addModelViewHolder)

  void OnFieldsSet() override { _itemViewHolders = {_aircraftElementViewHolder, _addModelViewHolder}; }

  void OnEnabled() override {
    // Adding several lines in one frame leads to one rebuild and one scroll, not one for each
    // line.
    ObserveCollectionChanges(_payloadVariable->Value().AircraftList()) | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this](const ReadOnlyCollection<OrderLine>& lines) { Show(lines.All()); });
  }

  // Rebuilds all rows from scratch: two lines give three items, and an empty order still gives the
  // adding row.
  void Show(const std::vector<OrderLine>& lines) {
    std::vector<RidiridoRV::TypedItem> items;
    for (const OrderLine& line : lines) items.push_back({_aircraftElementViewHolder->ViewType(), line});
    // The adding row belongs to no line, so it carries an empty marker where the others carry
    // their line.
    items.push_back({_addModelViewHolder->ViewType(), AnyModel::Of(NoData())});
    Replace(std::move(items));
    auto* list = RecyclerView();
    if (!list) return;
    list->SetViewsDirty();
    // The end of the list is known only after the views are updated. Going there brings the adding
    // row into view, with the newest line just above it.
    list->AddPostUpdateViewsCall(
        [list] { list->Start(list->SmoothScrollToExtremity(RidiridoRV::RecyclerView::Direction::End)); });
  }
};
COMPONENT(AircraftPurchaseConfigurationAdapter)

class AircraftPurchaseConfigurationAddAircraftView : public Component {
  Ref<Engine::Label> _text;
  Ref<Engine::Button> _addButton;
  Ref<Engine::Button> _addButton2;
  Ref<AircraftPurchasePayloadVariable> _payload;
  FIELDS(AircraftPurchaseConfigurationAddAircraftView, Component, _text, _addButton, _addButton2, _payload)

  // The maker is that of the first line, which may come after this.
  void OnEnabled() override {
    const AircraftPurchasePayload& order = _payload->Value();
    // The list is watched only as a signal to redraw; its content is ignored here because Show
    // asks the order for the manufacturer itself.
    CombineLatest(order.AircraftLimitReachedProperty(), ObserveCollectionChanges(order.AircraftList())) |
        Subscribe(EnabledLifetime(), [this](bool isFull, const auto&) { Show(isFull); });
  }

  void Show(bool isFull) const {
    // Both buttons follow the same limit, so neither of them can start another model once the
    // order is full.
    _addButton->SetInteractable(!isFull);
    _addButton2->SetInteractable(!isFull);
    const char* key =
        isFull ? "MultiplePurchase/Configuration/LimitAircraft" : "MultiplePurchase/Configuration/AddModel";
    // Both texts use the same #VALUE mark but fill it differently: the highest number of aircraft
    // when the order is full, the manufacturer's name otherwise. Key and value must therefore be
    // chosen by the same condition.
    const std::string value =
        isFull ? WriteNumber(AircraftPurchasePayload::LimitAircraft) : _payload->Value().Manufacturer();
    _text->SetText(ReplaceAll(Translation(key), "#VALUE", value));
  }
};
COMPONENT(AircraftPurchaseConfigurationAddAircraftView)

class AircraftPurchaseConfigurationScreenCloserWhenAircraftListEmpty : public Component {
 public:
  // Serves the subscription below and is also listed as an operation, so it can be called without
  // the list being empty.
  void CloseScreen() { _configurationElement->Close(); }
  FIELDS(AircraftPurchaseConfigurationScreenCloserWhenAircraftListEmpty, Component, _configurationElement,
         _payloadVariable)
  OPERATIONS(AircraftPurchaseConfigurationScreenCloserWhenAircraftListEmpty, CloseScreen)

 private:
  void OnEnabled() override {
    // LastOfFrame has to stand before Where. If the count goes 1, 0, 1 within a frame, only the
    // last 1 reaches the test and the screen stays open; the other way round the passing 0 would
    // close it.
    _payloadVariable->Value().AircraftList().ObserveCountChanged() | LastOfFrame() |
        Where([](std::size_t count) { return count == 0; }) | Subscribe(EnabledLifetime(), [this] { CloseScreen(); });
  }

  Ref<ScreenElement> _configurationElement;
  Ref<AircraftPurchasePayloadVariable> _payloadVariable;
};
COMPONENT(AircraftPurchaseConfigurationScreenCloserWhenAircraftListEmpty)

// ---------------------------------------------------------------- What a row shows

// In the livery that the line has.
class AircraftPurchaseAircraftSkinImageView : public ImageView {
  // Chooses between two skin paths of the same line, the large one if set.
  bool _useSuperBig = false;
  FIELDS(AircraftPurchaseAircraftSkinImageView, ImageView, _useSuperBig)

  void Follow(Engine::Lifetime& lifetime) override {
    // The debounce spares rows that change their line in quick succession. SwitchMap then follows
    // the path of the current line, so a new livery reloads the image and a line no longer held
    // can't.
    HeldLines(*this) | Debounce(Frames(1)) | SwitchMap([this](const OrderLine& line) {
      return _useSuperBig ? line->AircraftSuperBigSkinPath() : line->AircraftSkinPath();
    }) | Subscribe(lifetime, [this](const std::string& path) { Load(path); });
  }
};
COMPONENT(AircraftPurchaseAircraftSkinImageView)

class AircraftPurchaseConfigurationSelectedAircraftIndicatorView : public Component {
  void OnCreated() override {
    // Must live as long as the component, not just while it is enabled: Show deactivates this very
    // object, and a subscription that ended with that could never show it again.
    CombineLatest(HeldLines(*this), EditedLines(*this)) |
        Subscribe(Lifetime(), [this](const OrderLine& held, const OrderLine& edited) { Show(held == edited); });
  }
  void Show(bool show) const { Object()->SetActive(show); }
};
COMPONENT(AircraftPurchaseConfigurationSelectedAircraftIndicatorView)

class AircraftPurchaseElementPriceText : public Component {
  void OnEnabled() override {
    // When the row is given another line, SwitchMap lets go of the previous one, whose price
    // changes would otherwise overwrite this text.
    HeldLines(*this) | SwitchMap(&PriceTexts) | Subscribe(EnabledLifetime(), [this](const std::string& text) {
      Object()->Require<Engine::Label>().SetText(text);
    });
  }

  static Observable<std::string> PriceTexts(const OrderLine& line) {
    // The colour is settled once for each line held; later prices of that line are written in the
    // same colour.
    const Color color = line->IsThereAPromotion() ? CVColors::PositiveNumberColor : Color::White();
    return line->TotalPriceProperty() | Map([color](const Models::DollarsAndZURedod& price) {
             return Converters::CurrencyConverter::ToStandardDollarsAndCVCSumView(price, color, {});
           });
  }
};
COMPONENT(AircraftPurchaseElementPriceText)

// ---------------------------------------------------------------- What is typed and chosen in it

// What the player has typed into a field, with the line that the field showed.
Observable<std::pair<OrderLine, std::string>> EntriesOfLine(Engine::InputField& field, const OrderLine& line) {
  // The line is copied into the pair, so a text is credited to the line it was typed for, even if
  // the row holds another one by the time it is handled.
  return field.Ended().Calls() | Map([line](const std::string& text) { return std::pair(line, text); });
}

// Works in two directions: a name set on the line is written into the field, and a finished entry
// is trimmed and set on the line.
class AircraftPurchaseConfigurationNameInputField : public Component {
  // Counted in UTF-16 units, so a character outside the basic plane, such as many emoji, counts as
  // two.
  static constexpr std::size_t MinCharacters = 3;

  Ref<CustomInputValidator> _validator;
  FIELDS(AircraftPurchaseConfigurationNameInputField, Component, _validator)

  Engine::InputField& Field() const { return Object()->Require<Engine::InputField>(); }

  void OnCreated() override { _validator->ApplyTo(Field()); }
  void OnEnabled() override {
    // A line without a custom name clears the field, so that the name of the line held before
    // doesn't stay in a reused row.
    HeldLines(*this) | SwitchMap([](const OrderLine& line) { return line->CustomName(); }) |
        Subscribe(EnabledLifetime(),
                  [this](const std::optional<std::string>& name) { Field().SetText(name.value_or("")); });
    HeldLines(*this) | SwitchMap([this](const OrderLine& line) { return EntriesOfLine(Field(), line); }) |
        Subscribe(EnabledLifetime(), [](const OrderLine& line, const std::string& text) { Name(line, Trim(text)); });
  }

  static void Name(const OrderLine& line, const std::string& name) {
    // An empty entry skips the warning, since it is how a name is cleared. The warning doesn't
    // stop the method: "A3" has two characters, brings the message and is still set.
    if (!name.empty() && Engine::Utf16Length(name) < MinCharacters) {
      WarnAboutOrder(LocalizedString::FromKey("InputField/Min3CharactersNeeded"));
    }
    line->SetCustomName(name);
  }
};
COMPONENT(AircraftPurchaseConfigurationNameInputField)

class AircraftPurchaseConfigurationQuantityInputField : public Component {
  Ref<AircraftPurchasePayloadVariable> _payload;
  FIELDS(AircraftPurchaseConfigurationQuantityInputField, Component, _payload)

  Engine::InputField& Field() const { return Object()->Require<Engine::InputField>(); }
  // Writes the quantity that the line really has, whatever was typed.
  void Show(const OrderLine& line) const { Field().SetText(WriteNumber(line->Quantity().Value())); }

  void OnEnabled() override {
    // Shows the quantity first and only then listens for entries of that line. Starting a frame
    // late leaves the row time to settle after it is enabled.
    HeldLines(*this) | Engine::DelaySubscription(Frames(1)) | Do([this](const OrderLine& line) { Show(line); }) |
        SwitchMap([this](const OrderLine& line) { return EntriesOfLine(Field(), line); }) |
        Subscribe(EnabledLifetime(), [this](const OrderLine& line, const std::string& text) {
          // What the whole order can still take. The total already includes this line, which is
          // why its own quantity is added back below. With a limit of 50, 45 ordered in all and 3
          // on this line, room is 5, and typing 20 gives min(20, 3 + 5) = 8.
          const int room =
              AircraftPurchasePayload::LimitAircraft - _payload->Value().AircraftTotalCountProperty().Value();
          // Text that is no number counts as 0 and so falls under the same rule as zero and
          // negative entries: the quantity stays as it is.
          const int wanted = Engine::ParseInt32(text).value_or(0);
          if (wanted > 0) line->SetQuantity(std::min(wanted, line->Quantity().Value() + room));
          // Needed even when nothing was set, because the field still shows the refused or larger
          // number.
          Show(line);
        });
  }
};
COMPONENT(AircraftPurchaseConfigurationQuantityInputField)

// The choice stands all the same.
class AircraftPurchaseConfigurationHubWarningOnSelectionDisplayer : public Component {
  Ref<PopupModel> _warningPopup;
  FIELDS(AircraftPurchaseConfigurationHubWarningOnSelectionDisplayer, Component, _warningPopup)

  void OnEnabled() override {
    // Listening begins two frames after enabling, so that filling the dropdown isn't taken for a
    // choice of the player.
    Object()->Require<AircraftPurchaseConfigurationHubSelectionDropdown>().HubIdSelected() |
        Engine::DelaySubscription(Frames(2)) |
        Subscribe(EnabledLifetime(), [this](std::int64_t hubId) { Check(hubId); });
  }

  void Check(std::int64_t hubId) const {
    // Read at the moment of the choice, as the row may have been given another line since it was
    // enabled. Without a line there is no category to compare, and no warning.
    const OrderLine line = GetModelHolder(this).Cast<AircraftPurchaseElementPayload>().Model();
    if (!line || !IsHubTooSmall(hubId, line->Category())) return;
    Popup::Create(*_warningPopup)
        .SetTitle(LocalizedString::FromKey("ConfirmationPopup/IncompatibleAircraftHub/Title"))
        .SetMessage(LocalizedString::FromKey("MultiplePurchase/IncompatibleAircraftHub/Single/Description"))
        .SetNeutralButton(LocalizedString::FromKey("BaseTranslation/Ok"))
        .Show();
  }
};
COMPONENT(AircraftPurchaseConfigurationHubWarningOnSelectionDisplayer)

}  // namespace
