#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/reflect/Type.h"

// The rooms write and store English. A reply is put into the account's language as it leaves.
namespace Local {

// By data/words/. None for a text or a language that isn't there.
std::optional<std::string> Translate(std::string_view english, std::string_view locale);

// Each text of a reply that may be the server's own words: never what a player typed, nor a key.
void ForEachWording(const Engine::Type& type, void* reply, const std::function<void(std::string&)>& visit);

// What has no translation stays.
void TranslateReply(const Engine::Type& type, void* reply, std::string_view locale);

}  // namespace Local
