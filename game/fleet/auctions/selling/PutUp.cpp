// The seller's terms. All prices here are in millions.
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/fleet/auctions/market/Millions.h"
#include "game/fleet/auctions/selling/SellingPopups.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/Colors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/pickers/DropdownButton.h"

namespace {

using PutUpPrice = ReadOnlyProperty<std::int64_t>;

// Stands for "no upper bound" both in the dollars of the profile and in the millions of the
// properties, so it must be tested before any conversion.
constexpr std::int64_t NoHighestPrice = -1;
// One million, the smallest step these fields can express above nothing.
constexpr std::int64_t LowestStartingPrice = 1;

// ---------------------------------------------------------------- The fields

class AuctionPutOnAircraftInputField : public Component {
 public:
  const PutUpPrice& PriceProperty() const { return _price; }
  virtual const PutUpPrice& GetMinPriceProperty() const = 0;
  virtual const PutUpPrice& GetMaxPriceProperty() const = 0;

  // Has to be asked before the maximum is compared or shown, since the marker for no maximum is
  // itself a number below every valid price.
  bool HasMaximum() const { return GetMaxPriceProperty().Value() != NoHighestPrice; }
  // A price equal to a bound is allowed on both sides; only going past it breaks the bound.
  bool PriceToLow() const { return _price.Value() < GetMinPriceProperty().Value(); }
  bool PriceToHigh() const { return HasMaximum() && _price.Value() > GetMaxPriceProperty().Value(); }

  FIELDS(AuctionPutOnAircraftInputField, Component, _greyZeros)

 protected:
  void OnCreated() override {
    _greyZeros->SetText(Millions::Zeros());
    _greyZeros->SetColor(CVColors::BaseGreyedTextColor);
    Field().Changed().Add(Lifetime(), [this] { UpdatePrice(); });
    Field().Ended().Add(Lifetime(), [this] { UpdatePrice(); });
    // What a new minimum does to the price is left to the derived field: the starting price jumps
    // to it, the buy-it-now price moves only if it has become too low.
    GetMinPriceProperty() | Subscribe(Lifetime(), [this](std::int64_t min) { OnMinPriceChanged(min); });
  }
  virtual void OnMinPriceChanged(std::int64_t min) = 0;

  // The one place where the price is written, so the property and the text in the field stay in
  // step. Derived fields should set their price through here too.
  void SetPrice(std::int64_t price) {
    _price.SetValue(price);
    Millions::Write(Field(), price);
  }

 private:
  Engine::InputField& Field() const { return Object()->Require<Engine::InputField>(); }

  void UpdatePrice() {
    // Text that can't be read as a number counts as 0, and so does one beyond 32 bits: 2147483647
    // is kept, 2147483648 becomes 0. The limit also leaves ample room in 64 bits when
    // PutOnAircraft turns the millions back into dollars. The result is written back, so the
    // player sees the number that counts.
    const std::int64_t price = Millions::Read(Field().Text()).value_or(0);
    SetPrice(std::in_range<std::int32_t>(price) ? price : 0);
  }

  Ref<Engine::Label> _greyZeros;
  Property<std::int64_t> _price;
};

// Offers the durations that the auction rules permit and publishes the selected one through
// Hours(), from where the popup takes it.
class AuctionPutOnAircraftDropdown : public DropdownButton<int> {
 public:
  static constexpr int HoursStage = 1;

  const ReadOnlyProperty<int>& Hours() const { return _hours; }

  FIELDS(AuctionPutOnAircraftDropdown, DropdownButton<int>, _withCaption)

 private:
  void OnCreated() override {
    DropdownButton::OnCreated();
    const APIJSON::LOADING::AuctionRules& rules = AuctionRulesData::Rules();
    std::vector<LocalizedDataOf<int>> items;
    // Both ends are included: a minimum of 2 and a maximum of 5 give 2, 3, 4 and 5. A minimum
    // above the maximum gives no item at all, and the dropdown's captioned object is then hidden.
    for (int hours = rules.minAuctionHourDuration; hours <= rules.maxAuctionHourDuration; hours += HoursStage) {
      items.push_back({CreateTextFromData(hours), hours});
    }
    SetItems(items);
    if (items.empty()) _withCaption->SetActive(false);
  }

  std::string CreateTextFromData(const int& hours) const override {
    return Format("{0}{1}", hours, Translation("Duration/Hour/Short"));
  }
  void OnItemSelected(const std::string& text, const int& hours) override {
    DropdownButton::OnItemSelected(text, hours);
    _hours.ForceSet(hours);
  }

  Ref<Engine::Object> _withCaption;
  Property<int> _hours;
};
COMPONENT(AuctionPutOnAircraftDropdown)

// Beside the popup: what may be asked for this aircraft, and what the player has chosen.
class AuctionPutOnAircraftData : public Component {
 public:
  static AuctionPutOnAircraftData& Above(const Component& part) {
    return part.Object()->RequireUpward<AuctionPutOnAircraftData>(true);
  }

