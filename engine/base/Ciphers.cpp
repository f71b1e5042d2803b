#include "engine/base/Ciphers.h"

#include <openssl/evp.h>

#include <memory>

namespace Engine {
namespace {

using Byte = unsigned char;

const Byte* In(std::string_view bytes) { return reinterpret_cast<const Byte*>(bytes.data()); }
Byte* Out(std::string& bytes, std::size_t from = 0) { return reinterpret_cast<Byte*>(bytes.data()) + from; }

std::string Aes(std::string_view input, std::string_view key, std::string_view vector, bool encrypt) {
  if (key.size() != 32 || vector.size() != 16) throw CipherError("A key has 32 bytes, an initialisation vector 16");
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  std::string output(input.size() + 16, '\0');
  int body = 0;
  int rest = 0;
  const bool done =
      EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, In(key), In(vector), encrypt ? 1 : 0) == 1 &&
      EVP_CipherUpdate(context.get(), Out(output), &body, In(input), static_cast<int>(input.size())) == 1 &&
      EVP_CipherFinal_ex(context.get(), Out(output, body), &rest) == 1;
  if (!done) throw CipherError("The bytes can't be deciphered with this key");
  output.resize(body + rest);
  return output;
}

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
  std::string digest(EVP_MD_get_size(kind), '\0');
  if (EVP_Digest(bytes.data(), bytes.size(), Out(digest), nullptr, kind, nullptr) != 1) {
    throw CipherError("This digest is switched off on this machine");
  }
  return digest;
}

constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string EncryptAes(std::string_view plain, std::string_view key, std::string_view vector) {
  return Aes(plain, key, vector, true);
}

std::string DecryptAes(std::string_view cipher, std::string_view key, std::string_view vector) {
  return Aes(cipher, key, vector, false);
}

std::string Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }
std::string Sha1(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }
std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }

std::string ToHex(std::string_view bytes) {
  std::string text;
  for (const char byte : bytes) {
    text += "0123456789abcdef"[static_cast<Byte>(byte) >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string ToBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(EVP_EncodeBlock(Out(text), In(bytes), static_cast<int>(bytes.size())));
  return text;
}

std::string FromBase64(std::string_view text) {
  std::string bytes;
  std::uint32_t bits = 0;
  int digits = 0;
  int padding = 0;
  for (const char c : text) {
    if (std::string_view(" \t\r\n").find(c) != std::string_view::npos) continue;
    const std::size_t value = Base64Digits.find(c);
    const bool pads = c == '=' && digits % 4 >= 2;
    if (!pads && (value == std::string_view::npos || padding > 0)) throw CipherError("This is no Base64");
    padding += pads ? 1 : 0;
    bits = bits << 6 | (pads ? 0 : static_cast<std::uint32_t>(value));
    if (++digits % 4 != 0) continue;
    for (int byte = 2; byte >= padding; --byte) bytes += static_cast<char>(bits >> (8 * byte));
  }
  if (digits % 4 != 0) throw CipherError("This Base64 was cut short");
  return bytes;
}

std::string BytesFromPassPhrase(std::string_view passPhrase, std::size_t count, int iterations) {
  std::string state = Sha1(passPhrase);
  for (int i = 2; i < iterations; ++i) state = Sha1(state);
  std::string bytes = Sha1(state);
  for (int block = 1; bytes.size() < count; ++block) bytes += Sha1(std::to_string(block) + state);
  bytes.resize(count);
  return bytes;
}

}  // namespace Engine
