/*
 * Enciphers text with AES for form fields and joins the result into one string for the server.
 * GetEncryptedFullHash picks a key by server, has EncryptString encipher the text, and puts cipher
 * and vector together. GetCipherAndIvFromFullHashWeb undoes the joining and gives the bytes that
 * DecryptString takes.
 */
#include "game/api/PayloadEncryption.h"

#include "engine/base/Ciphers.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"

namespace OpenSSLEncryptionUtils {

constexpr std::size_t VectorLength = 16;

// The hash is 32 bytes long whatever the length of the text, which is a valid AES key size.
std::string ConvertKey(std::string_view keyText) { return Engine::Sha256(Engine::ToAscii(keyText)); }

std::pair<std::string, std::string> EncryptString(std::string_view plainText, std::string_view keyString,
                                                  std::string iv) {
  // A new random vector makes the same text encipher differently each time, so the vector has to
  // travel with the cipher.
  if (iv.empty()) iv = Engine::SecretBytes(VectorLength);
  const std::string cipher = Engine::EncryptAes(Engine::ToAscii(plainText), ConvertKey(keyString), iv);
  return {Engine::ToBase64(cipher), Engine::ToBase64(iv)};
}

std::string DecryptString(std::string_view cipherBytes, std::string_view keyString, std::string_view iv) {
  return Engine::DecryptAes(cipherBytes, ConvertKey(keyString), iv);
}

}  // namespace OpenSSLEncryptionUtils

namespace OpenSSLEncryptionWebAPIUtils {

std::string GetFullHashForWebAPI(std::string_view base64Cipher, std::string_view base64Iv) {
  return std::string(base64Cipher).append(Separator).append(base64Iv);
}

std::pair<std::string, std::string> GetCipherAndIvFromFullHashWeb(std::string_view fullHash) {
  // Base64 has no colon, so the first separator is the right one: "QUI=::Q0Q=" gives the bytes
  // "AB" and "CD".
  const std::size_t separator = fullHash.find(Separator);
  if (separator == std::string_view::npos) throw Engine::CipherError("The enciphered text has no vector");
  return {Engine::FromBase64(fullHash.substr(0, separator)),
          Engine::FromBase64(fullHash.substr(separator + Separator.size()))};
}

const std::string& GetEncryptionKey(GameServer server) {
  const ConnectionSettings& settings = Single<ConnectionSettings>();
  // Every server but Preprod gets the production key, Authentification included.
  return server == GameServer::Preprod ? settings.preprodServerKey : settings.prodServerKey;
}

std::string GetEncryptedFullHash(std::string_view plainText) {
  const bool isPreprod = Contains(Single<API_CV_Info>().BASE_URL(), "ppd");
  return GetEncryptedFullHash(plainText, isPreprod ? GameServer::Preprod : GameServer::Prod);
}

std::string GetEncryptedFullHash(std::string_view plainText, GameServer gameServer) {
  return GetEncryptedFullHash(plainText, GetEncryptionKey(gameServer));
}

std::string GetEncryptedFullHash(std::string_view plainText, std::string_view key) {
  const auto [cipher, iv] = OpenSSLEncryptionUtils::EncryptString(plainText, key);
  return GetFullHashForWebAPI(cipher, iv);
}

}  // namespace OpenSSLEncryptionWebAPIUtils
