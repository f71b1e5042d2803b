// The alliance's votes page by page, the controls that cast one, and the way to its details.
#include <set>

#include "engine/ui/Toggle.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/alliances/state/Selections.h"
#include "game/alliances/votes/Votes.h"
#include "game/api/AlliancesCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/lists/SkeletonPages.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/DUVContainer.h"

namespace {

using Models::Alliance::Member;
using Models::Alliance::Vote;
using RidiridoRV::TypedItem;
using RidiridoRV::ViewHolder;
using Vudide::LocalizedString;

// ---------------------------------------------------------------- The list

class AlliancesVoteAdapter : public RidiridoRV::MultiViewTypeAdapter {
 public:
  // In its row, and in the details if they show it.
  void Replace(const Ptr<Vote>& vote) {
    // The row is found with Same and not by pointer, because CastVoteButton hands over a fresh
    // copy of the vote and the list still holds the old object.
    const auto row =
        std::ranges::find_if(Items().All(), [&](const TypedItem& item) { return Same(ToVote(item), vote); });
    const std::optional<TypedItem> changed = RowOf(vote);
    // Nothing is set when the vote isn't listed or its kind has no template. The place in the list
    // comes from the iterator: a match in the third row gives 3 - 1 = 2.
    if (row != Items().end() && changed) Set(static_cast<int>(row - Items().begin()), *changed);
    SelectedVote& selected = TheStore<SelectedVote>();
    // The details get their model from this store, so the copy has to go there too, or they would
    // go on showing the state before the vote was cast. Another selected vote is left alone.
    if (Same(selected.Value(), vote)) selected.SetSelection(vote);
  }

  Observable<bool> ListIsEmpty() const {
    return Items().ObserveCountChanged() | Map([](std::size_t count) { return count == 0; });
  }

 private:
  // One template for each kind of vote. RowOf puts the template's view type into the row, and the
  // same three are registered in OnCreated, so a new kind has to be added in both places.
  Ref<ViewHolder> _changeSISOViewType;
  Ref<ViewHolder> _changeCEOViewType;
  Ref<ViewHolder> _changeMarketingCampaignPoolViewType;
  FIELDS(AlliancesVoteAdapter, Component, _changeSISOViewType, _changeCEOViewType, _changeMarketingCampaignPoolViewType)

  SkeletonPages<TypedItem> _pages{_items};
  // Not cleared when the page is disabled, so a vote that is decided while the page is closed is
  // still noticed at the next read.
  std::set<std::int64_t> _undecided;  // when they were last read

  static Ptr<Vote> ToVote(const TypedItem& item) { return item.Data.As<Vote>(); }

  // None for a kind without a template.
  std::optional<TypedItem> RowOf(const Ptr<Vote>& vote) const {
    namespace Kinds = AlliancesVoteTypeConstants;
    const std::string key = AlliancesExtensions::GetTypeKey(*vote);
    if (key == Kinds::NewCampaignPool) return TypedItem{_changeMarketingCampaignPoolViewType->ViewType(), vote};
    if (key == Kinds::Leader) return TypedItem{_changeCEOViewType->ViewType(), vote};
    if (key == Kinds::SISO) return TypedItem{_changeSISOViewType->ViewType(), vote};
    return std::nullopt;
  }

  // A vote that is opened meanwhile pushes one that is listed already onto the next page.
  std::vector<TypedItem> NewRowsOf(const std::vector<Vote>& votes) const {
    // Say the first page listed the votes 5, 4 and 3. If vote 6 is opened before the second page
    // is read, that page can begin with 3 again, and 3 is dropped here.
    std::vector<TypedItem> rows;
    for (const Vote& vote : votes) {
      const auto isListed = [&](const TypedItem& item) { return Same(*ToVote(item), vote); };
      // The row gets a vote of its own, because it outlives the vector that came with the answer.
      const std::optional<TypedItem> row = RowOf(Make<Vote>(vote));
      if (row && std::ranges::none_of(Items().All(), isListed)) rows.push_back(*row);
    }
    return rows;
  }

  // What has been decided since has moved the headquarters, changed the director or cost money.
  void CatchUpWithResults(const std::vector<Vote>& votes) {
    // Collected over the whole page, so that several votes decided at once lead to one refresh.
    bool isNew = false;
    for (const Vote& vote : votes) {
      if (!vote.IsValidated) {
        _undecided.insert(vote.ID);
      } else if (_undecided.erase(vote.ID) > 0) {
        // Erase returns 1 just for a vote that an earlier read had as undecided. If vote 7 is open
        // at the first read and validated at the second, the second refreshes; at the third, erase
        // returns 0 and nothing happens. A vote that is already validated when first seen doesn't
        // count as news.
        isNew = true;
      }
    }
    // Bound to the whole lifetime and not to the enabled one, so closing the page doesn't break
    // off the refresh.
    if (isNew) TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceData() | SubscribeSilently(Lifetime());
  }

