#include "engine/ui/Graphic.h"
#include "game/api/PayloadEncryption.h"
#include "game/api/ServerCall.h"
#include "game/foundation/logging/Logs.h"
#include "game/startup/testers/FastAuthenticators.h"
#include "game/world/records/ApiTest.h"

namespace {

// Whether the game and its server encipher alike.
class SSLDebugFastAuthentificator : public FastAuthentificatorBase {
 public:
  FIELDS(SSLDebugFastAuthentificator, FastAuthentificatorBase, _message, _messageKey, _testKey, _result)

 protected:
  void OnStart() override {
    const auto [cipher, vector] = OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb(_message);
    Logs::Web.Write("Try to decrypt message. Result: " +
                    OpenSSLEncryptionUtils::DecryptString(cipher, _messageKey, vector));
  }

  void OnAuthentificationDone() override {
    static constexpr Api::ServerCall<APIJSON::TEST::ApiTestResult(std::string key, std::string fullHash)> call{
        "ApiSSLTest", "POST /test/ssl", "key={0}&fullHash={1}", {.loader = false}};
    call(_testKey, OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash("L'encryption va-t-elle marcher?", _testKey)) |
        Subscribe(
            Lifetime(),
            [this] {
              Logs::Web.Write("SSL API test success");
              _result->SetText("Encryption works");
            },
            [](const std::exception_ptr& error) { Logs::Web.Exception(error).Write(); });
  }

 private:
  std::string _message;
  std::string _messageKey;
  std::string _testKey;
  Ref<Engine::Label> _result;
};
COMPONENT(SSLDebugFastAuthentificator)

}  // namespace