  const PutUpPrice& MinBidOnPriceProperty() const { return _minBidOnPriceProperty; }
  const PutUpPrice& MaxBidOnPriceProperty() const { return _maxBidOnPriceProperty; }
  const PutUpPrice& BuyItNowThreshold() const { return _buyItNowThreshold; }
  const PutUpPrice& BidOnPrice() const { return _bidOnField->PriceProperty(); }
  const PutUpPrice& BuyItNowPrice() const { return _buyItNowField->PriceProperty(); }
  int Hours() const { return _dropdown->Hours().Value(); }

  // The buy-it-now field has the starting price as its minimum, so this also demands that buying
  // at once costs no less than the first bid: 5 and 4 are refused, 5 and 5 pass. The floor is
  // tested apart from the field's own minimum, so a starting price of 0 fails whatever that
  // minimum holds.
  bool ArePricesAllowed() const {
    const auto isAllowed = [](const AuctionPutOnAircraftInputField& field) {
      return !field.PriceToLow() && !field.PriceToHigh();
    };
    return BidOnPrice().Value() >= LowestStartingPrice && isAllowed(*_bidOnField) && isAllowed(*_buyItNowField);
  }

  FIELDS(AuctionPutOnAircraftData, Component, _bidOnField, _buyItNowField, _dropdown)

 private:
  // The marker is passed through undivided. Divided, -1 would truncate to 0, which reads as a real
  // maximum of 0 and makes every positive price too high.
  static std::int64_t Maximum(std::int64_t dollars) {
    return dollars == NoHighestPrice ? NoHighestPrice : dollars / Millions::One;
  }

  void OnCreated() override {
    AircraftToPutUp::Above(*this) | Subscribe(Lifetime(), [this](const Ptr<AircraftToPutUp>& aircraft) {
      const APIJSON::AIRCRAFTS::AircraftProfile& profile = aircraft->profile;
      // The division drops the fraction, so a minimum of 400,000 dollars comes to 0 and is raised
      // to 1. Setting it moves the starting price, which in turn is the minimum of the buy-it-now
      // field.
      _minBidOnPriceProperty.SetValue(std::max(profile.minAuctionSellPrice / Millions::One, LowestStartingPrice));
      _maxBidOnPriceProperty.SetValue(Maximum(profile.maxAuctionSellPrice));
      _buyItNowThreshold.SetValue(Maximum(profile.binThreshold));
    });
  }

  Ref<AuctionPutOnAircraftInputField> _bidOnField;
  Ref<AuctionPutOnAircraftInputField> _buyItNowField;
  Ref<AuctionPutOnAircraftDropdown> _dropdown;
  Property<std::int64_t> _minBidOnPriceProperty;
  Property<std::int64_t> _maxBidOnPriceProperty;
  Property<std::int64_t> _buyItNowThreshold;
};
COMPONENT(AuctionPutOnAircraftData)

class AuctionPutOnAircraftInputFieldBidOn : public AuctionPutOnAircraftInputField {
  const PutUpPrice& GetMinPriceProperty() const override {
    return AuctionPutOnAircraftData::Above(*this).MinBidOnPriceProperty();
  }
  const PutUpPrice& GetMaxPriceProperty() const override {
    return AuctionPutOnAircraftData::Above(*this).MaxBidOnPriceProperty();
  }
  // Each change of the minimum puts the starting price back to it, whatever the player had typed.
  void OnMinPriceChanged(std::int64_t min) override { SetPrice(min); }
};
COMPONENT(AuctionPutOnAircraftInputFieldBidOn)

// It begins at what the market pays, or else at the price of a new aircraft, and follows the starting price upward.
class AuctionPutOnAircraftInputFieldBuyItNow : public AuctionPutOnAircraftInputField {
  // Both prices are in millions, and 0 until the aircraft arrives.
  std::int64_t _trendPrice = 0;
  std::int64_t _brutPrice = 0;

  const PutUpPrice& GetMinPriceProperty() const override { return AuctionPutOnAircraftData::Above(*this).BidOnPrice(); }
  const PutUpPrice& GetMaxPriceProperty() const override {
    return AuctionPutOnAircraftData::Above(*this).BuyItNowThreshold();
  }

  void OnCreated() override {
    AircraftToPutUp::Above(*this) | Subscribe(Lifetime(), [this](const Ptr<AircraftToPutUp>& aircraft) {
      _trendPrice = aircraft->aircraftAuctionValue / Millions::One;
      _brutPrice = aircraft->profile.model.price.final / Millions::One;
      // The minimum may have changed before these two prices were known. The first price then came
      // out as 0, which still counts as not initialized, and is filled in here. A price already
      // set is left alone when an aircraft arrives.
      if (!IsPriceInitialized()) UpdateInitialPrice();
    });
    AuctionPutOnAircraftInputField::OnCreated();
  }
  // Follows the starting price upward only. With 8 asked, a starting price of 10 lifts it to 10;
  // going back to 6 leaves it at 10.
  void OnMinPriceChanged(std::int64_t) override {
    if (PriceToLow()) UpdateInitialPrice();
  }

