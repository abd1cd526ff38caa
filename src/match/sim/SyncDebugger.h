#pragma once

#include <cstdint>
#include <fstream>
#include <functional>
#include <initializer_list>
#include <string>

#include "core/base/Ptr.h"
#include "core/text/Format.h"

namespace tarnhold::SyncDebugger {

// One trace file.
class SyncWriter {
public:
    explicit SyncWriter(const std::string& path) : _stream(path, std::ios::binary | std::ios::trunc) {}

    bool isOpen() const { return _stream.is_open(); }
    // The values, separated by tabs; writeLine ends the line.
    void write(std::initializer_list<std::string> values);
    void writeLine() { _stream << '\n'; }
    void Close() { _stream.close(); }

private:
    std::ofstream _stream;
};

// A text trace of decisions inside the simulation, for developers: the traces of two clients, compared
// line by line, show where they part ways. Closed in normal play; then it costs one test a call.
class Debugger {
public:
    // Posts one file to an address; the answer doesn't matter.
    using Upload = std::function<void(const std::string& url, const std::string& file_name, std::string bytes)>;

    // Starts the trace of a match and that of its packets; a file that can't be opened leaves it closed.
    static void Prepare(const std::string& folder, std::int64_t match_id, int member_id, int client_id, bool replay);
    static bool IsEnabled();
    // none while closed
    static Ptr<SyncWriter> GetWriter();
    static Ptr<SyncWriter> GetWriter_For_Packet();
    static void closeWriter();
    static void Reset() { closeWriter(); }
    // Closes the traces and sends them zipped; upload is called on the main thread.
    static void Reset_n_Upload(const std::string& url, Upload upload);
    // Deletes what earlier traces left in the folder.
    static void cleanUpGarbage(const std::string& folder);

    // One line, its values separated by tabs; fixed-point numbers with two decimals.
    template <class... Values>
    static void writeLine(const Values&... values) {
        if (IsEnabled()) write({text(values)...});
    }

private:
    static std::string text(IntFloat value) { return value.ToString("!F2"); }
    template <class T>
    static std::string text(const T& value) {
        return numberText(value);
    }
    static void write(std::initializer_list<std::string> values);
};

}  // namespace tarnhold::SyncDebugger
