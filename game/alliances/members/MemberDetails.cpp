// One member: his role and its rights, and what the player may do with him.
#include "engine/ui/Slider.h"
#include "game/alliances/Doors.h"
#include "game/alliances/roles/RoleEditing.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/Selections.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/NormalizedTimer.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/views/View.h"

namespace {

using AllianceDialogs::Words;
using AlliancesExtensions::IsCurrentPlayer;
using Models::Alliance::Member;
using Models::Alliance::Role;
using RolesExtensions::CanEditOtherPlayerRole;

// Null selections are dropped, so subscribers may dereference the member. Clearing the selection
// therefore emits nothing, and the views keep the last member they showed.
Observable<Ptr<Member>> SelectedMembers() { return TheStore<SelectedMember>().Observable() | NotNull(); }

// As the list has him now: a reply may come after it was fetched anew.
Ptr<Member> ListedMember(const Ptr<Member>& member) {
  const auto& members = TheStore<MembersContainer>().Items();
  const auto listed = std::ranges::find_if(members, [&](const Ptr<Member>& other) { return Same(other, member); });
  // Null means he is no longer listed; callers then leave the list as it is.
  return listed == members.end() ? nullptr : *listed;
}

// ---------------------------------------------------------------- What the player sees of the selected one

class OfPlayerAndMember : public Component {
 protected:
  // Runs once both values are there, and again whenever either changes. The member is a reference
  // because nulls were filtered out; the player's role is not filtered, so rules must be ready for
  // a null one.
  virtual void Show(const Ptr<Role>& playerRole, const Member& member) = 0;

 private:
  // Bound to the whole lifetime and not to being enabled: MemberControlActivator switches its own
  // object off, and a subscription that ended with that could never switch it on again.
  void OnCreated() override {
    CombineLatest(TheStore<AlliancesRolesDataScriptable>().AirlineRoleProperty(), SelectedMembers()) |
        Subscribe(Lifetime(), [this](const Ptr<Role>& role, const Ptr<Member>& member) { Show(role, *member); });
  }
};

// One component serves several controls. What differs is the rule, a plain function handed over
// where the view is registered.
class MemberControlActivator : public OfPlayerAndMember {
 public:
  using Rule = bool (*)(const Ptr<Role>& playerRole, const Member& member);
  explicit MemberControlActivator(Rule isShown = nullptr) : _isShown(isShown) {}
  FIELDS(MemberControlActivator, Component)

 private:
  void Show(const Ptr<Role>& playerRole, const Member& member) override {
    // The rule is called unchecked, so a registration without one would crash here.
    Object()->SetActive(_isShown(playerRole, member));
  }

