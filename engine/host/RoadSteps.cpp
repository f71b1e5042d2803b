/*
 * Turns the lines of a road into steps that can be played. Tables of forms register themselves in
 * Kinds, which must have happened before anything is read. Read then takes a file line by line:
 * Tokens parts the words, PutIn fills in what an include was given, and Understand picks the form.
 * Included files are read on the spot into the same vector, so their steps count in the indexes of
 * the road.
 */
#include "engine/host/RoadSteps.h"

#include <cctype>
#include <stdexcept>

#include "engine/base/Text.h"

namespace Engine {
namespace {

constexpr const char* SharedSteps = "tests/roads";
// The road itself has depth 0, so 16 files can be nested and an include in the last of them fails.
constexpr int DeepestInclude = 16;

// A static inside the function exists from the first call on, whichever file's table is built
// first.
std::vector<StepKind>& Kinds() {
  static std::vector<StepKind> kinds;
  return kinds;
}

struct Token {
  std::string text;
  bool isQuoted = false;  // then it is never a form's fixed word
};

// Words are parted by blanks; one in quotes may hold blanks, and \" for a quote. A # begins a comment.
std::vector<Token> Tokens(const std::string& line) {
  std::vector<Token> tokens;
  // A # counts only where a word would begin: "a#b" stays one word.
  for (std::size_t i = 0; i < line.size() && line[i] != '#';) {
    if (line[i] == ' ') {
      ++i;
      continue;
    }
    Token& token = tokens.emplace_back(Token{"", line[i] == '"'});
    if (!token.isQuoted) {
      while (i < line.size() && line[i] != ' ') token.text += line[i++];
      continue;
    }
    for (++i; i < line.size() && line[i] != '"'; ++i) {
      if (line[i] == '\\' && i + 1 < line.size()) ++i;
      token.text += line[i];
    }
    // Also steps over the closing quote; i is at the end only if there was none.
    if (i++ == line.size()) throw std::runtime_error("a quote is open");
  }
  return tokens;
}

// A part in lower case must match literally, any other takes one word, and one with "..." takes
// all that are left, at least one. Words may run out only where a bracket opens: "move WHAT [DX
// DY]" fits "move Hub" and "move Hub 5 0", but not "move Hub 5".
std::optional<Words> Fit(std::string_view form, const std::vector<Token>& tokens) {
  Words words;
  auto token = tokens.begin();
  for (const std::string& part : SplitWords(form)) {
    if (token == tokens.end()) return part.starts_with('[') ? std::optional(words) : std::nullopt;
    if (std::islower(static_cast<unsigned char>(part[0]))) {
      if (token->isQuoted || token++->text != part) return {};
      continue;
    }
    do words.all.push_back(token++->text);
    while (Contains(part, "...") && token != tokens.end());
  }
  return token == tokens.end() ? std::optional(words) : std::nullopt;
}

RoadStep Understand(const std::string& line, const std::vector<Token>& tokens) {
  if (tokens.empty()) throw std::runtime_error("this is no step");
  std::optional<RoadStep> best;
  std::vector<std::string> similar;
  for (const StepKind& kind : Kinds()) {
    if (kind.Name() != tokens[0].text) continue;
    similar.emplace_back(kind.form);
    std::optional<Words> words = Fit(kind.form, tokens);
    // Fewer free words mean that more of the line matched literally; on a tie the form registered
    // first stays. The place is left empty for Read to fill in.
    if (words && (!best || words->all.size() < best->words.all.size())) best = {"", line, kind, *std::move(words)};
  }
  if (best) return *best;
  throw std::runtime_error(similar.empty() ? "there is no such step" : "it should be: " + Join(similar, ", or: "));
}

// The folder of the including file goes before the shared one. In each, the name is tried as it
// stands, then with .steps in place of its extension.
Path IncludedFile(const Path& including, const std::string& name) {
  for (const Path& folder : {including.parent_path(), Path(SharedSteps)}) {
    for (const Path& file : {folder / name, (folder / name).replace_extension(".steps")}) {
      if (is_regular_file(file)) return file;
    }
  }
  throw std::runtime_error("there is no such file");
}

// $1 to $9 stand for the words behind the file's name.
void PutIn(const std::vector<std::string>& arguments, Token& token) {
  // A digit, comma or point behind it makes it an amount: "$5.00" and "$10" stay as they are.
  static const Regex placeholder(R"(\$([1-9])(?![0-9,.]))");
  token.text = placeholder.Replace(token.text, [&](const RegexMatch& match) {
    const auto index = static_cast<std::size_t>(match.GroupText(0)[0] - '1');
    if (index >= arguments.size()) throw std::runtime_error("nothing was given for " + match.text);
    return arguments[index];
  });
}

// An error that already names its place. The outer calls of Read pass it on unchanged instead of
// putting their own lines around it.
class Misread : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct Inclusion {
  Path file;
  std::vector<std::string> arguments = {};
  std::string from = {};
  int depth = 0;
};

void Read(const Inclusion& source, std::vector<RoadStep>& steps) {
  const auto content = ReadFile(source.file);
  if (!content) throw std::runtime_error(source.file.string() + " can't be read");
  for (int number = 0; const std::string& line : Split(*content, "\n")) {
    // Counted before empty lines are skipped, so numbers match the file. For an included line it
    // reads like "b.steps:3, from a.steps:7", and longer with each level.
    const std::string place = Format("{0}:{1}{2}", source.file.string(), ++number, source.from);
    try {
      std::vector<Token> tokens = Tokens(line);
      if (tokens.empty()) continue;
      if (source.depth > 0) {
        // Done after the line is parted, so an argument with blanks stays one word. Include lines
        // are filled in too and can hand arguments on.
        for (Token& token : tokens) PutIn(source.arguments, token);
      }
      if (auto words = Fit("include FILE [WORDS...]", tokens)) {
        if (source.depth == DeepestInclude) throw std::runtime_error("it includes itself");
        const Path file = IncludedFile(source.file, words->all[0]);
        Read({file, {words->all.begin() + 1, words->all.end()}, ", from " + place, source.depth + 1}, steps);
      } else {
        steps.emplace_back(Understand(line, tokens)).place = place;
      }
    } catch (const Misread&) {
      throw;
    } catch (const std::runtime_error& error) {
      throw Misread(Format("{0}: {1}: {2}", place, line, error.what()));
    }
  }
}

}  // namespace

// A word that was left out reads as empty, so steps can pass on optional words unasked.
std::string_view Words::operator[](std::size_t index) const {
  return index < all.size() ? std::string_view(all[index]) : std::string_view();
}

double Words::Number(std::size_t index) const {
  if (const auto number = ParseDouble((*this)[index])) return *number;
  throw std::runtime_error(AsWord((*this)[index]) + " is no number");
}

// None only if the word was left out; one that is no number still throws.
std::optional<double> Words::OptionalNumber(std::size_t index) const {
  return index < all.size() ? std::optional(Number(index)) : std::nullopt;
}

Vector2 Words::Pair(std::size_t index) const {
  if (index >= all.size()) return {};
  return {static_cast<float>(Number(index)), static_cast<float>(Number(index + 1))};
}

RoadSteps::RoadSteps(std::initializer_list<StepKind> kinds) { Kinds().insert(Kinds().end(), kinds); }

std::vector<RoadStep> ReadRoad(const Path& file) {
  std::vector<RoadStep> steps;
  Read({file}, steps);
  return steps;
}

RoadStep ReadStep(const std::string& line) { return Understand(line, Tokens(line)); }

// Tokens reads the result back as the same single word. Backslashes have to be doubled first, or
// those put before the quotes would be doubled as well.
std::string AsWord(std::string_view text) {
  return '"' + ReplaceAll(ReplaceAll(text, "\\", "\\\\"), "\"", "\\\"") + '"';
}

}  // namespace Engine
