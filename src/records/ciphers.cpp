#include "ciphers.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace {

const unsigned char* Bytes(const QByteArray& bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.constData());
}
unsigned char* Bytes(QByteArray& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

std::optional<QByteArray> Aes(bool encrypt, const QByteArray& key, const QByteArray& iv, const QByteArray& input) {
  if (key.size() != 16 || iv.size() != 16) throw std::logic_error("AES wants a key and an IV of 16 bytes each");
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               &EVP_CIPHER_CTX_free);
  QByteArray output(input.size() + 16, 0);
  int length = 0, finalLength = 0;
  if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, Bytes(key), Bytes(iv), encrypt) ||
      !EVP_CipherUpdate(cipher.get(), Bytes(output), &length, Bytes(input), int(input.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), Bytes(output) + length, &finalLength))
    return {};
  output.truncate(length + finalLength);
  return output;
}

}  // namespace

QByteArray Sha256(const QByteArray& bytes) {
  QByteArray digest(32, 0);
  EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, EVP_sha256(), nullptr);
  return digest;
}

QByteArray HmacSha256(const QByteArray& key, const QByteArray& bytes) {
  QByteArray tag(32, 0);
  HMAC(EVP_sha256(), key.data(), int(key.size()), Bytes(bytes), bytes.size(), Bytes(tag), nullptr);
  return tag;
}

QByteArray EncryptAes(const QByteArray& key, const QByteArray& iv, const QByteArray& plain) {
  return Aes(true, key, iv, plain).value();
}

std::optional<QByteArray> DecryptAes(const QByteArray& key, const QByteArray& iv, const QByteArray& cipher) {
  return Aes(false, key, iv, cipher);
}

QByteArray RandomBytes(int count) {
  QByteArray bytes(count, 0);
  if (RAND_bytes(Bytes(bytes), count) != 1) throw std::runtime_error("the system gives no random bytes");
  return bytes;
}

bool ConstantTimeEquals(const QByteArray& one, const QByteArray& other) {
  return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

std::optional<QByteArray> FromBase64(const QString& text) {
  const auto result = QByteArray::fromBase64Encoding(text.toLatin1(), QByteArray::AbortOnBase64DecodingErrors);
  if (!result) return {};
  return *result;
}

QString ToBase64(const QByteArray& bytes) { return QString::fromLatin1(bytes.toBase64()); }
