/*
 * Turns the English texts in a reply into another language. TranslateReply walks the reply by its
 * reflected type: ForEachWording descends through records, lists and optionals, and WordedRecords
 * tells for a record's type which of its strings may be changed. Each such string goes to
 * Translate, which looks it up in the phrasebook, first as a whole and then against patterns with
 * gaps. The phrasebook is loaded from the tables at the first lookup that needs it and doesn't
 * change afterwards.
 */
#include "localserver/Languages.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/base/Text.h"
#include "game/world/records/Agenda.h"
#include "game/world/records/AllianceCampaigns.h"
#include "game/world/records/AllianceMoney.h"
#include "game/world/records/Alliances.h"
#include "game/world/records/CardHolders.h"
#include "game/world/records/Events.h"
#include "game/world/records/Festivities.h"
#include "game/world/records/Finances.h"
#include "game/world/records/Guidance.h"
#include "game/world/records/Maintenance.h"
#include "game/world/records/MiniGames.h"
#include "game/world/records/News.h"
#include "game/world/records/OldShop.h"
#include "game/world/records/Rankings.h"
#include "game/world/records/Research.h"
#include "game/world/records/Services.h"
#include "game/world/records/Shop.h"
#include "game/world/records/StaffDashboard.h"
#include "game/world/records/Subsidiaries.h"
#include "localserver/world/Tables.h"

