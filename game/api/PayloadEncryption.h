#pragma once

#include <string>
#include <string_view>
#include <utility>

// A few form fields carry their JSON enciphered.
enum class GameServer { Prod, Preprod, Authentification };

namespace OpenSSLEncryptionUtils {

std::string ConvertKey(std::string_view keyText);  // 32 bytes

// The cipher and its vector, both in Base64. Without a vector it makes a random one. Characters outside ASCII become
// "?".
std::pair<std::string, std::string> EncryptString(std::string_view plainText, std::string_view keyString,
                                                  std::string iv = {});
// Throws Engine::CipherError when bytes, key and vector don't fit.
std::string DecryptString(std::string_view cipherBytes, std::string_view keyString, std::string_view iv);

}  // namespace OpenSSLEncryptionUtils

// The form in which the server takes them: the cipher, "::" and the vector.
namespace OpenSSLEncryptionWebAPIUtils {

inline constexpr std::string_view Separator = "::";

std::string GetFullHashForWebAPI(std::string_view base64Cipher, std::string_view base64Iv);
std::pair<std::string, std::string> GetCipherAndIvFromFullHashWeb(std::string_view fullHash);  // as bytes

const std::string& GetEncryptionKey(GameServer server);
std::string GetEncryptedFullHash(std::string_view plainText);  // for the game server that the player is on
std::string GetEncryptedFullHash(std::string_view plainText, GameServer gameServer);
std::string GetEncryptedFullHash(std::string_view plainText, std::string_view key);

}  // namespace OpenSSLEncryptionWebAPIUtils
