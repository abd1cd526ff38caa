#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "server/Role.h"

namespace asio {
class io_context;
}

namespace tarnhold::server {

struct HttpQuestion {
    std::string method;
    std::string path;                          // "/refdata"
    std::map<std::string, std::string> query;  // and the fields of a form
    std::string content_type;
    std::string range;  // "bytes=500-"
    std::string body;
};

struct HttpReply {
    int status = 200;
    std::string body;
    std::string content_type = "application/octet-stream";
    std::string content_range = {};    // "bytes 500-999/1000"
    std::function<bool()> ready = {};  // it is sent once this holds, and never if it throws; none: at once
};

// A server that is asked over HTTP.
class HttpRole : public Role {
public:
    HttpRole(asio::io_context& thread, int port);
    ~HttpRole() override;

    std::string address() const { return "http://127.0.0.1:" + std::to_string(_port); }

    // A connection ends when a question or an answer takes longer, or when none comes.
    std::chrono::milliseconds idle_limit = std::chrono::seconds(60);

protected:
    // What it throws is an internal error to the client.
    virtual HttpReply answer(const HttpQuestion& question) = 0;

private:
    class Connection;
    struct Network;
    void accept();

    std::shared_ptr<Network> _network;  // its callbacks end with it
};

}  // namespace tarnhold::server
