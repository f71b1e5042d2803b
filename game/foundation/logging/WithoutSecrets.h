#pragma once

#include <string>
#include <string_view>

// For logs, crash keys and analytics: tokens, passwords and the client's secret become "***", in an address, a form,
// a JSON text or a page that quotes one of them.
std::string WithoutSecrets(std::string_view text);

// The address without those fields of its query, for whoever stands outside the game.
std::string WithoutSecretFields(std::string_view url);
