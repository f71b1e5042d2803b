#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Texts that are kept or sent in a form that tells nothing.
namespace StringCipher {

// Base64 of the enciphered text. Who deciphers it needs the same pass phrase and the same settings: anything else
// throws Engine::CipherError.
std::string Encrypt(std::string_view plainText, std::string_view passPhrase);
std::string Decrypt(std::string_view cipherText, std::string_view passPhrase);

}  // namespace StringCipher

namespace CVTools {

// The signature of a request: what is signed, in the order that the server expects, run together.
std::string HashStringArray(const std::vector<std::string>& strings);

std::string Base64Encode(std::string_view toEncode);
std::string Base64Decode(std::string_view base64ToDecode);

// A login with its enciphered password in one text, to be stored.
std::string GetEncryptedLoginData(std::string_view login, std::string_view password);
std::pair<std::string, std::string> GetDecryptedLoginData(std::string_view encryptedCredentials);

}  // namespace CVTools
