/*
 * Packs text by gzip first and encryption second, and unpacks it in the opposite order.
 */
#include "match/ai/graph/AIDataFile.h"

#include "core/codec/Gzip.h"
#include "core/text/Text.h"
#include "core/util/Util.h"

namespace tarnhold::AIDataFile {

std::string encode(std::string_view text, std::string_view key) {
    return Util::Encrypt(gzip(text), key);
}

std::string decode(std::string_view bytes, std::string_view key) {
    return uncompress(Util::Decrypt(bytes, key));
}

std::string uncompress(std::string_view bytes) {
    return cleanUtf8(gunzip(bytes, text_limit));
}

std::int32_t checksum(std::string_view bytes) {
    std::uint32_t sum = 0;
    // Unsigned arithmetic wraps on overflow, and the cast makes bytes above 127 count alike on
    // each platform. "ab" gives 97 * 31 + 98 = 3105.
    for (const char byte : bytes) sum = sum * 31 + static_cast<unsigned char>(byte);
    return static_cast<std::int32_t>(sum);
}

}  // namespace tarnhold::AIDataFile
