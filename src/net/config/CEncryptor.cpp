/*
 * Encrypts and decrypts with AES-256-CBC through OpenSSL. The overloads with a key work on raw
 * bytes and share run(), which does either direction. Those without a key derive it from the
 * settings and wrap the bytes in Base64 for the handshake texts. A key of the wrong length throws
 * ArgumentError before the cipher starts; a failing cipher gives Error when encrypting and
 * FormatError when decrypting.
 */
#include "net/config/CEncryptor.h"

#include <openssl/err.h>
#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <memory>

#include "core/base/Error.h"
#include "core/text/Hex.h"
#include "core/text/Text.h"
#include "core/util/Util.h"
#include "net/config/NetSettings.h"

namespace tarnhold {
namespace {

constexpr std::size_t key_size = 32, block_size = 16;

// Both directions of the cipher; none when the data are wrong.
bool run(bool encrypt, std::string_view key, std::string_view data, std::string& result) {
    // Counted in bytes: 16 UTF-16 units of two bytes each, as sharedKeyOf makes them.
    if (key.size() != key_size) throw ArgumentError("the handshake key needs 16 characters");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const auto bytes = [](auto& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    // Both directions must start from the same vector; with another one, the first block would
    // decrypt to something else.
    const std::array<unsigned char, block_size> vector{};
    // Padding adds 1 to 16 bytes, so one block more is always enough: 5 bytes become 16, and 16
    // become 32.
    result.resize(data.size() + block_size);
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int done = 0, rest = 0;
    // The order matters: the last step writes behind the bytes that the update reported in done.
    // When decrypting, it also checks the padding, so a wrong key or a cut text usually fails only
    // here.
    const bool whole =
        EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, bytes(key), vector.data(), encrypt) == 1 &&
        EVP_CipherUpdate(cipher.get(), out, &done, bytes(data), static_cast<int>(data.size())) == 1 &&
        EVP_CipherFinal_ex(cipher.get(), out + done, &rest) == 1;
    // Cuts the buffer to what was written, and empties it on failure so that no half result gets
    // out.
    result.resize(whole ? static_cast<std::size_t>(done + rest) : 0);
    return whole;
}

std::string lastCipherError() {
    // Takes the oldest entry from OpenSSL's error queue of this thread and removes it there.
    std::array<char, 256> text{};
    ERR_error_string_n(ERR_get_error(), text.data(), text.size());
    return text.data();
}

std::string sharedKey() {
    return CEncryptor::sharedKeyOf(netSettings().handshake_key);
}

}  // namespace

// UTF-16, low bytes first.
std::string CEncryptor::sharedKeyOf(std::string_view text) {
    std::string key;
    // The letter A becomes the bytes 41 00. A character outside the basic plane takes two units
    // and so counts twice towards the 16.
    for (const char16_t unit : toUtf16(text)) key += {static_cast<char>(unit & 0xff), static_cast<char>(unit >> 8)};
    return key;
}

std::string CEncryptor::Encrypt(std::string_view sharedKey, std::string_view data) {
    std::string result;
    if (!run(true, sharedKey, data, result)) throw Error("Failed to Encrypt Data : " + lastCipherError());
    return result;
}

std::string CEncryptor::Decrypt(std::string_view sharedKey, std::string_view data) {
    std::string result;
    if (!run(false, sharedKey, data, result))
        throw FormatError("Failed to Decrypt Data : " + lastCipherError() + " : " + hexOf(data));
    return result;
}

std::string CEncryptor::Encrypt(std::string_view dataString) {
    // Empty text returns before the key is looked at; encrypted, it would become a full block of
    // padding.
    return dataString.empty() ? std::string() : Util::toBase64(Encrypt(sharedKey(), dataString));
}

// Takes a copy, because the blanks are changed in place. Base64 has no blanks of its own, so each
// one can only have been a plus.
std::string CEncryptor::Decrypt(std::string encrytString) {
    if (encrytString.empty()) return {};
    // Forms turn a plus into a blank.
    std::replace(encrytString.begin(), encrytString.end(), ' ', '+');
    return Decrypt(sharedKey(), Util::fromBase64(encrytString));
}

}  // namespace tarnhold
