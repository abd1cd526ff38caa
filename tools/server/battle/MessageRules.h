#pragma once

#include <string>

namespace tarnhold {
class TcpMapPacket;
}

namespace tarnhold::server {

// What is wrong with the fields of a map message from a client: one that is missing, of another kind or not
// known. Empty when all is well.
std::string faultOf(const TcpMapPacket& message);

}  // namespace tarnhold::server
