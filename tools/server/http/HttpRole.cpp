/*
 * Answers HTTP requests from the same machine and leaves their meaning to the role's answer().
 * accept() gives each new socket to a Connection, which goes round from next() to readBody(),
 * reply() and sendWhen() and back, one request at a time. A connection lives as long as one of its
 * reads, writes or pauses holds it, so a step that returns without starting another ends it. The
 * role alone owns Network for good; handlers hold it weakly and stop once the role is gone.
 * Nothing is locked, so the handlers must not run at the same time.
 */
#include "server/http/HttpRole.h"

#include <algorithm>
#include <asio.hpp>
#include <charconv>

#include "core/base/Log.h"
#include "core/text/LowerCase.h"

namespace tarnhold::server {
namespace {

using asio::ip::tcp;

constexpr std::size_t longest_head = 64 << 10, longest_body = 16 << 20;

std::string unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char* const digits = text.data() + i + 1;
        unsigned char byte = 0;
        // Both characters after the sign must be hex digits, otherwise it stays as it is:
        // "a%20b+c" becomes "a b c", while "100%" and "%zz" don't change.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            plain += static_cast<char>(byte);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

void readFields(std::string_view text, std::map<std::string, std::string>& fields) {
    while (!text.empty()) {
        const std::string_view pair = text.substr(0, text.find('&'));
        // Without a '=' the whole pair is the name and the value is empty: "a=1&b" gives a the
        // value 1 and b an empty one. The minimum keeps npos out of the sums below. A name that
        // comes again replaces the earlier value.
        const std::size_t sign = std::min(pair.find('='), pair.size());
        fields[unescape(pair.substr(0, sign))] = unescape(pair.substr(std::min(sign + 1, pair.size())));
        text.remove_prefix(std::min(pair.size() + 1, text.size()));
    }
}

// The head of a request; false when it isn't one. length: of its body.
bool readHead(std::string_view head, HttpQuestion& question, std::size_t& length) {
    // Takes one line off the head, with its line break. At the end of the head it returns an empty
    // text, which also stops the loop over the fields.
    const auto line = [&] {
        const std::string_view text = head.substr(0, head.find("\r\n"));
        head.remove_prefix(std::min(text.size() + 2, head.size()));
        return text;
    };
    const std::string_view first = line();
    // The address lies between the first and the last space. In "GET /a?x=1 HTTP/1.1" these are at
    // 3 and 10, which leaves "/a?x=1". A line with fewer than two spaces is refused.
    const std::size_t method = first.find(' '), target = first.rfind(' ');
    if (method == first.npos || target <= method) return false;
    question.method = first.substr(0, method);
    const std::string_view address = first.substr(method + 1, target - method - 1);
    // Split before unescaping, so an escaped question mark stays part of the path.
    question.path = unescape(address.substr(0, address.find('?')));
    if (address.find('?') != address.npos) readFields(address.substr(address.find('?') + 1), question.query);

    for (std::string_view field = line(); !field.empty(); field = line()) {
        const std::size_t colon = std::min(field.find(':'), field.size());
        // Names of header fields may come in any case, so they are compared in lower case.
        const std::string name = lowerCase(field.substr(0, colon));
        std::string_view value = field.substr(std::min(colon + 1, field.size()));
        value.remove_prefix(std::min(value.find_first_not_of(' '), value.size()));
        if (name == "range") question.range = value;
        if (name == "content-type") question.content_type = value;
        // A length that doesn't start with a digit or doesn't fit the type ends the request.
        // Without the field, the length stays at the caller's 0.
        if (name == "content-length" &&
            std::from_chars(value.data(), value.data() + value.size(), length).ec != std::errc())
            return false;
    }
    return length <= longest_body;
}

}  // namespace

struct HttpRole::Network {
    Network(HttpRole& role, asio::io_context& thread, int port)
        : role(role),
          acceptor(thread, {asio::ip::make_address("127.0.0.1"), static_cast<std::uint16_t>(port)}),
          pause(thread) {}

    HttpRole& role;
    tcp::acceptor acceptor;
    asio::steady_timer pause;
};

// One request after the other. Any fault of the protocol ends it.
class HttpRole::Connection : public std::enable_shared_from_this<Connection> {
public:
    Connection(tcp::socket socket, std::weak_ptr<Network> network)
        : _socket(std::move(socket)),
          _idle(_socket.get_executor()),
          _pause(_socket.get_executor()),
          _network(std::move(network)) {}

