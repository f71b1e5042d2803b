// Running an alliance: its profile, invitations, handing it over, leaving and disbanding it.
#include "game/world/records/BadgeNotifications.h"
#include "localserver/alliances/Alliances.h"
#include "localserver/ground/Dues.h"
#include "localserver/rivals/Rivals.h"

namespace Local {
namespace {

// Works on a copy and writes it back only after the checks and the payment. The stored row stays
// unchanged until then, so that old and new can be compared.
CV_JSON_Alliance::MyAllianceRaw EditAllianceProfile(Visit& visit) {
  State& state = visit.state;
  const Alliance& alliance = OwnAlliance(visit, Right::EDIT_PROFILE);
  // A field that is missing or empty counts as not sent and keeps its value.
  const auto isSent = [&](const char* field) { return !visit.TextOrEmpty(field).empty(); };
  Alliance edited = alliance;
  if (isSent("name")) edited.name = visit.Text("name");
  if (isSent("acronym")) edited.acronym = visit.Text("acronym");
  if (isSent("description")) edited.description = visit.Text("description");
  if (isSent("languageId")) edited.language = visit.Number("languageId");
  if (isSent("visibility")) edited.isPublic = visit.Text("visibility") == AlliancesConstants::Public;
  // Checks the whole edited profile, with the fields that weren't sent. The code passed along is
  // the one for an acronym that is taken.
  CheckProfile(state, edited, AllianceRules::AcronymTaken);

  // Language and visibility share one waiting time, and changing both in one call starts it once.
  // Name, acronym and description don't touch it.
  if (edited.language != alliance.language || edited.isPublic != alliance.isPublic) {
    if (state.Now() < alliance.editableAt) throw Refusal("Language and visibility can change once a day");
    edited.editableAt = state.Now() + AllianceRules::EditCooldown;
  }
  // By what really changes: an edit that is sent again costs nothing.
  const int price = (edited.name != alliance.name ? AllianceRules::NewNameCoins : 0) +
                    (edited.acronym != alliance.acronym ? AllianceRules::NewAcronymCoins : 0);
  // The number sent by the client is what he agrees to pay. It has to cover the price, but the
  // price is what he is charged, even if he offered more.
  if (visit.Number("cvc") < price) throw Refusal("This change costs more");
  Pay(state, visit.Airline(), AllianceBookings, price, {.label = edited.name, .currency = CurrencyType::ZURedod});
  state.Put(edited);
  if (edited.isPublic) EndApplications(state, edited);  // anybody may join now
  return DescribeMembership(state, visit.Airline());
}
ANSWER("POST /alliance/editProfile", EditAllianceProfile)

// Whoever is still free comes, if there is room. Players answer themselves.
void AcceptInvitationAsRival(State& state, const Due& due) {
  // The invitation is gone if it was refused or used up before the hour was over.
  const Invitation* invitation = state.Find<Invitation>(due.subject);
  if (!invitation) return;
  const Alliance& alliance = state.Get<Alliance>(invitation->alliance);
  // No room is left, so the invitation is withdrawn and no longer stands in the way of a new one.
  if (std::ssize(MembersOf(state, alliance)) >= AllianceRules::MostMembers) return state.Remove(*invitation);
  JoinAlliance(state, alliance, invitation->airline);
}
const DueKind AnswersOfInvitedRivals{"alliance.invitation", &AcceptInvitationAsRival};

void InviteToAlliance(Visit& visit) {
  State& state = visit.state;
  // No particular right is named here, unlike for editing the profile or answering applications.
  const Alliance& alliance = OwnAlliance(visit);
  const Row invitee = OwnerRow(CarrierOf(state, visit.Number("airlineId")).id);
  if (FindAllianceOf(state, invitee.id)) {
    throw Refusal(AllianceRules::InviteeIsInAnAlliance, "This airline is in an alliance already");
  }
  const bool isRival = FindRival(invitee.id);
  if (const Invitation* sent = state.FindOf(invitee, &Invitation::alliance, alliance.id)) {
    // In older stores rivals never answered.
    const bool willBeAnswered = !isRival || !state.Where(&Due::subject, sent->id).empty();
    // A player's open invitation always stops a second one. A rival's does so only while a due for
    // it exists; otherwise the old row is removed, and the new one below gets its answer planned.
    if (willBeAnswered) throw Refusal(AllianceRules::AlreadyInvited, "This airline is invited already");
    state.Remove(*sent);
  }
  const Invitation& sent = state.Add(invitee, Invitation{.alliance = alliance.id});
  // The due belongs to the alliance here, while that of an application belongs to the applicant.
  // Players get none, since they answer by joining, applying or refusing.
  if (isRival) AnswersOfInvitedRivals.At(state, alliance, sent.id, state.Now() + Hour);
}
ANSWER("POST /alliance/invite", InviteToAlliance)

void QuitAlliance(Visit& visit) {
  // Without this check the alliance would be left with no director.
  if (DirectorOf(visit.state, OwnAlliance(visit)) == visit.caller) {
    throw Refusal("A director hands the alliance over or disbands it");
  }
  // A membership has the id of its airline, so the caller's id finds it.
  LeaveAlliance(visit.state, visit.state.Get<Membership>(visit.caller));
}
ANSWER("POST /alliance/quit", QuitAlliance)

void DisbandOwnAlliance(Visit& visit) { DisbandAlliance(visit.state, DirectedAlliance(visit)); }
ANSWER("POST /alliance/disband", DisbandOwnAlliance)

CV_JSON_Alliance::GiveLeadershipBase GiveLeadership(Visit& visit) {
  const Alliance& alliance = DirectedAlliance(visit);
  // A copy, so the reply below can still be filled from it after MakeDirector has changed the
  // state.
  const Carrier next = CarrierOf(visit.state, visit.Number("airlineId"));
  if (next.id == visit.caller) throw Refusal("You are the director already");
  MakeDirector(visit.state, alliance, next.id);
  CV_JSON_Alliance::GiveLeadershipBase reply;
  reply.leaderAirline = {next.name, next.avatarName, next.stars};
  return reply;
}
ANSWER("POST /alliance/giveLeadership", GiveLeadership)

// ---------------------------------------------------------------- A new director is told once

struct UntoldDirector : Row {
  // Has no fields of its own: that the row exists is the whole message.
  FIELDS(UntoldDirector, Row)
};

void NoteNewDirector(State& state, const Alliance&, const Membership& director) {
  // The row takes the id of the membership, which is the airline's, and TellNewDirector finds it
  // by the caller's id.
  state.Put(state.About<UntoldDirector>(director));
}
HOOK(DirectorChanged, NoteNewDirector)

void TellNewDirector(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  const UntoldDirector* untold = visit.state.Find<UntoldDirector>(visit.caller);
  if (!untold) return;
  // The note goes before the role is looked at. Someone who has already handed the alliance on, or
  // left it, therefore loses the note and isn't told that he leads.
  visit.state.Remove(*untold);
  const Membership* member = visit.state.Find<Membership>(visit.caller);
  reply.isNewAllianceLeader = member && member->role == AlliancesConstants::LeaderId;
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellNewDirector)

}  // namespace
}  // namespace Local