  void OnCreated() override {
    _itemViewHolders = {_changeSISOViewType, _changeCEOViewType, _changeMarketingCampaignPoolViewType};
  }

  void OnEnabled() override {
    // A selection left from an earlier visit would otherwise mark a row as soon as it is listed
    // again.
    TheStore<SelectedVote>().ClearSelection();
    // Bound to the enabled lifetime: if the page is disabled before the frame ends, the pages
    // aren't started after they were stopped.
    Timer(EndOfFrame()) | Subscribe(EnabledLifetime(), [this] {
      // The empty vote in the headquarters template is the row that stands in while a page loads.
      _pages.Start(*RecyclerView(), {_changeSISOViewType->ViewType(), Make<Vote>()}, [this](int page) {
        // Catching up comes before the filter, so it sees the whole answer, including votes that
        // NewRowsOf drops because they are listed or have no template. The second half of the pair
        // is passed on to the pages unchanged.
        return VotesListInTurn(page) | Do([this](const auto& votes) { CatchUpWithResults(votes.first); }) |
               Map([this](const auto& votes) { return std::pair(NewRowsOf(votes.first), votes.second); });
      });
    });
  }
  void OnDisabled() override { _pages.Stop(); }

  // What has ended while he was away can't be voted on any more.
  void OnFocusChanged(bool hasFocus) override {
    // The expiry date alone isn't enough: a decided vote has expired too, and would reload the
    // list each time he comes back. Decided votes have left _undecided.
    const auto hasEnded = [this](const TypedItem& row) {
      return _undecided.contains(ToVote(row)->ID) && ToVote(row)->HasExpired();
    };
    // Goes through OnEnabled, so the selection is cleared as well and the pages start anew.
    if (hasFocus && std::ranges::any_of(Items().All(), hasEnded)) OnEnabled();
  }
};
COMPONENT(AlliancesVoteAdapter)

class AlliancesNoVoteTextDisplayer : public Component {
  void OnCreated() override {
    // Hidden until the first change of the count. The subscription has to last for the whole
    // lifetime, because the object switches itself off here and must still hear when to switch
    // itself on.
    Object()->RequireUpward<AlliancesVoteAdapter>().ListIsEmpty() | StartWith(false) |
        Subscribe(Lifetime(), [this](bool isEmpty) { Object()->SetActive(isEmpty); });
  }
};
COMPONENT(AlliancesNoVoteTextDisplayer)

// ---------------------------------------------------------------- Casting a vote

// In a row or in the details.
class CastVoteButton : public BaseButton {
 protected:
  // Asked for at the click, so it has to reflect what is chosen at that moment. The result goes to
  // the server as the choice.
  virtual int ChoiceValue(const Vote& vote) const = 0;
  // Runs once the server has accepted the vote, with the vote as it came back, and before the list
  // is updated.
  virtual void OnCast(const Vote&) {}

 private:
  void OnClick() final {
    // Read at each click and not kept, since a recycled row gets another vote.
    const Ptr<Vote> vote = GetModelHolder(this).Cast<Vote>().Model();
    // While an earlier request occupies the slot, a further click does nothing, so a double click
    // doesn't cast twice.
    if (!vote || _disposable.Occupied()) return;
    // A button in a row has the list above it. One in the details doesn't, and has to search for
    // it.
    auto* above = Object()->GetUpward<AlliancesVoteAdapter>();
    const Ref adapter = above ? above : Engine::FindFirst<AlliancesVoteAdapter>(true);
    _disposable.Set(Api::AlliancesCalls::ChooseVote(vote->ID, ChoiceValue(*vote)) |
                    SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, adapter](const Vote& cast) {
                      OnCast(cast);
                      // Updates the row and the open details together, whichever of the two the
                      // button is in.
                      adapter->Replace(Make<Vote>(cast));
                    }));
  }

  LifetimeSlot _disposable;
};

// The same class serves for yes and no; _inFavor tells which of the two a button casts.
class AlliancesDualVoteButton : public CastVoteButton {
  Ref<PopupModel> _warningPopupModel;
  bool _inFavor = false;
  FIELDS(AlliancesDualVoteButton, BaseButton, _warningPopupModel, _inFavor)

