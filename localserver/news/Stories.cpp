// Stories in three pictures each, which bear their words: one for each language.
#include "game/world/records/News.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

struct ToldStory : BaseMessage {
  Nested<APIJSON::Story::Story> story;
  FIELDS(ToldStory, BaseMessage, story)
};

// Who knows the game isn't kept up by stories, unless the state wants them.
struct Storyteller : Row {
  bool tells = false;
  FIELDS(Storyteller, Row, tells)
};
constexpr int TheStoryteller = 1;

void SetStoryteller(State& state, const bool& tells) { state.Put(Storyteller{{TheStoryteller}, tells}); }
RECIPE("tellsStories", Stage::Company, SetStoryteller)

bool IsTold(const State& state) {
  return AreNewcomersTaught(state) || state.About<Storyteller>({TheStoryteller}).tells;
}

ToldStory TellStory(Visit& visit) {
  constexpr int secondsAPicture = 6;
  constexpr Time untilNextTime = 30 * Day;
  const std::string& key = visit.words[0];
  APIJSON::Story::Story story{
      .key = key, .timeBetweenImages = secondsAPicture, .timeBetweenDisplay = static_cast<int>(untilNextTime)};
  int number = 0;
  for (const Cells& row : ReadTable("stories.csv")) {
    if (row[0] != key || !IsTold(visit.state)) continue;
    story.images.push_back(Format("/images/stories/{0}-{1}-{2}.png", key, ++number, visit.Account().locale));
  }
  ToldStory reply;
  if (number > 0) reply.story = story;
  return reply;
}
ANSWER("GET /story/*", TellStory)

}  // namespace
}  // namespace Local
