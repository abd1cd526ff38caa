#pragma once

#include <map>
#include <string>

#include "server/http/HttpRole.h"

namespace tarnhold::server {

// The content delivery: small files that are made at the start, and whatever lies in a folder.
class ContentServer : public HttpRole {
public:
    ContentServer(asio::io_context& thread, int port, std::string folder)
        : HttpRole(thread, port), _folder(std::move(folder)) {}

    std::string name() const override { return "content"; }

    std::map<std::string, std::string> files;  // by path: "server_status/local.json"

private:
    HttpReply answer(const HttpQuestion& question) override;

    const std::string _folder;
};

}  // namespace tarnhold::server
