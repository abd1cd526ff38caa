/*
 * Carries HTTP calls through libcurl in two ways. Calls given to begin() are queued and driven
 * together by one NetworkThread, which writes progress and results into a shared HttpWork under
 * its lock; fetch() blocks and drives its call on the caller's own thread, over a Lane kept for
 * that thread. Both ways build a Transfer, add it to a Lane and drive it until libcurl reports its
 * end or isOverdue() gives it up; finish() then yields the answer or throws. A Transfer has to
 * leave its Lane before it is destroyed.
 */
#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <exception>
#include <thread>

#include "core/text/LowerCase.h"
#include "engine/network/HttpTransport.h"

namespace tarnhold::engine {
namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

// Looked at by fetch() after each round of its loop, so a blocked call notices within about 100
// ms. Calls of the network thread don't look at it.
std::atomic<bool> fetches_stopped = false;

template <auto free>
struct Free {
    void operator()(auto* object) const { free(object); }
};

// Local servers have a port. No proxy leads to them.
bool isOnThisMachine(std::string_view address) {
    const std::string_view host = address.substr(std::min(address.find("//"), address.size()));
    return host.starts_with("//127.0.0.1:") || host.starts_with("//localhost:");
}

// One call on its way through the library, whichever thread drives it.
class Transfer {
public:
    // The settings are copied here, so a later setHttpSettings() leaves a call under way alone. If
    // an option is refused, the constructor throws and the members free what they already hold.
    Transfer(const HttpCall& call, HttpChunk take)
        : _settings(httpSettings()),
          _take(std::move(take)),
          _answer_limit(call.time_limit),
          _whole_limit(call.whole_limit),
          _largest_answer(call.largest_answer) {
        if (!_easy) throw WebError("no transfer");
        set(CURLOPT_URL, call.address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        // What was meant to travel encrypted never goes on in the clear.
        set(CURLOPT_REDIR_PROTOCOLS_STR, lowerCase(call.address).starts_with("https:") ? "https" : "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 10L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_SSL_VERIFYPEER, 1L);
        set(CURLOPT_SSL_VERIFYHOST, 2L);
        if (!_settings.trusted_certificates.empty()) set(CURLOPT_CAINFO, _settings.trusted_certificates.c_str());
        set(CURLOPT_CONNECTTIMEOUT_MS, milliseconds(_settings.connect_limit));
        if (!call.use_proxy || isOnThisMachine(call.address)) set(CURLOPT_PROXY, "");
        // This closes the connection on our side after the call; the "Connection: close" header of
        // setHeaders() asks the server for the same.
        if (!call.keep_alive) set(CURLOPT_FORBID_REUSE, 1L);
        setMethod(call);
        setHeaders(call);
        set(CURLOPT_ERRORBUFFER, _error_text);
        set(
            CURLOPT_PREREQFUNCTION, +[](void* self, char*, char*, int, int) {
                // Until this moment the silence limit counts from _begin, so looking up the name
                // and connecting use it up as well. From here the server gets the full limit.
                static_cast<Transfer*>(self)->_last_byte = Clock::now();  // the request leaves now
                return CURL_PREREQFUNC_OK;
            });
        set(CURLOPT_PREREQDATA, this);
        set(
            CURLOPT_WRITEFUNCTION, +[](char* bytes, std::size_t, std::size_t count, void* self) {
                // libcurl passes an element size of 1, so count alone is the number of bytes.
                return static_cast<Transfer*>(self)->onBody({bytes, count});
            });
        set(CURLOPT_WRITEDATA, this);
        set(
            CURLOPT_HEADERFUNCTION, +[](char*, std::size_t, std::size_t count, void* self) {
                static_cast<Transfer*>(self)->_last_byte = Clock::now();
                // The first header line ends the wait that time_limit measures. From then on the
                // limits on silence and on the whole call are what remains.
                static_cast<Transfer*>(self)->_answered = true;
                return count;
            });
        set(CURLOPT_HEADERDATA, this);
        set(
            CURLOPT_XFERINFOFUNCTION,
            +[](void* self, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t sent) {
                static_cast<Transfer*>(self)->onProgress(total, received, sent);
                return 0;
            });
        set(CURLOPT_XFERINFODATA, this);
        set(CURLOPT_NOPROGRESS, 0L);
    }
    // libcurl holds this object's address for its callbacks and error text, so a transfer can be
    // neither copied nor moved.
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    CURL* easy() const { return _easy.get(); }
    float progress() const { return _progress; }
    // The server had taken longer than it may when we last looked for its bytes. Time since then isn't its fault: this
    // thread may have stood still while they came.
    bool isOverdue(Clock::time_point looked) const {
        // Bytes taken after the look put _last_byte behind it in time, which makes the difference
        // negative and the call not overdue. With a silence limit of 30 s and a last byte at 5 s,
        // a look at 34 s passes and one at 36 s doesn't.
        return looked - _last_byte > Seconds(_settings.silence_limit) ||
               (_answer_limit > 0 && !_answered && looked - _begin > Seconds(_answer_limit)) ||
               (_whole_limit > 0 && looked - _begin > Seconds(_whole_limit));
    }

    // The whole answer, or a WebError. What the taker threw comes first.
    HttpAnswer finish(CURLcode result) {
        // After onBody() has stopped a transfer, libcurl reports just a write error; the kept
        // exception tells the real cause.
        if (_thrown) std::rethrow_exception(_thrown);
        if (result != CURLE_OK) fail(*_error_text ? _error_text : curl_easy_strerror(result));
        // Read here too, because an answer without a body never reaches onBody(). The answer is
        // moved out next, so finish() serves once.
        readHead();
        return std::move(_answer);
    }
    [[noreturn]] void fail(const std::string& text) const { throw WebError(text); }

private:
    // curl_easy_setopt() is variadic and converts nothing, so T must be the exact type that the
    // option expects: 1L, not 1.
    template <class T>
    void set(CURLoption option, T value) {
        if (const CURLcode result = curl_easy_setopt(easy(), option, value); result != CURLE_OK)
            fail(curl_easy_strerror(result));
    }
    // At least 1, because libcurl takes 0 as its own default limit: 0.0004 s would be cut to 0 and
    // so becomes 1 ms.
    static long milliseconds(double seconds) { return std::max(1L, static_cast<long>(seconds * 1000)); }

    // GET is libcurl's default and needs no option. Every method besides GET and HEAD goes out as
    // a POST, whose name is replaced at the end if it is another, such as PUT. The size must be
    // set before the body, since libcurl then copies that many bytes, zero bytes included, and the
    // call needn't outlive the constructor.
    void setMethod(const HttpCall& call) {
        if (call.method == "GET") return;
        if (call.method == "HEAD") return set(CURLOPT_NOBODY, 1L);
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(call.body.size()));
        set(CURLOPT_COPYPOSTFIELDS, call.body.data());
        if (call.method != "POST") set(CURLOPT_CUSTOMREQUEST, call.method.c_str());
    }

    void setHeaders(const HttpCall& call) {
        addHeader("Expect:");  // a body follows at once, without asking whether it is welcome
        if (!call.keep_alive) addHeader("Connection: close");
        for (const auto& [name, value] : call.headers) {
            // "Name;" is libcurl's notation for a header without a value. "Name:" would instead
            // take the header out, as is done with "Expect:" above.
            const std::string line = value.empty() ? name + ";" : name + ": " + value;
            // A line end inside a value would start another header line in the request.
            if (line.find_first_of("\r\n") != line.npos) fail("a header holds a line end: " + name);
            addHeader(line);
        }
        set(CURLOPT_HTTPHEADER, _headers.get());
    }
    void addHeader(const std::string& line) {
        // The list's first entry stays its head.
        curl_slist* list = curl_slist_append(_headers.get(), line.c_str());
        // Handing over the head just once matters: reset() with the pointer already held would
        // free the list that is still in use.
        if (!_headers) _headers.reset(list);
    }

    void readHead() {
        long status = 0;
        curl_off_t length = -1;
        curl_easy_getinfo(easy(), CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(easy(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
        _answer.status = static_cast<int>(status);
        _answer.length = length;
    }

    std::size_t onBody(std::string_view bytes) {
        _last_byte = Clock::now();
        try {
            // Status 0 means that the head hasn't been read yet. Reading it before the first piece
            // lets the taker know status and length.
            if (_answer.status == 0) readHead();
            if (_take) {
                _take(_answer, bytes);
            } else {
                // Checked before appending, so the kept body never exceeds the limit: with 1000
                // allowed and 900 there, a piece of 200 ends the call. A taker gets its pieces
                // without this limit.
                if (static_cast<std::int64_t>(_answer.body.size() + bytes.size()) > _largest_answer)
                    fail("the answer is too long");
                _answer.body += bytes;
            }
            return bytes.size();
        } catch (...) {
            // An exception must not pass through libcurl's C code. It is kept for finish(), and
            // the error code ends the transfer.
            _thrown = std::current_exception();
            return CURL_WRITEFUNC_ERROR;
        }
    }

    void onProgress(curl_off_t total, curl_off_t received, curl_off_t sent) {
        // libcurl also calls this when nothing has moved, so a changed sum is what counts as a
        // sign of life.
        if (received + sent != _bytes) _last_byte = Clock::now();
        _bytes = received + sent;
        // Of an unknown length, each byte brings the end a little nearer.
        const curl_off_t length = total > 0 ? total : received + 1'000'000;
        // With an unknown length, 1,000,000 bytes received give 0.5 and 3,000,000 give 0.75. With
        // a known one, 250 of 1000 give 0.25. Sent bytes don't count here.
        _progress = static_cast<float>(received) / static_cast<float>(length);
    }

    HttpSettings _settings;
    HttpChunk _take;
    double _answer_limit, _whole_limit;
    std::int64_t _largest_answer;
    bool _answered = false;
    // libcurl keeps a pointer to this list instead of a copy. Declared before _easy, it is freed
    // after it.
    std::unique_ptr<curl_slist, Free<curl_slist_free_all>> _headers;
    std::unique_ptr<CURL, Free<curl_easy_cleanup>> _easy{curl_easy_init()};
    char _error_text[CURL_ERROR_SIZE] = {};
    HttpAnswer _answer;
    std::exception_ptr _thrown;
    float _progress = 0;
    curl_off_t _bytes = 0;
    const Clock::time_point _begin = Clock::now();
    Clock::time_point _last_byte = _begin;
};

// Transfers that share connections and are driven by one thread.
class Lane {
public:
    Lane() {
        // A peer that closes while we write is an error of that call; by default the signal ends the process.
        static const bool ready =
            std::signal(SIGPIPE, SIG_IGN) != SIG_ERR && curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
        if (ready) _multi = curl_multi_init();
        if (!_multi) throw WebError("no network library");
    }
    ~Lane() { curl_multi_cleanup(_multi); }
    Lane(const Lane&) = delete;
    Lane& operator=(const Lane&) = delete;

    void add(Transfer& transfer) { curl_multi_add_handle(_multi, transfer.easy()); }
    void remove(Transfer& transfer) { curl_multi_remove_handle(_multi, transfer.easy()); }
    void wake() { curl_multi_wakeup(_multi); }

    // Moves what can be moved, after at most so long a wait.
    template <class Finished>
    void drive(int milliseconds, Finished&& finished) {
        // The wait ends early when a socket has something to do or wake() is called. The time is
        // taken before the perform step, so whatever had arrived by then is handled before
        // isOverdue() judges by it. The callback must not remove a handle, because that would
        // invalidate the message being read.
        int running = 0, left = 0;
        curl_multi_poll(_multi, nullptr, 0, milliseconds, nullptr);
        _looked = Clock::now();
        curl_multi_perform(_multi, &running);
        while (const CURLMsg* message = curl_multi_info_read(_multi, &left))
            if (message->msg == CURLMSG_DONE) finished(message->easy_handle, message->data.result);
    }
    // What had arrived by then is taken.
    Clock::time_point looked() const { return _looked; }

private:
    CURLM* _multi = nullptr;
    Clock::time_point _looked;
};

// The thread of all frame-driven calls.
class NetworkThread {
public:
    NetworkThread() : _thread([this] { run(); }) {}
    // Without the wake-up, an idle thread could sleep on for up to 60 s before it saw the flag and
    // could be joined.
    ~NetworkThread() {
        _stop = true;
        _lane.wake();
        _thread.join();
    }

    std::shared_ptr<HttpWork> begin(HttpCall call) {
        auto work = std::make_shared<HttpWork>();
        {
            std::lock_guard guard(_lock);
            _arrived.push_back({std::move(call), work});
        }
        // The call has to be queued before the wake-up. One that comes just before the poll still
        // makes that poll return at once, so a call arriving between start() and drive() isn't
        // left waiting.
        _lane.wake();
        return work;
    }

private:
    struct Arrived {
        HttpCall call;
        std::shared_ptr<HttpWork> work;
    };
    struct Running {
        std::unique_ptr<Transfer> transfer;
        std::shared_ptr<HttpWork> work;
        bool over = false;
    };

    void run() {
        while (!_stop) {
            start();
            // With calls under way, each round lasts at most about 100 ms, so that dropped and
            // overdue ones are noticed even when no byte moves.
            _lane.drive(_running.empty() ? 60'000 : 100, [&](CURL* easy, CURLcode result) {
                for (Running& call : _running)
                    if (call.transfer->easy() == easy) end(call, [&] { return call.transfer->finish(result); });
            });
            for (Running& call : _running) {
                if (call.over) continue;
                // Nobody reads the result any more, so the work is left unfilled.
                if (call.work->dropped) {
                    call.over = true;
                } else if (call.transfer->isOverdue(_lane.looked())) {
                    end(call, [&]() -> HttpAnswer { call.transfer->fail("time-out: the server is too slow"); });
                } else {
                    std::lock_guard guard(call.work->lock);
                    call.work->progress = call.transfer->progress();
                }
            }
            // Ended calls leave the lane here, once drive() has read all its messages, and before
            // erasing destroys their transfers.
            std::erase_if(_running, [&](Running& call) {
                if (call.over) _lane.remove(*call.transfer);
                return call.over;
            });
        }
        for (Running& call : _running) _lane.remove(*call.transfer);
        _running.clear();
    }

    // The swap keeps the lock short: begin() needn't wait while transfers are built. A call that
    // can't be set up, for instance because of a line end in a header, fails alone.
    void start() {
        std::vector<Arrived> arrived;
        {
            std::lock_guard guard(_lock);
            arrived.swap(_arrived);
        }
        for (Arrived& next : arrived) {
            Running call{nullptr, next.work};
            try {
                call.transfer = std::make_unique<Transfer>(next.call, nullptr);
            } catch (const std::exception& error) {
                finish(*next.work, {}, error.what());
                continue;
            }
            _lane.add(*call.transfer);
            _running.push_back(std::move(call));
        }
    }

    // Calls answer() inside the try, so that a WebError from finish() or fail() becomes the error
    // text of this call and the thread goes on.
    template <class Answer>
    void end(Running& call, Answer&& answer) {
        call.over = true;
        try {
            finish(*call.work, answer(), {});
        } catch (const std::exception& error) {
            finish(*call.work, {}, error.what());
        }
    }

    static void finish(HttpWork& work, HttpAnswer answer, std::string error) {
        std::lock_guard guard(work.lock);
        work.answer = std::move(answer);
        work.network_error = std::move(error);
        work.done = true;
    }

    Lane _lane;
    std::mutex _lock;
    std::vector<Arrived> _arrived;
    std::vector<Running> _running;
    std::atomic<bool> _stop = false;
    // Declared last, because the thread starts at once and uses all the members above.
    std::thread _thread;
};

class CurlTransport : public HttpTransport {
public:
    std::shared_ptr<HttpWork> begin(HttpCall call) override {
        static NetworkThread thread;
        return thread.begin(std::move(call));
    }

    HttpAnswer fetch(const HttpCall& call, const HttpChunk& take) override {
        // One lane per thread lets later fetches on it reuse open connections, without any
        // locking.
        thread_local Lane lane;
        HttpCall limited = call;
        if (limited.time_limit <= 0) limited.time_limit = 100;
        Transfer transfer(limited, take);
        // Takes the transfer off the lane on every way out, exceptions included. Declared after
        // the transfer, it is destroyed before it.
        struct OnLane {
            explicit OnLane(Transfer& t) : transfer(t) { lane.add(t); }
            ~OnLane() { lane.remove(transfer); }
            Transfer& transfer;
        } on_lane(transfer);
        for (bool done = false;;) {
            CURLcode result = CURLE_OK;
            lane.drive(100, [&](CURL*, CURLcode r) {
                done = true;
                result = r;
            });
            // Asked before the time-out, so a call that ended in this round counts as ended,
            // however late it is.
            if (done) return transfer.finish(result);
            if (transfer.isOverdue(lane.looked())) transfer.fail("time-out: the server is too slow");
            if (fetches_stopped) transfer.fail("the process ends");
        }
    }
};

std::mutex transport_lock;
std::shared_ptr<HttpTransport> chosen_transport;

}  // namespace

// The caller shares ownership, so a transport that is replaced meanwhile lives on until the caller
// lets go of it.
std::shared_ptr<HttpTransport> httpTransport() {
    static const auto network = std::make_shared<CurlTransport>();
    std::lock_guard guard(transport_lock);
    return chosen_transport ? chosen_transport : network;
}

void setHttpTransport(std::shared_ptr<HttpTransport> transport) {
    std::lock_guard guard(transport_lock);
    chosen_transport = std::move(transport);
}

void stopHttpFetches(bool stop) {
    fetches_stopped = stop;
}

}  // namespace tarnhold::engine
