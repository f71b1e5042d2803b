// The members of the player's alliance, searched and sorted, and the switch to its applications.
#include "game/alliances/members/AirlinesAdapter.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/SelectingRows.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/lists/ListFilterGroup.h"
#include "game/ui/recycler/RecyclerView.h"

namespace {

using Models::Alliance::Member;

// Paired below with a bool that is true for ascending order.
enum class MemberListSortValue { Default, Alphabetical, Miles, UniqueLines, Incidents };
using MemberSort = std::pair<MemberListSortValue, bool>;

class MemberSortDropdown : public SortDropdown<MemberListSortValue> {
  static constexpr const char* MilesKey = "Filters/Miles";
  static constexpr const char* UniqueLinesKey = "Filters/UniqueRoutes";
  static constexpr const char* IncidentsKey = "Filters/MonthlyIncidents";

  // The same pair as the first item in the list, so the starting state is one the drop-down can
  // show.
  MemberSort DefaultValue() const override { return {MemberListSortValue::Default, true}; }
  std::vector<Item> GetOrderedItemList() const override {
    using enum MemberListSortValue;
    // Both directions of a figure share one text and differ by the arrow alone. The order here is
    // the order on the screen.
    return {SortItem(Default, true, "Filters/Default"),
            SortItem(Alphabetical, true, "Filters/AtoZ"),
            SortItem(Alphabetical, false, "Filters/ZtoA"),
            SortItem(Miles, false, MilesKey, ArrowDown),
            SortItem(Miles, true, MilesKey, ArrowUp),
            SortItem(UniqueLines, false, UniqueLinesKey, ArrowDown),
            SortItem(UniqueLines, true, UniqueLinesKey, ArrowUp),
            SortItem(Incidents, false, IncidentsKey, ArrowDown),
            SortItem(Incidents, true, IncidentsKey, ArrowUp)};
  }
};
COMPONENT(MemberSortDropdown)

class ResetInputFieldOnDefaultMemberSort : public ResetInputFieldOnDefaultSortValue<MemberListSortValue> {};
COMPONENT(ResetInputFieldOnDefaultMemberSort)

class AllianceMembersAdapter : public AirlinesAdapter<Member> {
 public:
  FIELDS(AllianceMembersAdapter, AirlinesAdapter<Member>, _sortDropdown, _inputFieldDataHolder)

 protected:
  void OnEnabled() override {
    // Set at each enabling and used up by the first list that arrives.
    _focusOnPlayer = true;
    constexpr bool forceRefresh = true;
    const auto members = ListsOf(TheStore<MembersContainer>().GetMyMembers(forceRefresh));
    // A newly arrived list replaces the watch on the old one, so sorting and searching apply to
    // the latest. A change of either rearranges the members already held, without another fetch.
    Show(members | SwitchMap([this](const List& all) {
           return CombineLatest(_sortDropdown->Filter(), _inputFieldDataHolder->Data()) |
                  Map([all](const MemberSort& sort, const std::string& text) { return Arranged(all, sort, text); });
         }) |
         Do([this] { SmoothScrollToPlayer(); }));
    // Ties the selection to this list's items for as long as the list is enabled.
    TheStore<SelectedMember>().LinkToReactiveCollection(EnabledLifetime(), Items());
  }

 private:
  static bool FilterMembersByInput(const Member& member, const std::string& text) {
    const auto has = [&](const std::string& field) { return Zeduzoda::CaseInsensitiveContains(field, text); };
    // Any part of the role, the name or the written ID will do: typing 23 finds ID 1234. An empty
    // search keeps everybody.
    return text.empty() || has(member.RoleName) || has(member.UserName) || has(WriteNumber(member.UserID.Value));
  }

