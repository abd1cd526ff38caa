#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/base/FiniteStateMachine.h"
#include "core/codec/JsonObject.h"
#include "refdata/loader/RefDataCache.h"

namespace tarnhold {

namespace LoadStateType {
enum : int {
    read_local_revision = 1,
    read_remote_revision = 2,
    load_from_inbuild = 3,
    load_from_cache = 4,
    check_table_revision = 5,
    download_all_in_one = 6,
    save_revision = 7,
    partial_download_tables = 8,
    load_from_inbuild_revision = 9,
    save_inbuild = 10,
    done = 100,
    error = 1000,
};
}

// What a state hands to the next one.
struct LoadOrder {
    bool save_revision = false;         // load_from_cache: the kept tables are new
    std::vector<std::string> tables{};  // partial_download_tables: those that changed
    std::string file{};                 // save_inbuild: the package's tables
};

// Brings the design tables of one endpoint into the store: those that the device keeps when they are the server's,
// patched where single tables changed, downloaded whole, or those of the installed package. One object a load;
// its owner runs it once a frame until it is done. Whatever fails leaves the store as it was.
class LoadFSM : public HWModule::FSM::FiniteStateMachine<LoadOrder>, public std::enable_shared_from_this<LoadFSM> {
public:
    static Shared<LoadFSM> create(std::string server_url);
    void start(int start_state);
    bool isDone() const;
    bool isSuccess() const;

    const std::string& getServerUrl() const { return _server_url; }
    const RefDataCache& cache() const { return _cache; }
    static std::string makeLocalPathInBuild(const std::string& file_name);

    int local_revision = -1;
    int remote_revision = -1;
    int remote_cs_revision = -1;
    JsonObject remote_table_revision = nullptr;
    bool local_is_package = false;  // nothing is kept: the local revision is the package's

    explicit LoadFSM(std::string server_url);

private:
    void buildStates();

    std::string _server_url;
    RefDataCache _cache;
};

}  // namespace tarnhold
