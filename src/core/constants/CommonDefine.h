#pragma once

#include <array>
#include <string>
#include <string_view>

namespace tarnhold::CommonDefine {

// The regions whose latency is measured, and their hosts, which the settings name at start-up. The first
// is the one to fall back on.
inline constexpr std::array<std::string_view, 3> region_name{"us-east-1", "ap-southeast-1", "eu-central-1"};
inline std::array<std::string, 3> region_domain;

}  // namespace tarnhold::CommonDefine