  // Comparisons are ascending and give a negative, zero or positive number; Arranged turns them
  // round for descending order. Default and Miles both compare miles.
  static ListFilterGroup<Ptr<Member>>::Comparison ComparisonFor(MemberListSortValue value) {
    switch (value) {
      case MemberListSortValue::Alphabetical:
        return [order = TextOrder()](const Ptr<Member>& a, const Ptr<Member>& b) {
          return order.Compare(a->UserName.ToString(), b->UserName.ToString());
        };
      case MemberListSortValue::UniqueLines: return Comparing([](const Member& one) { return one.UniqueRoutes.Value; });
      case MemberListSortValue::Incidents: return Comparing(&Member::MonthlyIncidentsRatio);
      default: return Comparing([](const Member& one) { return one.Miles.Value; });
    }
  }

  // Takes its own copy, because it erases and reorders. The caller keeps the full list, so
  // clearing the search brings everybody back.
  static List Arranged(List members, const MemberSort& sort, const std::string& text) {
    std::erase_if(members, [&](const Ptr<Member>& member) { return !FilterMembersByInput(*member, text); });
    // In descending order the sign is -1: a comparison of -1 becomes 1, which isn't below 0, so
    // the other one goes first. Equal members keep their fetched order in both directions.
    std::ranges::stable_sort(members,
                             [compare = ComparisonFor(sort.first), sign = sort.second ? 1 : -1](
                                 const Ptr<Member>& a, const Ptr<Member>& b) { return sign * compare(a, b) < 0; });
    return members;
  }

  // Once, to the row above his.
  void SmoothScrollToPlayer() {
    // The flag falls at the first call, so typing or sorting later doesn't move the list under the
    // player.
    if (!std::exchange(_focusOnPlayer, false)) return;
    // This is called before the new rows have been handed on to be shown, so they are looked up
    // two frames later.
    Timer(Frames(2)) | Subscribe(EnabledLifetime(), [this] {
      const auto own =
          std::ranges::find_if(_items, [](const auto& row) { return AlliancesExtensions::IsCurrentPlayer(*row); });
      // At index 5 it scrolls to 4. Index 0 gives -1, index 1 gives 0, and a player who was
      // filtered out gives 0 too; none of these scrolls, as he is at the top or absent.
      const int above = own == _items.end() ? 0 : static_cast<int>(own - _items.begin()) - 1;
      if (above >= 1) Start(RecyclerView()->SmoothScrollToPosition(above));
    });
  }

  Ref<MemberSortDropdown> _sortDropdown;
  Ref<InputFieldDataHolder> _inputFieldDataHolder;
  bool _focusOnPlayer = false;
};
COMPONENT(AllianceMembersAdapter)

class AlliancesMemberItemDetailToggle : public SelectingToggle<SelectedMember, Member> {};
COMPONENT(AlliancesMemberItemDetailToggle)

class AllianceMemberDetailCloser : public SelectionPanelCloser<SelectedMember> {};
COMPONENT(AllianceMemberDetailCloser)

class AlliancesSelectedMemberDataHolderSetter : public SelectedDataHolderSetter<SelectedMember> {};
COMPONENT(AlliancesSelectedMemberDataHolderSetter)

// Shows one of the two lists, each with what belongs to it.
class AllianceMembersFooterHandler : public Component {
  Ref<Engine::Toggle> _candidatureToggle;
  std::vector<Ref<Engine::Object>> _ofMembers;
  std::vector<Ref<Engine::Object>> _ofApplications;
  FIELDS(AllianceMembersFooterHandler, Component, _candidatureToggle, _ofMembers, _ofApplications)

  void OnCreated() override {
    // Starts with the toggle's present state, so the right objects show before anybody touches it.
    _candidatureToggle->Changed().Calls() | StartWith(_candidatureToggle->IsOn()) |
        Subscribe(Lifetime(), [this](bool showsApplications) {
          // The two groups get opposite states in one go, so an object belongs in one of them at
          // most.
          for (const auto& object : _ofMembers) object->SetActive(!showsApplications);
          for (const auto& object : _ofApplications) object->SetActive(showsApplications);
        });
  }
};
COMPONENT(AllianceMembersFooterHandler)

}  // namespace
