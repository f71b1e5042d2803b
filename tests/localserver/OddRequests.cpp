#include <gmock/gmock.h>

#include <map>
#include <set>

#include "tests/engine/device/ExpectedErrors.h"
#include "tests/localserver/Visitor.h"

namespace {

struct KnownCall {
  Engine::HttpMethod method;
  std::string path;
  bool isOfAirline;
  std::set<std::string> fields;
};

// From the sources: whatever may be the name of a field there is one of each call in that folder.
std::vector<KnownCall> KnownCalls() {
  std::map<Engine::Path, std::string> folders;
  for (const auto& file : std::filesystem::recursive_directory_iterator("localserver")) {
    if (file.path().extension() == ".cpp") folders[file.path().parent_path()] += Engine::ReadFile(file).value();
  }
  const Engine::Regex answer(R"r(ANSWER(_ANYBODY)?\("(GET|POST) ([^"]+)")r"), name(R"r("([a-z][A-Za-z_]+(?:\[\])?)")r");
  std::vector<KnownCall> calls;
  for (const auto& [folder, sources] : folders) {
    std::set<std::string> fields;
    for (const auto& found : name.All(sources)) fields.insert(found.GroupText(0));
    for (const auto& found : answer.All(sources)) {
      const auto method = found.GroupText(1) == "GET" ? Engine::HttpMethod::Get : Engine::HttpMethod::Post;
      calls.push_back({method, found.GroupText(2), found.GroupText(0).empty(), fields});
    }
  }
  // A password takes its time, and so do the world and a picture, which have no fields.
  std::erase_if(calls, [](const KnownCall& call) {
    return call.path == "/oauth/v2/token" || call.path == "/duv/world" ||
           (call.path.ends_with(".png") && !Contains(call.path, "*"));
  });
  return calls;
}

std::vector<std::string> OddValues() {
  std::vector<std::string> values = Split(
      "|0|1|2|7|8|-1|+5|007|1.5|1e9|NaN|2147483647|-2147483648|2147483648|99999999999999999999|1,2|,|true|null|a|"
      " |é✈️|%s|*|CDG|en|a@b.c|2024-02-30 25:61:61|'; DROP TABLE rows|../../README.md|a\\b|\"|<b>|"
      R"({|{}|[]|[{}]|[null]|[{"id":-1}]|{"a":[{"id":"x"}]})",
      "|");
  values.push_back(std::string(1000, '['));
  return values;
}

TEST(OddRequests, AreAnsweredOrRefusedWithoutAFailure) {
  Visitor visitor;
  const auto play = [&] {
    visitor.PlayAirline(R"("hubs":[{"id":7,"iata":"CDG"}],"routes":[{"to":"JFK"}],"aircraft":[{"id":8}],
                           "alliance":{"acronym":"AUR"})");
    return visitor.base;
  };
  std::string base = play();
  const std::vector<std::string> values = OddValues();
  ExpectedErrors errors;
  for (const KnownCall& call : KnownCalls()) {
    // Each field has each value once, beside others in the other fields.
    for (std::size_t round = 0; round < values.size(); ++round) {
      std::size_t place = round;
      const auto next = [&]() -> const std::string& { return values[(place += 7) % values.size()]; };
      std::vector<std::string> words = Split(call.path, "/");
      for (std::string& word : words) {
        if (word.starts_with('*')) word = Engine::EscapeUrlPart(next());
      }
      Engine::WebForm form;
      for (const std::string& field : call.fields) form.Add(field, next());
      visitor.base = call.isOfAirline ? base : "";
      visitor.Ask(call.method, Join(words, "/"), form);
      if (visitor.lastStatus != 202) continue;
      base = play();  // the call has ended the login
      break;
    }
  }
  EXPECT_THAT(errors.texts, testing::IsEmpty());
}

}  // namespace
