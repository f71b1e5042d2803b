// The tab of the campaigns: keeping the pool fresh, its list or the message in its place, and the two kinds of votes.
#include "game/alliances/campaigns/Campaigns.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/Roles.h"
#include "game/alliances/state/Selections.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/ui/views/View.h"

namespace {

using Models::Alliance::MarketingCampaign;
using Vudide::LocalizedString;
using CampaignPool = ReadOnlyCollection<Ptr<MarketingCampaign>>;

AlliancesMarketingCampaignsData& ThePool() { return TheStore<AlliancesMarketingCampaignsData>(); }

// ---------------------------------------------------------------- Keeping it fresh

class AlliancesMarketingCampaignDataRefresher : public Component {
 public:
  // In the place of one that runs: its answer may be older than what the player has just done.
  void Refresh(bool shouldDisplayLoading) {
    _refreshing.Clear();
    Api::AlliancesCalls::MarketingCampaign(shouldDisplayLoading) |
        SubscribeWithDefaultErrorAndRetryPopup(_refreshing, [this](const auto& campaigns) { OnCampaigns(campaigns); });
  }

 private:
  static constexpr int RefresherTimeSeconds = 10;

  Ref<ScreenElement> _marketingCampaignDetailScreenElement;
  FIELDS(AlliancesMarketingCampaignDataRefresher, Component, _marketingCampaignDetailScreenElement)

  Engine::Lifetime _refreshing;
  LifetimeSlot _expiryWatch;
  // Server time of the last refresh that OnEnabled() asked for. The other refreshes don't move it.
  DateTime _lastRefresh;
  std::optional<double> _lastQuietRefresh;  // by the frames' clock, which no reply sets back

  void OnEnabled() override {
    const DateTime now = Single<ServerTime>().Time();
    // Going back and forth between tabs doesn't ask each time: after a refresh at 12:00:00,
    // enabling at 12:00:10 still does nothing, at 12:00:11 it loads again.
    if (now <= _lastRefresh.AddSeconds(RefresherTimeSeconds)) return;
    _lastRefresh = now;
    Refresh(true);
  }
  // Votes have ended meanwhile, and a week may have.
  void OnFocusChanged(bool hasFocus) override {
    if (hasFocus) Refresh(false);
  }
  void OnDestroyed() override {
    // Both hold callbacks into this component, which must not run after its end.
    _refreshing.End();
    _expiryWatch.End();
  }

  void OnCampaigns(const Models::Alliance::MarketingCampaigns& campaigns) {
    SelectedMarketingCampaign& selection = TheStore<SelectedMarketingCampaign>();
    // Read before the pool is replaced, because the selection is linked to the pool and may change
    // with it.
    const Ptr<MarketingCampaign> selected = selection.Value();
    ThePool().SetMarketingCampaign(campaigns);
    if (selected && _marketingCampaignDetailScreenElement->IsInStack().Value()) {
      const auto& pool = ThePool().MarketingCampaignsCollection().All();
      const auto same = std::ranges::find_if(pool, [&](const auto& campaign) { return Same(campaign, selected); });
      // The answer brings new objects, so an open detail screen is moved on to the one that
      // matches its campaign. If the campaign is no longer in the pool, the screen closes.
      same == pool.end() ? _marketingCampaignDetailScreenElement->Close() : selection.SetSelection(*same);
    }
    WatchExpiry();
  }

  void WatchExpiry() {
    // Takes the pool as the frame leaves it, waits for the first of its votes to end, then for
    // what is left of the pause between quiet refreshes, and asks the server once. SwitchMap drops
    // the countdowns of a former pool. The answer leads back here through OnCampaigns(), which
    // sets a new watch in place of this one.
    _expiryWatch.Set(ObserveCollectionChanges(ThePool().MarketingCampaignsCollection()) | LastOfFrame() |
                     SwitchMap(&EndsOfVotes) | First() |
                     FlatMap([this] { return Timer(RealSeconds(SecondsUntilQuietRefresh())); }) | Subscribe([this] {
                       // Noted before the request, so that the watch set by its answer already
                       // counts the pause from here.
                       _lastQuietRefresh = Game::Current().Clock().UnscaledTime();
                       Refresh(false);
                     }));
  }

  static Observable<Unit> EndsOfVotes(const CampaignPool& pool) {
    std::vector<Observable<Unit>> ends;
    for (const Ptr<MarketingCampaign>& campaign : pool) {
      if (!campaign->Vote) continue;
      // Where lets no tick through, so the countdown contributes nothing but its end, and Concat
      // then adds the one value that reports it. Campaigns without a vote have no part in this.
      const Observable<Unit> counting =
          campaign->Vote->Countdown() | Where([] { return false; }) | Map([] { return Unit(); });
      ends.push_back(Concat(counting, Just(Unit())));
    }
    return Merge(ends);
  }

