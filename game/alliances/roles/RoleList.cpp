// The alliance's roles, searched and sorted, with a last row that makes a new one.
#include "game/alliances/roles/RoleEditing.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/SelectingRows.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/lists/ListFilterGroup.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"

namespace {

using AllianceDialogs::Words;
using Models::Alliance::Role;

AlliancesRolesManagementDataScriptable& Management() { return TheStore<AlliancesRolesManagementDataScriptable>(); }

// ---------------------------------------------------------------- Search and order

enum class RoleSortValue { Seniority, RightsCount, Possessed, Alphabetical };

class AlliancesRolesManagementSortDropdown : public SortDropdown<RoleSortValue> {
  static constexpr const char* RightsCountKey = "Alliances/ManageRoles/Filters/RightsCount";
  static constexpr const char* PossessKey = "Alliances/ManageRoles/Filters/Possession";

  // The bool is the direction within a sort value: for Alphabetical, true is A to Z and false is Z
  // to A. The pair must also occur in GetOrderedItemList, where OnCreated looks it up.
  std::pair<RoleSortValue, bool> DefaultValue() const override { return {RoleSortValue::Alphabetical, true}; }
  // The order here is the order of the options, so an item's position is also its index in the
  // dropdown.
  std::vector<Item> GetOrderedItemList() const override {
    using enum RoleSortValue;
    return {
        SortItem(Seniority, true, "Filters/MostOld2"),        SortItem(Seniority, false, "Filters/MostRecent2"),
        SortItem(RightsCount, true, RightsCountKey, ArrowUp), SortItem(RightsCount, false, RightsCountKey, ArrowDown),
        SortItem(Possessed, true, PossessKey, ArrowUp),       SortItem(Possessed, false, PossessKey, ArrowDown),
        SortItem(Alphabetical, true, "Filters/AtoZ"),         SortItem(Alphabetical, false, "Filters/ZtoA")};
  }
  // The default isn't the first option, which the caption would name.
  void OnCreated() override {
    FilterDropdown::OnCreated();
    const std::vector<Item> items = GetOrderedItemList();
    // A to Z is the seventh item, so index 6 is set. If the default were missing from the list,
    // the result would be 8, one past the last option.
    const auto shown = std::ranges::find(items, DefaultValue(), &Item::Filter);
    Object()->Require<CustomDropdown>().SetValue(static_cast<int>(shown - items.begin()));
  }
};
COMPONENT(AlliancesRolesManagementSortDropdown)

class AlliancesRolesManagementFilterGroupController : public Component {
  using FilterGroup = ListFilterGroup<Ptr<Role>>;

  static bool InputFieldSelector(const Ptr<Role>& role, const std::string& text) {
    // Default roles pass whatever is typed. For the others, part of the name is enough and case
    // doesn't matter: "pil" finds "Copilot".
    return role->IsDefault || Zeduzoda::CaseInsensitiveContains(role->Name.ToString(), text);
  }
  static FilterGroup::Comparison GetComparison(RoleSortValue sortValue) {
    switch (sortValue) {
      // Seniority goes by the date of the last update, so editing a role can change its place.
      case RoleSortValue::Seniority: return Comparing([](const Role& role) { return role.UpdatedAt.Date(); });
      // Compares how many rights the roles have, not which ones.
      case RoleSortValue::RightsCount: return Comparing([](const Role& role) { return role.Permissions.size(); });
      case RoleSortValue::Possessed: return Comparing(&Role::Count);
      // Leaves the switch for the comparison by name below, which also serves as the fallback.
      case RoleSortValue::Alphabetical: break;
    }
    // The text order is made once and kept in the lambda, rather than made anew for each pair of
    // names.
    return [order = TextOrder()](const Ptr<Role>& a, const Ptr<Role>& b) {
      return order.Compare(a->Name.ToString(), b->Name.ToString());
    };
  }

  // Roles flow from the store through the search and the sort into ShowFiltered, which puts the
  // default ones first and replaces the rows. The order made here is therefore final only within
  // the two groups.
  void OnStart() override {
    _shown.Search(Object()->RequireDownward<InputFieldDataHolder>(true), &InputFieldSelector)
        .Sort(Object()->RequireDownward<AlliancesRolesManagementSortDropdown>(true), &GetComparison)
        .Start(Lifetime(), Management().ModelRoles());
    // This also runs when the store's roles change, so a saved or deleted role reaches the rows
    // without a further call.
    _shown.ViewList() | Subscribe(Lifetime(), [](const FilterGroup::List& roles) { Management().ShowFiltered(roles); });
  }

  FilterGroup _shown;
};
COMPONENT(AlliancesRolesManagementFilterGroupController)

// ---------------------------------------------------------------- The rows

class AlliancesRolesManagementAdapter : public RidiridoRV::MultiViewTypeAdapter {
 public:
  // Counts roles only, without the row that creates one.
  static constexpr std::size_t ItemsCountThresholdForSmoothReposition = 4;

  void SmoothScrollToEndIfNecessary() {
    // Called after the new role was added, so that one is included: three others and the new one
    // make 4 and scroll.
    if (Management().RolesManagementCollection().Count() < ItemsCountThresholdForSmoothReposition) return;
    // The rows are rebuilt at the end of a frame, so the new one isn't there yet when the button
    // is clicked. Scrolling at once would stop at the old end.
    Timer(Frames(2)) | Subscribe(EnabledLifetime(), [this] {
      Start(RecyclerView()->SmoothScrollToExtremity(RecyclerView::Direction::End));
    });
  }

