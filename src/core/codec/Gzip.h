#pragma once

#include <string>
#include <string_view>

namespace tarnhold {

std::string gzip(std::string_view bytes);
// A FormatError for what is no whole gzip stream, or would grow beyond the limit.
std::string gunzip(std::string_view stream, std::size_t size_limit);

}  // namespace tarnhold
