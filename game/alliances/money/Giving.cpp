// Helping to pay a member's aircraft: the orders come in, gifts count at once and go out together a moment later.
#include "game/alliances/money/Gifts.h"
#include "game/alliances/money/Millions.h"
#include "game/alliances/money/Orders.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/Selections.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/dialogs/Popup.h"

namespace AlliancesPurchaseAssistanceConstants {
constexpr float PostTick = 5;  // seconds from the first gift of a batch to its call
}

namespace {

using Models::Alliance::Member;
using Vudide::LocalizedString;
using OrderStore = AlliancesPurchaseAssistanceDataScriptable;

PurchaseAssistanceGifts& TheGifts() { return TheStore<PurchaseAssistanceGifts>(); }

// ---------------------------------------------------------------- With the server

// Enabled while its tab is open, also when the details of an order cover it.
class AlliancesPurchaseAssistanceProxy : public Component {
  Ref<ScreenElement> _tabScreen;
  FIELDS(AlliancesPurchaseAssistanceProxy, Component, _tabScreen)

  LifetimeSlot _converting;

  void OnCreated() override {
    // This hangs on the whole Lifetime, because it has to hear the tab open while the component is
    // still disabled.
    _tabScreen->IsInStack() | Subscribe(Lifetime(), [this](bool isOpen) { SetEnabled(isOpen); });
  }
  void OnEnabled() override {
    // Listened to before LoadOrders is called below: Replies comes from a Subject, which doesn't
    // repeat what it has already sent.
    TheGifts().Replies() |
        Subscribe(EnabledLifetime(), [this](const PurchaseAssistanceGifts::Reply& reply) { ReplaceRawData(reply); });
    Members() | WaitForCanvasActivation() |
        SubscribeWithDefaultErrorAndRetryPopup(EnabledLifetime(), [] { TheGifts().LoadOrders(); });
  }

  static Observable<std::vector<Ptr<Member>>> Members() {
    return TheStore<MembersContainer>().GetMyMembers() | Map([](const auto& members) { return members.All(); });
  }

  // Joins a reply with the members and puts the result in the store. The join stays subscribed, so
  // a later list of members converts the same reply again.
  void ReplaceRawData(const PurchaseAssistanceGifts::Reply& rawData) {
    // Let go first: the argument of Set subscribes before Set runs, and until then a conversion of
    // the older reply could still write to the store.
    _converting.Clear();
    _converting.Set(Members() | SubscribeWithDefaultErrorAndRetryPopup(
                                    EnabledLifetime(), [rawData](const std::vector<Ptr<Member>>& members) {
                                      TheStore<OrderStore>().SetPurchaseAssistanceCollection(Convert(rawData, members));
                                    }));
  }

  // Keeps the order of the reply. An order whose airline isn't among the members is logged and
  // left out, so one unknown id doesn't cost the whole list.
  static std::vector<OrderStore::Order> Convert(const PurchaseAssistanceGifts::Reply& rawData,
                                                const std::vector<Ptr<Member>>& members) {
    std::vector<OrderStore::Order> orders;
    for (const auto& raw : rawData.purchaseAssistanceList) {
      const auto member = std::ranges::find(members, raw.airlineId, [](const auto& one) { return one->UserID.Value; });
      if (member == members.end()) {
        Logs::Alliance.Error().Write(Format("Member {0} not found !", raw.airlineId));
        continue;
      }
      orders.push_back(Make<PurchaseAssistanceViewData>(raw, **member));
      // Others may have given meanwhile, and the server takes no more than is lacking.
      const std::int64_t waiting = std::min(TheGifts().WaitingFor(raw.id), orders.back()->RemainingMoney());
      // With 5 million waiting for an order that lacks 3 million, 3 million are added. Without
      // this step a reply would take back from the screen the gifts that are still on their way.
      if (waiting > 0) orders.back()->AddAirlineMoney(waiting);
    }
    return orders;
  }
};
COMPONENT(AlliancesPurchaseAssistanceProxy)

// It goes on while the tab is hidden.
class AlliancesPurchaseAssistanceCallTicker : public Component {
  LifetimeSlot _timer;

  void OnCreated() override {
    TheGifts().Emmiter() | Subscribe(Lifetime(), [this] {
      // Only the first gift of a batch starts the timer, so later ones don't put the call off:
      // gifts at 0 and 4 seconds go out together at 5.
      _timer.Set(Timer(Seconds(AlliancesPurchaseAssistanceConstants::PostTick)) | Subscribe([this] { Send(); }));
    });
  }
  void OnFocusChanged(bool hasFocus) override {
    // Sent without waiting for the timer, which a suspended app might not live to see end.
    if (!hasFocus) Send();
  }
  void OnDestroyed() override { Send(); }

  // Reached from the timer, from the loss of focus and from the end of the component, so SendBatch
  // is also called when nothing has been given.
  void Send() {
    _timer.Clear();
    TheGifts().SendBatch();
  }
};
COMPONENT(AlliancesPurchaseAssistanceCallTicker)

// ---------------------------------------------------------------- Controls

class AlliancesPurchaseAssistanceGiveInputField : public MillionsInputField {
  // The same minimum twice, as number and as text; the two must be changed together.
  static constexpr int MinAmount = 1;
  static constexpr const char* MinValue = "1";

  Ref<IntReactiveVariable> _amount;
  FIELDS(AlliancesPurchaseAssistanceGiveInputField, MillionsInputField, _amount)

  void OnCreated() override {
    MillionsInputField::OnCreated();
    InputField().SetText(MinValue);
    _amount->Property() | Subscribe(Lifetime(), [this](int amount) {
      const std::string text = Wording::Count(amount);
      // A text longer than the field allows isn't written: 6 characters don't fit a limit of 5,
      // and the field keeps what it shows. Correct tells nobody, so this doesn't come back through
      // OnValueChanged.
      if (std::cmp_greater_equal(InputField().CharacterLimit(), Engine::Utf16Length(text))) Correct(text);
    });
  }

