/*
 * Enciphers texts with AES and writes them as Base64, signs lists of strings with MD5, and packs a
 * login with its password into one text. Encrypt and Decrypt derive the key in the same way and
 * take the same vector from ConnectionSettings, so they have to be changed together.
 */
#include "game/foundation/text/Secrets.h"

#include "engine/base/Ciphers.h"
#include "game/foundation/Engine.h"
#include "game/foundation/settings/ConnectionSettings.h"

namespace {

// In bytes, which makes the cipher AES-256.
constexpr std::size_t KeySize = 32;

const ConnectionSettings& Settings() { return Single<ConnectionSettings>(); }

}  // namespace

std::string StringCipher::Encrypt(std::string_view plainText, std::string_view passPhrase) {
  const std::string key = Engine::BytesFromPassPhrase(passPhrase, KeySize);
  return Engine::ToBase64(Engine::EncryptAes(plainText, key, Settings().loginVector));
}

std::string StringCipher::Decrypt(std::string_view cipherText, std::string_view passPhrase) {
  const std::string key = Engine::BytesFromPassPhrase(passPhrase, KeySize);
  return Engine::DecryptAes(Engine::FromBase64(cipherText), key, Settings().loginVector);
}

namespace CVTools {

std::string HashStringArray(const std::vector<std::string>& strings) {
  // Always 32 hex characters, however many strings there are.
  return Engine::ToHex(Engine::Md5(Join(strings, "")));
}

std::string Base64Encode(std::string_view toEncode) { return Engine::ToBase64(toEncode); }
std::string Base64Decode(std::string_view base64ToDecode) { return Engine::FromBase64(base64ToDecode); }

std::string GetEncryptedLoginData(std::string_view login, std::string_view password) {
  // Base64 has no ';', so the last one is the boundary: "a;b" with its password comes apart at the
  // second.
  return std::string(login) + ";" + StringCipher::Encrypt(password, Settings().loginPassPhrase);
}

std::pair<std::string, std::string> GetDecryptedLoginData(std::string_view encryptedCredentials) {
  const std::size_t end = encryptedCredentials.rfind(';');  // a login may hold one itself
  // The same exception as for a failed deciphering, so callers have one to catch.
  if (end == std::string_view::npos) throw Engine::CipherError("A stored login without its password");
  return {std::string(encryptedCredentials.substr(0, end)),
          StringCipher::Decrypt(encryptedCredentials.substr(end + 1), Settings().loginPassPhrase)};
}

}  // namespace CVTools