  int ChoiceValue(const Vote& vote) const override { return AlliancesExtensions::GetDualChoiceValue(vote, _inFavor); }

  void OnCast(const Vote& vote) override {
    const auto& alliance = TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty().Value();
    // The vote has been cast by now, so the popup only informs. It is left out for a vote against,
    // without a loaded alliance, and when the treasury can pay for what was voted for.
    if (!_inFavor || !alliance || AlliancesExtensions::AllianceHaveFund(vote, alliance->Treasury.Value())) return;
    Popup::Create(*_warningPopupModel)
        .SetTitle(LocalizedString::FromKey("BaseTranslation/InsufficientBalance"))
        .SetMessage(LocalizedString::FromKey("Alliances/Votes/InsufficientBalance/Popup/Warning/Body"))
        .SetOk()
        .Show();
  }
};
COMPONENT(AlliancesDualVoteButton)

// All members but the director, after an entry that asks to choose one.
class AlliancesVoteChangeDirectorDropdown : public BaseDropdown<Ptr<Member>> {
 public:
  // The airline's id; below 0 for nobody.
  const ReadOnlyProperty<int>& ChosenMember() const { return _chosenMember; }

 private:
  // Starts with the value for nobody, which keeps the vote button disabled until a member is
  // picked.
  Property<int> _chosenMember{AlliancesConstants::ChooseAMemberDropdownID};

  void OnEnabled() override {
    // The first entry has no member behind it, so choosing it again brings back the value for
    // nobody.
    SelectedItemObservable() | Subscribe(EnabledLifetime(), [this](const Ptr<Member>& member) {
      _chosenMember.SetValue(member ? static_cast<int>(member->UserID.Value)
                                    : AlliancesConstants::ChooseAMemberDropdownID);
    });
    // Shared by the two subscriptions below. A change of the vote can thus be offered with the
    // members that are already loaded, without another request.
    const auto members = Make<Property<std::vector<Ptr<Member>>>>();
    CombineLatest(GetModelObservableNotNull<Vote>(this), *members) |
        Subscribe(EnabledLifetime(),
                  [this](const Ptr<Vote>& vote, const std::vector<Ptr<Member>>& all) { Offer(*vote, all); });
    TheStore<MembersContainer>().GetMyMembers() |
        SubscribeWithDefaultErrorAndRetryPopup(EnabledLifetime(),
                                               [members](const auto& all) { members->SetValue(all.All()); });
  }

  // The members are taken by value, as the list is changed below and the property must keep the
  // full one for the next vote.
  void Offer(const Vote& vote, std::vector<Ptr<Member>> members) {
    const auto director =
        std::ranges::find_if(members, [](const auto& one) { return one->Role && one->Role->IsDirector(); });
    if (director != members.end()) members.erase(director);
    // The empty pointer stands for the entry that asks to choose, and keeps the places here equal
    // to those in the dropdown. With A, the director B and C, the list becomes empty, A, C, so C
    // is at 2 in both.
    members.insert(members.begin(), nullptr);
    ClearAndAddOptions(members, [](const Ptr<Member>& member) {
      return member ? AsTyped(member->UserName.ToString()) : Translation("Alliances/Votes/Leader/ChooseMember");
    });
    Dropdown().SetIsInteractable(!vote.HasVoted);
    // Before he has voted, there is no choice of his to show.
    if (!vote.HasVoted) return;
    const auto chosen = std::ranges::find_if(members, [&](const Ptr<Member>& member) {
      return member && vote.SelfChoice && member->UserID.Value == vote.SelfChoice->Value;
    });
    // The member he voted for may no longer be listed, for instance after leaving the alliance.
    // That gives -1 and not 0, since 0 is the entry that asks to choose.
    Dropdown().SetValue(chosen == members.end() ? -1 : static_cast<int>(chosen - members.begin()));
  }
};
COMPONENT(AlliancesVoteChangeDirectorDropdown)

class AlliancesVoteChangeDirectorButton : public CastVoteButton {
  Ref<AlliancesVoteChangeDirectorDropdown> _voteDirector;  // that of its own vote
  FIELDS(AlliancesVoteChangeDirectorButton, BaseButton, _voteDirector)

  void OnStart() override {
    // Evaluated again when either side changes: picking a member enables the button, and the vote
    // that comes back after casting can disable it.
    CombineLatest(_voteDirector->ChosenMember(), GetModelObservableNotNull<Vote>(this)) |
        Subscribe(Lifetime(), [this](int chosenMember, const Ptr<Vote>& vote) {
          Button().SetInteractable(chosenMember >= 0 && vote->AirlineCanVote);
        });
  }

