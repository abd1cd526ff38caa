#pragma once

#include <string>
#include <string_view>

namespace tarnhold {

// The cipher of the handshake with the resource server: AES-256 in CBC mode, without a vector of its own.
struct CEncryptor {
    // The shared key has 32 bytes: the 16 characters of a text. Errors never tell it.
    static std::string sharedKeyOf(std::string_view text);
    static std::string Encrypt(std::string_view sharedKey, std::string_view data);
    static std::string Decrypt(std::string_view sharedKey, std::string_view data);

    // Texts, with the key of the settings; the cipher's bytes are Base64. Empty ones stay empty.
    static std::string Encrypt(std::string_view dataString);
    static std::string Decrypt(std::string encrytString);
};

}  // namespace tarnhold
