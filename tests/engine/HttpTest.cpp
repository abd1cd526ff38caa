/*
 * Checks the HTTP client over real sockets, against servers on this machine whose handlers read a
 * request and write prepared bytes. Calls are made in two ways: an HttpRequest makes progress
 * while `world` runs frames, and httpFetch() blocks its thread and throws WebError where the other
 * reports a network error. The Http fixture sets the shared settings to long limits before each
 * test and resets them afterwards, so a test may shorten a limit or name a certificate without
 * touching the next one. TlsServer does the same over TLS with a certificate it writes to a file.
 */
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <poll.h>

#include <future>

#include "engine/loop/Loop.h"
#include "engine/network/HttpRequest.h"
#include "engine/storage/Files.h"
#include "support/LoopbackServer.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

using support::LoopbackServer;
using namespace std::chrono_literals;

struct Answer {
    const char* name;
    std::string sent;
    bool then_silent;
    // expected
    int status;  // 0: a network error
    std::string body;
};

// An announced length decides: of "higher" with a length of 2 only "hi" counts, while "hi" with a
// length of 9 is a network error and not a short body. "too much" sends twice the 1,000,000 bytes
// that expectOutcomes() allows and then stays open, so the size limit has to end the call.
const std::vector<Answer> answers = {
    {"whole", "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi", false, 200, "hi"},
    {"until closed", "HTTP/1.1 200 OK\r\n\r\nhi", false, 200, "hi"},
    {"empty", "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", false, 200, ""},
    {"refusal", "HTTP/1.1 404 No\r\nContent-Length: 4\r\n\r\ngone", false, 404, "gone"},
    {"more than announced", "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhigher", false, 200, "hi"},
    {"less than announced", "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhi", false, 0, ""},
    {"closed at once", "", false, 0, ""},
    {"no HTTP", "hello\r\n\r\n", false, 0, ""},
    {"too much", "HTTP/1.1 200 OK\r\n\r\n" + std::string(2'000'000, 'x'), true, 0, ""},
};
const std::vector<Answer> silences = {
    {"silent", "", true, 0, ""},
    {"stalled", "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhi", true, 0, ""},
};

constexpr double patient = 60;  // seconds that no test reaches, however busy the machine is

// The real network.
struct Http : testing::Test {
    support::World world;

    Http() {
        setHttpTransport(nullptr);
        limitSilence(patient);
    }
    ~Http() override { setHttpSettings({}); }

    static void limitSilence(double seconds) { setHttpSettings({patient, seconds, ""}); }
    void expectOutcomes(const std::vector<Answer>& answers);
};

std::string addressOf(const LoopbackServer& server, const std::string& path, const char* scheme = "http") {
    return std::string(scheme) + "://127.0.0.1:" + std::to_string(server.port()) + path;
}

// For what must succeed under a short limit: a busy machine may miss it, so the limit grows.
bool succeedsUnderSomeLimit(const std::function<void(std::chrono::duration<double> limit)>& attempt) {
    // Each limit is four times the one before. Only WebError leads to another try; a failed EXPECT
    // inside an attempt is recorded for good, even if a later attempt succeeds.
    for (const double seconds : {0.1, 0.4, 1.6, 6.4}) {
        try {
            attempt(std::chrono::duration<double>(seconds));
            return true;
        } catch (const WebError&) {
        }
    }
    return false;
}

// Of frame-driven and blocking calls, all at once.
void Http::expectOutcomes(const std::vector<Answer>& answers) {
    // Declared first to be destroyed last: a future from std::async waits for its call in its
    // destructor, and that call still needs the server if an ASSERT leaves early.
    LoopbackServer server([&](int socket) {
        const std::string request = LoopbackServer::readRequest(socket);
        if (request.empty()) return;  // it has given up already
        // The path carries the index into the table: in "GET /3 HTTP/1.1" the number starts behind
        // the first slash and stoul() stops at the space, which gives 3.
        const Answer& answer = answers.at(std::stoul(request.substr(request.find('/') + 1)));
        LoopbackServer::write(socket, answer.sent);
        if (answer.then_silent) LoopbackServer::read(socket);
    });
    std::vector<HttpRequest> requests;
    std::vector<std::future<HttpAnswer>> blocking;
    for (std::size_t i = 0; i < answers.size(); ++i) {
        HttpCall call = HttpCall::get(addressOf(server, "/" + std::to_string(i)));
        call.largest_answer = 1'000'000;
        requests.emplace_back(call);
        // Takes `call` by value, since the loop's variable is gone while the thread may still run.
        blocking.push_back(std::async(std::launch::async, [call] { return httpFetch(call); }));
        EXPECT_FALSE(requests.back().done());
    }
    for (std::size_t i = 0; i < answers.size(); ++i) {
        const auto& [name, sent, then_silent, status, body] = answers[i];
        SCOPED_TRACE(name);
        const HttpRequest& request = requests[i];
        ASSERT_TRUE(world.waitFor([&] { return request.done(); }));
        EXPECT_EQ(request.progress(), 1);
        EXPECT_EQ(request.status(), status);
        // A 404 is an answer, not a network error: it sets httpError() and an error text but keeps
        // its body, and httpFetch() returns it instead of throwing.
        EXPECT_EQ(request.networkError(), status == 0);
        EXPECT_EQ(request.httpError(), status >= 400);
        EXPECT_EQ(request.error().empty(), status == 200);
        if (status != 0) {
            ASSERT_TRUE(request.body());
            EXPECT_EQ(*request.body(), body);
            EXPECT_EQ(blocking[i].get().body, body);
        } else {
            EXPECT_EQ(request.body(), nullptr);
            EXPECT_THROW(blocking[i].get(), WebError);
        }
    }
}

