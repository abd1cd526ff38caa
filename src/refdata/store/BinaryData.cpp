#include "refdata/store/BinaryData.h"

#include <span>

#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"

namespace tarnhold {

void BinaryData::Pack(MsgPackWriter& writer) const {
    writer.Write(id_data);
    writer.Write(std::span(reinterpret_cast<const std::uint8_t*>(data.data()), data.size()));
}

void BinaryData::Unpack(MsgPackReader& reader) {
    std::int32_t key = 0;
    reader.ReadInt32(key);
    data = reader.ReadBinary();
}

}  // namespace tarnhold
