// What a state has been saying before anybody came.
#include "localserver/Recipes.h"
#include "localserver/chat/Chat.h"

namespace Local {
namespace {

struct LineRecipe {
  std::string by;  // as AirlineNamed takes it; empty: the player
  std::string text;
  int minutesAgo = 0;
  bool isImportant = false;
  FIELDS(LineRecipe, void, by, text, minutesAgo, isImportant)
};

struct FriendRecipe {
  std::string name;
  int state = 0;  // as the player sees it: a FriendState
  std::vector<LineRecipe> lines;
  FIELDS(FriendRecipe, void, name, state, lines)
};

// Say puts the line in with plain content, and the stored row is then changed to give it its age
// and its importance. An empty sender stands for the player's own airline, so a recipe has to name
// only the others.
void Write(State& state, const Airline& airline, const ChatChannel& channel, const LineRecipe& recipe) {
  const int sender = recipe.by.empty() ? airline.id : AirlineNamed(state, recipe.by);
  const ChatLine& line = Say(state, channel, sender, TypedContent(recipe.text));
  state.Change(line, [&](ChatLine& written) {
    // With minutesAgo at 90, the line was sent an hour and a half before the state's present.
    written.sentAt = state.Now() - recipe.minutesAgo * Minute;
    written.content = TypedContent(recipe.text, recipe.isImportant);
  });
}

void AddFriends(State& state, const Airline& airline, const std::vector<FriendRecipe>& friends) {
  for (const FriendRecipe& recipe : friends) {
    const int other = AirlineNamed(state, recipe.name);
    const ChatChannel channel = DirectChannelWith(state, airline.id, ChatIdOf(state, other));
    // The lines go in before the friendship is set, so no block from this recipe stands yet while
    // they are written.
    for (const LineRecipe& line : recipe.lines) Write(state, airline, channel, line);

    const auto is = static_cast<FriendState>(recipe.state);
    SetFriendship(state, airline.id, other, is);
    // A block is one-sided: the other airline gets no row of its own.
    if (is == FriendState::Blocked) continue;
    // The other side holds the mirror image: who is Invited here has InvitesHim there, and the
    // reverse. Friends is the same on both sides.
    SetFriendship(state, other, airline.id,
                  is == FriendState::Invited      ? FriendState::InvitesHim
                  : is == FriendState::InvitesHim ? FriendState::Invited
                                                  : is);
  }
}
RECIPE("friends", Stage::Present, AddFriends)

void WriteWall(State& state, const Airline& airline, const std::vector<LineRecipe>& lines) {
  // The player must be in an alliance before this recipe runs, as it founds none itself.
  const Alliance* const alliance = FindAllianceOf(state, airline.id);
  if (!alliance) throw Refusal("There is no wall without an alliance");
  const ChatChannel wall = WallOf(state, airline.id, WriteNumber(alliance->id));
  for (const LineRecipe& line : lines) Write(state, airline, wall, line);
}
RECIPE("wall", Stage::Present, WriteWall)

}  // namespace
}  // namespace Local