  Rule _isShown;
};

// All three conditions must hold: the right to kick, a target who isn't the leader, and a target
// who isn't the player. Somebody with the right who opens his own details gets no button.
bool CanBanish(const Ptr<Role>& playerRole, const Member& member) {
  return RolesExtensions::HasRight(playerRole, AlliancesRight::Rights::KICK) &&
         !RolesExtensions::IsLeader(member.Role) && !IsCurrentPlayer(member);
}
bool CanChatWith(const Ptr<Role>&, const Member& member) { return Doors::ChatIsThere() && !IsCurrentPlayer(member); }

// The two entries with CanEditOtherPlayerRole appear and vanish together. Each function must keep
// the Rule signature, even where it ignores the role, as CanChatWith does.
VIEW("AlliancesMemberDetailsBanishButtonView", MemberControlActivator, &CanBanish)
VIEW("AlliancesMemberDetailsChatButtonView", MemberControlActivator, &CanChatWith)
VIEW("AlliancesMemberDetailsRoleDropdownView", MemberControlActivator, &CanEditOtherPlayerRole)
VIEW("AlliancesObjectActivatorFunctionOfEditRoleMemberRight", MemberControlActivator, &CanEditOtherPlayerRole)

class AlliancesMemberDetailsRoleButtonTextView : public OfPlayerAndMember {
  // Asks the same rule that shows the drop-down, so the button promises a change exactly when one
  // can be made.
  void Show(const Ptr<Role>& playerRole, const Member& member) override {
    Object()->Require<Engine::Label>().SetText(Words(CanEditOtherPlayerRole(playerRole, member)
                                                         ? "Alliances/Members/Details/Button/ChangeRole"
                                                         : "Alliances/Members/Details/Button/SeeRole")
                                                   .ToString());
  }
};
COMPONENT(AlliancesMemberDetailsRoleButtonTextView)

// Where he can be given another role, the drop-down names his.
class AlliancesMemberDetailsRoleCurrentText : public OfPlayerAndMember {
  void Show(const Ptr<Role>& playerRole, const Member& member) override {
    const std::string label = Words("Alliances/Members/Role/MemberRole");
    Object()->Require<Engine::Label>().SetText(
        CanEditOtherPlayerRole(playerRole, member) ? label : Format("{0} {1}", label, member.RoleName.ToString()));
  }
};
COMPONENT(AlliancesMemberDetailsRoleCurrentText)

// ---------------------------------------------------------------- His rights

class AlliancesMemberSelectedRoleDataSetter : public Component {
  void OnEnabled() override {
    // The selection reaches the rights list by way of the store: this writes the role there, and
    // AlliancesRightsListAdapter reads it. A member without a role passes null on, which empties
    // that list.
    SelectedMembers() | Subscribe(EnabledLifetime(), [](const Ptr<Member>& member) {
      TheStore<AlliancesSelectedRoleScriptable>().SetSelectedRole(member->Role);
    });
  }
};
COMPONENT(AlliancesMemberSelectedRoleDataSetter)

struct AlliancesRightDataView {
  std::string Text;
  Engine::Color Color;
  FIELDS(AlliancesRightDataView, void, Text, (Color, "TextColor"))
};

class AlliancesRightsListAdapter : public RidiridoRV::SingleViewTypeAdapter<AlliancesRightDataView> {
  FIELDS(AlliancesRightsListAdapter, SingleViewTypeAdapter<AlliancesRightDataView>)

  void OnEnabled() override {
    TheStore<AlliancesSelectedRoleScriptable>().SelectedRoleProperty() |
        Subscribe(EnabledLifetime(), [this](const Ptr<Role>& role) {
          // Cleared before the check, so that a null role leaves an empty list and not the rights
          // of the role shown before.
          Clear();
          if (role) AddRowsOf(*role);
        });
  }

  // A role with two rights gives three rows, the golden heading and two dashed lines. Without
  // rights it gives the heading and a note. A base role has no heading, just its own note.
  void AddRowsOf(const Role& role) {
    const auto rights = TheStore<AlliancesRolesDataScriptable>().GetRightsFromRoleId(role.Id);
    if (role.IsBaseRole()) {
      Add({Words("Alliances/Members/Role/NoAdditionalRights"), CVColors::BaseColor});
    } else {
      Add({Words("Alliances/Members/Role/RightsLinkToRole"), CVColors::GoldColor});
      if (rights.empty()) Add({Words("Alliances/Members/Role/NoAdditionalRightsYet"), CVColors::BaseColor});
    }
    for (const AlliancesRight& right : rights) Add({"- " + right.Description, Color::White()});
  }
};
COMPONENT(AlliancesRightsListAdapter)

// ---------------------------------------------------------------- Another role

// A choice is sent at once. After it the member's role rests for a while.
class AlliancesMemberRolesModificationDropdown : public BaseDropdown<Ptr<Role>> {
 public:
  FIELDS(AlliancesMemberRolesModificationDropdown, Component, _timerDataHolder, _filterIcon)

