#pragma once

#include <map>
#include <optional>
#include <string>

#include "server/http/HttpRole.h"

namespace tarnhold::server {

// The content delivery: small files that are made at the start, and whatever lies in a folder.
class ContentServer : public HttpRole {
public:
    ContentServer(asio::io_context& thread, int port, std::string folder)
        : HttpRole(thread, port), _folder(std::move(folder)) {}

    std::string name() const override { return "content"; }

    // The file name of the newest catalogue below /assets; empty when there is none.
    std::string catalogue() const;

    std::map<std::string, std::string> files;  // by path: "server_status/local.json"

private:
    HttpReply answer(const HttpQuestion& question) override;
    std::optional<std::string> find(std::string_view path) const;

    const std::string _folder;
};

}  // namespace tarnhold::server