  void OnValueChanged(const std::string& text) override {
    // A blank field counts as 0 and is raised to the minimum below. Text without a readable number
    // gives none, and the amount stays as it was.
    const std::optional<int> amount = IsBlank(text) ? 0 : ReadMillions(text);
    if (!amount) return;
    if (*amount < MinAmount) {
      Correct(MinValue);
      InputField().SelectAll();  // who has emptied the field wants his next digit in its place
    }
    _amount->SetValue(std::max(*amount, MinAmount));
  }
};
COMPONENT(AlliancesPurchaseAssistanceGiveInputField)

// A row learns of a gift a few frames later, and may show another order by the time a question is answered: so its
// buttons take only the id from it, and the figures from the store.
class OrderButton : public BaseButton {
 public:
  FIELDS(OrderButton, BaseButton, _confirmationPopupModel)

 protected:
  virtual void OnClickFor(std::int64_t id) = 0;

  // An order that has left the store counts as lacking 0, which CanGive refuses, so a click on its
  // row does nothing.
  static std::int64_t RemainingMoney(std::int64_t id) {
    const OrderStore::Order order = TheStore<OrderStore>().Find(id);
    return order ? order->RemainingMoney() : 0;
  }

  // Else the player is told what is missing. Nothing can't be given.
  static bool CanGive(std::int64_t amount) {
    if (amount <= 0) return false;
    // DollarsLeft has the waiting gifts taken off already. To give 10 million with 7 million left,
    // 3 million are missing and the popup says so; with exactly 10 million left nothing is missing
    // and the gift may go.
    const std::int64_t missing = amount - TheGifts().DollarsLeft();
    if (missing > 0) ShowMissingDollars(missing);
    return missing <= 0;
  }

  void Confirm(const char* titleKey, LocalizedString message, Action onYes) {
    AllianceDialogs::Confirm(*this, *_confirmationPopupModel, LocalizedString::FromKey(titleKey), std::move(message),
                             onYes);
  }

 private:
  void OnClick() final {
    if (const auto order = GetModelHolder(this).Cast<PurchaseAssistanceViewData>().Model()) OnClickFor(order->Id);
  }

  Ref<PopupModel> _confirmationPopupModel;
};

class AlliancesPurchaseAssistanceGiveButton : public OrderButton {
  static constexpr float WarningTreasuryPercentage = 0.85f;

  Ref<IntReactiveVariable> _reactiveAmount;
  FIELDS(AlliancesPurchaseAssistanceGiveButton, OrderButton, _reactiveAmount)

  void OnClickFor(std::int64_t id) override {
    // The constant has 64 bits, so the product does too: 3000 typed makes 3 billion, more than an
    // int holds.
    const std::int64_t typed = _reactiveAmount->Value() * DollarsInAMillion;
    // Checked against what would really be given: of 10 million typed for an order that lacks 4,
    // only 4 must be there.
    if (!CanGive(std::min(typed, RemainingMoney(id)))) return;
    // With 100 million left, 80 million typed are given at once, while 90 million lead to the
    // question first.
    if (static_cast<float>(typed) < WarningTreasuryPercentage * static_cast<float>(TheGifts().DollarsLeft())) {
      return Give(id, typed);
    }
    Confirm("BaseTranslation/Warning",
            LocalizedString::FromKey("Alliances/Popup/PurchaseAssistance/WarningDonation/Body"),
            Action(this, &AlliancesPurchaseAssistanceGiveButton::Give, id, typed));
  }

  // Works the amount out again, since the order and the balance may have changed while the
  // question stood open.
  void Give(std::int64_t id, std::int64_t typed) {
    const std::int64_t amount = std::min(typed, RemainingMoney(id));
    if (!CanGive(amount)) return;
    // Find can't come back empty here: CanGive has let through an amount above 0, and
    // RemainingMoney gives that only for an order in the store. The gift is added to a copy, which
    // then takes the place of the stored order.
    const auto order = Make<PurchaseAssistanceViewData>(*TheStore<OrderStore>().Find(id));
    order->AddAirlineMoney(amount);
    // Entered before the store changes, so whoever reacts to the new order already finds the gift
    // in WaitingFor and DollarsLeft.
    TheGifts().AddMoneyTo(id, amount);
    TheStore<OrderStore>().SetPurchaseAssistanceElement(order);
  }
};
COMPONENT(AlliancesPurchaseAssistanceGiveButton)

class AlliancesPurchaseAssistanceGiveMaxButton : public OrderButton {
  FIELDS(AlliancesPurchaseAssistanceGiveMaxButton, OrderButton)

  void OnClickFor(std::int64_t id) override {
    const std::int64_t remaining = RemainingMoney(id);
    if (!CanGive(remaining)) return;
    Confirm("Alliances/Popup/PurchaseAssistance/GiveMax/Title",
            LocalizedString::FromKey("Alliances/Popup/PurchaseAssistance/GiveMax/Body")
                .Replace("#VALUE", Wording::Amount(remaining, EmojiConstants::Dollars)),
            Action(this, &AlliancesPurchaseAssistanceGiveMaxButton::Give, id, remaining));
  }

  // Gives the amount the question named, in a call of its own instead of through the batch. The
  // stored order isn't touched here; its new figures come with the Replies.
  void Give(std::int64_t id, std::int64_t amount) { TheGifts().SendAlone(id, amount); }
};
COMPONENT(AlliancesPurchaseAssistanceGiveMaxButton)

}  // namespace