  // Zero means that no price has been set yet. A field the player has emptied reads as 0 too, so
  // the next starting price above it brings the initial price back.
  bool IsPriceInitialized() const { return PriceProperty().Value() != 0; }
  // The market's price must be strictly above the starting price to be used. With a starting price
  // of 10, a trend of 12 gives 12, while 9 or 10 gives the price of a new aircraft.
  std::int64_t GetInitialPrice() const {
    return _trendPrice > GetMinPriceProperty().Value() ? _trendPrice : _brutPrice;
  }
  void UpdateInitialPrice() { SetPrice(IsPriceInitialized() ? GetMinPriceProperty().Value() : GetInitialPrice()); }
};
COMPONENT(AuctionPutOnAircraftInputFieldBuyItNow)

// The bounds of a field; the one that its price breaks is red.
class AuctionPutOnAircraftMinMaxLabelView : public Component {
  Ref<AuctionPutOnAircraftInputField> _inputField;
  FIELDS(AuctionPutOnAircraftMinMaxLabelView, Component, _inputField)

  void OnCreated() override {
    // All three are observed, since a change in the price alone can turn a bound red and a change
    // in a bound alters the text.
    Merge<std::int64_t>(
        {_inputField->PriceProperty(), _inputField->GetMinPriceProperty(), _inputField->GetMaxPriceProperty()}) |
        Subscribe(Lifetime(), [this] { UpdateMinMax(); });
  }

  void UpdateMinMax() {
    std::string text = Bound(_inputField->GetMinPriceProperty(), "BaseTranslation/Min", _inputField->PriceToLow());
    if (_inputField->HasMaximum()) {
      text += " - " + Bound(_inputField->GetMaxPriceProperty(), "BaseTranslation/Max", _inputField->PriceToHigh());
    }
    Object()->Require<Engine::Label>().SetText(text);
  }

  static std::string Bound(const PutUpPrice& bound, std::string_view key, bool isBroken) {
    // The colour code is closed at the end of each bound, so a red maximum leaves the minimum
    // beside it white.
    return Format("[{0}]{1} {2} :dollars: {3}[-]", CVTools::RGBToHex(isBroken ? Color{1, 0, 0, 1} : Color::White()),
                  bound.Value(), Translation("Number/ValueNameMillion"), Translation(key));
  }
};
COMPONENT(AuctionPutOnAircraftMinMaxLabelView)

class AuctionPutOnAircraftButton : public BasicButton {
  void OnButtonClicked() override {
    // With a price out of bounds the click does nothing and the popup stays open; the red bound
    // tells the player why.
    if (!AuctionPutOnAircraftData::Above(*this).ArePricesAllowed()) return;
    Object()->RequireUpward<AuctionPutOnAircraftPopup>().PutOnAircraft();
  }
};
COMPONENT(AuctionPutOnAircraftButton)

}  // namespace

// ---------------------------------------------------------------- The popup

COMPONENT(AuctionPutOnAircraftPopup)

Observable<Ptr<AircraftToPutUp>> AircraftToPutUp::Above(const Component& view) {
  // Models set in quick succession come through as the last one alone, after a frame without
  // another. Null models are held back, so observers may dereference what they get.
  return GetModelObservableNotNull<AircraftToPutUp>(&view) | Debounce(Frames(1));
}

// The profile is copied into the model, so the caller's may change or go once this returns.
// Callback and model are in place before the popup opens.
void AuctionPutOnAircraftPopup::Open(const APIJSON::AIRCRAFTS::AircraftProfile& profile, int countAuction,
                                     std::int64_t aircraftAuctionValue, PutOnCallback putOnCallback) {
  _putOnCallback = std::move(putOnCallback);
  GetModelHolder(this).SetModel(Make<AircraftToPutUp>(AircraftToPutUp{profile, countAuction, aircraftAuctionValue}));
  Open();
}

// A second tap while it fades out is none.
void AuctionPutOnAircraftPopup::PutOnAircraft() {
  if (!IsOpenProperty().Value()) return;
  const auto& terms = Object()->Require<AuctionPutOnAircraftData>();
  if (_putOnCallback) {
    // Back from millions to the dollars that the callback expects: 5 becomes 5 times
    // Millions::One. Without a callback the popup merely closes.
    _putOnCallback(terms.BidOnPrice().Value() * Millions::One, terms.BuyItNowPrice().Value() * Millions::One,
                   terms.Hours());
  }
  Close();
}
