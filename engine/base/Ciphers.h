#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>

// Bytes are kept in std::string.
namespace Engine {

class CipherError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// AES-256 in CBC mode with PKCS#7 padding: a key of 32 bytes, an initialisation vector of 16. Throws CipherError when
// their sizes are others, or when the bytes, the key or the padding don't fit.
std::string EncryptAes(std::string_view plain, std::string_view key, std::string_view vector);
std::string DecryptAes(std::string_view cipher, std::string_view key, std::string_view vector);

// Digests as raw bytes; ToHex writes them.
std::string Sha256(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Md5(std::string_view bytes);
std::string ToHex(std::string_view bytes);  // lower case

// With padding. Decoding passes over white space and throws CipherError for anything else that isn't Base64.
std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);

// Bytes derived from a pass phrase with SHA-1 and no salt: PBKDF1, which ends after 20 bytes, carried on by hashing
// its last state behind a running number. What was stored under such keys can be read with nothing else.
std::string BytesFromPassPhrase(std::string_view passPhrase, std::size_t count, int iterations = 100);

}  // namespace Engine