  // A vote that the server keeps at 0 s would else be asked for again and again.
  double SecondsUntilQuietRefresh() const {
    if (!_lastQuietRefresh) return 0;
    // With the last quiet refresh at 100 s, a vote that ends at 104 s waits another 100 + 10 - 104
    // = 6 s, and one that ends at 115 s doesn't wait. The first quiet refresh has nothing to wait
    // for.
    return std::max(0.0, *_lastQuietRefresh + RefresherTimeSeconds - Game::Current().Clock().UnscaledTime());
  }
};
COMPONENT(AlliancesMarketingCampaignDataRefresher)

// ---------------------------------------------------------------- The list

class AlliancesMarketingCampaignAdapter : public RidiridoRV::Adapter {
  Ref<RidiridoRV::ViewHolder> _model;
  FIELDS(AlliancesMarketingCampaignAdapter, Adapter, _model)

  static const CampaignPool& Campaigns() { return ThePool().MarketingCampaignsCollection(); }

  void OnStart() override {
    // From here on both the rows and the selection follow the pool, so code that replaces the pool
    // has to reckon with their reaction, as OnCampaigns() does.
    RidiridoRV::AttachToAdapter(Campaigns(), *this);
    TheStore<SelectedMarketingCampaign>().LinkToReactiveCollection(Lifetime(), Campaigns());
  }

  int Count() const override { return static_cast<int>(Campaigns().Count()); }
  AnyModel GetItemAt(int position) const override { return Campaigns().At(static_cast<std::size_t>(position)); }
  RidiridoRV::ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_model; }
};
COMPONENT(AlliancesMarketingCampaignAdapter)

class AlliancesMarketingCampaignShowPoolDetailButton : public BaseButton {
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesMarketingCampaignShowPoolDetailButton, BaseButton, _screenElement)

  void OnClick() override {
    const Ptr<MarketingCampaign> campaign = GetModelHolder(this).Cast<MarketingCampaign>().Model();
    if (!campaign) return;
    _screenElement->Open(ScreenLayer::LeftPanel);
    TheStore<SelectedMarketingCampaign>().SetSelection(campaign);
  }
};
COMPONENT(AlliancesMarketingCampaignShowPoolDetailButton)

class AlliancesMarketingCampaignDetailsDataHolderSetter : public Component {
  void OnCreated() override {
    // A cleared selection is passed over, so the holder keeps the last campaign instead of being
    // emptied.
    TheStore<SelectedMarketingCampaign>().Observable() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<MarketingCampaign>& campaign) {
          Object()->Require<ModelHolder>().SetModel(campaign);
        });
  }
};
COMPONENT(AlliancesMarketingCampaignDetailsDataHolderSetter)

// ---------------------------------------------------------------- In its place

// A new pool is stored by emptying the old one first: only what a frame ends with counts.
Observable<bool> PoolIsEmpty() { return ThePool().IsEmpty() | LastOfFrame(); }

Observable<bool> PoolIsBeingCounted() {
  // The calculation alone doesn't tell enough, as it counts as in progress for an empty pool too.
  // Both values may change within a frame, so they are judged together at its end.
  return CombineLatest(ThePool().CalculationInProgress(), ThePool().IsEmpty()) | LastOfFrame() |
         Map([](bool inProgress, bool isEmpty) { return inProgress && !isEmpty; });
}

Observable<bool> PoolMayBeRolled() {
  // Gives nothing until a role is known, and PoolActivator keeps its object hidden for that long.
  return CombineLatest(TheStore<AlliancesRolesDataScriptable>().AirlineRoleProperty() | NotNull(), PoolIsEmpty()) |
         Map([](const Ptr<Models::Alliance::Role>& role, bool isEmpty) {
           // A leader needs no further right; others may roll with the right to cast votes.
           return !isEmpty && (RolesExtensions::IsLeader(role) ||
                               RolesExtensions::HasRight(role, AlliancesRight::Rights::CAST_VOTE));
         });
}

// Hidden until it is known.
class PoolActivator : public Component {
 public:
  using State = Observable<bool> (*)();
  // Takes a function rather than an observable, so that the stores are first asked when the object
  // is created. OnCreated() calls it without a check, so each registration has to name one.
  explicit PoolActivator(State state = nullptr) : _state(state) {}

 private:
  void OnCreated() override {
    // This switches the very object it sits on, so the subscription has to last while that is
    // inactive. It is therefore tied to the component's lifetime and not to its being enabled.
    _state() | StartWith(false) | Subscribe(Lifetime(), [this](bool isShown) { Object()->SetActive(isShown); });
  }

  State _state;
};
VIEW("AlliancesMarketingCampaignFirstCampaignsMessageGameObjectActivatorView", PoolActivator, &PoolIsEmpty)
VIEW("AlliancesMarketingCampaignCalculationTransitionGameObjectActivatorView", PoolActivator, &PoolIsBeingCounted)
VIEW("AlliancesMarketingCampaignNewPoolGameObjectActivatorView", PoolActivator, &PoolMayBeRolled)

class AlliancesMarketingCampaignContentSwitcherView : public Component {
  Ref<Engine::Object> _recylclerViewSceneObject;
  Ref<Engine::Object> _messagesSceneObject;
  FIELDS(AlliancesMarketingCampaignContentSwitcherView, Component, _recylclerViewSceneObject, _messagesSceneObject)

