/*
 * Hands each line to the installed sink, or to standard error while none is set; one mutex covers
 * both replacing the sink and writing through it.
 */
#include "core/Log.h"

#include <cstdio>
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

void setLogSink(LogSink write) {
    std::lock_guard guard(sink().lock);
    sink().write = std::move(write);
}

void logLine(LogLevel level, std::string_view text) {
    // Held while the sink runs, so a sink must not log or set another one itself.
    std::lock_guard guard(sink().lock);
    if (sink().write)
        sink().write(level, text);
    else
        writeToStandardError(level, text);
}

}  // namespace tarnhold