  // The id of the chosen airline is itself the value of the choice. A negative one isn't sent by a
  // click, as the button is disabled then.
  int ChoiceValue(const Vote&) const override { return _voteDirector->ChosenMember().Value(); }
};
COMPONENT(AlliancesVoteChangeDirectorButton)

// ---------------------------------------------------------------- The details

class AlliancesSelectCurrentVoteToggle : public BaseToggle {
  Ref<ScreenElement> _detailScreen;
  FIELDS(AlliancesSelectCurrentVoteToggle, BaseToggle, _detailScreen)

  void OnCreated() override {
    BaseToggle::OnCreated();
    // Follows the row's own vote as well as the selection. A recycled row would otherwise keep the
    // state of the vote that it showed before.
    CombineLatest(TheStore<SelectedVote>().Observable(), GetModelObservableNotNull<Vote>(this)) |
        Subscribe(Lifetime(),
                  [this](const Ptr<Vote>& selected, const Ptr<Vote>& own) { SetOn(Same(selected, own), false); });
  }

  void OnValueChanged(bool isOn) override {
    const Ptr<Vote> vote = GetModelHolder(this).Cast<Vote>().Model();
    // A toggle without a vote takes the other branch, so the details don't open with nothing to
    // show.
    if (isOn && vote) {
      _detailScreen->Replace(ScreenLayer::RightPanel);
      TheStore<SelectedVote>().SetSelection(vote);
    } else {
      _detailScreen->Close();
      TheStore<SelectedVote>().ClearSelection();
    }
  }
};
COMPONENT(AlliancesSelectCurrentVoteToggle)

class AllianceVoteDetailDataHolderSetter : public Component {
  Ref<ScreenElement> _detailScreen;
  FIELDS(AllianceVoteDetailDataHolderSetter, Component, _detailScreen)

  void OnCreated() override {
    // A cleared selection isn't passed on: the details keep their last vote, and their views
    // needn't cope with none.
    TheStore<SelectedVote>().Observable() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<Vote>& vote) { Object()->Require<ModelHolder>().SetModel(vote); });
    // Here and not in the selected row, which may have been scrolled away.
    _detailScreen->IsInStack().Changes() | LastOfFrame() | Subscribe(Lifetime(), [](bool isOpen) {
      // Judged by the state at the end of the frame. When he goes from one row to another, the
      // first may close the screen and the second open it again within a frame; that ends as open,
      // and the new selection stays.
      if (!isOpen) TheStore<SelectedVote>().ClearSelection();
    });
  }
};
COMPONENT(AllianceVoteDetailDataHolderSetter)

// Says which country the details' figures are of.
class AlliancesVoteHeadquarterDetailsToggle : public BaseToggle {
  Ref<AlliancesClusterCountryScriptable> _voteClusterCountry;
  FIELDS(AlliancesVoteHeadquarterDetailsToggle, BaseToggle, _voteClusterCountry)

  LifetimeSlot _disposable;

  void OnValueChanged(bool isOn) override {
    const Ptr<Vote> vote = GetModelHolder(this).Cast<Vote>().Model();
    // Switching off leaves the country as it is.
    if (!isOn || !vote) return;
    const auto territory = Single<DUVContainer>().GetCountryContainedAirportWithId(vote->EntityID);
    // Cleared before the clusters are loaded, so that the figures of the previous country aren't
    // taken for those of this one meanwhile.
    _voteClusterCountry->ClearCountry();
    // Defer asks the container anew for each subscription, so a retry makes a new request. Later
    // changes of the collection are followed too, with one search for all those of a frame.
    _disposable.Set(Defer([] { return TheStore<CountriesClusterContainer>().GetValue(); }) |
                    SwitchMap([](const auto& clusters) { return ObserveCollectionChanges(clusters) | LastOfFrame(); }) |
                    SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, vote, territory](const auto& clusters) {
                      // He may have selected another vote while the clusters were loading; the
                      // late answer must not put the old country there.
                      if (!Same(TheStore<SelectedVote>().Value(), vote)) return;
                      const auto found = std::ranges::find_if(clusters.All(), [&](const auto& cluster) {
                        return territory && cluster->TerritoryId == territory->id;
                      });
                      // No country for the airport, or no cluster for that country, selects none.
                      _voteClusterCountry->SelectCountry(found == clusters.end() ? nullptr : *found);
                    }));
  }
};
COMPONENT(AlliancesVoteHeadquarterDetailsToggle)

}  // namespace
