#include "match/sim/SyncDebugger.h"

#include <atomic>
#include <fstream>
#include <mutex>

namespace tarnhold::SyncDebugger {

namespace {
std::atomic<bool> is_enabled = false;
std::mutex mutex;
std::ofstream sync_writer;
}  // namespace

void Debugger::Prepare(const std::string& folder, std::int64_t match_id, int member_id, int client_id, bool replay) {
    closeWriter();
    const std::lock_guard lock(mutex);
    const std::uint64_t id = match_id < 0 ? 0 - static_cast<std::uint64_t>(match_id) : match_id;
    sync_writer.open(
        formatText("{0}/{1}_{2}_{3}{4}.sync_debug", folder, id, member_id, client_id, replay ? "_replay" : ""));
    is_enabled = sync_writer.is_open();
}

bool Debugger::IsEnabled() {
    return is_enabled.load(std::memory_order_relaxed);
}

void Debugger::closeWriter() {
    const std::lock_guard lock(mutex);
    is_enabled = false;
    sync_writer.close();
    sync_writer.clear();
}

void Debugger::write(std::initializer_list<std::string> values) {
    const std::lock_guard lock(mutex);
    const char* separator = "";
    for (const std::string& value : values) {
        sync_writer << separator << value;
        separator = "\t";
    }
    sync_writer << '\n';
}

}  // namespace tarnhold::SyncDebugger
