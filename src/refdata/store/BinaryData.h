#pragma once

#include <string>

#include "core/base/Fields.h"

namespace tarnhold {

// Opaque bytes: Base64 in JSON tables, a binary value in the object layer.
struct BinaryData : CustomSerializer {
    std::string data;
    FIELDS(BinaryData, data)

    BinaryData() = default;
    explicit BinaryData(std::string bytes) : data(std::move(bytes)) {}

    static constexpr std::int32_t id_data = hash31("data");
    void Pack(MsgPackWriter& writer) const override;
    void Unpack(MsgPackReader& reader) override;
};

}  // namespace tarnhold
