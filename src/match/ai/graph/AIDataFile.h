#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A graph or configuration as it is delivered: its JSON text, gzipped and scrambled.
namespace tarnhold::AIDataFile {

inline constexpr std::size_t text_limit = 1 << 20;  // some three thousand nodes

std::string encode(std::string_view text, std::string_view key);
// An error for bytes that hold no such text, or a longer one than the limit.
std::string decode(std::string_view bytes, std::string_view key);
std::string uncompress(std::string_view bytes);
// Of the delivered bytes.
std::int32_t checksum(std::string_view bytes);

}  // namespace tarnhold::AIDataFile
