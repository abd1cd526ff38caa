#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>

#include "core/Format.h"

namespace tarnhold::SyncDebugger {

// A text trace of decisions inside the simulation, for developers: the traces of two clients, compared
// line by line, show where they part ways. Closed in normal play; then it costs one test a call.
class Debugger {
public:
    // Starts a new trace; a file that can't be opened leaves it closed.
    static void Prepare(const std::string& folder, std::int64_t match_id, int member_id, int client_id, bool replay);
    static bool IsEnabled();
    static void closeWriter();

    // One line, its values separated by tabs; fixed-point numbers with two decimals.
    template <class... Values>
    static void writeLine(const Values&... values) {
        if (IsEnabled()) write({text(values)...});
    }

private:
    static std::string text(IntFloat value) { return value.ToString("F2"); }
    template <class T>
    static std::string text(const T& value) {
        return numberText(value);
    }
    static void write(std::initializer_list<std::string> values);
};

}  // namespace tarnhold::SyncDebugger
