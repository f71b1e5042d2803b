// The airlines that want to join a private alliance, and the answer to each.
#include "game/alliances/members/AirlinesAdapter.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/SelectingRows.h"
#include "game/api/AlliancesCalls.h"
#include "game/ui/lists/FilterDropdowns.h"

namespace {

using Models::Alliance::Candidate;

// ---------------------------------------------------------------- The list

class AlliancesCandidatesAdapter : public AirlinesAdapter<Candidate> {
  FIELDS(AlliancesCandidatesAdapter, AirlinesAdapter<Candidate>)

  void OnEnabled() override {
    // Deferred, so the store is asked when the list subscribes. The pair asks for names from A to
    // Z, the same as the dropdown's default.
    Show(ListsOf(Defer([] {
      return TheStore<CandidatesContainer>().GetValue({1, {CandidateSortValue::Alphabetical, true}});
    })));
    // Ends when the list is disabled, like the subscription made by Show.
    TheStore<SelectedCandidate>().LinkToReactiveCollection(EnabledLifetime(), Items());
  }
};
COMPONENT(AlliancesCandidatesAdapter)

// The list keeps to the first of them, so no layout offers the others.
class CandidateSortDropdown : public SortDropdown<CandidateSortValue> {
  // One text serves both directions; the arrow tells them apart.
  static constexpr const char* UniqueLinesKey = "Filters/UniqueRoutes";
  static constexpr const char* IncidentsKey = "Filters/MonthlyIncidents";

  // Must stay equal to the sorting that AlliancesCandidatesAdapter asks for, or the dropdown would
  // name an order that the list doesn't have.
  std::pair<CandidateSortValue, bool> DefaultValue() const override { return {CandidateSortValue::Alphabetical, true}; }
  std::vector<Item> GetOrderedItemList() const override {
    using enum CandidateSortValue;
    // The second value is true for ascending: Alphabetical with true is A to Z, UniqueLines with
    // true has the arrow up.
    return {SortItem(Alphabetical, true, "Filters/AtoZ"),
            SortItem(Alphabetical, false, "Filters/ZtoA"),
            SortItem(UniqueLines, false, UniqueLinesKey, ArrowDown),
            SortItem(UniqueLines, true, UniqueLinesKey, ArrowUp),
            SortItem(Incidents, false, IncidentsKey, ArrowDown),
            SortItem(Incidents, true, IncidentsKey, ArrowUp)};
  }
};
COMPONENT(CandidateSortDropdown)

class AlliancesCandidateItemDetailToggle : public SelectingToggle<SelectedCandidate, Candidate> {};
COMPONENT(AlliancesCandidateItemDetailToggle)

class AllianceCandidateDetailCloser : public SelectionPanelCloser<SelectedCandidate> {};
COMPONENT(AllianceCandidateDetailCloser)

class AlliancesSelectedCandidateDataHolderSetter : public SelectedDataHolderSetter<SelectedCandidate> {};
COMPONENT(AlliancesSelectedCandidateDataHolderSetter)

// ---------------------------------------------------------------- The way there

class AlliancesCandidatesCountChipView : public Component {
  // The first count that is no longer written out: 99 gives "99", 100 gives "+99".
  static constexpr int ThresholdNotDrawing = 100;
  static constexpr const char* MoreThanThresholdText = "+99";

  Ref<Engine::Label> _text;
  FIELDS(AlliancesCandidatesCountChipView, Component, _text)

  void OnCreated() override {
    // Uses Lifetime, not EnabledLifetime: the chip deactivates its own object at 0 and must still
    // hear of the next application to come back.
    TheStore<AlliancesCountDataScriptable>().CountProperty() | Subscribe(Lifetime(), [this](const auto& counts) {
      // Counts that aren't known yet are taken as 0, which hides the chip.
      const int count = counts ? counts->applicationsCountOfAlliance : 0;
      Object()->SetActive(count > 0);
      _text->SetText(count < ThresholdNotDrawing ? WriteNumber(count) : MoreThanThresholdText);
    });
  }
};
COMPONENT(AlliancesCandidatesCountChipView)

// The tab always opens on the members.
class AlliancesApplicationsToggleDisengager : public Component {
  // Switched off on leaving, so the toggle is already off when the tab is next shown.
  void OnDisabled() override { Object()->Require<Engine::Toggle>().SetOn(false); }
};
COMPONENT(AlliancesApplicationsToggleDisengager)

class AlliancesApplicationsToggleVisibilityView : public Component {
  void OnCreated() override {
    // Until an alliance is known the toggle stays as the layout has it. The subscription lasts
    // while the object is inactive, so the toggle returns if the alliance turns private.
    TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const auto& alliance) { Object()->SetActive(!alliance->IsPublic); });
  }
};
COMPONENT(AlliancesApplicationsToggleVisibilityView)

