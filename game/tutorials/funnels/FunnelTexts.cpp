/*
 * Fills the texts of a funnel with figures that arrive separately. A door takes each key and value
 * into the shared storage, and the replacement later looks up the words of a text there. Keys must
 * be stored with their leading #, because the words are looked up with it.
 */
#include "game/tutorials/funnels/FunnelTexts.h"

#include <cctype>
#include <vector>

#include "game/api/Doors.h"
#include "game/foundation/logging/Logs.h"

std::string FunnelDataToDisplayStorage::GetData(std::string_view key) const {
  const std::string* data = _data.Find(key);
  return data ? *data : "";
}

namespace {

std::vector<std::string> TokensOf(std::string_view text) {
  // The cast matters: isalnum is undefined for a negative char, which a byte of a UTF-8 letter can
  // be.
  const auto isOfWord = [](char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; };
  std::vector<std::string> tokens;
  // From "Pay #COST now, # 2" this takes "#COST": the comma and the space end a word, and a # with
  // nothing after it is passed over.
  for (std::size_t start = text.find('#'); start != std::string_view::npos; start = text.find('#', start + 1)) {
    std::size_t end = start + 1;
    while (end < text.size() && isOfWord(text[end])) ++end;
    if (end > start + 1) tokens.emplace_back(text.substr(start, end - start));
  }
  return tokens;
}

// The server's replies bring the figures, whichever screen has asked.
class FunnelTextsDoor : public Component {
  FIELDS(FunnelTextsDoor, Component)
  void OnCreated() override {
    Doors::StoreFunnelText.Open(Lifetime(), [](std::string_view key, std::string_view value) {
      Single<FunnelDataToDisplayStorage>().Store(key, value);
    });
  }
};
COMPONENT(FunnelTextsDoor)

}  // namespace

std::string TeachingFunnelUtils::ReplaceFunnelTextWithLocalData(std::string text) {
  // The words are copies taken before the loop, so text can be reassigned inside it, and a #
  // within an inserted figure isn't looked up in turn.
  for (const std::string& token : TokensOf(text)) {
    const std::string data = Single<FunnelDataToDisplayStorage>().GetData(token);
    if (IsBlank(data)) {
      Logs::Funnel.Error().Write(Format("Couldn't find data for key {0}. Cannot replace the key by its value.", token));
    } else {
      text = ReplaceAll(text, token, data);
    }
  }
  return text;
}