  FIELDS(AlliancesRolesManagementAdapter, MultiViewTypeAdapter, _roleRow, _createRow)

 protected:
  void OnEnabled() override {
    // Several changes in one frame, such as removing an old unsaved role and adding another, lead
    // to a single rebuild.
    ObserveCollectionChanges(Management().RolesManagementCollection()) | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this](const ReadOnlyCollection<Ptr<Role>>& roles) {
          std::vector<RidiridoRV::TypedItem> rows;
          for (const Ptr<Role>& role : roles) rows.push_back({*_roleRow, role});
          // Added even if there are no roles, so a first one can still be made.
          rows.push_back({*_createRow, {}});
          Replace(std::move(rows));
        });
  }

 private:
  // Which row a role gets and which one creates a role are fields, so both have to be assigned on
  // the component.
  Ref<RidiridoRV::ViewType> _roleRow;
  Ref<RidiridoRV::ViewType> _createRow;
};
COMPONENT(AlliancesRolesManagementAdapter)

class AlliancesRolesManagementSelectRoleToggle : public SelectingToggle<SelectedRole, Role> {};
COMPONENT(AlliancesRolesManagementSelectRoleToggle)

class AlliancesRoleEditCloser : public SelectionPanelCloser<SelectedRole> {};
COMPONENT(AlliancesRoleEditCloser)

// It works while there is room for another role, and nothing waits to be saved.
class AlliancesRolesManagementAddRoleButton : public BaseButton {
  Ref<ScreenElement> _screenElement;
  Ref<Engine::Object> _limitMessage;
  FIELDS(AlliancesRolesManagementAddRoleButton, BaseButton, _screenElement, _limitMessage)

  void OnEnabled() override {
    // The rows only give the signal to count again. The number comes from RoleCount, so a search
    // that hides roles makes no room. With a limit of 10, nine saved roles and an unsaved one are
    // full.
    const auto isFull =
        CombineLatest(ObserveCollectionChanges(Management().RolesManagementCollection()),
                      TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull()) |
        Map([](const auto&, const auto& config) { return Management().RoleCount() >= config->rolesLimit; });
    // Until the configuration has arrived, isFull has no value and CombineLatest would stay
    // silent. The starting false lets the button follow the unsaved state meanwhile.
    CombineLatest(isFull | StartWith(false), TheStore<AlliancesRoleEditPayloadScriptable>().HasUnsavedRole()) |
        Subscribe(EnabledLifetime(), [this](bool limitIsReached, bool hasUnsavedRole) {
          Button().SetInteractable(!limitIsReached && !hasUnsavedRole);
          // Only the limit brings up the message. Unsaved changes turn the button off without it.
          _limitMessage->SetActive(limitIsReached);
        });
  }

  void OnClick() override {
    // The role is added and selected before the panel opens, so the editor finds it in the
    // selection from the start.
    Management().AddNewRole();
    // A panel that is already open just follows the new selection.
    if (!_screenElement->IsInStack().Value()) _screenElement->Replace(ScreenLayer::RightPanel);
    Object()->RequireUpward<AlliancesRolesManagementAdapter>().SmoothScrollToEndIfNecessary();
  }
};
COMPONENT(AlliancesRolesManagementAddRoleButton)

class AlliancesRolesManagementRemoveRoleButton : public BaseButton {
  Ref<PopupModel> _popupModel;
  FIELDS(AlliancesRolesManagementRemoveRoleButton, BaseButton, _popupModel)

  // The list asks and waits: this row may show another role by then, or be gone.
  void OnClick() override {
    const Ptr<Role> role = GetModelHolder(this).Cast<Role>().Model();
    auto& list = Object()->RequireUpward<AlliancesRolesManagementAdapter>();
    // The answer gets the id and the list, and nothing of this row. The request then runs on the
    // list's lifetime, so it isn't cut short when the row goes.
    AllianceDialogs::Confirm(list, *_popupModel, Words("Alliances/Popup/DeleteRole/Title"),
                             Words("Alliances/Popup/DeleteRole/Body").Replace("#NAME", AsTyped(role->Name.ToString())),
                             [&list, id = role->Id] { Delete(id, list.Lifetime()); });
  }

  static void Delete(int roleId, Engine::Lifetime& lifetime) {
    // A role that was never saved is unknown to the server, so dropping its row is enough.
    if (roleId == AlliancesConstants::NewRoleId) return Management().RemoveRole(roleId);
    TheStore<AlliancesRolesDataScriptable>().DeleteRole(roleId) |
        SubscribeWithDefaultErrorAndRetryPopup(lifetime, [roleId] { Management().RemoveRole(roleId); });
  }
};
COMPONENT(AlliancesRolesManagementRemoveRoleButton)

class AlliancesRoleRightsTextView : public Component {
  void OnEnabled() override {
    GetModelObservableNotNull<Role>(this) | Subscribe(EnabledLifetime(), [this](const Ptr<Role>& role) {
      // Counts the rights of the row's own role object, so changes in the editor don't show here
      // until they are saved.
      Object()->Require<Engine::Label>().SetText(WriteNumber(role->Permissions.size()));
    });
  }
};
COMPONENT(AlliancesRoleRightsTextView)

}  // namespace