 protected:
  // The options have to be filled before the selection is watched, because ShowSelectedMember
  // looks for the member's role among them.
  void OnEnabled() override {
    // Read once per enabling: roles that arrive later show up the next time this is enabled. Until
    // they are loaded the drop-down is simply empty.
    auto roles = TheStore<AlliancesRolesDataScriptable>().RolesProperty().Value().value_or(std::vector<Ptr<Role>>());
    // Leadership can't be handed over from here. A leader's own role consequently matches no
    // option.
    std::erase_if(roles, &RolesExtensions::IsLeader);
    ClearAndAddOptions(roles, [](const Ptr<Role>& role) { return AsTyped(role->Name.ToString()); });
    SelectedMembers() | Subscribe(EnabledLifetime(), [this] { ShowSelectedMember(); });
    // Any event but the end of the timer locks the drop-down and hides its icon.
    _timerDataHolder->EventObservable() | Subscribe(EnabledLifetime(), [this](TimerDataHolder::TimerEvent event) {
      const bool isOver = event == TimerDataHolder::TimerEvent::Ended;
      Dropdown().SetIsInteractable(isOver);
      _filterIcon->SetActive(isOver);
    });
  }
  // Not part of the enabled lifetime, so it has to be ended by hand; otherwise choices would still
  // be heard while disabled.
  void OnDisabled() override { _listening.Clear(); }

 private:
  // In seconds. Without a configuration it is 0, so no waiting time is shown.
  static float CooldownDuration() {
    const auto& config = TheStore<AlliancesConfigDataScriptable>().ConfigProperty().Value();
    return config ? static_cast<float>(config->roleCooldownMax) : 0;
  }

  // Serves two cases: another member was selected, or a change failed and the drop-down must go
  // back to the role he still holds.
  void ShowSelectedMember() {
    const Ptr<Member> member = TheStore<SelectedMember>().Value();
    // The failure of a call can arrive after this was disabled, as the call lives as long as the
    // component does.
    if (!member || !ActiveAndEnabled()) return;
    // Must come before the value is set: with the old subscription alive, merely showing another
    // member's role would count as a choice and be sent to the server.
    _listening.Clear();
    const auto& roles = DataDropdown();
    const auto held = std::ranges::find_if(roles, [&](const Ptr<Role>& role) { return Same(role, member->Role); });
    // A role found third gives index 2; one that isn't among the options gives -1, nothing chosen.
    Dropdown().SetValue(held == roles.end() ? -1 : static_cast<int>(held - roles.begin()));
    // Clamped at 0, since the stamp of the last change may lie slightly ahead of the server time
    // known here. With a cooldown of 3600 seconds and a change 600 seconds ago, the timer starts
    // 600 seconds in.
    const double elapsed = (Single<ServerTime>().Time() - member->LastEditRole).TotalSeconds();
    _timerDataHolder->StartTimer(CooldownDuration(), static_cast<float>(std::max(elapsed, 0.0)));
    // The first value is the one just set above, not a choice, and is skipped. Null stands for no
    // item and is dropped as well.
    SelectedItemObservable() | Skip(1) | NotNull() |
        Subscribe(_listening, [this](const Ptr<Role>& role) { ChangeRole(role); });
  }

  void ChangeRole(const Ptr<Role>& role) {
    // Held for the duration of the call, so the reply is booked for this member even if another
    // has been selected meanwhile.
    const Ptr<Member> member = TheStore<SelectedMember>().Value();
    if (!member) return Logs::Alliance.Warning().Write("Try to edit the role of a non selected member.");
    Api::AlliancesCalls::ModifyMemberRole(member->UserID.Value, role->Id) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [=] { OnRoleChanged(member, role); },
            [this](const std::exception_ptr&) { ShowSelectedMember(); });
  }

  // The selection follows the list, and this follows the selection.
  static void OnRoleChanged(const Ptr<Member>& member, const Ptr<Role>& role) {
    auto& management = TheStore<AlliancesRolesManagementDataScriptable>();
    // The captured member still carries his former role. If he moves from a role held by 5 to one
    // held by 2, the counts become 4 and 3.
    if (member->Role) management.IncrementRoleUserCount(member->Role->Id, -1);
    management.IncrementRoleUserCount(role->Id, 1);
    if (const Ptr<Member> listed = ListedMember(member)) {
      // Replaces the entry with a changed copy stamped with the present server time. That stamp is
      // what starts the cooldown when the selection is shown again.
      TheStore<MembersContainer>().ReplaceItem(
          Make<Member>(listed->CopyWithDifferentRole(role, Single<ServerTime>().Time())));
    }
  }

