#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/codec/JsonObject.h"
#include "net/wire/Notice.h"

namespace tarnhold::server {

// What data/server/notices/notices.json tells everybody. Its pictures lie below an address of the content server.
std::vector<Notice> readNotices(const JsonObject& file, std::int64_t since, const std::string& pictures);

}  // namespace tarnhold::server
