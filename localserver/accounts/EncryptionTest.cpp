// Developers ask whether this server understands what their client enciphers.
#include <tuple>

#include "engine/base/Ciphers.h"
#include "game/api/PayloadEncryption.h"
#include "game/world/records/ApiTest.h"
#include "localserver/Answers.h"

namespace Local {
namespace {

using APIJSON::TEST::ApiTestResult;

ApiTestResult TestEncryption(Visit& visit) {
  ApiTestResult result;
  result.ssl_parameters = {16, "aes-256-cbc", "sha256"};
  // The caller's own key is used below, not the server's key that Decipher takes.
  result.decoded.key = visit.Text("key");
  try {
    // The full hash carries both the enciphered text and its initialization vector; they are told
    // back separately in Base64, so that a developer can see at which step his client differs.
    const auto [cipher, vector] = OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb(visit.Text("fullHash"));
    result.decoded.base64hash = Engine::ToBase64(cipher);
    result.decoded.hash = Engine::ToHex(cipher);
    result.decoded.base64Iv = Engine::ToBase64(vector);
    result.decoded.decryptedData = OpenSSLEncryptionUtils::DecryptString(cipher, result.decoded.key, vector);
  } catch (const std::runtime_error&) {  // bad Base64 or key
    throw Refusal("This text can't be deciphered");
  }
  result.example.exampleKey = result.decoded.key;
  result.example.exampleMessage = "Clear skies";
  // The other direction: a known message under the same key, for the client to decipher. A new
  // vector may come with it, so both parts are told.
  std::tie(result.example.exampleBase64Hash, result.example.exampleBase64Iv) =
      OpenSSLEncryptionUtils::EncryptString(result.example.exampleMessage, result.example.exampleKey);
  return result;
}
ANSWER("POST /test/ssl", TestEncryption)

}  // namespace
}  // namespace Local
