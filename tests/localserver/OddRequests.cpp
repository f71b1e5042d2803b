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

// Whether it looks at more than who calls, or hands that on.
bool ReadsFields(const std::string& sources, const std::string& function) {
  static const Engine::Regex reading(R"r(visit\.[\w.]+\("|[( ]visit[,)])r");
  const std::size_t begin = sources.find("{", sources.find(" " + function + "(Visit&"));
  return reading.IsIn(sources.substr(begin, sources.find("\n}", begin) - begin));
}

// From the sources: whatever may be the name of a field there is one of each call in that folder that reads any.
std::vector<KnownCall> KnownCalls() {
  std::map<Engine::Path, std::string> folders;
  for (const auto& file : std::filesystem::recursive_directory_iterator("localserver")) {
    if (file.path().extension() == ".cpp") folders[file.path().parent_path()] += Engine::ReadFile(file).value();
  }
  const Engine::Regex answer(R"r(ANSWER(_ANYBODY)?\("(GET|POST) ([^"]+)", (\w+))r");
  const Engine::Regex name(R"r((?:\(|visit, )"([a-z][A-Za-z_]+(?:\[\])?)")r");
  std::vector<KnownCall> calls;
  for (const auto& [folder, sources] : folders) {
    std::set<std::string> fields;
    for (const auto& found : name.All(sources)) fields.insert(found.GroupText(0));
    for (const auto& found : answer.All(sources)) {
      const auto method = found.GroupText(1) == "GET" ? Engine::HttpMethod::Get : Engine::HttpMethod::Post;
      calls.push_back({method, found.GroupText(2), found.GroupText(0).empty(),
                       ReadsFields(sources, found.GroupText(3)) ? fields : std::set<std::string>()});
    }
  }
  // A password takes its time, and so do the world and a picture, which have no fields. Nor have those that end an
  // airline or its login, which all others need.
  const std::set<std::string> leftOut{"/oauth/v2/token", "/duv/world", "/account/deleteTokens", "/account/reset",
                                      "/account/soft_delete"};
  std::erase_if(calls, [&](const KnownCall& call) {
    return leftOut.contains(call.path) || (call.path.ends_with(".png") && !Contains(call.path, "*"));
  });
  // The orders come last: they may sell what the others look at.
  std::ranges::stable_sort(calls, {}, &KnownCall::method);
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
  visitor.PlayAirline(R"("hubs":[{"id":7,"iata":"CDG"}],"routes":[{"to":"JFK"}],"aircraft":[{"id":8}],
                         "alliance":{"acronym":"AUR"})");
  const std::string base = visitor.base;
  const std::vector<std::string> values = OddValues();
  ExpectedErrors errors;
  for (const KnownCall& call : KnownCalls()) {
    // Each field has each value once, beside others in the other fields.
    const std::size_t rounds = call.fields.empty() && !Contains(call.path, "*") ? 1 : values.size();
    for (std::size_t round = 0; round < rounds; ++round) {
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
      ASSERT_NE(visitor.lastStatus, 202) << call.path << " has ended the login";
    }
  }
  EXPECT_THAT(errors.texts, testing::IsEmpty());
}

}  // namespace