  // All campaigns of an empty pool have ended, too.
  void OnStart() override {
    ThePool().CalculationInProgress() | Delay(Frames(1)) | Subscribe(Lifetime(), [this](bool showsMessages) {
      // Both are switched by the same value, so that after the first one either the list or the
      // messages are active, not both.
      _recylclerViewSceneObject->SetActive(!showsMessages);
      _messagesSceneObject->SetActive(showsMessages);
    });
  }
};
COMPONENT(AlliancesMarketingCampaignContentSwitcherView)

class AlliancesMarketingCampaignFirstMessageTextView : public Component, public ICountdownDisplayer {
  void OnCreated() override {
    const DateTime now = Single<ServerTime>().Time();
    // Days to the next Monday, counting from Sunday as 0: Wednesday gives 8 - 3 = 5 and Sunday 8 %
    // 7 = 1. Monday gives 0, which becomes 7, as today's midnight has already passed. Date() then
    // cuts the time off, so the countdown ends as that day begins.
    const int days = (8 - static_cast<int>(now.DayOfWeek())) % 7;
    CountdownUtils::StartCountdown(*this, now.AddDays(days == 0 ? 7 : days).Date());
  }

  void OnCountdownExpires() override {}
  void OnCountdownTick(TimeSpan timeLeft) override {
    const auto part = [](int value, const char* unit) {
      return Format("{0}{1}{2} ", value < 10 ? "0" : "", value, Translation(unit));
    };
    // Days are left out when none remain, while the smaller units stay even at zero. With 3 hours,
    // 5 minutes and 0 seconds left, the numbers are 03, 05 and 00, each followed by its unit.
    const std::string time = (timeLeft.Days() >= 1 ? part(timeLeft.Days(), "Duration/Day/Short") : "") +
                             part(timeLeft.Hours(), "Duration/Hour/Short") +
                             part(timeLeft.Minutes(), "Duration/Minute/Short") +
                             part(timeLeft.Seconds(), "Duration/Second/Short");
    Object()->Require<Engine::Label>().SetText(
        Wording::Sentence("Alliances/MarketingCampaign/Empty/FirstMessage", {{"#TIME", time}}));
  }
};
COMPONENT(AlliancesMarketingCampaignFirstMessageTextView)

// ---------------------------------------------------------------- Votes

class AlliancesMarketingCampaignVoteButton : public BaseButton {
  // Which of the two answers this button gives. GetDualChoiceValue() turns it into the value that
  // is sent for the vote.
  bool _inFavor = false;
  FIELDS(AlliancesMarketingCampaignVoteButton, BaseButton, _inFavor)

  // The row may be given up meanwhile, so the call belongs to the refresher.
  void OnClick() override {
    const Ptr<MarketingCampaign> campaign = GetModelHolder(this).Cast<MarketingCampaign>().Model();
    const Ref refresher = Engine::FindFirst<AlliancesMarketingCampaignDataRefresher>(true);
    if (!campaign || !campaign->Vote) return;
    // Nothing is counted here: once the server has taken the vote, the refresher loads the
    // campaigns anew and so brings the new state of the votes.
    Api::AlliancesCalls::ChooseVote(campaign->Vote->ID,
                                    AlliancesExtensions::GetDualChoiceValue(*campaign->Vote, _inFavor)) |
        SubscribeWithDefaultErrorAndRetryPopup(refresher->Lifetime(), [refresher] { refresher->Refresh(true); });
  }
};
COMPONENT(AlliancesMarketingCampaignVoteButton)

class AlliancesMarketingCampaignNewPoolSelectableView : public Component {
  void OnCreated() override {
    // Follows each configuration the pool reports. Until the first one arrives, the control stays
    // as it was set up.
    ThePool().ConfigurationProperty() | NotNull() | Subscribe(Lifetime(), [this](const auto& configuration) {
      Object()->Require<Engine::Selectable>().SetInteractable(configuration->RollIsAvailable);
    });
  }
};
COMPONENT(AlliancesMarketingCampaignNewPoolSelectableView)

class AlliancesMarketingCampaignRollPoolButton : public BaseButton {
  Ref<PopupModel> _popupModel;
  FIELDS(AlliancesMarketingCampaignRollPoolButton, BaseButton, _popupModel)

  void OnClick() override {
    const auto& configuration = ThePool().ConfigurationProperty().Value();
    // Without a configuration there is no price to show in the question, so the click does
    // nothing.
    if (!configuration) return;
    AllianceDialogs::Confirm(
        *this, *_popupModel, LocalizedString::FromKey("Alliances/MarketingCampaign/Popup/NewPool/Title"),
        LocalizedString::FromKey("Alliances/MarketingCampaign/Popup/NewPool/Body")
            .Replace("#VALUE", Converters::CurrencyConverter::ToStandardView(configuration->RollCost)),
        [this] { Roll(); });
  }

  void Roll() {
    // Success locks further rolls in the pool's data and does no more: the new campaigns are not
    // asked for here.
    Api::AlliancesCalls::MarketingCampaignRoll() |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [] { ThePool().LockRollAvailability(); });
  }
};
COMPONENT(AlliancesMarketingCampaignRollPoolButton)

}  // namespace
