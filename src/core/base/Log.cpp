/*
 * Passes log lines to one process-wide sink, or to standard error while none is set, and makes
 * readable text of exceptions and type names. One mutex covers both replacing and calling the
 * sink, so a sink must not log or set a sink itself.
 */
#include "core/base/Log.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>

namespace tarnhold {
namespace {

struct Sink {
    std::mutex lock;
    LogSink write;
};

Sink& sink() {
    static Sink instance;
    return instance;
}

void writeToStandardError(LogLevel level, std::string_view text) {
    static constexpr const char* names[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", names[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
}

}  // namespace

std::string messageOf(const std::exception& error) {
    try {
        // Throws the cause, if there is one, and the recursion joins the messages from the outside
        // in: "load: parse: bad digit".
        std::rethrow_if_nested(error);
    } catch (const std::exception& cause) {
        return error.what() + (": " + messageOf(cause));
    } catch (...) {
    }
    return error.what();
}

void setLogSink(LogSink write) {
    std::lock_guard guard(sink().lock);
    sink().write = std::move(write);
}

void logLine(LogLevel level, std::string_view text) {
    std::lock_guard guard(sink().lock);
    if (sink().write)
        sink().write(level, text);
    else
        writeToStandardError(level, text);
}

std::string classNameOf(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    const std::string name = readable ? readable.get() : type.name();
    const std::size_t template_part = name.find('<');
    // Searching only up to the first '<' leaves template arguments whole: a::Box<b::Item> gives
    // Box<b::Item>.
    const std::size_t scope = name.rfind("::", template_part);
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

}  // namespace tarnhold
