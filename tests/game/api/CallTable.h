#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/reflect/Json.h"
#include "game/world/records/Envelope.h"

// One call: how the server must see it, and the sample in tests/replies/ that answers it.
struct CallCase {
  std::string row;     // its request id, then how it differs from most: "HUBS_Favorite, no loader, repeats"
  std::string asked;   // "POST /hub/sell hubId=3&assignAircraftToHubId=4"
  std::string sample;  // empty: only the envelope
  std::function<void(std::function<void()> onReply)> send;
  Engine::JsonDifferences (*readStrictly)(std::string_view text);
  bool hasEnvelope;
};

std::string ReplyOf(const CallCase& call);

template <class Reply, class Send>
CallCase Asks(std::string row, std::string asked, std::string sample, Send send) {
  return {std::move(row),
          std::move(asked),
          std::move(sample),
          [send](std::function<void()> onReply) { send() | Subscribe(std::move(onReply)); },
          [](std::string_view text) {
            Reply reply;
            return Engine::FromJsonStrictly(text, reply);
          },
          std::is_base_of_v<APIJSON::GLOBAL::BaseMessage, Reply>};
}

// The differences between a sample and the record that it fills: none, if all is well.
template <class Reply>
std::string DifferencesTo(const std::string& sample) {
  const CallCase call = Asks<Reply>("", "", sample, [] { return Observable<Reply>(); });
  return call.readStrictly(ReplyOf(call)).Text();
}

// Sends each of them in a game of its own. Samples hold every key that the server documents: one that no field takes,
// and a field that no key feeds, is misspelt on one side.
void CheckCalls(const std::vector<CallCase>& cases);
