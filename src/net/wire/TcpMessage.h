#pragma once

#include "core/base/Fields.h"

namespace tarnhold {

// One message of the battle link: an id, and a body that the message packs and unpacks itself.
class TcpMessage : public CustomSerializer {
public:
    virtual int getID() const = 0;
    virtual void setID(int id) {}
    void Pack(MsgPackWriter& writer) const override {}
    void Unpack(MsgPackReader& reader) override {}
    // Run each time the object is taken from its pool.
    virtual void Reset() {}

    int getPacketSize() const { return _packet_size; }
    void setPacketSize(int size) { _packet_size = size; }

private:
    int _packet_size = 0;
};

}  // namespace tarnhold