  Ref<TimerDataHolder> _timerDataHolder;
  Ref<Engine::Object> _filterIcon;
  // Holds the subscription to the player's choices, renewed each time a member is shown.
  Engine::Lifetime _listening;
};
COMPONENT(AlliancesMemberRolesModificationDropdown)

// There while the role rests: how far that has come, and what is left.
class AlliancesRoleCooldownView : public Component {
  Ref<TimerDataHolder> _timerDataHolder;
  Ref<Engine::Gauge> _gauge;
  Ref<Engine::Label> _timeLeft;
  FIELDS(AlliancesRoleCooldownView, Component, _timerDataHolder, _gauge, _timeLeft)

  void OnCreated() override {
    // Rounded up, so the last fraction of a second still counts as 1 and zero means truly over:
    // 0.75 done of 60 seconds leaves 15. Dropping repeats means that text and gauge are updated
    // per whole second, not per frame.
    CombineLatest(_timerDataHolder->NormalizedTimeObservable(), _timerDataHolder->DurationObservable()) |
        Map([](float done, float duration) { return static_cast<int>(std::ceil((1 - done) * duration)); }) |
        Distinct() | Subscribe(Lifetime(), [this](int secondsLeft) {
          // Hides the very object this sits on, which is why the subscription isn't tied to being
          // enabled.
          Object()->SetActive(secondsLeft > 0);
          _gauge->SetValueAtOnce(_timerDataHolder->NormalizedTimeObservable().Value());
          _timeLeft->SetText(Words("Alliances/Members/Role/Cooldown")
                                 .Replace("#TIME", Wording::TimeLeft(TimeSpan(0, 0, secondsLeft)))
                                 .ToString());
        });
  }
};
COMPONENT(AlliancesRoleCooldownView)

// ---------------------------------------------------------------- Banishing, and a word in private

class AlliancesMemberDetailsBanishButton : public BaseButton {
  Ref<PopupModel> _popupModel;
  FIELDS(AlliancesMemberDetailsBanishButton, BaseButton, _popupModel)

  void OnClick() override {
    const Ptr<Member> member = TheStore<SelectedMember>().Value();
    const auto& alliance = TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty().Value();
    // Both names go into the question, so without either there is nothing to ask.
    if (!member || !alliance) return;
    // The member is captured at the click, so confirming banishes the one named in the text,
    // whoever is selected by then.
    AllianceDialogs::Confirm(*this, *_popupModel, Words("Alliances/Popup/Banish/Title"),
                             Words("Alliances/Popup/Banish/Body")
                                 .Replace("#ALLIANCE_NAME", AsTyped(alliance->Name()))
                                 .Replace("#CEO_NAME", AsTyped(member->UserName.ToString())),
                             [this, member] { Banish(member); });
  }

  // His details close as he leaves the list.
  void Banish(const Ptr<Member>& member) {
    // The server comes first: he leaves the list only when the call has succeeded, so a failure
    // needs no undoing.
    Api::AlliancesCalls::BanishMember(member->UserID.Value) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, member] {
          if (const Ptr<Member> listed = ListedMember(member)) TheStore<MembersContainer>().Remove(listed);
          // A failure here raises no popup, because the banishing itself has already gone through.
          TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceData() | SubscribeSilently(Lifetime());
        });
  }
};
COMPONENT(AlliancesMemberDetailsBanishButton)

class AlliancesMemberDetailsChatButton : public BaseButton {
  void OnClick() override {
    if (const Ptr<Member> member = TheStore<SelectedMember>().Value()) Doors::OpenChatWithMember(member->UserID.Value);
  }
};
COMPONENT(AlliancesMemberDetailsChatButton)

}  // namespace
