#pragma once

#include <string>

#include "core/codec/JsonObject.h"
#include "server/Complaints.h"
#include "server/http/HttpRole.h"

namespace tarnhold::server {

// Tells a client which servers and files its build works with, under a cipher whose key both know.
class ResourceServer : public HttpRole {
public:
    ResourceServer(asio::io_context& thread, Complaints& complaints, int port, std::string_view handshake_key);

    std::string name() const override { return "resource"; }

    JsonObject result;  // the answer to everybody

private:
    HttpReply answer(const HttpQuestion& question) override;

    Complaints& _complaints;
    const std::string _key;
};

}  // namespace tarnhold::server
