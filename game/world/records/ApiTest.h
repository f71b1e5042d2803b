#pragma once

#include <string>

#include "game/world/records/Envelope.h"

// What a server understands of a text that was enciphered for it.
namespace APIJSON::TEST {

struct SSLParameters {
  int ivLength = 0;
  std::string cipher;
  std::string key_type;

  FIELDS(SSLParameters, void, ivLength, cipher, key_type)
};

// Enciphered by the server itself, to compare.
struct Example {
  std::string exampleKey;
  std::string exampleBase64Iv;
  std::string exampleMessage;
  std::string exampleBase64Hash;

  FIELDS(Example, void, exampleKey, exampleBase64Iv, exampleMessage, exampleBase64Hash)
};

struct Decoded {
  std::string key;
  std::string base64hash;
  std::string hash;
  std::string base64Iv;
  std::string decryptedData;

  FIELDS(Decoded, void, key, base64hash, hash, base64Iv, decryptedData)
};

struct ApiTestResult : GLOBAL::BaseMessage {
  SSLParameters ssl_parameters;
  Example example;
  Decoded decoded;

  FIELDS(ApiTestResult, GLOBAL::BaseMessage, ssl_parameters, example, decoded)
};

}  // namespace APIJSON::TEST