// ---------------------------------------------------------------- The answer

class AlliancesCandidateApplicationButton : public BaseButton {
 public:
  // Holds the steps that accepting and refusing share: confirm, send, take the candidate off the
  // list, refresh. A subclass adds its texts, its request and what has to be refreshed.
  FIELDS(AlliancesCandidateApplicationButton, BaseButton, _popupModel)

 protected:
  using Reply = Observable<APIJSON::GLOBAL::BaseMessage>;

  // The keys are kept as bare pointers, so they must outlive the button. The subclasses pass
  // literals.
  AlliancesCandidateApplicationButton(const char* titleKey, const char* bodyKey)
      : _titleKey(titleKey), _bodyKey(bodyKey) {}
  virtual Reply PositiveAction(std::int64_t applicationId) const = 0;
  // Runs after a successful reply, when the candidate is already out of the container.
  virtual void RefreshAfterwards() = 0;

 private:
  void OnClick() final {
    // Taken once, at the click, and captured for the popup. The answer thus goes to the candidate
    // whose name was shown, even if the selection changes in the meantime.
    const Ptr<Candidate> candidate = TheStore<SelectedCandidate>().Value();
    if (!candidate) return;
    AllianceDialogs::Confirm(
        *this, *_popupModel, AllianceDialogs::Words(_titleKey),
        AllianceDialogs::Words(_bodyKey).Replace("#CEO_NAME", AsTyped(candidate->UserName.ToString())),
        [this, candidate] { Answer(candidate); });
  }

  // Its details close as it leaves the list.
  void Answer(const Ptr<Candidate>& candidate) {
    // The list is touched only on success; after a failure the candidate is still there to be
    // answered again.
    PositiveAction(candidate->ApplicationUserID.Value) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, candidate] {
          auto& container = TheStore<CandidatesContainer>();
          // A copy is read at the time of the reply, not of the click, so changes made to the list
          // in between are kept. Removing him here spares another request for the list.
          auto waiting = container.Items().All();
          std::erase_if(waiting, [&](const Ptr<Candidate>& other) { return Same(other, candidate); });
          container.Replace(std::move(waiting));
          RefreshAfterwards();
        });
  }

  Ref<PopupModel> _popupModel;
  const char* _titleKey;
  const char* _bodyKey;
};

class AlliancesCandidateAcceptApplicationButton : public AlliancesCandidateApplicationButton {
 public:
  AlliancesCandidateAcceptApplicationButton()
      : AlliancesCandidateApplicationButton("Alliances/Popup/Members/Application/Accept/Title",
                                            "Alliances/Popup/Members/Application/Accept/Body") {}

 private:
  Reply PositiveAction(std::int64_t id) const override { return Api::AlliancesCalls::AcceptApplication(id); }
  // The counts come with it.
  void RefreshAfterwards() override {
    // Emptied rather than extended, because a candidate is a different record from a member.
    TheStore<MembersContainer>().Clear();  // it lacks him
    // The refresh is tied to the button's lifetime, as is the request before it.
    TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceData() | SubscribeSilently(Lifetime());
  }
};
COMPONENT(AlliancesCandidateAcceptApplicationButton)

class AlliancesCandidateRefuseApplicationButton : public AlliancesCandidateApplicationButton {
 public:
  AlliancesCandidateRefuseApplicationButton()
      : AlliancesCandidateApplicationButton("Alliances/Popup/Members/Application/Refuse/Title",
                                            "Alliances/Popup/Members/Application/Refuse/Body") {}

 private:
  Reply PositiveAction(std::int64_t id) const override { return Api::AlliancesCalls::RefuseApplication(id); }
  // A refusal leaves the members as they were, so their container is kept and the counts alone are
  // fetched. The chip listens to the same store and follows by itself.
  void RefreshAfterwards() override {
    TheStore<AlliancesCountDataScriptable>().RefreshCount() | SubscribeSilently(Lifetime());
  }
};
COMPONENT(AlliancesCandidateRefuseApplicationButton)

}  // namespace
