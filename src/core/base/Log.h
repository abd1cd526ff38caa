#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

namespace tarnhold {

enum class LogLevel { info, warning, error };

using LogSink = std::function<void(LogLevel, std::string_view)>;

// Any thread. The sink is called under a lock; none restores the standard error output.
void setLogSink(LogSink sink);
void logLine(LogLevel level, std::string_view text);

inline void logInfo(std::string_view text) {
    logLine(LogLevel::info, text);
}
inline void logWarning(std::string_view text) {
    logLine(LogLevel::warning, text);
}
inline void logError(std::string_view text) {
    logLine(LogLevel::error, text);
}

// The name of a class without its namespaces, for people to read; never a key.
std::string classNameOf(const std::type_info& type);

// The error's message and, behind it, those of the errors that caused it.
std::string messageOf(const std::exception& error);

// Runs one callback, job or frame step: an error ends that step only and is logged with its place.
// Answers whether the step came to its end.
template <class F>
bool guarded(std::string_view place, F&& step) {
    try {
        std::forward<F>(step)();
        return true;
    } catch (const std::exception& error) {
        logError(std::string(place) + ": " + messageOf(error));
    } catch (...) {
        logError(std::string(place) + ": unknown error");
    }
    return false;
}

}  // namespace tarnhold
