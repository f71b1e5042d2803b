/*
 * Holds what the game tells its player: a newspaper with an event and reactions to choose from,
 * stories in pictures, and a word of the day. The newspaper comes with two lists of bonuses of the
 * same type, told apart only by the member they are in.
 */
#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The in-game newspaper.
namespace APIJSON::GAZETTE {

struct GazetteReaction {
  int id = 0;
  std::string type;
  std::string image;
  std::string title;
  std::string bonusLabel;
  std::string targetLabel;
  std::string validationText;

  FIELDS_DECLARED(GazetteReaction)
};

struct GazetteObject {
  int timeRemaining = 0;
  std::string title;
  std::string subTitle;
  std::string description;
  std::string image;
  std::vector<GazetteReaction> reaction;

  FIELDS_DECLARED(GazetteObject)
};

struct Gazette {
  bool hasEvent = false;
  std::string message;
  int reactionChoice = 0;
  // The article itself, one level further in: its title is request.gazette.gazette.title. It is
  // held by value and so exists without an event too, which is why hasEvent has to be asked first.
  GazetteObject gazette;

  FIELDS_DECLARED(Gazette)
};

struct GazetteBonus {
  std::string element;
  std::string detail;

  FIELDS_DECLARED(GazetteBonus)
};

struct GazetteBonuses {
  std::string category;
  std::string image;
  std::vector<GazetteBonus> bonusList;

  FIELDS_DECLARED(GazetteBonuses)
};

struct GazetteRequest : GLOBAL::BaseMessage {
  Gazette gazette;
  std::vector<GazetteBonuses> bonus;
  std::vector<GazetteBonuses> activeBonus;

  FIELDS_DECLARED(GazetteRequest)
};

}  // namespace APIJSON::GAZETTE

// Stories told in pictures.
namespace APIJSON::Story {

struct Story {
  std::string key;
  int timeBetweenImages = 0;
  int timeBetweenDisplay = 0;  // seconds before the next story may be shown
  std::vector<std::string> images;

  FIELDS_DECLARED(Story)
};

// Has no GLOBAL::BaseMessage as its base, so code that expects one can't take this answer.
struct StoryResponse {
  Nested<Story> story;

  FIELDS_DECLARED(StoryResponse)
};

}  // namespace APIJSON::Story

namespace APIJSON::ALERTS {

struct WordOfTheDay {
  int id = 0;
  std::string message;
  std::string image;
  std::string link;
  bool read = false;
  bool webview = false;  // the link opens inside the app

  FIELDS_DECLARED(WordOfTheDay)
};

}  // namespace APIJSON::ALERTS
