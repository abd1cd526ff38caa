/*
 * Writes tab-separated trace lines for a match into one file, with a second file for packets.
 * Prepare opens both and closeWriter ends them, after which Reset_n_Upload zips and posts what was
 * written. Lines from writeLine first test an atomic flag without locking, then write looks again
 * under the mutex, because the trace may have been closed in between. The file paths outlive the
 * writers, which is what lets the upload find the files.
 */
#include "match/sim/SyncDebugger.h"

#include <atomic>
#include <filesystem>
#include <memory>
#include <mutex>
#include <optional>
#include <sstream>

#include "core/services/AsyncJobManager.h"
#include "core/util/Util.h"

namespace tarnhold::SyncDebugger {

namespace fs = std::filesystem;

namespace {

std::atomic<bool> is_enabled = false;
std::mutex mutex;
std::unique_ptr<SyncWriter> sync_writer;
std::unique_ptr<SyncWriter> sync_writer_for_packet;
std::string file_path;
std::string file_path_for_packet;

std::unique_ptr<SyncWriter> open(const std::string& path) {
    // A writer whose file didn't open becomes null, so a null pointer is the one sign of a closed
    // trace.
    auto writer = std::make_unique<SyncWriter>(path);
    return writer->isOpen() ? std::move(writer) : nullptr;
}

std::optional<std::string> readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return {};
    return (std::ostringstream() << file.rdbuf()).str();
}

void zipAndUpload(const std::string& path, const std::string& url, const Debugger::Upload& upload) {
    const std::string zip_path = path + ".zip";
    // Shared by both callbacks: the first fills it, the second reads it. It stays empty when the
    // zip can't be read, and then nothing is uploaded.
    const auto zipped = std::make_shared<std::optional<std::string>>();
    AsyncJob_Bare::StartJob(
        [=](AsyncJob_Bare&) {
            Util::compressFile(path, zip_path);
            *zipped = readFile(zip_path);
        },
        [=](AsyncJob_Bare&) {
            if (*zipped) upload(url, fs::path(zip_path).filename().string(), std::move(**zipped));
        });
}

}  // namespace

void SyncWriter::write(std::initializer_list<std::string> values) {
    const char* separator = "";
    for (const std::string& value : values) {
        _stream << separator << value;
        separator = "\t";
    }
}

void Debugger::Prepare(const std::string& folder, std::int64_t match_id, int member_id, int client_id, bool replay) {
    // Must come before the lock: closeWriter takes the same mutex, which is not recursive.
    closeWriter();
    const std::lock_guard lock(mutex);
    // Negated as unsigned because the lowest 64-bit value has no positive counterpart; -5 becomes
    // 5.
    const std::uint64_t id = match_id < 0 ? 0 - static_cast<std::uint64_t>(match_id) : match_id;
    const std::string name =
        formatText("{0}/{1}_{2}_{3}{4}", folder, id, member_id, client_id, replay ? "_replay" : "");
    file_path = name + ".sync_debug";
    file_path_for_packet = name + "_packet.sync_debug";
    sync_writer = open(file_path);
    sync_writer_for_packet = open(file_path_for_packet);
    // The main trace alone decides; the packet writer may still be null while this is true.
    is_enabled = sync_writer != nullptr;
}

bool Debugger::IsEnabled() {
    return is_enabled.load(std::memory_order_relaxed);
}

// Points to the writer that closeWriter destroys, so don't keep it across a close or another
// Prepare.
Ptr<SyncWriter> Debugger::GetWriter() {
    return sync_writer.get();
}

Ptr<SyncWriter> Debugger::GetWriter_For_Packet() {
    return sync_writer_for_packet.get();
}

void Debugger::closeWriter() {
    const std::lock_guard lock(mutex);
    is_enabled = false;
    sync_writer.reset();
    sync_writer_for_packet.reset();
}

void Debugger::Reset_n_Upload(const std::string& url, Upload upload) {
    // Closing flushes the streams, so the zip holds the last lines too.
    closeWriter();
    for (const std::string& path : {file_path, file_path_for_packet})
        if (!path.empty()) zipAndUpload(path, url, upload);
}

void Debugger::cleanUpGarbage(const std::string& folder) {
    std::error_code ignored;
    // Collected first, since removing entries during the iteration leaves it unspecified what the
    // iterator still returns. A folder that can't be read gives an empty loop.
    std::vector<fs::path> garbage;
    for (const auto& entry : fs::directory_iterator(folder, ignored)) {
        const std::string name = entry.path().filename().string();
        if (name.ends_with(".sync_debug") || name.ends_with(".sync_debug.zip")) garbage.push_back(entry.path());
    }
    for (const auto& path : garbage) fs::remove(path, ignored);
}

void Debugger::write(std::initializer_list<std::string> values) {
    const std::lock_guard lock(mutex);
    if (!sync_writer) return;
    sync_writer->write(values);
    sync_writer->writeLine();
}

}  // namespace tarnhold::SyncDebugger