namespace Local {

// ---------------------------------------------------------------- The words

namespace {

// The order is that of the cells in a row: cell 0 is the English key, and a translation is found
// by the index of its language. Translate and TranslateReply both count on English being first.
constexpr std::string_view WordColumns[] = {"en", "fr", "es", "de", "it", "pt", "id", "ru"};

// Each row keeps all its cells, English included, so a column's index serves for it directly.
// std::less<> lets exact be searched by a string_view without making a string.
struct Phrasebook {
  std::map<std::string, Cells, std::less<>> exact;
  std::vector<Cells> patterns;
};

const Phrasebook& ThePhrasebook() {
  static const Phrasebook book = [] {
    Phrasebook read;
    for (const std::string& file : TablesIn("words")) {
      for (const Cells& row : ReadTable(file.c_str())) {
        // Translate takes row[column] without a check, so a short row must be stopped here.
        if (row.size() != std::size(WordColumns)) throw std::runtime_error("Not one cell a language: " + row[0]);
        if (row[0].find('{') != std::string::npos) {
          read.patterns.push_back(row);
        } else if (!read.exact.emplace(row[0], row).second) {
          throw std::runtime_error("Translated twice: " + row[0]);
        }
      }
    }
    return read;
  }();
  return book;
}

// A gap of a pattern is {name}, {number} or {words}. Only the last is translated in its turn.
std::optional<std::string> FillGap(std::string_view gap, std::string_view text, std::string_view locale) {
  // If the inner text has no translation, the gap counts as not filled and FitPattern tries a
  // longer one.
  if (gap == "{words}") return Translate(text, locale);
  if (gap == "{number}" && !Engine::ParseInt64(text)) return std::nullopt;
  return std::string(text);
}

// What stands in the pattern's gaps, if the whole text fits it.
std::optional<Cells> FitPattern(std::string_view pattern, std::string_view text, std::string_view locale) {
  const std::size_t open = pattern.find('{');
  // An empty list means that the text fits without gaps; no value means that it doesn't fit.
  if (open == std::string_view::npos) return pattern == text ? std::optional(Cells()) : std::nullopt;
  if (!text.starts_with(pattern.substr(0, open))) return std::nullopt;
  if (!text.ends_with(pattern.substr(pattern.rfind('}') + 1))) return std::nullopt;

  const std::size_t close = pattern.find('}', open) + 1;
  // A gap takes at least one character, and the shortest that lets the rest fit wins. With "{name}
  // has {number} seats" and "A has B has 5 seats", "A" is tried first, but then "B has 5" would
  // have to be the number; the search goes on until "A has B" and "5" fit.
  for (std::size_t end = open + 1; end <= text.size(); ++end) {
    std::optional<Cells> gaps = FitPattern(pattern.substr(close), text.substr(end), locale);
    if (!gaps) continue;
    if (const auto filled = FillGap(pattern.substr(open, close - open), text.substr(open, end - open), locale)) {
      // The gaps behind this one are already in the list, so it goes in front to keep the order of
      // the pattern.
      gaps->insert(gaps->begin(), *filled);
      return gaps;
    }
  }
  return std::nullopt;
}

}  // namespace

std::optional<std::string> Translate(std::string_view english, std::string_view locale) {
  const auto column = static_cast<std::size_t>(std::ranges::find(WordColumns, locale) - std::begin(WordColumns));
  // A locale that isn't in WordColumns gives the index past the end; English needs no translation.
  if (english.empty() || column == 0 || column == std::size(WordColumns)) return std::nullopt;
  const Phrasebook& book = ThePhrasebook();
  // An exact entry goes before the patterns; among those, the first row that fits wins.
  if (const auto found = book.exact.find(english); found != book.exact.end()) return found->second[column];
  for (const Cells& row : book.patterns) {
    if (const auto gaps = FitPattern(row[0], english, locale)) {
      return Engine::FormatWith(row[column], std::vector<Engine::FormatArgument>(gaps->begin(), gaps->end()));
    }
  }
  return std::nullopt;
}

// ---------------------------------------------------------------- Where they stand

namespace {

using WordingVisitor = std::function<void(std::string&)>;
using WordingsOfRecord = std::function<void(void* record, const WordingVisitor&)>;
using WordedRecord = std::pair<const std::type_index, WordingsOfRecord>;

template <class Record, class... Texts>
WordedRecord Worded(Texts Record::*... fields) {
  // The field pointers are copied into the function, which outlives this call. Its void* must
  // point to a Record, which holds as long as the function is looked up by this very typeid.
  return {typeid(Record),
          [=](void* record, const WordingVisitor& visit) { (visit(static_cast<Record*>(record)->*fields), ...); }};
}

template <class Record>
WordedRecord WordedBy(void (*find)(Record&, const WordingVisitor&)) {
  // For records in which the value of another field decides whether a text may be visited.
  return {typeid(Record),
          [=](void* record, const WordingVisitor& visit) { find(*static_cast<Record*>(record), visit); }};
}

// An aircraft's delivery is labelled with what the player called it.
void WordingsOfDelivery(APIJSON::EVENT::Event& event, const WordingVisitor& visit) {
  constexpr std::string_view worded[] = {"research", "mafia", "iataTraining", "loan"};
  if (std::ranges::count(worded, event.type) != 0) visit(event.label);
}

// The lines of all other categories are labelled with the name of an aircraft, a livery, a bank or the airline.
void WordingsOfStatement(APIJSON::FINANCES::StatementPeriode& page, const WordingVisitor& visit) {
  // These are compared as beginnings: "tax" takes in every name that starts so, while "staff."
  // asks for the dot too.
  constexpr std::string_view worded[] = {"research.",    "staff.",  "flight.", "tax",
                                         "aircraft.buy", "agenda.", "shop",    "season"};
  for (auto& line : page.statements) {
    visit(line.categoryname);
    // The line has only the id of its category; what is compared with worded is the category's
    // name. When the page doesn't list that id, line.name stays as it is, though categoryname has
    // been visited.
    const auto category = std::ranges::find(page.categories, line.categoryid, &APIJSON::FINANCES::Category::id);
    if (category == page.categories.end()) continue;
    if (std::ranges::any_of(worded, [&](auto key) { return category->name.starts_with(key); })) visit(line.name);
  }
}

// All other roles bear the names that players gave them.
namespace Alliances = APIJSON::ALLIANCE::CV_JSON_Alliance;
void WordingsOfRole(Alliances::Role& role, const WordingVisitor& visit) {
  if (role.IsDefaultAndNotDirector()) visit(role.name);
}
void WordingsOfMember(Alliances::Member& member, const WordingVisitor& visit) {
  // The sign of the id has to tell here, since a member carries just the id and the name of its
  // role.
  if (member.roleId < 0) visit(member.roleName);
}

// The choices of an election are members.
void WordingsOfVote(APIJSON::VOTES::VoteRaw& vote, const WordingVisitor& visit) {
  if (vote.typeKey == "leader") return;
  for (auto& choice : vote.choices) visit(choice.label);
}

// A record type has one entry. A second one for the same type would be dropped without notice, so
// further fields belong in the entry that is there. A string that no entry names is left alone.
const std::unordered_map<std::type_index, WordingsOfRecord>& WordedRecords() {
  using namespace APIJSON;
  static const std::unordered_map<std::type_index, WordingsOfRecord> records{
      Worded(&GLOBAL::BaseMessage::message, &GLOBAL::BaseMessage::fullErrorMessage),
      Worded(&GLOBAL::Objective::label),
      Worded(&AGENDA::Achievement::objectiveName, &AGENDA::Achievement::description, &AGENDA::Achievement::libele),
      Worded(&AIRLINE::Options::label),
      Worded(&AIRLINE::RankingsMagnate::message),
      Worded(&RANKINGMAGNATESEASON::Badge::title),
      Worded(&SlotCockpitGame::Winnings::label),
      Worded(&SlotCockpitGame::Gain::gainLabel),
      Worded(&SlotCockpitGame::ExceptionalEvent::label),
      Worded(&SlotCockpitGame::SpecialEvent::label),
      WordedBy(&WordingsOfDelivery),

      Worded(&RESEARCH::ResearchProfile::description),
      Worded(&RESEARCH::Item::title, &RESEARCH::Item::subtitle, &RESEARCH::Item::description),
      Worded(&RESEARCH::Step::name),
      Worded(&RESEARCH::ResearchEffect::name),

      Worded(&SERVICES::Carac::label, &SERVICES::Carac::description),
      Worded(&SERVICES_3_0::Carac::label, &SERVICES_3_0::Carac::description),
      Worded(&SERVICES_3_0::Service::label),
      Worded(&SERVICES_3_0::Bonus::label, &SERVICES_3_0::Bonus::description),

      Worded(&IATA::IATAStaffCoursesTree::label, &IATA::IATAStaffCoursesTree::description),
      Worded(&IATA::IATACourses::label),
      Worded(&IATA::IATACarac::label),
      Worded(&IATA::SalaryGrid::label),
      Worded(&IATA::Workers::label),

      Worded(&HUBS::CaracCategory::label),
      Worded(&HUBS::IataCarac::label, &HUBS::IataCarac::description),
      Worded(&HUBS::IataCaracLight::label),
      Worded(&HUBS::Staff::label),
      Worded(&HUBS::Level::label),
      Worded(&HUBS::CourseData::label),

      Worded(&MAINTENANCE::IncidentModel::label),

      Worded(&Shop::CategoryRaw::name),
      Worded(&Shop::SubCategoryRaw::name),
      Worded(&Shop::OfferRaw::title, &Shop::OfferRaw::description),
      Worded(&Shop::ContentRaw::labelLong, &Shop::ContentRaw::labelShort),
      Worded(&Shop::BeforePromo::labelLong),
      Worded(&OLD_SHOP::CurrentBonus::label),
      Worded(&OLD_SHOP::CARDHOLDER::CardHolder::title),
      Worded(&OLD_SHOP::CARDHOLDER::CardHolderBonus::label),
      Worded(&OLD_SHOP::CARDHOLDER::BonusesActivated::label),
      Worded(&API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventGiftEffect::label),

      Worded(&ALERTS::WordOfTheDay::message),
      Worded(&GAZETTE::GazetteObject::title, &GAZETTE::GazetteObject::subTitle, &GAZETTE::GazetteObject::description),
      Worded(&GAZETTE::GazetteReaction::title, &GAZETTE::GazetteReaction::bonusLabel,
             &GAZETTE::GazetteReaction::targetLabel, &GAZETTE::GazetteReaction::validationText),
      Worded(&GAZETTE::GazetteBonus::element, &GAZETTE::GazetteBonus::detail),
      Worded(&GUIDED_TOUR::Funnel::Step::message),

      Worded(&FINANCES::Bank::description),
      Worded(&FINANCES::AccountingTranslation::translation),
      WordedBy(&WordingsOfStatement),

      Worded(&Alliances::Permission::description),
      WordedBy(&WordingsOfRole),
      WordedBy(&WordingsOfMember),
      WordedBy(&WordingsOfVote),
      Worded(&Alliances::AllianceFinanceHistoryElement::title),
      Worded(&Alliances::MarketingCampaignCardEffect::label),
  };
  return records;
}

void VisitRecord(const Engine::Table& table, void* record, const WordingVisitor& visit) {
  // The lookup goes by the table's own id, so each level of inheritance brings its own entry: a
  // reply derived from BaseMessage gets its message visited when the walk reaches that base. Base
  // and fields are found by byte offsets, so record must point to exactly the type that table
  // describes.
  if (const auto found = WordedRecords().find(*table.id); found != WordedRecords().end()) found->second(record, visit);
  auto* const bytes = static_cast<std::byte*>(record);
  if (table.base) VisitRecord(*table.base, bytes + table.baseOffset, visit);
  for (const Engine::Field& field : table.fields) ForEachWording(*field.type, bytes + field.offset, visit);
}

}  // namespace

// Lists and optionals hand out their parts only to be read, but the reply that holds them is ours to change.
void ForEachWording(const Engine::Type& type, void* reply, const WordingVisitor& visit) {
  // A string, a number or another plain value ends the walk here; strings are reached only through
  // the entry of the record that holds them.
  if (type.kind == Engine::Kind::Record) {
    VisitRecord(type.table(), reply, visit);
  } else if (type.kind == Engine::Kind::List) {
    for (std::size_t i = 0; i < type.list->count(reply); ++i) {
      ForEachWording(*type.element, const_cast<void*>(type.list->at(reply, i)), visit);
    }
  } else if (type.kind == Engine::Kind::Optional) {
    // An empty optional gives null and is passed over.
    if (const void* part = type.optional->get(reply)) ForEachWording(*type.element, const_cast<void*>(part), visit);
  }
}

void TranslateReply(const Engine::Type& type, void* reply, std::string_view locale) {
  if (locale == WordColumns[0]) return;
  ForEachWording(type, reply, [locale](std::string& text) {
    if (auto translated = Translate(text, locale)) text = std::move(*translated);
  });
}

}  // namespace Local