TEST_F(Http, SurvivesWhatServersDo) {
    expectOutcomes(answers);
    limitSilence(0.3);
    expectOutcomes(silences);
}

TEST_F(Http, NoProxyStandsBeforeServersOnThisMachine) {
    LoopbackServer server([](int socket) {
        LoopbackServer::readRequest(socket);
        LoopbackServer::write(socket, "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi");
    });
    setenv("http_proxy", "http://127.0.0.1:1", 1);  // where nobody listens
    auto answer = std::async(std::launch::async, [&] { return httpFetch(HttpCall::get(addressOf(server, "/"))); });
    // wait() does not throw, so the variable stays set for the whole call and is removed even if
    // the call failed; get() may throw only after that.
    answer.wait();
    unsetenv("http_proxy");
    EXPECT_EQ(answer.get().body, "hi");
}

TEST_F(Http, AServerThatDripsIsGivenUp) {
    std::atomic<bool> over = false;
    LoopbackServer server([&](int socket) {
        LoopbackServer::readRequest(socket);
        LoopbackServer::write(socket, "HTTP/1.1 200 OK\r\n\r\n");
        while (!over) {
            LoopbackServer::write(socket, "x");
            // A byte every 20 ms never counts as silence, so only whole_limit can end the call.
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
    });
    HttpCall call = HttpCall::get(addressOf(server, "/"));
    const HttpRequest request(call);
    EXPECT_TRUE(world.waitFor([&] { return request.progress() > 0; }));
    call.whole_limit = 0.3;
    EXPECT_THROW(httpFetch(call), WebError);
    // Lets the handlers leave their loops; `over` is declared before the server so that it
    // outlives it.
    over = true;
}

TEST_F(Http, SendsWhatIsAskedFor) {
    std::promise<std::string> seen;
    LoopbackServer server([&](int socket) {
        seen.set_value(LoopbackServer::readRequest(socket));
        LoopbackServer::write(socket, "HTTP/1.1 204 None\r\n\r\n");
    });
    HttpRequest request(HttpCall::postForm(addressOf(server, "/form"), {{"name", "a b&c"}, {"n", "1"}}));
    // Blocks without running a frame, so the request has to leave on its own. The promise takes
    // one value, so the server may be asked only once.
    const std::string sent = seen.get_future().get();
    EXPECT_EQ(sent.rfind("POST /form HTTP/1.1\r\n", 0), 0);
    EXPECT_NE(sent.find("\r\nContent-Type: application/x-www-form-urlencoded\r\n"), sent.npos);
    EXPECT_NE(sent.find("\r\n\r\nname=a%20b%26c&n=1"), sent.npos);
    ASSERT_TRUE(world.waitFor([&] { return request.done(); }));
    EXPECT_TRUE(request.error().empty());
    // A 204 has no body at all, hence null and not an empty string as for a 200 of length 0.
    EXPECT_EQ(request.body(), nullptr);
}

TEST_F(Http, HandsOnPiecesAndEndsWithTheirTaker) {
    LoopbackServer server([&](int socket) {
        const bool head = LoopbackServer::readRequest(socket).rfind("HEAD", 0) == 0;
        LoopbackServer::write(socket, "HTTP/1.1 206 Part\r\nContent-Length: 500000\r\n\r\n");
        if (!head) LoopbackServer::write(socket, std::string(500'000, 'x'));
    });
    std::size_t taken = 0;
    const HttpCall call = HttpCall::get(addressOf(server, "/"), {{"Range", "bytes=0-"}});
    const HttpAnswer answer = httpFetch(call, [&](const HttpAnswer& head, std::string_view bytes) {
        EXPECT_EQ(head.status, 206);
        EXPECT_EQ(head.length, 500'000);
        taken += bytes.size();
    });
    EXPECT_EQ(taken, 500'000);
    EXPECT_EQ(answer.body, "");
    // What the taker throws ends the call and arrives unchanged, not wrapped in a WebError.
    EXPECT_THROW(httpFetch(call, [](const HttpAnswer&, std::string_view) { throw KeyError("full"); }), KeyError);
    EXPECT_EQ(httpFetch(HttpCall::head(addressOf(server, "/"))).length, 500'000);
}

TEST_F(Http, LimitsTheWaitForAnAnswerButNotItsLength) {
    EXPECT_TRUE(succeedsUnderSomeLimit([](auto limit) {
        LoopbackServer server([&](int socket) {
            LoopbackServer::readRequest(socket);
            LoopbackServer::write(socket, "HTTP/1.1 200 OK\r\n\r\nx");
            // With a limit of 0.1 the second byte comes after 0.35 seconds, too late if the limit
            // covered the whole answer.
            std::this_thread::sleep_for(limit + 250ms);
            LoopbackServer::write(socket, "x");
        });
        HttpCall call = HttpCall::get(addressOf(server, "/"));
        call.time_limit = limit.count();
        EXPECT_EQ(httpFetch(call).body, "xx");
    }));
    LoopbackServer late([](int socket) {
        LoopbackServer::readRequest(socket);
        pollfd hung_up{socket, POLLIN, 0};
        // poll() returns 0 only after 20 seconds without the client hanging up. Then this answer
        // makes the call succeed, and the test fails.
        if (::poll(&hung_up, 1, 20'000) == 0) LoopbackServer::write(socket, "HTTP/1.1 200 OK\r\n\r\n");
    });
    HttpCall call = HttpCall::get(addressOf(late, "/"));
    call.time_limit = 0.1;
    EXPECT_THROW(httpFetch(call), WebError);
}

TEST_F(Http, ReadsFilesOfThePackage) {
    files::write(folders().package + "/tables/a.json", "[]");
    for (const char* address : {"jar:file:///app.apk!/assets/tables/a.json", "tables/a.json"}) {
        HttpRequest found{HttpCall::get(address)};
        EXPECT_FALSE(found.done());
        world.step();
        ASSERT_TRUE(found.body());
        EXPECT_EQ(*found.body(), "[]");
    }
    HttpRequest missing{HttpCall::get("file:///nowhere/a.json")}, outside{HttpCall::get("../secret")};
    world.step();
    EXPECT_TRUE(missing.networkError());
    ASSERT_TRUE(world.waitFor([&] { return outside.done(); }));
    EXPECT_TRUE(outside.networkError());
}

// A server with a certificate of its own making for "localhost".
class TlsServer {
public:
    explicit TlsServer(const std::string& certificate_file) {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* certificate = X509_new();
        // The stored number is one less than the version: 2 means version 3, which extensions
        // need.
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(certificate, names, -1);
        X509_EXTENSION_free(names);
        X509_sign(certificate, key, EVP_sha256());
        BIO* text = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(text, certificate);
        char* bytes = nullptr;
        // `bytes` points into the memory of `text`, so the file is written before BIO_free().
        const long size = BIO_get_mem_data(text, &bytes);
        files::write(certificate_file, {bytes, static_cast<std::size_t>(size)});
        BIO_free(text);
        SSL_CTX_use_certificate(_context, certificate);
        SSL_CTX_use_PrivateKey(_context, key);
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    int port() const { return _server.port(); }

    // Read by the server's handler without a lock, so it must be changed before the first call.
    std::string answer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi";

private:
    void serve(int socket) const {
        SSL* connection = SSL_new(_context);
        SSL_set_fd(connection, socket);
        char request[4096];
        if (SSL_accept(connection) == 1 && SSL_read(connection, request, sizeof request) > 0) {
            SSL_write(connection, answer.data(), static_cast<int>(answer.size()));
            SSL_shutdown(connection);
        }
        SSL_free(connection);
    }

    // The order matters: _server is built last and destroyed first, so its handler never meets a
    // missing or freed context.
    SSL_CTX* const _context = SSL_CTX_new(TLS_server_method());
    const std::unique_ptr<SSL_CTX, void (*)(SSL_CTX*)> _owner{_context, SSL_CTX_free};
    LoopbackServer _server{[this](int socket) { serve(socket); }};
};

TEST_F(Http, NeverFollowsFromHttpsIntoTheClear) {
    const std::string certificate = folders().cache + "/server.pem";
    std::atomic<bool> reached = false;
    const LoopbackServer clear([&](int) { reached = true; });
    TlsServer server(certificate);
    server.answer =
        "HTTP/1.1 307 On\r\nContent-Length: 0\r\nLocation: http://127.0.0.1:" + std::to_string(clear.port()) +
        "/\r\n\r\n";
    // Makes the first server acceptable, so the redirect is the only reason left for the call to
    // fail.
    setHttpSettings({patient, patient, certificate});
    EXPECT_THROW(httpFetch(HttpCall::get("https://localhost:" + std::to_string(server.port()))), WebError);
    EXPECT_FALSE(reached);
}

TEST_F(Http, TrustsOnlyServersThatProveTheirName) {
    const std::string certificate = folders().cache + "/server.pem";
    const TlsServer server(certificate);
    const std::string port = std::to_string(server.port());
    EXPECT_THROW(httpFetch(HttpCall::get("https://localhost:" + port)), WebError);
    // The same server, refused above, is accepted once its certificate is named; only the host
    // name then makes the last call fail.
    setHttpSettings({patient, patient, certificate});
    EXPECT_EQ(httpFetch(HttpCall::get("https://localhost:" + port)).body, "hi");
    EXPECT_THROW(httpFetch(HttpCall::get("https://127.0.0.1:" + port)), WebError);
}

}  // namespace
}  // namespace tarnhold::engine