    // _received may already hold the start of the next request, or all of it, and then the read
    // completes without waiting. A head longer than the limit is an error, and the connection
    // ends.
    void next() {
        watch();
        asio::async_read_until(_socket, asio::dynamic_buffer(_received, longest_head), "\r\n\r\n",
                               [self = shared_from_this()](std::error_code error, std::size_t head) {
                                   if (!error) self->readBody(head);
                               });
    }

private:
    void watch() {
        const auto network = _network.lock();
        if (!network) return;
        // Setting a new time cancels the wait before it, whose handler then gets an error and does
        // nothing. One limit covers reading a whole request, as readBody doesn't renew it.
        _idle.expires_after(network->role.idle_limit);
        // Held weakly, so that a waiting timer doesn't keep a finished connection alive.
        _idle.async_wait([connection = weak_from_this()](std::error_code cancelled) {
            if (const auto self = connection.lock(); self && !cancelled) self->_socket.close(cancelled);
        });
    }

    void readBody(std::size_t head) {
        HttpQuestion question;
        std::size_t length = 0;
        if (!readHead(std::string_view(_received).substr(0, head), question, length)) return;
        _received.erase(0, head);
        // Part of the body may have come with the head: of 500 bytes with 200 here, 300 are
        // missing. If more than the body is here, nothing is read and the rest stays for the next
        // request.
        const std::size_t missing = length - std::min(length, _received.size());
        asio::async_read(_socket, asio::dynamic_buffer(_received), asio::transfer_exactly(missing),
                         [self = shared_from_this(), question, length](std::error_code error, std::size_t) mutable {
                             if (error) return;
                             question.body = self->_received.substr(0, length);
                             self->_received.erase(0, length);
                             self->reply(question);
                         });
    }

    void reply(HttpQuestion& question) {
        const auto network = _network.lock();
        if (!network) return;
        // The fields of a form join those of the address, and replace them where the names are the
        // same.
        if (question.content_type == "application/x-www-form-urlencoded") readFields(question.body, question.query);
        // This is what goes out if answer() fails before it returns a reply.
        HttpReply reply{500, {}};
        guarded(network->role.name(), [&] { reply = network->role.answer(question); });
        _sent = "HTTP/1.1 " + std::to_string(reply.status) + " -\r\nContent-Type: " + reply.content_type +
                "\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n";
        if (!reply.content_range.empty()) _sent += "Content-Range: " + reply.content_range + "\r\n";
        _sent += "\r\n";
        // HEAD gets the length of the body without the body itself.
        if (question.method != "HEAD") _sent += reply.body;
        sendWhen(std::move(reply.ready));
    }

    // Asks ready() every 2 milliseconds until it agrees, without blocking the thread; an empty
    // function means at once. If ready() fails, the connection ends without an answer.
    void sendWhen(std::function<bool()> ready) {
        if (_network.expired()) return;
        bool is_ready = !ready;
        if (ready && !guarded("an answer is held back", [&] { is_ready = ready(); })) return;
        if (!is_ready) {
            _pause.expires_after(std::chrono::milliseconds(2));
            return _pause.async_wait([self = shared_from_this(), ready](std::error_code) { self->sendWhen(ready); });
        }
        watch();
        // The buffer only points to _sent, so that must stay unchanged until the write is done.
        // The next request, which may replace it, is read only after that.
        asio::async_write(_socket, asio::buffer(_sent),
                          [self = shared_from_this()](std::error_code error, std::size_t) {
                              if (!error) self->next();
                          });
    }

    tcp::socket _socket;
    asio::steady_timer _idle, _pause;
    std::weak_ptr<Network> _network;
    std::string _received;
    std::string _sent;
};

HttpRole::HttpRole(asio::io_context& thread, int port) : _network(std::make_shared<Network>(*this, thread, port)) {
    // Port 0 lets the system choose one, so the real port is read back from the acceptor.
    _port = _network->acceptor.local_endpoint().port();
    accept();
}
// Letting go of _network closes the acceptor, and handlers that come later find their weak
// pointers expired.
HttpRole::~HttpRole() = default;

void HttpRole::accept() {
    // One call accepts one connection, so the handler must call accept() again, at once or after
    // the pause.
    _network->acceptor.async_accept([network = std::weak_ptr(_network)](std::error_code error, tcp::socket socket) {
        const auto alive = network.lock();
        if (!alive) return;
        if (!error) {
            std::make_shared<Connection>(std::move(socket), network)->next();
            return alive->role.accept();
        }
        // Out of descriptors, most likely: asking again at once would fail at once.
        alive->pause.expires_after(std::chrono::milliseconds(100));
        alive->pause.async_wait([network](std::error_code) {
            if (const auto still = network.lock()) still->role.accept();
        });
    });
}

}  // namespace tarnhold::server
